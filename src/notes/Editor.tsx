import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { useBackLayer, useGoTo } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { arranged } from '#/notes/arranging';
import { addPictures, copyFiles, dropFile, pictureError } from '#/notes/attachments';
import { BackgroundSheet } from '#/notes/BackgroundSheet';
import { backgroundFile, type Tone } from '#/notes/backgrounds';
import { FORMAT_VERSION } from '#/notes/blocks';
import { ColourSwatches } from '#/notes/ColourSwatches';
import { createDraft } from '#/notes/draft';
import { EditorBar, type EditorSheet } from '#/notes/EditorBar';
import { EditorHead } from '#/notes/EditorHead';
import { FolderRows } from '#/notes/FolderRows';
import { Recorder } from '#/notes/Memos';
import { MoreSheet } from '#/notes/MoreSheet';
import { NotePage, type NotePageHandle } from '#/notes/NotePage';
import { type Attachment, type Note, plainText, tintOf, titleOf } from '#/notes/note';
import { notebook } from '#/notes/notebook';
import type { PageMessage } from '#/notes/page/protocol';
import { optionsFor, type Reference, referencesOf } from '#/notes/pageOptions';
import { newNote } from '#/notes/templates';
import { VerseSheet } from '#/notes/VerseSheet';
import { onBackground, onForeground } from '#/platform/appState';
import { openBrowser } from '#/platform/links';
import { shareText } from '#/platform/share';

/** The page answers `flush` at once; only one that the phone has ended for want of memory never does. */
const PATIENCE = 2000;
/** Time in which the page gets ready for the caret, or a sheet gets out of its way. */
const SETTLE = 250;
const TOAST = 2200;

interface Props {
  initial: Note;
  /** Never stored so far: it opens ready for writing. */
  isNew: boolean;
  /** Asks for the phone's own lock. */
  unlock(): Promise<boolean>;
  onClose(): void;
}

