import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAccount } from '#/core/account';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { useWide } from '#/core/layout';
import { Picture } from '#/core/Picture';
import { GOLD, size, themed, useTheme } from '#/core/theme';
import { BookReader } from '#/teaching/book/BookReader';
import type { BuiltinBook } from '#/teaching/book/book';
import { BUILTIN_BOOKS } from '#/teaching/book/books';
import { FeaturedBook } from '#/teaching/book/FeaturedBook';
import { coverOf, type TeachingRow } from '#/teaching/data';
import { AddTeaching } from '#/teaching/library/AddTeaching';
import { Header } from '#/teaching/library/Header';
import { Reader } from '#/teaching/library/Reader';
import { RemoveBtn } from '#/teaching/library/RemoveBtn';
import { bySpeaker, found, LibraryState, useGradually, useTeachings } from '#/teaching/library/useTeachings';

/** The book that ships with the app, then those of the church, and at the foot the way to the sermon notes. */
export function BookLibrary({ q, onNotes }: { q: string; onNotes(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { width, rail, content } = useWide();
  const [account] = useAccount();
  const leads = account?.profile.is_admin === true;
  const list = useTeachings('book');
  const [open, setOpen] = useState<TeachingRow | null>(null);
  const [reading, setReading] = useState<BuiltinBook | null>(null);
  const rows = found(list.data ?? [], q, bySpeaker);
  const builtin = found([...BUILTIN_BOOKS], q, ({ title, speaker }) => [title, speaker]);
  const tile = rail ? Math.min(220, (content - 56 - 42) / 4) : (width - 50) / 2;
  const drawn = useGradually(rows);
  return (
    <View style={styles.library}>
      <Header
        icon="library"
        title="Books"
        text="Read books and study guides in the app, or download them to your phone."
      />
      {builtin.map((book) => (
        <FeaturedBook key={book.id} book={book} onOpen={() => setReading(book)} />
      ))}
      <LibraryState
        {...list}
        shown={rows.length + (list.data ? builtin.length : 0)}
        none="No books yet. They will appear here when the church adds them."
      />
      <View style={styles.shelf}>
        {drawn.map((book) => (
          <Book key={book.id} book={book} width={tile} leads={leads} onPress={() => setOpen(book)} />
        ))}
      </View>
      {leads && <AddTeaching kind="book" title="Add a book" />}
      <Press onPress={onNotes} style={styles.notes}>
        <Icon name="document-text" size={20} color={colors.accent} />
        <Text style={styles.notesText}>Sermon notes</Text>
        <Icon name="chevron-forward" size={18} color={colors.mute} />
      </Press>
      {open && <Reader book={open} onClose={() => setOpen(null)} />}
      {reading && <BookReader book={reading} onClose={() => setReading(null)} />}
    </View>
  );
}

interface BookProps {
  book: TeachingRow;
  width: number;
  leads: boolean;
  onPress(): void;
}

function Book({ book, width, leads, onPress }: BookProps) {
  const styles = useStyles();
  const ui = useUi();
  const cover = coverOf(book);
  const box = { width, height: 1.45 * width };
  return (
    <View style={{ width, gap: 6 }}>
      <Press aria-label={`Open ${book.title}`} onPress={onPress} style={{ gap: 6 }}>
        {cover ? (
          <Picture source={{ uri: cover }} style={[styles.cover, box]} />
        ) : (
          <LinearGradient
            colors={['#4A0F50', '#B5476B', GOLD]}
            start={[0, 0]}
            end={[1, 1]}
            style={[styles.cover, styles.made, box]}
          >
            <Icon name="book" size={26} color="#FFFFFF" />
            <Text numberOfLines={4} style={styles.madeTitle}>
              {book.title}
            </Text>
            <Text numberOfLines={1} style={styles.madeBy}>
              {book.speaker || 'Halvo Orvane'}
            </Text>
          </LinearGradient>
        )}
        <Text numberOfLines={2} style={ui.strong}>
          {book.title}
        </Text>
        {book.speaker ? (
          <Text numberOfLines={1} style={ui.mute}>
            {book.speaker}
          </Text>
        ) : null}
      </Press>
      {leads && <RemoveBtn item={book} />}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  library: { gap: 14 },
  shelf: { flexDirection: 'row', flexWrap: 'wrap', gap: 14 },
  cover: { borderRadius: 12, overflow: 'hidden' },
  made: { justifyContent: 'space-between', padding: 14 },
  madeTitle: { color: '#FFFFFF', fontSize: size.title, lineHeight: 23, fontWeight: '800' },
  madeBy: { color: '#FFFFFF', fontSize: size.small, lineHeight: 17, fontWeight: '700' },
  notes: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 54,
    paddingHorizontal: 16,
    borderRadius: 18,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  notesText: { flex: 1, color: colors.ink, fontSize: size.body, fontWeight: '700' },
}));
