import { useState } from 'react';
import { ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { hostAction } from '#/calls/meetingData';
import { metaOf, shownName } from '#/calls/room/people';
import { Face } from '#/calls/room/Tile';
import { plainError } from '#/core/errors';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import type { Participant } from '#/platform/room';

const ROLES: Record<string, string> = {
  host: 'Host',
  leader: 'Church leader',
  guest: 'Guest (joined by link)',
};

interface Props {
  people: Participant[];
  hands: Record<string, boolean>;
  canModerate: boolean;
  meetingId: string;
  onClose(): void;
  notify(text: string): void;
}

/** Everybody in the meeting, and what the host can do about them. */
export function PeopleSheet({ people, hands, canModerate, meetingId, onClose, notify }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { height } = useWindowDimensions();
  const [busy, setBusy] = useState<string | null>(null);

  const act = async (key: string, action: 'mute_all' | 'mute' | 'remove', more?: object) => {
    setBusy(key);
    try {
      await hostAction(meetingId, action, more);
      notify(key === 'all' ? 'Everyone else is muted.' : 'Done.');
    } catch (error) {
      notify(plainError(error));
    } finally {
      setBusy(null);
    }
  };

  return (
    <BottomSheet
      list
      title={`People (${people.length})`}
      max={0.72}
      onClose={onClose}
      style={{ height: height * 0.72 }}
    >
      {canModerate && (
        <Button
          icon="mic-off"
          title={busy === 'all' ? 'Muting…' : 'Mute everyone else'}
          onPress={() => act('all', 'mute_all')}
          style={styles.all}
        />
      )}
      <ScrollView style={styles.list}>
        {people.map((person) => (
          <Row
            key={person.identity}
            person={person}
            hand={hands[person.identity] ?? false}
            moderate={canModerate ? act : undefined}
          />
        ))}
      </ScrollView>
      {canModerate && (
        <Text style={ui.mute}>
          You can mute people and turn off cameras. Only they can turn theirs back on.
        </Text>
      )}
    </BottomSheet>
  );
}

interface RowProps {
  person: Participant;
  hand: boolean;
  moderate?(key: string, action: 'mute' | 'remove', more: object): void;
}

function Row({ person, hand, moderate }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { identity, isLocal, mic, cam } = person;
  const { role, verified } = metaOf(person.metadata);
  const name = person.name || 'Guest';
  const shown = shownName(person);
  const button = (icon: IconName, label: string, onPress: () => void, isLast = false) => (
    <Press
      aria-label={label}
      onPress={onPress}
      style={[styles.small, isLast && styles.out]}
      held={ui.pressed}
    >
      <Icon name={icon} size={17} color="#FFFFFF" />
    </Press>
  );
  return (
    <View style={styles.row}>
      <Face person={person} size={38} />
      <View style={styles.names}>
        <VerifiedName
          name={hand ? `${shown}  ✋` : shown}
          verified={verified}
          style={ui.strong}
          numberOfLines={1}
        />
        <Text style={ui.mute}>{ROLES[role] ?? 'Member'}</Text>
      </View>
      <View
        role="img"
        aria-label={`Microphone ${mic ? 'on' : 'off'}, camera ${cam ? 'on' : 'off'}`}
        style={styles.state}
      >
        <Icon name={mic ? 'mic' : 'mic-off'} size={17} color={mic ? colors.ink : colors.danger} />
        <Icon name={cam ? 'videocam' : 'videocam-off'} size={17} color={cam ? colors.ink : colors.danger} />
      </View>
      {moderate && !isLocal && role !== 'host' && (
        <View style={styles.buttons}>
          {button('mic-off', `Mute ${name}`, () =>
            moderate(`${identity}a`, 'mute', { identity, kind: 'audio' }),
          )}
          {button('videocam-off', `Turn off ${name}'s camera`, () =>
            moderate(`${identity}v`, 'mute', { identity, kind: 'video' }),
          )}
          {button(
            'exit-outline',
            `Remove ${name}`,
            () => moderate(`${identity}r`, 'remove', { identity }),
            true,
          )}
        </View>
      )}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  all: { alignSelf: 'stretch', backgroundColor: colors.gold },
  list: { flexShrink: 1 },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 10,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  names: { flex: 1, minWidth: 120 },
  state: { flexDirection: 'row', gap: 6 },
  buttons: { flexDirection: 'row', gap: 4 },
  small: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.raised,
  },
  out: { backgroundColor: '#7A1420' },
}));
