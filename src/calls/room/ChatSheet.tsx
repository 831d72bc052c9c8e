import { useRef, useState } from 'react';
import { ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { giveBack } from '#/core/format';
import { Told } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Input, Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useTyped } from '#/core/typed';
import type { ChatLine } from '#/platform/room';
import { keepsKeyboard } from '#/platform/writing';

interface Props {
  /** Its id. */
  meeting: string;
  lines: ChatLine[];
  say(text: string): Promise<void>;
  onClose(): void;
  notify(text: string): void;
}

/** What those in the meeting write to each other; it is gone with the meeting. */
export function ChatSheet({ meeting, lines, say, onClose, notify }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { height } = useWindowDimensions();
  const list = useRef<ScrollView>(null);
  // Whoever loses the connection while they write, or looks who speaks, finds the words when they come back.
  const [text, setText] = useTyped(`meeting chat ${meeting}`);
  const [sending, setSending] = useState(false);
  const others = lines.filter((line) => !line.isMine);
  const came = others.at(-1);

  const go = async () => {
    const words = text.trim();
    if (!words || sending) return;
    setText('');
    setSending(true);
    try {
      await say(words);
    } catch {
      setText(giveBack(words, ' '));
      notify('The message could not be sent.');
    } finally {
      setSending(false);
    }
  };

  return (
    <BottomSheet list title="Meeting chat" max={0.72} onClose={onClose} style={{ height: height * 0.72 }}>
      <ScrollView
        ref={list}
        style={styles.list}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={() => list.current?.scrollToEnd({ animated: true })}
      >
        {lines.length === 0 && (
          <Text style={[ui.mute, styles.empty]}>
            Messages here are seen by everyone in the meeting and disappear when it ends.
          </Text>
        )}
        {lines.map((line) => (
          <View key={line.id} style={[styles.bubble, line.isMine && styles.mine]}>
            {!line.isMine && <Text style={styles.name}>{line.name || 'Guest'}</Text>}
            <Text style={ui.body}>{line.text}</Text>
          </View>
        ))}
      </ScrollView>
      <Told at={others.length} words={came && `${came.name || 'Guest'}: ${came.text}`} />
      <View style={styles.row}>
        <Input
          aria-label="Message everyone"
          placeholder="Message everyone"
          value={text}
          onChangeText={setText}
          maxLength={1000}
          returnKeyType="send"
          blurOnSubmit={false}
          onSubmitEditing={go}
          style={styles.input}
        />
        <Press
          {...keepsKeyboard}
          aria-label="Send"
          aria-disabled={sending}
          onPress={go}
          style={styles.send}
          held={ui.disabled}
        >
          <Icon name="send" size={20} color="#1B0320" />
        </Press>
      </View>
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  list: { flex: 1 },
  content: { gap: 8, paddingVertical: 6 },
  empty: { paddingVertical: 24, textAlign: 'center' },
  bubble: {
    alignSelf: 'flex-start',
    maxWidth: '85%',
    paddingHorizontal: 14,
    paddingVertical: 9,
    borderRadius: 18,
    backgroundColor: colors.raised,
  },
  mine: { alignSelf: 'flex-end', backgroundColor: '#6B1E78' },
  name: { color: colors.gold, fontSize: 12.5, lineHeight: 17, fontWeight: '700' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  input: { flex: 1, minWidth: 0 },
  send: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors.gold,
  },
}));
