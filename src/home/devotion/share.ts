import { AUTHORS } from '#/core/church';
import { englishDate } from '#/core/months';
import { linkFor } from '#/core/routes';
import type { DevotionDay } from '#/home/devotion/calendar';

/** What "Share this devotion" sends. */
export const sharedText = (day: DevotionDay): string =>
  [
    `${day.title}\n${englishDate(day.date)}`,
    day.scripture,
    ...day.body,
    `Confession: ${day.confession}`,
    `Prayer: ${day.prayer}`,
    `Reruzu Zezez Uvovuvuvud by ${AUTHORS}\nRead it in the Halvo Orvane app: ${linkFor(`devotion/${day.date}`)}`,
  ].join('\n\n');
