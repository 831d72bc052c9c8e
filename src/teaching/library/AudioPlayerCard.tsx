import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { playing } from '#/core/busy';
import { clockText, dotted } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { GOLD, Theme, themed, useTheme } from '#/core/theme';
import { setAudioMode, useAudio } from '#/platform/audio';
import { takeTurn } from '#/platform/hush';
import type { TeachingRow } from '#/teaching/data';
import { saveOffline, sourceOf, useOffline, useSaving } from '#/teaching/library/offline';
import { rememberSpot, resumeAt } from '#/teaching/resume';
import { SeekBar } from '#/teaching/SeekBar';

const SPEEDS = [1, 1.25, 1.5, 2, 0.75];
const OPTIONS = { everyMs: 500 };

interface Props {
  item: TeachingRow;
  onClose(): void;
}

/** Plays one recording, from where the member stopped; it goes on while the app is away. */
export function AudioPlayerCard({ item, onClose }: Props) {
  // What plays keeps its source, also when a copy is saved or removed meanwhile. Null while it is looked for.
  const [source, setSource] = useState<string | null>(null);
  useEffect(() => {
    if (source !== null) return;
    let here = true;
    sourceOf(item).then((found) => here && setSource(found));
    return () => {
      here = false;
    };
  }, [source]);
  return (
    <Theme name="night">
      <Player item={item} source={source} onRetry={() => setSource(null)} onClose={onClose} />
    </Theme>
  );
}

function Player({ item, source, onRetry, onClose }: Props & { source: string | null; onRetry(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { player, state } = useAudio(source, OPTIONS);
  const { loaded, position, duration, ended, failed } = state;
  const [speed, setSpeed] = useState(1);
  const saved = useOffline()[item.id] !== undefined;
  const share = useSaving(item.id);
  const save = useAction(() => saveOffline(item));
  const started = useRef<typeof player>(null);
  const isTurn = useRef<() => boolean>(() => true);
  const spot = `t-${item.id}`;

  useEffect(() => {
    void setAudioMode({ background: true });
    return () => void setAudioMode({ background: false });
  }, []);
  // It has just been asked for. On a slow network something else may be by the time it has loaded.
  useEffect(() => {
    if (source === null) isTurn.current = takeTurn();
  }, [source]);
  useEffect(() => {
    if (!player || !loaded || started.current === player) return;
    started.current = player;
    resumeAt(spot).then((place) => {
      if (started.current !== player) return;
      if (place) player.seek(place);
      player.setRate(speed);
      if (isTurn.current()) player.play();
      // A phone stops sound in the background that its lock screen doesn't show.
      player.lockScreen({ title: item.title, artist: item.speaker ?? undefined });
    });
  }, [player, loaded]);
  useEffect(() => () => player?.lockScreen(null), [player]);
  // Follows the player directly, not by drawing: on a locked phone nothing is drawn.
  useEffect(
    () =>
      player?.subscribe((now) => {
        if (!now.playing) return;
        playing();
        rememberSpot(spot, now.position, now.duration);
      }),
    [player],
  );

  const seek = (seconds: number) => {
    player?.seek(seconds);
    if (duration) rememberSpot(spot, seconds, duration);
  };
  const skip = (seconds: number) => seek(Math.max(0, Math.min(duration - 1, position + seconds)));
  const toggle = () => {
    if (failed) return onRetry();
    if (state.playing) return player?.pause();
    if (ended) player?.seek(0);
    player?.play();
  };
  const faster = () => {
    const next = SPEEDS[(SPEEDS.indexOf(speed) + 1) % SPEEDS.length]!;
    setSpeed(next);
    player?.setRate(next);
  };
  const about = dotted(item.speaker, item.description);
  return (
    <LinearGradient colors={['#3A0A3E', '#22042A']} start={[0, 0]} end={[1, 1]} style={styles.card}>
      <View style={styles.top}>
        <View style={styles.art}>
          <Icon name="headset" size={26} color={GOLD} />
        </View>
        <View style={styles.words}>
          <Text numberOfLines={1} style={styles.title}>
            {item.title}
          </Text>
          {about ? (
            <Text numberOfLines={1} style={styles.about}>
              {about}
            </Text>
          ) : null}
        </View>
        <IconButton icon="close" label="Close player" onPress={onClose} style={styles.flat} />
      </View>
      <SeekBar current={position} duration={duration} onSeek={seek} />
      <View style={styles.times}>
        <Text style={styles.time}>{clockText(position)}</Text>
        <Text style={styles.time}>{duration ? clockText(duration) : '--:--'}</Text>
      </View>
      <View style={styles.controls}>
        <Press aria-label="Speed" onPress={faster} style={styles.sign}>
          <Text style={styles.speed}>{speed}×</Text>
        </Press>
        <Press aria-label="Back 15 seconds" onPress={() => skip(-15)} style={styles.sign}>
          <Icon name="play-back" size={24} color="#FFFFFF" />
        </Press>
        <Press aria-label={state.playing ? 'Pause' : 'Play'} onPress={toggle} style={styles.play}>
          {loaded || failed ? (
            <Icon
              name={failed ? 'refresh' : state.playing ? 'pause' : 'play'}
              size={28}
              color="#1B0320"
              style={!state.playing && !failed && styles.playSign}
            />
          ) : (
            <ActivityIndicator color="#1B0320" />
          )}
        </Press>
        <Press aria-label="Forward 30 seconds" onPress={() => skip(30)} style={styles.sign}>
          <Icon name="play-forward" size={24} color="#FFFFFF" />
        </Press>
        <Press
          aria-label={saved ? 'Saved on this phone' : 'Save to listen offline'}
          disabled={saved || share !== undefined}
          onPress={() => void save.go()}
          style={styles.sign}
        >
          {share === undefined ? (
            <Icon
              name={saved ? 'checkmark-circle' : 'download-outline'}
              size={24}
              color={saved ? colors.success : GOLD}
            />
          ) : (
            <Text style={styles.speed}>{Math.round(share * 100)}%</Text>
          )}
        </Press>
      </View>
      {(failed || save.error) && (
        <Heard role="alert" style={styles.message}>
          {failed ? 'It can’t be played now. Check your internet and try again.' : save.error}
        </Heard>
      )}
    </LinearGradient>
  );
}

const useStyles = themed(() => ({
  card: { gap: 6, padding: 16, borderRadius: 22 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 4 },
  art: {
    width: 52,
    height: 52,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  words: { flex: 1, minWidth: 0 },
  title: { color: '#FFFFFF', fontSize: 16, lineHeight: 21, fontWeight: '800' },
  about: { color: 'rgba(255,255,255,0.75)', fontSize: 12.5, lineHeight: 17 },
  flat: { backgroundColor: 'rgba(255,255,255,0.1)', boxShadow: 'none' },
  times: { flexDirection: 'row', justifyContent: 'space-between', marginTop: -8 },
  time: { color: 'rgba(255,255,255,0.8)', fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  controls: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    maxWidth: 360,
    width: '100%',
    alignSelf: 'center',
  },
  sign: { minWidth: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  speed: { color: '#FFFFFF', fontSize: 14.5, fontWeight: '800', fontVariant: ['tabular-nums'] },
  play: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  playSign: { marginLeft: 4 },
  message: { color: GOLD, fontSize: 13, lineHeight: 18, textAlign: 'center' },
}));
