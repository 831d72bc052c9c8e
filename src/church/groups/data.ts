import { backend, done, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { addOnce } from '#/core/once';

type Answers = Database['public']['Functions'];
/** A home group; `mine` when the caller belongs to it. */
export type HomeGroup = Answers['communities_list']['Returns'][number];
export type BoardMessage = Answers['community_board_list']['Returns'][number];
/** Phone numbers come to leaders only. */
export type GroupMember = Answers['community_people']['Returns'][number];

export const readGroups = async (): Promise<HomeGroup[]> => rows(await backend().rpc('communities_list'));

export const readBoard = async (group: string): Promise<BoardMessage[]> =>
  rows(await backend().rpc('community_board_list', { cid: group }));

export const readPeople = async (group: string): Promise<GroupMember[]> =>
  rows(await backend().rpc('community_people', { cid: group }));

/** A member belongs to one group at most: joining another one leaves the first. */
export async function joinGroup(me: string, group: string): Promise<void> {
  const row = { user_id: me, community_id: group };
  done(await backend().from('community_members').upsert(row));
}

export async function leaveGroup(me: string): Promise<void> {
  done(await backend().from('community_members').delete().eq('user_id', me));
}

export async function postToBoard(group: string, text: string): Promise<void> {
  const row = { community_id: group, body: clip(text, LENGTHS.community_board.body) };
  await addOnce('community_board', row);
}

export async function removeFromBoard(id: string): Promise<void> {
  done(await backend().from('community_board').delete().eq('id', id));
}

export interface NewGroup {
  name: string;
  place: string;
  meets: string;
  about: string;
}

export async function addGroup({ name, place, meets, about }: NewGroup): Promise<void> {
  const row = {
    name: name.trim(),
    place: place.trim() || null,
    meets: meets.trim() || null,
    about: about.trim() || null,
  };
  await addOnce('orvane_communities', row);
}
