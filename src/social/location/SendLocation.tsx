import { useState } from 'react';
import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { useOutcome } from '#/core/async';
import { Heard } from '#/core/Heard';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton, Press, useUi } from '#/core/kit';
import { useInsets, useKeyboardHeight, useWide } from '#/core/layout';
import { SearchBox } from '#/core/SearchBox';
import { SlidePage } from '#/core/sheets';
import { GOLD, RED, themed, useTheme } from '#/core/theme';
import { locationText } from '#/social/bodies';
import { AskLocation } from '#/social/location/AskLocation';
import { LiveChoice } from '#/social/location/LiveChoice';
import { MapWeb } from '#/social/location/MapWeb';
import { accuracyLine, DURATIONS, distanceText, type Minutes, matching } from '#/social/location/sendTexts';
import { useHere } from '#/social/location/useHere';

interface Props {
  onClose(): void;
  /** Gets the finished message text; the screen stays open until the caller closes it. */
  onSend(body: string): void;
}

interface RowProps {
  icon: IconName;
  tint: string;
  title: string;
  line: string;
  lines?: number;
  /** Stays readable when the line is cut. */
  far?: string;
  disabled?: boolean;
  onPress(): void;
}

function Row({ icon, tint, title, line, lines = 1, far, disabled, onPress }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      style={[styles.row, disabled && ui.disabled]}
      held={styles.held}
    >
      <View style={[styles.sign, { backgroundColor: tint }]}>
        <Icon name={icon} size={20} color="#FFFFFF" />
      </View>
      <View style={styles.words}>
        <Text numberOfLines={1} style={ui.strong}>
          {title}
        </Text>
        <View style={styles.line}>
          <Text numberOfLines={lines} style={[ui.mute, styles.shrink]}>
            {line}
          </Text>
          {far ? <Text style={ui.mute}>{`\u00a0· ${far}`.replaceAll(' ', '\u00a0')}</Text> : null}
        </View>
      </View>
    </Press>
  );
}

