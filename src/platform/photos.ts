import { requireNativeModule } from 'expo';
import { Directory, File, Paths } from 'expo-file-system';
import { lazy } from '#/platform/device';
import { Spoken } from '#/platform/errors';
import { store } from '#/platform/kv';
import { secondsOf } from '#/platform/length';
import type { Picked, PickOptions, Resized } from '#/platform/photos.types';

export type { Picked, PickOptions } from '#/platform/photos.types';

const picker = lazy(
  'ExponentImagePicker',
  () => require('expo-image-picker') as typeof import('expo-image-picker'),
);
const images = lazy(
  'ExpoImageManipulator',
  () => require('expo-image-manipulator') as typeof import('expo-image-manipulator'),
);

/** The app's own, in `modules/`. */
const pictures = lazy('Pictures', () =>
  requireNativeModule<{ saveOnWhite(picture: object, quality: number): Promise<string> }>('Pictures'),
);

const TYPES = { photo: ['images'], video: ['videos'], both: ['images', 'videos'] } as const;

/** Since when the camera is open, and for what. */
const OPEN = 'camera-open';
const RECENT = 600_000;

/** What the camera took for an earlier run that ended behind it. */
async function leftBehind({ kind, camera }: PickOptions): Promise<Picked | null> {
  const [since, wanted, ...place] = ((await store.get(OPEN)) ?? '').split(' ');
  if (!since) return null;
  await store.remove(OPEN);
  if (wanted !== kind || place.join(' ') !== camera || Date.now() - Number(since) > RECENT) return null;
  const files = new Directory(Paths.cache, 'ImagePicker').list().filter((one) => one instanceof File);
  const file = files.find(({ size, modificationTime }) => size > 0 && modificationTime! >= Number(since));
  if (!file) return null;
  const { uri, size } = file;
  if (kind === 'photo') return { uri, kind, size };
  return { uri, kind: 'video', size, seconds: (await secondsOf(uri)) ?? undefined };
}

/** Null when the member cancels; rejects with a sentence when the camera is refused. */
export async function pickPhotos(options: PickOptions): Promise<Picked[] | null> {
  const loaded = picker();
  if (!loaded) throw new Spoken('This phone can not choose pictures here.');
  const { kind, many = false, max = 10, aspect, maxSeconds, camera, front } = options;
  const left = await leftBehind(options).catch(() => null);
  if (left) return [left];
  if (camera && !(await loaded.requestCameraPermissionsAsync()).granted) {
    throw new Spoken('Allow the camera for Halvo Orvane in your phone settings.');
  }
  const wish = {
    mediaTypes: [...TYPES[kind]],
    // Less would have the phone open and pack each picture once more, at its full size.
    quality: 1,
    videoMaxDuration: maxSeconds,
    ...(aspect && { allowsEditing: true, aspect }),
  };
  if (camera) await store.set(OPEN, `${Date.now()} ${kind} ${camera}`).catch(() => {});
  const result = camera
    ? await loaded
        .launchCameraAsync({
          ...wish,
          cameraType: front ? loaded.CameraType.front : loaded.CameraType.back,
        })
        .finally(() => store.remove(OPEN).catch(() => {}))
    : await loaded.launchImageLibraryAsync({
        ...wish,
        allowsMultipleSelection: many,
        selectionLimit: many ? max : 1,
        orderedSelection: many,
      });
  if (result.canceled || result.assets.length === 0) return null;
  return result.assets.map((asset) => {
    const video = asset.type === 'video' || asset.mimeType?.startsWith('video/') || (asset.duration ?? 0) > 0;
    return {
      uri: asset.uri,
      kind: video ? 'video' : 'photo',
      width: asset.width || undefined,
      height: asset.height || undefined,
      seconds: asset.duration ? asset.duration / 1000 : undefined,
      name: asset.fileName ?? undefined,
      mime: asset.mimeType,
      // The phone's library doesn't know it of each film.
      size: new File(asset.uri).size,
    };
  });
}

/** A JPEG copy no wider than `width`, proportions kept. */
export async function resizePhoto(
  uri: string,
  { width, quality }: { width: number; quality: number },
): Promise<Resized> {
  const loaded = images();
  if (!loaded) throw new Spoken('This phone can not prepare pictures.');
  const work = loaded.ImageManipulator.manipulate(uri);
  let picture = await work.renderAsync();
  // Ten pictures in a row would fill the phone's memory before it clears them away by itself.
  if (picture.width > width) {
    picture.release();
    picture = await work.resize({ width }).renderAsync();
  }
  try {
    // JPEG has no see-through parts: they would turn black.
    const white = /\.(png|webp|gif)$/i.test(uri) ? pictures() : null;
    if (!white) return await picture.saveAsync({ compress: quality, format: loaded.SaveFormat.JPEG });
    return {
      uri: await white.saveOnWhite(picture, quality),
      width: picture.width,
      height: picture.height,
    };
  } finally {
    picture.release();
    work.release();
  }
}
