import { useRef } from 'react';
import type { Rows } from '#/core/rows';

/** True from the end of the first read on, however it ended: `error` is gone again during every further try. */
export function useTried({ data, error }: Rows<unknown>): boolean {
  const tried = useRef(false);
  tried.current ||= data !== null || error !== null;
  return tried.current;
}
