import { Text } from 'react-native';
import { niceDay, teamName } from '#/church/serving/roster';
import { useRoster } from '#/church/serving/useRoster';
import { ListState } from '#/core/ListState';
import { PersonRow } from '#/core/PersonRow';
import { RED, size, themed } from '#/core/theme';

/** Duties that need somebody else, for the leaders. */
export function SwapRequests() {
  const styles = useStyles();
  const roster = useRoster();
  const swaps = roster.data?.filter(({ status }) => status === 'swap') ?? null;
  return (
    <>
      <ListState of={{ ...roster, data: swaps }} empty="No swap requests. 🙌" />
      {swaps?.map(({ id, name, avatar_path, ministry, day }) => (
        <PersonRow
          key={id}
          card={{ name, avatar_path }}
          size={30}
          wrap
          line={`${teamName(ministry)}\u00a0· ${niceDay(day)}`}
          right={<Text style={styles.swap}>NEEDS SWAP</Text>}
        />
      ))}
    </>
  );
}

const useStyles = themed(() => ({
  swap: { color: RED, fontSize: size.tiny, lineHeight: 15, fontWeight: '800', letterSpacing: 0.8 },
}));
