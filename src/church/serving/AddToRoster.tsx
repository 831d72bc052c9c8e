import { type Dispatch, type SetStateAction, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { addDuty, DAYS } from '#/church/serving/data';
import { refreshRoster } from '#/church/serving/useRoster';
import { Chips } from '#/core/Choice';
import { useDay } from '#/core/clock';
import { addDays, comingSunday } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Button, Card, IconButton, Input, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { MINISTRIES } from '#/core/ministries';
import { phoneDate } from '#/core/months';
import { Answer } from '#/core/Page';
import { PersonRow } from '#/core/PersonRow';
import type { MemberCard } from '#/core/people';
import { size, themed } from '#/core/theme';
import { useSending } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { PeopleSearch } from '#/social/people/PeopleSearch';

const TEAMS = MINISTRIES.map(({ id, name }) => ({ key: id, label: name }));

export interface NewDuty {
  ministry: string;
  /** Null until one is picked: the coming Sunday. */
  picked: string | null;
  member: MemberCard | null;
  role: string;
}
export const NEW_DUTY: NewDuty = { ministry: TEAMS[0]!.key, picked: null, member: null, role: '' };

interface Props {
  duty: NewDuty;
  onChange: Dispatch<SetStateAction<NewDuty>>;
  onClose(): void;
}

/** Where leaders put members on the roster, one after another. */
export function AddToRoster({ duty: { ministry, picked, member, role }, onChange, onClose }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const change = (more: Partial<NewDuty>) => onChange((now) => ({ ...now, ...more }));
  const today = useDay();
  // The form may have been open since a day that is over.
  const day = picked && picked >= today ? picked : comingSunday();
  const [added, setAdded] = useState(false);
  const days = useMemo(
    () =>
      Array.from({ length: DAYS }, (_, after) => {
        const key = addDays(today, after);
        return { key, label: phoneDate(key, 'weekday') };
      }),
    [today],
  );
  const add = useSending('duty', async () => {
    setAdded(false);
    if (!member) throw new Spoken('Pick a member first.');
    await addDuty({ ministry, day, member, role });
    change({ member: null, role: '' });
    setAdded(true);
    refreshRoster();
  });
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={[ui.strong, styles.grow]}>
          Add to the roster
        </Text>
        <IconButton icon="close" label="Close" onPress={onClose} />
      </View>
      <Text style={styles.kicker}>TEAM</Text>
      <Chips
        row
        label="Team"
        items={TEAMS}
        value={ministry}
        onPick={(key) => key && change({ ministry: key })}
      />
      <Text style={styles.kicker}>DAY</Text>
      <Chips row label="Day" items={days} value={day} onPick={(key) => key && change({ picked: key })} />
      <Text style={styles.kicker}>MEMBER</Text>
      {member ? (
        <PersonRow
          card={member}
          size={30}
          line=""
          right={
            <Press onPress={() => change({ member: null })} style={styles.change}>
              <Text style={ui.link}>Change</Text>
            </Press>
          }
        />
      ) : (
        <PeopleSearch
          label="Type a name"
          empty="No member of that name."
          withMe
          height={260}
          row={(card) => (
            <PersonRow
              card={card}
              size={28}
              line={card.username ? `@${card.username}` : ''}
              onPress={() => change({ member: card })}
            />
          )}
        />
      )}
      <Input
        aria-label="Role"
        placeholder="Role (optional), e.g. Camera 1, Lead vocals"
        maxLength={LENGTHS.serve_roster.role}
        value={role}
        onChangeText={(text) => change({ role: text })}
      />
      <Button title="Add to the roster" busy={add.busy} onPress={() => void add.go()} />
      {(add.error || added) && (
        <Answer>
          <Heard role="status" style={ui.mute}>
            {add.error ?? 'Added ✓ Add another, or close.'}
          </Heard>
        </Answer>
      )}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center' },
  grow: { flex: 1 },
  kicker: { color: colors.mute, fontSize: size.tiny, lineHeight: 16, fontWeight: '800', letterSpacing: 1 },
  change: { justifyContent: 'center', minHeight: 44, paddingLeft: 16 },
}));
