import { Text, View } from 'react-native';
import { ROSE } from '#/community/clip/look';
import { setFollowing, useFollowing } from '#/community/feed/marks';
import { Press, useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import { FullSheet } from '#/core/sheets';
import { Theme, themed, useTheme } from '#/core/theme';
import type { Suggested } from '#/social/people/find';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { useFamily } from '#/social/people/usePeople';

interface Props {
  onClose(): void;
  onProfile(id: string): void;
  say(text: string): void;
}

/** The username says more here than the role. */
const lineOf = ({ username, role_title }: Suggested): string =>
  username ? `@${username}` : role_title || 'Halvo Orvane family';

function Row({ card, onProfile, say }: Omit<Props, 'onClose'> & { card: Suggested }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const on = useFollowing(card.id, card.following);
  return (
    <View style={styles.row}>
      <PersonRow
        card={card}
        size={54}
        line={lineOf(card)}
        onPress={() => onProfile(card.id)}
        style={styles.person}
      />
      <Press
        aria-label={`${on ? 'Following' : 'Follow'} ${card.name}`}
        aria-pressed={on}
        onPress={() => setFollowing(card.id, !on, say)}
        style={[styles.button, on && styles.on]}
        held={ui.disabled}
      >
        <Text style={[styles.word, on && { color: colors.ink }]}>{on ? 'Following' : 'Follow'}</Text>
      </Press>
    </View>
  );
}

function People(props: Omit<Props, 'onClose'>) {
  const ui = useUi();
  return (
    <PeopleSearch
      label="Search the church family"
      offered={useFamily()}
      empty="No one found."
      row={(card) => <Row {...props} card={card} />}
    >
      <Text role="heading" style={ui.strong}>
        People you may know
      </Text>
    </PeopleSearch>
  );
}

/** Members to follow. */
export const FriendsPage = ({ onClose, ...props }: Props) => (
  <Theme name="light">
    <FullSheet back title="Friends" onClose={onClose}>
      <People {...props} />
    </FullSheet>
  </Theme>
);

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  person: { flex: 1, minWidth: 0 },
  button: {
    minWidth: 92,
    minHeight: 40,
    paddingHorizontal: 14,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: ROSE,
  },
  on: { backgroundColor: colors.line },
  word: { color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '800' },
}));
