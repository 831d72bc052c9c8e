import { Text, View } from 'react-native';
import { shotLink } from '#/church/problems/data';
import { Press } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { useRows } from '#/core/rows';
import { FadeLayer } from '#/core/sheets';
import { themed } from '#/core/theme';

interface ShotProps {
  path: string | null;
  size?: number;
  /** Gets the picture's address. */
  onOpen(url: string): void;
}

/** The small picture of a report's screenshot; draws nothing without one. */
export function Shot({ path, size = 64, onOpen }: ShotProps) {
  const styles = useStyles();
  const link = useRows(['problem-shot', path], () => shotLink(path!), { when: path !== null }).data;
  if (!path) return null;
  const box = { width: size, height: 1.6 * size };
  return (
    <Press
      aria-label="Open the screenshot"
      disabled={!link}
      onPress={() => onOpen(link!)}
      style={[styles.box, box]}
    >
      {link && <Picture source={{ uri: link }} style={box} />}
    </Press>
  );
}

/** A picture over the whole screen; a tap anywhere closes it. */
export function Big({ url, onClose }: { url: string; onClose(): void }) {
  const styles = useStyles();
  return (
    <FadeLayer onClose={onClose} ms={200} style={styles.behind}>
      <Press aria-label="Close the screenshot" onPress={onClose} style={styles.page}>
        <Picture source={{ uri: url }} fit="contain" label="Screenshot" style={styles.picture} />
        <View style={styles.foot}>
          <Text style={styles.hint}>Tap to close</Text>
        </View>
      </Press>
    </FadeLayer>
  );
}

const useStyles = themed(({ colors }) => ({
  box: { overflow: 'hidden', borderRadius: 10, backgroundColor: colors.line },
  behind: { backgroundColor: 'rgba(0,0,0,0.92)' },
  page: { flex: 1, justifyContent: 'center' },
  picture: { width: '100%', height: '85%' },
  foot: { alignItems: 'center', paddingTop: 10 },
  hint: { color: '#FFFFFF', fontSize: 14, lineHeight: 20, fontWeight: '600' },
}));
