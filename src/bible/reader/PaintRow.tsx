import { StyleSheet, Text, View } from 'react-native';
import { ON_GOLD } from '#/bible/constants';
import { COLORS, colorOf, useRecentColors } from '#/bible/marks';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { SideRow } from '#/bible/widgets/SideRow';
import { Swatch } from '#/bible/widgets/Swatch';
import { WheelButton } from '#/bible/widgets/WheelButton';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { tick } from '#/platform/haptics';

interface PaintRowProps {
  /** The colour that the chosen verse has now. */
  current?: string;
  removeLabel: string;
  onPaint(colour?: string): void;
  onWheel(): void;
}

/** How and in which colour to mark: behind the text or under it. */
export function PaintRow({ current, removeLabel, onPaint, onWheel }: PaintRowProps) {
  const underline = useReaderState((now) => now.underline);
  const recent = useRecentColors().slice(0, 3);
  const swatch = (key: string, label: string) => (
    <Swatch
      key={key}
      ink={colorOf(key)?.ink ?? key}
      label={label}
      on={current === key}
      underline={underline}
      onPress={() => onPaint(key)}
    />
  );
  return (
    <View style={styles.row}>
      <View style={styles.styles}>
        <StyleButton line={false} label="Highlight" />
        <StyleButton line label="Underline" />
      </View>
      <View style={styles.swatches}>
        <SideRow contentContainerStyle={styles.inside}>
          {COLORS.map(({ key, name }) => swatch(key, `${underline ? 'Underline' : 'Highlight'} ${name}`))}
          {recent.map((colour) => swatch(colour, 'My colour'))}
          <View style={styles.place}>
            <WheelButton onPress={onWheel} size={28} />
          </View>
          <Press aria-label={removeLabel} onPress={() => onPaint()} style={styles.place}>
            <View style={styles.remove}>
              <Icon name="close" size={17} color="#FFFFFF" />
            </View>
          </Press>
        </SideRow>
      </View>
    </View>
  );
}

function StyleButton({ line, label }: { line: boolean; label: string }) {
  const { put } = useReader();
  const on = useReaderState((now) => now.underline === line);
  const ink = on ? ON_GOLD : '#FFFFFF';
  const choose = () => {
    tick();
    put({ underline: line });
  };
  return (
    <Press
      role="switch"
      aria-checked={on}
      aria-label={label}
      onPress={choose}
      style={[styles.style, on && styles.chosen]}
    >
      {line ? <UnderlineSign color={ink} /> : <Icon name="color-fill" size={18} color={ink} />}
    </Press>
  );
}

/** The sign for underlining, which the icon font lacks. */
function UnderlineSign({ color }: { color: string }) {
  return (
    <View aria-hidden style={styles.underlined}>
      <Text allowFontScaling={false} selectable={false} style={[styles.letter, { color }]}>
        U
      </Text>
      <View style={[styles.bar, { backgroundColor: color }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  styles: { flexDirection: 'row', padding: 3, borderRadius: 20, backgroundColor: 'rgba(255,255,255,0.13)' },
  style: { width: 38, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: 17 },
  chosen: { backgroundColor: '#FFFFFF' },
  underlined: { alignItems: 'center', gap: 1 },
  letter: { fontSize: 15, lineHeight: 16, fontWeight: '800' },
  bar: { width: 14, height: 2, borderRadius: 1 },
  // The row runs out under the card's edge, so that it is seen to go on.
  swatches: { flex: 1, minWidth: 0, marginRight: -14 },
  inside: { alignItems: 'center', paddingRight: 12 },
  place: { width: 40, height: 44, alignItems: 'center', justifyContent: 'center' },
  remove: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 1.5,
    borderColor: 'rgba(255,255,255,0.5)',
  },
});
