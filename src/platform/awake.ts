import { useEffect } from 'react';
import { lazy } from '#/platform/device';

const awake = lazy('ExpoKeepAwake', () => require('expo-keep-awake') as typeof import('expo-keep-awake'));

/** The screen stays lit while `on`; each use has a tag of its own. */
export function useKeepAwake(on: boolean, tag: string): void {
  useEffect(() => {
    if (!on) return;
    awake()
      ?.activateKeepAwakeAsync(tag)
      .catch(() => {});
    return () => {
      awake()
        ?.deactivateKeepAwake(tag)
        .catch(() => {});
    };
  }, [on, tag]);
}
