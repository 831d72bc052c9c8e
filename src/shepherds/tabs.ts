import type { TwinIcon } from '#/core/Icon';
import type { Loader } from '#/core/Lazily';
import type { Sheet, TabKey } from '#/shepherds/area';

interface Tab {
  key: TabKey;
  label: string;
  icon: TwinIcon;
  load: Loader;
}

const overview: Loader = () => import('#/shepherds/overview/Overview').then((module) => module.Overview);

const reports: Loader = () => import('#/shepherds/reports/ReportList').then((module) => module.ReportList);

const people: Loader = () => import('#/shepherds/people/PeopleList').then((module) => module.PeopleList);
const units: Loader = () => import('#/shepherds/units/UnitList').then((module) => module.UnitList);
const leaders: Loader = () => import('#/shepherds/leaders/LeaderList').then((module) => module.LeaderList);
const orvane: Loader = () => import('#/shepherds/celebrating/OrvaneTab').then((module) => module.OrvaneTab);

/** The area's tabs, the same for everybody who may enter. Each page reads `useArea()`. */
export const TABS: Tab[] = [
  { key: 'overview', label: 'Overview', icon: 'grid', load: overview },
  { key: 'reports', label: 'Reports', icon: 'document-text', load: reports },
  { key: 'people', label: 'People', icon: 'heart', load: people },
  { key: 'units', label: 'Units', icon: 'business', load: units },
  { key: 'leaders', label: 'Leaders', icon: 'people', load: leaders },
  { key: 'orvane', label: 'Orvane', icon: 'ribbon', load: orvane },
];

/** What opens over them. Each gets the fields of its `Sheet`, and closes itself by `useArea().close`. */
export const SHEETS: Record<Sheet['sheet'], Loader> = {
  form: () => import('#/shepherds/report/ReportForm').then((module) => module.ReportForm),
  report: () => import('#/shepherds/reports/ReportView').then((module) => module.ReportView),
  sent: () => import('#/shepherds/report/Submitted').then((module) => module.Submitted),
  unit: () => import('#/shepherds/units/UnitSheet').then((module) => module.UnitSheet),
  editUnit: () => import('#/shepherds/units/UnitEditor').then((module) => module.UnitEditor),
};

/** The public figures, which everybody may see: also for those who may not enter. */
export const PUBLIC_FIGURES: Loader = () =>
  import('#/shepherds/celebrating/Celebrating').then((module) => module.Celebrating);
/** The page on which a unit is chosen to report for. */
export const CHOOSER: Loader = () =>
  import('#/shepherds/chooser/MinistryReports').then((module) => module.MinistryReports);
