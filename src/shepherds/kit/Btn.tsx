import type { ComponentProps } from 'react';
import { Button } from '#/core/kit';

type Look = Pick<ComponentProps<typeof Button>, 'look' | 'color' | 'style'>;

const KINDS = {
  gold: { look: 'gold' },
  ghost: { look: 'plain' },
  dark: { look: 'plain', color: '#FFFFFF', style: { backgroundColor: '#2A0631' } },
  good: { look: 'plain', color: '#FFFFFF', style: { backgroundColor: '#1F8A4C' } },
  danger: { look: 'plain', color: '#FFFFFF', style: { backgroundColor: '#B23A2E' } },
} satisfies Record<string, Look>;

interface Props extends Omit<ComponentProps<typeof Button>, 'look' | 'outline' | 'color'> {
  kind?: keyof typeof KINDS;
  small?: boolean;
}

/** The shared button in the area's colours. */
export function Btn({ kind = 'gold', small, style, ...rest }: Props) {
  const look: Look = KINDS[kind];
  return (
    <Button
      {...rest}
      {...look}
      style={[small && { minHeight: 44, paddingHorizontal: 14 }, look.style, style]}
    />
  );
}
