import type { Database } from '#/core/database';

export type EventRow = Database['public']['Tables']['events']['Row'];

/** A gathering as screens show it. */
export interface ChurchEvent {
  id: string;
  date?: string;
  start?: string;
  end?: string;
  title: string;
  /** "5:00 PM – 7:00 PM EAT" */
  time?: string;
  place: string;
  area: string;
  /** "Sunday 22 November · 5:00 PM" */
  when: string;
  where: string;
  note: string;
}
