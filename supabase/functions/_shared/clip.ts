/** Cut to a number of UTF-16 units, never inside a character: half an emoji is no text that can be sent on. */
export const clip = (text: string, length: number): string =>
  text.slice(0, length).replace(/[\ud800-\udbff]$/, '');
