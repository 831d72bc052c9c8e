import { Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ease } from '#/core/motion';
import { themed, useTheme } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const BREATH = [
  { to: 1, ms: 1600, ease: ease.sineInOut },
  { to: 0, ms: 1600, ease: ease.sineInOut },
];

/** The way to a new story. */
export function MyStory({ onPress }: { onPress(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press aria-label="Add to my story" onPress={onPress} style={styles.button} held={styles.held}>
      <View style={styles.place}>
        <Moving steps={BREATH} repeat opacity={ramp(0, 0.55)} scale={ramp(0.85, 1.25)} style={styles.halo} />
        <Moving steps={BREATH} repeat scale={ramp(1, 1.07)} style={styles.disc}>
          <Icon name="camera" size={19} color={colors.onGold} />
        </Moving>
        <View style={styles.plus}>
          <Icon name="add" size={12} color="#FFFFFF" />
        </View>
      </View>
      <Text style={styles.text}>My story</Text>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  button: { minWidth: 58, minHeight: 50, alignItems: 'center', gap: 1, borderRadius: 14 },
  held: { opacity: 0.7 },
  place: { width: 40, height: 38, alignItems: 'center', justifyContent: 'center' },
  halo: { position: 'absolute', width: 38, height: 38, borderRadius: 19, backgroundColor: colors.gold },
  disc: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  plus: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 17,
    height: 17,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.bg,
    backgroundColor: '#7B1E83',
  },
  text: { color: colors.ink, fontSize: 11, lineHeight: 14, fontWeight: '700' },
}));
