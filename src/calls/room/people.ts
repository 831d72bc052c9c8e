import type { Participant } from '#/platform/room';

/** What the server says of somebody in a room. */
export interface ParticipantMeta {
  role: string;
  verified: boolean;
  avatar: string | null;
}

const UNKNOWN: ParticipantMeta = { role: 'member', verified: false, avatar: null };

export function metaOf(text: string | null | undefined): ParticipantMeta {
  let read: unknown;
  try {
    read = JSON.parse(text || '{}');
  } catch {
    return UNKNOWN;
  }
  if (typeof read !== 'object' || !read) return UNKNOWN;
  const { role, verified, avatar } = read as Record<string, unknown>;
  return {
    role: typeof role === 'string' && role ? role : 'member',
    verified: Boolean(verified),
    avatar: typeof avatar === 'string' && /^https?:\/\//.test(avatar) ? avatar : null,
  };
}

/** How somebody is called in the room. */
export function shownName({ name, isLocal }: Pick<Participant, 'name' | 'isLocal'>): string {
  return isLocal ? `${name || 'You'} (you)` : name || 'Guest';
}

export function initialsOf(name: string): string {
  const words = name.trim().split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map((word) => [...word][0]!.toUpperCase()).join('') || '?';
}

const GRADIENTS = [
  ['#5B1260', '#22042A'],
  ['#7A3B0C', '#2A0A2E'],
  ['#14506B', '#120A2E'],
  ['#1E6B4A', '#0F1A2E'],
  ['#7B1E4A', '#1B0320'],
] as const;

/** The same person always has the same colours. */
export function gradientOf(identity: string): readonly [string, string] {
  let hash = 7;
  for (let at = 0; at < identity.length; at++) hash = hash * 31 + identity.charCodeAt(at);
  return GRADIENTS[Math.abs(hash) % GRADIENTS.length]!;
}

/** Who is shown large: the pinned one, else whoever speaks, else anybody but oneself. */
export function focusOf(people: Participant[], pinned: string | null): Participant | undefined {
  const others = people.filter((one) => !one.isLocal);
  return (
    people.find((one) => one.identity === pinned) ??
    others.find((one) => one.isSpeaking) ??
    others[0] ??
    people[0]
  );
}

/** The height of a tile in the gallery, whose stage is so high. */
export function tileHeight(count: number, stage: number): number {
  if (count <= 1) return 560;
  if (count === 2) return 300;
  if (count <= 4) return stage / 2;
  return count <= 6 ? stage / 3 : 220;
}
