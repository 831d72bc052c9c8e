import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { type LayoutChangeEvent, Text, View } from 'react-native';
import { two } from '#/core/format';
import { size, themed } from '#/core/theme';

interface Props {
  n: number;
  title: string;
  /** A box with curved corners around all of it. */
  boxed?: boolean;
  onLayout(event: LayoutChangeEvent): void;
  children: ReactNode;
}

/** A numbered part of the devotion. */
export function Section({ n, title, boxed, onLayout, children }: Props) {
  const styles = useStyles();
  return (
    <View onLayout={onLayout} style={[styles.section, boxed && styles.box]}>
      <View style={styles.head}>
        <LinearGradient colors={['#FFD98A', '#F28C0F']} style={styles.ring}>
          <View style={styles.disc}>
            <Text allowFontScaling={false} style={styles.number}>
              {two(n)}
            </Text>
          </View>
        </LinearGradient>
        <Text role="heading" style={styles.title}>
          {title.toUpperCase()}
        </Text>
      </View>
      {children}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  section: { gap: 12, paddingTop: 4 },
  box: {
    padding: 18,
    borderWidth: 1,
    borderColor: colors.gold,
    borderTopLeftRadius: 26,
    borderBottomRightRadius: 26,
    borderTopRightRadius: 8,
    borderBottomLeftRadius: 8,
    backgroundColor: colors.card,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  ring: { width: 38, height: 38, borderRadius: 19, padding: 3 },
  disc: {
    flex: 1,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFF9EC',
  },
  number: { color: '#3A0A3E', fontSize: size.small, fontWeight: '800' },
  title: {
    flex: 1,
    color: colors.primary,
    fontSize: size.small,
    lineHeight: 17,
    fontWeight: '800',
    letterSpacing: 1.2,
  },
}));
