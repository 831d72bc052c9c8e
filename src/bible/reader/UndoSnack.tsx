import { Text, View } from 'react-native';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';

/** Says what the last change did, and takes it back. */
export function UndoSnack() {
  const styles = useStyles();
  const { doUndo } = useReader();
  const snack = useReaderState((now) => now.snack);
  const chosen = useReaderState((now) => now.selection.length > 0 || now.words !== null);
  const canUndo = useReaderState((now) => now.undo.length > 0);
  if (!snack || chosen) return null;
  return (
    <View style={styles.place}>
      <View role="status" aria-live="polite" style={styles.snack}>
        <Icon name={snack.done ? 'arrow-undo' : 'checkmark-circle'} size={18} color={GOLD} />
        <Text numberOfLines={2} style={styles.text}>
          {snack.done ? snack.msg : `${snack.msg}\u00a0· kept forever`}
        </Text>
        {!snack.done && canUndo && (
          <Press aria-label="Undo" onPress={doUndo} hitSlop={8} style={styles.undo}>
            <Text style={styles.undoText}>Undo</Text>
          </Press>
        )}
      </View>
    </View>
  );
}

const useStyles = themed(() => ({
  place: {
    position: 'absolute',
    left: 14,
    right: 14,
    bottom: 16,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  snack: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    maxWidth: '100%',
    minHeight: 48,
    paddingHorizontal: 15,
    paddingVertical: 6,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.14)',
    backgroundColor: '#1B0320',
    boxShadow: '0px 8px 24px rgba(12,2,14,0.4)',
  },
  text: { flexShrink: 1, color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '600' },
  undo: { marginRight: -8, paddingHorizontal: 8, paddingVertical: 6, borderRadius: 10 },
  undoText: { color: GOLD, fontSize: 14, lineHeight: 19, fontWeight: '800' },
}));
