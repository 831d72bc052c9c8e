import { LinearGradient } from 'expo-linear-gradient';
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, Text, useWindowDimensions, View } from 'react-native';
import { newsAge } from '#/church/ages';
import { deleteUpdate } from '#/church/data';
import { Composer } from '#/church/updates/Composer';
import { feedOf, type Item, isLong, isNew, kindOf, sermonItem } from '#/church/updates/feed';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Around, Press, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { useWide } from '#/core/layout';
import { type ScreenProps, useSent } from '#/core/navigation';
import { ScriptureText } from '#/core/ScriptureText';
import { hasBackend } from '#/core/settings';
import { size, themed, useTheme } from '#/core/theme';
import { addUpdate, listUpdates, openUpdates, removeUpdate, updates } from '#/notices/updates';
import { useVideos } from '#/teaching/catalogue/useVideos';

/** The church's news: meetings, announcements, new members and the newest sermon. */
export function UpdatesScreen({ goTo }: Pick<ScreenProps<'updates'>, 'goTo'>) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [account] = useAccount();
  const { list, listed, error } = updates.use((now) => now);
  // New is what came since the last visit; this visit already counts as seen.
  const [seenAt] = useState(() => updates.get().seenAt);
  const [writing, setWriting] = useState(false);
  const page = useRef<FlatList>(null);
  useSent(() => page.current?.scrollToOffset({ offset: 0, animated: false }));
  const { latest } = useVideos();
  const sermon = useMemo(() => latest && sermonItem(latest), [latest]);
  const leads = account?.profile.is_admin === true;
  useEffect(() => {
    quietly(listUpdates);
    return openUpdates();
  }, []);

  const open = ({ kind, ref }: Item) => {
    if (kind === 'meeting_started') goTo('meet', ref ? { join: ref } : null);
    else if (kind === 'sermon' && ref) goTo('sermons', { play: ref });
  };
  const remove = ({ id }: Item) =>
    quietly(async () => {
      if (typeof id === 'number' && (await deleteUpdate(id))) removeUpdate(id);
    });
  return (
    <FlatList
      ref={page}
      keyboardShouldPersistTaps="handled"
      data={feedOf(list, sermon)}
      keyExtractor={({ id }) => String(id)}
      contentContainerStyle={ui.page}
      ListHeaderComponent={
        <View style={styles.header}>
          <View style={styles.banner}>
            <LinearGradient
              colors={[colors.headerTop, colors.headerGlow]}
              start={[0, 0]}
              end={[1, 1]}
              style={styles.ground}
            />
            <View style={styles.bell}>
              <Icon name="notifications" size={24} color="#1B0320" />
            </View>
            <View style={styles.words}>
              <Text role="heading" style={styles.title}>
                Updates
              </Text>
              <Text style={styles.about}>Meetings, new sermons and news from the church family.</Text>
            </View>
          </View>
          {leads && !writing && (
            <Press onPress={() => setWriting(true)} style={styles.post}>
              <Icon name="add-circle" size={22} color={colors.accent} />
              <Text style={ui.strong}>Post an announcement</Text>
            </Press>
          )}
          {leads && writing && <Composer onPosted={addUpdate} />}
          {hasBackend && !listed && (
            <ListState of={{ data: null, error, reload: () => quietly(listUpdates) }} />
          )}
        </View>
      }
      ListEmptyComponent={
        hasBackend && !listed ? null : (
          <View style={ui.empty}>
            <Icon name="notifications-outline" size={34} color={colors.mute} />
            <Text style={ui.emptyText}>
              {hasBackend
                ? 'Nothing yet. When a meeting starts or the church posts news, it shows here.'
                : 'Updates show here in the phone app.'}
            </Text>
          </View>
        )
      }
      renderItem={({ item }) => (
        <Row
          item={item}
          fresh={isNew(item, seenAt, account?.user.id)}
          onOpen={open}
          onRemove={leads ? remove : undefined}
        />
      )}
    />
  );
}

/** How wide a row's words may run; larger letters have less room. */
function useAcross(): number {
  const { content } = useWide();
  const { fontScale } = useWindowDimensions();
  return (Math.min(820, content) - 120) / fontScale;
}

interface RowProps {
  item: Item;
  fresh: boolean;
  onOpen(item: Item): void;
  onRemove?(item: Item): void;
}

const Row = memo(
  function Row({ item, fresh, onOpen, onRemove }: RowProps) {
    const styles = useStyles();
    const ui = useUi();
    const { icon, color, label, link } = kindOf(item);
    const [whole, setWhole] = useState(false);
    const across = useAcross();
    const cut = !link && !whole && isLong(item, across);
    const open = link ? () => onOpen(item) : cut ? () => setWhole(true) : undefined;
    return (
      <Around
        role="article"
        onPress={open}
        onLongPress={onRemove && (() => onRemove(item))}
        style={[ui.card, styles.row, fresh && styles.fresh]}
      >
        <View style={[styles.tile, { backgroundColor: color }]}>
          <Icon name={icon} size={20} color="#FFFFFF" />
        </View>
        <View style={styles.words}>
          <View style={styles.line}>
            <Text style={styles.label}>{label.toUpperCase()}</Text>
            <Text style={ui.mute}>· {newsAge(item.created_at)}</Text>
            {fresh && <View role="img" aria-label="New" style={styles.dot} />}
          </View>
          <Text numberOfLines={whole ? undefined : 2} style={ui.strong}>
            {item.title}
          </Text>
          {item.body ? (
            <ScriptureText numberOfLines={whole ? undefined : 4} style={ui.body}>
              {item.body}
            </ScriptureText>
          ) : null}
          {open && (
            <Press onPress={open}>
              <Text style={styles.link}>{link ?? 'Read all'}</Text>
            </Press>
          )}
        </View>
      </Around>
    );
  },
  (before, after) =>
    before.item === after.item && before.fresh === after.fresh && !before.onRemove === !after.onRemove,
);

const useStyles = themed(({ colors }) => ({
  header: { gap: 12 },
  banner: {
    overflow: 'hidden',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 18,
    borderRadius: 22,
    backgroundColor: colors.headerMid,
  },
  ground: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  bell: {
    width: 48,
    height: 48,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  words: { flex: 1, gap: 3 },
  title: { color: '#FFFFFF', fontSize: size.big, lineHeight: 30, fontWeight: '800' },
  about: { color: '#DCC6E0', fontSize: size.note, lineHeight: 19 },
  post: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 52,
    borderRadius: 18,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: colors.accent,
  },
  row: { flexDirection: 'row', gap: 14, padding: 14 },
  fresh: { borderWidth: 1.5, borderColor: colors.gold, backgroundColor: colors.mark },
  tile: { width: 42, height: 42, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  label: { color: colors.mute, fontSize: size.tiny, lineHeight: 16, fontWeight: '800', letterSpacing: 0.8 },
  dot: { width: 8, height: 8, marginLeft: 4, borderRadius: 4, backgroundColor: colors.accent },
  link: { color: colors.link, fontSize: size.note, lineHeight: 20, fontWeight: '800' },
}));
