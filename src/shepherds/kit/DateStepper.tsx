import { Text, View } from 'react-native';
import { addDays } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { themed } from '#/core/theme';
import { groupOf } from '#/platform/focus';
import { addMonths } from '#/shepherds/periods';

interface StepperProps {
  label: string;
  /** A day: "2026-12-20". */
  value: string;
  onChange(day: string): void;
  min?: string;
  max?: string;
}

/** A day, changed by steps. */
export function DateStepper({ label, value, onChange, min, max }: StepperProps) {
  const styles = useStyles();
  const ui = useUi();
  const last = max !== undefined && value >= max;
  const go = (day: string) => {
    const held = max && day > max ? max : day;
    onChange(min && held < min ? min : held);
  };
  const step = (name: string, icon: IconName, to: () => string, dim = false) => (
    <Press aria-label={name} onPress={() => go(to())} style={[styles.step, dim && styles.dim]}>
      <Icon name={icon} size={16} />
    </Press>
  );
  return (
    <View {...groupOf(label)} style={styles.field}>
      <Text style={ui.label}>{label}</Text>
      <View style={styles.stepper}>
        {step('A month earlier', 'play-back', () => addMonths(value, -1))}
        {step('A day earlier', 'chevron-back', () => addDays(value, -1))}
        <Heard numberOfLines={1} adjustsFontSizeToFit style={styles.day}>
          {phoneDate(value, 'year')}
        </Heard>
        {step('A day later', 'chevron-forward', () => addDays(value, 1), last)}
        {step('A month later', 'play-forward', () => addMonths(value, 1), last)}
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  field: { gap: 8 },
  stepper: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    borderRadius: 14,
    backgroundColor: colors.raised,
  },
  step: { width: 40, height: 48, alignItems: 'center', justifyContent: 'center' },
  dim: { opacity: 0.3 },
  day: { flex: 1, color: colors.ink, fontSize: 14, fontWeight: '700', textAlign: 'center' },
}));
