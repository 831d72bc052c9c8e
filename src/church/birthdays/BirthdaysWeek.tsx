import { Text } from 'react-native';
import { useBirthdays } from '#/church/birthdays/BirthdayCard';
import { niceBirthday } from '#/church/birthdays/birthdays';
import { useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import type { GoTo } from '#/core/navigation';
import { PersonRow } from '#/core/PersonRow';
import { useTheme } from '#/core/theme';

/** Whose birthday comes in the next seven days. */
export function BirthdaysWeek({ goTo }: { goTo: GoTo }) {
  const ui = useUi();
  const { colors } = useTheme();
  const birthdays = useBirthdays(7);
  const { data, error } = birthdays;
  if (!data) return error && <ListState of={birthdays} />;
  if (!data.length)
    return <Text style={ui.mute}>No birthdays in the next 7 days. Members add theirs in Edit profile.</Text>;
  return data.map(({ id, name, avatar_path, birthday, in_days }) => {
    const label = ['Today 🎂', 'Tomorrow'][in_days] ?? niceBirthday(birthday);
    return (
      <PersonRow
        key={id}
        card={{ name, avatar_path }}
        size={34}
        line=""
        wrap
        right={
          <Text style={[ui.mute, in_days === 0 && { color: colors.goldText, fontWeight: '800' }]}>
            {label}
          </Text>
        }
        onPress={() => goTo('profile', { id })}
      />
    );
  });
}