/** One open note. */
export function Editor({ initial, isNew, unlock, onClose }: Props) {
  const styles = useStyles();
  const look = useTheme();
  const { dark } = look;
  const goTo = useGoTo();
  const [draft] = useState(() => {
    const owner = notebook.owner();
    return createDraft(initial, isNew, (changed, over) => notebook.save(changed, { over, of: owner }));
  });
  const note = draft.note.use();
  const canUndo = draft.steps.use().length > 0;
  const page = useRef<NotePageHandle>(null);
  const [editing, setEditing] = useState(
    isNew || (!initial.title && !initial.body && initial.trashedAt === null),
  );
  /** The mode of this moment, for work that ends later. */
  const isEditing = useRef(editing);
  const [sheet, setSheet] = useState<EditorSheet | null>(null);
  const [recording, setRecording] = useState(false);
  const [arranging, setArranging] = useState(false);
  /** Grows when the text was changed outside of the page. */
  const [version, setVersion] = useState(0);
  const refs = useRef<Reference[]>([]);
  const [notice, say] = useToast(TOAST);
  const here = useRef(true);
  useEffect(
    () => () => {
      here.current = false;
      draft.keep();
    },
    [],
  );
  /** The page has opened, so it may hold words that it hasn't told yet. */
  const ready = useRef(false);
  const waiting = useRef<(() => void)[]>([]);
  useEffect(
    () =>
      onBackground(() => {
        page.current?.call('flush');
        draft.keep();
      }),
    [],
  );
  useEffect(() => onForeground(draft.rest), []);
  useEffect(() => {
    // Whoever is writing goes on undisturbed; their words are stored beside the other phone's.
    if (!draft.isNews(initial) || (editing && draft.touched())) return;
    afterWriting(() => {
      const stored = notebook.notes.get().list?.find((each) => each.id === initial.id);
      if (stored && draft.meet(stored)) setVersion((now) => now + 1);
    });
  }, [initial, editing]);

  const picture = useBackground(note);
  const tone: Tone | null = picture ? (note.bg?.tone === 'dark' ? 'dark' : 'light') : null;
  useEffect(() => page.current?.call('setBackground', '', tone), [tone]);

  const isTrash = note.trashedAt !== null;
  const tint = tintOf(note.color, dark);

  const mode = (on: boolean) => {
    setEditing(on);
    isEditing.current = on;
    if (!on) refs.current = referencesOf(draft.note.get().body);
    page.current?.call('setEditable', on);
    if (!on)
      page.current?.call(
        'setRefs',
        refs.current.map((each) => each.text),
      );
  };
  const goOn = () => {
    for (const then of waiting.current.splice(0)) then();
  };
  /** Lets the page say first what it hasn't said yet. */
  const afterWriting = (then: () => void) => {
    if (!editing || !ready.current) {
      then();
      return;
    }
    waiting.current.push(then);
    page.current?.call('flush');
    setTimeout(() => waiting.current.includes(then) && goOn(), PATIENCE);
  };
  const close = () => {
    draft.keep();
    onClose();
  };
  useBackLayer(true, () => afterWriting(close));
  const edit = () => {
    if (!isTrash) mode(true);
  };

  /** How the page was made: what it is told before it has opened gets lost. */
  const begun = useRef(editing);
  const options = () => {
    const now = draft.note.get();
    begun.current = editing;
    ready.current = false;
    refs.current = referencesOf(now.body);
    return optionsFor(now, look, editing, refs.current);
  };

  async function takePictures(camera: boolean) {
    try {
      const photos = await addPictures(camera);
      if (photos.length > 0) draft.update({ attachments: [...draft.note.get().attachments, ...photos] });
    } catch (error) {
      say(pictureError(error, camera));
    }
  }
  const removeFile = (gone: Attachment) => {
    draft.update({ attachments: draft.note.get().attachments.filter((each) => each !== gone) });
    void dropFile(gone.uri);
  };

  function hear(message: PageMessage) {
    if (message.type === 'change') {
      if (!message.same) draft.update({ body: message.md, fmt: FORMAT_VERSION });
      if (!message.flush) return;
      draft.keep();
      goOn();
    } else if (message.type === 'page') {
      const { paper, font, size } = message;
      draft.update({ paper, font, size });
    } else if (message.type === 'tool') {
      const { k } = message;
      if (k === 'verse' || k === 'bg') setSheet(k);
      else if (k === 'mic') setRecording(true);
      else void takePictures(k === 'cam');
    } else if (message.type === 'ref') {
      const found = refs.current[message.i];
      if (found) afterWriting(() => goTo('bible', { ...found.ref }));
    } else if (message.type === 'link') void openBrowser(message.url);
    else if (message.type === 'ready') {
      ready.current = true;
      if (begun.current !== editing) mode(editing);
      if (tone) page.current?.call('setBackground', '', tone);
      if (editing && !draft.note.get().body) setTimeout(() => page.current?.call('focus'), SETTLE);
    }
  }

  function insert(quote: string) {
    setSheet(null);
    if (editing) {
      setTimeout(() => page.current?.call('insertMd', quote.trimEnd()), SETTLE);
      return;
    }
    const { body } = draft.note.get();
    draft.replace(`${body}${body && !body.endsWith('\n') ? '\n' : ''}${quote}`);
    setVersion((now) => now + 1);
  }

  const arrange = () =>
    afterWriting(async () => {
      if (editing) mode(false);
      if (arranging) return;
      const { body } = draft.note.get();
      if (!body.trim()) {
        say('Write something first.');
        return;
      }
      setArranging(true);
      const neat = await arranged(body);
      if (!here.current) return;
      setArranging(false);
      if (neat === null) say('This note already looks neat.');
      // Words that were written meanwhile are worth more than the new layout, and the page may not have told them yet.
      else if (isEditing.current || draft.note.get().body !== body)
        say('You went on writing, so your note stays as it is.');
      else {
        draft.replace(neat);
        setVersion((now) => now + 1);
        say('Arranged ✨ Tap Undo in the menu to go back');
      }
    });
  const undo = () =>
    afterWriting(() => {
      if (!draft.undo()) return;
      setVersion((now) => now + 1);
      say('Undone');
    });

  async function copy() {
    const now = draft.note.get();
    const { id, createdAt } = newNote();
    const attachments = await copyFiles(now.attachments);
    const title = `${titleOf(now)} (copy)`;
    notebook.save({ ...now, id, title, createdAt, pinned: false, attachments });
    say('Copy made');
  }
  async function lock() {
    if (!(await unlock())) return;
    const locked = !draft.note.get().locked;
    draft.update({ locked });
    say(locked ? 'Note locked' : 'Lock removed');
  }

  return (
    <View style={[styles.screen, tint && !picture && { backgroundColor: tint }]}>
      {picture && (
        <View style={styles.behind}>
          <Picture source={{ uri: picture }} style={styles.fill} />
          <View style={[styles.behind, { backgroundColor: VEILS[tone ?? 'light'] }]} />
        </View>
      )}
      <EditorBar
        note={note}
        editing={editing}
        overPicture={picture !== null}
        onBack={() => afterWriting(close)}
        onSheet={setSheet}
        onPin={() => draft.update({ pinned: !note.pinned })}
        onMode={() => (editing ? afterWriting(() => mode(false)) : mode(true))}
      />
      {isTrash && (
        <View style={styles.trash}>
          <Text style={styles.trashText}>
            This note is in the trash. It is deleted for good 30 days after it was moved there.
          </Text>
          <Button
            title="Restore"
            outline
            onPress={() => {
              draft.update({ trashedAt: null });
              say('Note restored');
            }}
          />
        </View>
      )}
      <EditorHead
        note={note}
        editing={editing}
        tone={tone}
        onChange={draft.update}
        onEdit={edit}
        onRemove={removeFile}
      />
      <View style={styles.body}>
        {!editing && !note.body ? (
          <Press role={isTrash ? 'none' : 'button'} onPress={edit} style={styles.start}>
            <Text style={[styles.startText, tone === 'dark' && { color: '#FFFFFF' }]}>
              Tap Edit to start writing.
            </Text>
          </Press>
        ) : (
          <NotePage
            ref={page}
            version={`${version} ${look.theme} ${tint}`}
            options={options}
            onMessage={hear}
          />
        )}
        {arranging && (
          <View style={styles.arranging} role="status" aria-live="polite">
            <Icon name="sparkles" size={17} color="#F9B233" />
            <Text style={styles.arrangingText}>Veyla is arranging your note…</Text>
            <ActivityIndicator size="small" color="#F9B233" />
          </View>
        )}
      </View>
      {recording && (
        <Recorder
          onCancel={() => setRecording(false)}
          onDone={(memo) => {
            setRecording(false);
            draft.update({ attachments: [...draft.note.get().attachments, memo] });
            say('Voice memo saved');
          }}
        />
      )}
      <Toast text={notice} bottom={70} />

      {sheet === 'color' && (
        <BottomSheet title="Colour" onClose={() => setSheet(null)}>
          <ColourSwatches
            value={note.color}
            onPick={(color) => {
              // The page is made anew in the new colour, from what it has said by then.
              afterWriting(() => draft.update({ color }));
              setSheet(null);
            }}
          />
        </BottomSheet>
      )}
      {sheet === 'folder' && (
        <BottomSheet title="Move to folder" onClose={() => setSheet(null)}>
          <FolderRows
            value={note.folder}
            onPick={(folder) => {
              draft.update({ folder });
              setSheet(null);
            }}
          />
        </BottomSheet>
      )}
      {sheet === 'bg' && (
        <BackgroundSheet
          current={note.bg?.id}
          onClose={() => setSheet(null)}
          onPick={(background) => {
            setSheet(null);
            draft.update({ bg: background && { id: background.id, tone: background.tone } });
          }}
        />
      )}
      {sheet === 'verse' && <VerseSheet onInsert={insert} onClose={() => setSheet(null)} />}
      {sheet === 'more' && (
        <MoreSheet
          note={note}
          canUndo={canUndo}
          onClose={() => setSheet(null)}
          onArrange={arrange}
          onUndo={undo}
          onShare={() => afterWriting(() => void shareText(plainText(draft.note.get()), note.title))}
          onCopy={() => afterWriting(copy)}
          onLock={lock}
          onArchive={() => {
            draft.update({ archived: !note.archived });
            say(note.archived ? 'Moved back to notes' : 'Archived');
          }}
          onTrash={() =>
            afterWriting(() => {
              draft.update({ trashedAt: Date.now(), pinned: false });
              close();
            })
          }
          onDelete={() => {
            draft.forget();
            notebook.removeForever([note.id]);
            onClose();
          }}
        />
      )}
    </View>
  );
}

