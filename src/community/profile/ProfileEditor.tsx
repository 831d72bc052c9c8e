import { useState } from 'react';
import { Text } from 'react-native';
import { type Birthday, birthdayOf, birthdayText } from '#/community/profile/birthday';
import type { AccountRecord } from '#/core/account';
import { Chips } from '#/core/Choice';
import { useLeaving } from '#/core/Confirm';
import { Failure } from '#/core/Failure';
import { Button, Field, useUi } from '#/core/kit';
import { MONTHS } from '#/core/months';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { useEntered } from '#/core/typed';
import { LIMITS, useProfileForm } from '#/social/profileForm';
import { UsernameField } from '#/social/UsernameField';

const MONTH_CHIPS = MONTHS.map((name, at) => ({ key: at + 1, label: name.slice(0, 3) }));

interface Props {
  account: AccountRecord;
  onClose(): void;
  onSaved(): void;
}

/** What others see of a member, for the member to change. */
export function ProfileEditor({ account, onClose, onSaved }: Props) {
  const ui = useUi();
  const close = useClosing(onClose);
  const saved = () => {
    close();
    onSaved();
  };
  const form = useProfileForm(account);
  const { text, input, username, problemOf } = form;
  // As with the texts, what was not touched follows the stored profile.
  const [chosen, setChosen] = useEntered<Partial<Birthday>>('birthday', {});
  const stored = birthdayOf(account.profile.birthday);
  const born = { ...stored, ...chosen };
  const birthday = birthdayText(born);
  const otherDay = birthday !== birthdayText(stored);
  const [wrong, setWrong] = useState('');
  const save = async () => {
    setWrong(birthday === undefined ? 'Birthday: pick a month and a day that exists.' : '');
    if (birthday === undefined) return;
    if (await form.save(otherDay ? { birthday } : {})) saved();
  };
  const changed = form.changed || otherDay;
  const [leave, question] = useLeaving('Leave without saving?', changed && !form.busy, onClose);
  const error = problemOf('name') || problemOf('username') || wrong || form.error;
  return (
    <BottomSheet
      title="Edit profile"
      onClose={leave}
      foot={
        <>
          <Failure text={error} />
          <Button
            title={form.busy ? 'Saving…' : 'Save'}
            look="gold"
            icon="checkmark"
            busy={form.busy}
            onPress={() => void save()}
          />
        </>
      }
    >
      <Field label="Name" autoCapitalize="words" {...input('name')} />
      <UsernameField
        label="Username"
        username={
          username.state === 'free' && username.line ? { ...username, line: `${username.line} ✓` } : username
        }
        problem=""
        {...input('username')}
      />
      <Field
        label={`Bio (${LIMITS.bio - text('bio').length} left)`}
        placeholder="A line about you, your ministry, your Didaru Zodevod…"
        multiline
        {...input('bio')}
      />
      <Field
        label="Life verse"
        placeholder="e.g. Philippians 4:13 I can do all things through Christ…"
        multiline
        {...input('life_verse')}
      />
      <Text style={ui.label}>Birthday 🎂 (day and month, so the church can celebrate you)</Text>
      <Chips
        row
        clearable
        label="Month"
        items={MONTH_CHIPS}
        value={born.month || null}
        onPick={(month) => setChosen((now) => ({ ...now, month: month ?? 0 }))}
      />
      <Field
        label="Day"
        placeholder="Day, e.g. 14"
        keyboardType="number-pad"
        value={born.day}
        onChangeText={(day) => setChosen((now) => ({ ...now, day: day.replace(/\D/g, '').slice(0, 2) }))}
      />
      {account.profile.is_admin && (
        <Field
          label="Badge on your profile (leaders)"
          placeholder="e.g. Media team, Worship team, Pastor"
          {...input('role_title')}
        />
      )}
      <Field
        label="Phone (only church leaders see it)"
        keyboardType="phone-pad"
        autoComplete="tel"
        {...input('phone')}
      />
      {question}
    </BottomSheet>
  );
}
