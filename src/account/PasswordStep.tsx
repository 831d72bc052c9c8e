import { useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { SHORTEST_PASSWORD } from '#/account/enter';
import { type Passwords, passwordProblem, setPassword } from '#/account/finish';
import { Note } from '#/account/Note';
import { useAction } from '#/core/async';
import { Button, Field } from '#/core/kit';
import { themed } from '#/core/theme';

export function PasswordStep({ onDone }: { onDone(): void }) {
  const styles = useStyles();
  const [typed, setTyped] = useState<Passwords>({ first: '', again: '' });
  const [problem, setProblem] = useState<ReturnType<typeof passwordProblem>>(null);
  const second = useRef<TextInput>(null);
  const { first, again } = typed;
  const saving = useAction(() => setPassword(first));

  const type = (change: Partial<Passwords>) => {
    setTyped({ ...typed, ...change });
    setProblem(null);
  };
  const go = async () => {
    const found = passwordProblem(typed);
    setProblem(found);
    saving.clear();
    if (!found && (await saving.go())) onDone();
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
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => second.current?.focus()}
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
      <Note text={problem?.field === 'again' ? problem.text : saving.error} />
      <Button
        title={saving.busy ? 'Saving…' : 'Continue'}
        disabled={saving.busy}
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
