import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { dotted, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Card, Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { SearchBox } from '#/core/SearchBox';
import { GOLD, size, themed, useTheme } from '#/core/theme';
import { useArea, useAreaRows } from '#/shepherds/area';
import { DOORS, institutions, nameOfKind, OTHERS, unitsFor } from '#/shepherds/chooser/choosing';
import { ShepherdHero } from '#/shepherds/chooser/ShepherdHero';
import { KINDS, type Kind } from '#/shepherds/kinds';
import { Header } from '#/shepherds/kit/Header';
import { KindTile } from '#/shepherds/kit/KindTile';
import { Label } from '#/shepherds/kit/Label';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { StatusPill } from '#/shepherds/kit/StatusPill';
import { TabList, TabPage } from '#/shepherds/kit/TabPage';
import { ours, type Unit } from '#/shepherds/types';

const STEPS = ['Choose', 'Secure PIN', 'Fill in', 'Approval'];
/** From so many units on there is something to search. */
const FEW = 3;

/** Where the unit of a new report is chosen: the ministry, for campuses the institution, then the unit. */
export function MinistryReports({ onBack }: { onBack(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { me, units, open } = useArea();
  // A unit may have been assigned since the area was opened.
  const { loading } = useAreaRows();
  const [kind, setKind] = useState<Kind | null>(null);
  const [institution, setInstitution] = useState<string | null>(null);
  const [search, setSearch] = useState('');
  const active = units.filter((unit) => unit.active);

  const back = () => {
    setSearch('');
    if (institution !== null) setInstitution(null);
    else if (kind) setKind(null);
    else onBack();
  };

  if (!kind)
    return (
      <View style={styles.page}>
        <Header kicker="RIVADERIR EVAVAR" title="Submit a report" onBack={back} />
        <Doors units={active} onPick={setKind} />
      </View>
    );

  const name = nameOfKind(kind);
  const places = kind === 'embral' && institution === null ? institutions(active) : [];
  if (places.length)
    return (
      <View style={styles.page}>
        <Header kicker="RIVADERIR EVAVAR" title={name} onBack={back} />
        <TabPage>
          <Text style={ui.body}>Choose the university or institution.</Text>
          {places.map((place) => (
            <Card key={place.name} onPress={() => setInstitution(place.name)} style={styles.row}>
              <View style={[styles.tile, { backgroundColor: KINDS.embral.tint }]}>
                <Icon name="school" size={22} color="#FFFFFF" />
              </View>
              <View style={styles.words}>
                <Text style={ui.strong}>{place.name}</Text>
                <Text style={ui.mute}>{plural(place.count, 'campus fellowship')}</Text>
              </View>
              <Icon name="chevron-forward" size={20} color={colors.mute} />
            </Card>
          ))}
        </TabPage>
      </View>
    );

  const shown = unitsFor(active, me, { kind, institution, search });
  const label = KINDS[kind].label.toLowerCase();
  return (
    <View style={styles.page}>
      <Header kicker="RIVADERIR EVAVAR" title={institution ?? name} onBack={back} />
      <TabList
        data={shown}
        keyExtractor={(unit) => unit.id}
        extraData={me}
        head={
          (shown.length > FEW || search !== '') && (
            <SearchBox label={`Search ${name.toLowerCase()}`} value={search} onChangeText={setSearch} />
          )
        }
        renderItem={({ item }) => (
          <UnitRow
            unit={item}
            mine={ours(item, me)}
            onPress={() => open({ sheet: 'form', unit: item.id, only: true })}
          />
        )}
        empty={
          loading ? (
            <SkeletonRows />
          ) : (
            <Panel>
              <Nothing
                icon="lock-closed-outline"
                title="Nothing assigned to you here"
                text={`No ${label} is assigned to you yet. Your coordinator adds it in Rivaderir Evavar and makes you its shepherd.`}
              />
            </Panel>
          )
        }
      />
    </View>
  );
}

function Doors({ units, onPick }: { units: Unit[]; onPick(kind: Kind): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { width, fontScale } = useWindowDimensions();
  // "Departments" has no room in a quarter of a small phone.
  const pairs = width < 380 * fontScale;
  return (
    <TabPage>
      <ShepherdHero />
      <Text style={[ui.strong, styles.centre]}>Select the ministry you are reporting for</Text>
      {DOORS.map(({ kind, title, text, icon, colors }) => (
        <Press key={kind} onPress={() => onPick(kind)} style={styles.door}>
          <LinearGradient colors={colors} start={[0, 0]} end={[1, 1]} style={styles.paint}>
            <View style={styles.sign}>
              <Icon name={icon} size={26} color="#FFFFFF" />
            </View>
            <View style={styles.words}>
              <Text style={styles.doorTitle}>{title}</Text>
              <Text style={styles.doorText}>{text}</Text>
              <Text style={styles.count}>
                {plural(units.filter((unit) => unit.kind === kind).length, 'unit')}
              </Text>
            </View>
            <Icon name="chevron-forward" size={22} color="#FFFFFF" />
          </LinearGradient>
        </Press>
      ))}
      <Label>Other ministries</Label>
      <View style={styles.others}>
        {OTHERS.map(([kind, text]) => (
          <Card key={kind} onPress={() => onPick(kind)} style={[styles.other, pairs && styles.half]}>
            <KindTile kind={kind} size={36} />
            <Text numberOfLines={2} style={styles.otherText}>
              {text}
            </Text>
          </Card>
        ))}
      </View>
      <View style={styles.steps}>
        {STEPS.map((step, at) => (
          <View key={step} style={styles.step}>
            <View style={styles.number}>
              <Text style={styles.digit}>{at + 1}</Text>
            </View>
            <Text style={[ui.mute, styles.centre]}>{step}</Text>
          </View>
        ))}
      </View>
    </TabPage>
  );
}

function UnitRow({ unit, mine, onPress }: { unit: Unit; mine: boolean; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { code, name, kind, area, meets, latest, locked } = unit;
  const where = dotted(area, meets);
  return (
    <Card onPress={onPress} style={styles.row}>
      <KindTile kind={kind} />
      <View style={styles.words}>
        <Text style={styles.code}>
          {code}
          {mine && '\u00a0· YOURS'}
        </Text>
        <Text numberOfLines={2} style={ui.strong}>
          {name}
        </Text>
        {where !== '' && (
          <Text numberOfLines={2} style={ui.mute}>
            {where}
          </Text>
        )}
        {latest && (
          <View style={styles.latest}>
            <StatusPill status={latest.status} />
            <Text style={ui.mute}>{phoneDate(latest.activity_date)}</Text>
          </View>
        )}
      </View>
      {locked ? (
        <Icon name="lock-closed" size={20} color={GOLD} />
      ) : (
        <Icon name="chevron-forward" size={20} color={colors.mute} />
      )}
    </Card>
  );
}

const useStyles = themed(({ colors, soft, dark }) => ({
  page: { flex: 1 },
  centre: { textAlign: 'center' },
  words: { flex: 1, minWidth: 0, gap: 2 },
  door: { borderRadius: 24, ...soft.up(4) },
  paint: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 18, borderRadius: 24 },
  sign: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  doorTitle: { color: '#FFFFFF', fontSize: size.title, lineHeight: 24, fontWeight: '800' },
  doorText: { color: 'rgba(255,255,255,0.88)', fontSize: 13, lineHeight: 18 },
  count: { color: '#FFE3A8', fontSize: size.small, lineHeight: 18, fontWeight: '700' },
  others: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  other: { flex: 1, alignItems: 'center', paddingHorizontal: 4, paddingVertical: 12 },
  half: { flexBasis: '45%' },
  otherText: { color: colors.ink, fontSize: 11.5, lineHeight: 15, fontWeight: '700', textAlign: 'center' },
  steps: { flexDirection: 'row', paddingVertical: 8 },
  step: { flex: 1, alignItems: 'center', gap: 5 },
  number: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: GOLD,
  },
  digit: { color: colors.onGold, fontSize: 13, fontWeight: '800' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 14 },
  tile: { width: 42, height: 42, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
  code: { color: dark ? GOLD : '#8A5A00', fontSize: size.small, lineHeight: 17, fontWeight: '800' },
  latest: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 3 },
}));
