// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

/** Stands in for the client: every query is recorded, and answered by `answer`. */
const server = vi.hoisted(() => ({
  asked: [] as { table: string; calls: [string, ...unknown[]][] }[],
  answer: (_table: string, _calls: [string, ...unknown[]][]): unknown => ({ data: [] }),
}));
vi.mock('#/core/backend', async (whole) => {
  const query = (table: string) => {
    const calls: [string, ...unknown[]][] = [];
    server.asked.push({ table, calls });
    const chain: object = new Proxy({} as object, {
      get: (_, name: string) =>
        name === 'then'
          ? (done: (value: unknown) => void, fail: (error: unknown) => void) =>
              Promise.resolve()
                .then(() => server.answer(table, calls))
                .then(done, fail)
          : (...args: unknown[]) => {
              calls.push([name, ...args]);
              return chain;
            },
    });
    return chain;
  };
  const client = { from: query, storage: { from: query } };
  return { ...(await whole<object>()), supabase: client, backend: () => client };
});
vi.mock('#/core/account', () => ({ useAccount: () => [null, true] }));
vi.mock('#/platform/stored', () => ({ contentOf: async () => new Uint8Array([1]), sendStored: () => null }));

import { Avatar, initials, tintOf } from '#/core/Avatar';
import { LayerHost } from '#/core/Layer';
import { cardsOf, matches, person } from '#/core/people';
import { publicUrl, uploadAvatar } from '#/core/uploads';
import { showVerified, VerifiedHost, VerifiedName } from '#/core/Verified';
import { explanation } from '#/core/VerifiedSheet';

beforeEach(() => {
  server.asked.length = 0;
  server.answer = () => ({ data: [] });
});
afterEach(cleanup);

test('initials and their colour', () => {
  expect(['  mary   anne smith ', 'Joel', '', null, '   ', '🌿 leaf'].map(initials)).toEqual([
    'MA',
    'J',
    '?',
    '?',
    '?',
    '🌿L',
  ]);
  // 97 + 98 = 195 = 27 × 7 + 6; no name sums to 0.
  expect([tintOf('ab'), tintOf(null)]).toEqual(['#00838F', '#7B1E83']);
  // Counts with its first unit, 0xd83c = 55356 = 7 × 7908.
  expect(tintOf('🌿')).toBe('#7B1E83');
});

test('a picture that fails gives way to the initials until it comes, and a new one is tried', () => {
  const { rerender, container } = render(<Avatar uri="http://a/1.jpg" name="Ruth" />);
  const picture = () => screen.queryByAltText("Ruth's picture");
  expect(picture()).not.toBeNull();
  fireEvent.error(picture()!);
  expect(picture()).toBeNull();
  expect(screen.getByText('R')).toBeTruthy();
  // Fetched after all: the network was away.
  fireEvent.load(container.querySelector('img')!);
  expect(picture()).not.toBeNull();
  fireEvent.error(picture()!);
  rerender(<Avatar uri="http://a/2.jpg" name="Ruth" />);
  expect(picture()).not.toBeNull();
});

test('what the seal says', () => {
  const pastor = { short: 'Pastor Eli', full: 'Elijah Mukasa' };
  expect(explanation('pastor eli', 'The Main Pastor', pastor)).toContain(
    'account of Elijah Mukasa, the Main',
  );
  expect(explanation('Eli', 'Main pastor', pastor)).toContain('account of Eli, the Main');
  expect(explanation('Eli', 'main pastor', { short: '', full: '' })).toContain('account of Eli, the Main');
  expect(explanation('Ruth', 'Usher', pastor)).toMatch(/^Ruth serves as Usher at /);
  expect(explanation('Ruth', null, pastor)).toMatch(/^This seal means /);
});

test('the sheet about the seal needs its host and reads the role of a verified member', async () => {
  showVerified('Ruth');
  render(
    <>
      <VerifiedHost />
      <LayerHost />
    </>,
  );
  expect(screen.queryByRole('dialog')).toBeNull();

  server.answer = () => ({ data: [{ role_title: 'Youth Pastor' }] });
  await act(async () => showVerified('Ruth'));
  expect(screen.getByText('Ruth is verified')).toBeTruthy();
  expect(screen.getByText(/Ruth serves as Youth Pastor/)).toBeTruthy();
  expect(server.asked[0]?.calls).toContainEqual(['eq', 'is_verified', true]);
  fireEvent.click(screen.getByRole('button', { name: 'Got it' }));
  expect(screen.queryByRole('dialog')).toBeNull();

  await act(async () => showVerified());
  expect(screen.getByText('Verified account')).toBeTruthy();
  expect(server.asked).toHaveLength(1);
});

test('a name and its seal are two buttons, neither inside the other', async () => {
  const onPress = vi.fn();
  const { container } = render(
    <>
      <VerifiedName verified name="Ruth" onPress={onPress} />
      <VerifiedHost />
      <LayerHost />
    </>,
  );
  expect(container.querySelector('button button')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Ruth' }));
  expect(onPress).toHaveBeenCalledOnce();
  await act(async () => fireEvent.click(screen.getByRole('button', { name: /^Verified/ })));
  expect(screen.getByText('Ruth is verified')).toBeTruthy();
  expect(onPress).toHaveBeenCalledOnce();
});

test('cards come in groups of 100, each id once, and a group that fails is only missing', async () => {
  server.answer = (_, calls) => {
    const ids = calls.find(([name]) => name === 'in')![2] as string[];
    if (ids.includes('120')) throw new Error('Failed to fetch');
    return { data: ids.map((id) => ({ id, name: `Member ${id}` })) };
  };
  const ids = Array.from({ length: 250 }, (_, at) => String(at));
  const cards = await cardsOf([...ids, null, '', undefined, '3']);
  expect(server.asked).toHaveLength(3);
  expect(cards.size).toBe(150);
  expect(cards.get('249')?.name).toBe('Member 249');
});

test('a search text finds a name by parts of its words, however it is written', () => {
  const found = (text: string) => matches({ name: 'José Mary Okello', username: 'jo.se' }, text);
  expect(['', 'jose', 'JOSÉ', 'kell mar', '@jo.', ' okello '].filter((text) => !found(text))).toEqual([]);
  expect(['josep', 'okello ruth', '@mary', '%'].filter(found)).toEqual([]);
});

test('one form for a member, whatever record carries it', () => {
  expect(person({ partner: 'p', name: 'Ruth', verified: true })).toEqual({
    id: 'p',
    name: 'Ruth',
    avatar_path: null,
    is_verified: true,
  });
  expect(person({ id: 'post', user_id: 'u', name: '', is_verified: null, avatar_path: 'u/1.jpg' })).toEqual({
    id: 'u',
    name: 'Member',
    avatar_path: 'u/1.jpg',
    is_verified: false,
  });
});

test('a new picture never replaces a stored one, and a refused upload leaves the profile alone', async () => {
  expect(publicUrl('avatars', '')).toBeNull();
  const path = await uploadAvatar('me', 'blob:1');
  expect(path).toMatch(/^me\/\d{13}\.jpg$/);
  const [file, profile] = server.asked;
  expect(file?.calls[0]).toEqual([
    'upload',
    path,
    new Uint8Array([1]),
    { contentType: 'image/jpeg', upsert: false },
  ]);
  expect(profile?.calls).toEqual([
    ['update', { avatar_path: path }],
    ['eq', 'id', 'me'],
  ]);

  server.answer = () => ({ error: new Error('The resource already exists') });
  await expect(uploadAvatar('me', 'blob:1')).rejects.toThrow('already exists');
  expect(server.asked).toHaveLength(3);
});
