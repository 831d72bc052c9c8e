import type { Tables } from '#/core/database';
import type { Figures, Notes, Status } from '#/shepherds/forms';
import type { Days } from '#/shepherds/periods';

export type UnitRow = Tables['sc_units']['Row'];

/** A ministry unit as the area's pages show it. */
export interface Unit extends UnitRow {
  /** It opens with a PIN. */
  locked: boolean;
  /** Its newest report. */
  latest: { id: string; status: Status; activity_date: string } | null;
}

export type Report = Omit<Tables['sc_reports']['Row'], 'data' | 'notes' | 'status'> & {
  status: Status;
  data: Figures;
  notes: Notes;
};

export type Collection = Tables['sc_collections']['Row'];

/** A member who leads something or reports. */
export interface Leader {
  id: string;
  name: string;
  avatar_path: string | null;
}

/** Whose reports are listed: those that wait for my approval, mine, or all. */
export type Whose = 'approve' | 'mine' | 'all';

export interface ReportFilter {
  who: Whose;
  /** A kind of unit, or "all". */
  kind: string;
  status: Status | 'any' | 'late';
  /** A period, or "all". */
  range: string;
  custom?: Days;
}

/** Whether somebody is the unit's shepherd or assistant. */
export const ours = (unit: Pick<UnitRow, 'shepherd_id' | 'assistant_id'> | undefined, me: string): boolean =>
  unit !== undefined && (unit.shepherd_id === me || unit.assistant_id === me);

/** The page of a report on which the unit's people are ticked. It keeps no ticks of its own. */
export interface WhoCameProps {
  unitId: string;
  /** Ids of those who came. */
  value: string[];
  onChange(people: string[]): void;
}
