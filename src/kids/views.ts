import { firstName } from '#/core/format';
import type { ArtName } from '#/kids/kit/pictures';

export type Activity = 'watch' | 'verse' | 'paint' | 'bed' | 'match' | 'quiz' | 'scramble' | 'count' | 'ark';
/** What fills the screen: the hub, an activity, or the story with this id. */
export type View = 'hub' | Activity | (string & {});

const STRIPS: Partial<Record<View, string>> = {
  hub: '#FFD0DE',
  watch: '#D9F4FF',
  verse: '#DFF3FF',
  paint: '#FFF3C9',
  bed: '#151244',
  ark: '#D9F4FF',
};

/** The colour above a view, under the phone's status bar. */
export const stripOf = (view: View): string => STRIPS[view] ?? '#FFE3EC';

interface TileData {
  view: Activity;
  title: string;
  /** Without one the second line tells how things stand. */
  sub?: string;
  art: ArtName;
  colors: readonly [string, string];
}

export const TILES: readonly TileData[] = [
  {
    view: 'verse',
    title: 'Memory verse',
    art: 'heart',
    colors: ['#FF8FB8', '#FF5D8F'],
  },
  { view: 'paint', title: 'Paint', sub: 'Colour a picture', art: 'rainbow', colors: ['#FFC24A', '#FF9D2E'] },
  {
    view: 'bed',
    title: 'Bedtime prayer',
    sub: 'Pray before you sleep',
    art: 'moon',
    colors: ['#7B6BFF', '#4B3FC8'],
  },
  {
    view: 'match',
    title: 'Memory match',
    sub: 'Find the pairs',
    art: 'dove',
    colors: ['#5FD4B0', '#22A884'],
  },
  {
    view: 'quiz',
    title: 'Bible quiz',
    sub: 'Be a Bible champion',
    art: 'king',
    colors: ['#FFB347', '#FF7A3D'],
  },
  {
    view: 'scramble',
    title: 'Word scramble',
    sub: 'Unscramble the word',
    art: 'lion',
    colors: ['#9AD36B', '#4CAF50'],
  },
  {
    view: 'count',
    title: 'Count the animals',
    sub: 'Help Noah count',
    art: 'elephant',
    colors: ['#80C8FF', '#5B7CFF'],
  },
  {
    view: 'ark',
    title: 'My Ark',
    art: 'ark',
    colors: ['#4FC3F7', '#2F8FD8'],
  },
];

export const greeting = (name: string | undefined): string =>
  `Hi ${firstName(name, 'friend')}! I'm Dadezo. 👋`;
