import type { PickedFile } from './documents.types';
import { chooseFiles } from './fileInput';
import { mimeOf } from './mime';

export type { PickedFile } from './documents.types';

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
