import { useEffect, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useFailing, useGone } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { useBackLayer, useClosing } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { BottomSheet } from '#/core/sheets';
import { GOLD, themed, useTheme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { arranged } from '#/notes/arranging';
import { addPictures, copyFiles, dropFile, pictureError } from '#/notes/attachments';
import { BackgroundSheet } from '#/notes/BackgroundSheet';
import { backgroundFile, type Tone } from '#/notes/backgrounds';
import { ColourSwatches } from '#/notes/ColourSwatches';
import { createDraft } from '#/notes/draft';
import { EditorBar, type EditorSheet } from '#/notes/EditorBar';
import { EditorHead } from '#/notes/EditorHead';
import { FolderRows } from '#/notes/FolderRows';
import { Recorder } from '#/notes/Memos';
import { MoreSheet } from '#/notes/MoreSheet';
import { NotePage } from '#/notes/NotePage';
import { type Attachment, type Note, plainText, tintOf, titleOf } from '#/notes/note';
import { notebook } from '#/notes/notebook';
import { newNote } from '#/notes/templates';
import { useNotePage } from '#/notes/useNotePage';
import { VerseSheet } from '#/notes/VerseSheet';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';
import { shareText } from '#/platform/share';

const TOAST = 2200;

interface Props {
  initial: Note;
  /** Never stored so far: it opens ready for writing. */
  isNew: boolean;
  /** A verse was added to it, which the member looks for. */
  atEnd: boolean;
  /** Asks for the phone's own lock. */
  unlock(): Promise<boolean>;
  /** Back to the list. */
  onClose(): void;
  /** The phone's back button leaves the whole notebook. */
  onLeave(): void;
}

/** One open note. */
export function Editor({ initial, isNew, atEnd, unlock, onClose, onLeave }: Props) {
  const styles = useStyles();
  const { dark } = useTheme();
  const [owner] = useState(notebook.owner);
  const [draft] = useState(() =>
    createDraft(initial, isNew, (changed, over) => notebook.save(changed, { over, of: owner })),
  );
  const note = draft.note.use();
  const canUndo = draft.steps.use().length > 0;
  const [sheet, setSheet] = useState<EditorSheet | null>(null);
  const [recording, setRecording] = useState(false);
  const [arranging, setArranging] = useState(false);
  const [adding, setAdding] = useState(false);
  const wait = arranging ? WAITS.arranging : adding && WAITS.adding;
  const [notice, say] = useToast(TOAST);
  const picture = useBackground(note);
  const tone: Tone | null = picture ? (note.bg?.tone === 'dark' ? 'dark' : 'light') : null;
  const isTrash = note.trashedAt !== null;
  const tint = tintOf(note.color, dark);
  const page = useNotePage(draft, {
    writing: isNew || (!initial.title && !initial.body && initial.trashedAt === null),
    atEnd,
    tone,
    onTool(key) {
      if (key === 'verse' || key === 'bg') setSheet(key);
      else if (key === 'mic') setRecording(true);
      else void takePictures(key === 'cam');
    },
  });
  const { editing, afterWriting } = page;
  const gone = useGone();
  const fail = useFailing(say);
  useEffect(() => draft.keep, []);
  useEffect(() => onForeground(draft.rest), []);
  useEffect(() => {
    // Whoever is writing goes on undisturbed; their words are stored beside the other phone's.
    if (!draft.isNews(initial) || (editing && draft.touched())) return;
    afterWriting(() => {
      const stored = notebook.find(initial.id);
      if (stored && draft.meet(stored)) page.redraw();
    });
  }, [initial, editing]);

  const close = () => {
    draft.keep();
    onClose();
  };
  const leave = useClosing(onLeave);
  useBackLayer(true, () => afterWriting(leave));
  const edit = () => {
    if (!isTrash) page.edit(true);
  };

  /** What was picked or recorded may be ready when the note was closed, and changed or removed since. */
  function attach(files: readonly Attachment[]) {
    if (gone.current) draft.reopen(notebook.find(note.id, owner));
    draft.update({ attachments: [...draft.note.get().attachments, ...files] });
    // At once: somebody may be writing in it again.
    draft.keep();
  }
  async function takePictures(camera: boolean) {
    try {
      const photos = await addPictures(camera, () => setAdding(true));
      if (photos.length > 0) attach(photos);
    } catch (error) {
      fail(new Spoken(pictureError(error, camera)));
    }
    setAdding(false);
  }
  const removeFile = (file: Attachment) => {
    draft.update({ attachments: draft.note.get().attachments.filter((each) => each !== file) });
    void dropFile(file.uri);
  };

  const arrange = () =>
    afterWriting(async () => {
      if (editing) page.edit(false);
      if (arranging) return;
      const { body } = draft.note.get();
      if (!body.trim()) {
        say('Write something first.');
        return;
      }
      setArranging(true);
      const neat = await arranged(body);
      if (gone.current) return;
      setArranging(false);
      if (neat === null) say('This note already looks neat.');
      // Words that were written meanwhile are worth more than the new layout, and the page may not have told them yet.
      else if (page.isEditing() || draft.note.get().body !== body)
        say('You went on writing, so your note stays as it is.');
      else {
        draft.replace(neat);
        page.redraw();
        say('Arranged ✨ Tap Undo in the menu to go back');
      }
    });
  const undo = () =>
    afterWriting(() => {
      if (!draft.undo()) return;
      page.redraw();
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
        onMode={() => (editing ? afterWriting(() => page.edit(false)) : page.edit(true))}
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
          <NotePage {...page.props} />
        )}
        {wait && (
          <View style={styles.wait} role="status" aria-live="polite">
            <Icon name={wait.icon} size={17} color={GOLD} />
            <Text style={styles.waitText}>{wait.text}</Text>
            <ActivityIndicator size="small" color={GOLD} />
          </View>
        )}
      </View>
      {recording && (
        <Recorder
          onCancel={() => setRecording(false)}
          onDone={(memo) => {
            setRecording(false);
            attach([memo]);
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
      {sheet === 'verse' && (
        <VerseSheet
          onInsert={(quote) => {
            setSheet(null);
            page.insert(quote);
          }}
          onClose={() => setSheet(null)}
        />
      )}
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

const WAITS = {
  arranging: { icon: 'sparkles', text: 'Veyla is arranging your note…' },
  adding: { icon: 'image-outline', text: 'Adding your picture…' },
} as const;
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
  wait: {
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
  waitText: { color: '#FFFFFF', fontSize: 14.5, fontWeight: '800' },
}));
