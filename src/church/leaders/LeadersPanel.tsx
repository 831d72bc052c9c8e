import { Text, View } from 'react-native';
import { BirthdaysWeek } from '#/church/birthdays/BirthdaysWeek';
import { Attendance, MissingLately } from '#/church/leaders/Attendance';
import { countMembers, countPrayers, readDays } from '#/church/leaders/data';
import { ProblemInbox } from '#/church/problems/ProblemInbox';
import { PrivateRequests } from '#/church/requests/PrivateRequests';
import { SwapRequests } from '#/church/serving/SwapRequests';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { backendNow } from '#/core/backendNow';
import { churchDay } from '#/core/church';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Card, H, Press, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { QR } from '#/core/QR';
import { linkFor, type Route } from '#/core/routes';
import { useRows } from '#/core/rows';
import { themed, useTheme } from '#/core/theme';
import { shareText } from '#/platform/share';

/** What the church's leaders keep an eye on. */
export function LeadersPanel({ goTo }: { goTo: GoTo }) {
  const ui = useUi();
  const [account] = useAccount();
  if (account?.profile.is_admin) return <Panel goTo={goTo} />;
  return (
    <Card>
      <Text style={ui.body}>This page is only for church leaders.</Text>
    </Card>
  );
}

function Panel({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const ui = useUi();
  const days = useRows(['attendance-days'], readDays);
  const members = useRows(['members-count'], countMembers).data;
  const prayers = useRows(['prayers-count'], countPrayers).data;
  const today = churchDay(new Date(backendNow()));
  const here = days.data && (days.data.find(({ day }) => day === today)?.people ?? 0);
  return (
    <>
      <View style={styles.tiles}>
        <Tile icon="people" label="Members" figure={members} />
        <Tile icon="checkmark-done" label="Checked in today" figure={here} />
        <Tile icon="hand-left" label="Prayers (30 days)" figure={prayers?.all} />
        <Tile icon="checkmark-circle" label="Answered" figure={prayers?.answered} />
      </View>
      <ProblemInbox />
      <PrivateRequests />
      <CheckInCode />
      <Attendance days={days} />
      <MissingLately goTo={goTo} />
      <Card style={styles.card}>
        <H>🎂 Birthdays this week</H>
        <BirthdaysWeek goTo={goTo} />
      </Card>
      <Card style={styles.card}>
        <H>Serving: swap requests</H>
        <SwapRequests />
        <Press onPress={() => goTo('more', { section: 'ministries' })} style={styles.link}>
          <Text style={ui.link}>Open the roster ›</Text>
        </Press>
      </Card>
      <QuickActions goTo={goTo} />
    </>
  );
}

function Tile({ icon, label, figure }: { icon: IconName; label: string; figure?: number | null }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Card style={styles.tile}>
      <Icon name={icon} size={22} color={colors.accent} />
      <Text style={styles.figure}>{figure ?? '…'}</Text>
      <Text style={ui.mute}>{label}</Text>
    </Card>
  );
}

/** The code that hangs at the entrance. */
function CheckInCode() {
  const styles = useStyles();
  const ui = useUi();
  const link = linkFor('checkin');
  const share = () =>
    quietly(() =>
      shareText(`Halvo Orvane check-in. Make a QR code of this link and print it at the entrance:\n${link}`),
    );
  return (
    <Card style={styles.card}>
      <H>Check-in QR code</H>
      <Text style={ui.body}>
        Print this and put it at the entrance. Members scan it with their phone camera (or the scanner in the
        app) and they’re checked in.
      </Text>
      <View style={styles.code}>
        <QR value={link} size={200} label="Check-in QR code" />
        <Text style={ui.mute}>Scan to check in · Halvo Orvane</Text>
      </View>
      <Button title="Share the QR link to print" outline onPress={share} />
    </Card>
  );
}

type Quick = [icon: IconName, label: string, to: Route];
const QUICK: Quick[] = [
  ['megaphone', 'Post an announcement', ['updates']],
  ['calendar', 'Add an event', ['more', { section: 'events' }]],
  ['headset', 'Upload a teaching or book', ['sermons']],
  ['hand-left', 'Look after the Prayer wall', ['more', { section: 'prayer' }]],
  ['home', 'Orvane Communities', ['more', { section: 'communities' }]],
  ['chatbubbles', 'Church chat', ['chat']],
];

function QuickActions({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Card style={[styles.card, styles.quick]}>
      <H>Quick actions</H>
      {QUICK.map(([icon, label, [key, target]]) => (
        <Press key={label} onPress={() => goTo(key, target)} style={styles.action}>
          <Icon name={icon} size={20} color={colors.accent} />
          <Text style={[ui.body, styles.grow]}>{label}</Text>
          <Icon name="chevron-forward" size={18} color={colors.mute} />
        </Press>
      ))}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  tile: { flexGrow: 1, flexBasis: '45%', gap: 4, padding: 16 },
  figure: { color: colors.ink, fontSize: 28, lineHeight: 34, fontWeight: '800' },
  card: { gap: 10, paddingTop: 6 },
  code: { alignItems: 'center', gap: 8, paddingVertical: 6 },
  link: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: 44 },
  quick: { gap: 0 },
  action: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 50 },
  grow: { flex: 1 },
}));
