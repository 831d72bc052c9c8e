import { expect, test } from 'vitest';
import { ARK_SCENE } from '#/kids/arkAnimals';
import { artNamed } from '#/kids/kit/pictures';
import { MOTIONS } from '#/kids/kit/sprites';
import { VOICE } from '#/kids/kit/voice';
import { BEDTIME_SCENE } from '#/kids/prayer';
import { cueIndex, STORY_CUES } from '#/kids/stories/cues';
import { COVERS, KIDS_STORIES } from '#/kids/stories/stories';

test.each(KIDS_STORIES.map((story) => [story.id, story] as const))('%s is whole', (id, story) => {
  expect(VOICE[id]).toBeDefined();
  expect(artNamed(COVERS[id] ?? '')).toBeDefined();
  const cues = STORY_CUES[id]!;
  expect(cues).toHaveLength(story.pages.length + 1);
  expect([...cues].sort((a, b) => a - b)).toEqual(cues);
  for (const { q, options, answer } of story.quiz) expect(options[answer], q).toBeDefined();
});

test('every figure has its picture and a known motion', () => {
  const pages = [...KIDS_STORIES.flatMap((story) => story.pages), BEDTIME_SCENE, ARK_SCENE];
  const strange = pages
    .flatMap((page) => page.sprites)
    .filter(
      ([what, , , , motion = 'none']) =>
        (what[0] === '@' && !artNamed(what.slice(1))) || (motion !== 'none' && !MOTIONS[motion]),
    );
  expect(strange).toEqual([]);
});

test.each([
  [15.4, 0],
  [15.5, 1],
  [51.2, 4],
  [99, 4],
])('at second %f of the first story its page %i shows', (position, page) => {
  expect(cueIndex(STORY_CUES.creation!, position, 5)).toBe(page);
});
