import type { Claims, Db } from '../host.ts';

export interface Rights {
  hear: boolean;
  speak: boolean;
}

class Rehearsed extends Error {}

const note = "insert into realtime.messages (topic, extension) values ($1, 'broadcast')";

/** What the row rules of `realtime.messages` let a caller do on a private topic. Nothing of it is kept. */
export async function rightsOn(db: Db, claims: Claims, topic: string): Promise<Rights> {
  const rights = { hear: false, speak: false };
  try {
    await db.as(null, async (tx) => {
      await tx.query(note, [topic]);
      await tx.query(
        `select set_config('realtime.topic', $1, true), set_config('request.jwt.claims', $2, true),
           set_config('role', $3, true)`,
        [topic, JSON.stringify(claims), claims.role],
      );
      rights.hear = (await tx.query('select id from realtime.messages')).rows.length > 0;
      await tx.query(note, [topic]);
      rights.speak = true;
      throw new Rehearsed();
    });
  } catch (error) {
    if (!(error instanceof Rehearsed) && (error as { code?: string }).code !== '42501') throw error;
  }
  return rights;
}
