import { useEffect, useMemo } from 'react';
import { Text, View } from 'react-native';
import { playing as reportPlaying } from '#/core/busy';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { useAudio } from '#/platform/audio';
import { SoundWave } from '#/social/players/SoundWave';
import { styles } from '#/social/players/soundStyles';
import { Tap } from '#/social/players/Tap';
import { BARS, wave } from '#/social/players/waveform';
import { useTone } from '#/social/talkStyles';

interface Props {
  url: string;
  /** Known length, until the player tells its own. */
  seconds?: number | null;
  mine?: boolean;
  title?: string;
  /** Plays as soon as it shows. */
  start?: boolean;
}

/** A recording with its player. */
export function Track({ url, seconds, mine, title, start = false }: Props) {
  const { player, state } = useAudio(url);
  const heights = useMemo(() => wave(BARS, title).map((value) => 4 + 18 * (0.25 + 0.75 * value)), [title]);
  // A browser can misread the length of what another one recorded.
  const known = seconds ?? 0;
  const duration = (state.duration > known - 1 ? state.duration : known) || 1;
  const share = state.position / duration;
  const tone = useTone(mine);

  useEffect(() => {
    if (start) player?.play();
  }, [player]);
  useEffect(() => {
    if (state.playing) reportPlaying();
  }, [state.playing, state.position]);

  const toggle = () => {
    if (!player) return;
    if (state.playing) {
      player.pause();
      return;
    }
    if (state.ended || state.position >= duration - 0.2) player.seek(0);
    player.play();
  };

  return (
    <View style={styles.row}>
      <Tap
        aria-label={state.playing ? 'Pause' : 'Play'}
        onPress={toggle}
        hitSlop={8}
        style={[styles.button, { backgroundColor: mine ? 'rgba(255,255,255,0.18)' : tone.mark }]}
        held={styles.held}
      >
        <Icon
          name={state.playing ? 'pause' : state.failed ? 'refresh' : 'play'}
          size={20}
          color="#FFFFFF"
          style={!state.playing && !state.failed && styles.playSign}
        />
      </Tap>
      <View style={styles.middle}>
        {title ? (
          <Text numberOfLines={1} style={[styles.title, { color: tone.ink }]}>
            {title}
          </Text>
        ) : null}
        <SoundWave heights={heights} played={share} mark={tone.mark} rest={tone.rest} />
      </View>
      <Text style={[styles.time, { color: tone.mute }]}>
        {mmss(state.playing || share > 0 ? state.position : duration)}
      </Text>
    </View>
  );
}
