import { type DimensionValue, View, type ViewStyle } from 'react-native';
import { themed } from '#/core/theme';

/** A tiny drawing of how a template lays its page out. */
export function TemplateSketch({ of }: { of: string }) {
  const styles = useStyles();
  const bar = (width: DimensionValue, key?: string) => <View key={key} style={[styles.bar, { width }]} />;
  const bars = (...widths: DimensionValue[]) => widths.map((width, at) => bar(width, String(at)));
  if (of === 'list') {
    return (
      <View style={styles.sketch}>
        {(['80%', '60%', '70%'] as const).map((width, at) => (
          <View key={width} style={styles.line}>
            <View style={[styles.box, at === 0 && styles.ticked]} />
            <View style={[styles.bar, { width }]} />
          </View>
        ))}
      </View>
    );
  }
  if (of === 'cornell') {
    return (
      <View style={[styles.sketch, styles.line, styles.stretch]}>
        <View style={[styles.column, styles.margin]}>{bars('90%', '70%')}</View>
        <View style={[styles.column, styles.wide]}>{bars('100%', '85%', '95%')}</View>
      </View>
    );
  }
  if (of === 'meeting') {
    return (
      <View style={[styles.sketch, styles.table]}>
        {[0, 1].map((row) => (
          <View key={row} style={[styles.row, row === 0 && styles.first]}>
            {[0, 1, 2].map((cell) => (
              <View key={cell} style={[styles.cell, cell > 0 && styles.ruled]} />
            ))}
          </View>
        ))}
      </View>
    );
  }
  if (of === 'study' || of === 'prayer') {
    return (
      <View style={styles.sketch}>
        <View style={styles.quote}>{bars('85%', '60%')}</View>
        {bar('90%')}
      </View>
    );
  }
  return <View style={styles.sketch}>{bars('55%', '95%', '80%', '88%')}</View>;
}

const useStyles = themed(({ colors }) => ({
  sketch: { gap: 6, marginBottom: 8 },
  bar: { height: 4, borderRadius: 2, backgroundColor: colors.line },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  stretch: { alignItems: 'stretch' },
  box: { width: 9, height: 9, borderRadius: 3, borderWidth: 1.5, borderColor: colors.mute },
  ticked: { borderColor: '#22B862', backgroundColor: '#22B862' },
  column: { gap: 6 } as ViewStyle,
  margin: { width: '28%', borderRightWidth: 1.5, borderRightColor: 'rgba(229,72,77,0.6)' },
  wide: { flex: 1 },
  table: { gap: 0, borderWidth: 1, borderColor: colors.line, borderRadius: 4, overflow: 'hidden' },
  row: { flexDirection: 'row', height: 9 },
  first: { backgroundColor: colors.raised, borderBottomWidth: 1, borderBottomColor: colors.line },
  cell: { flex: 1 },
  ruled: { borderLeftWidth: 1, borderLeftColor: colors.line },
  quote: { gap: 6, paddingLeft: 8, borderLeftWidth: 3, borderLeftColor: colors.gold },
}));
