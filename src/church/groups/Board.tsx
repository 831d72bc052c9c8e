import { Text, View } from 'react-native';
import { groupAge } from '#/church/ages';
import { type BoardMessage, postToBoard, removeFromBoard } from '#/church/groups/data';
import { Avatar } from '#/core/Avatar';
import { useAction, useOutcome, useRowAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { giveBack } from '#/core/format';
import { Card, IconButton, Input, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { LENGTHS } from '#/core/lengths';
import type { Rows } from '#/core/rows';
import { themed, useTheme } from '#/core/theme';
import { useTyped } from '#/core/typed';

interface Props {
  group: string;
  messages: Rows<BoardMessage[]>;
  leader: boolean;
}

/** What the members of a home group write to each other. */
export function Board({ group, messages, leader }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [text, setText] = useTyped(`group ${group}`);
  const outcome = useOutcome();
  const post = useAction(async () => {
    const body = text.trim();
    if (!body) return;
    setText('');
    try {
      await postToBoard(group, body);
      messages.reload();
    } catch (error) {
      setText(giveBack(body));
      throw error;
    }
  }, outcome);
  const remove = useRowAction(async (id: string) => {
    await removeFromBoard(id);
    messages.reload();
  }, outcome);
  return (
    <>
      <View style={styles.composer}>
        <Input
          aria-label="Message to your group"
          placeholder="Write to your group…"
          maxLength={LENGTHS.community_board.body}
          multiline
          value={text}
          onChangeText={setText}
          style={styles.input}
        />
        <IconButton
          icon="send"
          label="Post"
          color={colors.onAccent}
          disabled={post.busy}
          onPress={() => void post.go()}
          style={styles.send}
        />
      </View>
      <Failure text={outcome.error} />
      <ListState of={messages} empty="No messages yet. Say hello to your group 👋" />
      {messages.data?.map(({ id, name, avatar_path, body, created_at, mine }) => (
        <Card key={id} style={styles.message}>
          <View style={styles.head}>
            <Avatar path={avatar_path} name={name || 'Member'} size={28} />
            <Text style={[ui.strong, styles.name]}>{name || 'Member'}</Text>
            <Text style={ui.mute}>{groupAge(created_at)}</Text>
            {(mine || leader) && (
              <IconButton
                icon="trash-outline"
                label="Delete message"
                color={colors.mute}
                onPress={() => void remove.go(id)}
                bare
                style={styles.bin}
              />
            )}
          </View>
          <Text style={ui.body}>{body}</Text>
        </Card>
      ))}
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  composer: { flexDirection: 'row', alignItems: 'flex-end', gap: 10 },
  input: { flex: 1, maxHeight: 160, lineHeight: 22 },
  send: { width: 48, height: 48, borderRadius: 24, backgroundColor: colors.accent },
  message: { gap: 6, padding: 14 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 30 },
  name: { flex: 1 },
  bin: { marginVertical: -7, marginRight: -10 },
}));
