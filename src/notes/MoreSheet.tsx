import { SheetRow } from '#/core/SheetRow';
import { BottomSheet } from '#/core/sheets';
import { type Note, titleOf } from '#/notes/note';

interface Props {
  note: Note;
  canUndo: boolean;
  onClose(): void;
  onArrange(): void;
  onUndo(): void;
  onShare(): void;
  onCopy(): void;
  onLock(): void;
  onArchive(): void;
  onTrash(): void;
  onDelete(): void;
}

/** What can be done with an open note. Each row closes the sheet. */
export function MoreSheet({ note, canUndo, onClose, ...act }: Props) {
  const isTrash = note.trashedAt !== null;
  const run = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <BottomSheet title={titleOf(note)} onClose={onClose}>
      {!isTrash && (
        <SheetRow
          icon="sparkles"
          gold
          text="Arrange with Veyla (headings, bullets, bold, italics)"
          onPress={run(act.onArrange)}
        />
      )}
      {!isTrash && canUndo && (
        <SheetRow icon="arrow-undo" text="Undo the last change" onPress={run(act.onUndo)} />
      )}
      <SheetRow icon="share-social-outline" text="Share" onPress={run(act.onShare)} />
      <SheetRow icon="copy-outline" text="Make a copy" onPress={run(act.onCopy)} />
      <SheetRow
        icon={note.locked ? 'lock-open-outline' : 'lock-closed-outline'}
        text={note.locked ? 'Remove lock' : 'Lock with fingerprint or PIN'}
        onPress={run(act.onLock)}
      />
      <SheetRow
        icon="archive-outline"
        text={note.archived ? 'Move out of archive' : 'Archive'}
        onPress={run(act.onArchive)}
      />
      {isTrash ? (
        <SheetRow icon="trash" danger text="Delete for good" onPress={run(act.onDelete)} />
      ) : (
        <SheetRow icon="trash-outline" danger text="Move to trash" onPress={run(act.onTrash)} />
      )}
    </BottomSheet>
  );
}
