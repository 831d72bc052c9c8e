import type { PickedFile } from '#/platform/documents.types';
import { chooseFiles } from '#/platform/fileInput';
import { mimeOf } from '#/platform/mime';

export type { PickedFile } from '#/platform/documents.types';

export async function pickDocuments(
  options: { types?: string[]; many?: boolean } = {},
): Promise<PickedFile[] | null> {
  const files = await chooseFiles({ accept: options.types?.join(',') ?? '', many: options.many });
  if (files.length === 0) return null;
  return files.map((file) => ({
    uri: URL.createObjectURL(file),
    name: file.name,
    mime: file.type || mimeOf(file.name),
    size: file.size,
  }));
}
