import { cached } from '#/core/videos';
import { useTurn } from '#/platform/hush';
import { VideoView } from '#/platform/video';

/** A video with the platform's own controls, which plays at once. */
export function FullVideo({ url }: { url: string }) {
  useTurn();
  return (
    <VideoView source={cached(url)} playing controls fit="contain" style={{ width: '100%', height: '80%' }} />
  );
}
