import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { Action } from '#/calls/meet/Action';
import { ageText, dayParts, type Meeting, timeLeft, whenText } from '#/calls/meetings';
import { Icon } from '#/core/Icon';
import { Button, Card, useUi } from '#/core/kit';
import { radius, themed, useTheme } from '#/core/theme';

interface CardProps {
  meeting: Meeting;
  now: number;
  isHost: boolean;
  /** The member is entering this meeting. */
  busy: boolean;
  /** The member is entering a meeting, this one or another: none can be joined meanwhile. */
  disabled: boolean;
  onJoin(): void;
  onShare(): void;
  onInvite(): void;
  /** Why the last try failed. */
  children?: ReactNode;
}

export function LiveCard(props: CardProps) {
  const { meeting, now, isHost, busy, disabled, onJoin, onShare, onInvite, children } = props;
  const styles = useStyles();
  const ui = useUi();
  return (
    <Card>
      <View style={styles.head}>
        <View style={[styles.box, styles.round]}>
          <Icon name="people" size={22} color="#1B0320" />
        </View>
        <View style={styles.fill}>
          <Text numberOfLines={1} style={ui.strong}>
            {meeting.title}
          </Text>
          <Text style={ui.mute}>
            Host: {meeting.host_name}&nbsp;· {ageText(meeting.started_at!, now)}
          </Text>
        </View>
      </View>
      <View style={styles.actions}>
        <View aria-label={`Join ${meeting.title}`} role="group">
          <Button title={isHost ? 'Rejoin' : 'Join'} turns={busy} disabled={disabled} onPress={onJoin} />
        </View>
        <Action icon="share-social-outline" label="Share link" onPress={onShare} />
        <Action icon="person-add-outline" label="Invite members" onPress={onInvite} />
      </View>
      {children}
    </Card>
  );
}

interface PlannedProps extends CardProps {
  /** The host or a church leader. */
  leads: boolean;
  onStart(): void;
  onCancel(): void;
}

export function PlannedCard(props: PlannedProps) {
  const { meeting, now, isHost, leads, busy, disabled, children } = props;
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const at = meeting.scheduled_for!;
  const { weekday, day, month } = dayParts(new Date(at));
  const { text, soon } = timeLeft(at, now);
  return (
    <Card>
      <View style={styles.head}>
        <View style={styles.box}>
          <Text style={styles.small}>{month.toUpperCase()}</Text>
          <Text style={styles.day}>{day}</Text>
          <Text style={styles.small}>{weekday}</Text>
        </View>
        <View style={styles.fill}>
          <Text numberOfLines={2} style={ui.strong}>
            {meeting.title}
          </Text>
          <Text style={ui.mute}>
            {whenText(at).split(', ')[1]}&nbsp;· Host: {isHost ? 'you' : meeting.host_name}
          </Text>
        </View>
      </View>
      <View style={styles.actions}>
        <View style={[styles.pill, soon && styles.soon]}>
          <Text style={[styles.pillText, soon && { color: '#1B0320' }]}>{text}</Text>
        </View>
        {!meeting.invite_all && (
          <View style={styles.pill}>
            <Icon name="lock-closed" size={12} color={colors.mute} />
            <Text style={styles.pillText}>Invited only</Text>
          </View>
        )}
      </View>
      {meeting.description ? <Text style={ui.body}>{meeting.description}</Text> : null}
      <View style={styles.actions}>
        {leads && (
          <Button title="Start" icon="play" turns={busy} disabled={disabled} onPress={props.onStart} />
        )}
        {!leads && soon && <Button title="Join" turns={busy} disabled={disabled} onPress={props.onJoin} />}
        <Action icon="share-social-outline" label="Share link" onPress={props.onShare} />
        <Action icon="person-add-outline" label="Invite" onPress={props.onInvite} />
        {leads && <Action icon="close" label="Cancel" danger onPress={props.onCancel} />}
      </View>
      {children}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1, minWidth: 0, gap: 2 },
  box: {
    minWidth: 54,
    paddingHorizontal: 6,
    paddingVertical: 6,
    alignItems: 'center',
    borderRadius: 14,
    backgroundColor: colors.soft,
  },
  round: {
    width: 46,
    minWidth: 46,
    height: 46,
    justifyContent: 'center',
    borderRadius: 23,
    backgroundColor: colors.gold,
  },
  small: { color: colors.mute, fontSize: 11, lineHeight: 15, fontWeight: '700' },
  day: { color: colors.ink, fontSize: 20, lineHeight: 25, fontWeight: '800' },
  actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 11,
    paddingVertical: 5,
    borderRadius: radius.pill,
    backgroundColor: colors.soft,
  },
  soon: { backgroundColor: colors.gold },
  pillText: { color: colors.mute, fontSize: 12.5, lineHeight: 17, fontWeight: '700' },
}));
