import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { OVER_VIDEO } from '#/community/clip/look';
import { MODES, type Mode } from '#/community/feed/modes';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';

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
});
