/**
 * One end of a line on which nothing that was said is lost or heard twice, however often the connection drops. Both
 * ends number what they say, and keep it until the other end has told that it was heard.
 */
export function inOrder<Message extends object>() {
  let said = 0;
  let heard = 0;
  let open: (Message & Numbered)[] = [];
  return {
    /** The message with its number; it is kept. */
    say(message: Message): Message & Numbered {
      said += 1;
      const numbered = { ...message, n: said };
      open.push(numbered);
      return numbered;
    },
    /** What the other end hasn't heard, which has heard all up to `theirs`. */
    missed(theirs = 0) {
      open = open.filter(({ n }) => n > theirs);
      return open;
    },
    /** Whether a message is new here. */
    isNew({ n }: Partial<Numbered>): boolean {
      if (n === undefined) return true;
      if (n <= heard) return false;
      heard = n;
      return true;
    },
    heard: () => heard,
  };
}

export interface Numbered {
  n: number;
}
