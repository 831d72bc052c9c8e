import { useState } from 'react';
import { FlatList, Text, TextInput, View } from 'react-native';
import { useMembers } from '#/calls/meetingData';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import { matches } from '#/core/people';
import { themed, useTheme } from '#/core/theme';

interface Props {
  me: string;
  picked: string[];
  onPick(people: string[]): void;
  height: number;
}

/** Members to tick, in the order of their names. */
export function MemberPicker({ me, picked, onPick, height }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { data, error } = useMembers();
  const [text, setText] = useState('');
  const shown = (data ?? []).filter((card) => card.id !== me && matches({ name: card.name }, text.trim()));
  return (
    <View style={styles.box}>
      <TextInput
        aria-label="Search members"
        placeholder="Search members"
        placeholderTextColor={colors.mute}
        value={text}
        onChangeText={setText}
        style={ui.input}
      />
      <Text style={ui.mute}>{picked.length} chosen</Text>
      <FlatList
        data={shown}
        keyExtractor={(card) => card.id}
        extraData={picked}
        style={{ maxHeight: height }}
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={
          <Text style={[ui.body, styles.empty]}>
            {data ? 'No one matches.' : (error ?? 'Loading members…')}
          </Text>
        }
        renderItem={({ item }) => {
          const on = picked.includes(item.id);
          return (
            <Press
              role="checkbox"
              aria-checked={on}
              aria-label={item.name}
              onPress={() => onPick(on ? picked.filter((id) => id !== item.id) : [...picked, item.id])}
            >
              <PersonRow
                card={item}
                size={38}
                line=""
                right={
                  <View style={[styles.tick, on && styles.ticked]}>
                    {on && <Icon name="checkmark" size={16} color="#1B0320" />}
                  </View>
                }
              />
            </Press>
          );
        }}
      />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  box: { gap: 8, flexShrink: 1 },
  empty: { paddingVertical: 18, color: colors.mute, textAlign: 'center' },
  tick: {
    width: 26,
    height: 26,
    marginRight: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 13,
    borderWidth: 2,
    borderColor: colors.line,
  },
  ticked: { borderColor: colors.gold, backgroundColor: colors.gold },
}));
