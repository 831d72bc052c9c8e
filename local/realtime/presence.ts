export type Meta = { phx_ref: string; [key: string]: unknown };
export type People = Record<string, { metas: Meta[] }>;
export interface Difference {
  joins: People;
  leaves: People;
}

/** Who is present on one topic. One person (key) can be there several times, once for each `owner`. */
export class Presence<Owner> {
  private readonly entries = new Map<Owner, { key: string; meta: Meta }>();
  private next = 1;

  state(): People {
    const people: People = Object.create(null);
    for (const { key, meta } of this.entries.values()) {
      people[key] ??= { metas: [] };
      people[key].metas.push(meta);
    }
    return people;
  }

  track(owner: Owner, key: string, card: Record<string, unknown>): Difference {
    const { leaves } = this.leave(owner);
    const meta = { ...card, phx_ref: String(this.next++) };
    this.entries.set(owner, { key, meta });
    return { joins: { [key]: { metas: [meta] } }, leaves };
  }

  leave(owner: Owner): Difference {
    const entry = this.entries.get(owner);
    this.entries.delete(owner);
    return { joins: {}, leaves: entry ? { [entry.key]: { metas: [entry.meta] } } : {} };
  }
}
