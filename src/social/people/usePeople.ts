import { useRef } from 'react';
import { useSettled } from '#/core/async';
import { type MemberCard, matches } from '#/core/people';
import { type Rows, useRows } from '#/core/rows';
import { findPeople, MOST_FOUND, membersByName, type Suggested, suggestedPeople } from '#/social/people/find';

const PAUSE = 250;

/** The newest of the church family; without `read` only as far as the phone knows them. */
export const useFamily = (read = true): Rows<Suggested[]> =>
  useRows(['people'], () => suggestedPeople(), { keep: true, when: read });

/** The first of all members in the order of their names. */
export const useMembers = (most = MOST_FOUND): Rows<MemberCard[]> =>
  useRows(['people', 'by name', most], () => membersByName(most), { keep: true });

/**
 * Whom the backend finds by a text; those offered while there is none. Until the answer comes, and without a network,
 * it is whoever of the people seen so far has that name.
 */
export function usePeople<Card extends MemberCard>(
  text: string,
  offered: Rows<Card[]>,
): Rows<(Card | Suggested)[]> {
  const typed = text.trim();
  const asked = useSettled(typed, PAUSE);
  const answer = useRows(['people', 'found', asked], () => findPeople(asked), { when: asked !== '' });
  const seen = useRef<Suggested[]>([]);
  if (answer.data) seen.current = answer.data;

  if (!typed) return offered;
  const answered = asked === typed && (answer.data !== null || answer.error !== null);
  if (answered && answer.data) return answer;
  const known = new Map([...(offered.data ?? []), ...seen.current].map((card) => [card.id, card]));
  const fitting = [...known.values()].filter((card) => matches(card, typed));
  return {
    data: fitting.length || answered ? fitting : null,
    error: answered ? answer.error : null,
    loading: !answered || answer.loading,
    reload: answer.reload,
  };
}
