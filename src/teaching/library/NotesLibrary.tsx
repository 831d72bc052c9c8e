import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAccount } from '#/core/account';
import { dotted } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { themed, useTheme } from '#/core/theme';
import { coverOf, fileOf, type TeachingRow } from '#/teaching/data';
import { AddTeaching } from '#/teaching/library/AddTeaching';
import { Header } from '#/teaching/library/Header';
import { Reader } from '#/teaching/library/Reader';
import { RemoveBtn } from '#/teaching/library/RemoveBtn';
import { found, LibraryState, useGradually, useTeachings } from '#/teaching/library/useTeachings';

/** The notes of the services. */
export function NotesLibrary({ q }: { q: string }) {
  const styles = useStyles();
  const [account] = useAccount();
  const leads = account?.profile.is_admin === true;
  const list = useTeachings('notes');
  const [open, setOpen] = useState<TeachingRow | null>(null);
  const rows = found(list.data ?? [], q, ({ title, speaker, description }) => [title, speaker, description]);
  const drawn = useGradually(rows);
  return (
    <View style={styles.library}>
      <Header
        icon="document-text"
        title="Sermon Notes"
        text="The notes from every service. Read them in the app or download them to your phone."
      />
      <LibraryState
        {...list}
        shown={rows.length}
        none="No sermon notes yet. They will appear here when the church adds them."
      />
      {drawn.map((notes) => (
        <Notes key={notes.id} notes={notes} leads={leads} onPress={() => setOpen(notes)} />
      ))}
      {leads && <AddTeaching kind="notes" title="Add sermon notes" />}
      {open && <Reader book={open} onClose={() => setOpen(null)} />}
    </View>
  );
}

const dayOf = (time: string) =>
  new Date(time).toLocaleDateString('en-GB', {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    year: 'numeric',
  });

function Notes({ notes, leads, onPress }: { notes: TeachingRow; leads: boolean; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const picture = coverOf(notes) ?? (/\.(jpe?g|png|webp)$/i.test(notes.file_path) ? fileOf(notes) : null);
  return (
    <View style={[ui.card, styles.card]}>
      <Press aria-label={`Open ${notes.title}`} onPress={onPress} style={styles.main}>
        {picture ? (
          <Picture source={{ uri: picture }} style={styles.thumb} />
        ) : (
          <LinearGradient colors={['#4A0F50', '#B5476B']} style={[styles.thumb, styles.made]}>
            <Icon name="document-text" size={24} color="#FFFFFF" />
          </LinearGradient>
        )}
        <View style={styles.words}>
          <Text numberOfLines={2} style={ui.strong}>
            {notes.title}
          </Text>
          <Text numberOfLines={2} style={ui.mute}>
            {dotted(notes.speaker, dayOf(notes.created_at))}
          </Text>
          {notes.description ? (
            <Text numberOfLines={2} style={ui.mute}>
              {notes.description}
            </Text>
          ) : null}
        </View>
        <Icon name="chevron-forward" size={18} color={colors.mute} />
      </Press>
      {leads && <RemoveBtn item={notes} />}
    </View>
  );
}

const useStyles = themed(() => ({
  library: { gap: 14 },
  card: { padding: 12 },
  main: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  thumb: { width: 58, height: 72, borderRadius: 10, overflow: 'hidden' },
  made: { alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0, gap: 2 },
}));
