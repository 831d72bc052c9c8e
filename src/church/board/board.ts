import * as v from 'valibot';
import { clamp } from '#/church/board/page/moving';
import {
  type BoardInit,
  type BoardMessage,
  type BoardNote,
  KINDS,
  PLACES,
} from '#/church/board/page/protocol';
import type { WallPost } from '#/church/wall/data';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { toPage } from '#/platform/toPage';

/** The newest visible note of each place; rows come newest first. */
export function notesOf(rows: WallPost[]): BoardNote[] {
  const notes = new Map<number, BoardNote>();
  for (const row of rows) {
    const slot = row.board_slot;
    if (slot === null || row.hidden || notes.has(slot)) continue;
    notes.set(slot, {
      id: row.id,
      slot,
      kind: row.kind || 'prayer',
      text: row.body,
      anon: row.anonymous,
      name: row.name || '',
      prayed: row.prayed || 0,
      i_prayed: row.i_prayed,
      at: Date.parse(row.created_at),
      tilt: row.tilt || 0,
      mine: row.mine,
      answered: row.answered,
      ...(row.answered && { stampedAt: Date.parse(row.answered_at || row.created_at) }),
    });
  }
  return [...notes.values()].slice(0, PLACES);
}

/** The page with its data in place; `murals` is script text already. */
export const roomHtml = (page: string, init: BoardInit, murals: string): string =>
  page.replace('/*BOARD_DATA*/', () => `BOARD_INIT=${toPage(init)};BOARD_MURALS=${murals}`);

const id = v.pipe(v.string(), v.minLength(1));
const Message = v.variant('type', [
  v.object({ type: v.literal('back') }),
  v.object({ type: v.literal('list') }),
  v.object({ type: v.literal('pray'), id }),
  v.object({ type: v.literal('stamp'), id }),
  v.object({
    type: v.literal('pin'),
    tempId: id,
    slot: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(PLACES - 1)),
    kind: v.picklist(KINDS),
    text: v.pipe(
      v.string(),
      v.transform((text) => clip(text.trim(), LENGTHS.prayer_wall.body)),
    ),
    anon: v.pipe(v.unknown(), v.transform(Boolean)),
    tilt: v.pipe(
      v.unknown(),
      v.transform((tilt) => clamp(Number(tilt) || 0, -0.2, 0.2)),
    ),
  }),
]);

/** What the page asks for, checked; null for anything else. */
export function messageOf(value: unknown): BoardMessage | null {
  const { success, output } = v.safeParse(Message, value);
  return success ? output : null;
}
