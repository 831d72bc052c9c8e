import {
  type ReactNode,
  type RefObject,
  useCallback,
  useDeferredValue,
  useMemo,
  useRef,
  useState,
} from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { Button, Card, Empty, useUi } from '#/core/kit';
import { useWide } from '#/core/layout';
import { type ScreenProps, useArrival, useBackLayer } from '#/core/navigation';
import { SearchBox } from '#/core/SearchBox';
import { themed, useTheme } from '#/core/theme';
import { LiveDot } from '#/teaching/cards/Thumb';
import { ListCard, ShortCard } from '#/teaching/cards/videoCards';
import { useVideos } from '#/teaching/catalogue/useVideos';
import { bareVideo, type CatalogueVideo } from '#/teaching/catalogue/video';
import { AudioLibrary } from '#/teaching/library/AudioLibrary';
import { BookLibrary } from '#/teaching/library/BookLibrary';
import { NotesLibrary } from '#/teaching/library/NotesLibrary';
import { ShortsStage } from '#/teaching/ShortsStage';
import { chipsOf, gridOf, type ListedVideo, listed, queueOf, rowsOf, shownOf } from '#/teaching/tab';
import { WatchPage } from '#/teaching/watch/WatchPage';

/** What was uploaded, by its chip. "notes" has none: a link in the books' library leads there. */
const LIBRARIES: Record<string, { hint: string; draw(text: string, ways: Ways): ReactNode }> = {
  audio: {
    hint: 'Search audio',
    draw: (text, { toTop }) => <AudioLibrary key="audio" q={text} kind="audio" onPlay={toTop} />,
  },
  podcast: {
    hint: 'Search podcast',
    draw: (text, { toTop }) => <AudioLibrary key="podcast" q={text} kind="podcast" onPlay={toTop} />,
  },
  books: { hint: 'Search books', draw: (text, { toNotes }) => <BookLibrary q={text} onNotes={toNotes} /> },
  notes: { hint: 'Search sermon notes', draw: (text) => <NotesLibrary q={text} /> },
};
interface Ways {
  toTop(): void;
  toNotes(): void;
}

/** The Teaching tab: the church's videos by category, and what was uploaded to hear and to read. */
export function SermonsScreen({ target }: Pick<ScreenProps<'sermons'>, 'target'>) {
  const styles = useStyles();
  const { categories, status, retry } = useVideos();
  const [chip, setChip] = useState('all');
  const [text, setText] = useState('');
  const [openId, setOpenId] = useState<string | null>(null);
  const list = useRef<FlatList<ListedVideo[]>>(null);
  const all = useMemo(() => listed(categories), [categories]);
  const open = useCallback(({ videoId }: CatalogueVideo) => setOpenId(videoId), []);
  /** Counts how often somebody was sent to a category: they see its top. */
  const [round, setRound] = useState(0);
  /** The sermon notes were opened from the books, to which the way back leads. */
  const [fromBooks, setFromBooks] = useState(false);
  useBackLayer(chip === 'notes' && fromBooks, () => setChip('books'));
  useArrival(target, ({ category, play }) => {
    if (category) {
      setChip(category);
      setFromBooks(false);
      setOpenId(null);
      setRound((before) => before + 1);
    }
    if (play) setOpenId(play);
  });

  const library = LIBRARIES[chip];
  const toTop = () => list.current?.scrollToOffset({ offset: 0 });
  const toNotes = () => {
    setFromBooks(true);
    setChip('notes');
  };
  const head = (
    <Head
      categories={categories}
      chip={chip}
      onChip={setChip}
      text={text}
      onText={setText}
      hint={library?.hint ?? 'Search messages'}
    />
  );
  return (
    <>
      {openId !== null && (
        <Opened id={openId} all={all} chip={chip} onPick={open} onClose={() => setOpenId(null)} />
      )}
      {/* A list of videos keeps its place behind the one that is watched; a recording makes way for it. */}
      {(openId === null || !library) && (
        <View style={openId === null ? styles.shown : styles.hidden}>
          <Videos
            key={round}
            head={head}
            foot={library?.draw(text, { toTop, toNotes })}
            list={list}
            all={all}
            chip={chip}
            text={text}
            status={library ? null : status}
            retry={retry}
            onOpen={open}
          />
        </View>
      )}
    </>
  );
}

