import type { ReactNode } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { type Previewed, preview } from '#/social/message';

/** What is being sent, and how far it has come. */
export function ProgressBar({ text }: { text: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View role="status" aria-live="polite" style={styles.progress}>
      <ActivityIndicator size="small" color={colors.accent} />
      <Text numberOfLines={1} style={styles.progressText}>
        {text}
      </Text>
    </View>
  );
}

interface BarProps {
  color: string;
  title: string;
  text?: string;
  children: ReactNode;
}

function Bar({ color, title, text, children }: BarProps) {
  const styles = useStyles();
  return (
    <View style={styles.bar}>
      <View style={[styles.edge, { backgroundColor: color }]} />
      <View style={styles.words}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {text ? (
          <Text numberOfLines={1} style={styles.text}>
            {text}
          </Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}

function Sign({ icon, label, onPress }: { icon: IconName; label: string; onPress(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.sign} held={styles.held}>
      <Icon name={icon} size={20} color={colors.mute} />
    </Press>
  );
}

function Word({ text, onPress, disabled }: { text: string; onPress(): void; disabled?: boolean }) {
  const styles = useStyles();
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      style={[styles.word, disabled && styles.held]}
      held={styles.held}
    >
      <Text style={styles.wordText}>{text}</Text>
    </Press>
  );
}

/** The message that the next one answers. */
export function ReplyBar({ to, onCancel }: { to: Previewed & { name?: string | null }; onCancel(): void }) {
  return (
    <Bar color={GOLD} title={`Replying to ${to.name || 'message'}`} text={preview(to)}>
      <Sign icon="close" label="Cancel reply" onPress={onCancel} />
    </Bar>
  );
}

interface UnsentProps {
  /** What each of them is. */
  words: string[];
  busy: boolean;
  onSend(): void;
  onDelete(): void;
}

const unsentTitle = (words: string[]): string =>
  words.length === 1
    ? `${words[0]![0]!.toUpperCase()}${words[0]!.slice(1)} not sent`
    : `${words.length} files not sent`;

/** Recordings and files that did not go out. */
export function UnsentBar({ words, busy, onSend, onDelete }: UnsentProps) {
  const { colors } = useTheme();
  return (
    <Bar color={colors.danger} title={unsentTitle(words)} text="Kept on this phone">
      <Word text="Send again" onPress={onSend} disabled={busy} />
      <Sign icon="trash-outline" label="Delete what was not sent" onPress={onDelete} />
    </Bar>
  );
}

const useStyles = themed(({ colors }) => ({
  progress: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 18, paddingVertical: 6 },
  progressText: { flexShrink: 1, color: colors.mute, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: 10,
    marginTop: 6,
    paddingLeft: 10,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
  edge: { width: 3, alignSelf: 'stretch', marginVertical: 8, borderRadius: 2 },
  words: { flex: 1, minWidth: 0, paddingVertical: 7 },
  title: { color: colors.ink, fontSize: 13, lineHeight: 18, fontWeight: '800' },
  text: { color: colors.mute, fontSize: 13, lineHeight: 18 },
  sign: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.5 },
  word: { minHeight: 44, paddingHorizontal: 10, justifyContent: 'center' },
  wordText: { color: colors.link, fontSize: 14, lineHeight: 19, fontWeight: '800' },
}));
