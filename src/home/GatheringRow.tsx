import { memo } from 'react';
import { Text, View } from 'react-native';
import type { ChurchEvent } from '#/church/events/types';
import { dotted } from '#/core/format';
import { eventStatus } from '#/core/gatherings';
import { Icon } from '#/core/Icon';
import { Card, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { themed, useTheme } from '#/core/theme';

/** The next gathering of the church. */
export const GatheringRow = memo(function GatheringRow({
  event,
  now,
  goTo,
}: {
  event: ChurchEvent;
  now: Date;
  goTo: GoTo;
}) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { state, label } = eventStatus(event, now);
  return (
    <Card onPress={() => goTo('more', { section: 'events' })} style={styles.card}>
      <View style={styles.square}>
        <Icon name="calendar" size={20} color={colors.primary} />
      </View>
      <View style={styles.words}>
        <View style={styles.status}>
          {state === 'live' && <View style={styles.dot} />}
          <Text style={[ui.mute, state === 'live' && styles.live, state === 'ended' && styles.ended]}>
            {label}
          </Text>
        </View>
        <Text style={ui.strong}>{event.title}</Text>
        <Text style={ui.mute}>{dotted(event.when, event.where)}</Text>
      </View>
      <Icon name="chevron-forward" size={18} color={colors.mute} />
    </Card>
  );
});

const useStyles = themed(({ colors }) => ({
  card: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  square: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.line,
  },
  words: { flex: 1, gap: 2 },
  status: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.live },
  live: { color: colors.live, fontWeight: '900' },
  ended: { fontWeight: '800' },
}));
