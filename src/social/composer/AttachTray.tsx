import { useEffect, useRef } from 'react';
import { Animated, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { NATIVE } from '#/core/motion';
import { themed } from '#/core/theme';

export interface AttachOption {
  /** Names the option. */
  k: string;
  icon: IconName;
  label: string;
  color: string;
  fn(): void;
}

function Option({ option, at }: { option: AttachOption; at: number }) {
  const styles = useStyles();
  const shown = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    const spring = Animated.spring(shown, {
      toValue: 1,
      friction: 7,
      tension: 90,
      delay: at * 28,
      useNativeDriver: NATIVE,
    });
    spring.start();
    return () => spring.stop();
  }, []);
  const from = (start: number, end: number) =>
    shown.interpolate({ inputRange: [0, 1], outputRange: [start, end] });
  return (
    <Animated.View
      style={[
        styles.cell,
        { opacity: shown, transform: [{ translateY: from(16, 0) }, { scale: from(0.85, 1) }] },
      ]}
    >
      <Press
        aria-label={`Send ${option.label.toLowerCase()}`}
        onPress={option.fn}
        style={styles.option}
        held={styles.held}
      >
        <View style={styles.pill}>
          <Icon name={option.icon} size={24} color={option.color} />
        </View>
        <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.label}>
          {option.label}
        </Text>
      </Press>
    </Animated.View>
  );
}

/** Everything that can be sent besides words. */
export function AttachTray({ options }: { options: AttachOption[] }) {
  const styles = useStyles();
  const { height } = useWindowDimensions();
  return (
    <View style={styles.tray}>
      <View style={styles.bar} />
      {/* On a low screen the field stays in sight and the last options are scrolled to. */}
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={{ maxHeight: Math.max(160, height - 300) }}
        contentContainerStyle={styles.grid}
      >
        {options.map((option, at) => (
          <Option key={option.k} option={option} at={at} />
        ))}
      </ScrollView>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  tray: {
    paddingHorizontal: 8,
    paddingTop: 8,
    paddingBottom: 10,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    backgroundColor: colors.card,
    ...soft.bar(),
  },
  bar: {
    alignSelf: 'center',
    width: 36,
    height: 4,
    marginBottom: 8,
    borderRadius: 2,
    backgroundColor: colors.mute,
    opacity: 0.35,
  },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: '25%' },
  option: { alignItems: 'center', gap: 6, paddingVertical: 8, borderRadius: 16 },
  held: { transform: [{ scale: 0.92 }] },
  pill: {
    width: 62,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.raised,
    ...soft.up(2),
  },
  label: { color: colors.ink, fontSize: 12, lineHeight: 16, fontWeight: '600' },
}));
