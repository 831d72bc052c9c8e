import { useEffect, useRef, useState } from 'react';
import { Image, ScrollView, Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { two } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import type { DevotionDay } from '#/home/devotion/calendar';
import { MAP, mapOffset, mapScale, STEPS, STOPS } from '#/home/devotion/steps';
import way from '../../../assets/devotion-steps.png';

interface Props {
  /** The step that the page shows now. */
  on: number;
  day: DevotionDay;
  onPick(step: number): void;
}

/** The way through a devotion, drawn as a path with six stops. */
export function StepsMap({ on, day, onPick }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { condensed, condensedBold } = useFaces();
  const scroll = useRef<ScrollView>(null);
  const [width, setWidth] = useState(0);
  useEffect(() => {
    if (width) scroll.current?.scrollTo({ x: mapOffset(on, width), animated: true });
  }, [on, width]);

  const scale = mapScale(width);
  return (
    <ScrollView
      ref={scroll}
      horizontal
      showsHorizontalScrollIndicator={false}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={styles.scroll}
      contentContainerStyle={styles.scrolled}
    >
      <View style={{ width: MAP.width * scale, height: MAP.height * scale }}>
        <View style={[styles.map, { transform: [{ scale }], transformOrigin: 'top left' }]}>
          <Image source={way} accessible={false} style={styles.way} />
          {STEPS.map(({ key, label, icon, caption }, at) => {
            const { x, y } = STOPS[at]!;
            const here = at === on;
            const color = here ? colors.primary : colors.mute;
            return (
              <View key={key} style={styles.layer}>
                <Press
                  aria-label={`Step ${at + 1}: ${label}`}
                  aria-current={here ? 'step' : undefined}
                  onPress={() => onPick(at)}
                  style={[styles.stop, { left: x - 40, top: y - 40 }]}
                >
                  <Text allowFontScaling={false} style={[styles.step, condensed, here && styles.gold]}>
                    STEP
                  </Text>
                  <Text allowFontScaling={false} style={[styles.number, condensed, here && styles.here]}>
                    {two(at + 1)}
                  </Text>
                  {here && <View style={styles.dot} />}
                </Press>
                <Press
                  aria-label={`Go to ${label}`}
                  onPress={() => onPick(at)}
                  hitSlop={6}
                  style={[styles.caption, { left: x - 50, top: y > 100 ? 22 : 136 }]}
                >
                  <View style={styles.line}>
                    <Text allowFontScaling={false} style={[styles.small, condensed, { color }]}>
                      {two(at + 1)}
                    </Text>
                    <Icon name={icon} size={14} color={color} />
                  </View>
                  <Text
                    numberOfLines={1}
                    allowFontScaling={false}
                    style={[styles.label, condensedBold, { color: here ? colors.primary : colors.ink }]}
                  >
                    {label.toUpperCase()}
                  </Text>
                  <Text numberOfLines={2} allowFontScaling={false} style={styles.text}>
                    {caption(day)}
                  </Text>
                </Press>
              </View>
            );
          })}
        </View>
      </View>
    </ScrollView>
  );
}

const useStyles = themed(({ colors }) => ({
  scroll: { marginHorizontal: -16, flexGrow: 0 },
  scrolled: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 8 },
  map: { width: MAP.width, height: MAP.height },
  way: { position: 'absolute', width: MAP.width, height: MAP.height },
  layer: { position: 'absolute', top: 0, left: 0, width: 0, height: 0 },
  stop: {
    position: 'absolute',
    width: 74,
    height: 74,
    borderRadius: 37,
    alignItems: 'center',
    justifyContent: 'center',
  },
  step: { color: '#74607A', fontSize: 10, lineHeight: 13, letterSpacing: 1 },
  gold: { color: '#B26A00' },
  number: { color: '#74607A', fontSize: 22, lineHeight: 27 },
  here: { color: '#3A0A3E' },
  dot: {
    position: 'absolute',
    bottom: 9,
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: colors.gold,
  },
  caption: { position: 'absolute', width: 100, height: 64, alignItems: 'center' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  small: { fontSize: 11, lineHeight: 15 },
  label: { fontSize: 12, lineHeight: 16, letterSpacing: 0.6 },
  text: { color: colors.mute, fontSize: 10.5, lineHeight: 13, textAlign: 'center' },
}));
