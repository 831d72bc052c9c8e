import { GOLD } from '#/core/theme';
import { findMapLink, placeLink } from '#/social/mapLinks';

/** Stickers and places travel as plain text messages, so that any reader can show them. */

export type Motion = 'bounce' | 'wiggle' | 'pulse' | 'beat' | 'float';

export interface StickerRecord {
  id: string;
  /** Emoji, caption, gradient colours and motion. */
  e: string;
  t: string;
  c: [string, string];
  m: Motion;
  /** A light card, which needs dark text. */
  dark?: true;
}

export const STICKERS: StickerRecord[] = [
  { id: 'amen', e: '🙌', t: 'AMEN!', c: [GOLD, '#FF6A3D'], m: 'bounce' },
  { id: 'hallelujah', e: '🎉', t: 'Hallelujah!', c: ['#9A6BFF', '#E0457B'], m: 'wiggle' },
  { id: 'praying', e: '🙏', t: 'Praying for you', c: ['#5BB8FF', '#3A5BFF'], m: 'pulse' },
  { id: 'blessed', e: '✨', t: 'So blessed', c: ['#FFD27A', GOLD], m: 'float' },
  { id: 'jesus', e: '\u2764\uFE0F', t: 'Jesus loves you', c: ['#FF4E8A', '#C2185B'], m: 'beat' },
  { id: 'fire', e: '🔥', t: 'On fire!', c: ['#FF8A00', '#E53935'], m: 'wiggle' },
  { id: 'glory', e: '👑', t: 'All glory to God', c: ['#7B1E83', '#2A0631'], m: 'float' },
  { id: 'sunday', e: '⛪', t: 'See you Sunday', c: ['#1E9E5A', '#0B6E3F'], m: 'bounce' },
  { id: 'godbless', e: '\u{1F54A}\uFE0F', t: 'God bless you', c: ['#9AD0FF', '#5BB8FF'], m: 'float' },
  { id: 'thankyou', e: '🤍', t: 'Thank you!', c: ['#F3E8FF', '#C9A9FF'], m: 'pulse', dark: true },
  { id: 'wow', e: '😮', t: 'Wow, God!', c: ['#00BCD4', '#0B6E8F'], m: 'bounce' },
  { id: 'lol', e: '😂', t: 'Haha!', c: ['#FFE066', '#FFB300'], m: 'wiggle', dark: true },
  { id: 'welcome', e: '🤗', t: 'Welcome!', c: ['#FF9AC1', '#E0457B'], m: 'beat' },
  { id: 'strong', e: '💪', t: 'Be strong', c: ['#455A64', '#1B2A33'], m: 'bounce' },
  { id: 'peace', e: '🌿', t: 'Peace be with you', c: ['#A5D6A7', '#43A047'], m: 'float', dark: true },
  { id: 'word', e: '📖', t: 'Preach!', c: ['#8D6E63', '#4E342E'], m: 'wiggle' },
];

const byId = new Map(STICKERS.map((sticker) => [sticker.id, sticker]));
export const stickerOf = (id: string): StickerRecord | undefined => byId.get(id);

export const stickerCode = (id: string): string => `[[sticker:${id}]]`;

/** The id of the sticker that a message body stands for, or null for any other text. */
export function parseSticker(body: string | null | undefined): string | null {
  const id = /^\[\[sticker:([a-z]+)\]\]$/.exec(body?.trim() ?? '')?.[1];
  return id && byId.has(id) ? id : null;
}

export function stickerPreview(body: string | null | undefined): string | null {
  const id = parseSticker(body);
  return id && `${byId.get(id)!.e} Sticker`;
}

const PIN = '📍';

export interface Place {
  title: string;
  /** An address, a place's kind and address, or how long a live share lasts. */
  sub?: string | null;
  lat: number;
  lng: number;
  liveId?: string | null;
}

export const locationText = ({ title, sub, lat, lng, liveId }: Place): string =>
  [`${PIN} ${title}`, sub, placeLink(lat, lng), liveId && `live:${liveId}`].filter(Boolean).join('\n');

export interface LocationInfo {
  url: string;
  title: string;
  sub: string;
  live: boolean;
  liveId: string | null;
  lat: number | null;
  lng: number | null;
}

/** The place that a text message holds, or null. */
export function locationOf(row: { kind?: string | null; body?: string | null }): LocationInfo | null {
  const body = row.body ?? '';
  if (row.kind !== 'text' || !body.startsWith(PIN)) return null;
  const url = findMapLink(body);
  if (!url) return null;
  const [first = '', second = ''] = body.split('\n');
  const title = first.slice(PIN.length).trim() || 'Location';
  const point = /[?&]q=(-?\d+\.\d+),(-?\d+\.\d+)/.exec(url);
  const liveId = /\nlive:([0-9a-f-]{36})/.exec(body)?.[1] ?? null;
  return {
    url,
    title,
    sub: /^(https?:|live:)/i.test(second) ? '' : second,
    live: liveId !== null || /live location/i.test(title),
    liveId,
    lat: point ? Number(point[1]) : null,
    lng: point ? Number(point[2]) : null,
  };
}
