import { Text, View } from 'react-native';
import type { GroupPermissions } from '#/chat/group/data';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';

interface PermProps {
  icon: IconName;
  title: string;
  on: boolean;
  onText: string;
  offText: string;
  onChange(on: boolean): void;
  disabled?: boolean;
}

/** One right of a group as a switch. */
function Perm({ icon, title, on, onText, offText, onChange, disabled }: PermProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const line = on ? onText : offText;
  return (
    <Press
      role="switch"
      aria-checked={on}
      aria-label={`${title}: ${line}`}
      disabled={disabled}
      onPress={() => onChange(!on)}
      style={[styles.row, disabled && styles.dim]}
      held={styles.held}
    >
      <View style={styles.plate}>
        <Icon name={icon} size={19} color={colors.primary} />
      </View>
      <View style={styles.words}>
        <Text style={ui.strong}>{title}</Text>
        <Text style={ui.mute}>{line}</Text>
      </View>
      <View style={[styles.track, on && styles.trackOn]}>
        <View style={[styles.knob, on && styles.knobOn]} />
      </View>
    </Press>
  );
}

interface Props {
  value: Partial<GroupPermissions>;
  onChange(value: GroupPermissions): void;
  disabled?: boolean;
}

const EVERYONE = 'Everyone in the group';

/** What ordinary members may do. A switch is on where everybody may. */
export function GroupPerms({ value, onChange, disabled }: Props) {
  const styles = useStyles();
  const now: GroupPermissions = {
    only_admins_send: value.only_admins_send ?? false,
    only_admins_edit: value.only_admins_edit ?? true,
    members_can_add: value.members_can_add ?? false,
  };
  return (
    <View style={styles.card}>
      <Perm
        icon="chatbubbles-outline"
        title="Send messages"
        on={!now.only_admins_send}
        onText={EVERYONE}
        offText="Only admins (good for announcements)"
        onChange={(all) => onChange({ ...now, only_admins_send: !all })}
        disabled={disabled}
      />
      <View style={styles.rule} />
      <Perm
        icon="create-outline"
        title="Edit group name, photo and description"
        on={!now.only_admins_edit}
        onText={EVERYONE}
        offText="Only admins"
        onChange={(all) => onChange({ ...now, only_admins_edit: !all })}
        disabled={disabled}
      />
      <View style={styles.rule} />
      <Perm
        icon="person-add-outline"
        title="Add people"
        on={now.members_can_add}
        onText={EVERYONE}
        offText="Only admins"
        onChange={(members_can_add) => onChange({ ...now, members_can_add })}
        disabled={disabled}
      />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  card: { paddingHorizontal: 14, borderRadius: 18, backgroundColor: colors.card, ...soft.up(3) },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64, paddingVertical: 10 },
  dim: { opacity: 0.55 },
  held: { opacity: 0.7 },
  plate: {
    width: 38,
    height: 38,
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.raised,
  },
  words: { flex: 1, minWidth: 0 },
  track: { width: 46, height: 28, padding: 3, borderRadius: 14, backgroundColor: colors.line },
  trackOn: { backgroundColor: colors.gold },
  knob: { width: 22, height: 22, borderRadius: 11, backgroundColor: '#FFFFFF' },
  knobOn: { alignSelf: 'flex-end' },
  rule: { height: 1, backgroundColor: colors.line },
}));
