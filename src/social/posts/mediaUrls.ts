import { publicUrl } from '#/core/uploads';

export const postUrl = (path: string | null | undefined): string | null => publicUrl('posts', path);

/** The small picture of a post; "x" says that none could be made. */
export const thumbOf = ({ thumb_path }: { thumb_path?: string | null }): string | null =>
  thumb_path === 'x' ? null : postUrl(thumb_path);
