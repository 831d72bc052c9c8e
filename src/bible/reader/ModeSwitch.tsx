import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, Text, View } from 'react-native';
import { accentOf } from '#/bible/constants';
import { useReader, useReaderState } from '#/bible/reader/reader';
import type { ReaderMode } from '#/bible/reader/state';
import { FIRST_NEW } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { NATIVE } from '#/core/motion';
import { themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

const PADDING = 4;
const GAP = 4;
/** Half a phone's width holds the longest, "Hebrew Interlinear". */
const LARGEST = 1.15;

/** English on one side, the original language on the other. */
export function ModeSwitch() {
  const styles = useStyles();
  const { colors, dark } = useTheme();
  const { setMode, setPanel, state } = useReader();
  const side = useReaderState((now) => now.side);
  const version = useReaderState((now) => now.version);
  const old = useReaderState(({ book }) => book < FIRST_NEW);
  const [width, setWidth] = useState(0);
  const at = useRef(new Animated.Value(side === 'orig' ? 1 : 0)).current;
  const thumb = (width - 2 * PADDING - GAP) / 2;
  useEffect(() => {
    const run = Animated.spring(at, {
      toValue: side === 'orig' ? 1 : 0,
      friction: 9,
      tension: 80,
      useNativeDriver: NATIVE,
    });
    run.start();
    return () => run.stop();
  }, [side]);

  const choose = (mode: ReaderMode) => {
    if (state.get().side !== mode) {
      tick();
      setMode(mode);
    } else if (mode === 'text') setPanel('versions');
  };
  const accent = accentOf(dark);
  const language = old ? 'Hebrew' : 'Greek';
  const part = (mode: ReaderMode, label: string, spoken: string, second: string, sign: ReactNode) => (
    <Press
      role="tab"
      aria-selected={side === mode}
      aria-label={spoken}
      onPress={() => choose(mode)}
      hitSlop={PADDING}
      style={styles.part}
    >
      {sign}
      <Text maxFontSizeMultiplier={LARGEST} style={[styles.label, side !== mode && styles.quiet]}>
        {label}
      </Text>
      <Text numberOfLines={1} maxFontSizeMultiplier={LARGEST} style={styles.second}>
        {second}
      </Text>
      {mode === 'text' && side === 'text' && <Icon name="chevron-down" size={13} color={colors.mute} />}
    </Press>
  );
  return (
    <View style={styles.place}>
      <View
        role="tablist"
        onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
        style={styles.switch}
      >
        {width > 0 && (
          <Animated.View
            style={[
              styles.thumb,
              {
                width: thumb,
                transform: [
                  { translateX: at.interpolate({ inputRange: [0, 1], outputRange: [0, thumb + GAP] }) },
                ],
              },
            ]}
          />
        )}
        {part(
          'text',
          version,
          `English, ${version}. Tap again to change version`,
          'English',
          <Icon name="book" size={15} color={side === 'text' ? accent : colors.mute} />,
        )}
        {part(
          'orig',
          language,
          `${language} interlinear`,
          'Interlinear',
          <Text
            allowFontScaling={false}
            style={[styles.letter, { color: side === 'orig' ? accent : colors.mute }]}
          >
            {old ? 'א' : 'Ω'}
          </Text>,
        )}
      </View>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  place: { width: '100%', maxWidth: 760, alignSelf: 'center', paddingHorizontal: 12, paddingBottom: 8 },
  switch: {
    flexDirection: 'row',
    gap: GAP,
    height: 44,
    padding: PADDING,
    borderRadius: 22,
    backgroundColor: colors.bg,
    ...soft.down(2),
  },
  thumb: {
    position: 'absolute',
    left: PADDING,
    top: PADDING,
    bottom: PADDING,
    borderRadius: 18,
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  part: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 18,
  },
  label: { color: colors.ink, fontSize: 14, lineHeight: 18, fontWeight: '800' },
  quiet: { color: colors.mute },
  second: { flexShrink: 1, color: colors.mute, fontSize: 12, lineHeight: 16 },
  letter: { fontSize: 17, lineHeight: 20, fontWeight: '700' },
}));
