import { Text } from 'react-native';
import { live, useMarks } from '#/bible/marks';
import { markKey } from '#/bible/markTypes';
import { type Action, ActionBar } from '#/bible/reader/ActionBar';
import { notesOf } from '#/bible/reader/noteLists';
import { PaintRow } from '#/bible/reader/PaintRow';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { verseName } from '#/bible/reader/references';
import { FIRST_NEW } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';

const FLAME = '#FF8A3C';
const ticked = (label: string, on: unknown) => (on ? `${label} ✓` : label);

/** What can be done with the selected verses. */
export function VerseBar() {
  const reader = useReader();
  const selection = useReaderState((now) => now.selection);
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  const mode = useReaderState((now) => now.mode);
  const marks = useMarks();
  const markOf = (verse: number) => live(marks[markKey(book, chapter, verse)]);
  const first = markOf(Math.min(...selection));
  const actions: Action[] = [
    {
      label: ticked(
        'On fire',
        selection.every((verse) => markOf(verse)?.fire),
      ),
      icon: 'flame',
      color: FLAME,
      run: reader.setFire,
    },
    { label: ticked('Tag', first?.title), icon: 'pricetag-outline', run: () => reader.startEdit('title') },
    { label: ticked('Note', first?.note), icon: 'chatbubble-outline', run: () => reader.startEdit('note') },
    { label: 'Save', icon: 'bookmark-outline', run: reader.bookmark },
    { label: 'Copy', icon: 'copy-outline', run: reader.copy },
    { label: 'Share', icon: 'share-social-outline', run: reader.share },
    { label: 'Notebook', icon: 'journal-outline', run: reader.toNotebook },
  ];
  if (mode === 'text') {
    actions.push({
      label: book < FIRST_NEW ? 'Hebrew' : 'Greek',
      icon: 'language-outline',
      run: reader.toOriginal,
    });
  }
  actions.push({ label: 'Veyla', icon: 'sparkles-outline', run: reader.askAI });
  return (
    <ActionBar
      title={verseName(book, chapter, ...selection)}
      closeLabel="Clear selection"
      onClose={() => reader.put({ selection: [] })}
      actions={actions}
    >
      <PaintRow
        current={first?.color}
        removeLabel="Remove colour"
        onPaint={reader.paint}
        onWheel={() => reader.put({ wheel: 'verses' })}
      />
      <InNotebook />
    </ActionBar>
  );
}

function InNotebook() {
  const styles = useStyles();
  const { openNotebook } = useReader();
  const selection = useReaderState((now) => now.selection);
  const notes = useReaderState((now) => now.notes);
  const [first, ...others] = notesOf(notes, selection);
  if (!first) return null;
  return (
    <Press onPress={() => openNotebook({ openId: first.id })} style={styles.notebook}>
      <Icon name="document-text-outline" size={16} color={GOLD} />
      <Text numberOfLines={1} style={styles.text}>
        {`In your notebook: ${first.title}`}
      </Text>
      {others.length > 0 && <Text style={styles.more}>{`+${others.length}`}</Text>}
      <Icon name="chevron-forward" size={15} color="#FFFFFF" />
    </Press>
  );
}

const useStyles = themed(() => ({
  notebook: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 38,
    paddingHorizontal: 12,
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.13)',
  },
  text: { flex: 1, color: '#FFFFFF', fontSize: 13, lineHeight: 18, fontWeight: '600' },
  more: { color: '#FFFFFF', fontSize: 13, lineHeight: 18, fontWeight: '800' },
}));
