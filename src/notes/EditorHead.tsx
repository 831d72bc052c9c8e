import { useMemo, useRef, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { dotted, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useKeyboardHeight, useWide } from '#/core/layout';
import { PALETTES, themed, useTheme } from '#/core/theme';
import type { Tone } from '#/notes/backgrounds';
import { dateWords, when } from '#/notes/dates';
import { tagsFor } from '#/notes/list';
import { VoiceMemo } from '#/notes/Memos';
import { type Attachment, type Memo, type Note, type Photo, titleOf } from '#/notes/note';
import { Pictures } from '#/notes/Pictures';
import { stripMarks, words } from '#/notes/plainText';
import { GrowingField } from '#/platform/GrowingField';

const READ_A_MINUTE = 200;
/** With less height than this between the keyboard and the top, the title shrinks to one line. */
const ROOMY = 440;
/** The sign that there is more below shows when at least this much is hidden. */
const CUT = 24;

interface Props {
  note: Note;
  editing: boolean;
  /** Of the picture behind the note, when there is one. */
  tone: Tone | null;
  onChange(change: Partial<Note>): void;
  onEdit(): void;
  onRemove(attachment: Attachment): void;
}

/** What stands above a note's text: its title, pictures and voice memos, and what there is to say about it. */
export function EditorHead({ note, editing, tone, onChange, onEdit, onRemove }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { height } = useWide();
  const isTrash = note.trashedAt !== null;
  const ink = tone && (tone === 'dark' ? '#FFFFFF' : '#2A0A2E');
  const quiet = tone ? (tone === 'dark' ? 'rgba(255,255,255,0.8)' : '#5E4A66') : colors.mute;
  const tagInk = tone && { color: tone === 'dark' ? '#FFD27A' : '#7A1F82' };
  const keyboard = useKeyboardHeight();
  const [naming, setNaming] = useState(false);
  const scroll = useRef<ScrollView>(null);
  /** How far the head reaches, how much of it there is room for, and how far it was scrolled. */
  const [reach, setReach] = useState({ whole: 0, room: 0, at: 0 });
  const isCut = reach.whole - reach.room - reach.at > CUT;
  const isTight = editing && !naming && height - keyboard < ROOMY;
  const photos = note.attachments.filter((each): each is Photo => each.type === 'image');
  const memos = note.attachments.filter((each): each is Memo => each.type === 'audio');
  const tags = editing ? [] : tagsFor(note);
  const count = useMemo(() => words(stripMarks(note.body)), [note.body]);
  const facts = [
    `Edited ${when(note.updatedAt)}`,
    plural(count, 'word'),
    `${Math.max(1, Math.round(count / READ_A_MINUTE))} min read`,
    ...(editing && memos.length > 0 ? [plural(memos.length, 'voice memo')] : []),
  ];

  // Above a keyboard on a small phone the text needs all the room there is.
  if (isTight) {
    return (
      <Press aria-label="Title" onPress={() => setNaming(true)} style={styles.tight}>
        <Text numberOfLines={1} style={[styles.tightText, ink && { color: ink }]}>
          {titleOf(note)}
        </Text>
      </Press>
    );
  }
  return (
    <View style={[styles.head, { maxHeight: height * 0.36 }]}>
      <ScrollView
        ref={scroll}
        onContentSizeChange={(_, whole) => setReach((now) => ({ ...now, whole }))}
        onLayout={({ nativeEvent }) => setReach((now) => ({ ...now, room: nativeEvent.layout.height }))}
        onScroll={({ nativeEvent }) => setReach((now) => ({ ...now, at: nativeEvent.contentOffset.y }))}
        scrollEventThrottle={100}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
      >
        {editing && !isTrash ? (
          <GrowingField
            aria-label="Title"
            placeholder="Title"
            placeholderTextColor={tone === 'dark' ? 'rgba(255,255,255,0.6)' : colors.mute}
            scrollEnabled={false}
            autoFocus={naming}
            onFocus={() => setNaming(true)}
            onBlur={() => setNaming(false)}
            value={note.title}
            onChangeText={(title) => onChange({ title: title.replace(/\n/g, ' ') })}
            style={[styles.title, styles.field, ink && { color: ink }]}
          />
        ) : (
          <Text
            role="heading"
            onPress={isTrash ? undefined : onEdit}
            style={[styles.title, ink && { color: ink }]}
          >
            {titleOf(note)}
          </Text>
        )}
        {note.tagline ? (
          <Text style={[styles.tagline, tone && { color: PALETTES[tone].goldText }]}>{note.tagline}</Text>
        ) : null}
        <Text style={[styles.facts, { color: quiet }]}>{dotted(...facts)}</Text>
        {note.folder === 'prayer' && !editing && (
          <Press
            role="switch"
            aria-checked={note.answered !== null}
            onPress={() => onChange({ answered: note.answered ? null : Date.now() })}
            style={styles.answer}
          >
            <Icon
              name={note.answered ? 'checkmark-circle' : 'ellipse-outline'}
              size={22}
              color={note.answered ? colors.success : colors.mute}
            />
            <Text style={[styles.answerText, note.answered !== null && { color: colors.success }]}>
              {note.answered
                ? `Prayer answered on ${dateWords(note.answered)}. Praise God!`
                : 'Mark this prayer as answered'}
            </Text>
          </Press>
        )}
        {photos.length > 0 && <Pictures photos={photos} editing={editing} onRemove={onRemove} />}
        {!editing &&
          memos.map((memo) => <VoiceMemo key={memo.uri} memo={memo} onDelete={() => onRemove(memo)} />)}
        {tags.length > 0 && (
          <View style={styles.tags}>
            {tags.map((tag) => (
              <Text key={tag} style={[styles.tag, tagInk]}>
                #{tag}
              </Text>
            ))}
          </View>
        )}
      </ScrollView>
      {isCut && (
        <Press
          aria-label="Show what is below"
          onPress={() => scroll.current?.scrollTo({ y: reach.at + reach.room * 0.8 })}
          style={styles.more}
        >
          <View style={styles.moreDot}>
            <Icon name="chevron-down" size={16} color={colors.primary} />
          </View>
        </Press>
      )}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  head: { flexGrow: 0, flexShrink: 0, width: '100%', maxWidth: 760, alignSelf: 'center' },
  more: {
    position: 'absolute',
    // Centred, to stay far from the button that removes a memo.
    alignSelf: 'center',
    bottom: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  moreDot: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  content: { gap: 8, paddingHorizontal: 18, paddingTop: 12, paddingBottom: 10 },
  title: { color: colors.ink, fontSize: 24, lineHeight: 31, fontWeight: '900' },
  field: { minHeight: 31, padding: 0, outlineWidth: 0 },
  tight: { minHeight: 30, justifyContent: 'center', paddingHorizontal: 18 },
  tightText: { color: colors.ink, fontSize: 15, lineHeight: 20, fontWeight: '800' },
  tagline: { color: colors.goldText, fontSize: 14.5, lineHeight: 20, fontStyle: 'italic', fontWeight: '600' },
  facts: { fontSize: 12.5, lineHeight: 17 },
  answer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 48,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.card,
  },
  answerText: { flex: 1, color: colors.ink, fontSize: 14.5, lineHeight: 20, fontWeight: '700' },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tag: { color: colors.link, fontSize: 13.5, lineHeight: 19, fontWeight: '700' },
}));
