import { expect, test } from 'vitest';
import { type GroupMember, inOrder } from '#/chat/group/data';
import { groupInitials, groupPreview } from '#/chat/group/look';

const last = { last_kind: 'text', last_body: 'Amen', last_mine: false, last_name: 'Ann Lee' };

test.each([
  [{ last_kind: null }, 'Group created. Say hello 👋'],
  [{}, 'Ann: Amen'],
  [{ last_mine: true }, 'You: Amen'],
  [{ last_kind: 'voice', last_body: null }, 'Ann: 🎤 Voice note'],
  [{ last_body: '[[sticker:amen]]' }, 'Ann: 🙌 Sticker'],
])('the newest message of a group, %j: %s', (more, line) => {
  expect(groupPreview({ ...last, ...more })).toBe(line);
});

test.each([
  ['  ushers   team  of Sunday', 'UT'],
  ['Choir', 'C'],
  ['   ', '•'],
])('"%s" stands as %s', (name, letters) => {
  expect(groupInitials(name)).toBe(letters);
});

test('admins come first, each part by name', () => {
  const member = (name: string, admin: boolean) => ({ name, admin }) as GroupMember;
  const list = [member('Zed', true), member('Ben', false), member('Ann', false), member('Cat', true)];
  expect(inOrder(list).map(({ name }) => name)).toEqual(['Cat', 'Zed', 'Ann', 'Ben']);
});
