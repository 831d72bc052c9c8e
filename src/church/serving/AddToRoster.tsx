import { useEffect, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { addDuty, DAYS, type Found, findMembers } from '#/church/serving/data';
import { refreshRoster } from '#/church/serving/useRoster';
import { useAction, useLatest } from '#/core/async';
import { Chips } from '#/core/Choice';
import { addDays, comingSunday, dayKey } from '#/core/format';
import { Button, Card, IconButton, Press, useUi } from '#/core/kit';
import { MINISTRIES } from '#/core/ministries';
import { shortDate } from '#/core/months';
import { Answer } from '#/core/Page';
import { PersonRow } from '#/core/PersonRow';
import { size, themed, useTheme } from '#/core/theme';
import { Spoken } from '#/platform/errors';

const TEAMS = MINISTRIES.map(({ id, name }) => ({ key: id, label: name }));
const PAUSE = 300;

/** Where leaders put members on the roster, one after another. */
export function AddToRoster({ onClose }: { onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [ministry, setMinistry] = useState(TEAMS[0]!.key);
  const [day, setDay] = useState(comingSunday);
  const [member, setMember] = useState<Found | null>(null);
  const [role, setRole] = useState('');
  const [added, setAdded] = useState(false);
  const [days] = useState(() =>
    Array.from({ length: DAYS }, (_, after) => {
      const key = addDays(dayKey(), after);
      return { key, label: shortDate(key) };
    }),
  );
  const add = useAction(async () => {
    setAdded(false);
    if (!member) throw new Spoken('Pick a member first.');
    await addDuty({ ministry, day, member, role });
    setMember(null);
    setRole('');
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
      <Chips row label="Team" items={TEAMS} value={ministry} onPick={(key) => key && setMinistry(key)} />
      <Text style={styles.kicker}>DAY</Text>
      <Chips row label="Day" items={days} value={day} onPick={(key) => key && setDay(key)} />
      <Text style={styles.kicker}>MEMBER</Text>
      {member ? (
        <PersonRow
          card={member}
          size={30}
          line=""
          right={
            <Press onPress={() => setMember(null)} style={styles.change}>
              <Text style={ui.link}>Change</Text>
            </Press>
          }
        />
      ) : (
        <FindMember onPick={setMember} />
      )}
      <TextInput
        aria-label="Role"
        placeholder="Role (optional), e.g. Camera 1, Lead vocals"
        placeholderTextColor={colors.mute}
        maxLength={60}
        value={role}
        onChangeText={setRole}
        style={ui.input}
      />
      <Button title="Add to the roster" disabled={add.busy} onPress={() => void add.go()} />
      {(add.error || added) && (
        <Answer>
          <Text role="status" style={ui.mute}>
            {add.error ?? 'Added ✓ Add another, or close.'}
          </Text>
        </Answer>
      )}
    </Card>
  );
}

function FindMember({ onPick }: { onPick(member: Found): void }) {
  const ui = useUi();
  const { colors } = useTheme();
  const [text, setText] = useState('');
  const [found, setFound] = useState<Found[]>([]);
  const latest = useLatest();
  const wanted = text.trim();
  useEffect(() => {
    if (wanted.length < 2) {
      // Drops the answer that may still be on its way: the text it belongs to is gone.
      latest(Promise.resolve([]), setFound);
      return;
    }
    const timer = setTimeout(() => latest(findMembers(wanted), setFound, () => setFound([])), PAUSE);
    return () => clearTimeout(timer);
  }, [wanted]);
  return (
    <View>
      <TextInput
        aria-label="Member"
        placeholder="Type a name"
        placeholderTextColor={colors.mute}
        autoCorrect={false}
        value={text}
        onChangeText={setText}
        style={ui.input}
      />
      {found.map((member) => (
        <PersonRow
          key={member.id}
          card={member}
          size={28}
          line={member.username ? `@${member.username}` : ''}
          onPress={() => onPick(member)}
        />
      ))}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center' },
  grow: { flex: 1 },
  kicker: { color: colors.mute, fontSize: size.tiny, lineHeight: 16, fontWeight: '800', letterSpacing: 1 },
  change: { justifyContent: 'center', minHeight: 44, paddingLeft: 16 },
}));
