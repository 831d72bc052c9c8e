import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Press } from '#/core/kit';
import { K } from '#/kids/kit/palette';
import { buzz } from '#/kids/kit/sounds';

interface ClayProps {
  color?: string;
  /** Darkens the edge below the face. */
  edge?: string;
  onPress?(): void;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  radius?: number;
  disabled?: boolean;
  label?: string;
}

const EDGE = 7;

/** A raised slab that sinks under a finger. */
export function Clay({
  color = K.pink,
  edge = 'rgba(0, 0, 0, 0.18)',
  onPress,
  children,
  style,
  radius = 26,
  disabled = false,
  label,
}: ClayProps) {
  const [down, setDown] = useState(false);
  const round = { borderRadius: radius };
  return (
    <Press
      name={label}
      aria-label={label}
      disabled={disabled}
      aria-disabled={disabled}
      onPress={() => {
        buzz();
        onPress?.();
      }}
      onPressIn={() => setDown(true)}
      onPressOut={() => setDown(false)}
      style={[round, disabled && styles.off, style]}
    >
      <View style={[styles.base, round, { backgroundColor: color }]}>
        <View style={[StyleSheet.absoluteFill, { backgroundColor: edge }]} />
      </View>
      <View style={[styles.face, round, { backgroundColor: color }, down && styles.pressed]}>
        <View style={[styles.shine, round]} />
        {children}
      </View>
    </Press>
  );
}

interface ClayTextProps extends Omit<ClayProps, 'children' | 'label' | 'radius' | 'edge'> {
  title: string;
  textColor?: string;
  icon?: string;
  small?: boolean;
}

/** A slab with an icon and words. */
export function ClayText({ title, textColor = '#fff', icon, small = false, ...clay }: ClayTextProps) {
  const slab = (
    <Clay label={title} {...clay}>
      <View style={[styles.row, small && styles.smallRow]}>
        {icon && (
          <Text allowFontScaling={false} style={[styles.icon, small && styles.smallIcon]}>
            {icon}
          </Text>
        )}
        <Text
          maxFontSizeMultiplier={1.2}
          style={[styles.title, small && styles.smallTitle, { color: textColor }]}
        >
          {title}
        </Text>
      </View>
    </Clay>
  );
  // Phones let what grows inside a centred column grow as high as the window; in a row it keeps to its words.
  return clay.style === undefined ? <View style={styles.alone}>{slab}</View> : slab;
}

const styles = StyleSheet.create({
  off: { opacity: 0.45 },
  // The edge begins lower than the face, or its dark corners would show above it.
  base: { ...StyleSheet.absoluteFill, top: EDGE, overflow: 'hidden' },
  face: { flexGrow: 1, marginBottom: EDGE, overflow: 'hidden' },
  pressed: { transform: [{ translateY: EDGE - 2 }] },
  shine: {
    position: 'absolute',
    top: 4,
    left: 10,
    right: 10,
    height: '38%',
    backgroundColor: 'rgba(255, 255, 255, 0.25)',
  },
  alone: { flexDirection: 'row' },
  row: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 15,
    paddingHorizontal: 22,
  },
  smallRow: { paddingVertical: 10, paddingHorizontal: 16 },
  icon: { fontSize: 22, color: '#000' },
  smallIcon: { fontSize: 18 },
  title: { fontSize: 19, fontWeight: '900', textAlign: 'center', flexShrink: 1 },
  smallTitle: { fontSize: 15 },
});
