import type { IconName } from '#/core/Icon';
import { OUTSIDE_URL, setting } from '#/core/settings';

/** The ending of a file's name, in small letters and without its dot, or "". */
export const extOf = (name: string | null | undefined): string =>
  /\.([a-z0-9]{2,5})$/i.exec(name ?? '')?.[1]?.toLowerCase() ?? '';

export interface FileType {
  icon: IconName;
  colors: [string, string];
  label: string;
}

const type = (icon: IconName, from: string, to: string, label: string): FileType => ({
  icon,
  colors: [from, to],
  label,
});

const word = type('document', '#1E88E5', '#0D47A1', 'Word');
const excel = type('grid', '#43A047', '#1B5E20', 'Excel');
const powerPoint = type('easel', '#F4511E', '#BF360C', 'PowerPoint');

export const FILE_TYPES: Record<string, FileType> = {
  pdf: type('document-text', '#E53935', '#B71C1C', 'PDF'),
  doc: word,
  docx: word,
  xls: excel,
  xlsx: excel,
  csv: type('grid', '#43A047', '#1B5E20', 'CSV'),
  ppt: powerPoint,
  pptx: powerPoint,
  txt: type('reader', '#546E7A', '#263238', 'Text'),
  zip: type('archive', '#8D6E63', '#4E342E', 'ZIP'),
  epub: type('book', '#7B1E83', '#4A0F50', 'Book'),
};

const OTHER = type('document-attach', '#7B1E83', '#4A0F50', 'File');

export const fileTypeOf = (extension: string): FileType =>
  Object.hasOwn(FILE_TYPES, extension) ? FILE_TYPES[extension]! : OTHER;

/** A service that shows a document, given by its public address, as a web page. */
const VIEWER = setting(
  'DOCUMENT_VIEWER',
  process.env.EXPO_PUBLIC_DOCUMENT_VIEWER,
  OUTSIDE_URL ? `${OUTSIDE_URL}/viewer` : 'https://docs.google.com/viewer',
);
const SHOWN = ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'txt', 'csv'];

/** The page that shows the document, or null for a type that no page can show. */
export const previewPage = (extension: string, url: string): string | null =>
  SHOWN.includes(extension) ? `${VIEWER}?embedded=1&url=${encodeURIComponent(url)}` : null;

/** The name a document is saved under; people name theirs without an ending, or end on a date or a verse. */
export const savedAs = (title: string, extension: string): string =>
  extOf(title) && (!extension || extOf(title) === extension) ? title : `${title}.${extension || 'file'}`;
