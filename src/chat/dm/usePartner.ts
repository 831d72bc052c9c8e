import { startCall } from '#/calls/calls';
import { report } from '#/chat/data';
import { THANKS } from '#/chat/dm/chosen';
import { useMute } from '#/chat/useMute';
import { plainError } from '#/core/errors';
import { firstName } from '#/core/format';
import type { Person } from '#/core/people';
import { changeRows, refreshRows, useRows } from '#/core/rows';
import { hasBlocked, setBlocked } from '#/social/people/blocks';
import type { Notice } from '#/social/talk/notice';
import type { TalkRow } from '#/social/talk/room';

const REPORTED = 15;

/** What the member does about the partner as a person: block, mute, report, call. Each says how it went. */
export function usePartner(me: string, partner: Person, { warn, say }: Notice) {
  const first = firstName(partner.name, 'Member');
  const mute = useMute(partner.id, me);
  const key = ['blocked', partner.id] as const;
  const blocked =
    useRows(key, () => hasBlocked(me, partner.id), { live: [{ table: 'blocks' }] }).data ?? false;

  /** Answers the sentence of a failure, or null. */
  const change = async (): Promise<string | null> => {
    try {
      await setBlocked(me, partner.id, !blocked);
      changeRows(key, () => !blocked, false);
      refreshRows(key);
      return null;
    } catch (error) {
      return plainError(error);
    }
  };

  return {
    first,
    blocked,
    muted: mute.muted,

    async toggleBlock() {
      const problem = await change();
      if (problem) warn(problem);
      else say(blocked ? `${first} is unblocked.` : `${first} is blocked. They can’t message or call you.`);
    },

    async toggleMute() {
      const problem = await mute.toggle();
      if (problem) warn(problem);
      else say(mute.muted ? 'Notifications are back on.' : `Notifications from ${first} are muted.`);
    },

    /** The last messages go to the church leaders, and the partner is blocked. */
    async reportAndBlock(rows: TalkRow[]) {
      const last = rows.filter((row) => !row.pending).slice(0, REPORTED);
      try {
        await report(
          partner.id,
          last.map(({ sender, kind, body = null, created_at }) => ({
            from: sender === me ? 'me' : 'them',
            kind,
            body,
            at: created_at,
          })),
        );
      } catch (error) {
        warn(plainError(error));
        return;
      }
      const problem = blocked ? null : await change();
      if (problem) warn(`${THANKS} But ${first} could not be blocked. Try again.`);
      else say(THANKS);
    },

    call(video: boolean) {
      if (blocked) warn('Unblock this member to call them.');
      else startCall(partner, video).catch((error) => warn(plainError(error)));
    },
  };
}
