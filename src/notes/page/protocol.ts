/** What the app tells the editor page, and hears from it. */

export interface PageTheme {
  ink: string;
  mute: string;
  bg: string;
  primary: string;
  /** Words on the primary colour. */
  onPrimary: string;
  line: string;
  link: string;
  raised: string;
  bar: string;
  barInk: string;
  /** Lines and dots of the papers. */
  rule: string;
  /** Marker and text colours by key, in the order of their chips. */
  hl: Record<string, { bg: string; name: string }>;
  tc: Record<string, { c: string; name: string }>;
  /** Filling, edge and title of the coloured boxes. */
  box: Record<string, [fill: string, edge: string, title: string]>;
}

export interface PageSettings {
  paper: string;
  font: string;
  /** Steps of the text's size, from -2 to 5. */
  size: number;
}

/** The first block in sight, and how much of it stands above the edge. */
export interface Spot {
  block: number;
  above: number;
}

export interface PageOptions {
  md: string;
  theme: PageTheme;
  placeholder: string;
  editable: boolean;
  page: PageSettings;
  /** Bible references to mark while reading. */
  refs: string[];
  /** Where it opens: as it was left, or at its last Bible reference. */
  at?: Spot | 'last';
}

export type ToolKey = 'verse' | 'img' | 'cam' | 'mic' | 'bg';
export type Tone = 'light' | 'dark';

export type PageMessage =
  | { type: 'ready' }
  /** `same`: nothing was changed since the last one, or since the page opened. */
  | { type: 'change'; md: string; flush?: true; same?: true }
  | ({ type: 'page' } & PageSettings)
  | { type: 'tool'; k: ToolKey }
  | { type: 'ref'; i: number }
  /** Where the text stands by now. */
  | { type: 'spot'; at: Spot }
  | { type: 'link'; url: string }
  /** The page wants to draw with a typeface that the app brings along. */
  | { type: 'face'; font: 'hand' | 'type' };

/** The functions of the page's object `ed`, by what they take. */
export interface PageCalls {
  insertMd: [text: string];
  focus: [];
  flush: [];
  setEditable: [on: boolean];
  setRefs: [refs: string[]];
  setBackground: [address: string, tone: Tone | null];
  /** Base64 of font files by weight. */
  setFace: [font: 'hand' | 'type', files: Record<string, string>];
}
