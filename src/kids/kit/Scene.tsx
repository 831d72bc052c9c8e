import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Sprite } from '#/kids/kit/Sprite';
import type { ScenePage } from '#/kids/kit/sprites';

interface Props {
  page: ScenePage;
  w: number;
  h: number;
  radius?: number;
  children?: ReactNode;
}

/** A picture page: sky, hill and moving figures. */
export function Scene({ page: { bg, ground, sprites }, w, h, radius = 28, children }: Props) {
  return (
    <View style={[styles.scene, { width: w, height: h, borderRadius: radius }]}>
      <LinearGradient colors={bg} style={StyleSheet.absoluteFill} />
      {ground && (
        <View
          style={{
            position: 'absolute',
            left: -0.2 * w,
            right: -0.2 * w,
            bottom: -0.06 * h,
            height: h * (ground[1] / 100 + 0.06),
            backgroundColor: ground[0],
            borderTopLeftRadius: w,
            borderTopRightRadius: w,
          }}
        />
      )}
      {sprites.map((spec, i) => (
        <Sprite key={i} spec={spec} w={w} h={h} />
      ))}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ scene: { overflow: 'hidden' } });
