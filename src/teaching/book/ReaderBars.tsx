import { Animated, StyleSheet, Text, View } from 'react-native';
import { dotted } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import type { Store } from '#/core/store';
import { FitText } from '#/platform/FitText';
import { minutesOf, nameOf, shareRead } from '#/teaching/book/book';
import type { ReadingProps } from '#/teaching/book/reading.types';

interface BarProps {
  /** 1 in its place, 0 out of sight. */
  shown: Animated.Value;
  visible: boolean;
}

interface SignProps {
  icon: IconName;
  label: string;
  color: string;
  disabled?: boolean;
  onPress(): void;
}

const Sign = ({ icon, label, color, disabled, onPress }: SignProps) => (
  <Press
    aria-label={label}
    disabled={disabled}
    onPress={onPress}
    style={[styles.sign, disabled && styles.faint]}
  >
    <Icon name={icon} size={23} color={color} />
  </Press>
);

const away = (shown: Animated.Value, by: number) => ({
  transform: [{ translateY: shown.interpolate({ inputRange: [0, 1], outputRange: [by, 0] }) }],
});

type TopProps = BarProps &
  Pick<ReadingProps, 'book' | 'parts' | 'ch' | 'look' | 'listen' | 'onBack' | 'onStyle' | 'onContents'> & {
    onListen(): void;
  };

export function TopBar(props: TopProps) {
  const { book, parts, ch, look, listen, shown, visible } = props;
  const { colors } = look;
  const { top } = useInsets();
  const on = listen.now.use((now) => now.on);
  const busy = listen.now.use((now) => now.busy);
  return (
    <>
      <Animated.View
        aria-hidden={!visible}
        style={[
          styles.bar,
          styles.top,
          { paddingTop: top, backgroundColor: colors.bar, borderColor: colors.line },
          away(shown, -top - 70),
        ]}
      >
        <View style={styles.row}>
          <Sign icon="chevron-back" label="Back to the cover" color={colors.ink} onPress={props.onBack} />
          <View style={styles.names}>
            <Text numberOfLines={1} style={[styles.title, { color: colors.soft }]}>
              {book.title.toUpperCase()}
            </Text>
            <Text numberOfLines={1} style={[styles.part, { color: colors.ink }]}>
              {nameOf(parts[ch]!, 'short')}
            </Text>
          </View>
          <Sign
            icon={on ? 'headset' : 'headset-outline'}
            label={on ? 'Stop listening' : 'Listen'}
            color={on ? colors.gold : colors.ink}
            disabled={busy && !on}
            onPress={on ? listen.stop : props.onListen}
          />
          <Press aria-label="Text size and colour" onPress={props.onStyle} style={styles.sign}>
            <Text allowFontScaling={false} style={[styles.aa, { color: colors.ink }]}>
              Aa
            </Text>
          </Press>
          <Sign icon="list" label="Contents" color={colors.ink} onPress={props.onContents} />
        </View>
      </Animated.View>
      <View style={[styles.bar, styles.strip, { height: top, backgroundColor: colors.bg }]} />
    </>
  );
}

type BottomProps = BarProps &
  Pick<ReadingProps, 'parts' | 'ch' | 'look' | 'onGo'> & {
    /** How much of the part has gone by. */
    scrolled: Store<number>;
  };

export function BottomBar({ parts, ch, look, onGo, shown, visible, scrolled }: BottomProps) {
  const { colors } = look;
  const { bottom } = useInsets();
  const read = scrolled.use((f) => Math.round(100 * shareRead(parts, ch, f)));
  const left = scrolled.use((f) => Math.round(minutesOf(parts[ch]!) * (1 - f)));
  return (
    <Animated.View
      aria-hidden={!visible}
      style={[
        styles.bar,
        styles.bottom,
        { paddingBottom: bottom, backgroundColor: colors.bar, borderColor: colors.line },
        away(shown, bottom + 70),
      ]}
    >
      <View style={styles.row}>
        <Sign
          icon="play-skip-back"
          label="Previous chapter"
          color={colors.ink}
          disabled={ch === 0}
          onPress={() => onGo(ch - 1)}
        />
        <View style={styles.middle}>
          <View style={[styles.track, { backgroundColor: colors.line }]}>
            <View style={[styles.fill, { width: `${Math.max(1, read)}%`, backgroundColor: colors.gold }]} />
          </View>
          <FitText style={[styles.left, { color: colors.soft }]}>
            {dotted(`${read}% of the book`, left ? `${left} min left in this chapter` : 'end of chapter')}
          </FitText>
        </View>
        <Sign
          icon="play-skip-forward"
          label="Next chapter"
          color={colors.ink}
          disabled={ch === parts.length - 1}
          onPress={() => onGo(ch + 1)}
        />
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  bar: { position: 'absolute', left: 0, right: 0 },
  top: { top: 0, borderBottomWidth: StyleSheet.hairlineWidth },
  strip: { top: 0 },
  bottom: { bottom: 0, borderTopWidth: StyleSheet.hairlineWidth },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    maxWidth: 820,
    height: 58,
    paddingHorizontal: 6,
    alignSelf: 'center',
  },
  sign: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center' },
  faint: { opacity: 0.3 },
  names: { flex: 1, minWidth: 0, paddingHorizontal: 4 },
  title: { fontSize: 10.5, lineHeight: 15, fontWeight: '700', letterSpacing: 1.2 },
  part: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  aa: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  middle: { flex: 1, minWidth: 0, gap: 7, paddingHorizontal: 6 },
  track: { height: 4, borderRadius: 2, overflow: 'hidden' },
  fill: { height: 4, borderRadius: 2 },
  left: { fontSize: 11.5, lineHeight: 16, textAlign: 'center' },
});
