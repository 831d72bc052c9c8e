import { LOOKS } from '#/church/board/page/notes';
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
