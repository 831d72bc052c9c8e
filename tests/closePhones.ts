/**
 * Closes the phones of a test when it is over, and all of them when it broke off: it goes on tapping, and left them
 * anywhere. What they showed then is kept as pictures.
 */
import { afterEach } from 'vitest';
import { phones, shoot } from './app.ts';

afterEach(async ({ task }) => {
  const broke = task.result?.state === 'fail';
  if (broke) {
    const pages = [...phones.keys()].flatMap((phone) => phone.pages());
    const name = task.name.replace(/\W+/g, '-').slice(0, 60);
    // One that hangs has no picture to give.
    await Promise.allSettled(pages.map((page, at) => shoot(page, `failed/${name}-${at + 1}`)));
  }
  const over = [...phones].filter(([, stays]) => !stays || broke);
  await Promise.all(over.map(([phone]) => phone.close()));
});
