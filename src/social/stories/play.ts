import type { Story } from '#/social/stories/looks';

/** Where a viewer stands: which person, and which of their stories. */
export interface Play {
  person: number;
  /** None while they load. */
  stories: Story[] | null;
  at: number;
  /** Seen to the end. */
  over: boolean;
}

export type Step =
  | { type: 'loaded'; stories: Story[] }
  /** With an id only while that story shows: its end may be told twice. */
  | { type: 'next'; id?: string }
  | { type: 'back' }
  | { type: 'removed'; id: string };

export const begin = (person: number): Play => ({ person, stories: null, at: 0, over: false });

/** What follows a tap, the end of a story, or an answer. `people` is how many there are to see. */
export function step(play: Play, event: Step, people: number): Play {
  const { person, stories, at } = play;
  const nextPerson = (): Play => (person + 1 < people ? begin(person + 1) : { ...play, over: true });
  switch (event.type) {
    case 'loaded':
      return event.stories.length ? { ...play, stories: event.stories, at: 0 } : nextPerson();
    case 'next':
      if (event.id && event.id !== stories?.[at]?.id) return play;
      return stories && at + 1 < stories.length ? { ...play, at: at + 1 } : nextPerson();
    case 'back':
      if (at > 0) return { ...play, at: at - 1 };
      return person > 0 ? begin(person - 1) : play;
    case 'removed': {
      const gone = stories?.findIndex(({ id }) => id === event.id) ?? -1;
      if (!stories || gone < 0) return play;
      const left = stories.filter((_, i) => i !== gone);
      if (!left.length) return nextPerson();
      return { ...play, stories: left, at: Math.min(gone < at ? at - 1 : at, left.length - 1) };
    }
  }
}

/** How long a story shows, in milliseconds; null for a video, which ends by itself. */
export function durationOf({ kind, music_path, music_seconds }: Story): number | null {
  if (kind === 'video') return null;
  if (music_path) return (music_seconds || 30) * 1000;
  return kind === 'text' ? 6500 : 5500;
}

/** What is left after a pause; never so little that the story only flashes. */
export const timeLeft = (duration: number, progress: number): number =>
  Math.max(200, duration * (1 - progress));
