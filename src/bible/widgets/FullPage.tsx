import type { ReactNode } from 'react';
import { SERIF } from '#/bible/constants';
import { FullSheet } from '#/core/sheets';
import { size } from '#/core/theme';

interface Props {
  visible: boolean;
  title: string;
  onClose(): void;
  children?: ReactNode;
}

const TITLE = { fontFamily: SERIF, fontSize: size.big, lineHeight: 32, fontWeight: '700' } as const;

/** A page over the whole reader; its content is built anew on every opening. */
export function FullPage({ visible, title, onClose, children }: Props) {
  if (!visible) return null;
  return (
    <FullSheet title={title} titleStyle={TITLE} onClose={onClose}>
      {children}
    </FullSheet>
  );
}
