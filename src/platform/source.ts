import { Asset } from 'expo-asset';
import type { MediaSource } from '#/platform/audio.types';

/** What a browser's media element takes. */
export function addressOf(source: MediaSource): string {
  if (typeof source === 'number') return Asset.fromModule(source).uri;
  return typeof source === 'string' ? source : source.uri;
}
