import { StyleSheet, Text, View } from 'react-native';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { GOLD } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import type { Listen } from '#/teaching/book/listen';

/** Over the page while the voice reads. */
export function PlayerBar({ listen, night }: { listen: Listen; night: boolean }) {
  const { bottom } = useInsets();
  const playing = listen.now.use((now) => now.playing);
  const busy = listen.now.use((now) => now.busy);
  const rate = listen.now.use((now) => now.rate);
  return (
    <View
      role="toolbar"
      aria-label="Narration"
      style={[styles.bar, { bottom: bottom + 74 }, night && styles.night]}
    >
      <Press aria-label={`Speed ${rate}×`} onPress={listen.speed} style={styles.speed}>
        <Text allowFontScaling={false} style={styles.rate}>
          {rate}×
        </Text>
      </Press>
      <Press aria-label="Back a paragraph" onPress={() => listen.jump(-1)} style={styles.sign}>
        <Icon name="play-skip-back" size={19} color={CREAM} />
      </Press>
      <Press aria-label={playing ? 'Pause' : 'Play'} onPress={listen.toggle} style={styles.play}>
        <Icon
          name={busy ? 'hourglass' : playing ? 'pause' : 'play'}
          size={22}
          color={BROWN}
          style={!busy && !playing && styles.playSign}
        />
      </Press>
      <Press aria-label="Forward a paragraph" onPress={() => listen.jump(1)} style={styles.sign}>
        <Icon name="play-skip-forward" size={19} color={CREAM} />
      </Press>
      <Times listen={listen} />
      <Press aria-label="Stop listening" onPress={listen.stop} style={styles.sign}>
        <Icon name="close" size={20} color={CREAM} />
      </Press>
    </View>
  );
}

function Times({ listen }: { listen: Listen }) {
  const playing = listen.now.use((now) => now.playing);
  const time = listen.now.use((now) => `${mmss(now.time)} / ${mmss(now.dur)}`);
  return (
    <View style={styles.words}>
      <FitText style={styles.who}>{playing ? 'Veyla is reading' : 'Paused'}</FitText>
      <Text numberOfLines={1} style={styles.time}>
        {time}
      </Text>
    </View>
  );
}

/** What the member should know about the voice; a tap takes it away. */
export function Note({ listen }: { listen: Listen }) {
  const { bottom } = useInsets();
  const text = listen.now.use((now) => now.msg);
  if (!text) return null;
  return (
    <Press
      role="alert"
      aria-live="assertive"
      onPress={listen.clear}
      style={[styles.note, { bottom: bottom + 84 }]}
    >
      <Icon name="time-outline" size={22} color={GOLD} />
      <Text style={styles.noteText}>{text}</Text>
    </Press>
  );
}

const BROWN = '#2A1A0E';
const CREAM = '#FFF3DC';

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 12,
    right: 12,
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: 560,
    marginHorizontal: 'auto',
    height: 64,
    paddingHorizontal: 8,
    borderRadius: 32,
    backgroundColor: BROWN,
    boxShadow: '0px 8px 24px rgba(20,10,4,0.35)',
  },
  night: { backgroundColor: '#2A211A' },
  speed: {
    minWidth: 46,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: 'rgba(255,243,220,0.12)',
  },
  rate: { color: CREAM, fontSize: 13, fontWeight: '800' },
  sign: { width: 38, height: 48, alignItems: 'center', justifyContent: 'center' },
  play: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  playSign: { marginLeft: 3 },
  words: { flex: 1, minWidth: 0, paddingHorizontal: 4 },
  who: { color: CREAM, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  time: { color: 'rgba(255,243,220,0.75)', fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  note: {
    position: 'absolute',
    left: 16,
    right: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    maxWidth: 520,
    marginHorizontal: 'auto',
    padding: 16,
    borderRadius: 18,
    backgroundColor: BROWN,
    boxShadow: '0px 8px 24px rgba(20,10,4,0.35)',
  },
  noteText: { flex: 1, color: CREAM, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
