import { useEffect, useRef, useState } from 'react';
import { Animated, Text, View } from 'react-native';
import { useFace } from '#/core/fonts';
import { two } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ease, NATIVE } from '#/core/motion';
import { size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

interface Props {
  index: number;
  count: number;
  label: string;
  caption: string;
  chapter: number;
  chapters: number;
  playing: boolean;
  /** Opens what the clip is about; absent when there is nothing to open. */
  open?: () => void;
  playPause(): void;
}

/** Under the picture: which clip it is, what it says, and its buttons. */
export function DeckBar(props: Props) {
  const { index, count, label, caption, chapter, chapters, playing, open, playPause } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const condensed = useFace('condensed');
  const words = (
    <>
      <FitText style={styles.label}>{label}</FitText>
      <Caption text={caption} pair={`${index}/${chapter}`} />
      {chapters > 1 && (
        <Text numberOfLines={1} style={styles.chapter}>
          Chapter {chapter + 1} of {chapters}
        </Text>
      )}
    </>
  );
  return (
    <View style={styles.bar}>
      <Text style={[styles.number, condensed]}>
        {two(index + 1)}
        <Text style={styles.of}>/{two(count)}</Text>
      </Text>
      <View style={styles.divider} />
      {open ? (
        <Press onPress={open} style={styles.words}>
          {words}
        </Press>
      ) : (
        <View style={styles.words}>{words}</View>
      )}
      {open && (
        <Press aria-label={`Open ${label}`} hitSlop={6} onPress={open} style={styles.open}>
          <Icon name="arrow-forward" size={18} color={colors.gold} />
        </Press>
      )}
      <Press aria-label={playing ? 'Pause' : 'Play'} hitSlop={6} onPress={playPause} style={styles.play}>
        <Icon name={playing ? 'pause' : 'play'} size={17} color="#22042A" />
      </Press>
    </View>
  );
}

/** Fades from one caption to the next; the first stands there at once. */
function Caption({ text, pair }: { text: string; pair: string }) {
  const styles = useStyles();
  const [shown, setShown] = useState({ text, pair });
  const seen = useRef(new Animated.Value(1)).current;
  useEffect(() => {
    if (shown.pair === pair) return;
    const fade = Animated.timing(seen, { toValue: 0, duration: 160, useNativeDriver: NATIVE });
    fade.start(({ finished }) => {
      if (!finished) return;
      setShown({ text, pair });
      Animated.timing(seen, {
        toValue: 1,
        duration: 320,
        easing: ease.cubicOut,
        useNativeDriver: NATIVE,
      }).start();
    });
  }, [pair]);
  return (
    <Animated.Text
      numberOfLines={1}
      style={[
        styles.caption,
        {
          opacity: seen,
          transform: [{ translateY: seen.interpolate({ inputRange: [0, 1], outputRange: [6, 0] }) }],
        },
      ]}
    >
      {shown.pair === pair ? text : shown.text}
    </Animated.Text>
  );
}

const useStyles = themed(({ colors }) => ({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 62, paddingHorizontal: 14 },
  number: { color: '#FFFFFF', fontSize: size.head },
  of: { color: 'rgba(255,255,255,0.55)', fontSize: size.small },
  divider: { width: 1, height: 28, backgroundColor: 'rgba(255,255,255,0.18)' },
  words: { flex: 1, justifyContent: 'center', paddingVertical: 8 },
  label: { color: colors.gold, fontSize: 10, fontWeight: '800', letterSpacing: 1.6 },
  caption: { color: '#FFFFFF', fontSize: size.body, lineHeight: 20, fontWeight: '700' },
  chapter: { color: 'rgba(255,255,255,0.65)', fontSize: size.tiny },
  open: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.5)',
  },
  play: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: '#FFFFFF',
  },
}));
