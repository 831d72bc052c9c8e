import { useCallback, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { themed } from '#/core/theme';

/** A passing notice: `say` shows a text for `ms`, counted anew for each text; without `ms` it stays until the next. */
export function useToast(ms?: number): [text: string, say: (text: string) => void] {
  const [text, setText] = useState('');
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const say = useCallback(
    (next: string) => {
      clearTimeout(timer.current);
      setText(next);
      if (next && ms) timer.current = setTimeout(() => setText(''), ms);
    },
    [ms],
  );
  return [text, say];
}

/** Draws a notice near the bottom of the nearest screen or layer. */
export function Toast({ text, bottom = 28 }: { text: string; bottom?: number }) {
  const styles = useStyles();
  return (
    <View style={[styles.place, { bottom }]} role="status" aria-live="polite">
      {text ? (
        <View style={styles.pill}>
          <Text style={styles.text}>{text}</Text>
        </View>
      ) : null}
    </View>
  );
}

const useStyles = themed(() => ({
  place: { position: 'absolute', left: 24, right: 24, alignItems: 'center', pointerEvents: 'none' },
  pill: {
    maxWidth: 460,
    paddingHorizontal: 18,
    paddingVertical: 11,
    borderRadius: 22,
    backgroundColor: '#1B0320',
    boxShadow: '0px 8px 24px rgba(12,2,14,0.4)',
  },
  text: { color: '#FFD98A', fontSize: 14, lineHeight: 19, fontWeight: '700', textAlign: 'center' },
}));
