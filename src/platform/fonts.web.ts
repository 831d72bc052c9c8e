import { Asset } from 'expo-asset';

/**
 * Registers shipped text faces by name; rejects when one can't be loaded. The font package keeps all faces in one
 * style element that it moves with each call, and every move makes the browser fetch the earlier faces again.
 */
export async function loadFaces(faces: Record<string, number>): Promise<void> {
  await Promise.all(
    Object.entries(faces).map(async ([name, asset]) => {
      const face = new FontFace(name, `url(${JSON.stringify(Asset.fromModule(asset).uri)})`);
      document.fonts.add(await face.load());
    }),
  );
}
