/** Signs of the tools, drawn as strokes on a field of 24 by 24. */
const PATHS: Record<string, string> = {
  style: 'M5 7V5h14v2M12 5v14M9 19h6',
  b: 'M7 5h6a3.5 3.5 0 0 1 0 7H7zM7 12h7a3.5 3.5 0 0 1 0 7H7z',
  i: 'M10 5h8M6 19h8M14 5l-4 14',
  u: 'M7 4v7a5 5 0 0 0 10 0V4M5 20h14',
  s: 'M17 7c-1-2-3-2.5-5-2.5-3 0-4.5 1.5-4.5 3.5 0 4 9 3 9 7.5 0 2-1.7 3.5-4.5 3.5-2.3 0-4.3-.8-5.2-3M4 12h16',
  color: 'M7 15l5-11 5 11M9 11h6',
  hl: 'M9 14l-2 2 1 1-2 2h4l1-1 1 0 7-8-4-4z',
  big: 'M3 18L8.5 5 14 18M5 14h7M19 6v6M16 9h6',
  small: 'M4 18l4.5-10L13 18M5.8 14.5h5.5M16 10h6',
  al: 'M4 6h16M4 10h10M4 14h16M4 18h10',
  ac: 'M4 6h16M7 10h10M4 14h16M7 18h10',
  ar: 'M4 6h16M10 10h10M4 14h16M10 18h10',
  clear: 'M6 6V5h13v1M13 5l-2 7M9 19h4M4 4l16 16',
  undo: 'M8 5L4 9l4 4M4 9h10a5 5 0 0 1 0 10h-4',
  redo: 'M16 5l4 4-4 4M20 9H10a5 5 0 0 0 0 10h4',
  ul: 'M9 6h11M9 12h11M9 18h11M4.5 6h.01M4.5 12h.01M4.5 18h.01',
  ol: 'M10 6h10M10 12h10M10 18h10M4 4.5l1.5-.5v4M4 14c0-2 3-1.7 3 0 0 1-3 2.5-3 4h3',
  check: 'M4 5h5v5H4zM13 7h7M4 17l2 2 3.5-4.5M13 17h7',
  outdent: 'M4 5h16M11 10h9M11 14h9M4 19h16M7 9l-3 3 3 3',
  indent: 'M4 5h16M11 10h9M11 14h9M4 19h16M4 9l3 3-3 3',
  quote: 'M5 17c2-1 3-2.5 3-5H5V7h5v5c0 3-1.5 5-4 6M14 17c2-1 3-2.5 3-5h-3V7h5v5c0 3-1.5 5-4 6',
  cols: 'M4 5h16v14H4zM12 5v14',
  box: 'M4 6h16v12H4zM8 6v12M12 10h5',
  fold: 'M4 5h16v14H4zM8 10l2 2 2-2M14 15h3',
  table: 'M4 5h16v14H4zM4 10h16M4 14.5h16M12 5v14',
  rowp: 'M4 5h16v6H4zM12 14v6M9 17h6',
  colp: 'M5 4h6v16H5zM14 12h6M17 9v6',
  rowx: 'M4 5h16v6H4zM9 17h6',
  colx: 'M5 4h6v16H5zM14 12h6',
  hr: 'M4 12h16M8 6h8M8 18h8',
  link: 'M10 14a4 4 0 0 0 6 0l3-3a4 4 0 0 0-6-6l-1 1M14 10a4 4 0 0 0-6 0l-3 3a4 4 0 0 0 6 6l1-1',
  date: 'M5 6h14v14H5zM5 10h14M9 4v4M15 4v4',
  verse: 'M12 7c-2-2-5-2-8-1.5V18c3-.5 6-.5 8 1.5 2-2 5-2 8-1.5V5.5C17 5 14 5 12 7zM12 7v12',
  img: 'M4 5h16v14H4zM4 16l5-5 4 4 3-3 4 4M15 9h.01',
  cam: 'M4 8h4l1.5-2.5h5L16 8h4v11H4zM12 16.5a3.2 3.2 0 1 0 0-6.4 3.2 3.2 0 0 0 0 6.4z',
  mic: 'M12 4a2.5 2.5 0 0 0-2.5 2.5v5a2.5 2.5 0 0 0 5 0v-5A2.5 2.5 0 0 0 12 4zM6 11a6 6 0 0 0 12 0M12 17v3',
  bg: 'M4 5h16v14H4zM4 15l4-4 5 6M12 15l3-3 5 5M15 9h.01',
  minus: 'M6 12h12',
  plus: 'M6 12h12M12 6v12',
};
const BARS: Record<string, string> = { color: '#E5484D', hl: '#F9B233' };

export function icon(name: string): string {
  const bar = BARS[name] ? `<path d="M5 20h14" stroke="${BARS[name]}" stroke-width="3"/>` : '';
  return `<svg viewBox="0 0 24 24" aria-hidden="true"><path d="${PATHS[name]}"/>${bar}</svg>`;
}
