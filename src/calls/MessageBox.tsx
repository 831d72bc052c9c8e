import { StyleSheet, Text, TextInput, View } from 'react-native';
import { EDGE, INK } from '#/calls/look';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { GOLD } from '#/core/theme';

interface Props {
  name: string;
  draft: string;
  onDraft(text: string): void;
  onSend(): void;
  onClose(): void;
  bottom: number;
}

/** A word into the conversation while the call goes on. */
export function MessageBox({ name, draft, onDraft, onSend, onClose, bottom }: Props) {
  return (
    <View style={[styles.box, { bottom }]}>
      <View style={styles.row}>
        <Text numberOfLines={1} style={styles.title}>
          Message {name}
        </Text>
        <Press aria-label="Close" onPress={onClose} style={styles.button}>
          <Icon name="close" color="#FFFFFF" />
        </Press>
      </View>
      <View style={styles.row}>
        <TextInput
          autoFocus
          aria-label="Type a message"
          placeholder="Type a message"
          placeholderTextColor="rgba(255,255,255,0.6)"
          value={draft}
          onChangeText={onDraft}
          maxLength={LENGTHS.direct_messages.body}
          returnKeyType="send"
          submitBehavior="submit"
          onSubmitEditing={onSend}
          style={styles.input}
        />
        <Press aria-label="Send" onPress={onSend} style={[styles.button, styles.send]}>
          <Icon name="send" size={19} color={INK} />
        </Press>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    left: 12,
    right: 12,
    gap: 6,
    padding: 12,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: EDGE,
    backgroundColor: '#24072B',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flex: 1, color: '#FFFFFF', fontSize: 15, lineHeight: 20, fontWeight: '700' },
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  send: { backgroundColor: GOLD },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 46,
    paddingHorizontal: 16,
    borderRadius: 23,
    backgroundColor: 'rgba(255,255,255,0.1)',
    color: '#FFFFFF',
    fontSize: 16,
  },
});
