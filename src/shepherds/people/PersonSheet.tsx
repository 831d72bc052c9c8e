import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useOutcome } from '#/core/async';
import { Chips } from '#/core/Choice';
import { CHURCH } from '#/core/church';
import { clickToChat, openLink } from '#/core/contact';
import { dotted } from '#/core/format';
import { useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { Btn } from '#/shepherds/kit/Btn';
import { Chip } from '#/shepherds/kit/Chip';
import { ConfirmInPlace } from '#/shepherds/kit/ConfirmInPlace';
import { Label } from '#/shepherds/kit/Label';
import { LeaderField } from '#/shepherds/kit/leaders';
import { Problem } from '#/shepherds/kit/Problem';
import { CareEditor } from '#/shepherds/people/CareEditor';
import { CareLog } from '#/shepherds/people/CareLog';
import { deletePerson, peopleChanged } from '#/shepherds/people/data';
import { Initials } from '#/shepherds/people/Initials';
import { PersonEditor } from '#/shepherds/people/PersonEditor';
import { categoryOf, chatNumber, type Person, STATUSES } from '#/shepherds/people/person';
import { Standing } from '#/shepherds/people/Standing';
import { usePerson } from '#/shepherds/people/usePerson';

/** One person: how to reach them, who follows up, and the care they were given. */
export function PersonSheet({ person: given, onClose }: { person: Person; onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { units, rights } = useArea();
  const close = useClosing(onClose);
  const ofPerson = useOutcome();
  const ofCare = useOutcome();
  const { person, change, show } = usePerson(given, ofPerson);
  const newest = useRef(person);
  newest.current = person;
  const [over, setOver] = useState<'care' | 'edit' | null>(null);
  const unit = units.find(({ id }) => id === person.unit_id);
  const number = person.phone?.replace(/\s/g, '');
  return (
    <BottomSheet title={person.full_name} onClose={onClose}>
      <View style={styles.head}>
        <Initials name={person.full_name} size={60} />
        <View style={styles.words}>
          <Text style={ui.body}>{dotted(categoryOf(person.category), unit?.name)}</Text>
          <Standing status={person.status} />
          <Text style={ui.mute}>
            First seen {phoneDate(person.first_seen, 'year')}&nbsp;· came {person.came}×
          </Text>
        </View>
      </View>
      {number ? (
        <View style={styles.pair}>
          <Btn small icon="call" title="Call" onPress={() => openLink(`tel:${number}`)} style={styles.half} />
          <Btn
            small
            kind="ghost"
            icon="logo-whatsapp"
            title="WhatsApp"
            onPress={() => openLink(clickToChat(chatNumber(number, CHURCH.countryCode)))}
            style={styles.half}
          />
        </View>
      ) : (
        <Text style={ui.mute}>No contact kept (no permission given).</Text>
      )}
      {(person.baptized || person.foundation_done) && (
        <View style={styles.wrap}>
          {person.baptized && <Chip on text="Baptized" icon="water" />}
          {person.foundation_done && <Chip on text="Foundation School" icon="school" />}
        </View>
      )}
      {person.note && (
        <View style={styles.note}>
          <Text style={ui.body}>{person.note}</Text>
        </View>
      )}
      <Label>Quick status</Label>
      <Chips
        label="Quick status"
        items={STATUSES}
        value={person.status}
        onPick={(status) => status && change('status', status)}
      />
      <LeaderField
        label="Follow-up leader"
        title="Who will follow up?"
        value={person.assigned_to}
        onChange={(id) => change('assigned_to', id)}
      />
      <Problem text={ofPerson.error} />
      <View style={styles.care}>
        <View style={styles.words}>
          <Label>Pastoral care & follow-up</Label>
        </View>
        <Btn small kind="ghost" icon="add" title="Add" onPress={() => setOver('care')} />
      </View>
      <CareLog person={person.id} outcome={ofCare} />
      <Btn kind="ghost" icon="create" title="Edit details" onPress={() => setOver('edit')} />
      {rights.isTop && (
        <ConfirmInPlace
          title="Delete this person’s record"
          keep="Keep"
          yes="Delete person"
          run={async () => {
            await deletePerson(person.id);
            peopleChanged();
            close();
          }}
        />
      )}
      {over === 'care' && (
        <CareEditor
          person={person}
          onClose={() => setOver(null)}
          onSaved={() => {
            ofCare.clear();
            peopleChanged();
            // A new person to whom somebody has given care is no longer new.
            if (newest.current.status === 'new') change('status', 'active');
          }}
        />
      )}
      {over === 'edit' && (
        <PersonEditor
          person={person}
          units={unit ? [unit] : []}
          onClose={() => setOver(null)}
          onSaved={(saved) => {
            ofPerson.clear();
            show(saved);
          }}
        />
      )}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  pair: { flexDirection: 'row', gap: 10 },
  half: { flex: 1 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  note: { padding: 14, borderRadius: 14, backgroundColor: colors.raised },
  care: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 6 },
}));
