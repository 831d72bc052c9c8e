import { kv } from '#/core/kv';
import { defineLocationTask } from '#/platform/location';
import { ENDED_KEY, LIVE_KEY, LIVE_TASK } from '#/social/location/liveNames';

// The phone may start the scripts only to deliver a position, so this runs first and loads the rest on demand.
const service = () => import('#/social/location/live');

defineLocationTask(LIVE_TASK, async (position) => (await service()).pushPos(position));

kv.many([LIVE_KEY, ENDED_KEY]).then((kept) => {
  // The service goes on with what an earlier run has left.
  if (kept[LIVE_KEY] || kept[ENDED_KEY]) service().catch(() => {});
});
