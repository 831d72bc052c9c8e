/** Closes the phones that a test has opened; those from before it are there for the whole file. */
import { afterEach, beforeEach } from 'vitest';
import { phones } from './app.ts';

let before = new Set(phones);
beforeEach(() => {
  before = new Set(phones);
});
afterEach(async () => {
  await Promise.all([...phones].filter((phone) => !before.has(phone)).map((phone) => phone.close()));
});
