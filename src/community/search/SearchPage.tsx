import { type ReactNode, useMemo, useState } from 'react';
import { ActivityIndicator, FlatList, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import type { RenderClip } from '#/community/feed/ClipPager';
import { FeedModal } from '#/community/feed/FeedModal';
import type { FeedItem } from '#/community/feed/post';
import { FeedbackSheet } from '#/community/search/FeedbackSheet';
import { FiltersSheet, NO_FILTERS } from '#/community/search/FiltersSheet';
import { filtered, soundsIn, tagsIn } from '#/community/search/found';
import { PictureView } from '#/community/search/PictureView';
import { Card, LiveRow, Person, SoundRow, TagRow } from '#/community/search/results';
import { useSearch } from '#/community/search/useSearch';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Press, useUi } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { PopMenu } from '#/core/PopMenu';
import { SearchBox } from '#/core/SearchBox';
import { SlidePage } from '#/core/sheets';
import { Theme, themed, useTheme } from '#/core/theme';
import type { LiveItem } from '#/social/people/lives';

const TABS = [
  { key: 'top', label: 'Top' },
  { key: 'users', label: 'Users' },
  { key: 'videos', label: 'Videos' },
  { key: 'live', label: 'LIVE' },
  { key: 'photos', label: 'Photos' },
  { key: 'sounds', label: 'Sounds' },
  { key: 'tags', label: 'Hashtags' },
] as const;
type Tab = (typeof TABS)[number]['key'];

const NONE: Record<Exclude<Tab, 'top'>, string> = {
  users: 'No one found.',
  videos: 'No videos found.',
  live: 'No one matching is live right now.',
  photos: 'No photos found.',
  sounds: 'No sounds found.',
  tags: 'No hashtags found.',
};
const FIRST = 3;

export interface SearchPageProps {
  initial?: string;
  renderClip: RenderClip;
  onClose(): void;
  onProfile(id: string): void;
  onFriends(): void;
  onLive(live: LiveItem): void;
}

