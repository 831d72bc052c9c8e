import { startCall } from '#/calls/calls';
import { attempt } from '#/chat/actions/work';
import { report } from '#/chat/data';
import { THANKS } from '#/chat/dm/chosen';
import { useMute } from '#/chat/useMute';
import { firstName } from '#/core/format';
import type { Person } from '#/core/people';
import { changeRows, refreshRows, useRows } from '#/core/rows';
import { Spoken } from '#/platform/errors';
import { hasBlocked, setBlocked } from '#/social/people/blocks';
import type { TalkRow } from '#/social/talk/room';
import type { Talk } from '#/social/talk/talk';

const REPORTED = 15;

/** What the member does about the partner as a person: block, mute, report, call. Each says how it went. */
export function usePartner(me: string, partner: Person, talk: Talk) {
  const first = firstName(partner.name, 'Member');
  const mute = useMute(partner.id, me);
  const key = ['blocked', partner.id] as const;
  const blocked =
    useRows(key, () => hasBlocked(me, partner.id), { live: [{ table: 'blocks' }] }).data ?? false;

  const change = async () => {
    await setBlocked(me, partner.id, !blocked);
    changeRows(key, () => !blocked, false);
    refreshRows(key);
  };

  return {
    first,
    blocked,
    muted: mute.muted,

    toggleBlock: () =>
      attempt(
        talk,
        change,
        blocked ? `${first} is unblocked.` : `${first} is blocked. They can’t message or call you.`,
      ),

    toggleMute: () =>
      attempt(
        talk,
        mute.toggle,
        mute.muted ? 'Notifications are back on.' : `Notifications from ${first} are muted.`,
      ),

    /** The last messages go to the church leaders, and the partner is blocked. */
    reportAndBlock(rows: TalkRow[]) {
      const last = rows
        .filter((row) => !row.pending)
        .slice(0, REPORTED)
        .map(({ sender, kind, body = null, created_at }) => ({
          from: sender === me ? ('me' as const) : ('them' as const),
          kind,
          body,
          at: created_at,
        }));
      const run = async () => {
        await report(partner.id, last);
        if (blocked) return;
        await change().catch(() => {
          throw new Spoken(`${THANKS} But ${first} could not be blocked. Try again.`);
        });
      };
      return attempt(talk, run, THANKS);
    },

    call(video: boolean) {
      if (blocked) talk.say('Unblock this member to call them.');
      else startCall(partner, video).catch(talk.fail);
    },
  };
}
