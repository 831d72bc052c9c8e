import { useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { useAccount } from '#/core/account';
import { Icon } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { keyboard, useWide } from '#/core/layout';
import { type ScreenProps, useArrival, useBackLayer } from '#/core/navigation';
import type { Places } from '#/core/places';
import { themed, useTheme } from '#/core/theme';
import { Choosing } from '#/notes/Choosing';
import { Editor } from '#/notes/Editor';
import { ListHead } from '#/notes/ListHead';
import { type Choice, columnsFor, quoted, topTags, visibleNotes, withVerse } from '#/notes/list';
import { NewNoteSheet } from '#/notes/NewNoteSheet';
import { NoteCard } from '#/notes/NoteCard';
import { FOLDERS, type Note } from '#/notes/note';
import { notebook } from '#/notes/notebook';
import { newNote, type Template } from '#/notes/templates';
import { checkDevice } from '#/platform/device';

const START: Choice = { view: 'all', tag: null, search: '', sort: 'edited' };

let asking: Promise<boolean> | null = null;
/**
 * Whether the member may see a locked note; a phone without a lock has nothing to ask. A second tap waits for the
 * first one's answer: the phone refuses to ask twice at a time.
 */
function unlock(): Promise<boolean> {
  asking ??= checkDevice('Unlock note')
    .then((passed) => passed !== false)
    .finally(() => {
      asking = null;
    });
  return asking;
}

/** The member's notebook: its notes, or the open one in their place. */
export function NotesScreen({ goTo, goBack, target }: ScreenProps<'notes'>) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  useEffect(notebook.open, []);
  const { list: notes, failed } = notebook.notes.use();
  /** A note that isn't in the notebook yet, and whose it is: their sign-in may end while it is open. */
  const [fresh, setFresh] = useState<{ note: Note; of?: string | null } | null>(null);
  /** The locked note that the member was let into, until it closes. */
  const [unlocked, setUnlocked] = useState<string | null>(null);

  const openId = target?.openId;
  const stored = openId ? notes?.find((note) => note.id === openId) : undefined;
  const begun = fresh?.of === notebook.owner() ? fresh?.note : undefined;
  const open = stored ?? (begun?.id === openId ? begun : undefined);
  /** The note that shows: a lock that it gets meanwhile, here or on another phone, takes it from nobody's hands. */
  const inside = useRef<string | null>(null);
  const isLet = open && (!open.locked || unlocked === open.id || inside.current === open.id);
  // A verse has to be in the note before it opens.
  const isOpen = open !== undefined && isLet && !target?.verse;
  inside.current = isOpen ? open.id : null;
  const close = () => {
    setUnlocked(null);
    goTo('notes', null);
  };

  const start = (note: Note) => {
    setFresh({ note, of: notebook.owner() });
    goTo('notes', { openId: note.id });
  };

  async function arrive({ openId: id, verse, title }: Places['notes']) {
    if (!id) {
      if (verse)
        start({
          ...newNote(undefined, 'study'),
          title: title || 'Bible study',
          body: `${quoted(verse)}\n\n`,
        });
      return;
    }
    const note = notes?.find((each) => each.id === id);
    if (!note) return;
    if (note.locked && unlocked !== id) {
      if (!(await unlock())) {
        close();
        return;
      }
      setUnlocked(id);
    }
    // The phone's question took its time: another copy may have come in meanwhile.
    const now = notebook.notes.get().list?.find((each) => each.id === id);
    if (!verse || !now) return;
    notebook.save({ ...now, body: withVerse(now.body, verse) });
    goTo('notes', { openId: id, added: true });
  }
  useArrival(target, arrive, notes !== null);

  if (notes === null) {
    return (
      <View style={styles.wait}>
        {failed ? (
          <>
            <Text style={ui.emptyTitle}>Your notebook can’t be read right now</Text>
            <Text style={ui.emptyText}>Nothing is lost. Try again in a moment.</Text>
            <Button title="Try again" onPress={notebook.open} style={styles.again} />
          </>
        ) : (
          <ActivityIndicator color={colors.primary} accessibilityLabel="Loading" />
        )}
      </View>
    );
  }
  return (
    <View style={styles.screen}>
      <NoteList notes={notes} onOpen={(id) => goTo('notes', { openId: id })} onNew={start} active={!isOpen} />
      {isOpen && (
        <Editor
          key={open.id}
          initial={open}
          isNew={stored === undefined}
          atEnd={target?.added === true}
          unlock={unlock}
          onClose={close}
          onLeave={goBack}
        />
      )}
    </View>
  );
}

interface ListProps {
  notes: readonly Note[];
  onOpen(id: string): void;
  onNew(note: Note): void;
  /** Behind an open note only what was chosen and searched for stays. */
  active: boolean;
}

