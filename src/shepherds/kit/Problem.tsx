import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useUi } from '#/core/kit';

/** What went wrong, and what to press then. */
export function Problem({ text, children }: { text: string | null; children?: ReactNode }) {
  const ui = useUi();
  if (!text) return null;
  return (
    <View aria-live="polite" style={{ gap: 10 }}>
      <Text style={ui.error}>{text}</Text>
      {children}
    </View>
  );
}
