import type { ReactNode } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { Press } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { type PageLook, READER_THEMES, type ReaderSettings } from '#/teaching/book/looks';

const LEAST = 14;
const MOST = 28;
const PAPERS = [
  ['light', 'Light'],
  ['sepia', 'Paper'],
  ['night', 'Night'],
] as const;

interface Props {
  look: PageLook;
  serif: boolean;
  onChange(change: Partial<ReaderSettings>): void;
  onClose(): void;
}

export function Settings({ look: { size, theme, colors }, serif, onChange, onClose }: Props) {
  const faces = useFaces();
  const ink = { color: colors.ink };
  const step = (label: string, name: string, to: number) => (
    <Press
      aria-label={name}
      aria-disabled={to < LEAST || to > MOST}
      onPress={() => onChange({ size: Math.min(MOST, Math.max(LEAST, to)) })}
      style={[styles.step, { backgroundColor: colors.quote }]}
    >
      <Text allowFontScaling={false} style={[styles.letter, ink]}>
        {label}
      </Text>
    </Press>
  );
  const font = (title: string, value: boolean, letters: TextStyle) => (
    <Choice
      on={serif === value}
      onPress={() => onChange({ serif: value })}
      style={{
        borderColor: serif === value ? colors.gold : colors.line,
        backgroundColor: serif === value ? colors.quote : undefined,
      }}
    >
      <Text style={[styles.font, ink, letters]}>{title}</Text>
    </Choice>
  );
  return (
    <BottomSheet label="Reading style" onClose={onClose} style={{ backgroundColor: colors.bg }}>
      <Text role="heading" style={[styles.title, ink]}>
        Reading style
      </Text>
      <View style={styles.row}>
        {step('A−', 'Smaller text', size - 1)}
        <View aria-live="polite" style={styles.size}>
          <Text style={[styles.figure, ink]}>{size}</Text>
          <Text style={[styles.small, { color: colors.soft }]}>text size</Text>
        </View>
        {step('A+', 'Larger text', size + 1)}
      </View>
      <View role="radiogroup" aria-label="Colours" style={styles.row}>
        {PAPERS.map(([key, name]) => {
          const paper = READER_THEMES[key];
          const on = key === theme;
          return (
            <Choice
              key={key}
              on={on}
              onPress={() => onChange({ theme: key })}
              style={{
                borderWidth: on ? 3 : 1,
                borderColor: on ? paper.gold : colors.line,
                backgroundColor: paper.bg,
              }}
            >
              <Text style={[styles.letter, faces.bold, { color: paper.ink }]}>Aa</Text>
              <Text style={[styles.small, { color: paper.soft }]}>{name}</Text>
            </Choice>
          );
        })}
      </View>
      <View role="radiogroup" aria-label="Font" style={styles.row}>
        {font('Book font', true, faces.regular)}
        {font('Plain font', false, {})}
      </View>
    </BottomSheet>
  );
}

interface ChoiceProps {
  on: boolean;
  onPress(): void;
  style: object;
  children: ReactNode;
}

const Choice = ({ on, onPress, style, children }: ChoiceProps) => (
  <Press role="radio" aria-checked={on} onPress={onPress} style={[styles.choice, style]}>
    {children}
  </Press>
);

const styles = StyleSheet.create({
  title: { fontSize: 20, lineHeight: 26, fontWeight: '800' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  step: { flex: 1, height: 54, alignItems: 'center', justifyContent: 'center', borderRadius: 16 },
  letter: { fontSize: 20, lineHeight: 28, fontWeight: '700' },
  size: { width: 88, alignItems: 'center' },
  figure: { fontSize: 22, lineHeight: 28, fontWeight: '800' },
  small: { fontSize: 12.5, lineHeight: 17 },
  choice: {
    flex: 1,
    minHeight: 54,
    paddingVertical: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: 16,
  },
  font: { fontSize: 16, lineHeight: 24 },
});
