import { expect, test } from 'vitest';
import { starStore } from '#/kids/stars';

function phone(text: string | null) {
  const kept = { text, writes: 0, broken: false };
  const stars = starStore({
    read: async () => {
      if (kept.broken) throw new Error('no disk');
      return kept.text;
    },
    write: async (next) => {
      if (kept.broken) throw new Error('no disk');
      kept.text = next;
      kept.writes += 1;
    },
  });
  const count = () => Object.keys(stars.earned.get()).length;
  const stored = () => Object.keys(JSON.parse(kept.text ?? '{}')).sort();
  return { kept, stars, count, stored };
}

test('a star is earned once and kept with those of earlier visits', async () => {
  const { kept, stars, count, stored } = phone('{"story:noah":1,"match:6":2,"paint:Heart":3}');
  expect(stars.earn('story:ruth')).toBe(true);
  expect(stars.earn('story:ruth')).toBe(false);
  await stars.sync();
  expect(count()).toBe(4);
  expect(stored()).toEqual(['match:6', 'paint:Heart', 'story:noah', 'story:ruth']);
  expect(kept.writes).toBe(1);
});

test('nothing is written for a child without a star', async () => {
  const { kept, stars } = phone(null);
  await stars.sync();
  expect(kept).toMatchObject({ text: null, writes: 0 });
});

test('a phone that fails for a while loses neither old nor new stars', async () => {
  const { kept, stars, count, stored } = phone('{"story:noah":1}');
  kept.broken = true;
  stars.earn('story:ruth');
  await stars.sync();
  expect(count()).toBe(1);
  kept.broken = false;
  stars.earn('story:david');
  await stars.sync();
  expect(stored()).toEqual(['story:david', 'story:noah', 'story:ruth']);
  expect(count()).toBe(3);
});

test('text that makes no sense is replaced', async () => {
  const { stars, stored } = phone('{"story:no');
  stars.earn('count:Fri Dec 25 2026');
  await stars.sync();
  expect(stored()).toEqual(['count:Fri Dec 25 2026']);
});
