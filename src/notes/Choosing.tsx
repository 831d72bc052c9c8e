import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { plural } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Input, Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { GOLD } from '#/core/theme';
import { ColourSwatches } from '#/notes/ColourSwatches';
import { FolderRows } from '#/notes/FolderRows';
import { type Note, plainText } from '#/notes/note';
import { notebook } from '#/notes/notebook';
import { shareText } from '#/platform/share';

const LONGEST = 90;
type Sheet = 'tagline' | 'folder' | 'color';

interface Props {
  /** All that are chosen, whether or not they show now. */
  chosen: readonly Note[];
  visible: readonly Note[];
  view: string;
  onChoose(ids: readonly string[]): void;
}

function Action({
  icon,
  text,
  onPress,
  danger,
}: {
  icon: IconName;
  text: string;
  onPress(): void;
  danger?: boolean;
}) {
  const color = danger ? '#FF7A7E' : '#FFFFFF';
  return (
    <Press onPress={onPress} style={styles.action} held={styles.held}>
      <Icon name={icon} size={21} color={color} />
      <Text maxFontSizeMultiplier={1.15} style={[styles.actionText, { color }]}>
        {text}
      </Text>
    </Press>
  );
}

/** The bars that lie over the list while notes are being chosen. */
export function Choosing({ chosen, visible, view, onChoose }: Props) {
  const [sheet, setSheet] = useState<Sheet | null>(null);
  const end = () => {
    setSheet(null);
    onChoose([]);
  };
  const change = (with_: Partial<Note>, notes = chosen) => {
    for (const note of notes) notebook.save({ ...note, ...with_ });
    end();
  };
  const share = () => {
    const open = chosen.filter((note) => !note.locked);
    void shareText(open.map(plainText).join('\n\n———\n\n'));
  };
  // What was chosen in another view isn't touched by the trash.
  const trashed = chosen.filter((note) => note.trashedAt);
  const allPinned = chosen.every((note) => note.pinned);
  const isAll = chosen.length === visible.length;
  const inArchive = view === 'archive';

  return (
    <>
      <View style={[styles.bar, styles.top]}>
        <Press aria-label="Stop choosing" onPress={end} style={styles.close}>
          <Icon name="close" size={22} color="#FFFFFF" />
        </Press>
        <Heard style={styles.count}>{chosen.length} selected</Heard>
        <Press onPress={() => onChoose(isAll ? [] : visible.map((note) => note.id))} style={styles.all}>
          <Text style={styles.allText}>{isAll ? 'None' : 'Select all'}</Text>
        </Press>
      </View>
      <View style={[styles.bar, styles.bottom]}>
        {view === 'trash' ? (
          <View style={styles.pair}>
            <Action icon="arrow-undo" text="Restore" onPress={() => change({ trashedAt: null }, trashed)} />
            <Action
              icon="trash"
              text="Delete for good"
              danger
              onPress={() => {
                notebook.removeForever(trashed.map((note) => note.id));
                end();
              }}
            />
          </View>
        ) : (
          <ScrollView
            horizontal
            keyboardShouldPersistTaps="handled"
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={styles.actions}
          >
            <Action
              icon={allPinned ? 'pin' : 'pin-outline'}
              text={allPinned ? 'Unpin' : 'Pin'}
              onPress={() => change({ pinned: !allPinned })}
            />
            <Action icon="text" text="Tagline" onPress={() => setSheet('tagline')} />
            <Action icon="folder-outline" text="Folder" onPress={() => setSheet('folder')} />
            <Action icon="color-palette-outline" text="Colour" onPress={() => setSheet('color')} />
            <Action icon="share-social-outline" text="Share" onPress={share} />
            <Action
              icon="archive-outline"
              text={inArchive ? 'Unarchive' : 'Archive'}
              onPress={() => change({ archived: !inArchive })}
            />
            <Action
              icon="trash-outline"
              text="Delete"
              danger
              onPress={() => change({ trashedAt: Date.now(), pinned: false })}
            />
          </ScrollView>
        )}
      </View>
      {sheet === 'tagline' && (
        <TaglineSheet
          notes={chosen}
          onClose={() => setSheet(null)}
          onSave={(tagline) => change({ tagline })}
        />
      )}
      {sheet === 'folder' && (
        <BottomSheet title={`Move ${plural(chosen.length, 'note')} to`} onClose={() => setSheet(null)}>
          <FolderRows onPick={(folder) => change({ folder })} />
        </BottomSheet>
      )}
      {sheet === 'color' && (
        <BottomSheet title="Colour" onClose={() => setSheet(null)}>
          <ColourSwatches onPick={(color) => change({ color })} />
        </BottomSheet>
      )}
    </>
  );
}

interface TaglineProps {
  notes: readonly Note[];
  onClose(): void;
  onSave(tagline: string): void;
}

function TaglineSheet({ notes, onClose, onSave }: TaglineProps) {
  const ui = useUi();
  const [text, setText] = useState(notes.length === 1 ? (notes[0]!.tagline ?? '') : '');
  const whose = notes.length > 1 ? ` of all ${notes.length} notes` : '';
  return (
    <BottomSheet title="Tagline" onClose={onClose}>
      <Text style={ui.mute}>{`A short line shown under the title${whose}.`}</Text>
      <Input
        autoFocus
        aria-label="Tagline"
        placeholder="For example: Sunday service, 14 Dec"
        maxLength={LONGEST}
        value={text}
        onChangeText={setText}
        onSubmitEditing={() => onSave(text.trim())}
      />
      <View style={styles.buttons}>
        {notes.some((note) => note.tagline) && <Button title="Remove" outline onPress={() => onSave('')} />}
        <Button title="Save tagline" onPress={() => onSave(text.trim())} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 12,
    right: 12,
    maxWidth: 720,
    marginHorizontal: 'auto',
    borderRadius: 22,
    backgroundColor: '#2A0730',
    boxShadow: '0px 8px 24px rgba(12,2,14,0.4)',
  },
  top: { top: 8, flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 56, padding: 6 },
  bottom: { bottom: 12 },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  count: { flex: 1, color: '#FFFFFF', fontSize: 16, fontWeight: '800' },
  all: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: GOLD,
  },
  allText: { color: '#2A0630', fontSize: 14, fontWeight: '800' },
  actions: { flexGrow: 1, justifyContent: 'space-evenly', paddingHorizontal: 4 },
  pair: { flexDirection: 'row', justifyContent: 'space-evenly' },
  // Narrow enough that a phone shows all seven: the last is "Delete".
  action: {
    minWidth: 44,
    minHeight: 62,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 2,
  },
  actionText: { fontSize: 11.5, lineHeight: 15, fontWeight: '700' },
  held: { opacity: 0.6 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
