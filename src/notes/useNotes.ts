import { useEffect } from 'react';
import { notebook } from './notebook';

/** The open notebook of whoever uses the app. */
export function useNotes() {
  useEffect(notebook.open, []);
  const { list, failed } = notebook.notes.use();
  const sync = notebook.state.use();
  return { notes: list, failed, sync };
}
