import { shareText } from '#/platform/share';
import { shortUrl, watchUrl } from '#/teaching/catalogue/site';
import type { CatalogueVideo } from '#/teaching/catalogue/video';

export const shareVideo = ({ title, videoId, short }: CatalogueVideo): void =>
  void shareText(
    `${title}\n${short ? shortUrl(videoId) : watchUrl(videoId)}\n\nShared from the Halvo Orvane app`,
  );
