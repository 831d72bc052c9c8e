import { useState } from 'react';
import { Text, View } from 'react-native';
import { Note } from '#/account/Note';
import { useFormLeaving } from '#/core/Confirm';
import { SENDING, sendToChurch } from '#/core/contact';
import { type LocalMember, useMember } from '#/core/kept';
import { Button, Card, Field, useUi } from '#/core/kit';
import { size, themed } from '#/core/theme';

/** The details as a message to the church. */
export const introduction = ({ name, phone, email, community }: LocalMember): string =>
  [
    'New member sign-in (Halvo Orvane app)',
    `Name: ${name}`,
    `Phone: ${phone}`,
    email && `Email: ${email}`,
    community && `Orvane Community: ${community}`,
  ]
    .filter(Boolean)
    .join('\n');

/** For a build without a backend: the member's details, kept on this phone alone. */
export function Member({ onLeave }: { onLeave(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const [member, setMember, ready] = useMember();
  if (!ready) return null;
  if (!member) return <Details onSave={setMember} onLeave={onLeave} />;
  return (
    <View style={styles.column}>
      <Card>
        <Text style={ui.mute}>Signed in on this phone</Text>
        <Text style={styles.name}>{member.name}</Text>
        <Text style={ui.body}>{member.phone}</Text>
        {member.email ? <Text style={ui.body}>{member.email}</Text> : null}
        {member.community ? <Text style={ui.body}>Orvane Community: {member.community}</Text> : null}
      </Card>
      <Button
        title="Send my details to the church"
        onPress={() => sendToChurch(introduction(member))}
        style={styles.wide}
      />
      <Button title="Sign out" outline onPress={() => setMember(null)} style={styles.wide} />
      <Text style={ui.mute}>{SENDING}</Text>
    </View>
  );
}

interface DetailsProps {
  onSave(member: LocalMember): void;
  onLeave(): void;
}

function Details({ onSave, onLeave }: DetailsProps) {
  const styles = useStyles();
  const ui = useUi();
  const [form, setForm] = useState({ name: '', phone: '', email: '', community: '' });
  const [problem, setProblem] = useState('');
  const begun = Object.values(form).some(Boolean);
  const question = useFormLeaving('Leave without signing in?', begun, onLeave);
  const field = (key: keyof typeof form) => ({
    value: form[key],
    onChangeText: (text: string) => setForm((before) => ({ ...before, [key]: text })),
  });
  const save = () => {
    const name = form.name.trim();
    const phone = form.phone.trim();
    if (name && phone) onSave({ name, phone, email: form.email.trim(), community: form.community.trim() });
    else setProblem('Enter your name and phone number to sign in.');
  };
  return (
    <View style={styles.column}>
      <Text style={ui.body}>
        Sign in once and the app fills in your name on prayer requests and ministry sign-ups.
      </Text>
      <Field
        label="Full name"
        placeholder="Your name"
        autoComplete="name"
        autoCapitalize="words"
        {...field('name')}
      />
      <Field
        label="Phone number"
        placeholder="07..."
        autoComplete="tel"
        inputMode="tel"
        {...field('phone')}
      />
      <Field
        label="Email (optional)"
        placeholder="name@example.com"
        autoComplete="email"
        inputMode="email"
        autoCapitalize="none"
        autoCorrect={false}
        {...field('email')}
      />
      <Field
        label="Orvane Community or hostel (optional)"
        placeholder="Where you fellowship"
        {...field('community')}
      />
      <Note text={problem} />
      <Button title="Sign in" onPress={save} style={styles.wide} />
      <Text style={ui.mute}>Your details are saved on this phone.</Text>
      {question}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  column: { gap: 16 },
  name: { color: colors.ink, fontSize: size.big, lineHeight: 30, fontWeight: '800' },
  wide: { alignSelf: 'stretch', minHeight: 52 },
}));
