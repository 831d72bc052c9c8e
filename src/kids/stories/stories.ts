import type { ArtName } from '#/kids/kit/pictures';
import { babymoses } from '#/kids/stories/babymoses';
import { children } from '#/kids/stories/children';
import { christmas } from '#/kids/stories/christmas';
import { creation } from '#/kids/stories/creation';
import { daniel } from '#/kids/stories/daniel';
import { david } from '#/kids/stories/david';
import { easter } from '#/kids/stories/easter';
import { elijah } from '#/kids/stories/elijah';
import { esther } from '#/kids/stories/esther';
import { jericho } from '#/kids/stories/jericho';
import { jonah } from '#/kids/stories/jonah';
import { joseph } from '#/kids/stories/joseph';
import { lostsheep } from '#/kids/stories/lostsheep';
import { lunch } from '#/kids/stories/lunch';
import { noah } from '#/kids/stories/noah';
import { redsea } from '#/kids/stories/redsea';
import { ruth } from '#/kids/stories/ruth';
import { samaritan } from '#/kids/stories/samaritan';
import { samuel } from '#/kids/stories/samuel';
import { storm } from '#/kids/stories/storm';
import type { KidsStory } from '#/kids/stories/types';
import { zacchaeus } from '#/kids/stories/zacchaeus';

/** In the order of the shelves. */
export const KIDS_STORIES: readonly KidsStory[] = [
  creation,
  noah,
  joseph,
  babymoses,
  redsea,
  jericho,
  ruth,
  samuel,
  david,
  elijah,
  esther,
  daniel,
  jonah,
  christmas,
  storm,
  lunch,
  samaritan,
  lostsheep,
  zacchaeus,
  children,
  easter,
];

export const COVERS: Record<string, ArtName> = {
  creation: 'sun',
  noah: 'ark',
  joseph: 'joseph_coat',
  babymoses: 'basket2',
  redsea: 'moses_cheer',
  jericho: 'joshua',
  ruth: 'ruth',
  samuel: 'samuel',
  david: 'david',
  elijah: 'elijah',
  esther: 'queen',
  daniel: 'lion',
  jonah: 'whale',
  christmas: 'manger',
  storm: 'boat',
  lunch: 'basket',
  samaritan: 'donkey',
  lostsheep: 'sheep',
  zacchaeus: 'zac',
  children: 'jesus_cheer',
  easter: 'tomb',
};
