import { expect, test, vi } from 'vitest';
import { pickPhotos } from '#/platform/photos.ts';

const kept = vi.hoisted(() => new Map<string, string>());
vi.mock('#/platform/kv', () => ({
  store: {
    get: async (key: string) => kept.get(key) ?? null,
    set: async (key: string, value: string) => void kept.set(key, value),
    remove: async (key: string) => void kept.delete(key),
  },
}));
vi.mock('#/platform/length', () => ({ secondsOf: async () => 5 }));
vi.mock('#/platform/device', () => ({
  lazy: () => () => ({
    CameraType: {},
    requestCameraPermissionsAsync: async () => ({ granted: true }),
    // The phone ends the app: no answer ever comes.
    launchCameraAsync: () => new Promise(() => {}),
    launchImageLibraryAsync: async () => ({ canceled: true }),
  }),
}));
vi.mock('expo', () => ({}));
vi.mock('expo-file-system', () => {
  class File {
    uri = 'file:///taken.jpeg';
    size = 9;
    modificationTime = Date.now() + 1000;
  }
  return {
    File,
    Paths: {},
    Directory: class {
      list = () => [new File()];
    },
  };
});

test.each([
  ['where it was taken', { kind: 'photo', camera: 'ruth dm:joan' }, 'file:///taken.jpeg'],
  ['in no other conversation', { kind: 'photo', camera: 'ruth dm:samuel' }, undefined],
  ['not as a film', { kind: 'video', camera: 'ruth dm:joan' }, undefined],
  ['not in place of one from the library', { kind: 'photo' }, undefined],
] as const)('a photo behind whose camera the phone has ended the app is found %s', async (_, next, found) => {
  void pickPhotos({ kind: 'photo', camera: 'ruth dm:joan' });
  await vi.waitFor(() => expect(kept.size).toBe(1));
  const cameraOpens = new Promise((resolve) => setTimeout(resolve, 50));
  const picked = (await Promise.race([pickPhotos(next), cameraOpens])) as { uri: string }[] | undefined;
  expect(picked?.[0]?.uri).toBe(found);
  kept.clear();
});
