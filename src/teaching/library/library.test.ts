import { expect, test } from 'vitest';
import type { PickedFile } from '#/platform/documents';
import { checked, EMPTY, LARGEST, withFile } from '#/teaching/library/draft';
import { pathOf, sizeText } from '#/teaching/library/offline';
import { bySpeaker, found } from '#/teaching/library/useTeachings';

const file = (more: Partial<PickedFile>): PickedFile => ({
  uri: 'file:x',
  name: 'talk.mp3',
  mime: 'audio/mpeg',
  size: 1,
  ...more,
});

test('a file names what has no title, and may have 50 MB', () => {
  const named = withFile(file({ name: 'Sunday_service--part-2.mp3' }))(EMPTY);
  expect(named.title).toBe('Sunday service part 2');
  expect(withFile(file({}))({ ...EMPTY, title: 'My own' }).title).toBe('My own');
  expect(withFile(file({ size: LARGEST }))(EMPTY).file).not.toBeNull();
  expect(() => withFile(file({ size: LARGEST + 1 }))).toThrow(
    'This file is 50 MB. Files can be up to 50 MB.',
  );
});

test('what is stored is whole, trimmed and has a type', () => {
  const draft = { ...EMPTY, file: file({ name: 'recording', mime: '' }), title: ' Hope ', speaker: '  ' };
  expect(checked('podcast', draft)).toEqual({
    kind: 'podcast',
    title: 'Hope',
    speaker: null,
    description: null,
    file: { uri: 'file:x', mime: 'audio/mpeg', extension: 'mp3' },
    cover: null,
  });
  expect(() => checked('book', EMPTY)).toThrow('Choose the book file.');
  expect(() => checked('audio', { ...draft, title: ' ' })).toThrow('Add a title.');
});

test.each([
  [1_250_000, '1.3 MB'],
  [1_000_001, '1.0 MB'],
  [1_000_000, '1000 KB'],
  [1500, '2 KB'],
  [300, '1 KB'],
])('%d bytes are %s', (bytes, text) => {
  expect(sizeText(bytes)).toBe(text);
});

test('saved copies are named by the teaching', () => {
  expect(pathOf({ id: 'one', file_path: 'audio/12.M4A' })).toBe('teachings/one.M4A');
  expect(pathOf({ id: 'one', file_path: 'audio/12' })).toBe('teachings/one.mp3');
});

test('a search looks at all its words and at nothing else', () => {
  const rows = [
    { title: 'On hope', speaker: 'Tom' },
    { title: 'On love', speaker: null },
  ];
  const titles = (text: string) => found(rows, text, bySpeaker as never).map(({ title }) => title);
  expect(titles(' HOPE tom ')).toEqual(['On hope']);
  expect(titles(' ')).toHaveLength(2);
  expect(titles('null')).toEqual([]);
});
