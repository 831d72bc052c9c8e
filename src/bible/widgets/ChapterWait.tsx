import { useEffect, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { accentOf } from '#/bible/constants';
import { ensureChapter } from '#/bible/text';
import { Icon } from '#/core/Icon';
import { Button, useUi } from '#/core/kit';
import { size, themed, useTheme } from '#/core/theme';

interface Props {
  version: string;
  /** Both counted from 0. */
  book: number;
  chapter: number;
}

/** Stands in the list while a chapter of a licensed version is on its way. */
export function ChapterWait({ version, book, chapter }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors, dark } = useTheme();
  const [failed, setFailed] = useState(false);
  const [tries, setTries] = useState(0);
  useEffect(() => {
    let asked = true;
    setFailed(false);
    ensureChapter(version, book, chapter).catch(() => asked && setFailed(true));
    return () => {
      asked = false;
    };
  }, [version, book, chapter, tries]);
  if (!failed) {
    return (
      <View style={styles.box} aria-live="polite">
        <ActivityIndicator color={accentOf(dark)} />
        <Text style={ui.mute}>{`Opening ${version}…`}</Text>
      </View>
    );
  }
  return (
    <View style={styles.box} role="alert" aria-live="assertive">
      <Icon name="cloud-offline-outline" size={34} color={colors.mute} />
      <Text style={styles.text}>
        This chapter needs the internet the first time. Connect and try again, or switch to KJV to read
        offline.
      </Text>
      <Button look="gold" title="Try again" icon="refresh" onPress={() => setTries(tries + 1)} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  box: { alignItems: 'center', alignSelf: 'center', gap: 14, maxWidth: 420, padding: 32 },
  text: { color: colors.ink, fontSize: size.body, lineHeight: 23, textAlign: 'center' },
}));
