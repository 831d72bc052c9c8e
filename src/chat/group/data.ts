import { backend, done, everyRow, rows } from '#/core/backend';
import type { Database, Tables } from '#/core/database';
import { once } from '#/core/once';
import { type Person, person } from '#/core/people';
import { objectPath, pickAvatar, upload } from '#/core/uploads';
import { cardsToKeep } from '#/social/cards';

/** A private group as its members see it, with the newest message. */
export type GroupRecord = Database['public']['Functions']['my_groups']['Returns'][number];
export type GroupPermissions = Pick<GroupRecord, 'only_admins_send' | 'only_admins_edit' | 'members_can_add'>;

export interface GroupMember extends Person {
  admin: boolean;
}

export const loadGroups = async (): Promise<GroupRecord[]> => rows(await backend().rpc('my_groups'));

/** Admins first, then by name. */
export const inOrder = (members: GroupMember[]): GroupMember[] =>
  [...members].sort((a, b) => Number(b.admin) - Number(a.admin) || a.name.localeCompare(b.name));

export async function loadMembers(group: string): Promise<GroupMember[]> {
  const query = () => backend().from('chat_group_members').select('user_id, role').eq('group_id', group);
  const list = await everyRow((from, to) => query().order('user_id').range(from, to));
  const cards = await cardsToKeep(list.map(({ user_id }) => user_id));
  return inOrder(
    list.map(({ user_id, role }) => ({
      ...person({ id: user_id, ...cards.get(user_id) }),
      admin: role === 'admin',
    })),
  );
}

export interface GroupForm extends GroupPermissions {
  name: string;
  about: string;
  photo_path: string | null;
  people: Person[];
}

/** Answers the new group's id. */
export function createGroup({ name, about, photo_path, people, ...may }: GroupForm): Promise<string> {
  const group = {
    gname: name.trim(),
    people: people.map(({ id }) => id),
    gabout: about.trim() || undefined,
    gphoto: photo_path ?? undefined,
    admins_send: may.only_admins_send,
    admins_edit: may.only_admins_edit,
    can_add: may.members_can_add,
  };
  return once(
    ['group', group],
    async (gid) => rows(await backend().rpc('create_group2', { ...group, gid })),
    (gid) => gid,
  );
}

type GroupColumns = Partial<
  Pick<Tables['chat_groups']['Row'], 'name' | 'about' | 'photo_path' | keyof GroupPermissions>
>;

/** An update that the rights hide changes nothing and is no error, so the row is asked back. */
export async function changeGroup(group: string, columns: GroupColumns): Promise<void> {
  rows(await backend().from('chat_groups').update(columns).eq('id', group).select('id').single());
}

export const addMembers = async (g: string, people: string[]): Promise<void> =>
  done(await backend().rpc('add_group_members', { g, people }));

export const setAdmin = async (g: string, who: string, admin: boolean): Promise<void> =>
  done(await backend().rpc('make_group_admin', { g, who, admin }));

/** Takes a member out, or the caller itself. */
export const removeMember = async (group: string, member: string): Promise<void> =>
  done(await backend().from('chat_group_members').delete().eq('group_id', group).eq('user_id', member));

export const deleteGroup = async (group: string): Promise<void> =>
  done(await backend().from('chat_groups').delete().eq('id', group));

export const markGroupRead = async (g: string): Promise<void> =>
  done(await backend().rpc('mark_group_read', { g }));

export interface GroupPhoto {
  path: string;
  /** The picture's address on this phone, for showing it at once. */
  uri: string;
}

/** A picture of the phone, stored for a group; null when the member cancels. */
export async function choosePhoto(me: string): Promise<GroupPhoto | null> {
  const uri = await pickAvatar();
  if (!uri) return null;
  const path = await upload('avatars', objectPath(me, 'jpg', 'group-'), uri, 'image/jpeg');
  return { path, uri };
}
