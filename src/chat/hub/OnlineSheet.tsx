import { FlatList, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { OnlineDot, Press, useUi } from '#/core/kit';
import type { MemberCard } from '#/core/people';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { useCards } from '#/social/cards';
import { useOnlinePeople } from '#/social/presence';

/** Verified members first, then by name. */
const byStanding = (a: MemberCard, b: MemberCard): number =>
  Number(b.is_verified ?? false) - Number(a.is_verified ?? false) || a.name.localeCompare(b.name);

interface Props {
  me: string | undefined;
  onClose(): void;
  onPerson(id: string): void;
}

/** Who is in the app now. Signals say only that somebody is here: who it is, their cards say. */
export function OnlineSheet({ me, onClose, onPerson }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const people = useOnlinePeople();
  const ids = people.flatMap(({ id }) => id ?? []);
  const cards = useCards(ids);
  const members = ids.flatMap((id) => cards.get(id) ?? []).sort(byStanding);
  const guests = people.length - ids.length;

  return (
    <BottomSheet title={`Online now · ${people.length}`} onClose={onClose}>
      <FlatList
        data={members}
        keyExtractor={({ id }) => id}
        style={styles.list}
        renderItem={({ item: { id, name, avatar_path, is_verified } }) => (
          <Press
            aria-label={id === me ? `${name} (you)` : name}
            onPress={() => {
              onClose();
              if (id !== me) onPerson(id);
            }}
            style={styles.row}
            held={styles.held}
          >
            <View>
              <Avatar path={avatar_path} name={name} size={44} />
              <OnlineDot />
            </View>
            <View style={styles.names}>
              <VerifiedName
                inRow
                name={id === me ? `${name} (you)` : name}
                verified={is_verified}
                numberOfLines={1}
                style={ui.strong}
              />
              <Text style={ui.mute}>In the chat now</Text>
            </View>
            {id === me ? null : <Icon name="chevron-forward" size={18} color={colors.mute} />}
          </Press>
        )}
        ListEmptyComponent={
          ids.length ? null : (
            <Text style={[ui.emptyText, styles.empty]}>Only guests are here right now.</Text>
          )
        }
        ListFooterComponent={
          guests ? (
            <Text style={[ui.mute, styles.guests]}>{`+ ${plural(guests, 'guest')} not signed in`}</Text>
          ) : null
        }
      />
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  list: { flexShrink: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60, borderRadius: 14 },
  held: { backgroundColor: colors.raised },
  names: { flex: 1, minWidth: 0 },
  empty: { paddingVertical: 20 },
  guests: { paddingVertical: 12, textAlign: 'center' },
}));
