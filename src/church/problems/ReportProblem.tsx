import { Text, View } from 'react-native';
import { PROBLEM_AREAS, readMyReports, sendReport } from '#/church/problems/data';
import { Told } from '#/church/problems/Told';
import { useAccount } from '#/core/account';
import { useAction, useOutcome } from '#/core/async';
import { Chips } from '#/core/Choice';
import { plainError } from '#/core/errors';
import { Failure } from '#/core/Failure';
import { Heard } from '#/core/Heard';
import { Button, Card, Input, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import type { GoTo } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { refreshRows, useRows } from '#/core/rows';
import { size, themed } from '#/core/theme';
import { useBegun, useSending, useTyped } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { pickPhotos, resizePhoto } from '#/platform/photos';

/** Tells the media team what doesn't work, and shows what they answered. */
export function ReportProblem({ goTo }: { goTo: GoTo }) {
  const ui = useUi();
  const [account] = useAccount();
  if (account) return <Reporting me={account.user.id} />;
  return (
    <Card>
      <Text style={ui.body}>Sign in first so the media team can reply to you about the problem.</Text>
      <Button title="Sign in" onPress={() => goTo('more', { section: 'member', after: 'problem' })} />
    </Card>
  );
}

function Reporting({ me }: { me: string }) {
  const styles = useStyles();
  const ui = useUi();
  const reports = useRows(['my-problems'], () => readMyReports(me), { keep: true });
  return (
    <>
      <Form me={me} />
      {reports.data && reports.data.length > 0 && (
        <Text role="heading" style={styles.kicker}>
          MY REPORTS
        </Text>
      )}
      {reports.data?.map((report) => (
        <Card key={report.id}>
          <View style={styles.head}>
            <Told report={report} />
            <Text style={[styles.state, report.fixed_at !== null && styles.fixed]}>
              {report.fixed_at ? 'Fixed' : 'Looking into it'}
            </Text>
          </View>
          <Text style={ui.body}>{report.body}</Text>
          {report.reply && (
            <Text style={ui.body}>
              <Text style={styles.team}>Media team: </Text>
              {report.reply}
            </Text>
          )}
        </Card>
      ))}
    </>
  );
}

function Form({ me }: { me: string }) {
  const styles = useStyles();
  const ui = useUi();
  const [area, setArea] = useBegun<string | null>('problem: area', null);
  const [text, setText] = useTyped('problem');
  const [shot, setShot] = useBegun<string | null>('problem: shot', null);
  const outcome = useOutcome();

  const pick = useAction(async () => {
    try {
      const [photo] = (await pickPhotos({ kind: 'photo' })) ?? [];
      if (photo) setShot((await resizePhoto(photo.uri, { width: 1080, quality: 0.75 })).uri);
    } catch {
      throw new Spoken('Could not open your pictures. Allow photos for Halvo Orvane in your phone settings.');
    }
  }, outcome);
  const send = useSending(
    'problem',
    async () => {
      const body = text.trim();
      if (body.length < 3) throw new Spoken('Say a few words about what went wrong.');
      await sendReport(me, { body, area, shot }).catch((error) => {
        throw new Spoken(`Not sent. ${plainError(error)}`);
      });
      setText('');
      setArea(null);
      setShot(null);
      outcome.say('Sent. Thank you! The media team has been told and will look into it. 🙏');
      refreshRows(['my-problems']);
    },
    outcome,
  );
  return (
    <Card style={styles.card}>
      <View>
        <Text style={ui.strong}>What went wrong?</Text>
        <Text style={ui.mute}>Tell us what you were doing and what happened. A screenshot helps a lot.</Text>
      </View>
      <Chips items={PROBLEM_AREAS} value={area} onPick={setArea} clearable label="Part of the app" />
      <Input
        aria-label="What went wrong"
        placeholder="For example: I replied to a message and it said Not sent."
        maxLength={LENGTHS.problem_reports.body}
        multiline
        value={text}
        onChangeText={setText}
        style={styles.tall}
      />
      {shot ? (
        <View style={styles.picked}>
          <Picture source={{ uri: shot }} label="Your screenshot" style={styles.shot} />
          <Press onPress={() => setShot(null)} style={styles.drop}>
            <Text style={styles.dropText}>Remove screenshot</Text>
          </Press>
        </View>
      ) : (
        <Button
          title="Add a screenshot"
          icon="image"
          outline
          turns={pick.busy}
          onPress={() => void pick.go()}
        />
      )}
      <Failure text={outcome.error} />
      {outcome.text !== '' && !outcome.error && (
        <Heard role="status" style={ui.body}>
          {outcome.text}
        </Heard>
      )}
      <Button
        title="Send report"
        icon="paper-plane"
        busy={send.busy}
        disabled={pick.busy}
        onPress={() => void send.go()}
      />
      <Text style={ui.mute}>
        Your phone type and app version are added so we can find the problem. Nothing else is sent.
      </Text>
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 14 },
  tall: { minHeight: 110, lineHeight: 22, textAlignVertical: 'top' },
  picked: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  shot: { width: 64, height: 100, borderRadius: 10, backgroundColor: colors.line },
  drop: { justifyContent: 'center', minHeight: 44 },
  dropText: { color: colors.danger, fontSize: size.note, fontWeight: '700' },
  kicker: {
    marginTop: 12,
    color: colors.mute,
    fontSize: size.small,
    lineHeight: 17,
    fontWeight: '800',
    letterSpacing: 1,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  state: {
    overflow: 'hidden',
    marginLeft: 'auto',
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: 11,
    backgroundColor: colors.line,
    color: colors.ink,
    fontSize: size.small,
    lineHeight: 17,
    fontWeight: '700',
  },
  fixed: { backgroundColor: '#1E7B4A', color: '#FFFFFF' },
  team: { fontWeight: '700' },
}));
