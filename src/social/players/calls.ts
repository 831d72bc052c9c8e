import type { IconName } from '#/core/Icon';

/** Whether a text is the line that a call leaves in a conversation. */
export const isCallLog = (body: string | null | undefined): boolean =>
  /^(📞|📹) (Missed |Voice call|Video call)/u.test(body ?? '');

const BACK = 'Tap the call button at the top to call back';
const MISSED = '#E5484D';
const ANSWERED = '#22B862';

export interface CallParts {
  title: string;
  second: string;
  icon: IconName;
  /** Degrees by which the sign is turned. */
  turn: number;
  color: string;
  circle: string;
}

/** What a call's line shows. Both phones hold the same text: an own one was written by the caller. */
export function callParts(body: string, mine = false): CallParts {
  const video = body.startsWith('📹');
  const missed = body.includes('Missed');
  const text =
    mine && missed ? `${video ? 'Video' : 'Voice'} call · No answer` : body.replace(/^(📞|📹)\s*/u, '');
  const [title = '', second = BACK] = text.split(' · ');
  const color = mine ? '#FFFFFF' : missed ? MISSED : ANSWERED;
  const circle = mine ? 'rgba(255,255,255,0.15)' : missed ? 'rgba(229,72,77,0.15)' : 'rgba(34,184,98,0.14)';
  if (video) return { title, second, icon: 'videocam', turn: 0, color, circle };
  if (mine) return { title, second, icon: 'arrow-up', turn: 45, color, circle };
  if (missed) return { title, second, icon: 'arrow-down', turn: 45, color, circle };
  return { title, second, icon: 'call', turn: 0, color, circle };
}
