import { memo } from 'react';
import { Lazily } from '#/core/Lazily';
import type { ScreenKey } from '#/core/places';
import { SCREENS } from '#/shell/screens';

interface Props {
  name: ScreenKey;
  props: Record<string, unknown>;
}

const same = (a: Record<string, unknown>, b: Record<string, unknown>) =>
  Object.keys(a).length === Object.keys(b).length && Object.keys(a).every((key) => Object.is(a[key], b[key]));

/** One screen of the table, drawn again only when one of its props changes: a move between tabs must not draw the hidden ones. */
export const Screen = memo(
  ({ name, props }: Props) => <Lazily key={name} load={SCREENS[name].load} props={props} />,
  (before, after) => before.name === after.name && same(before.props, after.props),
);
