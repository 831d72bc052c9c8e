import { useCallback, useEffect, useState } from 'react';
import { type Flying, handOf, reactionOf, withFlying } from '#/calls/room/signs';
import { quietly } from '#/core/async';
import type { Participant, RoomClient } from '#/platform/room';

/** Raised hands and flying reactions of a meeting; `width` is the window's. */
export function useSigns(room: RoomClient, people: Participant[], width: number) {
  const [hands, setHands] = useState<Record<string, boolean>>({});
  const [flying, setFlying] = useState<Flying[]>([]);
  const me = people.find((one) => one.isLocal)?.identity ?? '';
  const isUp = hands[me] ?? false;
  const tellHand = (up: boolean) => quietly(() => room.send('hand', { up }, true));

  const fly = useCallback(
    (text: string, name: string) =>
      setFlying((all) => {
        const x = 30 + Math.random() * Math.max(60, width - 150);
        return withFlying(all, { id: Math.random(), text, name, x });
      }),
    [width],
  );
  useEffect(
    () =>
      room.hear((topic, data, from) => {
        const up = handOf(data);
        const text = reactionOf(data);
        if (topic === 'hand' && from && up !== null) setHands((all) => ({ ...all, [from.identity]: up }));
        else if (topic === 'react' && text) fly(text, from?.name ?? '');
      }),
    [room, fly],
  );
  // Whoever comes in later learns of a hand that is up.
  useEffect(() => {
    if (isUp) tellHand(true);
  }, [people.length]);

  return {
    hands,
    isUp,
    raised: Object.values(hands).filter(Boolean).length,
    flying,
    land: (id: number) => setFlying((all) => all.filter((one) => one.id !== id)),
    toggleHand() {
      setHands((all) => ({ ...all, [me]: !isUp }));
      tellHand(!isUp);
    },
    react(text: string) {
      fly(text, 'You');
      quietly(() => room.send('react', { r: text }, false));
    },
  };
}
