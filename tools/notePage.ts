import { packPage } from './packPage.ts';

/** The note editor's page. */
export const packNotePage = (): string => packPage('notes/page', 'editor.html');

packNotePage();
