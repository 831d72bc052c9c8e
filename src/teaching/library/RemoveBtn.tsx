import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Press } from '#/core/kit';
import { refreshRows } from '#/core/rows';
import { size, themed } from '#/core/theme';
import { removeTeaching, type TeachingRow } from '#/teaching/data';

/** A word that asks once more before it removes a book or notes. */
export function RemoveBtn({ item }: { item: TeachingRow }) {
  const styles = useStyles();
  const [asks, setAsks] = useState(false);
  const remove = useAction(async () => {
    await removeTeaching(item);
    refreshRows(['teachings', item.kind]);
  });
  if (!asks)
    return (
      <Press
        aria-label={`Remove ${item.title}`}
        hitSlop={8}
        onPress={() => setAsks(true)}
        style={styles.word}
      >
        <Text style={styles.remove}>Remove</Text>
      </Press>
    );
  return (
    <View>
      <View style={styles.row}>
        <Press hitSlop={8} disabled={remove.busy} onPress={() => void remove.go()} style={styles.word}>
          <Text style={[styles.remove, styles.sure]}>Remove</Text>
        </Press>
        <Press hitSlop={8} disabled={remove.busy} onPress={() => setAsks(false)} style={styles.word}>
          <Text style={styles.keep}>Keep</Text>
        </Press>
      </View>
      <Failure text={remove.error} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', gap: 20 },
  word: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: 32 },
  remove: { color: colors.danger, fontSize: size.note, fontWeight: '700' },
  sure: { fontWeight: '900' },
  keep: { color: colors.mute, fontSize: size.note, fontWeight: '700' },
}));
