import { useState } from 'react';
import { Text, View } from 'react-native';
import { type Joining, joinText } from '#/church/serving/roster';
import { useDetails } from '#/church/useDetails';
import { quietly, useAction } from '#/core/async';
import { SENDING, sendToChurch } from '#/core/contact';
import { Failure } from '#/core/Failure';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Button, Card, Field, useUi } from '#/core/kit';
import { MINISTRIES } from '#/core/ministries';
import { themed } from '#/core/theme';
import { useBegun, useTyped } from '#/core/typed';
import { Spoken } from '#/platform/errors';

const NOTHING = {};

/** The church's teams, and a message to join one. */
export function JoinTeam() {
  const styles = useStyles();
  const ui = useUi();
  const me = useDetails();
  const [asked, setAsked] = useKept(member.joinRequests);
  const [open, setOpen] = useState<string | null>(null);
  const [skills, setSkills] = useTyped('joining');
  const [typed, setTyped] = useBegun<Partial<typeof me>>('joining: details', NOTHING);
  const form: Joining = { ...me, ...typed, skills };
  const field = (key: keyof typeof me) => ({
    value: form[key],
    onChangeText: (text: string) => setTyped((before) => ({ ...before, [key]: text })),
  });
  const send = useAction(async (id: string, team: string) => {
    if (!form.name.trim() || !form.phone.trim())
      throw new Spoken('Enter your name and phone number so the team leader can reach you.');
    quietly(() => setAsked((before) => [...before.filter((one) => one !== id), id]));
    sendToChurch(joinText(team, form));
    setOpen(null);
    setSkills('');
  });
  return (
    <>
      <Text style={ui.body}>Choose a team you would like to serve in. {SENDING}</Text>
      {MINISTRIES.map(({ id, name, about }) => {
        const again = asked.includes(id);
        return (
          <Card key={id} style={styles.card}>
            <View>
              <Text style={ui.strong}>{name}</Text>
              <Text style={ui.body}>{about}</Text>
            </View>
            {open === id ? (
              <>
                <Field
                  label="Your name"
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
                  label="Skills or experience (optional)"
                  placeholder="Anything the team leader should know"
                  multiline
                  value={skills}
                  onChangeText={setSkills}
                />
                <Failure text={send.error} />
                <View style={styles.buttons}>
                  <Button title="Send request" onPress={() => void send.go(id, name)} />
                  <Button title="Cancel" outline onPress={() => setOpen(null)} />
                </View>
              </>
            ) : (
              <View style={styles.buttons}>
                <Button
                  title={again ? 'Ask again' : 'Join this team'}
                  outline={again}
                  label={`${again ? 'Ask again' : 'Join this team'}: ${name}`}
                  onPress={() => {
                    send.clear();
                    setOpen(id);
                  }}
                />
                {again && <Text style={styles.made}>✓ Request made</Text>}
              </View>
            )}
          </Card>
        );
      })}
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  made: { color: colors.success, fontSize: 14, lineHeight: 20, fontWeight: '700' },
}));
