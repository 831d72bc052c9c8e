import { backend } from '#/core/backend';
import { isDuplicate } from '#/core/errors';

/** Checks the member in to today's service; false when they were in already. */
export async function checkIn(me: string): Promise<boolean> {
  const { error } = await backend().from('attendance').insert({ user_id: me });
  if (error && !isDuplicate(error)) throw error;
  return !error;
}
