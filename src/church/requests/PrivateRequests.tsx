import { useState } from 'react';
import { Text, View } from 'react-native';
import { markPrayedFor, type Request, readRequests } from '#/church/requests/data';
import { senderOf } from '#/church/requests/request';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Button, Card, Press, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { englishTime } from '#/core/months';
import { refreshRows, useRows } from '#/core/rows';
import { size, themed, useTheme } from '#/core/theme';

const KEY = ['private-requests'] as const;

/** What people ask the leaders to pray for. */
export function PrivateRequests() {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const requests = useRows(KEY, readRequests);
  const [all, setAll] = useState(false);
  const list = requests.data ?? [];
  const fresh = list.filter(({ prayed_at }) => !prayed_at);
  const shown = all ? list : fresh;
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Icon name="lock-closed" size={20} color={colors.accent} />
        <Text role="heading" style={[ui.strong, styles.title]}>
          Private prayer requests
        </Text>
        {fresh.length > 0 && <Text style={styles.badge}>{fresh.length} new</Text>}
      </View>
      <Text style={ui.mute}>
        Only leaders can see these. Members are told their request goes straight to the pastors.
      </Text>
      <ListState of={requests} empty="No private requests yet." />
      {list.length > 0 && shown.length === 0 && (
        <Text style={ui.body}>All requests have been prayed for.</Text>
      )}
      {shown.map((request) => (
        <One key={request.id} request={request} />
      ))}
      {list.length > fresh.length && (
        <Press onPress={() => setAll(!all)} style={styles.more}>
          <Text style={ui.link}>{all ? 'Show only new' : `Show all (${list.length})`}</Text>
        </Press>
      )}
    </Card>
  );
}

function One({ request }: { request: Request }) {
  const styles = useStyles();
  const ui = useUi();
  const mark = useAction(async () => {
    await markPrayedFor(request.id);
    refreshRows(KEY);
  });
  return (
    <View style={styles.one}>
      <Text style={ui.mute}>{`${senderOf(request)}\u00a0· ${englishTime(request.created_at)}`}</Text>
      <Text selectable style={ui.body}>
        {request.body}
      </Text>
      {request.prayed_at ? (
        <Text style={styles.done}>✓ Prayed for</Text>
      ) : (
        <Button title="Mark as prayed for" outline turns={mark.busy} onPress={() => void mark.go()} />
      )}
      <Failure text={mark.error} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flex: 1 },
  badge: {
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: 11,
    backgroundColor: colors.live,
    color: '#FFFFFF',
    fontSize: size.small,
    lineHeight: 17,
    fontWeight: '800',
  },
  one: { gap: 8, paddingTop: 12, borderTopWidth: 1, borderTopColor: colors.line },
  done: { color: colors.success, fontSize: size.note, lineHeight: 20, fontWeight: '700' },
  more: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: 44 },
}));
