import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Around, IconButton } from '#/core/kit';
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
  /** Says something where nothing is known of when they were here. */
  quiet?: string;
  /** Where the way back leads. */
  back: string;
  onBack(): void;
  onProfile(): void;
  /** What else can be done with the conversation. */
  children?: ReactNode;
}

/** Who a conversation is with, and whether they are here. */
export function PersonHead({ partner, seen, typing, quiet, back, onBack, onProfile, children }: Props) {
  const styles = useStyles();
  const { name, avatar_path, is_verified } = partner;
  const { online, line } = seen;
  return (
    <View style={styles.head}>
      <IconButton icon="chevron-back" label={back} onPress={onBack} bare />
      <Around onPress={onProfile} style={styles.person} held={styles.held}>
        <View>
          <Avatar path={avatar_path} name={name} size={38} />
          {online ? <View style={styles.dot} /> : null}
        </View>
        <View style={styles.names}>
          <VerifiedName
            name={name}
            verified={is_verified}
            numberOfLines={1}
            label={`View ${name}'s profile`}
            onPress={onProfile}
            style={styles.name}
          />
          {typing ? (
            <View aria-live="polite" style={styles.typing}>
              <Text style={[styles.line, styles.here]}>typing</Text>
              <Dots color={HERE} size={4} />
            </View>
          ) : (
            // As many lines as it takes: what stands last is the time.
            <Text style={[styles.line, online && styles.here]}>{line || quiet}</Text>
          )}
        </View>
      </Around>
      {children}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    padding: 4,
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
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
