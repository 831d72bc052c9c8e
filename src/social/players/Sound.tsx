import { useState } from 'react';
import { Text, View } from 'react-native';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { publicUrl } from '#/core/uploads';
import type { MessagePayload } from '#/social/message';
import { SoundWave } from '#/social/players/SoundWave';
import { styles } from '#/social/players/soundStyles';
import { Tap } from '#/social/players/Tap';
import { Track } from '#/social/players/Track';
import { BARS, wave } from '#/social/players/waveform';
import { useTone } from '#/social/talkStyles';

type SoundRow = Pick<MessagePayload, 'kind' | 'audio_path' | 'media_path' | 'media_name' | 'seconds'>;

interface Props {
  m: SoundRow;
  mine?: boolean;
}

/** A voice note or an audio file of a message. It costs no player and no data until it is tapped. */
export function Sound({ m, mine }: Props) {
  const [open, setOpen] = useState(false);
  const voice = m.kind === 'voice';
  const url = voice ? publicUrl('voice-notes', m.audio_path) : publicUrl('chat-media', m.media_path);
  const title = voice ? undefined : m.media_name || 'Audio';
  const tone = useTone(mine);
  if (open && url) return <Track url={url} seconds={m.seconds} mine={mine} title={title} start />;

  const length = m.seconds ? mmss(m.seconds) : voice ? '' : 'Audio';
  return (
    <Tap
      aria-label={`Play ${title ?? 'voice note'}`}
      onPress={() => setOpen(true)}
      style={styles.row}
      held={styles.held}
    >
      <View style={[styles.button, { backgroundColor: mine ? 'rgba(255,255,255,0.18)' : tone.mark }]}>
        <Icon
          name={voice ? 'play' : 'musical-notes'}
          size={20}
          color="#FFFFFF"
          style={voice && styles.playSign}
        />
      </View>
      <View style={styles.middle}>
        {title ? (
          <Text numberOfLines={1} style={[styles.title, { color: tone.ink }]}>
            {title}
          </Text>
        ) : null}
        <SoundWave
          heights={wave(BARS, title).map((value) => 4 + 14 * value)}
          mark={tone.mark}
          rest={tone.rest}
        />
      </View>
      <Text style={[styles.time, { color: tone.mute }]}>{length}</Text>
    </Tap>
  );
}
