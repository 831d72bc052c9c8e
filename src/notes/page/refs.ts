const TAG = /(?:^|\s)#[A-Za-z][\w-]{1,30}/;

/** Takes the marks of reading away again. */
export function unlink(root: HTMLElement): void {
  for (const mark of root.querySelectorAll('a.ref, span.tag')) mark.replaceWith(...mark.childNodes);
  root.normalize();
}

/** Marks hashtags, and the given texts as references that a tap can follow; longer ones win. */
export function linkify(root: HTMLElement, refs: readonly string[]): void {
  unlink(root);
  const wanted = [...new Set(refs)].filter(Boolean).sort((a, b) => b.length - a.length);
  const parts = wanted.map((text) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  const marks = new RegExp([...parts, TAG.source].join('|'), 'g');
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  for (let text = walker.nextNode(); text; text = walker.nextNode()) texts.push(text as Text);
  for (const text of texts) {
    if (text.parentElement?.closest('a')) continue;
    let rest = text;
    let cut = 0;
    for (const { 0: match, index } of text.data.matchAll(marks)) {
      const found = match.trimStart();
      const end = index + match.length;
      const mark = rest.splitText(end - found.length - cut);
      rest = mark.splitText(found.length);
      cut = end;
      const at = refs.indexOf(found);
      const element = document.createElement(at < 0 ? 'span' : 'a');
      element.className = at < 0 ? 'tag' : 'ref';
      if (at >= 0) {
        element.dataset.ref = String(at);
        element.setAttribute('href', '#');
      }
      mark.replaceWith(element);
      element.append(mark);
    }
  }
}
