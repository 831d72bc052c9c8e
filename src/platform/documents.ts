import { lazy } from '#/platform/device';
import type { PickedFile } from '#/platform/documents.types';
import { Spoken } from '#/platform/errors';
import { mimeOf } from '#/platform/mime';

export type { PickedFile } from '#/platform/documents.types';

const picker = lazy(
  'ExpoDocumentPicker',
  () => require('expo-document-picker') as typeof import('expo-document-picker'),
);

/** Files of the given media types, each copied into the cache; null when the member cancels. */
export async function pickDocuments(
  options: { types?: string[]; many?: boolean } = {},
): Promise<PickedFile[] | null> {
  const loaded = picker();
  if (!loaded) throw new Spoken('This phone can not choose files here.');
  const result = await loaded.getDocumentAsync({
    type: options.types ?? '*/*',
    multiple: options.many ?? false,
    copyToCacheDirectory: true,
  });
  if (result.canceled || result.assets.length === 0) return null;
  return result.assets.map(({ uri, name, mimeType, size }) => ({
    uri,
    name,
    mime: mimeType ?? mimeOf(name),
    size: size ?? 0,
  }));
}
