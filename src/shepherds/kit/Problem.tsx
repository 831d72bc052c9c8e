import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Failure } from '#/core/Failure';
import { Btn } from '#/shepherds/kit/Btn';

interface Props {
  text: string | null;
  /** Offers to try again. */
  onRetry?(): void;
  children?: ReactNode;
}

/** What went wrong, and what to press then. */
export function Problem({ text, onRetry, children }: Props) {
  if (!text) return null;
  return (
    <View style={{ gap: 10 }}>
      <Failure text={text} />
      {onRetry && <Btn small kind="ghost" title="Try again" onPress={onRetry} />}
      {children}
    </View>
  );
}
