import type { ReactNode } from 'react';
import { BottomSheet } from '#/core/sheets';
import { colors } from '#/core/theme';

interface Props {
  visible: boolean;
  onClose(): void;
  /** Up to four fifths of the screen. The content brings its own scrolling view. */
  tall?: boolean;
  /** What screen readers call it. */
  label?: string;
  children?: ReactNode;
}

/** A sheet of the reader; its content is built anew on every opening. */
export function Sheet({ visible, onClose, tall, label, children }: Props) {
  if (!visible) return null;
  return (
    <BottomSheet
      onClose={onClose}
      label={label}
      max={tall ? 0.8 : undefined}
      style={{ backgroundColor: colors.bg }}
    >
      {children}
    </BottomSheet>
  );
}
