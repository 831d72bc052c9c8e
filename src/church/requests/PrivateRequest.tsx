import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { sendRequest } from '#/church/requests/data';
import { messageOf, requestOf } from '#/church/requests/request';
import { useDetails } from '#/church/useDetails';
import { accountNow } from '#/core/account';
import { quietly } from '#/core/async';
import { Tick } from '#/core/Choice';
import { today } from '#/core/clock';
import { SENDING, sendToChurch } from '#/core/contact';
import { Failure } from '#/core/Failure';
import { Heard } from '#/core/Heard';
import { Form } from '#/core/Held';
import { Icon } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Button, Card, Field, H, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { Answer } from '#/core/Page';
import { hasBackend } from '#/core/settings';
import { useTheme } from '#/core/theme';
import { useBegun, useSending, useTyped } from '#/core/typed';
import { Spoken } from '#/platform/errors';

/** A request that only the pastors read, and the member's own copies of earlier ones. */
export function PrivateRequest() {
  const ui = useUi();
  const { colors } = useTheme();
  const me = useDetails();
  const [copies, setCopies] = useKept(member.prayers);
  const [typed, setName] = useBegun<string | null>('request: name', null);
  const name = typed ?? me.name;
  const [hidden, setHidden] = useBegun('request: nameless', false);
  const [text, setText] = useTyped('request');
  const [sent, setSent] = useState('');

  const send = useSending('request', async () => {
    setSent('');
    if (!text.trim()) throw new Spoken('Write your prayer request first.');
    const form = { name, text, hidden };
    const asking = accountNow()?.user.id;
    if (hasBackend)
      await sendRequest(requestOf(form, me.phone)).catch(() => {
        throw new Spoken('It didn’t send. Check your internet and try again.');
      });
    const copy = { id: Date.now(), date: today(), text: text.trim() };
    // Whoever has signed in meanwhile is not to read it.
    if (accountNow()?.user.id === asking) quietly(() => setCopies((before) => [copy, ...before]));
    if (!hasBackend) sendToChurch(messageOf(form, me.phone));
    setText('');
    setSent(
      hasBackend
        ? 'Sent. Your request has gone straight to the ministry pastors. They will be praying with you. 🙏'
        : `Saved on this phone. ${SENDING}`,
    );
  });
  const drop = (id: number) => quietly(() => setCopies((before) => before.filter((copy) => copy.id !== id)));

  return (
    <Form>
      <Card style={styles.note}>
        <Icon name="lock-closed" size={22} color={colors.accent} />
        <View style={styles.words}>
          <Text style={ui.strong}>Only the ministry pastors see this</Text>
          <Text style={ui.mute}>
            Your request goes straight to the pastors. It is never posted on the Prayer wall, and no one else
            in the app can read it.
          </Text>
        </View>
      </Card>
      <Field
        label="Your name"
        placeholder="Your name"
        autoCapitalize="words"
        maxLength={LENGTHS.private_prayers.name}
        value={name}
        onChangeText={setName}
      />
      <Tick label="Keep my name private" on={hidden} onChange={setHidden} />
      <Field
        label="Prayer request"
        placeholder="Write your request here"
        multiline
        maxLength={LENGTHS.private_prayers.body}
        value={text}
        onChangeText={setText}
      />
      <Button
        title={send.busy ? 'Sending…' : 'Send to the pastors'}
        busy={send.busy}
        onPress={() => void send.go()}
      />
      {send.error && (
        <Answer>
          <Failure text={send.error} />
        </Answer>
      )}
      {sent !== '' && (
        <Answer>
          <Heard role="status" style={ui.body}>
            {sent}
          </Heard>
        </Answer>
      )}
      {copies.length > 0 && <H>Your requests</H>}
      {copies.map((copy) => (
        <Card key={copy.id}>
          <Text style={ui.mute}>{copy.date}</Text>
          <Text style={ui.body}>{copy.text}</Text>
          <Press onPress={() => drop(copy.id)} style={styles.drop}>
            <Text style={ui.link}>Remove from this phone</Text>
          </Press>
        </Card>
      ))}
    </Form>
  );
}

const styles = StyleSheet.create({
  note: { flexDirection: 'row', gap: 14 },
  words: { flex: 1, gap: 4 },
  drop: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: 44 },
});
