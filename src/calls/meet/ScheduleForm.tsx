import { useState } from 'react';
import { Text, View } from 'react-native';
import { BusyButton } from '#/calls/meet/BusyButton';
import { MemberPicker } from '#/calls/meet/MemberPicker';
import { dayParts, type ScheduleRequest, scheduleRequest } from '#/calls/meetings';
import { Chips } from '#/core/Choice';
import { Failure } from '#/core/Failure';
import { addDays, dayKey, parseDay } from '#/core/format';
import { Field, Input, useUi } from '#/core/kit';
import type { MemberCard } from '#/core/people';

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

interface Props {
  busy: boolean;
  onSubmit(request: ScheduleRequest): void;
}

/** Plans a meeting for a later day. */
export function ScheduleForm({ busy, onSubmit }: Props) {
  const ui = useUi();
  const [days] = useState(() => nextDays(dayKey()));
  const [title, setTitle] = useState('');
  const [description, setDescription] = useState('');
  const [day, setDay] = useState(days[0]!.key);
  const [time, setTime] = useState('17:00');
  const [who, setWho] = useState<'all' | 'some'>('all');
  const [people, setPeople] = useState<MemberCard[]>([]);
  const [error, setError] = useState('');

  const submit = () => {
    const plan = {
      title,
      description,
      day: parseDay(day),
      time,
      everyone: who === 'all',
      people: people.map(({ id }) => id),
    };
    const request = scheduleRequest(plan, Date.now());
    setError(typeof request === 'string' ? request : '');
    if (typeof request !== 'string') onSubmit(request);
  };

  return (
    <>
      <Field
        label="Meeting name"
        placeholder="Meeting name, for example: Bible study"
        maxLength={80}
        value={title}
        onChangeText={setTitle}
      />
      <Field
        label="Description"
        placeholder="What is it about? (optional)"
        maxLength={500}
        multiline
        value={description}
        onChangeText={setDescription}
      />
      <Text style={ui.label}>Day</Text>
      <Chips row label="Day" items={days} value={day} onPick={(key) => key && setDay(key)} />
      <Text style={ui.label}>Time</Text>
      <Chips label="Time" items={TIMES} value={time} onPick={(key) => key && setTime(key)} />
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
        <Text style={ui.mute}>Or type a time:</Text>
        <Input
          aria-label="Time, 24-hour"
          placeholder="17:00"
          maxLength={5}
          keyboardType="numbers-and-punctuation"
          value={time}
          onChangeText={setTime}
          style={{ width: 96, textAlign: 'center' }}
        />
      </View>
      <Text style={ui.label}>Who is invited</Text>
      <Chips label="Who is invited" items={WHO} value={who} onPick={(key) => key && setWho(key)} />
      {who === 'some' && <MemberPicker picked={people} onPick={setPeople} height={260} />}
      <Text style={ui.mute}>
        After scheduling you can also share a link with people who don't have the app.
      </Text>
      <Failure text={error} />
      <BusyButton
        title="Schedule & invite"
        busyTitle="Scheduling…"
        busy={busy}
        disabled={busy}
        onPress={submit}
      />
    </>
  );
}
