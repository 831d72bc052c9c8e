import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useUi } from '#/core/kit';
import { Btn } from '#/shepherds/kit/Btn';

interface Props {
  text: string | null;
  /** Offers to try again. */
  onRetry?(): void;
  children?: ReactNode;
}

/** What went wrong, and what to press then. */
export function Problem({ text, onRetry, children }: Props) {
  const ui = useUi();
  if (!text) return null;
  return (
    <View aria-live="polite" style={{ gap: 10 }}>
      <Text style={ui.error}>{text}</Text>
      {onRetry && <Btn small kind="ghost" title="Try again" onPress={onRetry} />}
      {children}
    </View>
  );
}
