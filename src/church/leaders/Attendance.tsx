import { Text, View } from 'react-native';
import { barsOf } from '#/church/leaders/attendance';
import { type Day, type Missing, readMissing } from '#/church/leaders/data';
import { dotted, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Card, H, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { phoneDate, phonePart } from '#/core/months';
import type { GoTo } from '#/core/navigation';
import { PersonRow } from '#/core/PersonRow';
import { type Rows, useRows } from '#/core/rows';
import { size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

/** How many came on the latest days. */
export function Attendance({ days }: { days: Rows<Day[]> }) {
  const styles = useStyles();
  return (
    <Card style={styles.card}>
      <H>Attendance</H>
      <ListState
        of={days}
        empty="No check-ins yet. They’ll show here after the first service with the QR code."
      />
      {days.data && days.data.length > 0 && (
        <View style={styles.bars}>
          {barsOf(days.data).map(({ day, people, height }) => (
            <View
              key={day}
              accessible
              aria-label={`${phoneDate(day, 'weekday')}: ${people}`}
              style={styles.column}
            >
              <Text style={styles.figure}>{people}</Text>
              <View style={[styles.bar, { height }]} />
              <View style={styles.label}>
                <FitText maxFontSizeMultiplier={1.1} style={styles.day}>
                  {phonePart(day, 'weekday')}
                </FitText>
                <FitText maxFontSizeMultiplier={1.1} style={styles.day}>
                  {phoneDate(day)}
                </FitText>
              </View>
            </View>
          ))}
        </View>
      )}
    </Card>
  );
}

/** Members whom somebody should call. */
export function MissingLately({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const missing = useRows(['attendance-missing'], readMissing);
  const line = ({ last_day, times, phone }: Missing) =>
    dotted(
      `Last came ${phoneDate(last_day, 'weekday')}`,
      plural(times, 'time'),
      phone?.replaceAll(' ', '\u00A0'),
    );
  return (
    <Card style={styles.card}>
      <H>Missing lately</H>
      <Text style={ui.mute}>
        Came in the last 10 weeks, but not in the last 3. A call or message goes a long way.
      </Text>
      <ListState of={missing} empty="No one so far. 🙌" />
      {missing.data?.map((one) => (
        <PersonRow
          key={one.id}
          card={one}
          size={36}
          line={line(one)}
          wrap
          right={<Icon name="chevron-forward" size={18} color={colors.mute} />}
          onPress={() => goTo('profile', { id: one.id })}
        />
      ))}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 10, paddingTop: 6 },
  // Eight days must fit on a small phone.
  bars: { flexDirection: 'row', alignItems: 'flex-end', gap: 2, marginHorizontal: -8 },
  column: { flex: 1, maxWidth: 64, alignItems: 'center', gap: 5 },
  figure: { color: colors.ink, fontSize: size.small, lineHeight: 16, fontWeight: '800' },
  bar: { width: '72%', borderRadius: 7, backgroundColor: colors.gold },
  label: { alignSelf: 'stretch' },
  day: { color: colors.mute, fontSize: 10, lineHeight: 14, textAlign: 'center' },
}));
