import { Text, View } from 'react-native';
import type { Method } from '#/church/give/options';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { radius, size, themed, useTheme } from '#/core/theme';

const METHODS: { key: Method; title: string; text: string }[] = [
  { key: 'mobile', title: 'Mobile money', text: 'MTN · Airtel' },
  { key: 'card', title: 'Card', text: 'Visa · Mastercard' },
];

/** How the gift is paid. */
export function Methods({ value, onPick }: { value: Method; onPick(method: Method): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View role="radiogroup" aria-label="Pay with" style={styles.pair}>
      {METHODS.map(({ key, title, text }) => {
        const on = key === value;
        return (
          <Press
            key={key}
            role="radio"
            aria-checked={on}
            aria-label={`${title}, ${text}`}
            onPress={() => onPick(key)}
            style={[styles.card, on && styles.on]}
          >
            <View style={styles.marks}>
              {key === 'mobile' ? (
                <>
                  <Mark text="MTN" ground="#FFCB05" ink="#0B2A5B" />
                  <Mark text="airtel" ground="#E3262E" ink="#FFFFFF" />
                </>
              ) : (
                <>
                  <Mark text="VISA" ground="#1A1F71" ink="#FFFFFF" />
                  <View style={styles.rings}>
                    <View style={[styles.ring, { backgroundColor: '#EB001B' }]} />
                    <View style={[styles.ring, styles.second]} />
                  </View>
                </>
              )}
              {on && (
                <View style={styles.tick}>
                  <Icon name="checkmark-circle" size={20} color={colors.gold} />
                </View>
              )}
            </View>
            <Text style={[styles.title, on && styles.light]}>{title}</Text>
            <Text style={[styles.text, on && styles.light]}>{text}</Text>
          </Press>
        );
      })}
    </View>
  );
}

/** Names an operator in its colours. */
export function Mark({ text, ground, ink }: { text: string; ground: string; ink: string }) {
  const styles = useStyles();
  // A sign, not words: with large letters it broke in two.
  return (
    <Text allowFontScaling={false} style={[styles.mark, { color: ink, backgroundColor: ground }]}>
      {text}
    </Text>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  pair: { flexDirection: 'row', gap: 12 },
  card: {
    flex: 1,
    gap: 4,
    padding: 14,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  on: { backgroundColor: colors.primary },
  marks: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 24, marginBottom: 4 },
  mark: {
    overflow: 'hidden',
    paddingVertical: 3,
    paddingHorizontal: 6,
    borderRadius: 5,
    fontSize: 10,
    fontWeight: '900',
  },
  rings: {
    flexDirection: 'row',
    paddingVertical: 4,
    paddingHorizontal: 6,
    borderRadius: 5,
    backgroundColor: '#17171B',
  },
  ring: { width: 12, height: 12, borderRadius: 6 },
  second: { marginLeft: -4, backgroundColor: 'rgba(247,158,27,0.9)' },
  tick: { marginLeft: 'auto' },
  title: { color: colors.ink, fontSize: size.body, fontWeight: '700' },
  text: { color: colors.mute, fontSize: size.small },
  light: { color: colors.onPrimary },
}));
