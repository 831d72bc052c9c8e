import { cached } from '#/core/videos';
import { VideoView } from '#/platform/video';

/** A video with the platform's own controls, which plays at once. */
export const FullVideo = ({ url }: { url: string }) => (
  <VideoView source={cached(url)} playing controls fit="contain" style={{ width: '100%', height: '80%' }} />
);
