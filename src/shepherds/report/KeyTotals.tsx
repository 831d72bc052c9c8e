import { Text, View } from 'react-native';
import type { IconName } from '#/core/Icon';
import { Card } from '#/core/kit';
import { themed } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { fmt, num } from '#/shepherds/format';
import type { Figures } from '#/shepherds/forms';
import { TintTile } from '#/shepherds/kit/TintTile';

const TOTALS: { key: string; label: string; icon: IconName; color: string }[] = [
  { key: 'attendance', label: 'Attendance', icon: 'people', color: '#7B1E83' },
  { key: 'people_reached', label: 'Reached', icon: 'megaphone', color: '#E0661B' },
  { key: 'souls', label: 'Souls won', icon: 'heart', color: '#C0392B' },
  { key: 'baptisms', label: 'Baptisms', icon: 'water', color: '#2E5AAC' },
  { key: 'foundation', label: 'Foundation', icon: 'school', color: '#1F8A70' },
  { key: 'volunteers', label: 'Volunteers', icon: 'hand-left', color: '#B07600' },
];

/** The figures worth showing first: those that aren't 0, and the attendance always. */
export const headlines = (data: Figures, max = 5) =>
  TOTALS.filter(({ key }) => {
    const value = data[key] ?? '';
    return value !== '' && (key === 'attendance' || num(value) !== 0);
  }).slice(0, max);

/** The headline figures of one report. */
export function KeyTotals({ data, max }: { data: Figures; max?: number }) {
  const styles = useStyles();
  const shown = headlines(data, max);
  if (!shown.length) return null;
  return (
    <Card style={styles.card}>
      {shown.map(({ key, label, icon, color }) => (
        <View key={key} style={styles.column}>
          <TintTile round icon={icon} tint={color} />
          <Text style={styles.figure}>{fmt(data[key])}</Text>
          <FitText least={0.7} maxFontSizeMultiplier={1.15} style={styles.label}>
            {label}
          </FitText>
        </View>
      ))}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { flexDirection: 'row', width: '100%', paddingHorizontal: 8, paddingVertical: 14 },
  column: { flex: 1, minWidth: 0, alignItems: 'center', gap: 3 },
  figure: { color: colors.ink, fontSize: 18, lineHeight: 23, fontWeight: '800' },
  label: { color: colors.mute, fontSize: 11, lineHeight: 15, fontWeight: '600' },
}));
