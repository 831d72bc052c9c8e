import { BOX_COLORS } from '#/notes/blocks';
import { icon } from '#/notes/page/icons';
import type { PageOptions, PageSettings } from '#/notes/page/protocol';
import { escaped } from '#/notes/page/render';
import { BOX_TITLES } from '#/notes/page/tools';

type Tool = [key: string, caption: string, picture?: string] | null;

const paper = (key: string): string => `<span class="paper p-${key}"></span>`;
const letters = (face: string): string => `<span class="aa" style="font-family:var(--${face})">Aa</span>`;

/** `null` is a line between groups. */
const TABS: Record<string, Tool[]> = {
  Text: [
    ['style', 'Style'],
    ['b', 'Bold'],
    ['i', 'Italic'],
    ['u', 'Under'],
    ['s', 'Strike'],
    ['color', 'Colour'],
    ['hl', 'Highlight'],
    ['big', 'Bigger'],
    ['small', 'Smaller'],
    null,
    ['al', 'Left'],
    ['ac', 'Centre'],
    ['ar', 'Right'],
    ['clear', 'Clear'],
    null,
    ['undo', 'Undo'],
    ['redo', 'Redo'],
  ],
  Lists: [
    ['ul', 'Bullets'],
    ['ol', 'Numbers'],
    ['check', 'To do'],
    ['outdent', 'Left'],
    ['indent', 'Right'],
    ['quote', 'Quote'],
    null,
    ['undo', 'Undo'],
    ['redo', 'Redo'],
  ],
  Insert: [
    ['cols', 'Columns'],
    ['box', 'Box'],
    ['fold', 'Fold'],
    ['table', 'Table'],
    ['rowp', '+ Row'],
    ['colp', '+ Column'],
    ['rowx', '− Row'],
    ['colx', '− Column'],
    ['hr', 'Divider'],
    ['link', 'Link'],
    ['date', 'Date'],
    null,
    ['verse', 'Verse'],
    ['img', 'Picture'],
    ['cam', 'Photo'],
    ['mic', 'Voice'],
  ],
  Page: [
    ['p:plain', 'Plain', paper('plain')],
    ['bg', 'Background'],
    ['p:lined', 'Lined', paper('lined')],
    ['p:margin', 'Margin', paper('margin')],
    ['p:grid', 'Grid', paper('grid')],
    ['p:dots', 'Dots', paper('dots')],
    null,
    ['f:sans', 'Clean', letters('ui')],
    ['f:serif', 'Book', letters('serif')],
    ['f:hand', 'Hand', letters('hand')],
    ['f:type', 'Typewriter', letters('type')],
    null,
    ['sz-', 'Smaller', icon('minus')],
    ['sz+', 'Larger', icon('plus')],
  ],
};
const TABLE_TOOLS = ['rowp', 'colp', 'rowx', 'colx'];

type Choice = [key: string, text: string, style?: string];
interface Panel {
  title: string;
  choices: Choice[];
}

function panels({ hl, tc, box }: PageOptions['theme']): Record<string, Panel> {
  return {
    style: {
      title: 'Text style',
      choices: [
        ['style:1', 'Title', 'class="t1"'],
        ['style:2', 'Heading', 'class="t2"'],
        ['style:3', 'SUBHEAD', 'class="t3"'],
        ['style:0', 'Normal'],
      ],
    },
    hl: {
      title: 'Highlight',
      choices: [
        ...Object.entries(hl).map(
          ([key, { bg, name }]): Choice => [`hl:${key}`, name, `style="background:${bg}"`],
        ),
        ['hl:', 'None'],
      ],
    },
    color: {
      title: 'Text colour',
      choices: [
        ...Object.entries(tc).map(
          ([key, { c, name }]): Choice => [`color:${key}`, name, `style="color:${c};font-weight:700"`],
        ),
        ['color:', 'Normal'],
      ],
    },
    cols: {
      title: 'Columns',
      choices: [
        ['cols:2', '2 columns'],
        ['cols:3', '3 columns'],
        ['cols:margin', 'Margin + notes'],
      ],
    },
    box: {
      title: 'Coloured box',
      choices: BOX_COLORS.map((key): Choice => {
        const [fill, edge] = box[key]!;
        return [`box:${key}`, BOX_TITLES[key], `style="background:${fill};border-color:${edge}"`];
      }),
    },
    table: {
      title: 'Table',
      choices: [
        ['table:2x3', '2 × 3'],
        ['table:3x3', '3 × 3'],
        ['table:4x4', '4 × 4'],
      ],
    },
    link: { title: 'Link', choices: [] },
  };
}

