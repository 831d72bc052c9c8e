import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import {
  begun,
  type Entry,
  entryProblem,
  fieldsOf,
  forgetBegun,
  type Mode,
  SHORTEST_PASSWORD,
  signIn,
  signUp,
} from '#/account/enter';
import { GoogleButton, OrLine } from '#/account/GoogleButton';
import { Note } from '#/account/Note';
import { PhotoPicker } from '#/account/PhotoPicker';
import { useAction, useFailing, useGone, useOutcome } from '#/core/async';
import { PartSwitch } from '#/core/Choice';
import { useLeaving } from '#/core/Confirm';
import { HelpLink } from '#/core/HelpLink';
import { Button, Field } from '#/core/kit';
import { useBackLayer } from '#/core/navigation';
import { Answer } from '#/core/Page';
import { themed } from '#/core/theme';
import { pickAvatar } from '#/core/uploads';
import { Spoken } from '#/platform/errors';

const MODES = [
  { key: 'in', label: 'Sign in' },
  { key: 'new', label: 'Create account' },
] as const;

const MAILED = {
  new: 'Account created. Check your email and press the link to confirm it, then sign in.',
  before:
    'You had signed up with this email already. Press the link in the newest mail, then sign in with the password that you chose the first time.',
};

interface Props {
  startMode: Mode;
  onLeave(): void;
}

/** The way in for those who are signed out: with Google, or with an email and a password. */
export function SignForm({ startMode, onLeave }: Props) {
  const styles = useStyles();
  const left = begun.use();
  const [password, setPassword] = useState('');
  const entry = { ...left, password };
  // Whoever has begun to create an account finds that again.
  const [mode, setMode] = useState(entry.name || entry.phone || entry.picture ? 'new' : startMode);
  const change = (part: Partial<typeof left>) => begun.set((now) => ({ ...now, ...part }));
  const said = useOutcome();
  const inputs = useRef<Partial<Record<keyof Entry, TextInput | null>>>({});
  const joins = mode === 'new';

  // What was sent waits in this form for the link in the mail, and in no other: whoever opens one next may be another.
  const sent = useRef(false);
  const gone = useGone();
  useEffect(() => () => void (sent.current && forgetBegun()), []);
  // Nobody gets in without that link: whoever has left the form meanwhile hears of it, too.
  const tellOfMail = useFailing(said.say);
  const enter = useAction(async () => {
    if (!joins) return signIn(entry);
    const made = await signUp(entry, entry.picture);
    if (made === 'in') return;
    sent.current = true;
    // Somebody may be filling in the next form by then.
    if (gone.current && begun.get() === left) forgetBegun();
    tellOfMail(new Spoken(MAILED[made]));
  }, said);
  const choose = useAction(async (camera: boolean) => {
    const picture = await pickAvatar(camera && 'new member');
    if (picture) change({ picture });
  }, said);
  const submit = () => {
    const problem = entryProblem(mode, entry);
    if (problem) said.fail(problem);
    else enter.go();
  };

  const isTyped = Object.values(entry).some(Boolean);
  const [leave, question] = useLeaving(
    'Leave without creating an account?',
    joins && isTyped && !enter.busy && !sent.current,
    () => {
      // What is still being sent may fail, and is then there again.
      if (!enter.busy) forgetBegun();
      onLeave();
    },
  );
  useBackLayer(isTyped, leave);

  const field = (key: keyof Entry, input: Omit<ComponentProps<typeof Field>, 'value' | 'onChangeText'>) => {
    const order = fieldsOf(mode);
    const next = order[order.indexOf(key) + 1];
    return (
      <Field
        ref={(made) => {
          inputs.current[key] = made;
        }}
        value={entry[key]}
        onChangeText={(text) => (key === 'password' ? setPassword(text) : change({ [key]: text }))}
        returnKeyType={next ? 'next' : 'go'}
        submitBehavior={next ? 'submit' : 'blurAndSubmit'}
        onSubmitEditing={() => (next ? inputs.current[next]?.focus() : submit())}
        {...input}
      />
    );
  };

  return (
    <View style={styles.form}>
      <PartSwitch items={MODES} value={mode} onPick={setMode} />
      <GoogleButton label={joins ? 'Sign up with Google' : 'Continue with Google'} onError={said.fail} />
      <OrLine />
      {joins && (
        <>
          <PhotoPicker uri={entry.picture} name={entry.name.trim()} onPick={choose.go} />
          {field('name', {
            label: 'Full name',
            placeholder: 'Your name, as the church knows you',
            autoComplete: 'name',
            autoCapitalize: 'words',
          })}
          {field('phone', {
            label: 'Phone number',
            placeholder: '07...',
            autoComplete: 'tel',
            inputMode: 'tel',
          })}
        </>
      )}
      {field('email', {
        label: 'Email',
        placeholder: 'name@example.com',
        autoComplete: 'email',
        inputMode: 'email',
        autoCapitalize: 'none',
        autoCorrect: false,
      })}
      {field('password', {
        label: 'Password',
        secure: true,
        placeholder: joins ? '6 characters or more' : 'Your password',
        autoComplete: joins ? 'new-password' : 'current-password',
        hint: joins ? 'At least 6 characters (letters, numbers or both)' : undefined,
        hintOk: entry.password.length >= SHORTEST_PASSWORD,
      })}
      {said.text !== '' && (
        <Answer>
          <Note text={said.text} good={!said.error} />
        </Answer>
      )}
      <Button
        title={enter.busy ? 'Please wait' : joins ? 'Create account' : 'Sign in'}
        // An account made before the chosen picture is ready would go without it.
        disabled={choose.busy}
        turns={enter.busy}
        onPress={submit}
        style={styles.main}
      />
      <HelpLink text={joins ? 'Trouble creating an account?' : 'Trouble signing in?'} />
      {question}
    </View>
  );
}

const useStyles = themed(() => ({
  form: { gap: 16 },
  main: { alignSelf: 'stretch', minHeight: 52 },
}));
