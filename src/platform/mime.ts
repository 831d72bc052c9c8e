const TYPES: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  gif: 'image/gif',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  m4a: 'audio/mp4',
  mp3: 'audio/mpeg',
  aac: 'audio/aac',
  wav: 'audio/wav',
  pdf: 'application/pdf',
  epub: 'application/epub+zip',
};

export const UNKNOWN_TYPE = 'application/octet-stream';

/** The media type that a file's ending stands for. */
export const mimeOf = (name: string): string =>
  TYPES[name.slice(name.lastIndexOf('.') + 1).toLowerCase()] ?? UNKNOWN_TYPE;

/** A file's name without the ending that its type stands for. */
export function baseOf(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot > 0 && mimeOf(name) !== UNKNOWN_TYPE ? name.slice(0, dot) : name;
}
