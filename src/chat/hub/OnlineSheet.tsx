import { FlatList, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { commas, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, OnlineDot, Press, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { type OnlinePerson, useOnline, useOnlinePeople } from '#/social/presence';

interface Props {
  me: string | undefined;
  onClose(): void;
  onPerson(id: string): void;
  onSignIn(): void;
}

const titleOf = (count: number | null) => (count === null ? 'Online now' : `Online now · ${commas(count)}`);

/** Who is in the app now: for members by name, for guests only how many. */
export const OnlineSheet = ({ me, ...rest }: Props) =>
  me ? <People me={me} {...rest} /> : <HowMany {...rest} />;

function HowMany({ onClose, onSignIn }: Omit<Props, 'me'>) {
  const ui = useUi();
  const styles = useStyles();
  return (
    <BottomSheet title={titleOf(useOnline())} onClose={onClose}>
      <Text style={[ui.emptyText, styles.empty]}>Sign in to see who is here.</Text>
      <Button
        title="Sign in"
        style={styles.button}
        onPress={() => {
          onClose();
          onSignIn();
        }}
      />
    </BottomSheet>
  );
}

function People({ me, onClose, onPerson }: Omit<Props, 'me'> & { me: string }) {
  const styles = useStyles();
  const ui = useUi();
  const online = useOnline();
  const list = useOnlinePeople();
  const { data, members, guests } = list;
  const more = data ? members - data.length : 0;
  return (
    <BottomSheet list title={titleOf(data?.length ? members + guests : online)} onClose={onClose}>
      <FlatList
        keyboardShouldPersistTaps="handled"
        data={data}
        keyExtractor={({ id }) => id}
        style={styles.list}
        renderItem={({ item }) => (
          <Row
            of={item}
            mine={item.id === me}
            onPress={() => {
              onClose();
              if (item.id !== me) onPerson(item.id);
            }}
          />
        )}
        ListHeaderComponent={<ListState of={list} />}
        ListEmptyComponent={
          data ? <Text style={[ui.emptyText, styles.empty]}>Only guests are here right now.</Text> : null
        }
        ListFooterComponent={
          <>
            {more ? <Text style={[ui.mute, styles.rest]}>{`and ${commas(more)} more`}</Text> : null}
            {guests ? (
              <Text style={[ui.mute, styles.rest]}>{`+ ${plural(guests, 'guest')} not signed in`}</Text>
            ) : null}
          </>
        }
      />
    </BottomSheet>
  );
}

function Row({ of, mine, onPress }: { of: OnlinePerson; mine: boolean; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const name = mine ? `${of.name} (you)` : of.name;
  return (
    <Press aria-label={name} onPress={onPress} style={styles.row} held={styles.held}>
      <View>
        <Avatar path={of.avatar_path} name={of.name} size={44} />
        <OnlineDot />
      </View>
      <View style={styles.names}>
        <VerifiedName inRow name={name} verified={of.is_verified} numberOfLines={1} style={ui.strong} />
        <Text style={ui.mute}>In the chat now</Text>
      </View>
      {mine ? null : <Icon name="chevron-forward" size={18} color={colors.mute} />}
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  list: { flexShrink: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60, borderRadius: 14 },
  held: { backgroundColor: colors.raised },
  names: { flex: 1, minWidth: 0 },
  empty: { paddingVertical: 20 },
  button: { alignSelf: 'center' },
  rest: { paddingVertical: 8, textAlign: 'center' },
}));
