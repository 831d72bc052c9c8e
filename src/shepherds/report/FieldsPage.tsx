import { Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { Field, useUi } from '#/core/kit';
import { themed } from '#/core/theme';
import type { CountField, Figures, Field as FormField, Notes } from '#/shepherds/forms';
import { CountInput } from '#/shepherds/kit/CountInput';

interface Props {
  fields: FormField[];
  figures: Figures;
  notes: Notes;
  onFigure(key: string, value: number | string): void;
  onNote(key: string, text: string): void;
}

type Block = { counts: CountField[] } | { field: Exclude<FormField, CountField> };

/** Counts that follow one another stand together. */
function blocksOf(fields: FormField[]): Block[] {
  const blocks: Block[] = [];
  for (const field of fields) {
    const last = blocks.at(-1);
    if (field.type !== 'n') blocks.push({ field });
    else if (last && 'counts' in last) last.counts.push(field);
    else blocks.push({ counts: [field] });
  }
  return blocks;
}

/** One page of a report's own fields. */
export function FieldsPage({ fields, figures, notes, onFigure, onNote }: Props) {
  const styles = useStyles();
  const ui = useUi();
  return blocksOf(fields).map((block) => {
    if ('counts' in block)
      return (
        <NumberBoxes key={block.counts[0]!.key} fields={block.counts} data={figures} onChange={onFigure} />
      );
    const { key, label, type } = block.field;
    if (type === 'c')
      return (
        <View key={key} style={styles.choice}>
          <Text style={ui.label}>{label}</Text>
          <Chips
            label={label}
            clearable
            items={block.field.options.map((option) => ({ key: option, label: option }))}
            value={String(figures[key] ?? '')}
            onPick={(option) => onFigure(key, option ?? '')}
          />
        </View>
      );
    const long = type === 'note';
    return (
      <Field
        key={key}
        label={label}
        multiline={long}
        maxLength={long ? 5000 : 300}
        value={String((long ? notes : figures)[key] ?? '')}
        onChangeText={(text) => (long ? onNote : onFigure)(key, text)}
      />
    );
  });
}

interface BoxesProps {
  fields: CountField[];
  data: Figures;
  onChange(key: string, value: number | ''): void;
}

/** Counts in two columns; what must be filled in takes a row. */
export function NumberBoxes({ fields, data, onChange }: BoxesProps) {
  const styles = useStyles();
  return (
    <View style={styles.grid}>
      {fields.map(({ key, label, req }) => (
        <View key={key} style={req ? styles.row : styles.half}>
          <CountInput label={label} req={req} value={data[key]} onChange={(value) => onChange(key, value)} />
        </View>
      ))}
    </View>
  );
}

const useStyles = themed(() => ({
  choice: { gap: 8 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 10 },
  row: { width: '100%' },
  half: { width: '48.5%' },
}));
