import { LinearGradient } from 'expo-linear-gradient';
import { ActivityIndicator, Text, View } from 'react-native';
import { Icon, type IconName, type TwinIcon } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { radius, themed, useTheme } from '#/core/theme';

export function Hero() {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <LinearGradient
      colors={[colors.headerGlow, colors.headerTop]}
      start={[0, 0]}
      end={[1, 1]}
      style={styles.hero}
    >
      <View style={styles.sign}>
        <Icon name="videocam" size={26} color="#1B0320" />
      </View>
      <View style={styles.fill}>
        <Text role="heading" style={styles.title}>
          Meetings
        </Text>
        <Text style={styles.about}>
          Pray, study and fellowship together on video or voice, wherever you are.
        </Text>
      </View>
    </LinearGradient>
  );
}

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
        <Text numberOfLines={1} style={styles.toggleText}>
          {label}
        </Text>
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

interface ActionProps {
  icon: IconName | TwinIcon;
  label: string;
  onPress(): void;
  danger?: boolean;
}

/** Something small that can be done with a meeting. */
export function Action({ icon, label, onPress, danger }: ActionProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const color = danger ? colors.danger : colors.ink;
  return (
    <Press
      aria-label={label}
      onPress={onPress}
      style={[styles.action, danger && { borderColor: colors.danger }]}
      held={styles.held}
    >
      <Icon name={icon} size={16} color={color} />
      <Text style={[styles.actionText, { color }]}>{label}</Text>
    </Press>
  );
}

interface BusyButtonProps {
  title: string;
  /** In place of the title while the work runs. */
  busyTitle?: string;
  label?: string;
  icon?: IconName;
  busy: boolean;
  disabled: boolean;
  onPress(): void;
}

/** A button that says that its work is under way. */
export function BusyButton({ title, busyTitle = title, icon, busy, disabled, onPress }: BusyButtonProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.busy}>
      <Button title={busy ? busyTitle : title} icon={icon} disabled={disabled} onPress={onPress} />
      {busy && <ActivityIndicator color={colors.accent} />}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  wishes: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  hero: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 18, borderRadius: radius.card },
  sign: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 26,
    backgroundColor: colors.gold,
  },
  fill: { flex: 1, minWidth: 0 },
  title: { color: colors.onPrimary, fontSize: 22, lineHeight: 28, fontWeight: '800' },
  about: { color: colors.onPrimarySoft, fontSize: 14, lineHeight: 19 },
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
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: colors.line,
  },
  actionText: { fontSize: 13.5, lineHeight: 18, fontWeight: '700' },
  held: { opacity: 0.6 },
  busy: { flexDirection: 'row', alignItems: 'center', gap: 12 },
}));
