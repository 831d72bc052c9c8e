import { Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { radius, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

interface ToggleProps {
  icon: IconName;
  off: IconName;
  label: string;
  on: boolean;
  onPress(): void;
}

/** Whether a member comes in with the microphone, or the camera, on. */
function Toggle({ icon, off, label, on, onPress }: ToggleProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Press
      role="switch"
      aria-checked={on}
      aria-label={label}
      onPress={onPress}
      style={styles.toggle}
      held={ui.pressed}
    >
      <View style={[styles.circle, on ? styles.circleOn : styles.circleOff]}>
        <Icon name={on ? icon : off} size={20} color={on ? '#1B0320' : colors.danger} />
      </View>
      <View style={styles.fill}>
        <FitText style={styles.toggleText}>{label}</FitText>
        <Text style={ui.mute}>{on ? 'On' : 'Off'}</Text>
      </View>
    </Press>
  );
}

interface Wants {
  mic: boolean;
  cam: boolean;
}

/** What is switched on when the member comes in. */
export function Wishes({ wants, onChange }: { wants: Wants; onChange(wants: Wants): void }) {
  const styles = useStyles();
  return (
    <View style={styles.wishes}>
      <Toggle
        icon="mic"
        off="mic-off"
        label="Microphone"
        on={wants.mic}
        onPress={() => onChange({ ...wants, mic: !wants.mic })}
      />
      <Toggle
        icon="videocam"
        off="videocam-off"
        label="Camera"
        on={wants.cam}
        onPress={() => onChange({ ...wants, cam: !wants.cam })}
      />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  wishes: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  fill: { flex: 1, minWidth: 0 },
  toggle: {
    flexGrow: 1,
    flexBasis: 0,
    // Two stand side by side where there is room for their words.
    minWidth: 146,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 62,
    paddingHorizontal: 10,
    paddingVertical: 8,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  circle: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  circleOn: { backgroundColor: colors.gold },
  circleOff: { backgroundColor: 'rgba(214,69,69,0.14)' },
  toggleText: { color: colors.ink, fontSize: 15, lineHeight: 20, fontWeight: '700' },
}));
