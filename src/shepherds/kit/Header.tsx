import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';
import { FitText } from '#/platform/FitText';

const INK = ['#12021A', '#250530', '#3A0A44'] as const;
const RULE = ['rgba(249,178,51,0)', GOLD, 'rgba(249,178,51,0)'] as const;

interface Props {
  title: string;
  kicker?: string;
  onBack?(): void;
  /** Stands under the title. */
  sub?: ReactNode;
  /** Stands under the row, such as tabs. */
  children?: ReactNode;
}

/** The dark head of the area's pages. */
export function Header({ title, kicker, onBack, sub, children }: Props) {
  const styles = useStyles();
  const { bold } = useFaces();
  return (
    <LinearGradient colors={INK} start={[0, 0]} end={[1, 1]}>
      <View style={styles.row}>
        {onBack && (
          <Press aria-label="Back" onPress={onBack} style={styles.back}>
            <Icon name="chevron-back" size={22} color="#FFFFFF" />
          </Press>
        )}
        <View style={styles.names}>
          {kicker && <Text style={styles.kicker}>{kicker}</Text>}
          <FitText role="heading" least={0.7} style={[styles.title, bold]}>
            {title}
          </FitText>
          {sub}
        </View>
      </View>
      {children}
      <LinearGradient colors={RULE} start={[0, 0]} end={[1, 0]} style={styles.rule} />
    </LinearGradient>
  );
}

const useStyles = themed(() => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 820,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 14,
  },
  back: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  names: { flex: 1, minWidth: 0, gap: 2 },
  kicker: { color: GOLD, fontSize: 10.5, lineHeight: 14, fontWeight: '800', letterSpacing: 3 },
  title: { color: '#FFFFFF', fontSize: 22, lineHeight: 29 },
  rule: { height: 1.5 },
}));
