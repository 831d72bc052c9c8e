/** What the Bible reads of a note of the notebook; the rest of the record passes through untouched. */
export interface CitingNote {
  id: string;
  title?: string;
  body?: string;
  folder?: string;
  updatedAt?: number;
  trashedAt?: number | null;
  locked?: boolean;
  archived?: boolean;
}

type Read = () => Promise<readonly CitingNote[]>;

let read: Read = async () => [];

/** The notebook quotes the Bible, and the Bible shows who cites it: the shell hands the one's notes to the other. */
export const citeFrom = (notes: Read): void => {
  read = notes;
};
export const citingNotes: Read = () => read();
