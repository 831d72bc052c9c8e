import { Text, View } from 'react-native';
import { canCall } from '#/calls/calls';
import { Avatar } from '#/core/Avatar';
import { firstName } from '#/core/format';
import { IconButton, Press } from '#/core/kit';
import type { Person } from '#/core/people';
import { themed } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { Dots } from '#/social/Dots';

const HERE = '#1E9A55';

interface Props {
  partner: Person;
  /** Whether the partner is here, and in words since when not. */
  seen: { online: boolean; line: string };
  typing: boolean;
  onBack(): void;
  onProfile(): void;
  onCall(video: boolean): void;
  onMenu(): void;
}

/** Who the conversation is with, whether they are here, and what can be done with it. */
export function Head({ partner, seen, typing, onBack, onProfile, onCall, onMenu }: Props) {
  const styles = useStyles();
  const { name, avatar_path, is_verified } = partner;
  const { online, line } = seen;
  const first = firstName(name, 'Member');
  const plain = styles.round;
  return (
    <View style={styles.head}>
      <IconButton icon="chevron-back" label="Back to messages" onPress={onBack} style={plain} />
      <Press
        aria-label={`View ${name}'s profile`}
        onPress={onProfile}
        style={styles.person}
        held={styles.held}
      >
        <View>
          <Avatar path={avatar_path} name={name} size={38} />
          {online ? <View style={styles.dot} /> : null}
        </View>
        <View style={styles.names}>
          <VerifiedName name={name} verified={is_verified} numberOfLines={1} style={styles.name} />
          {typing ? (
            <View aria-live="polite" style={styles.typing}>
              <Text style={[styles.line, styles.here]}>typing</Text>
              <Dots color={HERE} size={4} />
            </View>
          ) : (
            <Text numberOfLines={1} style={[styles.line, online && styles.here]}>
              {line || 'Private conversation'}
            </Text>
          )}
        </View>
      </Press>
      {canCall() ? (
        <>
          <IconButton
            icon="videocam-outline"
            label={`Video call ${first}`}
            onPress={() => onCall(true)}
            style={plain}
          />
          <IconButton
            icon="call-outline"
            label={`Voice call ${first}`}
            onPress={() => onCall(false)}
            style={plain}
          />
        </>
      ) : null}
      <IconButton icon="ellipsis-vertical" label="Chat options" onPress={onMenu} style={plain} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    paddingHorizontal: 4,
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  round: { backgroundColor: 'transparent', boxShadow: 'none' },
  person: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 52,
    paddingRight: 6,
    borderRadius: 14,
  },
  held: { opacity: 0.7 },
  dot: {
    position: 'absolute',
    right: -1,
    bottom: -1,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    backgroundColor: '#2EBD6B',
  },
  names: { flex: 1, minWidth: 0 },
  name: { color: colors.ink, fontSize: 16.5, lineHeight: 22, fontWeight: '800' },
  typing: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  line: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  here: { color: HERE, fontWeight: '700' },
}));