interface Rules {
  run(key: string): void;
  active(): Set<string>;
  settings(): PageSettings;
  /** The selected words, where a link may begin. */
  selected(): string;
  /** The page's own faces are about to be seen. */
  needFaces(): void;
}

const byId = (id: string): HTMLElement => document.getElementById(id)!;

/** The toolbar at the foot of the page. */
export function toolbar(options: PageOptions, rules: Rules) {
  const [bar, tabs, tools, panel] = [byId('bar'), byId('tabs'), byId('tools'), byId('panel')];
  const all = panels(options.theme);
  let tab = 'Text';
  let open: string | null = null;

  function mark(): void {
    const on = rules.active();
    const { paper, font } = rules.settings();
    on.add(`p:${paper}`).add(`f:${font}`);
    for (const button of bar.querySelectorAll<HTMLElement>('#tools [data-k], #panel [data-k]')) {
      const key = button.dataset.k!;
      button.setAttribute('aria-pressed', String(on.has(key)));
      if (TABLE_TOOLS.includes(key)) button.style.display = on.has('table') ? '' : 'none';
    }
  }

  function close(): void {
    open = null;
    panel.hidden = true;
  }

  function show(name: string): void {
    const { title, choices } = all[name]!;
    open = name;
    const buttons = choices.map(
      ([key, text, look = '']) => `<button type="button" data-k="${key}" ${look}>${escaped(text)}</button>`,
    );
    panel.innerHTML = `<p>${title}</p><div>${buttons.join('')}</div>`;
    panel.hidden = false;
    // Drawn anew, so that it slides up again.
    panel.style.animation = 'none';
    panel.getBoundingClientRect();
    panel.style.animation = '';
    if (name === 'link') {
      panel.lastElementChild!.innerHTML =
        '<input type="url" inputmode="url" autocapitalize="none" autocorrect="off" placeholder="https://" aria-label="Address"><button type="button" class="go">Add link</button>';
      const field = panel.querySelector('input')!;
      const words = rules.selected().trim();
      field.value = /^(https?:\/\/|www\.)/i.test(words) ? words : '';
      field.focus();
    }
    mark();
  }

  function addLink(): void {
    const address = panel.querySelector('input')!.value;
    close();
    rules.run(`link:${address}`);
  }

  function draw(): void {
    const names = Object.keys(TABS);
    tabs.innerHTML = names
      .map(
        (name) =>
          `<button type="button" role="tab" data-tab="${name}" aria-selected="${name === tab}">${name}</button>`,
      )
      .join('');
    tools.innerHTML = TABS[tab]!.map((tool) => {
      if (!tool) return '<i></i>';
      const [key, caption, picture = icon(key)] = tool;
      return `<button type="button" data-k="${key}" aria-label="${caption}">${picture}<span>${caption}</span></button>`;
    }).join('');
    tools.scrollLeft = 0;
    if (tab === 'Page') rules.needFaces();
    mark();
  }

  // A press on the tools leaves the focus in the text, which keeps the keyboard and the selection.
  bar.addEventListener('pointerdown', (event) => {
    if ((event.target as HTMLElement).nodeName !== 'INPUT') event.preventDefault();
  });
  bar.addEventListener('mousedown', (event) => {
    if ((event.target as HTMLElement).nodeName !== 'INPUT') event.preventDefault();
  });
  bar.addEventListener('click', (event) => {
    const button = (event.target as HTMLElement).closest('button');
    if (!button) return;
    const { tab: next, k: key } = button.dataset;
    if (next) {
      tab = next;
      close();
      draw();
    } else if (button.classList.contains('go')) addLink();
    else if (key && key in all && key !== open) show(key);
    else if (key) {
      close();
      if (!(key in all)) rules.run(key);
    }
  });
  panel.addEventListener('keydown', (event) => {
    if (event.key === 'Enter' && (event.target as HTMLElement).nodeName === 'INPUT') {
      event.preventDefault();
      addLink();
    } else if (event.key === 'Escape') close();
  });

  return { draw, mark, close };
}
