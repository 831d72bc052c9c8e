import { textShadow } from '#/platform/textShadow';
/** The feed's red, beside the church's gold. */
export const ROSE = '#FE2C55';

/** For white words and signs over a video, which may be light itself. */
export const OVER_VIDEO = {
  ...textShadow(1, 5, 'rgba(0,0,0,0.85)'),
};
