import { kv } from '#/core/kv';
import { onForeground } from '#/platform/appState';
import { defineLocationTask } from '#/platform/location';
import { ENDED_KEY, LIVE_KEY, LIVE_TASK } from '#/social/location/liveNames';

// The phone may start the scripts only to deliver a position, so this runs first and loads the rest on demand.
const service = () => import('#/social/location/live');

defineLocationTask(LIVE_TASK, async (position) => (await service()).pushPos(position));

/** The service goes on with what an earlier run has left, or another window of the browser has begun since. */
async function goOn(): Promise<void> {
  const kept = await kv.many([LIVE_KEY, ENDED_KEY]);
  if (kept[LIVE_KEY] || kept[ENDED_KEY]) service().catch(() => {});
}
void goOn();
onForeground(() => void goOn());
