/** Closes the phones of a test when it is over, and all of them when it broke off: it goes on tapping, and left them anywhere. */
import { afterEach } from 'vitest';
import { phones } from './app.ts';

afterEach(async ({ task }) => {
  const over = [...phones].filter(([, stays]) => !stays || task.result?.state === 'fail');
  await Promise.all(over.map(([phone]) => phone.close()));
});
