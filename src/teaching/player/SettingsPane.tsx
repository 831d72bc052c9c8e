import { ScrollView, Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { Button } from '#/core/kit';
import { themed } from '#/core/theme';
import { QUALITY_CHOICES, qualityLabel, qualityOf, SPEEDS } from '#/teaching/player/state';

interface Props {
  /** The site's name of the quality that shows now. */
  playing: string;
  quality: string;
  /** Null for live videos, which have no speed. */
  rate: number | null;
  onQuality(key: string): void;
  onRate(rate: number): void;
  onClose(): void;
}

const QUALITIES = QUALITY_CHOICES.map(({ key, label, note }) => ({
  key,
  label: note ? `${label} · ${note}` : label,
}));

export function SettingsPane({ playing, quality, rate, onQuality, onRate, onClose }: Props) {
  const styles = useStyles();
  return (
    <View style={styles.pane}>
      <ScrollView nestedScrollEnabled contentContainerStyle={styles.content}>
        <View style={styles.head}>
          <Text role="heading" style={styles.title}>
            Quality
          </Text>
          {playing ? <Text style={styles.quiet}>Now playing in {qualityLabel(playing)}</Text> : null}
        </View>
        <Chips
          label="Quality"
          items={QUALITIES}
          value={qualityOf(quality).key}
          onPick={(key) => key && onQuality(key)}
        />
        {rate !== null && (
          <>
            <Text role="heading" style={styles.title}>
              Speed
            </Text>
            <Chips label="Speed" items={SPEEDS} value={rate} onPick={(key) => key && onRate(key)} />
          </>
        )}
        <Text style={styles.quiet}>YouTube lowers the quality by itself when the internet is slow.</Text>
        <Button title="Done" look="gold" onPress={onClose} />
      </ScrollView>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  pane: {
    position: 'absolute',
    top: 10,
    right: 10,
    bottom: 10,
    width: '95%',
    maxWidth: 560,
    overflow: 'hidden',
    borderRadius: 18,
    backgroundColor: colors.card,
  },
  content: { gap: 12, padding: 16 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 10 },
  title: { color: colors.ink, fontSize: 15, lineHeight: 20, fontWeight: '800' },
  quiet: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
}));
