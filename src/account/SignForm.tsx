import { type ComponentProps, useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import {
  type Entry,
  entryProblem,
  fieldsOf,
  type Mode,
  SHORTEST_PASSWORD,
  signIn,
  signUp,
} from '#/account/enter';
import { GoogleButton, OrLine } from '#/account/GoogleButton';
import { Note } from '#/account/Note';
import { PhotoPicker } from '#/account/PhotoPicker';
import { useAction, useFailing } from '#/core/async';
import { PartSwitch } from '#/core/Choice';
import { useFormLeaving } from '#/core/Confirm';
import { TAKEN } from '#/core/errors';
import { Form } from '#/core/Held';
import { HelpLink } from '#/core/HelpLink';
import { Button, Field } from '#/core/kit';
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

/** The form says one thing at a time: what the newest try came to. */
interface Said {
  text: string;
  /** What it concerns; otherwise it stands above the button. */
  field?: keyof Entry | 'google' | 'picture';
  good?: boolean;
}

interface Props {
  startMode: Mode;
  onLeave(): void;
}

/** The way in for those who are signed out: with Google, or with an email and a password. */
export function SignForm({ startMode, onLeave }: Props) {
  const styles = useStyles();
  const [mode, setMode] = useState(startMode);
  const [entry, setEntry] = useState<Entry>({ name: '', phone: '', email: '', password: '' });
  const [picture, setPicture] = useState<string | null>(null);
  const [said, say] = useState<Said>({ text: '' });
  const inputs = useRef<Partial<Record<keyof Entry, TextInput | null>>>({});
  const joins = mode === 'new';
  const saidAt = (field?: Said['field']) => (said.field === field ? said.text : '');
  const lineAt = (field?: Said['field']) => ({
    fail: (text: string) => say({ text, field }),
    clear: () => say({ text: '' }),
  });

  // Nobody gets in without the link in the mail: whoever has left the form meanwhile hears of it, too.
  const tellOfMail = useFailing((text) => say({ text, good: true }));
  const enter = useAction(async () => {
    if (!joins) return signIn(entry);
    const made = await signUp(entry, picture);
    if (made !== 'in') tellOfMail(new Spoken(MAILED[made]));
  }, lineAt());
  const choose = useAction(async (camera: boolean) => {
    const uri = await pickAvatar(camera && 'new member');
    if (uri) setPicture(uri);
  }, lineAt('picture'));
  const typed = picture !== null || Object.values(entry).some(Boolean);
  const begun = joins && typed && !enter.busy && !said.good;
  const question = useFormLeaving('Leave without creating an account?', begun, onLeave);
  const submit = () => {
    const problem = entryProblem(mode, entry);
    say(problem ?? { text: '' });
    if (problem) inputs.current[problem.field]?.focus();
    else enter.go();
  };

  const field = (key: keyof Entry, input: Omit<ComponentProps<typeof Field>, 'value' | 'onChangeText'>) => {
    const order = fieldsOf(mode);
    const next = order[order.indexOf(key) + 1];
    return (
      <View style={styles.field}>
        <Field
          ref={(made) => {
            inputs.current[key] = made;
          }}
          value={entry[key]}
          onChangeText={(text) => {
            setEntry((before) => ({ ...before, [key]: text }));
            if (said.field === key) say({ text: '' });
          }}
          returnKeyType={next ? 'next' : 'go'}
          submitBehavior={next ? 'submit' : 'blurAndSubmit'}
          onSubmitEditing={() => (next ? inputs.current[next]?.focus() : submit())}
          {...input}
        />
        {said.field === key && <Note text={said.text} />}
      </View>
    );
  };

  return (
    <Form>
      <View style={styles.form}>
        <PartSwitch items={MODES} value={mode} onPick={setMode} />
        <GoogleButton
          label={joins ? 'Sign up with Google' : 'Continue with Google'}
          message={saidAt('google')}
          onError={lineAt('google').fail}
        />
        <OrLine />
        {joins && (
          <>
            <PhotoPicker uri={picture} name={entry.name.trim()} onPick={choose.go} />
            <Note text={saidAt('picture')} />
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
        <Note text={saidAt()} good={said.good} />
        {joins && said.text === TAKEN && (
          <Button
            outline
            title="Sign in"
            onPress={() => {
              setMode('in');
              say({ text: '' });
            }}
          />
        )}
        <Button
          title={enter.busy ? 'Please wait' : joins ? 'Create account' : 'Sign in'}
          // An account made before the chosen picture is ready would go without it.
          disabled={choose.busy}
          busy={enter.busy}
          onPress={submit}
          style={styles.main}
        />
        <HelpLink text={joins ? 'Trouble creating an account?' : 'Trouble signing in?'} />
        {question}
      </View>
    </Form>
  );
}

const useStyles = themed(() => ({
  form: { gap: 16 },
  field: { gap: 8 },
  main: { alignSelf: 'stretch', minHeight: 52 },
}));
