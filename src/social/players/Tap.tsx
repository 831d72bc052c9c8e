import { type ComponentProps, createContext, useContext } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { Press } from '#/core/kit';

export const HOLD_MS = 320;

/** What pressing and holding the surrounding message does. */
export const HoldContext = createContext<((event: GestureResponderEvent) => void) | undefined>(undefined);

/** A control inside a message. It takes the touch from the message, so it also answers for holding it. */
export function Tap(props: ComponentProps<typeof Press>) {
  const onLongPress = useContext(HoldContext);
  return <Press onLongPress={onLongPress} delayLongPress={HOLD_MS} {...props} />;
}
