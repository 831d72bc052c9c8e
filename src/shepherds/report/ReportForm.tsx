import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { accountNow } from '#/core/account';
import { useLoad } from '#/core/async';
import { Confirm } from '#/core/Confirm';
import { Icon } from '#/core/Icon';
import { uuid } from '#/core/ids';
import { readKept, useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { useRows } from '#/core/rows';
import { FullSheet } from '#/core/sheets';
import { GOLD, themed, useTheme } from '#/core/theme';
import { type Sheet, useArea } from '#/shepherds/area';
import { canReview, reportOf } from '#/shepherds/data';
import { Btn } from '#/shepherds/kit/Btn';
import { Problem } from '#/shepherds/kit/Problem';
import { type Draft, draftFor, joined, newDraft, pagesOf, typeOf, withUnit } from '#/shepherds/report/draft';
import { dropDraft, keepDraft, keepingFails, newestOf } from '#/shepherds/report/drafts';
import { PageBody } from '#/shepherds/report/PageBody';
import { PinPad } from '#/shepherds/report/PinPad';
import { StepTrack } from '#/shepherds/report/StepTrack';
import { Subject } from '#/shepherds/report/Subject';
import { ALREADY_THERE } from '#/shepherds/report/store';
import { useStoring } from '#/shepherds/report/useStoring';
import { ours, type Report, type Unit } from '#/shepherds/types';

type Props = Omit<Extract<Sheet, { sheet: 'form' }>, 'sheet'>;

/** One activity report of a ministry unit, written page by page. What is typed stays on the phone until it is stored. */
export function ReportForm({ report, unit, only, draft: given }: Props) {
  const { me, units, close } = useArea();
  const active = units.filter((each) => each.active && (!only || each.id === unit));
  const [fresh] = useState(() => newDraft({ me, units: active, report, unit }, uuid()));
  const { data: kept } = useLoad(() => readKept(member.reportDrafts), []);
  if (!kept && !given)
    return (
      <FullSheet title={report ? 'Edit report' : 'New report'} onClose={() => close('form')}>
        <ActivityIndicator color={GOLD} />
      </FullSheet>
    );
  const before = given ?? draftFor(kept?.state === 'read' ? kept.value : [], fresh);
  return <Form units={active} report={report} fresh={fresh} before={before} />;
}

interface FormProps {
  units: Unit[];
  report?: Report;
  fresh: Draft;
  /** Typed earlier and never stored. */
  before?: Draft;
}

function Form({ units, report, fresh, before }: FormProps) {
  const { me, rights, open, close } = useArea();
  const styles = useStyles();
  const ui = useUi();
  const [draft, setDraft] = useState(before ?? fresh);
  const [restored, setRestored] = useState(before !== undefined);
  const [step, setStep] = useState(0);
  /** The backend has said so: the answer to the first sending was lost, and somebody returned it meanwhile. */
  const [returned, setReturned] = useState(false);
  const scroll = useRef<ScrollView>(null);
  useEffect(() => scroll.current?.scrollTo({ y: 0, animated: false }), [step]);

  const newest = useRef(draft);
  const keep = (more: Partial<Draft>) => {
    newest.current = { ...newestOf(newest.current), ...more };
    setDraft(newest.current);
    // A save may end when its author has signed out.
    if (accountNow()?.user.id === me) keepDraft(newest.current);
  };
  /** A change of the report itself means that it has to be stored again. */
  const change = (more: Partial<Draft>) => keep({ ...more, stored: null, at: Date.now() });
  const begin = (next: Draft) => {
    newest.current = next;
    setDraft(next);
  };
  const leave = () => close('form', newest.current.at === fresh.at ? undefined : KEPT);
  const cantKeep = keepingFails.use();

  const unit = units.find(({ id }) => id === draft.unit);
  const pages = pagesOf(unit?.kind);
  const at = Math.min(step, pages.length - 1);
  const page = pages[at]!;
  const last = at === pages.length - 1;
  const isNew = draft.report === null;
  // What is sent already, and lacks only its lists, isn't sent again.
  const sentBefore = !draft.stored?.sent && (returned || Boolean(report?.submitted_at));

  const { data: reviews, error: unknown } = useRows(
    ['sc', 'review', draft.unit],
    async () => ({ may: await canReview(draft.unit!) }),
    { when: unit?.locked === true, keep: true },
  );
  const storing = useStoring({
    draft,
    unit,
    begun: report,
    sentBefore,
    onStep: keep,
    onMeet: (before, there) => keep(joined(newestOf(newest.current), before, there).fields),
    isOlder: ({ at }) => newestOf(newest.current).at !== at,
    onCorrection() {
      setReturned(true);
      setStep(pages.length - 1);
      // The field for the correction stands at the very end of the page, which first opens at its top.
      setTimeout(() => scroll.current?.scrollToEnd(), 100);
    },
  });
  const { busy, error, there, pins } = storing;

  // A new report can't take its place, which nobody wants to hear at the end of the form.
  const type = typeOf(draft, unit);
  const begunAnew = isNew && !draft.mark && unit !== undefined;
  const { data: same } = useRows(
    ['sc', 'same', draft.unit, draft.date, type],
    async () => ({ report: await reportOf(unit!.id, draft.date, type) }),
    { when: begunAnew },
  );
  const taken = begunAnew && !error ? same?.report : null;
  const shut = unit?.locked && (reviews ? !reviews.may : unknown !== null) && !(unit.id in pins);

  const title = isNew ? 'New report' : 'Edit report';
  if (unit && (shut || storing.asksPin)) {
    const other = units.find(({ id }) => id !== unit.id);
    return (
      <FullSheet title={unit.name} onClose={leave}>
        {/* With a key of its own: taken over by the form, it would never get the form's ref. */}
        <ScrollView key="gate" contentContainerStyle={styles.body}>
          <PinPad
            key={unit.id}
            unit={unit}
            onOk={(pin) => storing.unlocked(unit.id, pin)}
            onLater={storing.asksPin ? undefined : () => storing.unlocked(unit.id, null)}
          />
          {isNew && !restored && other && !storing.asksPin && (
            <Btn
              small
              kind="ghost"
              title="Choose another ministry"
              onPress={() => begin(withUnit(draft, other.id))}
              style={styles.centre}
            />
          )}
        </ScrollView>
      </FullSheet>
    );
  }

  const startAfresh = () => {
    void dropDraft(draft.id);
    begin({ ...fresh, id: uuid() });
    setRestored(false);
  };
  return (
    <FullSheet title={title} subtitle={unit?.name} onClose={leave}>
      <Elsewhere id={draft.id} onFound={(there) => there.at > newest.current.at && begin(there)} />
      <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
        {restored && <Restored draft={draft} report={report} onDrop={startAfresh} />}
        {at === 0 && (
          <Subject
            draft={draft}
            unit={unit}
            units={units.length > MANY ? units.filter((one) => one === unit || ours(one, me)) : units}
            onChange={change}
            onUnit={(id) => change(withUnit(draft, id))}
          />
        )}
        <StepTrack pages={pages} step={at} onStep={setStep} />
        <View style={styles.head}>
          <Icon name={page.icon} size={22} color={GOLD} />
          <Text role="heading" style={[ui.strong, styles.grow]}>
            {page.title}
          </Text>
          <Text style={ui.mute}>
            {at + 1} of {pages.length}
          </Text>
        </View>
        <PageBody
          page={page}
          pages={pages}
          draft={draft}
          unit={unit}
          report={report}
          sentBefore={sentBefore}
          isFinance={rights.isFinance}
          onChange={change}
          // Only a part beside the report has changed, so the report itself needn't be stored again.
          onPart={(more) => keep({ ...more, at: Date.now() })}
        />
        {report?.status === 'returned' && report.review_note && (
          <View style={styles.returned}>
            <Icon name="arrow-undo" size={18} color="#FFFFFF" />
            <Text style={styles.returnedText}>Returned: {report.review_note}</Text>
          </View>
        )}
      </ScrollView>
      <View style={styles.problem}>
        <Problem text={cantKeep} />
        <Problem text={error}>{there && <OpenThat onPress={there} />}</Problem>
        <Problem text={taken ? ALREADY_THERE : null}>
          <OpenThat onPress={() => open({ sheet: 'report', report: taken! })} />
        </Problem>
      </View>
      <View style={styles.foot}>
        {at === 0 ? (
          <Btn
            kind="ghost"
            title="Save draft"
            busy={busy === 'draft'}
            disabled={busy === 'send'}
            onPress={() => storing.go(false)}
          />
        ) : (
          <Btn kind="ghost" icon="chevron-back" title="Back" onPress={() => setStep(at - 1)} />
        )}
        {last ? (
          <Btn
            icon="paper-plane"
            title="Send for approval"
            busy={busy === 'send'}
            disabled={busy === 'draft'}
            onPress={() => storing.go(true)}
            style={styles.send}
          />
        ) : (
          <Btn title="Next" after="chevron-forward" onPress={() => setStep(at + 1)} style={styles.grow} />
        )}
      </View>
    </FullSheet>
  );
}

/** Another window of the browser may have gone on with the draft: whoever comes back would write the older one over it. */
function Elsewhere({ id, onFound }: { id: string; onFound(draft: Draft): void }) {
  const [kept] = useKept(member.reportDrafts);
  useEffect(() => {
    const there = kept.find((draft) => draft.id === id);
    if (there) onFound(there);
  }, [kept]);
  return null;
}

const OpenThat = ({ onPress }: { onPress(): void }) => (
  <Btn small kind="ghost" icon="document-text" title="Open that report" onPress={onPress} />
);

const KEPT = 'Not sent yet. What you wrote is kept on this phone, under Reports.';
/** A row of more units than this is no choice any more. */
const MANY = 30;

/** Says that unfinished text is back, and offers to do without it. */
function Restored({ draft, report, onDrop }: { draft: Draft; report?: Report; onDrop(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const changed = report !== undefined && draft.base !== report.updated_at;
  const [asks, setAsks] = useState(false);
  const title = report ? 'Use the saved one' : 'Start afresh';
  return (
    <View style={styles.restored}>
      <Icon name="phone-portrait-outline" size={20} color={colors.link} />
      <Text style={[ui.body, styles.told]}>
        Here is what you wrote on {phoneDate(draft.at, 'time')}. It was only on this phone.
        {changed && ' The report has been changed since.'}
      </Text>
      <Btn small kind="ghost" title={title} onPress={() => setAsks(true)} />
      <Confirm
        ask={
          !asks
            ? null
            : {
                title: `${title}?`,
                text: 'What you wrote here will be lost.',
                yes: title,
                no: 'Keep it',
                danger: true,
                fn: onDrop,
              }
        }
        onClose={() => setAsks(false)}
      />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  body: { gap: 14, width: '100%', maxWidth: 720, alignSelf: 'center', padding: 18 },
  centre: { alignSelf: 'center' },
  grow: { flex: 1 },
  // On a narrow phone the button goes under it; phones would shrink instead what may shrink.
  told: { flexGrow: 1, flexBasis: 220 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  returned: { flexDirection: 'row', gap: 10, padding: 14, borderRadius: 16, backgroundColor: '#B23A2E' },
  returnedText: { flex: 1, color: '#FFFFFF', fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  restored: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 10,
    padding: 14,
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  // In large letters it takes a line of its own.
  send: { flexGrow: 1 },
  problem: {
    gap: 6,
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    paddingHorizontal: 18,
    paddingTop: 6,
  },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 12,
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    paddingHorizontal: 18,
    paddingVertical: 12,
  },
}));
