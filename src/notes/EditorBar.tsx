import { Text, useWindowDimensions, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { folderOf, type Note } from '#/notes/note';

export type EditorSheet = 'color' | 'folder' | 'more' | 'bg' | 'verse';

/**
 * What the bar takes without its words, and those in letters of the usual size. In less room a phone would break the
 * folder's name within a word, so its sign has to do.
 */
const SIGNS = 268;
const WORDS = 90;

interface Props {
  note: Note;
  editing: boolean;
  /** A picture stands behind the note. */
  overPicture: boolean;
  onBack(): void;
  onSheet(sheet: EditorSheet): void;
  onPin(): void;
  onMode(): void;
}

function Button({
  icon,
  label,
  color,
  onPress,
}: {
  icon: IconName;
  label: string;
  color?: string;
  onPress(): void;
}) {
  const styles = useStyles();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.button} held={styles.held}>
      <Icon name={icon} size={22} color={color} />
    </Press>
  );
}

/** The bar above an open note. */
export function EditorBar({ note, editing, overPicture, onBack, onSheet, onPin, onMode }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  const folder = folderOf(note.folder);
  const isTrash = note.trashedAt !== null;
  return (
    <View style={[styles.bar, overPicture && { backgroundColor: `${colors.card}E6`, borderBottomWidth: 0 }]}>
      <Button icon="chevron-back" label="Back to all notes" color={colors.ink} onPress={onBack} />
      <Press
        aria-label={`Folder: ${folder.title}`}
        onPress={() => onSheet('folder')}
        style={styles.folder}
        held={styles.held}
      >
        <Icon name={folder.icon} size={16} color={colors.primary} />
        {width >= SIGNS + WORDS * fontScale && (
          <Text numberOfLines={2} style={styles.folderText}>
            {folder.title}
          </Text>
        )}
        <Icon name="chevron-down" size={13} color={colors.mute} />
      </Press>
      <View style={styles.space} />
      {!isTrash && (
        <>
          <Button
            icon={note.pinned ? 'pin' : 'pin-outline'}
            label={note.pinned ? 'Unpin' : 'Pin to top'}
            color={note.pinned ? colors.gold : colors.primary}
            onPress={onPin}
          />
          <Button
            icon="color-palette-outline"
            label="Note colour"
            color={colors.primary}
            onPress={() => onSheet('color')}
          />
          <Press
            aria-label={editing ? 'Done editing' : 'Edit note'}
            onPress={onMode}
            style={[styles.mode, editing && styles.done]}
            held={styles.held}
          >
            <Icon
              name={editing ? 'checkmark' : 'pencil'}
              size={16}
              color={editing ? '#2A0630' : colors.primary}
            />
            <Text style={[styles.modeText, editing && { color: '#2A0630' }]}>
              {editing ? 'Done' : 'Edit'}
            </Text>
          </Press>
        </>
      )}
      <Button
        icon="ellipsis-vertical"
        label="More options"
        color={colors.primary}
        onPress={() => onSheet('more')}
      />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingHorizontal: 4,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  button: { width: 40, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 20 },
  held: { opacity: 0.55 },
  folder: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 44,
    minWidth: 44,
    paddingHorizontal: 6,
    borderRadius: 22,
    backgroundColor: colors.raised,
  },
  folderText: { flexShrink: 1, color: colors.ink, fontSize: 13, fontWeight: '700' },
  space: { flexGrow: 1 },
  mode: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    height: 44,
    marginHorizontal: 2,
    paddingHorizontal: 13,
    borderRadius: 22,
    backgroundColor: colors.raised,
  },
  done: { backgroundColor: colors.gold },
  modeText: { color: colors.ink, fontSize: 14, fontWeight: '800' },
}));
