import { memo } from 'react';
import { Text, View } from 'react-native';
import { useDay } from '#/core/clock';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { themed, useTheme } from '#/core/theme';
import { thumbUrl } from '#/notes/backgrounds';
import { when } from '#/notes/dates';
import { checklistFor, previewFor, tagsFor } from '#/notes/list';
import { colorOf, folderOf, type Note, tintOf, titleOf } from '#/notes/note';
import { useFile } from '#/notes/useFile';

interface Props {
  note: Note;
  grid: boolean;
  /** Notes are being chosen. */
  selecting: boolean;
  selected: boolean;
  onPress(note: Note): void;
  onLongPress(note: Note): void;
}

const HOLD = 350;
const TAGS = 4;

/** A picture of a note, an empty frame while its file is on another phone. */
function CardPicture({ uri }: { uri: string }) {
  const styles = useStyles();
  const address = useFile(uri);
  return address ? <Picture source={{ uri: address }} style={styles.photo} /> : <View style={styles.photo} />;
}

/** One note of the list. */
export const NoteCard = memo(({ note, grid, selecting, selected, onPress, onLongPress }: Props) => {
  const styles = useStyles();
  const { colors, dark } = useTheme();
  // It says "Today".
  useDay();
  const { locked } = note;
  const title = titleOf(note);
  const photo = locked ? undefined : note.attachments.find((each) => each.type === 'image');
  const preview = locked ? '' : previewFor(note);
  const { done, total } = checklistFor(note);
  const tags = locked ? [] : tagsFor(note).slice(0, TAGS);
  const label = selecting ? `${selected ? 'Selected' : 'Not selected'}. ${title}` : `Open note ${title}`;
  return (
    <Press
      aria-label={label}
      aria-pressed={selecting ? selected : undefined}
      onPress={() => onPress(note)}
      onLongPress={() => onLongPress(note)}
      delayLongPress={HOLD}
      style={[
        styles.card,
        grid && styles.tall,
        { backgroundColor: tintOf(note.color, dark) ?? colors.card },
        selected && styles.selected,
      ]}
      held={styles.held}
    >
      {note.bg?.id && (
        <View style={styles.behind}>
          <Picture source={{ uri: thumbUrl(note.bg.id) }} style={styles.fill} />
        </View>
      )}
      {photo && <CardPicture uri={photo.uri} />}
      <View style={[styles.head, selecting && styles.besideMark]}>
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {note.pinned && <Icon name="pin" size={15} color={colors.gold} />}
        {locked && <Icon name="lock-closed" size={15} color={colors.mute} />}
      </View>
      {note.tagline ? (
        <Text numberOfLines={2} style={styles.tagline}>
          {note.tagline}
        </Text>
      ) : null}
      {locked && <Text style={[styles.preview, styles.italic]}>Locked note</Text>}
      {preview ? (
        <Text numberOfLines={grid ? 5 : 2} style={styles.preview}>
          {preview}
        </Text>
      ) : null}
      <View style={styles.meta}>
        <View style={styles.place}>
          <View style={[styles.dot, { backgroundColor: colorOf(note.color).dot }]} />
          <Text style={[styles.small, styles.shrinks]}>
            {folderOf(note.folder).title}&nbsp;· {when(note.updatedAt)}
            {total > 0 && `\u00a0· ☑ ${done}/${total}`}
          </Text>
        </View>
        {note.attachments.some((each) => each.type === 'audio') && (
          <Icon name="mic" size={13} color={colors.mute} />
        )}
        {note.answered ? <Text style={[styles.small, styles.answered]}>·&nbsp;Answered</Text> : null}
      </View>
      {tags.length > 0 && <Text style={styles.tags}>{tags.map((tag) => `#${tag}`).join('  ')}</Text>}
      {selecting && (
        <View style={[styles.mark, selected && styles.marked]}>
          {selected && <Icon name="checkmark" size={17} color="#2A0630" />}
        </View>
      )}
    </Press>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  card: {
    flex: 1,
    gap: 6,
    padding: 14,
    borderRadius: 18,
    borderWidth: 2.5,
    borderColor: 'transparent',
    overflow: 'hidden',
    ...soft.up(3),
  },
  tall: { minHeight: 120 },
  selected: { borderColor: colors.gold },
  held: { transform: [{ scale: 0.98 }] },
  fill: { width: '100%', height: '100%' },
  behind: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, opacity: 0.32 },
  photo: {
    height: 96,
    marginTop: -14,
    marginHorizontal: -14,
    marginBottom: 4,
    backgroundColor: colors.raised,
  },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 6 },
  besideMark: { paddingRight: 26 },
  title: { flex: 1, color: colors.ink, fontSize: 16, lineHeight: 21, fontWeight: '800' },
  tagline: { color: colors.goldText, fontSize: 13, lineHeight: 18, fontStyle: 'italic', fontWeight: '600' },
  preview: { color: colors.ink, opacity: 0.8, fontSize: 13.5, lineHeight: 19 },
  italic: { fontStyle: 'italic' },
  meta: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 5,
    marginTop: 'auto',
    paddingTop: 2,
  },
  place: { flexShrink: 1, flexDirection: 'row', alignItems: 'flex-start', gap: 5 },
  shrinks: { flexShrink: 1 },
  dot: { width: 8, height: 8, borderRadius: 4, marginTop: 4 },
  small: { color: colors.mute, fontSize: 11.5, lineHeight: 16 },
  answered: { color: colors.success, fontWeight: '800' },
  tags: { color: colors.link, fontSize: 12, lineHeight: 17, fontWeight: '700' },
  mark: {
    position: 'absolute',
    top: 10,
    right: 10,
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 2,
    borderColor: colors.mute,
    backgroundColor: colors.card,
    alignItems: 'center',
    justifyContent: 'center',
  },
  marked: { borderColor: colors.gold, backgroundColor: colors.gold },
}));
