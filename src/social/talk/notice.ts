import { put, type TalkStore } from '#/social/talk/state';

const READ_MS = 4000;

/**
 * The one line for feedback above the field. What went wrong (`warn`) stays until it is tapped or something else is
 * said; what went well (`say`) leaves by itself.
 */
export function createNotice(state: TalkStore) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const warn = (notice: string) => {
    clearTimeout(timer);
    put(state, { notice });
  };
  return {
    warn,
    say(text: string) {
      warn(text);
      timer = setTimeout(() => put(state, { notice: '' }), READ_MS);
    },
  };
}
export type Notice = ReturnType<typeof createNotice>;
