import { StyleSheet, Text, View } from 'react-native';
import { Field, useUi } from '#/core/kit';
import { filledFields, missingFields } from '#/shepherds/forms';
import { Panel } from '#/shepherds/kit/Panel';
import type { Draft, Page } from '#/shepherds/report/draft';

interface Props {
  pages: Page[];
  draft: Draft;
  /** It was sent before: say what is new. */
  asksReason: boolean;
  onReason(text: string): void;
}

/** All that was filled in, before it is sent. */
export function ReviewPage({ pages, draft, asksReason, onReason }: Props) {
  const ui = useUi();
  const form = pages.filter(({ special }) => !special);
  const missing = missingFields(form, draft.figures);
  return (
    <>
      {form.map((page) => {
        const filled = filledFields(page, draft.figures, draft.notes);
        return (
          <Panel key={page.title} icon={page.icon} title={page.title}>
            {filled.map(({ key, label, value }) => (
              <View key={key} style={styles.line}>
                <Text numberOfLines={2} style={[ui.mute, styles.label]}>
                  {label}
                </Text>
                <Text numberOfLines={3} style={[ui.body, styles.value]}>
                  {value}
                </Text>
              </View>
            ))}
            {filled.length === 0 && <Text style={ui.mute}>Nothing filled in.</Text>}
          </Panel>
        );
      })}
      {missing.length > 0 && <Text style={ui.error}>Still needed: {missing.join(', ')}</Text>}
      {asksReason && (
        <Field
          label="What did you correct? (kept in the history)"
          placeholder="e.g. Added the children to the attendance"
          maxLength={1000}
          value={draft.reason}
          onChangeText={onReason}
        />
      )}
      <Text style={ui.mute}>
        Once sent, it goes to your supervisor for approval. Only approved reports count in the church figures.
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: 14 },
  label: { flex: 1 },
  value: { flex: 1, textAlign: 'right', fontWeight: '600' },
});
