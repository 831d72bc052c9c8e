import { useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { useAudio } from '#/platform/audio';
import { micPermission, type Recording, startRecording } from '#/platform/recorder';
import { fileAddress, keepFile } from './attachments';
import type { Memo } from './note';

const REFUSED = 'Allow the microphone for Halvo Orvane in your phone settings.';
const DEAD = 'The microphone could not start.';
/** So close to its end, a memo begins anew. */
const END = 0.2;

/** One voice memo with its own player. */
export function VoiceMemo({ memo, onDelete }: { memo: Memo; onDelete(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [address, setAddress] = useState<string | null>(null);
  useEffect(() => {
    let here = true;
    fileAddress(memo.uri).then((found) => here && setAddress(found));
    return () => {
      here = false;
    };
  }, [memo.uri]);
  const { player, state } = useAudio(address, { everyMs: 250 });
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
      <View style={styles.track}>
        <View style={[styles.played, { width: `${Math.min(100, (state.position / length) * 100)}%` }]} />
      </View>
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

/** Records a voice memo as long as it shows; leaving it keeps nothing. */
export function Recorder({ onDone, onCancel }: RecorderProps) {
  const styles = useStyles();
  const [elapsed, setElapsed] = useState(0);
  const [problem, setProblem] = useState('');
  const recording = useRef<Recording | null>(null);

  useEffect(() => {
    let here = true;
    const start = async () => {
      if (!(await micPermission())) return here && setProblem(REFUSED);
      const started = await startRecording();
      if (here) recording.current = started;
      else await started.cancel();
    };
    start().catch(() => here && setProblem(DEAD));
    const timer = setInterval(() => setElapsed(recording.current?.elapsed() ?? 0), 250);
    return () => {
      here = false;
      clearInterval(timer);
      recording.current?.cancel().catch(() => {});
      recording.current = null;
    };
  }, []);

  async function save() {
    const running = recording.current;
    recording.current = null;
    const seconds = Math.max(1, Math.round(elapsed / 1000));
    try {
      const file = await running?.stop();
      if (!file) throw new Error('Nothing was recorded');
      onDone({ type: 'audio', uri: await keepFile(file.uri, file.extension), seconds, at: Date.now() });
    } catch {
      onCancel();
    }
  }

  return (
    <View style={styles.recorder}>
      <View style={styles.dot} />
      <Text aria-live="polite" style={styles.state}>
        {problem || `Recording ${mmss(elapsed / 1000)}`}
      </Text>
      <Press onPress={onCancel} style={styles.button} held={styles.off}>
        <Text style={styles.cancel}>Cancel</Text>
      </Press>
      {!problem && (
        <Press onPress={save} style={[styles.button, styles.save]} held={styles.off}>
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
