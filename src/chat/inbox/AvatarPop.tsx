import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { Animated, Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { Ground, Layer } from '#/core/Layer';
import { NATIVE } from '#/core/motion';
import { useBackLayer } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { avatarUrl } from '#/core/uploads';

interface Props {
  person: { name: string; avatar_path: string | null };
  onClose(): void;
}

function Pop({ person, onClose }: Props) {
  const { width, height } = useWindowDimensions();
  const side = Math.min(300, width - 80, height / 2);
  const [full, setFull] = useState(false);
  const shown = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    const spring = Animated.spring(shown, { toValue: 1, friction: 7, tension: 90, useNativeDriver: NATIVE });
    spring.start();
    return () => spring.stop();
  }, []);
  useBackLayer(full, () => setFull(false));
  const source = { uri: avatarUrl(person.avatar_path) ?? '' };
  const scale = shown.interpolate({ inputRange: [0, 1], outputRange: [0.85, 1] });

  if (full)
    return (
      <Pressable aria-label="Close the picture" onPress={() => setFull(false)} style={styles.full}>
        <Picture source={source} fit="contain" style={StyleSheet.absoluteFill} />
        <Text style={[styles.name, styles.fullName]}>{person.name}</Text>
      </Pressable>
    );
  return (
    <View style={styles.dark}>
      <Ground label="Close" onPress={onClose} />
      <Animated.View
        role="dialog"
        aria-modal
        style={[styles.card, { width: side, height: side, opacity: shown, transform: [{ scale }] }]}
      >
        <Pressable
          aria-label={`${person.name}'s picture. Tap to see it full screen`}
          onPress={() => setFull(true)}
          style={StyleSheet.absoluteFill}
        >
          <Picture source={source} style={StyleSheet.absoluteFill} />
          <LinearGradient colors={['rgba(0,0,0,0.6)', 'rgba(0,0,0,0)']} style={styles.band}>
            <Text numberOfLines={1} style={styles.name}>
              {person.name}
            </Text>
          </LinearGradient>
        </Pressable>
      </Animated.View>
    </View>
  );
}

/** A member's picture, bigger, and by a tap over the whole screen. */
export const AvatarPop = (props: Props) => (
  <Layer onClose={props.onClose}>
    <Pop {...props} />
  </Layer>
);

const styles = StyleSheet.create({
  dark: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(10,2,14,0.55)',
  },
  card: { borderRadius: 22, overflow: 'hidden', backgroundColor: '#1B0320' },
  band: { padding: 14, paddingBottom: 30 },
  name: { color: '#FFFFFF', fontSize: 17, lineHeight: 23, fontWeight: '800' },
  full: { ...StyleSheet.absoluteFill, backgroundColor: '#000000' },
  fullName: { position: 'absolute', top: 54, left: 20, right: 20 },
});
