import type { TwinIcon } from '#/core/Icon';
import type { Loader } from '#/core/Lazily';
import type { Sheet } from '#/shepherds/area';

interface Tab {
  key: string;
  label: string;
  icon: TwinIcon;
  load: Loader;
}

const later: Loader = () => import('#/shepherds/Later').then((module) => module.Later);

/** The area's tabs, the same for everybody who may enter. Each page reads `useArea()`. */
export const TABS = [
  { key: 'overview', label: 'Overview', icon: 'grid', load: later },
  { key: 'reports', label: 'Reports', icon: 'document-text', load: later },
  { key: 'people', label: 'People', icon: 'heart', load: later },
  { key: 'units', label: 'Units', icon: 'business', load: later },
  { key: 'leaders', label: 'Leaders', icon: 'people', load: later },
  { key: 'orvane', label: 'Orvane', icon: 'ribbon', load: later },
] as const satisfies Tab[];
export type TabKey = (typeof TABS)[number]['key'];

/** What opens over them. Each gets the fields of its `Sheet`, and closes itself by `useArea().close`. */
export const SHEETS: Record<Sheet['sheet'], Loader> = {
  form: later,
  report: later,
  sent: later,
  unit: later,
  editUnit: later,
};

/** The public figures, which everybody may see: also for those who may not enter. */
export const PUBLIC_FIGURES: Loader = later;
/** The page on which a unit is chosen to report for. */
export const CHOOSER: Loader = later;
/** Ticks who came, for a report: gets `WhoCameProps`. */
export const WHO_CAME: Loader = later;
