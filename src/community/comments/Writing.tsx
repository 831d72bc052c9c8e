import type { Ref } from 'react';
import { ActivityIndicator, Text, type TextInput, useWindowDimensions, View } from 'react-native';
import { MentionField } from '#/community/comments/MentionField';
import { Avatar } from '#/core/Avatar';
import { mmss } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import type { MemberCard } from '#/core/people';
import { themed, useTheme } from '#/core/theme';
import { enterSends, keepsKeyboard } from '#/platform/writing';

interface Props {
  ref: Ref<TextInput>;
  draft: string;
  card?: Pick<MemberCard, 'name' | 'avatar_path'> | null;
  sending: boolean;
  tray: boolean;
  /** Milliseconds of the recording that runs, or null. */
  elapsed: number | null;
  onText(text: string): void;
  onSend(): void;
  onTray(): void;
  onPicture(): void;
  onMention(): void;
  onRecord(): void;
  onCancel(): void;
  onSendVoice(): void;
}

function Tool({ icon, label, onPress }: { icon: IconName; label: string; onPress(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press {...keepsKeyboard} aria-label={label} onPress={onPress} style={styles.tool} held={styles.held}>
      <Icon name={icon} size={22} color={colors.mute} />
    </Press>
  );
}

function Recording({ elapsed, onCancel, onSendVoice }: Props & { elapsed: number }) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <Tool icon="trash-outline" label="Cancel" onPress={onCancel} />
      <View aria-hidden style={styles.bars}>
        {[9, 16, 22, 13, 19, 11, 17, 8].map((height, i) => (
          <View key={i} style={[styles.bar, { height, opacity: ((elapsed / 200 + i) % 8) / 8 + 0.2 }]} />
        ))}
      </View>
      <Text style={styles.time}>{mmss(elapsed / 1000)}</Text>
      <Press aria-label="Send voice comment" onPress={onSendVoice} style={styles.send} held={styles.held}>
        <Icon name="arrow-up" size={22} color="#1B0320" />
      </Press>
    </View>
  );
}

/** Where a comment is written, drawn or spoken. */
export function Writing(props: Props) {
  const styles = useStyles();
  const { draft, card, sending, tray, elapsed } = props;
  const { width, fontScale } = useWindowDimensions();
  // On most phones the words need the picture's room, or they break at once; with large letters the tools' room, too.
  const roomy = width >= 390;
  const apart = draft !== '' || width / fontScale < 360;
  if (elapsed !== null) return <Recording {...props} elapsed={elapsed} />;
  const off = sending || !draft.trim();
  return (
    <View style={[styles.row, !roomy && styles.close]}>
      {roomy && <Avatar path={card?.avatar_path} name={card?.name || 'Me'} size={32} style={styles.me} />}
      <View style={[styles.pill, apart && styles.column]}>
        <MentionField
          ref={props.ref}
          aria-label="Add comment"
          placeholder="Add comment…"
          maxLength={LENGTHS.post_comments.body}
          value={draft}
          onChangeText={props.onText}
          {...enterSends(props.onSend)}
        />
        <View style={styles.tools}>
          <Tool icon={tray ? 'happy' : 'happy-outline'} label="Stickers and GIFs" onPress={props.onTray} />
          <Tool icon="image-outline" label="Add a picture or GIF" onPress={props.onPicture} />
          <Tool icon="at" label="Mention someone" onPress={props.onMention} />
          <Tool icon="mic-outline" label="Record a voice comment" onPress={props.onRecord} />
        </View>
      </View>
      <Press
        {...keepsKeyboard}
        aria-label="Send comment"
        // Off, but not deaf: a finger on it would put the keyboard away.
        aria-disabled={off}
        onPress={props.onSend}
        style={[styles.send, off && styles.off]}
        held={styles.held}
      >
        {sending ? (
          <ActivityIndicator size="small" color="#1B0320" />
        ) : (
          <Icon name="arrow-up" size={22} color="#1B0320" />
        )}
      </Press>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  close: { gap: 4, marginHorizontal: -8 },
  me: { marginBottom: 6 },
  pill: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    paddingHorizontal: 10,
    borderRadius: 22,
    backgroundColor: colors.raised,
  },
  // Words get the whole width, and the tools a line of their own.
  column: { flexDirection: 'column', alignItems: 'stretch' },
  tools: { flexDirection: 'row', justifyContent: 'flex-end' },
  tool: { width: 34, height: 44, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.6 },
  send: {
    width: 42,
    height: 42,
    marginBottom: 1,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  off: { opacity: 0.45 },
  bars: { flex: 1, height: 44, flexDirection: 'row', alignItems: 'center', gap: 5 },
  bar: { width: 4, borderRadius: 2, backgroundColor: colors.gold },
  time: {
    color: colors.ink,
    fontSize: 15,
    lineHeight: 44,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
}));
