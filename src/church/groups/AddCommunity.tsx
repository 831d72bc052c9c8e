import { Text, View } from 'react-native';
import { addGroup } from '#/church/groups/data';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Button, Card, Field, IconButton, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { Answer } from '#/core/Page';
import { themed } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';

const NEW = { name: '', place: '', meets: '', about: '' };

/** Where leaders add a home group. */
export function AddCommunity({ onClose, onDone }: { onClose(): void; onDone(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const [group, setGroup, sending] = useEntered('home group', NEW);
  const field = (key: keyof typeof NEW) => ({
    maxLength: LENGTHS.orvane_communities[key],
    value: group[key],
    onChangeText: (text: string) => setGroup((before) => ({ ...before, [key]: text })),
  });
  const close = useClosing(onClose);
  const add = useAction(async () => {
    if (group.name.trim().length < 2) throw new Spoken('Give it a name.');
    await sending(() => addGroup(group));
    close();
    onDone();
  });
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text style={[ui.strong, styles.title]}>New Orvane Community</Text>
        <IconButton icon="close" label="Close" onPress={onClose} />
      </View>
      <Field label="Name" placeholder="Name, e.g. Nile Hall Fellowship" {...field('name')} />
      <Field label="Place" placeholder="Where, e.g. Nile Hall, Room B12" {...field('place')} />
      <Field label="Meets" placeholder="When, e.g. Wednesdays, 8 pm" {...field('meets')} />
      <Field label="About" placeholder="A short line about it (optional)" multiline {...field('about')} />
      <Button title="Add community" busy={add.busy} onPress={() => void add.go()} />
      {add.error && (
        <Answer>
          <Failure text={add.error} />
        </Answer>
      )}
    </Card>
  );
}

const useStyles = themed(() => ({
  card: { gap: 14 },
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
}));
