import { useState } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { useTheme } from '#/core/theme';
import { GrowingField } from '#/platform/GrowingField';
import type { GrowingFieldProps } from '#/platform/growingField.types';

const MENTION = /(@[A-Za-z0-9_.]{2,30})/;
const TALLEST = 100;

interface Props extends Omit<GrowingFieldProps, 'style'> {
  value: string;
}

/** A field whose mentions are coloured while they are typed. */
export function MentionField({ value, ...input }: Props) {
  const { colors } = useTheme();
  const [tall, setTall] = useState(false);
  const pieces = value.split(MENTION).map((part, at) =>
    at % 2 ? (
      <Text key={at} style={{ color: colors.link }}>
        {part}
      </Text>
    ) : (
      part
    ),
  );
  const ink = { color: colors.ink };
  const common = {
    ...input,
    placeholderTextColor: colors.mute,
  };
  if (Platform.OS !== 'web')
    return (
      <GrowingField {...common} style={[styles.field, ink]}>
        {pieces}
      </GrowingField>
    );
  // A browser's field has one colour: the words are drawn under it, as long as it doesn't scroll.
  const under = value.includes('@') && !tall;
  return (
    <View style={styles.box}>
      {under && (
        <Text aria-hidden style={[styles.field, styles.under, ink]}>
          {pieces}
        </Text>
      )}
      <GrowingField
        {...common}
        value={value}
        onContentSizeChange={({ nativeEvent }) => setTall(nativeEvent.contentSize.height > TALLEST)}
        style={[styles.field, ink, under && ({ color: 'transparent', caretColor: colors.ink } as object)]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
  field: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: 40,
    maxHeight: TALLEST,
    paddingHorizontal: 4,
    paddingVertical: 10,
    fontSize: 15,
    lineHeight: 20,
    outlineWidth: 0,
  } as object,
  under: { ...StyleSheet.absoluteFill, pointerEvents: 'none', whiteSpace: 'pre-wrap' } as object,
});
