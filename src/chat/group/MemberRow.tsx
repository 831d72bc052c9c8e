import { Text, View } from 'react-native';
import type { GroupMember } from '#/chat/group/data';
import { Avatar } from '#/core/Avatar';
import { IconButton, Press, useUi } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';

interface Props {
  who: GroupMember;
  /** The member's own row. */
  mine: boolean;
  onPress?(): void;
  /** Held by an admin: asks about the role. */
  onRole?(): void;
  onRemove?(): void;
}

export function MemberRow({ who, mine, onPress, onRole, onRemove }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Press
        aria-label={`${mine ? 'You' : who.name}${who.admin ? ', Group admin' : ''}`}
        accessibilityHint={onRole && 'Press and hold to change the role'}
        disabled={!onPress}
        onPress={onPress}
        onLongPress={onRole}
        style={styles.who}
        held={styles.held}
      >
        <Avatar path={who.avatar_path} name={who.name} size={44} />
        <View style={styles.names}>
          <VerifiedName
            inRow
            name={mine ? 'You' : who.name}
            verified={who.is_verified}
            numberOfLines={1}
            style={ui.strong}
          />
          {who.admin ? <Text style={ui.mute}>Group admin</Text> : null}
        </View>
      </Press>
      {onRemove ? (
        <IconButton
          icon="remove-circle-outline"
          label={`Remove ${who.name}`}
          color={colors.danger}
          onPress={onRemove}
          bare
        />
      ) : null}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  who: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 58,
    borderRadius: 14,
  },
  held: { backgroundColor: colors.raised },
  names: { flex: 1, minWidth: 0 },
}));
