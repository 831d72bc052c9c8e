import { useEffect, useMemo, useRef, useState } from 'react';
import { Animated, PanResponder, StyleSheet, View } from 'react-native';
import { NATIVE } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { slotOf } from '#/home/cards/faces';
import { VideoView } from '#/platform/video';
import clip1 from '../../../assets/socials1.mp4';
import clip2 from '../../../assets/socials2.mp4';
import clip3 from '../../../assets/socials3.mp4';

const CLIPS = [clip1, clip2, clip3];
const SLOTS = [0, 1, 2];

/** Three small clips that take turns in front. */
export function Fan({ active }: { active: boolean }) {
  const [front, setFront] = useState(0);
  const places = useRef(SLOTS.map((slot) => new Animated.Value(slot))).current;
  const turn = (by: number) => setFront((before) => (before + by + 3) % 3);

  useEffect(() => {
    const moves = Animated.parallel(
      places.map((place, clip) =>
        Animated.spring(place, {
          toValue: slotOf(clip, front),
          friction: 8,
          tension: 70,
          useNativeDriver: NATIVE,
        }),
      ),
    );
    moves.start();
    return () => moves.stop();
  }, [front]);
  useEffect(() => {
    if (!active) return;
    const next = setTimeout(() => turn(1), 3500);
    return () => clearTimeout(next);
  }, [active, front]);

  const drag = useMemo(
    () =>
      PanResponder.create({
        onMoveShouldSetPanResponder: (_event, { dx, dy }) => Math.abs(dx) > 8 && Math.abs(dx) > Math.abs(dy),
        onPanResponderTerminationRequest: () => false,
        onPanResponderRelease(_event, { dx }) {
          if (Math.abs(dx) > 15) turn(dx < 0 ? 1 : -1);
        },
      }),
    [],
  );
  return (
    <View {...drag.panHandlers} style={styles.fan}>
      {CLIPS.map((clip, at) => {
        const follow = (outputRange: number[] | string[]) =>
          places[at]!.interpolate({ inputRange: SLOTS, outputRange: outputRange as number[] });
        return (
          <Animated.View
            key={clip}
            style={[
              styles.frame,
              {
                zIndex: slotOf(at, front) === 1 ? 2 : 1,
                transform: [
                  { translateX: follow([-15, 0, 15]) },
                  { rotate: follow(['-12deg', '0deg', '12deg']) },
                  { scale: follow([0.9, 1.12, 0.9]) },
                ],
              },
            ]}
          >
            <Clip src={clip} active={active} />
          </Animated.View>
        );
      })}
    </View>
  );
}

/** A silent clip that goes round while its tab is in front. */
const Clip = ({ src, active }: { src: number; active: boolean }) => (
  <View pointerEvents="none" style={StyleSheet.absoluteFill}>
    <VideoView source={src} playing={active} muted loop fit="cover" style={StyleSheet.absoluteFill} />
  </View>
);

const styles = StyleSheet.create({
  fan: { width: 62, height: 58, alignItems: 'center', justifyContent: 'center' },
  frame: {
    position: 'absolute',
    width: 30,
    height: 48,
    overflow: 'hidden',
    borderRadius: 7,
    borderWidth: 2,
    borderColor: GOLD,
    backgroundColor: '#22042A',
  },
});
