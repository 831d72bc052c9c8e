import type { RoomClient, RoomOptions } from '#/platform/room/types';
import { prepareRooms } from '#/platform/roomDevice';

export type * from '#/platform/room/types';

/** The room server of one machine stands at this path; every other address is a room service's. */
const isDirect = (url: string) => new URL(url).pathname === '/rooms';

/** Enters a room: answers as soon as the way there is being made. */
export async function joinRoom(options: RoomOptions): Promise<RoomClient> {
  prepareRooms();
  // Each is large, and needed in a call or meeting only.
  return isDirect(options.url)
    ? (await import('#/platform/room/direct')).joinDirect(options)
    : (await import('#/platform/room/livekit')).joinLivekit(options);
}
