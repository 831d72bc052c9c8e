import { useEffect } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useRowAction } from '#/core/async';
import { firstName, giveBack } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { GOLD } from '#/core/theme';
import { useTyped } from '#/core/typed';
import { keepsKeyboard } from '#/platform/writing';

const QUICK = ['❤️', '🙏', '🔥'];

interface Props {
  /** The id of the member whose story it is. */
  to: string;
  name: string;
  /** Answers whether it was sent. */
  onSend(text: string): Promise<boolean>;
  /** The field has the keyboard, or has lost it. */
  onTyping(typing: boolean): void;
}

/** The way to answer a story, in words or with one tap. */
export function Reply({ to, name, onSend, onTyping }: Props) {
  const [text, setText] = useTyped(`story ${to}`);
  /** Two quick taps on an emoji send one. */
  const quick = useRowAction(onSend);
  // On a phone a field that goes doesn't tell that it has lost the keyboard.
  useEffect(() => () => onTyping(false), []);
  const send = async () => {
    const words = text.trim();
    if (!words) return;
    setText('');
    if (!(await onSend(words))) setText(giveBack(words, ' '));
  };
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <TextInput
          value={text}
          onChangeText={setText}
          onSubmitEditing={send}
          onFocus={() => onTyping(true)}
          onBlur={() => onTyping(false)}
          returnKeyType="send"
          submitBehavior="submit"
          maxLength={LENGTHS.direct_messages.body}
          placeholder={`Reply to ${firstName(name)}…`}
          placeholderTextColor="rgba(255,255,255,0.9)"
          aria-label={`Reply to ${firstName(name)}`}
          style={[styles.words, text.trim() !== '' && styles.ending]}
        />
        {text.trim() ? (
          <Press
            {...keepsKeyboard}
            aria-label="Send"
            onPress={send}
            style={[styles.button, styles.send]}
            held={styles.held}
          >
            <Icon name="send" size={20} color="#1B0320" />
          </Press>
        ) : null}
      </View>
      {QUICK.map((emoji) => (
        <Press
          key={emoji}
          {...keepsKeyboard}
          aria-label={`Send ${emoji}`}
          onPress={() => quick.go(emoji)}
          style={styles.button}
          held={styles.held}
        >
          <Text allowFontScaling={false} style={styles.emoji}>
            {emoji}
          </Text>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  field: { flex: 1, minWidth: 0, marginRight: 4 },
  words: {
    minHeight: 46,
    paddingHorizontal: 18,
    paddingVertical: 10,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.5)',
    borderRadius: 23,
    backgroundColor: 'rgba(0,0,0,0.6)',
    color: '#FFFFFF',
    fontSize: 16,
  },
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  ending: { paddingRight: 50 },
  send: { position: 'absolute', right: 1, bottom: 1, backgroundColor: GOLD },
  emoji: { fontSize: 26, lineHeight: 34 },
  held: { opacity: 0.6 },
});
