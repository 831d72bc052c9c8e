import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { OVER_VIDEO, ROSE } from '#/community/clip/look';
import { MODES, type Mode } from '#/community/feed/modes';
import { Icon, type IconName } from '#/core/Icon';
import { Count, Press } from '#/core/kit';
import { GOLD } from '#/core/theme';

interface HeaderProps {
  mode: Mode;
  onBack(): void;
  onMode(mode: Mode): void;
  onSearch(): void;
}

/** The modes, over the top of the videos. */
export function Header({ mode, onBack, onMode, onSearch }: HeaderProps) {
  const narrow = useWindowDimensions().width < 360;
  return (
    <View style={[styles.header, mode === 'community' && styles.solid]}>
      <Press aria-label="Back" onPress={onBack} style={styles.sign} held={styles.held}>
        <Icon name="chevron-back" size={27} color="#FFFFFF" style={styles.shadow} />
      </Press>
      <View role="tablist" style={styles.modes}>
        {MODES.map(({ key, label }) => {
          const on = key === mode;
          return (
            <Press key={key} role="tab" aria-selected={on} onPress={() => onMode(key)} style={styles.mode}>
              <Text
                allowFontScaling={false}
                numberOfLines={1}
                style={[styles.modeText, styles.shadow, narrow && styles.small, on && styles.here]}
              >
                {label}
              </Text>
              <View style={[styles.line, on && styles.lineOn]} />
            </Press>
          );
        })}
      </View>
      <Press aria-label="Search" onPress={onSearch} style={styles.sign} held={styles.held}>
        <Icon name="search" size={25} color="#FFFFFF" style={styles.shadow} />
      </Press>
    </View>
  );
}

interface DockProps {
  lives: number;
  inbox: number;
  onLives(): void;
  onCreate(): void;
  onInbox(): void;
}

export const DOCK = 64;

function Door({ icon, text, color }: { icon: IconName; text: string; color: string }) {
  return (
    <>
      <Icon name={icon} size={25} color={color} />
      <Text allowFontScaling={false} style={styles.doorText}>
        {text}
      </Text>
    </>
  );
}

/** Lives, what the member makes, and the inbox, under the videos. */
export function Dock({ lives, inbox, onLives, onCreate, onInbox }: DockProps) {
  return (
    <View style={styles.dock}>
      <Press aria-label="LIVE" onPress={onLives} style={styles.door} held={styles.held}>
        <Door icon="radio" text={lives ? `LIVE · ${lives}` : 'LIVE'} color={lives ? '#FF4B4B' : '#FFFFFF'} />
        {lives > 0 && <View style={styles.dot} />}
      </Press>
      <Press
        aria-label="Create: video, story or LIVE"
        onPress={onCreate}
        style={styles.create}
        held={styles.held}
      >
        <LinearGradient
          colors={[GOLD, '#F0477E', '#7A3BE0']}
          start={[0, 0]}
          end={[1, 1]}
          style={styles.createFill}
        >
          <Icon name="add" size={35} color="#FFFFFF" />
        </LinearGradient>
      </Press>
      <Press
        aria-label={inbox ? `Inbox, ${inbox} new` : 'Inbox'}
        onPress={onInbox}
        style={styles.door}
        held={styles.held}
      >
        <Door icon="paper-plane" text="Inbox" color="#FFFFFF" />
        <Count of={inbox} size={20} style={styles.count} />
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    height: 58,
    paddingHorizontal: 4,
    pointerEvents: 'box-none',
  },
  solid: { backgroundColor: '#000000' },
  sign: { width: 46, height: 46, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.6 },
  shadow: OVER_VIDEO,
  modes: {
    flex: 1,
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    maxWidth: 440,
    marginHorizontal: 'auto',
    pointerEvents: 'box-none',
  },
  mode: { minHeight: 44, alignItems: 'center', justifyContent: 'center', gap: 4 },
  modeText: { color: 'rgba(255,255,255,0.72)', fontSize: 16, lineHeight: 21, fontWeight: '600' },
  small: { fontSize: 13.5 },
  here: { color: '#FFFFFF', fontWeight: '800' },
  line: { width: 26, height: 3, borderRadius: 2 },
  lineOn: { backgroundColor: '#FFFFFF' },
  dock: {
    flexDirection: 'row',
    alignSelf: 'center',
    justifyContent: 'space-evenly',
    width: '100%',
    maxWidth: 560,
    height: DOCK,
  },
  door: { width: 92, height: DOCK, alignItems: 'center', justifyContent: 'center', gap: 3 },
  doorText: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '700' },
  dot: {
    position: 'absolute',
    top: 10,
    right: 28,
    width: 9,
    height: 9,
    borderRadius: 5,
    backgroundColor: '#FF2B2B',
  },
  count: { position: 'absolute', top: 6, left: 52, backgroundColor: ROSE },
  create: { width: 62, height: 62, marginTop: -26, borderRadius: 31 },
  createFill: {
    width: 62,
    height: 62,
    borderRadius: 31,
    borderWidth: 3,
    borderColor: '#000000',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
