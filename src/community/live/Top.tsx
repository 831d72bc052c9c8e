import { useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useFollow } from '#/community/live/company';
import { compact, type LiveRoomSession } from '#/community/live/live';
import { Round } from '#/community/live/Round';
import { Avatar } from '#/core/Avatar';
import { backendNow } from '#/core/backend';
import { useNow } from '#/core/clock';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { GOLD } from '#/core/theme';
import type { Participant } from '#/platform/room';

interface Props {
  session: LiveRoomSession;
  hearts: number;
  viewers: Participant[];
  watching: number;
  pictureOf(identity: string): string | null;
  onViewers(): void;
  onClose(): void;
}

/** Whose live it is, since when, and who watches. */
export function Top({ session, hearts, viewers, watching, pictureOf, onViewers, onClose }: Props) {
  const { meeting, role } = session;
  const isHost = role === 'host';
  const hostName = meeting.host_name ?? 'Host';
  const { width } = useWindowDimensions();
  const { top } = useInsets();
  const [opened] = useState(backendNow);
  useNow(1000);
  const started = meeting.started_at ? Date.parse(meeting.started_at) : opened;
  const { offered, follow } = useFollow(meeting.host_id, !isHost);
  return (
    <View style={[styles.top, { top: top + 8 }]}>
      <View style={styles.row}>
        <View style={styles.chip}>
          <Avatar uri={pictureOf(meeting.host_id ?? '')} name={hostName} size={38} style={styles.gold} />
          <View style={[styles.shrink, { maxWidth: 0.3 * width }]}>
            <Text numberOfLines={1} style={styles.name}>
              {hostName}
            </Text>
            <View style={styles.count}>
              <Icon name="heart" size={11} color="#FFFFFF" />
              <Text aria-label={`${hearts} hearts`} style={styles.small}>
                {compact(hearts)}
              </Text>
            </View>
          </View>
          {offered && (
            <Press onPress={follow} style={styles.follow} held={styles.held}>
              <Text style={styles.followText}>Follow</Text>
            </Press>
          )}
        </View>
        <View style={styles.grow} />
        <Press
          aria-label={`${watching} watching`}
          onPress={onViewers}
          style={styles.watchers}
          held={styles.held}
        >
          {viewers.slice(0, 2).map(({ identity, name }, at) => (
            <Avatar
              key={identity}
              uri={pictureOf(identity)}
              name={name || '?'}
              size={30}
              style={at ? styles.over : undefined}
            />
          ))}
          <Text style={styles.name}>{compact(watching)}</Text>
        </Press>
        <Round icon="close" label={isHost ? 'End live' : 'Leave'} onPress={onClose} />
      </View>
      <View style={styles.row}>
        <View style={styles.pill}>
          <View style={styles.dot} />
          <Text style={styles.small}>LIVE {mmss((backendNow() - started) / 1000)}</Text>
        </View>
        <View style={styles.grow} />
        <View style={[styles.pill, { maxWidth: width / 2 }]}>
          <Icon name="radio" size={13} color="#FFFFFF" />
          <Text numberOfLines={1} style={[styles.small, styles.shrink]}>
            {meeting.title}
          </Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  top: { position: 'absolute', left: 10, right: 10, gap: 10, pointerEvents: 'box-none' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, pointerEvents: 'box-none' },
  grow: { flex: 1, pointerEvents: 'none' },
  shrink: { flexShrink: 1 },
  held: { opacity: 0.7 },
  chip: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 4,
    paddingRight: 12,
    borderRadius: 26,
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  gold: { borderWidth: 2, borderColor: GOLD },
  name: { color: '#FFFFFF', fontSize: 14, lineHeight: 18, fontWeight: '800' },
  count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  small: { color: '#FFFFFF', fontSize: 12.5, lineHeight: 17, fontWeight: '700' },
  follow: {
    minHeight: 34,
    marginRight: -6,
    paddingHorizontal: 14,
    justifyContent: 'center',
    borderRadius: 17,
    backgroundColor: GOLD,
  },
  followText: { color: '#1B0320', fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
  watchers: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44, paddingHorizontal: 6 },
  over: { marginLeft: -16 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 11,
    paddingVertical: 5,
    borderRadius: 14,
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#E53935' },
});
