import { useEffect, useRef, useState } from 'react';
import { addressOf, type NearbyPlace, nearbyPlaces } from '#/social/location/places';
import { askPermission, currentPosition, type Position, permissionKnown } from '#/social/location/positions';

interface Here {
  phase: 'check' | 'ready' | 'explain' | 'denied';
  position: Position | null;
  address: string;
  /** Null while they are looked for. */
  places: NearbyPlace[] | null;
  /** Counts the times that the map goes back to the position. */
  recenter: number;
  error: string;
}

const NOT_FOUND =
  'Your location could not be found. Turn on Location (GPS) in your phone settings and try again.';

/** Where the member is and what lies around, looked for as soon as the app may know. */
export function useHere() {
  const [here, setHere] = useState<Here>({
    phase: 'check',
    position: null,
    address: '',
    places: null,
    recenter: 0,
    error: '',
  });
  const change = (part: Partial<Here>) => setHere((before) => ({ ...before, ...part }));
  const turn = useRef(0);

  const center = () => setHere((before) => ({ ...before, recenter: before.recenter + 1 }));

  const locate = async () => {
    const mine = ++turn.current;
    // Answers of an earlier search would belong to another place.
    const later = (part: Partial<Here>) => mine === turn.current && change(part);
    change({ phase: 'ready', error: '', places: null });
    try {
      const position = await currentPosition();
      if (mine !== turn.current) return;
      change({ position, address: '' });
      center();
      const { latitude, longitude } = position;
      addressOf(latitude, longitude).then((address) => later({ address }));
      nearbyPlaces(latitude, longitude).then((places) => later({ places }));
    } catch {
      later({ error: NOT_FOUND, places: [] });
    }
  };

  const allow = async () => {
    if (await askPermission()) await locate();
    else change({ phase: 'denied' });
  };

  useEffect(() => {
    permissionKnown().then((known) => (known ? locate() : change({ phase: 'explain' })));
    return () => {
      turn.current = -1;
    };
  }, []);
  return { ...here, locate, allow, center };
}
