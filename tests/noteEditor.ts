import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core';
import type { PageMessage, PageOptions } from '../src/notes/page/protocol.ts';
import { toPage } from '../src/platform/toPage.ts';
import { findBrowser } from '../tools/browser.ts';
import { packNotePage } from '../tools/notePage.ts';

declare global {
  interface Window {
    told: PageMessage[];
  }
}

const OPTIONS: PageOptions = {
  md: '',
  theme: {
    ink: '#2A0A2E',
    mute: '#74607A',
    bg: '#EEF2F9',
    primary: '#3A0A3E',
    onPrimary: '#FFFFFF',
    line: 'rgba(58,10,62,0.14)',
    link: '#8A2A91',
    raised: 'rgba(58,10,62,0.05)',
    bar: '#FFFFFF',
    barInk: '#2A0A2E',
    rule: 'rgba(58,10,62,0.10)',
    hl: { y: { bg: '#FFE59A', name: 'Gold' }, g: { bg: '#C8F0D2', name: 'Green' } },
    tc: { r: { c: '#D93A3F', name: 'Red' }, b: { c: '#2563EB', name: 'Blue' } },
    box: { gold: ['#FFF6DE', '#F5D27A', '#7A5200'], green: ['#E6F8EC', '#9ADBB2', '#11663A'] },
  },
  placeholder: 'Start writing…',
  editable: true,
  page: { paper: 'plain', font: 'sans', size: 0 },
  refs: [],
};
for (const name of ['blue', 'pink', 'violet']) OPTIONS.theme.box[name] = OPTIONS.theme.box.gold!;

const html = packNotePage();

export async function startBrowser(): Promise<Browser> {
  const executablePath = await findBrowser();
  if (!executablePath) throw new Error('No browser found: name one in the setting CHROMIUM.');
  return chromium.launch({ executablePath, args: ['--no-first-run'] });
}

/** Opens a note in the editor's page, which tells what it would tell the app in `told`. */
export async function openNote(page: Page, md: string, more: Partial<PageOptions> = {}): Promise<void> {
  // The runner names inner functions through a helper that a page doesn't have.
  const app =
    '<script>__name = (it) => it; told = []; ReactNativeWebView = { postMessage: (text) => told.push(JSON.parse(text)) }</script>';
  const filled = html.replace('null/* options */', () => toPage({ ...OPTIONS, ...more, md }));
  // Behind the document type, without which a browser draws by the rules of long ago.
  await page.setContent(filled.replace(/^<!doctype html>/i, (type) => type + app));
}

export const textOf = (page: Page): Promise<string> => page.evaluate(() => window.ed.html2md());

/** Taps a tool by its key, and the choice behind it: "b", "hl:g", "link:a.b". */
export const useTool = (page: Page, key: string): Promise<void> =>
  page.evaluate((wanted) => {
    const [name = '', value] = wanted.split(/:(.*)/s);
    const find = (selector: string) => document.querySelector<HTMLElement>(selector);
    for (const tab of ['Text', 'Lists', 'Insert', 'Page']) {
      if (find(`#tools [data-k="${name}"]`)) break;
      find(`[data-tab="${tab}"]`)!.click();
    }
    find(`#tools [data-k="${name}"]`)!.click();
    if (value === undefined) return;
    const field = document.querySelector<HTMLInputElement>('#panel input');
    if (field) field.value = value;
    find(field ? '#panel .go' : `#panel [data-k="${wanted}"]`)!.click();
  }, key);

const devices = new WeakMap<Page, CDPSession>();
async function devicesOf(page: Page): Promise<CDPSession> {
  const client = devices.get(page) ?? (await page.context().newCDPSession(page));
  devices.set(page, client);
  return client;
}

/** Writes as a phone's keyboard does: the word grows letter by letter, and is then taken over. */
export async function compose(page: Page, word: string): Promise<void> {
  const client = await devicesOf(page);
  for (let end = 1; end <= word.length; end++) {
    await client.send('Input.imeSetComposition', {
      text: word.slice(0, end),
      selectionStart: end,
      selectionEnd: end,
    });
  }
  await client.send('Input.insertText', { text: word });
}

export const paste = (page: Page, text: string): Promise<void> =>
  page.evaluate((words) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', words);
    clipboardData.setData('text/html', `<h1 style="color:red">${words}</h1>`);
    const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    document.getElementById('text')!.dispatchEvent(event);
  }, text);

/** Words of another program, let go behind those of a line. */
export async function drop(page: Page, text: string, line: number): Promise<void> {
  const client = await devicesOf(page);
  const { x, y, width, height } = (await page.locator('#text > *').nth(line).boundingBox())!;
  const data = { items: [{ mimeType: 'text/plain', data: text }], dragOperationsMask: 1 };
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
    await client.send('Input.dispatchDragEvent', { type, x: x + width - 1, y: y + height / 2, data });
  }
}

/** What a person sees: where each line stands, and how each word of it looks as the browser draws it. */
export const picture = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const root = document.getElementById('text')!;
    const isList = (node: Node) => /^[UO]L$/.test(node.nodeName);
    const numberOf = (element: Element) => [...element.parentElement!.children].indexOf(element);

    function placeOf(line: HTMLElement): string {
      const steps: string[] = [];
      for (let at = line; at !== root; at = at.parentElement!) {
        const counts = /^T[DHR]$/.test(at.nodeName) || at.parentElement!.nodeName === 'OL';
        const { done } = at.dataset;
        steps.unshift(`${at.nodeName}.${at.className}${counts ? numberOf(at) : ''}${done ? '!' : ''}`);
      }
      return steps.join(' ');
    }

    const lines: string[] = [];
    for (const line of root.querySelectorAll<HTMLElement>('div,h1,h2,h3,li,td,th,hr')) {
      if (line.nodeName !== 'LI' && line.querySelector('div,h1,h2,h3,li,table,hr')) continue;
      const words: string[] = [];
      const look = (node: Node, decoration: string, ground: string): void => {
        for (const child of node.childNodes) {
          if (isList(child)) continue;
          if (child.nodeType !== 3) {
            const { textDecorationLine, backgroundColor } = getComputedStyle(child as Element);
            const drawn = [...new Set([...decoration.split(' '), textDecorationLine])].sort().join(' ');
            look(child, drawn, backgroundColor === 'rgba(0, 0, 0, 0)' ? ground : backgroundColor);
            continue;
          }
          const { fontWeight, fontStyle, fontSize, color } = getComputedStyle(child.parentElement!);
          const link = child.parentElement!.closest('a')?.getAttribute('href') ?? '';
          const style = [fontWeight, fontStyle, fontSize, color, decoration, ground, link].join();
          // The look of blanks doesn't show, and no link holds a closing bracket.
          for (const letter of (child as Text).data.replace(/[\u200b\ufeff]/g, '')) {
            words.push(/[\s\]]/.test(letter) ? letter.replace(/\s/, ' ') : `${letter}${style}`);
          }
        }
      };
      look(line, '', '');
      while (words.at(-1) === ' ') words.pop();
      while (words[0] === ' ') words.shift();
      const align = words.length > 0 ? line.style.textAlign : '';
      lines.push(`${placeOf(line)} ${align} ${words.join('|')}`);
    }
    while (lines.at(-1) === 'DIV.  ') lines.pop();
    return lines;
  });