interface OpenedProps {
  id: string;
  all: ListedVideo[];
  chip: string;
  onPick(video: CatalogueVideo): void;
  onClose(): void;
}

function Opened({ id, all, chip, onPick, onClose }: OpenedProps) {
  const cur: ListedVideo = all.find(({ videoId }) => videoId === id) ?? bareVideo(id);
  const { queue, place } = queueOf(all, chip, cur);
  const Stage = cur.short ? ShortsStage : WatchPage;
  return <Stage cur={cur} queue={queue} i={place} onPick={onPick} onClose={onClose} />;
}

interface HeadProps {
  categories: Parameters<typeof chipsOf>[0];
  chip: string;
  onChip(key: string): void;
  text: string;
  onText(text: string): void;
  hint: string;
}

function Head({ categories, chip, onChip, text, onText, hint }: HeadProps) {
  const styles = useStyles();
  const chips = useMemo(
    () =>
      chipsOf(categories).map(({ key, title, icon, live }) => ({
        key,
        label: title,
        icon,
        before: live && (
          <View style={styles.live}>
            <LiveDot />
          </View>
        ),
      })),
    [categories, styles],
  );
  return (
    <View style={styles.head}>
      <SearchBox label="Search messages" placeholder={hint} value={text} onChangeText={onText} />
      <Chips row label="Category" items={chips} value={chip} onPick={(key) => key && onChip(key)} />
    </View>
  );
}

/** Rows that fill a screen. */
const FIRST = 4;

interface VideosProps {
  list: RefObject<FlatList<ListedVideo[]> | null>;
  head: ReactNode;
  /** In place of the videos. */
  foot: ReactNode;
  all: ListedVideo[];
  chip: string;
  text: string;
  status: ReturnType<typeof useVideos>['status'] | null;
  retry(): void;
  onOpen(video: CatalogueVideo): void;
}

function Videos({ list, head, foot, all, chip, text, status, retry, onOpen }: VideosProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const layout = useWide();
  const { columns, width, gap } = gridOf(chip, layout);
  const rows = useMemo(
    () => (status === null ? [] : rowsOf(shownOf(all, chip, text), columns)),
    [all, chip, text, columns, status === null],
  );
  // While somebody types, the first results are drawn at once, and the others when there is time.
  const typing = useDeferredValue(text) !== text;
  const state = {
    loading: <ActivityIndicator color={colors.primary} accessibilityLabel="Loading" style={styles.wait} />,
    error: (
      <Card>
        <Text style={ui.strong}>Messages could not load</Text>
        <Text style={ui.body}>Check your internet connection and try again.</Text>
        <Button title="Try again" onPress={retry} />
      </Card>
    ),
    ready: rows.length === 0 && <Empty title="No messages found" text="Try another word or category." />,
  };
  return (
    <FlatList
      ref={list}
      data={typing ? rows.slice(0, FIRST) : rows}
      keyExtractor={(row) => row[0]!.videoId}
      renderItem={({ item: row }) => (
        <View style={[styles.row, columns > 1 && [styles.beside, { gap }]]}>
          {row.map((video) =>
            chip === 'shorts' ? (
              <ShortCard key={video.videoId} video={video} width={width} onPress={onOpen} />
            ) : (
              <ListCard key={video.videoId} video={video} width={width} onPress={onOpen} />
            ),
          )}
        </View>
      )}
      ListHeaderComponent={
        <View style={styles.above}>
          {head}
          {status && state[status]}
          {foot}
        </View>
      }
      initialNumToRender={FIRST}
      maxToRenderPerBatch={8}
      windowSize={15}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[ui.page, layout.rail && ui.pageWide, styles.page]}
    />
  );
}

const useStyles = themed(({ colors }) => ({
  shown: { flex: 1 },
  hidden: { display: 'none' },
  page: { gap: 0 },
  above: { gap: 16, paddingBottom: 16 },
  head: { gap: 16 },
  live: { padding: 4, borderRadius: 8, backgroundColor: colors.live },
  wait: { padding: 24 },
  row: { paddingBottom: 20 },
  beside: { flexDirection: 'row' },
}));
