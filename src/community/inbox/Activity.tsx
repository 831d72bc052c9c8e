import { useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { setFollowing } from '#/community/feed/marks';
import { deedOf } from '#/community/inbox/news';
import { Avatar } from '#/core/Avatar';
import { Chips } from '#/core/Choice';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { ago } from '#/core/months';
import { Picture } from '#/core/Picture';
import { FullSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import type { ActivityItem } from '#/social/people/messages';
import { thumbOf } from '#/social/posts/mediaUrls';

const KINDS = [
  { key: 'all', label: 'All' },
  { key: 'react', label: 'Reactions' },
  { key: 'comment', label: 'Comments' },
  { key: 'follow', label: 'Followers' },
  { key: 'save', label: 'Saves' },
] as const;

interface Props {
  list: ActivityItem[];
  onClose(): void;
  onProfile(id: string): void;
  onOpenPost(id: string): void;
}

/** What others did with the member's videos, and who follows them. */
export function Activity({ list, onClose, onProfile, onOpenPost }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const [kind, setKind] = useState<(typeof KINDS)[number]['key']>('all');
  const [friends, setFriends] = useState<string[]>([]);
  const [notice, say] = useToast(2600);
  const follow = (id: string) => {
    setFriends((now) => [...now, id]);
    setFollowing(id, true, (why) => {
      setFriends((now) => now.filter((one) => one !== id));
      say(why);
    });
  };

  const thumbnail = (item: ActivityItem) => {
    const thumb = thumbOf(item);
    return thumb ? (
      <Picture source={{ uri: thumb }} style={styles.thumb} />
    ) : (
      <View style={[styles.thumb, styles.noThumb]}>
        <Icon name="play" size={20} color="#FFFFFF" />
      </View>
    );
  };
  const followBack = (item: ActivityItem) => {
    const friend = friends.includes(item.who);
    return (
      <Press
        aria-label={friend ? 'Friends' : `Follow back ${item.name}`}
        disabled={friend}
        onPress={() => follow(item.who)}
        style={[styles.follow, friend && styles.friend]}
      >
        <Text style={[styles.word, friend && styles.friendWord]}>{friend ? 'Friends' : 'Follow back'}</Text>
      </Press>
    );
  };

  return (
    <FullSheet back title="Activity" onClose={onClose}>
      <View style={styles.kinds}>
        <Chips row label="Show" items={KINDS} value={kind} onPick={(key) => key && setKind(key)} />
      </View>
      <FlatList
        data={list.filter((item) => kind === 'all' || item.kind === kind)}
        keyExtractor={({ kind: what, who, at }) => `${what} ${who} ${at}`}
        contentContainerStyle={styles.list}
        ListEmptyComponent={
          <Text style={ui.emptyText}>
            Nothing yet. When people react, comment, save or follow you, it shows here.
          </Text>
        }
        renderItem={({ item }) => (
          <View style={styles.row}>
            <Press aria-label={`${item.name}'s profile`} onPress={() => onProfile(item.who)}>
              <Avatar path={item.avatar_path} name={item.name} size={46} />
            </Press>
            <Press
              onPress={() => (item.post_id ? onOpenPost(item.post_id) : onProfile(item.who))}
              style={styles.main}
            >
              <View style={styles.words}>
                <Text numberOfLines={4} style={styles.text}>
                  <Text style={styles.name}>{item.name}</Text> {deedOf(item)}
                  {item.kind === 'save' && ' 🔖'}
                </Text>
                <Text style={ui.mute}>{ago(item.at)}</Text>
              </View>
              {item.kind !== 'follow' && thumbnail(item)}
            </Press>
            {item.kind === 'follow' && followBack(item)}
          </View>
        )}
      />
      <Toast text={notice} />
    </FullSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  kinds: { paddingHorizontal: 16, paddingBottom: 8 },
  list: { paddingHorizontal: 16, paddingBottom: 30 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  main: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingVertical: 6,
  },
  words: { flex: 1, minWidth: 0 },
  text: { color: colors.ink, fontSize: 14.5, lineHeight: 20 },
  name: { fontWeight: '800' },
  thumb: { width: 44, height: 58, borderRadius: 8 },
  noThumb: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#1B0320' },
  follow: {
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 10,
    backgroundColor: colors.primary,
  },
  friend: { backgroundColor: colors.raised },
  word: { color: '#FFFFFF', fontSize: 13.5, fontWeight: '800' },
  friendWord: { color: colors.mute },
}));
