import { Text, View } from 'react-native';
import { Note } from '#/account/Note';
import type { AccountRecord } from '#/core/account';
import { useFormLeaving } from '#/core/Confirm';
import { Button, Card, Field, useUi } from '#/core/kit';
import { useClosing } from '#/core/navigation';
import { themed } from '#/core/theme';
import { LIMITS, useProfileForm } from '#/social/profileForm';
import { UsernameField } from '#/social/UsernameField';

interface Props {
  account: AccountRecord;
  /** True after a save, false when the member gave it up. */
  onDone(saved: boolean): void;
  onLeave(): void;
}

export function EditProfile({ account, onDone, onLeave }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { text, input, username, changed, problemOf, error, busy, save } = useProfileForm(account);
  const question = useFormLeaving('Leave without saving?', changed && !busy, onLeave);
  const saved = useClosing(() => onDone(true));
  return (
    <Card style={styles.card}>
      <Text role="heading" style={ui.strong}>
        Edit profile
      </Text>
      <Field
        label="Full name"
        placeholder="Your name"
        autoComplete="name"
        autoCapitalize="words"
        {...input('name')}
      />
      <Note text={problemOf('name')} />
      <UsernameField
        label={'Username (unique: small letters, numbers, _\u00a0or\u00a0.)'}
        username={username}
        problem={problemOf('username')}
        {...input('username')}
      />
      <Field
        label="Phone number (only church leaders see it)"
        placeholder="07..."
        autoComplete="tel"
        inputMode="tel"
        {...input('phone')}
      />
      <Field
        label={`Bio (${LIMITS.bio - text('bio').length} letters left)`}
        placeholder="A line about you: your ministry, your Orvane Community, a favourite verse…"
        multiline
        {...input('bio')}
      />
      <Note text={error} />
      <View style={styles.buttons}>
        <Button
          title={busy ? 'Saving…' : 'Save changes'}
          busy={busy}
          onPress={async () => {
            if (await save()) saved();
          }}
          style={styles.button}
        />
        <Button title="Cancel" outline onPress={() => onDone(false)} style={styles.button} />
      </View>
      {question}
    </Card>
  );
}

const useStyles = themed(() => ({
  card: { gap: 14 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1, minHeight: 52 },
}));
