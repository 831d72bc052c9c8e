import { PerspectiveCamera, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { lookingAt } from '../src/church/board/page/moving.ts';
import { placeOf } from '../src/church/board/page/notes.ts';
import { BOARD, EYE, type Point, TABLE } from '../src/church/board/page/places.ts';
import { type App, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

interface Size {
  width: number;
  height: number;
}

/** Where a thing of the room stands on the screen, for somebody who looks at it from `eyes`. */
function seen({ width, height }: Size, eyes: Point, at: Point, thing: Point): { x: number; y: number } {
  const camera = new PerspectiveCamera(62, width / height, 0.05, 120);
  const { x, y, z, yaw, pitch } = lookingAt(eyes, at);
  camera.position.set(x, y, z);
  camera.rotation.set(pitch, yaw, 0, 'YXZ');
  camera.updateMatrixWorld();
  const spot = new Vector3(thing.x, thing.y, thing.z).project(camera);
  return { x: ((spot.x + 1) / 2) * width, y: ((1 - spot.y) / 2) * height };
}

/** The first free place near the middle in the demonstration church. */
const SLOT = 18;
const WORDS = 'For Grace </script> & her exam';

test('a member pins a prayer in the 3D room, prays for it and stamps it answered', async () => {
  // The window is small, since a machine without a graphics chip draws every dot by itself.
  const page = await app.phone('member', { width: 320, height: 540 });
  await page.getByRole('button', { name: 'Prayer wall' }).click();
  const room = page.frameLocator('iframe');
  const view = room.locator('#view');
  const hint = (text: string | RegExp) =>
    room.getByRole('status').filter({ hasText: text }).waitFor({ timeout: 40_000 });
  const chip = (name: string) => room.getByRole('button', { name }).click();
  const stored = async () => {
    const { rows } = await app.host.db.as(null, (tx) =>
      tx.query('select board_slot, answered, prayed from prayer_wall where body = $1', [WORDS]),
    );
    return rows;
  };
  await hint(/^Follow the glowing arrows/);

  await chip('Table');
  await hint('Tap a stack of paper to take one');
  const box = (await view.boundingBox())!;
  const table = { x: TABLE.x, y: TABLE.top, z: TABLE.z - 0.1 };
  const atTable = { x: TABLE.x + 0.15, y: 1.75, z: TABLE.z + 2.05 };
  await view.click({
    position: seen(box, atTable, table, { x: TABLE.x + 0.2, y: TABLE.top + 0.07, z: TABLE.z - 0.05 }),
  });
  await hint(/^Encourage paper in hand/);

  await chip('Board');
  await hint('Tap a glowing space to put your paper there');
  const place = seen(
    box,
    { x: 0, y: EYE, z: BOARD.z + 3.1 },
    { x: 0, y: BOARD.y - 0.1, z: BOARD.z },
    { ...placeOf(SLOT), z: BOARD.z },
  );
  await view.click({ position: place });
  await room.getByRole('textbox', { name: 'Your prayer' }).fill(WORDS);
  await chip('Pin it');
  await hint(/^Pinned/);
  await expect.poll(stored).toEqual([{ board_slot: SLOT, answered: false, prayed: 0 }]);

  await chip('Board');
  await hint('Tap any paper to read it and pray');
  // For who stands still to read it, a paper has all the dots of the screen.
  const dots = () => view.evaluate((drawn) => (drawn as HTMLCanvasElement).width);
  await expect.poll(dots).toBeGreaterThanOrEqual(box.width);
  // The sheet slides up under the finger: neither its tap nor the second half of a double one is for what lies on it.
  const sheet = room.getByRole('dialog', { name: 'A prayer on the board', includeHidden: true });
  await sheet.evaluate((it, { x, y }) => {
    const tapped = () => it.classList.add('tapped');
    it.addEventListener('click', tapped, { once: true });
    new MutationObserver((_, seen) => {
      seen.disconnect();
      if (it.contains(document.elementFromPoint(x, y))) tapped();
    }).observe(it, { attributeFilter: ['class'] });
  }, place);
  await view.tap({ position: place });
  await sheet.getByText(WORDS).waitFor();
  expect(await sheet.getAttribute('class')).toBe('sheet open');
  await chip('I prayed');
  await chip('Mark as answered');
  await room.getByText('ANSWERED 🙌 PRAISE GOD').waitFor();
  await expect.poll(stored).toEqual([{ board_slot: SLOT, answered: true, prayed: 1 }]);

  await chip('List view');
  await page.getByRole('button', { name: 'Open the 3D prayer room' }).waitFor();
  await page.getByText(WORDS).waitFor();
});
