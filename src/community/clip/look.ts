/** The feed's red, beside the church's gold. */
export const ROSE = '#FE2C55';

/** For white words and signs over a video, which may be light itself. */
export const OVER_VIDEO = {
  textShadowColor: 'rgba(0,0,0,0.85)',
  textShadowOffset: { width: 0, height: 1 },
  textShadowRadius: 5,
};
