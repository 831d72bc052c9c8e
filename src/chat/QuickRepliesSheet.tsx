import { useState } from 'react';
import { Text, View } from 'react-native';
import { LONGEST_REPLY, type Quick } from '#/chat/quickReplies';
import { Icon } from '#/core/Icon';
import { IconButton, Input, Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';

interface Props {
  quick: Quick;
  onClose(): void;
  onSend(text: string): void;
}

/** The member's short texts: a tap sends one. */
export function QuickReplies({ quick, onClose, onSend }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [text, setText] = useState('');
  const save = () => {
    quick.add(text);
    setText('');
  };
  return (
    <BottomSheet
      title="Quick replies"
      onClose={onClose}
      foot={
        <View style={styles.add}>
          <Input
            aria-label="Add a new quick reply"
            placeholder="Add a new quick reply"
            maxLength={LONGEST_REPLY}
            value={text}
            onChangeText={setText}
            onSubmitEditing={save}
            style={styles.field}
          />
          <IconButton
            icon="add"
            label="Save quick reply"
            onPress={save}
            color="#1B0320"
            style={styles.save}
          />
        </View>
      }
    >
      <View style={styles.hint}>
        <Icon name="flash" size={16} color={colors.gold} />
        <Text style={ui.mute}>Tap one to send it.</Text>
      </View>
      <View>
        {quick.list.map((reply) => (
          <View key={reply} style={styles.row}>
            <Press
              aria-label={`Send: ${reply}`}
              onPress={() => onSend(reply)}
              style={styles.words}
              held={styles.held}
            >
              <Text numberOfLines={3} style={ui.body}>
                {reply}
              </Text>
            </Press>
            <Press
              aria-label="Remove this quick reply"
              onPress={() => quick.remove(reply)}
              style={styles.bin}
              held={styles.held}
            >
              <Icon name="trash-outline" size={19} color={colors.mute} />
            </Press>
          </View>
        ))}
      </View>
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  hint: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: -8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  words: {
    flex: 1,
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 14,
  },
  held: { backgroundColor: colors.raised },
  bin: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  add: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  field: { flex: 1, minWidth: 0 },
  save: { width: 48, height: 48, borderRadius: 24, backgroundColor: colors.gold },
}));
