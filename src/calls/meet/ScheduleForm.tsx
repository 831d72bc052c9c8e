import { Text, View } from 'react-native';
import { MemberPicker } from '#/calls/meet/MemberPicker';
import { scheduleMeeting } from '#/calls/meetingData';
import { dayParts, type Meeting, scheduleRequest } from '#/calls/meetings';
import type { Outcome } from '#/core/async';
import { Chips } from '#/core/Choice';
import { useDay } from '#/core/clock';
import { addDays, parseDay } from '#/core/format';
import { Button, Field, Input, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import type { MemberCard } from '#/core/people';
import { useBegun, useSending } from '#/core/typed';
import { Spoken } from '#/platform/errors';

const TIMES = [
  { key: '06:00', label: '6:00 AM' },
  { key: '09:00', label: '9:00 AM' },
  { key: '12:00', label: '12:00 PM' },
  { key: '15:00', label: '3:00 PM' },
  { key: '17:00', label: '5:00 PM' },
  { key: '19:00', label: '7:00 PM' },
  { key: '20:00', label: '8:00 PM' },
  { key: '21:00', label: '9:00 PM' },
];
const WHO = [
  { key: 'all', label: 'Everyone', icon: 'people' },
  { key: 'some', label: 'Choose people', icon: 'person-add' },
] as const;

function nextDays(today: string) {
  return Array.from({ length: 21 }, (_, at) => {
    const key = addDays(today, at);
    const { weekday, day, month } = dayParts(parseDay(key));
    return { key, label: `${['Today', 'Tmrw'][at] ?? weekday} ${day} ${month}` };
  });
}

const EMPTY = {
  title: '',
  description: '',
  day: '',
  time: '17:00',
  who: 'all' as 'all' | 'some',
  people: [] as MemberCard[],
};

/** The plan that a member has begun, and its way to the backend. */
export function usePlan(outcome: Outcome, onDone: (meeting: Meeting) => void) {
  const today = useDay();
  const [begun, setPlan] = useBegun('meeting plan', EMPTY);
  // Whoever has chosen no day, or one that has passed meanwhile, plans for today.
  const isAhead = begun.day > today;
  const plan = { ...begun, day: isAhead ? begun.day : today };
  const send = useSending(
    'meeting plan',
    async () => {
      const { day, who, people, ...words } = plan;
      const request = scheduleRequest(
        { ...words, day: parseDay(day), everyone: who === 'all', people: people.map(({ id }) => id) },
        Date.now(),
      );
      if (typeof request === 'string') throw new Spoken(request);
      const { meeting } = await scheduleMeeting(request);
      setPlan(EMPTY);
      onDone(meeting);
    },
    outcome,
  );
  const change = (part: Partial<typeof EMPTY>) => setPlan((now) => ({ ...now, ...part }));
  return { today, plan, change, busy: send.busy, go: send.go };
}

/** Plans a meeting for a later day. */
export function ScheduleForm({ today, plan, change, busy, go }: ReturnType<typeof usePlan>) {
  const ui = useUi();
  const days = nextDays(today);
  const { title, description, day, time, who, people } = plan;
  return (
    <>
      <Field
        label="Meeting name"
        placeholder="Meeting name, for example: Bible study"
        maxLength={LENGTHS.meetings.title}
        value={title}
        onChangeText={(title) => change({ title })}
      />
      <Field
        label="Description"
        placeholder="What is it about? (optional)"
        maxLength={LENGTHS.meetings.description}
        multiline
        value={description}
        onChangeText={(description) => change({ description })}
      />
      <Text style={ui.label}>Day</Text>
      <Chips row label="Day" items={days} value={day} onPick={(key) => key && change({ day: key })} />
      <Text style={ui.label}>Time</Text>
      <Chips label="Time" items={TIMES} value={time} onPick={(key) => key && change({ time: key })} />
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
        <Text style={ui.mute}>Or type a time:</Text>
        <Input
          aria-label="Time, 24-hour"
          placeholder="17:00"
          maxLength={5}
          keyboardType="numbers-and-punctuation"
          value={time}
          onChangeText={(time) => change({ time })}
          style={{ width: 96, textAlign: 'center' }}
        />
      </View>
      <Text style={ui.label}>Who is invited</Text>
      <Chips label="Who is invited" items={WHO} value={who} onPick={(key) => key && change({ who: key })} />
      {who === 'some' && (
        <MemberPicker picked={people} onPick={(people) => change({ people })} height={260} />
      )}
      <Text style={ui.mute}>
        After scheduling you can also share a link with people who don't have the app.
      </Text>
      <Button title={busy ? 'Scheduling…' : 'Schedule & invite'} busy={busy} onPress={go} />
    </>
  );
}
