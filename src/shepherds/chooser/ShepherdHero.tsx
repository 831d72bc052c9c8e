import { LinearGradient } from 'expo-linear-gradient';
import { Text, View, type ViewStyle } from 'react-native';
import { useFaces } from '#/core/fonts';
import { ease } from '#/core/motion';
import { GOLD, themed } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const SKY = ['#1A0424', '#4B0F55', '#B3541E', GOLD] as const;
const BREATH = [
  { to: 1, ms: 2600, ease: ease.sineInOut },
  { to: 0, ms: 2600, ease: ease.sineInOut },
];

/** A shepherd's evening: hills, a staff and three sheep under a breathing sun. */
export function ShepherdHero({
  kicker = 'MINISTRY OVERSIGHT',
  title = 'Rivaderir Evavar',
  sub = 'Ministry Reports & Administration',
}) {
  const styles = useStyles();
  const { bold } = useFaces();
  return (
    <View style={styles.hero}>
      <LinearGradient colors={SKY} locations={[0, 0.45, 0.82, 1]} style={styles.fill} />
      <Moving
        steps={BREATH}
        repeat
        opacity={ramp(0.35, 0.6)}
        scale={ramp(1, 1.08)}
        style={[styles.shape, circle(124, 40, 8, '#FFE3A8')]}
      />
      <View style={[styles.shape, circle(64, 70, 38, '#FFD27A')]} />
      <View style={[styles.shape, styles.right]} />
      <View style={[styles.shape, styles.left]} />
      <View style={[styles.shape, styles.staff]} />
      <View style={[styles.shape, styles.crook]} />
      <Sheep size={30} right={66} bottom={12} />
      <Sheep size={24} right={28} bottom={18} mirrored />
      <Sheep size={20} right={108} bottom={22} />
      <View style={styles.words}>
        <Text style={styles.kicker}>{kicker}</Text>
        <FitText role="heading" style={[styles.title, bold]}>
          {title}
        </FitText>
        <Text style={styles.sub}>{sub}</Text>
      </View>
    </View>
  );
}

const circle = (size: number, right: number, bottom: number, backgroundColor: string): ViewStyle => ({
  width: size,
  height: size,
  right,
  bottom,
  borderRadius: size / 2,
  backgroundColor,
});

interface SheepProps {
  size: number;
  right: number;
  bottom: number;
  mirrored?: boolean;
}

/** Drawn in thirtieths of its size, as a shadow. */
function Sheep({ size, right, bottom, mirrored }: SheepProps) {
  const styles = useStyles();
  const part = (x: number, y: number, width: number, height: number) => (
    <View
      style={[
        styles.shape,
        styles.dark,
        {
          left: (x / 30) * size,
          top: (y / 30) * size,
          width: (width / 30) * size,
          height: (height / 30) * size,
          borderRadius: (Math.min(width, height) / 60) * size,
        },
      ]}
    />
  );
  return (
    <View
      style={[
        styles.shape,
        { right, bottom, width: size, height: size },
        mirrored && { transform: [{ scaleX: -1 }] },
      ]}
    >
      {part(6, 8, 20, 13)}
      {part(8, 5, 10, 10)}
      {part(15, 6, 10, 10)}
      {part(1, 9, 9, 7)}
      {part(9, 18, 3, 10)}
      {part(20, 18, 3, 10)}
    </View>
  );
}

const useStyles = themed(() => ({
  hero: { height: 168, borderRadius: 26, overflow: 'hidden' },
  fill: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  shape: { position: 'absolute' },
  dark: { backgroundColor: '#12021A' },
  right: {
    right: -90,
    bottom: -150,
    width: 340,
    height: 220,
    borderRadius: 170,
    backgroundColor: '#2A0631',
  },
  left: {
    left: -120,
    bottom: -170,
    width: 380,
    height: 220,
    borderRadius: 190,
    backgroundColor: '#1A0424',
  },
  staff: { right: 140, bottom: 0, width: 4, height: 92, backgroundColor: '#12021A' },
  crook: {
    right: 118,
    bottom: 78,
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 4,
    borderColor: '#12021A',
    borderBottomColor: 'transparent',
    borderLeftColor: 'transparent',
    transform: [{ rotate: '-45deg' }],
  },
  words: { maxWidth: '70%', gap: 2, padding: 18 },
  kicker: { color: GOLD, fontSize: 10.5, lineHeight: 14, fontWeight: '800', letterSpacing: 3 },
  title: { color: '#FFFFFF', fontSize: 26, lineHeight: 33 },
  sub: { color: 'rgba(255,255,255,0.85)', fontSize: 13.5, lineHeight: 19 },
}));
