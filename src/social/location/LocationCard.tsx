import type { LocationInfo } from '#/social/bodies';

interface Props {
  loc: LocationInfo;
  mine?: boolean;
}

/** A place or a live share inside a message. */
export function LocationCard(_props: Props) {
  return null;
}
