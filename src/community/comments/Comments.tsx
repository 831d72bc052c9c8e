import { useEffect, useMemo, useRef, useState } from 'react';
import {
  ActivityIndicator,
  FlatList,
  Keyboard,
  Text,
  type TextInput,
  useWindowDimensions,
  View,
} from 'react-native';
import { CommentRow } from '#/community/comments/CommentRow';
import { findMember } from '#/community/comments/data';
import { keepMedia, readyMedia, roomOf, sendKept } from '#/community/comments/media';
import { behind, fragmentOf, mentioned, replyDraft, threadsOf } from '#/community/comments/threads';
import { useComments } from '#/community/comments/useComments';
import { Writing } from '#/community/comments/Writing';
import { accountNow } from '#/core/account';
import { useFailing, useLatest } from '#/core/async';
import { type Ask, Confirm } from '#/core/Confirm';
import { isRefused, plainError } from '#/core/errors';
import { Failure } from '#/core/Failure';
import { firstName, giveBack, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Empty, Press, useUi } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { LENGTHS } from '#/core/lengths';
import { PersonRow } from '#/core/PersonRow';
import type { MemberCard } from '#/core/people';
import { BottomSheet } from '#/core/sheets';
import { atNight, themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { pickPhotos, resizePhoto } from '#/platform/photos';
import type { Recorded } from '#/platform/recorder';
import { stickerCode } from '#/social/bodies';
import { UnsentBar } from '#/social/composer/inputBars';
import { askToDelete, goOut, showUnsent, useUnsent } from '#/social/composer/unsent';
import { useRecording } from '#/social/composer/useRecording';
import { mentionable } from '#/social/people/find';
import { addReply, type PostComment } from '#/social/posts/comments';
import type { FeedPost } from '#/social/posts/data';
import { StickerTray } from '#/social/StickerTray';
import { isGif } from '#/social/stickers';

const QUICK = ['🙏', '🙌', '❤️', '🔥', '😂', '😍', '👏', 'Amen!'];
const LONGEST = 120;

export interface CommentsProps {
  post: Pick<FeedPost, 'id' | 'user_id' | 'name'>;
  /** The member's id. */
  me: string;
  /** Church leaders may delete any comment. */
  leader?: boolean;
  myCard?: Pick<MemberCard, 'name' | 'avatar_path'> | null;
  onClose(): void;
  /** Hears how many comments there are, after every read. */
  onCount?(count: number): void;
  /** Opens a member's page; without it names and pictures lead nowhere. */
  onProfile?(id: string): void;
}

const notSent = (word: string): string => `Could not send the ${word}.`;

/** On a phone that lies on its side the field would be cut. */
const LEAST = 420;

interface Target {
  root: string;
  name: string;
  /** How the answer begins. */
  call: string;
}

/** What people say of a post, over the screen that shows it. */
function Sheet({ post, me, leader = false, myCard, onClose, onCount, onProfile }: CommentsProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const window = useWindowDimensions();
  /** A browser's window shrinks for the keyboard, and only in height. */
  const tall = useMemo(() => window.height, [window.width]);
  const keyboard = useKeyboardHeight();
  const insets = useInsets();
  const { comments, error: unread, rule, reload, heart, remove } = useComments(post, onCount);
  const field = useRef<TextInput>(null);
  const list = useRef<FlatList>(null);
  /** A comment of the member's own is on its way into the list, at its end. */
  const added = useRef(false);
  const follow = () => {
    if (added.current) list.current?.scrollToEnd({ animated: false });
  };
  useEffect(follow, [comments]);
  const [draft, setDraft, giving] = useEntered(`comment ${post.id}`, '');
  const [target, setTarget] = useEntered<Target | null>(`comment ${post.id}: answered`, null);
  /** How many are on their way: each waits for the one before. */
  const [waiting, setWaiting] = useState(0);
  const turn = useRef<Promise<unknown>>(Promise.resolve());
  const sending = waiting > 0;
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set());
  const [people, setPeople] = useState<MemberCard[]>([]);
  const [error, setError] = useState('');
  const fail = useFailing(setError);
  const [tray, setTray] = useState(false);
  const [ask, setAsk] = useState<Ask | null>(null);
  const unsent = useUnsent(me, roomOf(post.id));
  const latest = useLatest();
  const locked = rule === 'none' && post.user_id !== me;

  const threads = useMemo(() => threadsOf(comments ?? []), [comments]);
  const rows = threads.flatMap(({ root, replies }) => [
    { key: root.id, comment: root },
    ...(open.has(root.id) ? replies.map((comment) => ({ key: comment.id, comment })) : []),
    ...(replies.length && !open.has(root.id) ? [{ key: `more ${root.id}`, more: replies.length, root }] : []),
  ]);

  const fragment = fragmentOf(draft);
  useEffect(() => {
    // An answer for letters that have changed since is no help.
    latest(fragment === null ? Promise.resolve([]) : mentionable(fragment).catch(() => []), setPeople);
  }, [fragment]);
  const focus = () => field.current?.focus();
  /** Answers somebody else, or nobody, with what is written already. */
  const answer = (next: Target | null) => {
    // A sticker may have answered by now, and left a name before what was begun.
    const name = (target ?? next)?.call ?? '';
    const own = draft.startsWith(name) ? draft.slice(name.length) : draft;
    const words = (next?.call ?? '') + own;
    setTarget(next);
    // The name of whom it answers is not worth the end of a long comment.
    setDraft(words.length > LENGTHS.post_comments.body ? own : words);
  };
  const reply = ({ id, reply_to, username, name }: PostComment) => {
    answer({ root: reply_to ?? id, name: username || name, call: replyDraft({ username, name }) });
    focus();
  };
  const expand = (root: string) => setOpen((now) => new Set(now).add(root));

  /** Answers whether it was stored. */
  const send = async (
    run: () => Promise<unknown>,
    failed: string,
    root?: string | null,
  ): Promise<boolean> => {
    // What is written meanwhile answers nobody yet.
    const answered = target?.root === root ? target : null;
    if (answered) {
      setTarget(null);
      // A sticker or recording leaves the field as it is: the next answer would begin with this name, too.
      setDraft((now) => (now === answered.call ? '' : now));
    }
    setWaiting((now) => now + 1);
    const mine = turn.current.then(run);
    turn.current = mine.catch(() => {});
    try {
      await mine;
      setError('');
      added.current = !root;
      reload();
      return true;
    } catch (error) {
      const followers = rule === 'followers' && isRefused(error);
      if (answered) {
        setTarget((now) => now ?? answered);
        setDraft((now) => now || answered.call);
      }
      fail(new Spoken(followers ? 'Only followers can comment on this video. Follow first.' : failed));
      return false;
    } finally {
      setWaiting((now) => now - 1);
    }
  };
  const say = async (text: string, typed = false): Promise<boolean> => {
    if (!text.trim()) return false;
    const root = target?.root;
    const add = async () => {
      // Its turn may come when another member has signed in.
      if (accountNow()?.user.id !== me) throw new Error('Another member signed in');
      return addReply(post.id, text, root);
    };
    const sent = await send(typed ? () => giving(add) : add, 'Could not post your comment.', root);
    if (sent && root) expand(root);
    return sent;
  };
  const sendDraft = async () => {
    if (sending || !draft.trim()) return;
    setDraft('');
    if (await say(draft, true)) return;
    // The name of whom it answers is back by then.
    setDraft((now) => (now === target?.call ? draft : giveBack(draft, ' ')(now)));
  };
  const sendPicture = async () => {
    setTray(false);
    setError('');
    const failed = notSent('picture');
    const picked = await pickPhotos({ kind: 'photo' }).catch(() => setError(failed));
    const item = picked?.[0];
    if (!item) return;
    const words = { body: draft, reply_to: target?.root };
    const prepare = async () => {
      const gif = isGif(item);
      const uri = gif ? item.uri : (await resizePhoto(item.uri, { width: 1080, quality: 0.8 })).uri;
      const file = gif
        ? { uri, mime: 'image/gif', extension: 'gif' }
        : { uri, mime: 'image/jpeg', extension: 'jpg' };
      // From here on its words are kept with the picture.
      setDraft((now) => (now === draft ? '' : now));
      return readyMedia(post.id, me, { payload: { kind: 'image', ...words }, file, word: 'picture' });
    };
    const ready = prepare();
    // Its failure is said in its turn.
    ready.catch(() => {});
    await send(async () => (await ready)(), failed, words.reply_to);
  };
  const spoken = ({ uri, mime }: Recorded, ms: number) => {
    const seconds = Math.min(LONGEST, Math.max(1, Math.round(ms / 1000)));
    const payload = { kind: 'voice', seconds, reply_to: target?.root } as const;
    return { payload, file: { uri, mime, extension: 'm4a' }, word: 'voice comment' };
  };
  const sendVoice = (recorded: Recorded, ms: number) => {
    const recording = spoken(recorded, ms);
    void send(readyMedia(post.id, me, recording), notSent('voice comment'), recording.payload.reply_to);
  };
  const sendAgain = async () => {
    setError('');
    goOut(unsent);
    for (const [at, kept] of unsent.entries()) {
      const { payload, word } = kept.draft;
      if (!(await send(() => sendKept(post.id, me, kept), notSent(word), payload.reply_to)))
        return showUnsent(unsent.slice(at));
    }
  };
  const voice = useRecording({
    say: setError,
    onRecorded: sendVoice,
    onLeft: (recorded, ms) => void keepMedia(post.id, me, spoken(recorded, ms)),
    refused: 'Allow the microphone for Halvo Orvane in your phone settings.',
    dead: 'The microphone could not start.',
    lost: notSent('voice comment'),
  });

  const mention = async (tag: string) => {
    const id = await findMember(tag).catch((failure) => {
      setError(plainError(failure));
      return undefined;
    });
    if (id) onProfile?.(id);
    else if (id === null) setError(`No member called @${tag}.`);
  };

  const wanted = Math.max(0.72 * Math.max(tall, window.height), LEAST);
  const height = Math.min(wanted, window.height - keyboard - 40);
  return (
    <BottomSheet
      list
      title={comments ? plural(comments.length, 'comment') : 'Comments'}
      onClose={onClose}
      max={1}
      style={{ height, paddingBottom: 8 + (keyboard ? 0 : insets.bottom) }}
    >
      {comments ? (
        <FlatList
          ref={list}
          // A long list grows on the way to its end.
          onContentSizeChange={follow}
          onEndReached={() => {
            added.current = false;
          }}
          data={rows}
          keyExtractor={({ key }) => key}
          keyboardShouldPersistTaps="handled"
          style={styles.list}
          contentContainerStyle={rows.length ? undefined : styles.empty}
          ListEmptyComponent={
            <>
              <Icon name="chatbubbles-outline" size={40} color={colors.mute} />
              <Text style={ui.emptyText}>Enjoy this post? Be the first to comment.</Text>
              {!locked && <Button title="Comment" onPress={focus} style={styles.middle} />}
            </>
          }
          renderItem={({ item }) =>
            item.comment ? (
              <CommentRow
                comment={item.comment}
                creator={item.comment.user_id === post.user_id}
                canDelete={item.comment.user_id === me || leader || post.user_id === me}
                onHeart={(on) => {
                  setError('');
                  heart(item.comment, on).catch(fail);
                }}
                onReply={() => reply(item.comment)}
                onDelete={() => {
                  setError('');
                  remove(item.comment).catch(fail);
                }}
                onPerson={onProfile && (() => onProfile(item.comment.user_id))}
                onMention={onProfile ? mention : undefined}
                onLeave={onClose}
              />
            ) : (
              <Press onPress={() => expand(item.root.id)} style={styles.more}>
                <Text style={styles.moreText}>View {plural(item.more, 'reply', 'replies')} ⌄</Text>
              </Press>
            )
          }
        />
      ) : (
        <View style={styles.wait}>
          {unread ? (
            <>
              <Empty title="Could not load the comments" text={unread} />
              <Button title="Try again" onPress={reload} style={styles.middle} />
            </>
          ) : (
            <ActivityIndicator color={colors.gold} aria-label="Loading" />
          )}
        </View>
      )}

      <View style={styles.foot}>
        {people.length > 0 && (
          <FlatList
            data={people}
            keyExtractor={({ id }) => id}
            keyboardShouldPersistTaps="always"
            style={styles.people}
            renderItem={({ item }) => (
              <PersonRow
                card={item}
                size={34}
                line={item.username ? `@${item.username}` : ''}
                onPress={() => {
                  setDraft(mentioned(draft, item));
                  focus();
                }}
              />
            )}
          />
        )}
        <Failure text={error} />
        {unsent.length > 0 && (
          <UnsentBar
            words={unsent.map((kept) => kept.draft.word)}
            busy={sending}
            onSend={sendAgain}
            onDelete={() => setAsk(askToDelete(unsent, () => setError('')))}
          />
        )}
        {target && (
          <View style={styles.target}>
            <Text numberOfLines={1} style={[ui.mute, styles.grow]}>
              Replying to {target.name}
            </Text>
            <Press aria-label="Cancel reply" onPress={() => answer(null)} hitSlop={10}>
              <Icon name="close" size={18} color={colors.mute} />
            </Press>
          </View>
        )}
        {tray && !locked && (
          <View style={styles.tray}>
            <StickerTray
              onGif={sendPicture}
              onPick={(id) => {
                setTray(false);
                say(stickerCode(id));
              }}
            />
          </View>
        )}
        <View style={styles.quick}>
          {QUICK.map((words) => (
            <Press
              key={words}
              aria-label={`Add ${words}`}
              disabled={locked}
              onPress={() => setDraft(behind(draft, words))}
              style={styles.quickOne}
              held={ui.disabled}
            >
              <Text allowFontScaling={false} style={words.length > 2 ? styles.amen : styles.emoji}>
                {words}
              </Text>
            </Press>
          ))}
        </View>
        {locked ? (
          <View style={styles.locked}>
            <Icon name="lock-closed" size={16} color={colors.mute} />
            <Text style={ui.mute}>{firstName(post.name, 'The author')} turned off comments</Text>
          </View>
        ) : (
          <Writing
            ref={field}
            draft={draft}
            card={myCard}
            sending={sending}
            tray={tray}
            elapsed={voice.elapsed}
            onText={setDraft}
            onSend={sendDraft}
            onTray={() => {
              // Both together would leave nothing of the comments, and push their field out of sight.
              if (!tray) Keyboard.dismiss();
              setTray(!tray);
            }}
            onPicture={sendPicture}
            onMention={() => {
              setDraft(behind(draft, '@'));
              focus();
            }}
            onRecord={voice.start}
            onCancel={voice.discard}
            onSendVoice={voice.finish}
          />
        )}
      </View>
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </BottomSheet>
  );
}

export const Comments = atNight(Sheet);

const useStyles = themed(({ colors }) => ({
  list: { flex: 1 },
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
  middle: { alignSelf: 'center' },
  wait: { flex: 1, justifyContent: 'center', gap: 12 },
  more: { alignSelf: 'flex-start', minHeight: 36, marginLeft: 44, justifyContent: 'center' },
  moreText: { color: colors.mute, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  foot: {
    flexShrink: 1,
    gap: 6,
    marginHorizontal: -20,
    paddingHorizontal: 14,
    paddingTop: 8,
    borderTopWidth: 1,
    borderTopColor: colors.line,
  },
  people: { maxHeight: 200, flexGrow: 0, flexShrink: 1 },
  target: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 26 },
  grow: { flex: 1 },
  tray: { marginHorizontal: -14 },
  quick: { flexDirection: 'row', justifyContent: 'space-between' },
  quickOne: { minWidth: 34, height: 38, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 24, lineHeight: 31 },
  amen: { color: colors.gold, fontSize: 14, lineHeight: 20, fontWeight: '800' },
  locked: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 48,
  },
}));