function NoteList({ notes, onOpen, onNew, active }: ListProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { width } = useWide();
  const typing = keyboard.use(({ up }) => up);
  const [account] = useAccount();
  const sync = notebook.state.use();
  const [choice, setChoice] = useState(START);
  const [grid, setGrid] = useState(true);
  const [chosenIds, setChosen] = useState<readonly string[]>([]);
  const [adding, setAdding] = useState(false);

  // The field keeps up with typing, whatever the list costs.
  const shownChoice = useDeferredValue(choice);
  const visible = useMemo(() => visibleNotes(notes, shownChoice), [notes, shownChoice]);
  const tags = useMemo(() => topTags(notes), [notes]);
  const chosen = useMemo(() => notes.filter((note) => chosenIds.includes(note.id)), [notes, chosenIds]);
  const selecting = chosen.length > 0;
  useBackLayer(selecting && active, () => setChosen([]));

  const columns = columnsFor(width, grid);
  const toggle = (note: Note) =>
    setChosen((all) => (all.includes(note.id) ? all.filter((id) => id !== note.id) : [...all, note.id]));
  const press = (note: Note) => (selecting ? toggle(note) : onOpen(note.id));
  // The cards keep their functions, so that only those are drawn again that changed.
  const newest = useRef({ press, toggle });
  newest.current = { press, toggle };
  const [tap] = useState(() => ({
    short: (note: Note) => newest.current.press(note),
    long: (note: Note) => newest.current.toggle(note),
  }));
  const add = (template: Template) => {
    setAdding(false);
    const isFolder = FOLDERS.some((folder) => folder.key === choice.view);
    onNew(newNote(template, template.key === 'blank' && isFolder ? choice.view : undefined));
  };

  const inTrash = choice.view === 'trash';
  const searching = choice.search !== '' || choice.tag !== null;
  const empty = inTrash
    ? { icon: 'trash-outline' as const, title: 'Trash is empty', text: '' }
    : searching
      ? { icon: 'pencil' as const, title: 'No notes found', text: 'Try another word or tag.' }
      : {
          icon: 'pencil' as const,
          title: 'Your notebook is ready',
          text: 'Write sermon notes, keep a prayer journal, study the Bible, or make a checklist. Tap +\u00a0New to begin.',
        };

  if (!active) return null;
  return (
    <View style={styles.screen}>
      <FlatList
        key={columns}
        data={visible}
        numColumns={columns}
        keyExtractor={(note) => note.id}
        initialNumToRender={8}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.list}
        columnWrapperStyle={columns > 1 ? styles.row : undefined}
        ListHeaderComponent={
          <ListHead
            notes={notes}
            tags={tags}
            choice={choice}
            grid={grid}
            sync={sync}
            signedIn={account !== null}
            hasTrash={inTrash && visible.length > 0}
            choosing={selecting}
            onChoice={(change) => setChoice((now) => ({ ...now, ...change }))}
            onGrid={setGrid}
          />
        }
        ListEmptyComponent={
          <View style={styles.empty}>
            <Icon name={empty.icon} size={54} color={colors.mute} />
            <Text style={ui.emptyTitle}>{empty.title}</Text>
            {empty.text ? <Text style={ui.emptyText}>{empty.text}</Text> : null}
          </View>
        }
        renderItem={({ item }) => (
          <View style={[styles.cell, { width: `${100 / columns}%` }, columns === 1 && styles.single]}>
            <NoteCard
              note={item}
              grid={grid}
              selecting={selecting}
              selected={chosenIds.includes(item.id)}
              onPress={tap.short}
              onLongPress={tap.long}
            />
          </View>
        )}
      />
      {!selecting && !inTrash && !typing && (
        <Press aria-label="New note" onPress={() => setAdding(true)} style={styles.add} held={styles.held}>
          <Icon name="add" size={24} color="#2A0630" />
          <Text style={styles.addText}>New</Text>
        </Press>
      )}
      {selecting && <Choosing chosen={chosen} visible={visible} view={choice.view} onChoose={setChosen} />}
      {adding && <NewNoteSheet onPick={add} onClose={() => setAdding(false)} />}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.bg },
  wait: {
    flex: 1,
    alignItems: 'center',
    gap: 8,
    paddingTop: 40,
    paddingHorizontal: 28,
    backgroundColor: colors.bg,
  },
  again: { alignSelf: 'center', marginTop: 8 },
  list: { width: '100%', maxWidth: 1200, alignSelf: 'center', paddingHorizontal: 16, paddingBottom: 120 },
  // Padding parts the cards, so that a last row with fewer of them keeps their width.
  row: { marginHorizontal: -5 },
  cell: { paddingBottom: 10, paddingHorizontal: 5 },
  single: { paddingHorizontal: 0 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 44, paddingHorizontal: 24 },
  add: {
    position: 'absolute',
    right: 18,
    bottom: 18,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 56,
    paddingLeft: 17,
    paddingRight: 22,
    borderRadius: 28,
    backgroundColor: colors.gold,
    boxShadow: '0px 8px 20px rgba(120,70,0,0.35)',
  },
  held: { transform: [{ scale: 0.96 }] },
  addText: { color: '#2A0630', fontSize: 17, fontWeight: '900' },
}));
