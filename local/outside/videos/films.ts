import { createHash } from 'node:crypto';
import talks from '../../../supabase/seed/videos/videos.json' with { type: 'json' };

export interface Film {
  /** Eleven signs, as on the video site. */
  id: string;
  kind: 'sermon' | 'stream' | 'live' | 'short' | 'cartoon';
  title: string;
  seconds: number;
  views: number;
  /** Days since the film was published. */
  days: number;
  /** Files of the repository. */
  picture: string;
  media: string;
  captions?: string;
}

const idOf = (name: string) => createHash('sha256').update(name).digest('base64url').slice(0, 11);

const cartoon = (name: string, picture: string, title: string, seconds: number): Film => ({
  id: idOf(name),
  kind: 'cartoon',
  title,
  seconds,
  views: 900,
  days: 200,
  // A picture that speaks takes the place of each film.
  picture: `assets/kids/${picture}.webp`,
  media: `assets/kids/v-${name}.m4a`,
});

export const FILMS: Film[] = [
  ...talks.map(({ name, kind, title, seconds, picture, views, days }) => ({
    id: idOf(name),
    kind: kind as Film['kind'],
    title,
    seconds,
    views,
    days,
    picture: `supabase/seed/pictures/${picture}.jpg`,
    media: `supabase/seed/videos/${name}.mp4`,
    captions: `supabase/seed/videos/${name}.vtt`,
  })),
  cartoon('noah', 'ark', 'The King of Kings (2025) - Noah And The Ark Scene 4K', 78),
  cartoon('daniel', 'lion', 'Daniel With The Lions in The King of Kings (2025)', 69),
  cartoon('jonah', 'whale', 'Jonah And The Big Fish | Demonstration', 77),
  cartoon('christmas', 'manger', 'Baby Jesus Is Born', 70),
];
