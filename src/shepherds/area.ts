import { useRows } from '#/core/rows';
import type { Rights } from '#/core/standing';
import { createStore } from '#/core/store';
import { readArea } from '#/shepherds/data';
import type { Kind } from '#/shepherds/kinds';
import type { Draft } from '#/shepherds/report/draft';
import type { Leader, Report, ReportFilter, Unit } from '#/shepherds/types';

export type TabKey = 'overview' | 'reports' | 'people' | 'units' | 'leaders' | 'orvane';

/** What lies over the tabs: at most one of each kind. */
export type Sheet =
  /** A report to go on with, or a new one of a unit; `only`: no other unit is offered. `draft`: as it was typed. */
  | { sheet: 'form'; report?: Report; unit?: string; only?: true; draft?: Draft }
  | { sheet: 'report'; report: Report }
  /** The thanks after one was sent. */
  | { sheet: 'sent'; report: Report }
  | { sheet: 'unit'; unit: Unit }
  /** Without a unit a new one, of a kind that can still be changed. */
  | { sheet: 'editUnit'; unit?: Unit; kind?: Kind };

/** What the entry screen hands its pages. */
export interface Area {
  me: string;
  rights: Rights;
  units: Unit[];
  /** Everybody who leads. */
  people: Leader[];
  /** The name of one of them, or of whoever wrote or reviewed a report; undefined for anybody else. */
  nameOf(id: string | null | undefined): string | undefined;
  /** In place of the sheet in front. */
  open(sheet: Sheet): void;
  /** Opens it unless another is open. */
  offer(sheet: Sheet): void;
  /** Closes a sheet, and may say something about it. */
  close(kind: Sheet['sheet'], say?: string): void;
  /** Says something in passing, and leaves open what is open. */
  say(text: string): void;
  showTab(key: TabKey): void;
  showReports(filter: Partial<ReportFilter>): void;
  /** A report was stored, and perhaps sent. */
  saved(report: Report, sent: boolean): void;
  /** Lets the member choose the unit of a new report. */
  chooseUnit(): void;
}

/** What the area is made of; it is read again for each page that asks. */
export const useAreaRows = (when = true) => useRows(['sc', 'area'], readArea, { keep: true, when });

/** Not a context: sheets are drawn outside the screen that opens them. */
const shared = createStore<Area | null>(null);
export const shareArea = (area: Area): void => shared.set(area);
export const useSharedArea = (): Area | null => shared.use();

/** For the pages and sheets of the area, which only show once it is known. */
export const useArea = (): Area => shared.use()!;
