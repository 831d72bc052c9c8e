import { beforeEach, expect, test, vi } from 'vitest';
import { files } from '#/platform/files';
import { folders } from '#/platform/folders';
import { store } from '#/platform/kv';
import { baseOf } from '#/platform/mime';
import { saveToPhone } from '#/platform/save';

const URL_ = 'https://example.org/media/Photo%20of%20us.jpg?token=1';
const written = vi.spyOn(folders, 'write');
const picked = vi.spyOn(folders, 'pick');

beforeEach(async () => {
  await store.remove('save-folder-v1');
  vi.spyOn(files, 'download').mockImplementation(async (_url, path, options) => {
    await files.writeText(path, 'bytes', options?.place);
    return true;
  });
  written.mockReset().mockResolvedValue();
  picked.mockReset().mockResolvedValue('folder-1');
});

test('asks for the folder once, and names the file by its type', async () => {
  expect(await saveToPhone(URL_, 'Sermon – Part 1.pdf')).toBe('Saved to your phone.');
  expect(await saveToPhone(URL_)).toBe('Saved to your phone.');
  expect(await saveToPhone('https://example.org/files/all.zip')).toBe('Saved to your phone.');
  expect(await saveToPhone('https://example.org/', '.hidden')).toBe('Saved to your phone.');
  expect(picked).toHaveBeenCalledTimes(1);
  expect(written.mock.calls.map(([folder, name, mime]) => [folder, name, baseOf(name), mime])).toEqual([
    ['folder-1', 'Sermon _ Part 1.pdf', 'Sermon _ Part 1', 'application/pdf'],
    ['folder-1', 'Photo_20of_20us.jpg', 'Photo_20of_20us', 'image/jpeg'],
    ['folder-1', 'all.zip', 'all.zip', 'application/octet-stream'],
    ['folder-1', '.hidden', '.hidden', 'application/octet-stream'],
  ]);
  expect(await files.list('saving', 'cache')).toEqual([]);
});

test('asks again when the kept folder no longer works', async () => {
  await store.set('save-folder-v1', 'gone');
  written.mockRejectedValueOnce(new Error('no such folder'));
  expect(await saveToPhone(URL_)).toBe('Saved to your phone.');
  expect(written.mock.calls.map(([folder]) => folder)).toEqual(['gone', 'folder-1']);
  expect(await store.get('save-folder-v1')).toBe('folder-1');
});

test('tells what went wrong', async () => {
  picked.mockResolvedValueOnce(null);
  expect(await saveToPhone(URL_)).toBe('Not saved.');
  written.mockRejectedValue(new Error('full'));
  await expect(saveToPhone(URL_)).rejects.toThrow(
    'Could not save it. Choose a folder like Download and try again.',
  );
  picked.mockClear();
  vi.spyOn(files, 'download').mockResolvedValue(false);
  await expect(saveToPhone(URL_)).rejects.toThrow(
    'Could not download it. Check your internet and try again.',
  );
  expect(picked).not.toHaveBeenCalled();
});
