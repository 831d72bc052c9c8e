import { useState } from 'react';
import { Text, View } from 'react-native';
import { dayFrom, dropPledge, PLEDGES, type Pledge, savePledge } from '#/church/give/pledge';
import { useAmount } from '#/core/amount';
import { useAction, useOutcome } from '#/core/async';
import { Chips } from '#/core/Choice';
import { Failure } from '#/core/Failure';
import { money } from '#/core/format';
import { Icon } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { Button, Card, Field, Press, useUi } from '#/core/kit';
import { useClosing } from '#/core/navigation';
import { themed, useTheme } from '#/core/theme';

/** A reminder that the phone raises every month. */
export function PledgeCard() {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [pledge] = useKept(phone.pledge);
  const [open, setOpen] = useState(false);
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Icon name="notifications" size={20} color={colors.gold} />
        <Text style={[ui.strong, styles.title]}>Monthly pledge reminder</Text>
        <Press aria-expanded={open} hitSlop={10} onPress={() => setOpen(!open)}>
          <Text style={styles.link}>{pledge ? 'Change' : 'Set one'}</Text>
        </Press>
      </View>
      <Text style={ui.mute}>
        {pledge
          ? `We’ll remind you on day ${pledge.day} of every month to give ${money('UGX', pledge.amount)}${pledge.what ? ` (${pledge.what})` : ''}.`
          : 'Pick a day of the month and an amount, and the app reminds you every month.'}
      </Text>
      {open && <PledgeForm value={pledge} onSaved={() => setOpen(false)} />}
    </Card>
  );
}

function PledgeForm({ value, onSaved }: { value: Pledge | null; onSaved(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const [what, setWhat] = useState(value?.what ?? 'Tithe');
  const [amount, setAmount] = useState(value ? String(value.amount) : '');
  const field = useAmount(amount, setAmount);
  const [day, setDay] = useState(String(value?.day ?? 1));
  const outcome = useOutcome();
  const save = useAction(
    () => savePledge({ day: dayFrom(day), amount: Number(amount), what }, value),
    outcome,
  );
  const drop = useAction(async () => {
    if (value) await dropPledge(value);
  }, outcome);
  const busy = save.busy || drop.busy;
  const close = useClosing(onSaved);
  const finish = (done: boolean) => {
    if (done) close();
  };
  return (
    <>
      <Chips items={PLEDGES} value={what} label="What for" onPick={(key) => key && setWhat(key)} />
      <View style={styles.fields}>
        <View style={styles.amount}>
          <Field {...field} label="Amount (UGX)" />
        </View>
        <View style={styles.day}>
          <Field label="Day" value={day} onChangeText={setDay} keyboardType="number-pad" maxLength={2} />
        </View>
      </View>
      <Text style={ui.mute}>Day of the month: 1 to 28.</Text>
      <Failure text={outcome.error} />
      <Button title="Save reminder" look="gold" busy={busy} onPress={async () => finish(await save.go())} />
      {value && (
        <Press disabled={busy} hitSlop={10} onPress={async () => finish(await drop.go())} style={styles.off}>
          <Text style={ui.error}>Turn off</Text>
        </Press>
      )}
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flex: 1 },
  link: { color: colors.link, fontWeight: '700' },
  fields: { flexDirection: 'row', gap: 12 },
  amount: { flex: 2.4 },
  day: { flex: 1 },
  off: { alignSelf: 'center', padding: 8 },
}));
