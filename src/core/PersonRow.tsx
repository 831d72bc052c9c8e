import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Press, useUi } from '#/core/kit';
import type { MemberCard } from '#/core/people';
import { themed } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';

type Shown = Pick<MemberCard, 'name' | 'username' | 'avatar_path' | 'is_verified' | 'role_title'>;

/** The line under a name in the app's lists. */
const secondLine = (card: Shown): string =>
  card.role_title || (card.username ? `@${card.username}` : 'Halvo Orvane family');

interface Props {
  card: Shown;
  /** The picture's width. */
  size?: number;
  /** In place of the role or username; an empty text leaves the line out. */
  line?: string;
  /** Name and line may take as many lines as they need. */
  wrap?: boolean;
  right?: ReactNode;
  onPress?(): void;
  style?: StyleProp<ViewStyle>;
}

/** One member in a list. */
export function PersonRow({ card, size = 44, line = secondLine(card), wrap, right, onPress, style }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const name = card.name || 'Member';
  const content = (
    <>
      <Avatar path={card.avatar_path} name={name} size={size} />
      <View style={styles.names}>
        <VerifiedName
          inRow={onPress !== undefined}
          name={name}
          verified={card.is_verified}
          style={ui.strong}
          numberOfLines={wrap ? undefined : 1}
        />
        {line ? (
          <Text numberOfLines={wrap ? undefined : 1} style={ui.mute}>
            {line}
          </Text>
        ) : null}
      </View>
      {right}
    </>
  );
  if (!onPress) return <View style={[styles.row, style]}>{content}</View>;
  return (
    <Press
      onPress={onPress}
      aria-label={line ? `${name}, ${line}` : name}
      style={[styles.row, style]}
      held={styles.held}
    >
      {content}
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingVertical: 6,
    borderRadius: 14,
  },
  held: { backgroundColor: colors.raised },
  names: { flex: 1, minWidth: 0 },
}));
