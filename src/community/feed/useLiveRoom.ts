import { useState } from 'react';
import type { LiveRoomSession } from '#/community/live/live';
import { useLatest } from '#/core/async';
import { plainError } from '#/core/errors';
import { avatarUrl } from '#/core/uploads';
import { askMedia } from '#/platform/roomDevice';
import { goLive, joinLive, type LiveItem, type LiveSession } from '#/social/people/lives';

const withPicture = (session: LiveSession, path: string | null | undefined): LiveRoomSession => ({
  ...session,
  meeting: { ...session.meeting, host_avatar: avatarUrl(path) },
});

/** The live that the member watches or gives. */
export function useLiveRoom(say: (text: string) => void) {
  const [session, setSession] = useState<LiveRoomSession | null>(null);
  /** What the member reads while a live is being opened; empty otherwise. */
  const [opening, setOpening] = useState('');
  const latest = useLatest();

  /** What the member chose last opens, also when another is being opened. */
  const enter = (waiting: string, open: () => Promise<LiveRoomSession>) => {
    setOpening(waiting);
    latest(
      open(),
      (found) => {
        setOpening('');
        setSession(found);
      },
      (error) => {
        setOpening('');
        say(plainError(error));
      },
    );
  };
  return {
    session,
    opening,
    close: () => setSession(null),
    /** Also what is still being opened: it would come over whatever the member was called to. */
    leave() {
      setOpening('');
      latest(Promise.resolve(null), setSession);
    },
    watch: ({ id, host }: Pick<LiveItem, 'id'> & Partial<LiveItem>) =>
      enter('Opening the live…', async () => withPicture(await joinLive(id), host?.avatar_path)),
    start: (title: string, picture: string | null | undefined) =>
      enter('Going live…', async () => {
        // A live can begin without camera and microphone: the member can allow them later.
        await askMedia().catch(() => {});
        return withPicture(await goLive(title), picture);
      }),
  };
}
