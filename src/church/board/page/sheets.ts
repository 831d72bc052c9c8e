import { LOOKS, lookOf, signed } from '#/church/board/page/notes';
import { busy, byId, mark, say, slide } from '#/church/board/page/overlay';
import { type BoardNote, KINDS } from '#/church/board/page/protocol';

interface Writing {
  /** The draft has changed. */
  changed(): void;
  cancelled(): void;
  /** The draft has words and may go to the board. */
  pinned(): void;
}

/** The sheet on which a draft is written; `open` takes the draft and changes it as the member types. */
export function writeSheet({ changed, cancelled, pinned }: Writing) {
  const sheet = byId('write');
  const text = byId<HTMLTextAreaElement>('text');
  const anon = byId<HTMLInputElement>('anon');
  const { placeholder } = text;
  let draft: BoardNote | null = null;

  const kinds = KINDS.map((kind) => {
    const { label, paper, ink } = LOOKS[kind];
    const button = document.createElement('button');
    button.type = 'button';
    button.role = 'radio';
    button.textContent = label;
    button.style.background = paper;
    button.style.color = ink;
    button.onclick = () => {
      if (!draft) return;
      draft.kind = kind;
      outline();
      changed();
    };
    return button;
  });
  byId('kinds').append(...kinds);
  const outline = () => {
    for (const [i, button] of kinds.entries()) button.ariaChecked = String(KINDS[i] === draft?.kind);
  };
  const close = () => {
    slide(sheet, false);
    text.blur();
    busy(false);
    draft = null;
  };

  text.oninput = () => {
    if (!draft) return;
    draft.text = text.value.trim();
    mark(draft.text ? 4 : 3);
    changed();
  };
  anon.onchange = () => {
    if (!draft) return;
    draft.anon = anon.checked;
    changed();
  };
  byId('cancel').onclick = () => {
    close();
    cancelled();
  };
  byId('pin').onclick = () => {
    if (!draft) return;
    if (!draft.text) {
      text.placeholder = 'Write something first…';
      text.focus();
      return;
    }
    close();
    pinned();
  };

  return (next: BoardNote) => {
    draft = next;
    text.value = '';
    text.placeholder = placeholder;
    anon.checked = false;
    outline();
    busy(true);
    say('Write your prayer, then tap Pin it');
    slide(sheet, true);
    setTimeout(() => draft === next && text.focus(), 650);
  };
}

interface Reading {
  closed(note: BoardNote): void;
  prayed(note: BoardNote): void;
  stamped(note: BoardNote): void;
}

const dayOf = (at: number): string =>
  new Date(at || Date.now()).toLocaleDateString(undefined, { day: 'numeric', month: 'short' });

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
