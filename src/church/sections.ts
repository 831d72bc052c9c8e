import type { Loader } from '#/core/Lazily';

interface Section {
  load: Loader;
  /** Takes the whole screen of a member and brings its own way back. */
  full?: true;
  /** The same as a plain page, for guests and for members who ask for it there. */
  plain?: { load: Loader; back: string };
}

/** The pages that the More hub opens in place. Each gets `goTo`, the hub's `target`, `standing` and `leave`. */
export const SECTIONS: Record<string, Section | undefined> = {
  events: { load: () => import('#/church/events/Events').then((module) => module.Events) },
  help: { load: () => import('#/church/Help').then((module) => module.Help) },
  prayer: {
    load: () => import('#/church/board/PrayerBoard').then((module) => module.PrayerBoard),
    full: true,
    plain: {
      load: () => import('#/church/wall/PrayerWall').then((module) => module.PrayerWall),
      back: 'Open the 3D prayer room',
    },
  },
  shepherds: {
    load: () => import('#/shepherds/ShepherdsCorner').then((module) => module.ShepherdsCorner),
    full: true,
  },
  request: {
    load: () => import('#/church/requests/PrivateRequest').then((module) => module.PrivateRequest),
  },
  checkin: { load: () => import('#/church/checkin/CheckIn').then((module) => module.CheckIn) },
  problem: { load: () => import('#/church/problems/ReportProblem').then((module) => module.ReportProblem) },
  communities: { load: () => import('#/church/groups/Communities').then((module) => module.Communities) },
  ministries: { load: () => import('#/church/serving/Serving').then((module) => module.Serving) },
  leaders: { load: () => import('#/church/leaders/LeadersPanel').then((module) => module.LeadersPanel) },
  orvane: {
    load: () => import('#/shepherds/celebrating/Celebrating').then((module) => module.Celebrating),
  },
  embral: { load: () => import('#/church/Embral').then((module) => module.Embral) },
};
