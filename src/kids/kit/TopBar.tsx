import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Clay } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';

interface Props {
  title: string;
  onBack(): void;
  right?: ReactNode;
  dark?: boolean;
}

export function TopBar({ title, onBack, right, dark = false }: Props) {
  const { width } = useKidsWidth();
  const narrow = width < 360 || (width < 430 && title.length > 15);
  return (
    <View style={styles.bar}>
      <Clay color="#fff" radius={24} label="Back" onPress={onBack}>
        <View style={styles.back}>
          <Text allowFontScaling={false} style={styles.arrow}>
            ‹
          </Text>
        </View>
      </Clay>
      <Text
        role="heading"
        numberOfLines={narrow ? 2 : 1}
        maxFontSizeMultiplier={1.15}
        style={[styles.title, narrow && styles.narrow, dark && styles.light]}
      >
        {title}
      </Text>
      {right}
    </View>
  );
}

/** How many stars the child has. */
export function StarPill({ n }: { n: number }) {
  return (
    <View style={styles.pill} role="img" aria-label={n === 1 ? '1 star' : `${n} stars`}>
      <Text allowFontScaling={false} style={styles.star}>
        ⭐
      </Text>
      <Text allowFontScaling={false} style={styles.count}>
        {n}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingBottom: 8 },
  back: { width: 48, height: 46, alignItems: 'center', justifyContent: 'center' },
  arrow: { fontSize: 24, lineHeight: 28, fontWeight: '900', color: K.ink },
  title: { flex: 1, fontSize: 22, fontWeight: '900', color: K.ink },
  narrow: { fontSize: 17, lineHeight: 20 },
  light: { color: '#fff' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 13,
    paddingVertical: 7,
    borderRadius: 99,
    borderWidth: 3,
    borderColor: K.gold,
    backgroundColor: '#fff',
  },
  star: { fontSize: 18, color: '#000' },
  count: { fontSize: 18, fontWeight: '900', color: K.ink },
});
