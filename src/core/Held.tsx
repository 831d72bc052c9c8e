import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo, useState } from 'react';
import { Keyboard } from 'react-native';

interface Hold {
  held: boolean;
  /** Holds until the returned function is called. */
  hold(): () => void;
}

const HoldContext = createContext<Hold>({ held: false, hold: () => () => {} });

/**
 * A form. While it is being sent its fields and buttons take nothing: what was changed then would look accepted, and be
 * lost. "Close" and "Cancel" still lead out. Cards and sheets are forms by themselves.
 */
export function Form({ children }: { children?: ReactNode }) {
  const [count, setCount] = useState(0);
  // A card in a sheet is sent with it.
  const held = useHeld() || count > 0;
  const value = useMemo(
    () => ({
      held,
      hold() {
        Keyboard.dismiss();
        setCount((now) => now + 1);
        return () => setCount((now) => now - 1);
      },
    }),
    [held],
  );
  return <HoldContext value={value}>{children}</HoldContext>;
}

/** Whether the form around it is being sent. */
export const useHeld = (): boolean => useContext(HoldContext).held;

/** For the button that sends: holds the form around it while `busy`. */
export function useHold(busy = false): void {
  const { hold } = useContext(HoldContext);
  useLayoutEffect(() => (busy ? hold() : undefined), [busy]);
}