const VEILS = { dark: 'rgba(12,4,18,0.32)', light: 'rgba(255,255,255,0.38)' };

/** The picture behind a note once it is on this phone; null before, and without one. */
function useBackground({ bg }: Note): string | null {
  const id = bg?.id ?? null;
  const [shown, setShown] = useState<{ id: string; file: string } | null>(null);
  useEffect(() => {
    if (!id) return;
    let here = true;
    backgroundFile(id).then(
      (file) => here && file && setShown({ id, file }),
      () => {},
    );
    return () => {
      here = false;
    };
  }, [id]);
  return shown && shown.id === id ? shown.file : null;
}

const useStyles = themed(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.bg },
  behind: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  fill: { width: '100%', height: '100%' },
  body: { flex: 1, minHeight: 0 },
  trash: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14, backgroundColor: colors.soft },
  trashText: { flex: 1, color: colors.ink, fontSize: 13.5, lineHeight: 19 },
  start: {
    flex: 1,
    paddingHorizontal: 18,
    paddingTop: 10,
    maxWidth: 760,
    width: '100%',
    alignSelf: 'center',
  },
  startText: { color: colors.mute, fontSize: 14, lineHeight: 20 },
  arranging: {
    position: 'absolute',
    top: 80,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 18,
    paddingVertical: 12,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.6)',
    backgroundColor: '#2A0730',
    pointerEvents: 'none',
  },
  arrangingText: { color: '#FFFFFF', fontSize: 14.5, fontWeight: '800' },
}));
