import { memo } from 'react';
import { Animated } from 'react-native';
import { useNow } from '#/core/clock';
import { Icon } from '#/core/Icon';
import { ease, useTrack } from '#/core/motion';
import { size, themed, useTheme } from '#/core/theme';
import { greetingFor } from '#/home/greeting';
import { FitText } from '#/platform/FitText';

/** Greets the member in words that change with the time of day. */
export const Greeting = memo(function Greeting({ name }: { name: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { icon, line } = greetingFor(name, useNow());
  const shown = useTrack(1, 700, ease.cubicOut, 0);
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [8, 0] });
  return (
    <Animated.View style={[styles.greeting, { opacity: shown, transform: [{ translateY: rise }] }]}>
      <Icon name={icon} size={17} color={colors.gold} />
      <FitText role="heading" least={0.8} style={styles.hello}>
        {line}
      </FitText>
    </Animated.View>
  );
});

const useStyles = themed(({ colors }) => ({
  greeting: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  hello: { flexShrink: 1, color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '700' },
}));
