import { StyleSheet, Text, View } from 'react-native';
import { useDay } from '#/core/clock';
import { Icon } from '#/core/Icon';
import { Card, Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { useRows } from '#/core/rows';
import { useTheme } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { Label } from '#/shepherds/kit/Label';
import { readMyTasks } from '#/shepherds/people/data';
import { careOf, type Person } from '#/shepherds/people/person';

/** The care that the member has still to give, whatever group the person is in; nothing when there is none. */
export function MyTasks({ onOpen }: { onOpen(person: Person): void }) {
  const ui = useUi();
  const { colors } = useTheme();
  const { me } = useArea();
  const { data: tasks } = useRows(['sc', 'people', 'tasks'], () => readMyTasks(me));
  const today = useDay();
  if (!tasks?.length) return null;
  return (
    <Card>
      <Label>Care tasks assigned to you</Label>
      {tasks.map(({ care: { id, kind, due_on }, person }) => {
        const { label, icon } = careOf(kind);
        const late = due_on !== null && due_on < today;
        return (
          <Press key={id} onPress={() => onOpen(person)} style={styles.row}>
            <Icon name={icon} size={18} color={colors.primary} />
            <View style={styles.words}>
              <Text style={ui.strong}>{person.full_name}</Text>
              <Text style={[ui.mute, late && { color: colors.danger }]}>
                {label}
                {due_on && `\u00a0· due ${phoneDate(due_on)}`}
              </Text>
            </View>
            <Icon name="chevron-forward" size={18} color={colors.mute} />
          </Press>
        );
      })}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48 },
  words: { flex: 1, minWidth: 0 },
});