function Page({
  initial = '',
  renderClip,
  onProfile,
  onFriends,
  onLive,
  leave,
}: SearchPageProps & { leave(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { top, bottom } = useInsets();
  const keyboard = useKeyboardHeight();
  const window = Math.min(useWindowDimensions().width, 900);
  const [query, setQuery] = useState(initial);
  const { result, loading, error, again } = useSearch(query);
  const [tab, setTab] = useState<Tab>(initial ? 'videos' : 'top');
  const [sheet, setSheet] = useState<'menu' | 'filters' | 'feedback' | null>(null);
  const [filters, setFilters] = useState(NO_FILTERS);
  const [picture, setPicture] = useState<FeedItem | null>(null);
  const [watched, setWatched] = useState<{ list: FeedItem[]; start: number } | null>(null);

  const found = useMemo(() => {
    const all = result?.posts ?? [];
    const posts = filtered(all, filters.sort, filters.since);
    const videos = posts.filter(({ kind }) => kind === 'video');
    return {
      posts,
      videos,
      pictures: posts.filter(({ kind }) => kind === 'image'),
      sounds: soundsIn(videos, all),
      tags: tagsIn(all, query),
    };
  }, [result, filters, query]);

  const open = (post: FeedItem) => {
    if (post.kind === 'image') return setPicture(post);
    const start = found.videos.findIndex(({ id }) => id === post.id);
    setWatched({ list: found.videos, start: Math.max(0, start) });
  };
  const people = result?.people ?? [];
  const columns = window > 700 ? 4 : 2;
  const width = Math.floor((window - 32 - 12 * (columns - 1)) / columns);

  const cards = (posts: FeedItem[], head?: ReactNode) => (
    <FlatList
      key={`cards ${columns}`}
      data={posts}
      numColumns={columns}
      keyExtractor={({ id }) => id}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={[styles.list, styles.grid]}
      columnWrapperStyle={styles.columns}
      ListHeaderComponent={head ? <View>{head}</View> : null}
      renderItem={({ item }) => <Card post={item} width={width} onPress={() => open(item)} />}
    />
  );
  const list = <Item,>(items: Item[], row: (item: Item, at: number) => ReactNode) => (
    <FlatList
      data={items}
      keyExtractor={(_, at) => String(at)}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={styles.list}
      renderItem={({ item, index }) => <>{row(item, index)}</>}
    />
  );
  const heading = (text: string) => (
    <Text role="heading" style={[ui.strong, styles.grow]}>
      {text}
    </Text>
  );
  const none = (text: string) => <Text style={[ui.emptyText, styles.none]}>{text}</Text>;
  const row = (card: (typeof people)[number]) => (
    <Person key={card.id} card={card} onPress={() => onProfile(card.id)} />
  );

  const content = (): ReactNode => {
    if (!query.trim())
      return (
        <View style={styles.list}>
          <Press onPress={onFriends} style={styles.friends} held={ui.disabled}>
            <View style={styles.sign}>
              <Icon name="people" size={24} color="#FFFFFF" />
            </View>
            <View style={styles.grow}>
              <Text style={ui.strong}>Find friends</Text>
              <Text style={ui.mute}>Follow the church family</Text>
            </View>
            <Icon name="chevron-forward" size={20} color={colors.mute} />
          </Press>
          {none(
            'Search the church family by name or @username, or videos and photos by what they say. Use # for hashtags.',
          )}
        </View>
      );
    if (!result) {
      if (error)
        return (
          <View style={[styles.list, styles.failed]}>
            <Failure text={error} />
            <Button title="Try again" onPress={again} />
          </View>
        );
      return loading ? <ActivityIndicator size="large" color="#7B1E83" style={styles.none} /> : null;
    }
    if (tab === 'top') {
      if (!people.length && !found.posts.length) return none(`Nothing found for “${result.words}”.`);
      return cards(
        found.posts,
        people.length > 0 && (
          <>
            <View style={styles.head}>
              {heading('Users')}
              {people.length > FIRST && (
                <Press onPress={() => setTab('users')} hitSlop={10}>
                  <Text style={ui.link}>See all</Text>
                </Press>
              )}
            </View>
            {people.slice(0, FIRST).map(row)}
            {found.posts.length > 0 && <View style={styles.head}>{heading('Videos and photos')}</View>}
          </>
        ),
      );
    }
    const lists = {
      users: people,
      videos: found.videos,
      live: result.lives,
      photos: found.pictures,
      sounds: found.sounds,
      tags: found.tags,
    };
    if (!lists[tab].length) return none(NONE[tab]);
    if (tab === 'users') return list(people, row);
    if (tab === 'live')
      return list(result.lives, (live) => <LiveRow live={live} onPress={() => onLive(live)} />);
    if (tab === 'sounds')
      return list(found.sounds, (sound) => <SoundRow sound={sound} onPress={() => open(sound.post)} />);
    if (tab === 'tags')
      return list(found.tags, (tag) => (
        <TagRow
          tag={tag}
          onPress={() => {
            setQuery(tag.tag);
            setTab('videos');
          }}
        />
      ));
    return cards(tab === 'videos' ? found.videos : found.pictures);
  };

  return (
    <View style={[styles.page, { paddingTop: top, paddingBottom: Math.max(keyboard, bottom) }]}>
      <View style={styles.bar}>
        <IconButton icon="chevron-back" label="Back" onPress={leave} bare />
        <SearchBox
          label="Search"
          autoFocus={!initial}
          autoCapitalize="none"
          value={query}
          onChangeText={setQuery}
          clear="Clear"
          style={styles.field}
        />
        <IconButton icon="ellipsis-horizontal" label="More" onPress={() => setSheet('menu')} bare />
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.strip}
        contentContainerStyle={styles.tabs}
      >
        <View role="tablist" style={styles.tabLine}>
          {TABS.map(({ key, label }) => (
            <Press
              key={key}
              role="tab"
              aria-selected={key === tab}
              onPress={() => setTab(key)}
              style={[styles.tab, key === tab && styles.here]}
            >
              <Text style={[styles.tabText, key === tab && styles.hereText]}>{label}</Text>
            </Press>
          ))}
        </View>
      </ScrollView>
      {loading && result && <ActivityIndicator size="small" color="#7B1E83" style={styles.again} />}
      {error && result ? <Failure text={error} style={styles.list} /> : null}
      <View style={styles.content}>{content()}</View>

      {sheet === 'menu' && (
        <PopMenu
          top={top + 30}
          onClose={() => setSheet((now) => (now === 'menu' ? null : now))}
          items={[
            { icon: 'options', text: 'Filters', fn: () => setSheet('filters') },
            { icon: 'chatbox-ellipses', text: 'Share feedback', fn: () => setSheet('feedback') },
          ]}
        />
      )}
      {sheet === 'filters' && (
        <FiltersSheet value={filters} onChange={setFilters} onClose={() => setSheet(null)} />
      )}
      {sheet === 'feedback' && <FeedbackSheet query={query} onClose={() => setSheet(null)} />}
      {watched && <FeedModal {...watched} renderClip={renderClip} onClose={() => setWatched(null)} />}
      {picture && <PictureView post={picture} onClose={() => setPicture(null)} onProfile={onProfile} />}
    </View>
  );
}

/** Finds members, posts, sounds, hashtags and lives. */
export const SearchPage = (props: SearchPageProps) => (
  <Theme name="light">
    <SlidePage label="Search" onClose={props.onClose} style={{ backgroundColor: '#FFFFFF' }}>
      {(leave) => <Page {...props} leave={leave} />}
    </SlidePage>
  </Theme>
);

const useStyles = themed(({ colors }) => ({
  page: { flex: 1 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 6, paddingVertical: 8 },
  field: { flex: 1, minWidth: 0 },
  strip: { flexGrow: 0, borderBottomWidth: 1, borderBottomColor: '#ECEAF0' },
  tabs: { paddingHorizontal: 10 },
  tabLine: { flexDirection: 'row' },
  tab: {
    minHeight: 42,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderBottomWidth: 3,
    borderBottomColor: 'transparent',
  },
  here: { borderBottomColor: colors.ink },
  tabText: { color: colors.mute, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hereText: { color: colors.ink, fontWeight: '800' },
  again: { marginTop: 8 },
  content: { flex: 1 },
  list: { width: '100%', maxWidth: 900, alignSelf: 'center', paddingHorizontal: 16, paddingVertical: 12 },
  grid: { gap: 18 },
  columns: { gap: 12 },
  none: { marginTop: 40, paddingHorizontal: 24 },
  failed: { gap: 12, alignItems: 'flex-start' },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 40 },
  grow: { flex: 1, minWidth: 0 },
  friends: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 14,
    borderRadius: 18,
    backgroundColor: '#F6F1F8',
  },
  sign: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#7B1E83',
  },
}));
