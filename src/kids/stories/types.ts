import type { ScenePage } from '#/kids/kit/sprites';

export interface StoryPage extends ScenePage {
  /** What the narration reads while the page shows. */
  text: string;
}

export interface StoryQuestion {
  q: string;
  options: readonly (readonly [emoji: string, label: string])[];
  /** The place of the right choice. */
  answer: number;
}

export interface KidsStory {
  /** Also names the narration, its cues, the cover and the star. */
  id: string;
  title: string;
  ref: string;
  /** Of the card; the second is its raised edge too. */
  colors: readonly [string, string];
  testament: 'old' | 'new';
  pages: readonly StoryPage[];
  quiz: readonly StoryQuestion[];
}
