import { Spoken } from '#/platform/errors';
import { chooseFiles } from '#/platform/fileInput';
import type { Picked, PickOptions, Resized } from '#/platform/photos.types';

export type { Picked, PickOptions } from '#/platform/photos.types';

const ACCEPT = { photo: 'image/*', video: 'video/*', both: 'image/*,video/*' };

function videoFacts(uri: string): Promise<Pick<Picked, 'width' | 'height' | 'seconds'>> {
  return new Promise((resolve) => {
    const video = document.createElement('video');
    video.preload = 'metadata';
    video.onerror = () => resolve({});
    video.onloadedmetadata = () =>
      resolve({
        width: video.videoWidth || undefined,
        height: video.videoHeight || undefined,
        // Clips that a browser recorded carry no length.
        seconds: Number.isFinite(video.duration) ? video.duration : undefined,
      });
    video.src = uri;
  });
}

interface Cut {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** Safari draws nothing on a canvas of more than 4096 × 4096 points; a little less, as its sides are rounded. */
const MOST_POINTS = 16_700_000;

/** Draws part of a picture, at most `widest` points wide, into a new JPEG, and frees the picture's memory. */
async function drawn(
  picture: ImageBitmap,
  widest: number,
  quality: number,
  cut: Cut = { left: 0, top: 0, width: picture.width, height: picture.height },
): Promise<Resized & { size: number }> {
  const share = Math.min(1, widest / cut.width, Math.sqrt(MOST_POINTS / (cut.width * cut.height)));
  const [width, height] = [cut.width, cut.height].map((side) => Math.max(1, Math.round(side * share))) as [
    number,
    number,
  ];
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) throw new Spoken('This browser can not prepare pictures.');
  // JPEG has no see-through parts: they would turn black.
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.drawImage(picture, cut.left, cut.top, cut.width, cut.height, 0, 0, width, height);
  picture.close();
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
  if (!blob) throw new Spoken('This browser can not prepare pictures.');
  return { uri: URL.createObjectURL(blob), width, height, size: blob.size };
}

async function describe(file: File, aspect: [number, number] | undefined): Promise<Picked> {
  const common = { name: file.name, mime: file.type, size: file.size };
  if (file.type.startsWith('video/')) {
    const uri = URL.createObjectURL(file);
    return { uri, kind: 'video', ...common, ...(await videoFacts(uri)) };
  }
  // Ten photos that are open at once fill a phone's memory. Only a GIF is sent as it is, and has to tell its sides.
  const isOpened = aspect || file.type === 'image/gif';
  const picture = isOpened ? await createImageBitmap(file).catch(() => null) : null;
  if (!picture) return { uri: URL.createObjectURL(file), kind: 'photo', ...common };
  const { width, height } = picture;
  if (!aspect) {
    picture.close();
    return { uri: URL.createObjectURL(file), kind: 'photo', width, height, ...common };
  }
  const scale = Math.min(width / aspect[0], height / aspect[1]);
  const [wide, high] = [aspect[0] * scale, aspect[1] * scale];
  const cut = { left: (width - wide) / 2, top: (height - high) / 2, width: wide, height: high };
  return {
    kind: 'photo',
    name: file.name,
    mime: 'image/jpeg',
    ...(await drawn(picture, wide, 0.9, cut)),
  };
}

export async function pickPhotos(options: PickOptions): Promise<Picked[] | null> {
  const { kind, many = false, max = 10, aspect, camera, front } = options;
  const files = await chooseFiles({
    accept: ACCEPT[kind],
    many,
    capture: camera ? (front ? 'user' : 'environment') : false,
  });
  if (files.length === 0) return null;
  return Promise.all(files.slice(0, many ? max : 1).map((file) => describe(file, aspect)));
}

export async function resizePhoto(
  uri: string,
  { width, quality }: { width: number; quality: number },
): Promise<Resized> {
  const file = await (await fetch(uri)).blob();
  const picture = await createImageBitmap(file).catch(() => {
    throw new Spoken('This browser can’t read that picture. Choose another one.');
  });
  const resized = await drawn(picture, width, quality);
  return { uri: resized.uri, width: resized.width, height: resized.height };
}
