import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, type Ref, useRef } from 'react';
import { Animated, ScrollView, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Card, Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { ShowContext, useAnswers } from '#/core/Page';
import { chosenTheme, size, Theme, themed } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';
import { LightBar } from '#/platform/statusBar';

interface PageProps {
  /** What screen readers call the page: as a rule its title. */
  label: string;
  children: ReactNode;
  /** Stands still below what scrolls. */
  foot?: ReactNode;
  /** How the whole page moves while it comes in. */
  move?: Animated.WithAnimatedValue<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  list?: { ref: Ref<ScrollView>; onContentSizeChange(): void };
}

/** A page over the whole app, dark in every theme. */
export function NightPage({ label, children, foot, move, style, list }: PageProps) {
  const insets = useInsets();
  const inside = useFocusInside<View>(label);
  const scroll = useRef<ScrollView>(null);
  const { show, follow } = useAnswers(scroll);
  const place = { paddingTop: insets.top + 24, paddingBottom: foot ? 8 : insets.bottom + 20 };
  return (
    <Theme name="night">
      <LightBar />
      <View ref={inside} role="dialog" aria-modal aria-label={label} style={styles.fill}>
        <LinearGradient colors={['#12021A', '#3A0A3E']} style={StyleSheet.absoluteFill} />
        <Animated.View style={[styles.fill, move]}>
          <ScrollView
            ref={scroll}
            onScroll={follow}
            scrollEventThrottle={50}
            {...list}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[styles.page, place, style]}
          >
            <ShowContext value={show}>{children}</ShowContext>
          </ScrollView>
          {foot}
        </Animated.View>
      </View>
    </Theme>
  );
}

interface HeadProps {
  /** A smaller heading, where much stands below it. */
  small?: boolean;
  /** A small line above the title. */
  kicker?: string;
  title: string;
  text: string;
}

export function NightHead({ small, kicker, title, text }: HeadProps) {
  const words = useWords();
  return (
    <>
      {kicker && <Text style={words.kicker}>{kicker}</Text>}
      <Text role="heading" style={[words.title, small && words.small]}>
        {title}
      </Text>
      <Text style={words.text}>{text}</Text>
    </>
  );
}

/** What the member fills in, in the theme that they chose. */
export const DayCard = ({ children }: { children: ReactNode }) => (
  <Theme name={chosenTheme.use()}>
    <Card style={styles.card}>{children}</Card>
  </Theme>
);

/** The way past the page. */
export function LaterLink({ title, role, onPress }: { title: string; role?: 'link'; onPress(): void }) {
  const words = useWords();
  return (
    <Press role={role ?? 'button'} onPress={onPress} style={styles.later}>
      <Text style={words.later}>{title}</Text>
    </Press>
  );
}

const useWords = themed(({ colors }) => ({
  kicker: { color: colors.gold, fontSize: 12, lineHeight: 16, fontWeight: '800', letterSpacing: 3 },
  title: { color: colors.ink, fontSize: 27, lineHeight: 33, fontWeight: '800', textAlign: 'center' },
  small: { fontSize: 22, lineHeight: 28 },
  text: { color: 'rgba(255,255,255,0.8)', fontSize: size.body, lineHeight: 22, textAlign: 'center' },
  later: {
    color: 'rgba(255,255,255,0.85)',
    fontSize: size.body,
    fontWeight: '700',
    textDecorationLine: 'underline',
  },
}));

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { width: '100%', maxWidth: 520, alignSelf: 'center', paddingHorizontal: 12 },
  card: { alignSelf: 'stretch', padding: 14, boxShadow: 'none' },
  later: { alignSelf: 'center', justifyContent: 'center', minHeight: 48, paddingHorizontal: 24 },
});
