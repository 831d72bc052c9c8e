import { Text, View } from 'react-native';
import { CHURCH } from '#/core/church';
import { size, themed } from '#/core/theme';
import type { CatalogueVideo } from '#/teaching/catalogue/video';
import { ChannelLogo } from '#/teaching/watch/ChannelLogo';

/** Whose video it is, and a line about it. */
export function Channel({ video, about }: { video: CatalogueVideo; about: string }) {
  const styles = useStyles();
  return (
    <View style={styles.line}>
      <ChannelLogo />
      <View style={styles.words}>
        <Text numberOfLines={1} style={styles.name}>
          {video.channel || CHURCH.youtubeName}
        </Text>
        <Text numberOfLines={1} style={styles.about}>
          {about}
        </Text>
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0 },
  name: { color: colors.ink, fontSize: size.body, lineHeight: 20, fontWeight: '800' },
  about: { color: colors.mute, fontSize: size.note, lineHeight: 18 },
}));
