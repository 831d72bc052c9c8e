import { useRef, useState } from 'react';
import type { LiveRoomSession } from '#/community/live/live';
import { useGone } from '#/core/async';
import { plainError } from '#/core/errors';
import { avatarUrl } from '#/core/uploads';
import { askMedia } from '#/platform/roomDevice';
import { dropLive, goLive, joinLive, type LiveItem, type LiveSession } from '#/social/people/lives';

const withPicture = (session: LiveSession, path: string | null | undefined): LiveRoomSession => ({
  ...session,
  meeting: { ...session.meeting, host_avatar: avatarUrl(path) },
});

/** The live that the member watches or gives. */
export function useLiveRoom(say: (text: string) => void) {
  const [session, setSession] = useState<LiveRoomSession | null>(null);
  /** What the member reads while a live is being opened; empty otherwise. */
  const [opening, setOpening] = useState('');
  const busy = useRef(false);
  const gone = useGone();

  const enter = async (
    waiting: string,
    open: () => Promise<LiveRoomSession>,
    late?: (session: LiveRoomSession) => void,
  ) => {
    if (busy.current) return;
    busy.current = true;
    setOpening(waiting);
    try {
      const entered = await open();
      if (gone.current) late?.(entered);
      else setSession(entered);
    } catch (error) {
      say(plainError(error));
    } finally {
      busy.current = false;
      setOpening('');
    }
  };
  return {
    session,
    opening,
    close: () => setSession(null),
    watch: ({ id, host }: Pick<LiveItem, 'id'> & Partial<LiveItem>) =>
      enter('Opening the live…', async () => withPicture(await joinLive(id), host?.avatar_path)),
    start: (title: string, picture: string | null | undefined) =>
      enter(
        'Going live…',
        async () => {
          // A live can begin without camera and microphone: the member can allow them later.
          await askMedia().catch(() => {});
          return withPicture(await goLive(title), picture);
        },
        ({ meeting }) => void dropLive(meeting.id),
      ),
  };
}
