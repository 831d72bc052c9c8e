import { type ReactElement, type ReactNode, type RefObject, useRef, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useAccount } from '#/core/account';
import { useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import type { MemberCard } from '#/core/people';
import type { Rows } from '#/core/rows';
import { SearchBox } from '#/core/SearchBox';
import { themed } from '#/core/theme';
import { MOST_FOUND, type Suggested } from '#/social/people/find';
import { usePeople } from '#/social/people/usePeople';

const NOBODY: Rows<never[]> = { data: [], error: null, loading: false, reload() {} };

interface Props<Card extends MemberCard> {
  /** Of the search field, and its hint. */
  label: string;
  /** Who can be chosen before anything is typed. */
  offered?: Rows<Card[]>;
  /** Said when there is nobody of that name. */
  empty: string;
  /** Ids that aren't offered. */
  without?: string[];
  /** The member may choose themselves, too. */
  withMe?: boolean;
  /** Of the list inside a sheet or a form, the same for few and for many; without it the list fills the page. */
  height?: number;
  autoFocus?: boolean;
  /** Holds what is typed, for a search that goes on where it was closed. */
  searched?: RefObject<string>;
  /** Stands between the field and the list. */
  children?: ReactNode;
  row(card: Card | Suggested): ReactElement;
}

/** The members of the church to choose from, with a search among all of them. */
export function PeopleSearch<Card extends MemberCard>({
  label,
  offered,
  empty,
  without = [],
  withMe,
  height,
  autoFocus,
  searched,
  children,
  row,
}: Props<Card>) {
  const styles = useStyles();
  const ui = useUi();
  const [text, setText] = useState(searched?.current ?? '');
  const list = useRef<FlatList>(null);
  const people = usePeople(text, offered ?? NOBODY);
  const [account] = useAccount();
  const left = withMe || !account ? without : [...without, account.user.id];
  const found = people.data?.filter(({ id }) => !left.includes(id)) ?? null;
  return (
    <View style={height === undefined ? styles.page : styles.part}>
      <SearchBox
        label={label}
        autoFocus={autoFocus}
        busy={text !== '' && people.loading}
        value={text}
        onChangeText={(next) => {
          setText(next);
          if (searched) searched.current = next;
          // The best finds stand first.
          list.current?.scrollToOffset({ offset: 0, animated: false });
        }}
      />
      {children}
      <ListState of={{ ...people, data: found }} empty={text || offered ? empty : undefined} />
      <FlatList
        ref={list}
        data={found}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => row(item)}
        ListFooterComponent={
          people.data?.length === MOST_FOUND ? (
            <Text style={[ui.mute, styles.more]}>Type more of a name to find others.</Text>
          ) : null
        }
        keyboardShouldPersistTaps="handled"
        nestedScrollEnabled
        style={
          height === undefined ? styles.fill : [styles.short, offered ? { height } : { maxHeight: height }]
        }
      />
    </View>
  );
}

const useStyles = themed(() => ({
  page: {
    flex: 1,
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingTop: 10,
  },
  part: { gap: 8, flexShrink: 1 },
  fill: { flex: 1 },
  short: { flexGrow: 0, flexShrink: 1 },
  more: { paddingVertical: 16, textAlign: 'center' },
}));
