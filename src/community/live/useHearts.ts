import { useCallback, useEffect, useState } from 'react';
import { burstOf, HEART, keepNewest } from '#/community/live/live';
import { quietly } from '#/core/async';
import type { RoomClient } from '#/platform/room';

const MOST = 26;

/** Hearts that fly over a live, and how many this phone has seen. `width` is the window's. */
export function useHearts(room: RoomClient, width: number) {
  const [hearts, setHearts] = useState<{ id: number; e: string; x: number }[]>([]);
  const [count, setCount] = useState(0);
  const fly = useCallback(
    (e: string) => {
      setCount((now) => now + 1);
      const heart = { id: Math.random(), e, x: width - 62 + Math.random() * 18 };
      setHearts((all) => keepNewest([...all, heart], MOST));
    },
    [width],
  );
  useEffect(
    () =>
      room.hear((topic, data) => {
        const sign = topic === 'burst' && burstOf(data);
        if (sign) fly(sign);
      }),
    [room, fly],
  );
  return {
    hearts,
    count,
    send(e = HEART) {
      fly(e);
      quietly(() => room.send('burst', { e }, false));
    },
    land: useCallback((id: number) => setHearts((all) => all.filter((one) => one.id !== id)), []),
  };
}
