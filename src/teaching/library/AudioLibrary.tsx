import { memo, useCallback, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useAccount } from '#/core/account';
import { clockText, dotted } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { size, themed, useTheme } from '#/core/theme';
import type { TeachingRow } from '#/teaching/data';
import { AddTeaching } from '#/teaching/library/AddTeaching';
import { AudioPlayerCard } from '#/teaching/library/AudioPlayerCard';
import { Header } from '#/teaching/library/Header';
import { type OfflineCopy, useOffline } from '#/teaching/library/offline';
import { SaveBtn } from '#/teaching/library/SaveBtn';
import { bySpeaker, found, LibraryState, useGradually, useTeachings } from '#/teaching/library/useTeachings';

const TEXTS = {
  audio: {
    icon: 'headset',
    title: 'Audio messages',
    text: 'Listen to teachings on the go. The app remembers where you stopped.',
    none: 'No audio messages yet. They will appear here when the church adds them.',
    add: 'Add an audio message',
  },
  podcast: {
    icon: 'mic',
    title: 'Podcast',
    text: 'Episodes from Halvo Orvane. Listen anywhere; the app remembers where you stopped.',
    none: 'No podcast episodes yet. They will appear here when the church adds them.',
    add: 'Add a podcast episode',
  },
} as const;

interface Props {
  q: string;
  kind: 'audio' | 'podcast';
  /** The player shows at the head of the list. */
  onPlay(): void;
}

/** Recordings to hear, also without a network once they are saved. */
export function AudioLibrary({ q, kind, onPlay }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [account] = useAccount();
  const list = useTeachings(kind);
  const saved = useOffline();
  const [savedOnly, setSavedOnly] = useState(false);
  const [chosen, setChosen] = useState<TeachingRow | null>(null);
  const newest = useRef(onPlay);
  newest.current = onPlay;
  const choose = useCallback((item: TeachingRow) => {
    setChosen(item);
    newest.current();
  }, []);
  const texts = TEXTS[kind];
  const rows = found(list.data ?? [], q, bySpeaker).filter(({ id }) => !savedOnly || saved[id]);
  const drawn = useGradually(rows);
  return (
    <View style={styles.library}>
      <Header {...texts} />
      <Press
        role="switch"
        aria-checked={savedOnly}
        onPress={() => setSavedOnly(!savedOnly)}
        style={[styles.only, savedOnly && styles.on]}
      >
        <Icon name="phone-portrait-outline" size={17} color={savedOnly ? colors.onGold : colors.ink} />
        <Text style={[styles.onlyText, savedOnly && { color: colors.onGold }]}>
          {savedOnly ? 'Showing saved on this phone' : `Saved on this phone (${Object.keys(saved).length})`}
        </Text>
      </Press>
      {chosen && <AudioPlayerCard key={chosen.id} item={chosen} onClose={() => setChosen(null)} />}
      <LibraryState {...list} shown={rows.length} none={texts.none} />
      {drawn.map((item) => (
        <Recording
          key={item.id}
          item={item}
          saved={saved[item.id]}
          chosen={item.id === chosen?.id}
          onPress={choose}
        />
      ))}
      {account?.profile.is_admin && <AddTeaching key={kind} kind={kind} title={texts.add} />}
    </View>
  );
}

interface RecordingProps {
  item: TeachingRow;
  saved: OfflineCopy | undefined;
  chosen: boolean;
  onPress(item: TeachingRow): void;
}

const Recording = memo(function Recording({ item, saved, chosen, onPress }: RecordingProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { title, speaker, description, seconds, created_at } = item;
  const about = dotted(
    speaker,
    description,
    seconds ? clockText(seconds) : '',
    phoneDate(created_at, 'year'),
  );
  return (
    <View style={[ui.card, styles.row, chosen && styles.chosen]}>
      <Press aria-label={`Play ${title}`} onPress={() => onPress(item)} style={styles.main}>
        <View style={styles.tile}>
          <Icon name={chosen ? 'musical-notes' : 'play'} size={20} color={colors.onGold} />
        </View>
        <View style={styles.words}>
          <Text numberOfLines={2} style={ui.strong}>
            {title}
          </Text>
          <Text numberOfLines={2} style={ui.mute}>
            {about}
          </Text>
        </View>
      </Press>
      <SaveBtn item={item} saved={saved} />
    </View>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  library: { gap: 14 },
  only: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  on: { backgroundColor: colors.gold },
  onlyText: { color: colors.ink, fontSize: size.note, fontWeight: '700' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 0,
    padding: 0,
    paddingRight: 12,
    borderWidth: 1.5,
    borderColor: 'transparent',
  },
  chosen: { borderColor: colors.gold },
  main: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minWidth: 0,
    padding: 12,
    paddingRight: 6,
  },
  tile: {
    width: 46,
    height: 46,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
}));
