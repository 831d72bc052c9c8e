import { lookOf, signed } from '#/church/board/page/notes';
import { busy, byId, say, slide } from '#/church/board/page/overlay';
import type { BoardNote } from '#/church/board/page/protocol';
import { phoneDate } from '#/core/months';

interface Reading {
  closed(note: BoardNote): void;
  prayed(note: BoardNote): void;
  stamped(note: BoardNote): void;
}

const dayOf = (at: number): string => phoneDate(at || Date.now());

/** The sheet on which a note is read. Its texts are members' words: they are set as text only. */
export function readSheet(leader: boolean, { closed, prayed, stamped }: Reading) {
  const sheet = byId('read');
  const [pray, answered] = [byId('pray'), byId('answered')];
  let note: BoardNote | null = null;

  const tellAbout = (of: BoardNote) => {
    byId('about').textContent =
      `${signed(of, 'A friend in Christ')} · ${dayOf(of.at)} · 🙏 ${of.prayed} prayed`;
  };
  const tellKicker = (of: BoardNote) => {
    byId('kicker').textContent = of.answered ? 'ANSWERED 🙌 PRAISE GOD' : lookOf(of.kind).kicker;
  };
  pray.onclick = () => {
    if (!note) return;
    if (note.i_prayed) {
      say('You have prayed for this one 🙏');
      return;
    }
    prayed(note);
    tellAbout(note);
    pray.textContent = '🙏 Amen';
    const mine = note;
    setTimeout(() => {
      if (note === mine) pray.textContent = '🙏 I prayed';
    }, 1400);
  };
  answered.onclick = () => {
    if (!note || note.answered) return;
    answered.hidden = true;
    stamped(note);
  };
  byId('close').onclick = () => {
    if (!note) return;
    slide(sheet, false);
    busy(false);
    const read = note;
    note = null;
    closed(read);
  };

  return {
    open(next: BoardNote) {
      note = next;
      tellKicker(next);
      tellAbout(next);
      byId('prayer').textContent = next.text;
      byId('prayer').scrollTop = 0;
      answered.hidden = next.answered || !(next.mine || leader);
      pray.textContent = next.i_prayed ? '🙏 Prayed' : '🙏 I prayed';
      busy(true);
      say('Tap “I prayed” to let them know');
      slide(sheet, true);
    },
    /** The note was stamped: its heading rejoices, if it is still the one that is read. */
    rejoice(of: BoardNote) {
      if (note === of) tellKicker(of);
    },
  };
}
