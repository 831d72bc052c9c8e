import { Asset } from 'expo-asset';

/**
 * Registers shipped text faces by name; rejects when one can't be loaded. The font package keeps all faces in one
 * style element that it moves with each call, and every move makes the browser fetch the earlier faces again.
 *
 * On a poor network a browser fetches typefaces after everything else. Those that `hurry` are fetched as data.
 */
export async function loadFaces(faces: Record<string, number>, hurry = false): Promise<void> {
  await Promise.all(
    Object.entries(faces).map(async ([name, asset]) => {
      const { uri } = Asset.fromModule(asset);
      const source = hurry ? await (await fetch(uri)).arrayBuffer() : `url(${JSON.stringify(uri)})`;
      const face = new FontFace(name, source);
      document.fonts.add(await face.load());
    }),
  );
}