function Shown({ onClose, onSend }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const here = useHere();
  const { position, address, places } = here;
  const [search, setSearch] = useState<string | null>(null);
  const [choosing, setChoosing] = useState(false);
  const [minutes, setMinutes] = useState<Minutes>(60);
  const { dark } = useTheme();
  const insets = useInsets();
  const keyboard = useKeyboardHeight();
  const { rail } = useWide();
  const searching = search !== null;
  const shown = places && matching(places, search ?? '');

  const send = (title: string, sub: string, lat: number, lng: number, liveId?: string) =>
    onSend(locationText({ title, sub, lat, lng, liveId }));
  const share = useOutcome();
  const error = here.error || share.error;
  const refresh = () => {
    share.clear();
    here.locate();
  };

  return (
    <View
      style={[
        styles.page,
        { paddingTop: insets.top + 6, paddingBottom: keyboard },
        { paddingLeft: insets.left, paddingRight: insets.right },
      ]}
    >
      <View style={styles.head}>
        <IconButton icon="arrow-back" label="Back" onPress={onClose} bare />
        {searching ? (
          <SearchBox
            autoFocus
            label="Search nearby places"
            value={search}
            onChangeText={setSearch}
            end={false}
            style={styles.search}
          />
        ) : (
          <Text role="heading" numberOfLines={1} style={styles.title}>
            Send location
          </Text>
        )}
        <IconButton
          icon={searching ? 'close' : 'search'}
          label="Search places"
          onPress={() => setSearch(searching ? null : '')}
          bare
        />
        <IconButton icon="refresh" label="Refresh" onPress={refresh} bare />
      </View>
      <View style={[styles.body, rail && styles.beside]}>
        <View style={[styles.map, rail ? styles.mapWide : keyboard > 0 && styles.mapLow]}>
          {position ? (
            <MapWeb
              lat={position.latitude}
              lng={position.longitude}
              accuracy={position.accuracy}
              dark={dark}
              recenter={here.recenter}
              style={styles.fill}
            />
          ) : (
            <View style={[styles.fill, styles.noMap, { backgroundColor: dark ? '#1b1b1f' : '#E9ECEF' }]}>
              {here.phase !== 'ready' || error ? (
                <Icon name="map-outline" size={44} color={colors.mute} />
              ) : (
                <ActivityIndicator size="large" color={GOLD} />
              )}
            </View>
          )}
          <IconButton
            icon="locate"
            label="Back to my location"
            onPress={here.center}
            style={styles.recenter}
          />
        </View>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={styles.list}
          contentContainerStyle={[styles.rows, { paddingBottom: insets.bottom + 24 }]}
        >
          {error ? (
            <Heard role="alert" style={styles.error}>
              {error}
            </Heard>
          ) : null}
          {searching ? null : (
            <Row
              icon="radio"
              tint="#22B862"
              title="Share live location"
              line="People in this chat follow you on the map as you move"
              lines={2}
              onPress={() => position && setChoosing(true)}
            />
          )}
          <Text role="heading" style={styles.section}>
            NEARBY PLACES
          </Text>
          {searching ? null : (
            <Row
              icon="navigate"
              tint="#2F7BF6"
              title="Send your current location"
              line={accuracyLine(position?.accuracy, address)}
              lines={2}
              disabled={!position}
              onPress={() => position && send('Location', address, position.latitude, position.longitude)}
            />
          )}
          {!places && here.phase === 'ready' ? <ActivityIndicator color={GOLD} style={styles.wait} /> : null}
          {shown?.length === 0 ? (
            <Text style={[ui.mute, styles.none]}>
              {search?.trim() ? 'No place by that name nearby.' : 'No named places found nearby.'}
            </Text>
          ) : null}
          {shown?.map(({ id, name, sub, lat, lng, m }) => (
            <Row
              key={id}
              icon="location"
              tint={colors.primary}
              title={name}
              line={sub}
              far={distanceText(m)}
              onPress={() => send(name, sub, lat, lng)}
            />
          ))}
        </ScrollView>
      </View>
      {here.phase === 'explain' || here.phase === 'denied' ? (
        <AskLocation denied={here.phase === 'denied'} onClose={onClose} onContinue={here.allow} />
      ) : null}
      {choosing && position ? (
        <LiveChoice
          minutes={minutes}
          onMinutes={setMinutes}
          position={position}
          outcome={share}
          onStarted={(liveId) => {
            const length = DURATIONS.find(({ key }) => key === minutes)!.label;
            send('Live location', `Sharing for ${length}`, position.latitude, position.longitude, liveId);
          }}
          onClose={() => setChoosing(false)}
        />
      ) : null}
    </View>
  );
}

/** Over the whole screen: send where the member is, a place nearby, or a live share. Needs `gpsReady()`. */
export function SendLocation({ onClose, onSend }: Props) {
  return (
    <SlidePage label="Send location" onClose={onClose}>
      {(leave) => <Shown onClose={leave} onSend={onSend} />}
    </SlidePage>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12, paddingBottom: 10 },
  title: { flex: 1, color: colors.ink, fontSize: 20, lineHeight: 26, fontWeight: '800' },
  search: { flex: 1, minWidth: 0 },
  body: { flex: 1 },
  beside: { flexDirection: 'row' },
  map: { height: 300, marginHorizontal: 14, borderRadius: 18, overflow: 'hidden' },
  // The list keeps some room above the keyboard.
  mapLow: { height: 150 },
  mapWide: { flex: 1, height: 'auto', marginBottom: 14 },
  fill: { flex: 1 },
  noMap: { alignItems: 'center', justifyContent: 'center' },
  recenter: { position: 'absolute', top: 10, right: 10, boxShadow: '0px 2px 8px rgba(12,2,14,0.3)' },
  list: { flex: 1 },
  rows: { paddingHorizontal: 14, paddingTop: 10 },
  error: { paddingHorizontal: 4, paddingVertical: 8, color: RED, fontSize: 14, lineHeight: 20 },
  section: {
    paddingHorizontal: 4,
    paddingTop: 14,
    paddingBottom: 4,
    color: colors.mute,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '800',
    letterSpacing: 0.8,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingHorizontal: 4,
    paddingVertical: 8,
    borderRadius: 14,
  },
  held: { backgroundColor: colors.card },
  sign: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0 },
  line: { flexDirection: 'row' },
  shrink: { flexShrink: 1 },
  wait: { marginVertical: 24 },
  none: { paddingHorizontal: 4, paddingVertical: 18, textAlign: 'center' },
}));
