import { useEffect, useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { SHORTEST_PASSWORD } from '#/account/enter';
import { type Passwords, passwordProblem, setPassword } from '#/account/finish';
import { GoogleButton } from '#/account/GoogleButton';
import { Note } from '#/account/Note';
import { onAccount } from '#/core/account';
import { useAction, useOutcome } from '#/core/async';
import { isNetworkError, plainError, STALE } from '#/core/errors';
import { Button, Field, leadsTo } from '#/core/kit';
import { themed } from '#/core/theme';

const PATIENCE = 8000;

interface Props {
  typed: Passwords;
  onType(typed: Passwords): void;
  /** A message that stays until the next try. */
  note: string;
  onDone(): void;
  /** There is no network to store the password by. */
  onOffline(): void;
}

export function PasswordStep({ typed, onType, note, onDone, onOffline }: Props) {
  const styles = useStyles();
  const [problem, setProblem] = useState<ReturnType<typeof passwordProblem>>(null);
  const [stale, setStale] = useState(false);
  useEffect(() => onAccount(() => setStale(false)), []);
  const second = useRef<TextInput>(null);
  const { first, again } = typed;
  const line = useOutcome();
  const saving = useAction(async () => {
    // Without a network, signing in anew may take half a minute to give up.
    const late = setTimeout(onOffline, PATIENCE);
    try {
      await setPassword(first);
      onDone();
    } catch (error) {
      if (isNetworkError(error)) return onOffline();
      setStale(plainError(error) === STALE);
      throw error;
    } finally {
      clearTimeout(late);
    }
  }, line);

  const type = (change: Partial<Passwords>) => {
    onType({ ...typed, ...change });
    setProblem(null);
  };
  const go = () => {
    const found = passwordProblem(typed);
    setProblem(found);
    line.clear();
    if (!found) saving.go();
  };

  return (
    <View style={styles.column}>
      <Field
        label="Password"
        secure
        placeholder="6 characters or more"
        autoComplete="new-password"
        hint="At least 6 characters (letters, numbers or both)"
        hintOk={first.length >= SHORTEST_PASSWORD}
        value={first}
        onChangeText={(text) => type({ first: text })}
        {...leadsTo(second)}
      />
      <Note text={problem?.field === 'first' ? problem.text : ''} />
      <Field
        ref={second}
        label="Type it again"
        secure
        placeholder="The same password"
        autoComplete="new-password"
        hint={again && (again === first ? 'Both passwords match' : 'Not the same yet')}
        hintOk={again === first}
        value={again}
        onChangeText={(text) => type({ again: text })}
        returnKeyType="go"
        onSubmitEditing={go}
      />
      <Note text={problem?.field === 'again' ? problem.text : (line.error ?? note)} />
      {stale && <GoogleButton onError={line.fail} />}
      <Button
        title={saving.busy ? 'Saving…' : 'Continue'}
        busy={saving.busy}
        onPress={go}
        style={styles.main}
      />
    </View>
  );
}

const useStyles = themed(() => ({
  column: { gap: 14 },
  main: { alignSelf: 'stretch', minHeight: 52 },
}));
