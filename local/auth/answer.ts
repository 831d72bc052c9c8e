import type { Database } from '../db.ts';
import { type Answer, Refused } from '../host.ts';

export async function prepareAuth(_db: Database) {}

export const auth: Answer = async () => {
  throw new Refused(501, 'Not ready');
};
