import { live, useMarks } from '#/bible/marks';
import { markKey } from '#/bible/markTypes';
import { ActionBar } from '#/bible/reader/ActionBar';
import { PaintRow } from '#/bible/reader/PaintRow';
import { useReader, useReaderState } from '#/bible/reader/reader';
import type { WordChoice } from '#/bible/reader/state';

/** What can be done with the chosen words of one verse. */
export function WordBar({ words }: { words: WordChoice }) {
  const reader = useReader();
  const key = useReaderState(({ book, chapter }) => markKey(book, chapter, words.n));
  const mark = live(useMarks()[key]);
  return (
    <ActionBar
      title={`“${reader.wordsText()}”`}
      icon="color-wand"
      closeLabel="Cancel"
      onClose={() => reader.put({ words: null })}
      actions={[
        {
          label: mark?.title ? 'Tag ✓' : 'Tag',
          icon: 'pricetag-outline',
          run: () => reader.startEdit('title', words.n),
        },
        {
          label: mark?.note ? 'Note ✓' : 'Note',
          icon: 'chatbubble-outline',
          run: () => reader.startEdit('note', words.n),
        },
        { label: 'Copy', icon: 'copy-outline', run: reader.copyWords },
        { label: 'Share', icon: 'share-social-outline', run: reader.shareWords },
        {
          label: 'Whole verse',
          icon: 'reorder-four-outline',
          run: () => reader.put({ words: null, selection: [words.n] }),
        },
      ]}
    >
      <PaintRow
        removeLabel="Remove colour from these words"
        onPaint={reader.paintWords}
        onWheel={() => reader.put({ wheel: 'words' })}
      />
    </ActionBar>
  );
}
