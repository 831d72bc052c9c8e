import { useCallback, useRef, useState } from 'react';
import { Text } from 'react-native';
import { prayerAge } from '#/church/ages';
import { SignInFirst } from '#/church/SignInFirst';
import {
  hidePrayer,
  markAnswered,
  markPrayed,
  postPrayer,
  readWall,
  removePrayer,
  type WallPost,
} from '#/church/wall/data';
import { type Act, Post } from '#/church/wall/Post';
import { useAccount } from '#/core/account';
import { PartSwitch, Tick } from '#/core/Choice';
import { Failure } from '#/core/Failure';
import { clip } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Button, Card, Input, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { LENGTHS } from '#/core/lengths';
import type { GoTo } from '#/core/navigation';
import { Answer } from '#/core/Page';
import { changeRows, refreshRows, useRows } from '#/core/rows';
import { themed } from '#/core/theme';
import { useBegun, useSending, useTyped } from '#/core/typed';
import { Spoken } from '#/platform/errors';

const MOST = 80;
const TABS = [
  { key: 'all', label: 'Prayer wall' },
  { key: 'answered', label: 'Answered 🙌' },
] as const;
const EMPTY = {
  all: 'No requests yet. Be the first to share.',
  answered: 'Answered prayers and testimonies will show here.',
};

/** What the church family prays for together. */
export function PrayerWall({ goTo }: { goTo: GoTo }) {
  const [account] = useAccount();
  if (!account)
    return <SignInFirst goTo={goTo} what="see the Prayer wall and pray for one another" section="prayer" />;
  return <Wall leader={account.profile.is_admin === true} />;
}

function Wall({ leader }: { leader: boolean }) {
  const [tab, setTab] = useState<keyof typeof EMPTY>('all');
  const [answering, setAnswering] = useState<string | null>(null);
  const key = ['prayer-wall', tab] as const;
  const posts = useRows(key, () => readWall(MOST, tab === 'answered'), { keep: true, stays: true });
  // Until the answered ones are read, or can't be, those among the whole wall's stand there.
  const shown = posts.data?.filter(({ answered }) => answered || tab === 'all') ?? [];

  const act = async (post: WallPost, what: Act, testimony = '') => {
    if (what === 'answer') return setAnswering(post.id);
    if (what === 'pray') {
      changeRows<WallPost[]>(key, (all) =>
        all.map((one) =>
          one.id === post.id && !one.i_prayed ? { ...one, i_prayed: true, prayed: one.prayed + 1 } : one,
        ),
      );
      return void markPrayed(post.id);
    }
    if (what === 'answered') {
      // Refused, the words stay where they were written: the list isn't read again.
      await markAnswered(post.id, testimony.trim() || null);
      setAnswering((now) => (now === post.id ? null : now));
      return refreshRows(['prayer-wall']);
    }
    try {
      if (what === 'hide') await hidePrayer(post.id, !post.hidden);
      else await removePrayer(post.id);
    } finally {
      refreshRows(['prayer-wall']);
    }
  };
  // The cards get the same function each time, so that unchanged ones aren't drawn again.
  const newest = useRef(act);
  newest.current = act;
  const onAct = useCallback<typeof act>((...what) => newest.current(...what), []);

  return (
    <>
      <NewRequest />
      <PartSwitch items={TABS} value={tab} onPick={setTab} />
      <ListState
        of={posts.data?.length && !shown.length ? { ...posts, data: null } : posts}
        empty={EMPTY[tab]}
      />
      {shown.map((post) => (
        <Post
          key={post.id}
          post={post}
          age={prayerAge(post.created_at)}
          leader={leader}
          answering={answering === post.id}
          onAct={onAct}
        />
      ))}
    </>
  );
}

function NewRequest() {
  const styles = useStyles();
  const ui = useUi();
  const [text, setText] = useTyped('prayer');
  const [anonymous, setAnonymous] = useBegun('prayer: nameless', false);
  const [posted, setPosted] = useState(false);
  const post = useSending('prayer', async () => {
    setPosted(false);
    const body = text.trim();
    if (body.length < 3) throw new Spoken('Write your prayer request first.');
    await postPrayer(clip(body, LENGTHS.prayer_wall.body), anonymous);
    setText('');
    setAnonymous(false);
    setPosted(true);
    refreshRows(['prayer-wall']);
  });
  return (
    <Card style={styles.card}>
      <Text style={ui.strong}>Share a prayer request</Text>
      <Input
        aria-label="Prayer request"
        placeholder="What should the church pray with you about?"
        maxLength={LENGTHS.prayer_wall.body}
        multiline
        value={text}
        onChangeText={setText}
        style={styles.tall}
      />
      <Tick label="Post without my name" on={anonymous} onChange={setAnonymous} />
      <Button
        title={post.busy ? 'Posting…' : 'Post on the Prayer wall'}
        busy={post.busy}
        onPress={() => void post.go()}
      />
      {post.error && (
        <Answer>
          <Failure text={post.error} />
        </Answer>
      )}
      {posted && (
        <Answer>
          <Heard role="status" style={ui.mute}>
            Posted. The church family can now pray with you. 🙏
          </Heard>
        </Answer>
      )}
    </Card>
  );
}

const useStyles = themed(() => ({
  card: { gap: 12 },
  tall: { minHeight: 96, lineHeight: 22, textAlignVertical: 'top' },
}));
