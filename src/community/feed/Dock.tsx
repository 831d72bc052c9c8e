import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { ROSE } from '#/community/clip/look';
import { Icon, type IconName } from '#/core/Icon';
import { Count, Press } from '#/core/kit';
import { GOLD } from '#/core/theme';

const DOCK = 64;

interface DockProps {
  lives: number;
  inbox: number;
  onLives(): void;
  onCreate(): void;
  onInbox(): void;
}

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
  held: { opacity: 0.6 },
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
