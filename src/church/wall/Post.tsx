import { memo } from 'react';
import { Text, View } from 'react-native';
import type { WallPost } from '#/church/wall/data';
import { Avatar } from '#/core/Avatar';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Card, Input, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { ScriptureText } from '#/core/ScriptureText';
import { size, themed, useTheme } from '#/core/theme';
import { useTyped } from '#/core/typed';

export type Act = 'pray' | 'answer' | 'answered' | 'hide' | 'remove';

interface Props {
  post: WallPost;
  /** Said from outside: a card that didn't change is not drawn again, and would be "just now" for days. */
  age: string;
  leader: boolean;
  /** The author is about to tell how God answered. */
  answering: boolean;
  onAct(post: WallPost, what: Act, testimony?: string): Promise<void>;
}

export const Post = memo(function Post({ post, age, leader, answering, onAct }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { mine, prayed } = post;
  const act = useAction((what: Act, testimony?: string) => onAct(post, what, testimony));
  const action = (title: string, what: Act, danger?: boolean) => (
    <Press onPress={() => void act.go(what)} hitSlop={8} style={styles.action}>
      <Text style={[styles.actionText, danger && styles.danger]}>{title}</Text>
    </Press>
  );
  return (
    <Card style={[styles.card, post.hidden && styles.hidden]}>
      <Head post={post} age={age} />
      <ScriptureText style={ui.body}>{post.body}</ScriptureText>
      {post.testimony ? (
        <View style={styles.testimony}>
          <Text style={styles.kicker}>TESTIMONY</Text>
          <ScriptureText style={ui.body}>{post.testimony}</ScriptureText>
        </View>
      ) : null}
      <View style={styles.foot}>
        {mine ? (
          <Text style={[ui.mute, styles.count]}>
            {`🙏 ${plural(prayed, 'person has', 'people have')} prayed`}
          </Text>
        ) : (
          <Press
            aria-pressed={post.i_prayed}
            disabled={post.i_prayed}
            onPress={() => void act.go('pray')}
            style={[styles.pray, post.i_prayed && styles.prayed]}
          >
            <Text style={[styles.prayText, post.i_prayed && styles.prayedText]}>
              {`${post.i_prayed ? '🙏 You prayed' : '🙏 I prayed'}  ${prayed}`}
            </Text>
          </Press>
        )}
        <View style={styles.actions}>
          {mine && !post.answered && action('Mark answered', 'answer')}
          {leader && !mine && action(post.hidden ? 'Show' : 'Hide', 'hide')}
          {(leader || mine) && action('Remove', 'remove', true)}
        </View>
      </View>
      {answering && (
        <Testimony of={post.id} busy={act.busy} onSend={(testimony) => act.go('answered', testimony)} />
      )}
      <Failure text={act.error} />
    </Card>
  );
});

function Head({ post, age }: Pick<Props, 'post' | 'age'>) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const nameless = post.anonymous && !post.mine;
  const name = nameless ? 'A church member' : post.name || 'Member';
  return (
    <View style={styles.head}>
      {nameless ? (
        <View style={styles.badge}>
          <Icon name="heart" size={17} color={colors.gold} />
        </View>
      ) : (
        <Avatar path={post.avatar_path} name={name} size={34} />
      )}
      <View style={styles.names}>
        <Text style={ui.strong}>
          {name}
          {post.anonymous && post.mine && <Text style={ui.mute}> (shown as anonymous)</Text>}
        </Text>
        <Text style={ui.mute}>
          {age}
          {post.hidden && '\u00a0· hidden by a leader'}
        </Text>
      </View>
      {post.answered && (
        <View style={styles.answered}>
          <Text style={styles.answeredText}>ANSWERED</Text>
        </View>
      )}
    </View>
  );
}

interface TestimonyProps {
  of: string;
  busy: boolean;
  /** Answers whether it was stored. */
  onSend(testimony: string): Promise<boolean>;
}

function Testimony({ of, busy, onSend }: TestimonyProps) {
  const styles = useStyles();
  const [text, setText] = useTyped(`testimony ${of}`);
  const send = async () => {
    if (await onSend(text)) setText('');
  };
  return (
    <View style={styles.answer}>
      <Input
        autoFocus
        aria-label="Testimony"
        placeholder="Share how God answered (optional)"
        maxLength={LENGTHS.prayer_wall.testimony}
        multiline
        value={text}
        onChangeText={setText}
        style={styles.tall}
      />
      <Button title="Mark as answered 🙌" busy={busy} onPress={() => void send()} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  hidden: { opacity: 0.55 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 11 },
  badge: {
    width: 34,
    height: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primary,
  },
  names: { flex: 1, minWidth: 0 },
  answered: { paddingHorizontal: 9, paddingVertical: 4, borderRadius: 10, backgroundColor: colors.gold },
  answeredText: {
    color: colors.onGold,
    fontSize: size.tiny,
    lineHeight: 14,
    fontWeight: '800',
    letterSpacing: 0.6,
  },
  testimony: { gap: 4, paddingLeft: 12, borderLeftWidth: 3, borderLeftColor: colors.gold },
  kicker: { color: colors.mute, fontSize: size.tiny, lineHeight: 15, fontWeight: '800', letterSpacing: 1.2 },
  foot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  count: { flexGrow: 1 },
  pray: {
    justifyContent: 'center',
    minHeight: 44,
    marginRight: 'auto',
    paddingHorizontal: 16,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: colors.line,
  },
  prayed: { borderColor: colors.gold, backgroundColor: colors.gold },
  prayText: { color: colors.ink, fontSize: size.note, fontWeight: '700' },
  prayedText: { color: colors.onGold },
  actions: { flexDirection: 'row', gap: 16 },
  action: { justifyContent: 'center', minHeight: 44 },
  actionText: { color: colors.link, fontSize: size.note, fontWeight: '700' },
  danger: { color: colors.danger },
  answer: { gap: 12 },
  tall: { minHeight: 84, lineHeight: 22, textAlignVertical: 'top' },
}));
