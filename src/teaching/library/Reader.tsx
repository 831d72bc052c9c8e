import { DocViewer } from '#/social/players/DocViewer';
import { extOf } from '#/social/players/fileTypes';
import { fileOf, type TeachingRow } from '#/teaching/data';

/** An uploaded book, or notes, over the whole screen. */
export const Reader = ({ book, onClose }: { book: TeachingRow; onClose(): void }) => (
  <DocViewer
    title={book.title}
    url={fileOf(book)}
    extension={extOf(book.file_path)}
    advice="This book opens in a reading app. Download it, or open it now."
    openTitle="Open the book"
    about={book.description}
    onClose={onClose}
  />
);
