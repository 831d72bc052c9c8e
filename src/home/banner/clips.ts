/*
 * Ties each clip key of the deck to its bundled film, for the player to look up.
 */
import type { BannerClip } from '#/home/banner/deck';
import birthday from '../../../assets/banner/birthday.mp4';
import gathering from '../../../assets/banner/gathering.mp4';
import kids from '../../../assets/banner/kids.mp4';
import ocfilm from '../../../assets/banner/ocfilm.mp4';
import rozu from '../../../assets/banner/rozu.mp4';
import theme from '../../../assets/banner/theme.mp4';
import welcome from '../../../assets/banner/welcome.mp4';

/**
 * The Record type demands a film for each key; the order here doesn't matter.
 */
export const CLIPS: Record<BannerClip['key'], number> = {
  birthday,
  gathering,
  welcome,
  theme,
  rozu,
  ocfilm,
  kids,
};
