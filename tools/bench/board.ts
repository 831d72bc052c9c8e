/** Whether the prayer room moves smoothly with a full board. */
import { type App, startApp } from '../../tests/app.ts';
import { idOf } from '../seed/people.ts';
import { tell } from './browser.ts';

const NOTES = 40;
const PLACES = 21;
/** 30 pictures a second. */
const SMOOTH = 1000 / 30;

const pinNotes = (app: App) =>
  app.host.db.as(null, (tx) =>
    tx.query(
      `insert into prayer_wall (author, body, kind, board_slot, tilt)
       select $1, 'Prayer ' || n || repeat(' for a quiet heart', 6), 'hope', n % $2::int, 0.05
       from generate_series(1, $3::int) n`,
      [idOf('ruth'), PLACES, NOTES],
    ),
  );

export async function boardBenches(): Promise<boolean[]> {
  const app = await startApp();
  try {
    await pinNotes(app);
    const page = await app.phone('friend', { screen: 'more' });
    await page.getByRole('button', { name: /^Prayer wall/ }).click();
    const room = page.frameLocator('iframe');
    await room.getByText(`${PLACES} prayers on the board`).waitFor({ timeout: 60_000 });
    const frame = page.frames().find((each) => each.parentFrame())!;
    const chip = await frame.evaluate(() => {
      const gl = document.createElement('canvas').getContext('webgl');
      const names = gl?.getExtension('WEBGL_debug_renderer_info');
      return names ? String(gl!.getParameter(names.UNMASKED_RENDERER_WEBGL)) : 'unknown';
    });
    if (/swiftshader|llvmpipe|software|unknown/i.test(chip)) {
      console.log(
        `The prayer room with ${NOTES} notes: NOT MEASURED, the browser has no graphics chip here (${chip})`,
      );
      return [];
    }
    await room.getByRole('status').filter({ hasText: 'Follow the glowing arrows' }).waitFor();
    await room.getByRole('button', { name: 'Board' }).click();
    await room.getByRole('status').filter({ hasText: 'Tap any paper' }).waitFor();
    const each = await frame.evaluate(
      () =>
        new Promise<number>((resolve) => {
          const [from, wanted] = [performance.now(), 120];
          let drawn = 0;
          const next = () => {
            drawn += 1;
            if (drawn < wanted) requestAnimationFrame(next);
            else resolve((performance.now() - from) / wanted);
          };
          requestAnimationFrame(next);
        }),
    );
    console.log(`Drawn by ${chip}; the board shows the newest note of each of its ${PLACES} places`);
    return [tell(`A picture of the prayer room with ${NOTES} notes`, each, SMOOTH)];
  } finally {
    await app.close();
  }
}
