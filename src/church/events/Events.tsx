import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { addEvent, removeEvent } from '#/church/data';
import { calendarLink, type Draft, draftProblem, newDraft, trimmed } from '#/church/events/gatherings';
import { toggleReminder } from '#/church/events/reminders';
import type { ChurchEvent } from '#/church/events/types';
import { useEvents } from '#/church/events/useEvents';
import { useAccount } from '#/core/account';
import { useOutcome, useRowAction } from '#/core/async';
import { useNow } from '#/core/clock';
import { openLink } from '#/core/contact';
import { Failure } from '#/core/Failure';
import { dotted } from '#/core/format';
import { eventStatus } from '#/core/gatherings';
import { Heard } from '#/core/Heard';
import { Icon, type IconName } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Button, Card, Empty, Field, Press, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { Answer } from '#/core/Page';
import { refreshRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';
import { RED, size, themed, useTheme } from '#/core/theme';
import { useBegun, useSending } from '#/core/typed';
import { Spoken } from '#/platform/errors';

/** The coming gatherings, with reminders; leaders add and remove them here. */
export function Events() {
  const ui = useUi();
  const now = useNow();
  const [account] = useAccount();
  const leads = account?.profile.is_admin === true;
  const list = useEvents(now);
  const events = list.data;
  const [reminders] = useKept(member.eventReminders);
  const outcome = useOutcome();
  const [draft, setDraft] = useBegun<Draft | null>('gathering', null);

  const act = useRowAction(async (_id: string, run: () => Promise<string>) => {
    outcome.say(await run());
  }, outcome);
  const remind = (event: ChurchEvent) => act.go(event.id, () => toggleReminder(event, reminders));
  const remove = ({ id }: ChurchEvent) =>
    act.go(id, async () => {
      await removeEvent(id);
      refreshRows(['events']);
      return 'Removed.';
    });
  const saved = () => {
    act.clear();
    outcome.say('Saved. It is now showing on everyone’s phone.');
  };

  const line = outcome.text !== '' && (
    <Heard style={outcome.error ? ui.error : ui.mute}>{outcome.text}</Heard>
  );
  return (
    <>
      {hasBackend && <ListState of={list} />}
      {events?.map((event) => (
        <Gathering
          key={event.id}
          event={event}
          now={now}
          reminded={event.id in reminders}
          onRemind={() => void remind(event)}
          onRemove={leads ? () => void remove(event) : undefined}
        >
          {event.id === act.about && line}
        </Gathering>
      ))}
      {(events?.length === 0 || !hasBackend) && (
        <Empty title="Events" text="Upcoming events will appear here." />
      )}
      {!events?.some(({ id }) => id === act.about) && line}
      {leads && !draft && (
        <Button
          title="+ Add a gathering"
          outline
          onPress={() => {
            outcome.clear();
            setDraft(newDraft());
          }}
        />
      )}
      {draft && (
        <Answer>
          <NewGathering draft={draft} onChange={setDraft} onSaved={saved} />
        </Answer>
      )}
    </>
  );
}

interface GatheringProps {
  event: ChurchEvent;
  now: Date;
  reminded: boolean;
  onRemind(): void;
  onRemove?(): void;
  children: ReactNode;
}

function Gathering({ event, now, reminded, onRemind, onRemove, children }: GatheringProps) {
  const styles = useStyles();
  const ui = useUi();
  const { state, label } = eventStatus(event, now);
  const status = { live: '● LIVE NOW', ended: 'ENDED', upcoming: label.toUpperCase() }[state];
  return (
    <Card>
      {event.date && <Text style={[styles.status, state === 'live' && { color: RED }]}>{status}</Text>}
      <Text role="heading" style={ui.strong}>
        {event.title}
      </Text>
      <Text style={ui.body}>{dotted(event.when, event.where)}</Text>
      {event.note !== '' && <Text style={ui.mute}>{event.note}</Text>}
      {event.date && state !== 'ended' && (
        <View style={styles.pills}>
          <Pill
            icon={reminded ? 'notifications' : 'notifications-outline'}
            text={reminded ? 'Reminder on' : 'Remind me'}
            on={reminded}
            onPress={onRemind}
          />
          <Pill
            icon="calendar-outline"
            text="Add to calendar"
            onPress={() => openLink(calendarLink(event))}
          />
        </View>
      )}
      {children}
      {event.date && onRemove && (
        <Press onPress={onRemove} style={styles.remove}>
          <Text style={styles.removeText}>Remove</Text>
        </Press>
      )}
    </Card>
  );
}

function Pill({ icon, text, on, onPress }: { icon: IconName; text: string; on?: boolean; onPress(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const ink = on ? colors.onAccent : colors.ink;
  return (
    <Press onPress={onPress} aria-pressed={on} style={[styles.pill, on && styles.on]}>
      <Icon name={icon} size={17} color={ink} />
      <Text style={[styles.pillText, { color: ink }]}>{text}</Text>
    </Press>
  );
}

interface NewProps {
  draft: Draft;
  onChange(draft: Draft | null): void;
  onSaved(): void;
}

function NewGathering({ draft, onChange, onSaved }: NewProps) {
  const styles = useStyles();
  const ui = useUi();
  const field = (key: keyof Draft) => ({
    value: draft[key],
    onChangeText: (text: string) => onChange({ ...draft, [key]: text }),
  });
  const save = useSending('gathering', async () => {
    const gathering = trimmed(draft);
    const problem = draftProblem(gathering);
    if (problem) throw new Spoken(problem);
    await addEvent(gathering);
    onChange(null);
    refreshRows(['events']);
    onSaved();
  });
  return (
    <Card style={styles.form}>
      <Text style={ui.strong}>New gathering</Text>
      <Field label="Name" {...field('title')} />
      <Field label="Date (year-month-day)" placeholder="2026-11-22" {...field('date')} />
      <View style={styles.times}>
        <View style={styles.time}>
          <Field label="Starts" placeholder="17:00" {...field('start')} />
        </View>
        <View style={styles.time}>
          <Field label="Ends" placeholder="19:00" {...field('end')} />
        </View>
      </View>
      <Field label="Place" placeholder="e.g. Pastor Samuel’s home" {...field('place')} />
      <Field label="Area or landmark" placeholder="e.g. Kikoni, by the post office" {...field('area')} />
      <Text style={ui.mute}>
        It shows LIVE NOW between the start and end times, then ENDED, and disappears the next day.
      </Text>
      <Failure text={save.error} />
      <View style={styles.pills}>
        <Button
          title={save.busy ? 'Saving…' : 'Save gathering'}
          busy={save.busy}
          onPress={() => void save.go()}
        />
        <Button title="Cancel" outline disabled={save.busy} onPress={() => onChange(null)} />
      </View>
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  status: { color: colors.mute, fontSize: size.small, lineHeight: 17, fontWeight: '800', letterSpacing: 0.6 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginTop: 4 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    minHeight: 44,
    paddingHorizontal: 9,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: colors.line,
  },
  on: { backgroundColor: colors.gold, borderColor: colors.gold },
  pillText: { fontSize: size.note, fontWeight: '700' },
  remove: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: 44, paddingRight: 16 },
  removeText: { color: colors.danger, fontSize: size.note, fontWeight: '700' },
  form: { gap: 14 },
  times: { flexDirection: 'row', gap: 12 },
  time: { flex: 1 },
}));
