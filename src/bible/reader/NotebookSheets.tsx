import { useEffect, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { recentNotes } from '#/bible/citing';
import { accentOf, SERIF } from '#/bible/constants';
import { chapterNoteList } from '#/bible/reader/noteLists';
import { ReaderSheet } from '#/bible/reader/ReaderSheet';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { chapterName } from '#/bible/reader/references';
import type { NoteOffer } from '#/bible/reader/state';
import { Kicker } from '#/bible/widgets/Kicker';
import type { CitingNote } from '#/core/citing';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';

interface RowProps {
  icon: IconName;
  title: string;
  text?: string;
  end?: IconName;
  onPress(): void;
}

const Row = ({ icon, title, text, end = 'chevron-forward', onPress }: RowProps) => {
  const styles = useStyles();
  const ui = useUi();
  const { colors, dark } = useTheme();
  return (
    <Press onPress={onPress} style={styles.row} held={ui.pressed}>
      <Icon name={icon} size={20} color={accentOf(dark)} />
      <View style={styles.names}>
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {text ? <Text style={ui.mute}>{text}</Text> : null}
      </View>
      <Icon name={end} size={17} color={colors.mute} />
    </Press>
  );
};

/** Asks where in the notebook the offered verses go. */
export function OfferSheet() {
  const { put } = useReader();
  const offer = useReaderState((now) => now.offer);
  return (
    <ReaderSheet visible={offer !== null} tall onClose={() => put({ offer: null })}>
      {offer && <Offer offer={offer} />}
    </ReaderSheet>
  );
}

function Offer({ offer: { verse, title } }: { offer: NoteOffer }) {
  const styles = useStyles();
  const { dark } = useTheme();
  const { openNotebook } = useReader();
  const [recent, setRecent] = useState<CitingNote[]>([]);
  useEffect(() => {
    recentNotes(10).then(setRecent, () => {});
  }, []);
  return (
    <ScrollView style={styles.scroll} contentContainerStyle={styles.list} keyboardShouldPersistTaps="handled">
      <Kicker acc={accentOf(dark)} text="ADD TO NOTEBOOK" />
      <Text numberOfLines={2} style={styles.verse}>
        {verse}
      </Text>
      <Row icon="add-circle" title="New study note" onPress={() => openNotebook({ verse, title })} />
      {recent.length > 0 && <Kicker acc={accentOf(dark)} text="OR ADD IT TO A NOTE" />}
      {recent.map((note) => (
        <Row
          key={note.id}
          icon={note.locked ? 'lock-closed-outline' : 'document-text-outline'}
          title={note.title || 'Untitled note'}
          end="add"
          onPress={() => openNotebook({ openId: note.id, verse })}
        />
      ))}
    </ScrollView>
  );
}

/** The notes that cite the open chapter. */
export function ChapterNotesSheet() {
  const styles = useStyles();
  const ui = useUi();
  const { dark } = useTheme();
  const { openNotebook, offerChapter, setPanel } = useReader();
  const open = useReaderState((now) => now.panel === 'notes');
  const name = useReaderState(({ book, chapter }) => chapterName(book, chapter));
  const notes = useReaderState((now) => now.notes);
  const list = chapterNoteList(notes);
  return (
    <ReaderSheet visible={open} tall onClose={() => setPanel(null)}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.list}>
        <Kicker acc={accentOf(dark)} text={`NOTES ON ${name.toUpperCase()}`} />
        {list.map((note) => (
          <Row
            key={note.id}
            icon="document-text-outline"
            title={note.title}
            text={note.cites}
            onPress={() => openNotebook({ openId: note.id })}
          />
        ))}
        {list.length === 0 && (
          <Text style={[ui.body, styles.none]}>
            No notes on this chapter yet. Tap a verse and choose Note, or start one below.
          </Text>
        )}
        <Row icon="create-outline" title="Write a note on this chapter" onPress={offerChapter} />
        <Press role="link" onPress={() => openNotebook()} style={styles.linkPlace}>
          <Text style={ui.link}>Open the Notebook</Text>
        </Press>
      </ScrollView>
    </ReaderSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  scroll: { flexShrink: 1 },
  list: { gap: 10, paddingVertical: 4 },
  verse: { color: colors.ink, fontFamily: SERIF, fontSize: 16, lineHeight: 25, marginBottom: 4 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 13,
    minHeight: 56,
    paddingHorizontal: 15,
    paddingVertical: 9,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.raised,
  },
  names: { flex: 1, minWidth: 0 },
  title: { color: colors.ink, fontSize: 15, lineHeight: 21, fontWeight: '700' },
  none: { color: colors.mute, paddingVertical: 8 },
  linkPlace: { alignSelf: 'center', justifyContent: 'center', minHeight: 44, paddingHorizontal: 12 },
}));
