import { useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { mmss } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { keepFile } from '#/notes/attachments';
import type { Memo } from '#/notes/note';
import { useFile } from '#/notes/useFile';
import { useAudio } from '#/platform/audio';
import { removePicked } from '#/platform/files';
import type { Recorded } from '#/platform/recorder';
import { useRecording } from '#/social/composer/useRecording';

const REFUSED = 'Allow the microphone for Halvo Orvane in your phone settings.';
const DEAD = 'The microphone could not start.';
const LOST = 'Nothing was recorded.';
const FULL = 'No room on this phone. Make some, then save.';
/** So close to its end, a memo begins anew. */
const END = 0.2;

/** One voice memo with its own player. */
export function VoiceMemo({ memo, onDelete }: { memo: Memo; onDelete(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const address = useFile(memo.uri);
  const { player, state } = useAudio(address ?? null, { everyMs: 250 });
  const length = state.duration || memo.seconds || 1;
  const tap = () => {
    if (!player) return;
    if (state.playing) {
      player.pause();
      return;
    }
    if (state.ended || state.position >= length - END) player.seek(0);
    player.play();
  };
  return (
    <View style={styles.memo}>
      <Press
        aria-label={state.playing ? 'Pause voice memo' : 'Play voice memo'}
        disabled={!player}
        onPress={tap}
        style={styles.touch}
      >
        <View style={[styles.play, !player && styles.off]}>
          <Icon name={state.playing ? 'pause' : 'play'} size={17} color={colors.onPrimary} />
        </View>
      </Press>
      {address === null ? (
        <Text style={styles.missing}>On another phone</Text>
      ) : (
        <View style={styles.track}>
          <View style={[styles.played, { width: `${Math.min(100, (state.position / length) * 100)}%` }]} />
        </View>
      )}
      <Text style={styles.time}>{mmss(state.playing ? state.position : (memo.seconds ?? 0))}</Text>
      <Press aria-label="Delete voice memo" onPress={onDelete} style={styles.touch}>
        <Icon name="close-circle-outline" size={20} color={colors.mute} />
      </Press>
    </View>
  );
}

interface RecorderProps {
  onDone(memo: Memo): void;
  onCancel(): void;
}

/** Records a voice memo as long as it shows. Whoever leaves the note meanwhile finds it there later. */
export function Recorder({ onDone, onCancel }: RecorderProps) {
  const styles = useStyles();
  const [problem, setProblem] = useState('');
  /** Recorded, but the phone couldn't put it with the note yet. */
  const [left, setLeft] = useState<{ file: Recorded; ms: number } | null>(null);

  async function keep(file: Recorded, ms: number) {
    setLeft(null);
    try {
      const uri = await keepFile(file.uri, file.extension);
      removePicked(file.uri);
      onDone({ type: 'audio', uri, seconds: Math.max(1, Math.round(ms / 1000)), at: Date.now() });
    } catch {
      setLeft({ file, ms });
      setProblem(FULL);
    }
  }
  const { elapsed, start, finish, discard } = useRecording({
    say: setProblem,
    onRecorded: keep,
    onLeft: keep,
    refused: REFUSED,
    dead: DEAD,
    lost: LOST,
  });
  useEffect(() => void start(), []);
  const shown = useRef(0);
  shown.current = elapsed ?? shown.current;

  function cancel() {
    void discard();
    if (left) removePicked(left.file.uri);
    onCancel();
  }
  return (
    <View style={styles.recorder}>
      <View style={styles.dot} />
      {problem ? (
        <Heard style={styles.state}>{problem}</Heard>
      ) : (
        // Read out, the seconds would be in the memo.
        <Text style={styles.state}>{`Recording ${mmss(shown.current / 1000)}`}</Text>
      )}
      <Press onPress={cancel} style={styles.button} held={styles.off}>
        <Text style={styles.cancel}>Cancel</Text>
      </Press>
      {(!problem || left) && (
        <Press
          disabled={elapsed === null && !left}
          onPress={() => (left ? keep(left.file, left.ms) : finish())}
          style={[styles.button, styles.save]}
          held={styles.off}
        >
          <Text style={styles.saveText}>Save</Text>
        </Press>
      )}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  memo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 50,
    borderRadius: 25,
    backgroundColor: colors.raised,
  },
  touch: { width: 46, height: 46, alignItems: 'center', justifyContent: 'center' },
  play: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primary,
  },
  off: { opacity: 0.5 },
  track: { flex: 1, height: 5, borderRadius: 3, backgroundColor: colors.line, overflow: 'hidden' },
  missing: { flex: 1, color: colors.mute, fontSize: 13, lineHeight: 18 },
  played: { height: 5, backgroundColor: colors.gold },
  time: { minWidth: 40, color: colors.mute, fontSize: 13, textAlign: 'right' },
  recorder: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 64,
    paddingHorizontal: 16,
    paddingVertical: 9,
    backgroundColor: colors.card,
    ...soft.bar(),
  },
  dot: { width: 11, height: 11, borderRadius: 6, backgroundColor: colors.live },
  state: { flex: 1, color: colors.ink, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16, borderRadius: 22 },
  cancel: { color: colors.ink, fontSize: 15, fontWeight: '700' },
  save: { backgroundColor: colors.gold },
  saveText: { color: '#2A0630', fontSize: 15, fontWeight: '800' },
}));
