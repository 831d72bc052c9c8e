import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { StarPill, TopBar } from '#/kids/kit/TopBar';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { useStars } from '#/kids/stars';

interface Props {
  title: string;
  colors: readonly [string, string];
  onBack(): void;
  children: ReactNode;
  /** Lies over the screen: confetti. */
  over?: ReactNode;
}

/** The frame of every activity: sky, top bar with the stars, and a column that scrolls. */
export function GameFrame({ title, colors, onBack, children, over }: Props) {
  const { stars } = useStars();
  const { column, height } = useKidsWidth();
  return (
    <LinearGradient colors={colors} style={styles.fill}>
      <TopBar title={title} onBack={onBack} right={<StarPill n={stars} />} />
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.scrolled}>
        <View style={[styles.column, { width: column, paddingTop: 8 + Math.max(0, (height - 900) / 3) }]}>
          {children}
        </View>
      </ScrollView>
      {over}
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  scrolled: { flexGrow: 1, alignItems: 'center' },
  column: {
    flexGrow: 1,
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 16,
    paddingBottom: 28,
  },
});
