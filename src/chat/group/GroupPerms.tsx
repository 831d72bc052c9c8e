import { View } from 'react-native';
import type { GroupPermissions } from '#/chat/group/data';
import { Switch } from '#/core/Switch';
import { themed } from '#/core/theme';

interface Props {
  value: Partial<GroupPermissions>;
  /** Gets what was switched. */
  onChange(change: Partial<GroupPermissions>): void;
  disabled?: boolean;
}

/** What ordinary members may do. A switch is on where everybody may. */
export function GroupPerms({ value, onChange, disabled }: Props) {
  const styles = useStyles();
  const now: GroupPermissions = {
    only_admins_send: value.only_admins_send ?? false,
    only_admins_edit: value.only_admins_edit ?? true,
    members_can_add: value.members_can_add ?? false,
  };
  const who = (everyone: boolean, otherwise = 'Only admins') =>
    everyone ? 'Everyone in the group' : otherwise;
  return (
    <View style={styles.card}>
      <Switch
        icon="chatbubbles-outline"
        label="Send messages"
        note={who(!now.only_admins_send, 'Only admins (good for announcements)')}
        on={!now.only_admins_send}
        onChange={(all) => onChange({ only_admins_send: !all })}
        disabled={disabled}
      />
      <View style={styles.rule} />
      <Switch
        icon="create-outline"
        label="Edit group name, photo and description"
        note={who(!now.only_admins_edit)}
        on={!now.only_admins_edit}
        onChange={(all) => onChange({ only_admins_edit: !all })}
        disabled={disabled}
      />
      <View style={styles.rule} />
      <Switch
        icon="person-add-outline"
        label="Add people"
        note={who(now.members_can_add)}
        on={now.members_can_add}
        onChange={(members_can_add) => onChange({ members_can_add })}
        disabled={disabled}
      />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  card: { paddingHorizontal: 14, borderRadius: 18, backgroundColor: colors.card, ...soft.up(3) },
  rule: { height: 1, backgroundColor: colors.line },
}));
