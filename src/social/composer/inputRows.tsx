import type { Ref } from 'react';
import { ActivityIndicator, Text, type TextInput, useWindowDimensions, View } from 'react-native';
import { mmss } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { GrowingField } from '#/platform/GrowingField';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { enterSends, keepsKeyboard } from '#/platform/writing';
import { MAX_SECONDS } from '#/social/message';

interface SignProps {
  icon: IconName;
  label: string;
  onPress(): void;
  disabled?: boolean;
  turn?: number;
}

function Sign({ icon, label, onPress, disabled, turn = 0 }: SignProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      aria-label={label}
      onPress={onPress}
      disabled={disabled}
      style={[styles.sign, disabled && styles.off]}
      held={styles.held}
    >
      <Icon name={icon} size={24} color={colors.mute} style={{ transform: [{ rotate: `${turn}deg` }] }} />
    </Press>
  );
}

function Main({
  icon,
  label,
  onPress,
  busy,
}: {
  icon: IconName;
  label: string;
  onPress(): void;
  busy?: boolean;
}) {
  const styles = useStyles();
  return (
    <Press
      {...keepsKeyboard}
      aria-label={busy ? 'Sending' : label}
      aria-busy={busy}
      onPress={busy ? undefined : onPress}
      style={styles.main}
      held={!busy && styles.mainHeld}
    >
      {busy ? (
        <ActivityIndicator size="small" color="#1B0320" />
      ) : (
        <Icon name={icon} size={22} color="#1B0320" style={icon === 'send' && styles.send} />
      )}
    </Press>
  );
}

/** Of the field with one line, and of that line. */
const HEIGHT = 48;
const LINE = 22;

interface WritingProps {
  ref: Ref<TextInput>;
  text: string;
  placeholder: string;
  busy: boolean;
  stickersOpen: boolean;
  trayOpen: boolean;
  onText(text: string): void;
  onFocus(): void;
  onStickers(): void;
  onTray(): void;
  onCamera(): void;
  onRecord(): void;
  onSend(): void;
}

/** The field, with what can be sent instead of words as long as there are none. */
export function WritingRow(props: WritingProps) {
  const styles = useStyles();
  const { text, busy, stickersOpen, trayOpen } = props;
  const empty = !text.trim();
  // One line is as high as the empty field, whatever the size of the letters.
  const edge = Math.max(0, (HEIGHT - LINE * useWindowDimensions().fontScale) / 2);
  return (
    <View style={styles.row}>
      <View style={styles.pill}>
        <Sign
          icon={stickersOpen ? 'close-circle-outline' : 'happy-outline'}
          label="Stickers"
          onPress={props.onStickers}
          disabled={busy}
        />
        <View style={styles.words}>
          {text ? null : (
            <Text aria-hidden numberOfLines={1} style={[styles.placeholder, { top: edge }]}>
              {props.placeholder}
            </Text>
          )}
          <GrowingField
            ref={props.ref}
            aria-label="Message"
            value={text}
            onChangeText={props.onText}
            {...enterSends(props.onSend)}
            onFocus={props.onFocus}
            maxLength={1000}
            style={[styles.field, { paddingVertical: edge }, !text && styles.oneLine]}
          />
        </View>
        {empty ? (
          <>
            <Sign
              icon={trayOpen ? 'close' : 'attach'}
              turn={trayOpen ? 0 : 45}
              label={trayOpen ? 'Close attachments' : 'Attach a file'}
              onPress={props.onTray}
              disabled={busy}
            />
            <Sign icon="camera-outline" label="Take a picture" onPress={props.onCamera} disabled={busy} />
          </>
        ) : null}
      </View>
      {empty ? (
        <Main icon="mic" label="Record a voice note" onPress={props.onRecord} busy={busy} />
      ) : (
        <Main icon="send" label="Send message" onPress={props.onSend} />
      )}
    </View>
  );
}

const GLOW = [
  { to: 1, ms: 600 },
  { to: 0, ms: 600 },
];
const FADED = ramp(1, 0.25);

/** Stands in the field's place while a voice note is recorded. */
export function RecordingRow({ ms, onDelete, onSend }: { ms: number; onDelete(): void; onSend(): void }) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <View style={[styles.pill, styles.recording]}>
        <Sign icon="trash-outline" label="Delete this recording" onPress={onDelete} />
        <Moving steps={GLOW} repeat opacity={FADED} style={styles.dot} />
        <Text style={styles.time}>{mmss(ms / 1000)}</Text>
        <Text numberOfLines={1} style={styles.hint}>{`Recording, up to ${mmss(MAX_SECONDS)}`}</Text>
      </View>
      <Main icon="send" label="Send voice note" onPress={onSend} />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, paddingHorizontal: 10, paddingVertical: 8 },
  pill: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'flex-end',
    minHeight: 48,
    paddingHorizontal: 4,
    borderRadius: 24,
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  recording: { alignItems: 'center', gap: 6, paddingRight: 10 },
  sign: { width: 40, height: 48, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.4 },
  held: { opacity: 0.6 },
  words: { flex: 1, minWidth: 0 },
  // A field of several lines breaks or cuts a long name in its own placeholder.
  placeholder: {
    position: 'absolute',
    left: 4,
    right: 4,
    color: colors.mute,
    fontSize: 16,
    lineHeight: LINE,
    pointerEvents: 'none',
  },
  field: {
    maxHeight: 120,
    paddingHorizontal: 4,
    color: colors.ink,
    fontSize: 16,
    lineHeight: LINE,
    textAlignVertical: 'center',
    outlineWidth: 0,
  } as object,
  oneLine: { height: HEIGHT },
  main: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
    ...soft.up(2),
  },
  mainHeld: { transform: [{ scale: 0.92 }] },
  // The plane looks off its centre without it.
  send: { marginLeft: 3 },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: '#D92D20' },
  time: {
    minWidth: 36,
    color: colors.ink,
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
  hint: { flex: 1, color: colors.mute, fontSize: 12.5, lineHeight: 18 },
}));
