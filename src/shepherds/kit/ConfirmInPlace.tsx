import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Press, useUi } from '#/core/kit';
import { Answer } from '#/core/Page';
import { Btn } from '#/shepherds/kit/Btn';
import { Problem } from '#/shepherds/kit/Problem';

interface Props {
  /** The link that asks: "Delete report". */
  title: string;
  question?: string;
  keep?: string;
  yes?: string;
  /** Throws when it failed. */
  run(): Promise<unknown>;
}

/** Something that can't be taken back: a link that turns into a question. */
export function ConfirmInPlace({ title, question, keep = 'Keep it', yes = 'Delete', run }: Props) {
  const ui = useUi();
  const [asks, setAsks] = useState(false);
  const { busy, error, go, clear } = useAction(run);
  if (!asks)
    return (
      <Press
        onPress={() => {
          clear();
          setAsks(true);
        }}
        style={styles.link}
      >
        <Text style={ui.error}>{title}</Text>
      </Press>
    );
  return (
    <Answer>
      <View style={styles.box}>
        {question && <Text style={[ui.error, styles.question]}>{question}</Text>}
        <View style={styles.row}>
          <Btn
            small
            kind="ghost"
            title={keep}
            disabled={busy}
            onPress={() => setAsks(false)}
            style={styles.half}
          />
          <Btn
            small
            kind="danger"
            icon="trash"
            title={yes}
            busy={busy}
            onPress={() => void go()}
            style={styles.half}
          />
        </View>
        {error && (
          <Answer>
            <Problem text={error} />
          </Answer>
        )}
      </View>
    </Answer>
  );
}

const styles = StyleSheet.create({
  link: { alignSelf: 'center', minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  box: { gap: 10 },
  question: { textAlign: 'center' },
  row: { flexDirection: 'row', gap: 10 },
  half: { flex: 1 },
});
