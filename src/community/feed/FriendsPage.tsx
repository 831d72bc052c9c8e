import { useState } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { ROSE } from '#/community/clip/look';
import { setFollowing } from '#/community/feed/marks';
import { useLoad } from '#/core/async';
import { Button, Press, useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import { matches } from '#/core/people';
import { SearchBox } from '#/core/SearchBox';
import { FullSheet } from '#/core/sheets';
import { Theme, themed, useTheme } from '#/core/theme';
import { type Suggested, suggestedPeople } from '#/social/people/find';

interface Props {
  onClose(): void;
  onProfile(id: string): void;
}

/** The username says more here than the role. */
const lineOf = ({ username, role_title }: Suggested): string =>
  username ? `@${username}` : role_title || 'Halvo Orvane family';

function People({ onProfile }: Pick<Props, 'onProfile'>) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { data, error, reload } = useLoad(suggestedPeople, []);
  const [text, setText] = useState('');
  const [changed, setChanged] = useState<Record<string, boolean>>({});
  const toggle = (id: string, on: boolean) => {
    setChanged((now) => ({ ...now, [id]: on }));
    setFollowing(id, on);
  };
  return (
    <View style={styles.page}>
      <SearchBox label="Search the church family" value={text} onChangeText={setText} />
      <Text role="heading" style={ui.strong}>
        People you may know
      </Text>
      {!data && !error && <ActivityIndicator color={colors.gold} aria-label="Loading" />}
      {!data && error && (
        <>
          <Text style={ui.error}>{error}</Text>
          <Button title="Try again" onPress={reload} />
        </>
      )}
      <FlatList
        data={data?.filter((card) => matches(card, text))}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }) => {
          const on = changed[item.id] ?? item.following;
          return (
            <View style={styles.row}>
              <PersonRow
                card={item}
                size={54}
                line={lineOf(item)}
                onPress={() => onProfile(item.id)}
                style={styles.person}
              />
              <Press
                aria-label={`${on ? 'Following' : 'Follow'} ${item.name}`}
                aria-pressed={on}
                onPress={() => toggle(item.id, !on)}
                style={[styles.button, on && styles.on]}
                held={ui.disabled}
              >
                <Text style={[styles.word, on && { color: colors.ink }]}>{on ? 'Following' : 'Follow'}</Text>
              </Press>
            </View>
          );
        }}
      />
    </View>
  );
}

/** Members to follow. */
export const FriendsPage = ({ onClose, onProfile }: Props) => (
  <Theme name="light">
    <FullSheet back title="Friends" onClose={onClose}>
      <People onProfile={onProfile} />
    </FullSheet>
  </Theme>
);

const useStyles = themed(({ colors }) => ({
  page: { flex: 1, width: '100%', maxWidth: 720, alignSelf: 'center', gap: 12, paddingHorizontal: 16 },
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
