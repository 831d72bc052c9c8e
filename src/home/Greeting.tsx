import { memo } from 'react';
import { useNow } from '#/core/clock';
import { Icon } from '#/core/Icon';
import { ease } from '#/core/motion';
import { size, themed, useTheme } from '#/core/theme';
import { greetingFor } from '#/home/greeting';
import { FitText } from '#/platform/FitText';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const APPEAR = [{ to: 1, ms: 700, ease: ease.cubicOut }];
const SEEN = ramp(0, 1);
const RISE = ramp(8, 0);

/** Greets the member in words that change with the time of day. */
export const Greeting = memo(function Greeting({ name }: { name: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { icon, line } = greetingFor(name, useNow());
  return (
    <Moving steps={APPEAR} opacity={SEEN} y={RISE} style={styles.greeting}>
      <Icon name={icon} size={17} color={colors.gold} />
      <FitText role="heading" least={0.8} style={styles.hello}>
        {line}
      </FitText>
    </Moving>
  );
});

const useStyles = themed(({ colors }) => ({
  greeting: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  hello: { flexShrink: 1, color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '700' },
}));
