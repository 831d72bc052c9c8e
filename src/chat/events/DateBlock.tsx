import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text } from 'react-native';
import { monthOf } from '#/chat/events/when';
import { GOLD } from '#/core/theme';

/** The day of an event as a leaf of a calendar. */
export function DateBlock({ iso, small }: { iso: string; small?: boolean }) {
  const date = new Date(iso);
  return (
    <LinearGradient
      aria-hidden
      colors={['#5C1766', '#2A0630']}
      start={[0, 0]}
      end={[1, 1]}
      style={[styles.leaf, small && styles.small]}
    >
      <Text allowFontScaling={false} style={styles.month}>
        {monthOf(date)}
      </Text>
      <Text allowFontScaling={false} style={[styles.day, small && styles.smallDay]}>
        {date.getDate()}
      </Text>
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  leaf: { width: 54, height: 58, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  small: { width: 42, height: 46, borderRadius: 11 },
  month: { color: GOLD, fontSize: 11, lineHeight: 14, fontWeight: '900' },
  day: { color: '#FFFFFF', fontSize: 23, lineHeight: 27, fontWeight: '900' },
  smallDay: { fontSize: 18, lineHeight: 21 },
});
