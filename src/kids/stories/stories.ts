import type { ArtName } from '#/kids/kit/pictures';
import { babymoses } from './babymoses';
import { children } from './children';
import { christmas } from './christmas';
import { creation } from './creation';
import { daniel } from './daniel';
import { david } from './david';
import { easter } from './easter';
import { elijah } from './elijah';
import { esther } from './esther';
import { jericho } from './jericho';
import { jonah } from './jonah';
import { joseph } from './joseph';
import { lostsheep } from './lostsheep';
import { lunch } from './lunch';
import { noah } from './noah';
import { redsea } from './redsea';
import { ruth } from './ruth';
import { samaritan } from './samaritan';
import { samuel } from './samuel';
import { storm } from './storm';
import type { KidsStory } from './types';
import { zacchaeus } from './zacchaeus';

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
