import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo, useState } from 'react';
import { Keyboard, View, type ViewProps } from 'react-native';

const HoldContext = createContext<(() => () => void) | null>(null);

/** Whether something in here is being sent, and what tells it so. */
export function useHeld(): [held: boolean, hold: () => () => void] {
  const [count, setCount] = useState(0);
  const hold = useMemo(
    () => () => {
      setCount((now) => now + 1);
      return () => setCount((now) => now - 1);
    },
    [],
  );
  return [count > 0, hold];
}

export const Holding = ({ hold, children }: { hold: () => () => void; children?: ReactNode }) => (
  <HoldContext value={hold}>{children}</HoldContext>
);

/**
 * A form. While it is being sent it takes no finger, and puts the keyboard away: what was changed then would look
 * accepted, and be lost. Cards and sheets are forms by themselves.
 */
export function Form({ children, style, ...rest }: ViewProps) {
  const [held, hold] = useHeld();
  return (
    <View {...rest} style={[style, held && HELD]}>
      <Holding hold={hold}>{children}</Holding>
    </View>
  );
}

export const HELD = { pointerEvents: 'none' } as const;

/** For the button that sends: holds the form around it while `busy`. */
export function useHold(busy = false): void {
  const hold = useContext(HoldContext);
  useLayoutEffect(() => {
    if (!busy || !hold) return;
    Keyboard.dismiss();
    return hold();
  }, [busy, hold]);
}
