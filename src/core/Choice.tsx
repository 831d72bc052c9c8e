import { type ReactNode, useEffect, useRef, useState } from 'react';
import {
  Animated,
  type LayoutRectangle,
  ScrollView,
  type StyleProp,
  Text,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ease, useTrack } from '#/core/motion';
import { radius, themed, useTheme } from '#/core/theme';
import { measureAgain } from '#/platform/measure';

export interface Option<Key> {
  key: Key;
  label: string;
  icon?: IconName;
  /** In place of a sign. */
  before?: ReactNode;
}

interface ChipsProps<Key> {
  items: readonly Option<Key>[];
  value: NoInfer<Key> | null | undefined;
  onPick(key: NoInfer<Key> | null): void;
  /** A tap on the chosen one gives it up again, as null. */
  clearable?: boolean;
  /** One row that scrolls sideways, in place of as many as it takes. */
  row?: boolean;
  label?: string;
}

/** What a row that scrolls has beside its first and last choice. */
const SIDE = 18;
/** So much of it shows before a choice that lay beyond its edge. */
const BEFORE = 60;

/** One choice out of several. */
export function Chips<Key extends string | number>({
  items,
  value,
  onPick,
  clearable,
  row,
  label,
}: ChipsProps<Key>) {
  const styles = useStyles();
  const { colors } = useTheme();
  const strip = useRef<ScrollView>(null);
  const line = useRef<View>(null);
  const [places] = useState(() => new Map<Key, LayoutRectangle>());
  const [sight] = useState({ from: 0, width: 0 });
  // What was chosen elsewhere may lie beyond the row's edge.
  const reveal = () => {
    const place = places.get(value!);
    if (!place || !sight.width) return;
    const left = SIDE + place.x;
    if (left < sight.from || left + place.width > sight.from + sight.width)
      strip.current?.scrollTo({ x: Math.max(0, left - BEFORE) });
  };
  useEffect(reveal, [value]);
  const chips = items.map(({ key, label: text, icon, before }) => {
    const on = key === value;
    return (
      <Press
        key={key}
        role="radio"
        aria-checked={on}
        onLayout={({ nativeEvent }) => {
          places.set(key, nativeEvent.layout);
          if (on) reveal();
        }}
        onPress={() => onPick(on && clearable ? null : key)}
        style={[styles.chip, on && styles.chosen]}
      >
        {before}
        {icon && <Icon name={icon} size={16} color={on ? colors.onGold : colors.primary} />}
        <Text style={[styles.chipText, on && { color: colors.onGold }]}>{text}</Text>
      </Press>
    );
  });
  if (!row)
    return (
      <View role="radiogroup" aria-label={label} style={styles.wrap}>
        {chips}
      </View>
    );
  return (
    <ScrollView
      ref={strip}
      horizontal
      onLayout={({ nativeEvent }) => {
        sight.width = nativeEvent.layout.width;
        reveal();
      }}
      onScroll={({ nativeEvent }) => {
        sight.from = nativeEvent.contentOffset.x;
      }}
      onContentSizeChange={() => measureAgain(line.current)}
      scrollEventThrottle={16}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroll}
      contentContainerStyle={styles.scrolled}
    >
      <View ref={line} role="radiogroup" aria-label={label} style={styles.line}>
        {chips}
      </View>
    </ScrollView>
  );
}

interface TickProps {
  label: string;
  on: boolean;
  onChange(on: boolean): void;
}

/** One thing to agree to or not. */
export function Tick({ label, on, onChange }: TickProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press role="checkbox" aria-checked={on} onPress={() => onChange(!on)} style={styles.tick}>
      <Icon name={on ? 'checkbox' : 'square-outline'} size={24} color={on ? colors.accent : colors.mute} />
      <Text style={styles.tickText}>{label}</Text>
    </Press>
  );
}

interface SwitchProps<Key> {
  items: readonly Option<Key>[];
  value: NoInfer<Key>;
  onPick(key: NoInfer<Key>): void;
  /** The raised part is golden. */
  gold?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Two or three views of one thing side by side; the raised part slides under the one that shows. */
export function PartSwitch<Key extends string | number>({
  items,
  value,
  onPick,
  gold,
  style,
}: SwitchProps<Key>) {
  const styles = useStyles();
  const { colors, dark } = useTheme();
  // On the dark cards the church's purple is harder to read than what isn't chosen.
  const chosen = dark ? colors.link : colors.primary;
  const [width, setWidth] = useState(0);
  const { fontScale } = useWindowDimensions();
  const place = Math.max(
    0,
    items.findIndex(({ key }) => key === value),
  );
  const at = useTrack(place, 220, ease.cubicOut);
  const part = (width - 8) / items.length;
  // Beside its sign the word would be broken.
  const narrow = width > 0 && part < 120 * fontScale;
  return (
    <View
      role="tablist"
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
      style={[styles.track, style]}
    >
      {width > 0 && (
        <Animated.View
          style={[
            styles.thumb,
            gold && styles.chosen,
            { width: part, transform: [{ translateX: Animated.multiply(at, part) }] },
          ]}
        />
      )}
      {items.map(({ key, label, icon }) => {
        const on = key === value;
        const colour = !on ? colors.mute : gold ? colors.onGold : chosen;
        return (
          <Press
            key={key}
            role="tab"
            aria-selected={on}
            onPress={() => onPick(key)}
            style={[styles.part, icon && narrow && styles.narrow]}
          >
            {icon && <Icon name={icon} size={17} color={colour} />}
            <Text numberOfLines={2} style={[styles.partText, { color: colour }]}>
              {label}
            </Text>
          </Press>
        );
      })}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  // A row that scrolls runs out to the edge of its page or card, and has room for its shadows.
  scroll: { flexGrow: 0, flexShrink: 0, marginHorizontal: -SIDE, marginVertical: -8 },
  scrolled: { paddingHorizontal: SIDE, paddingVertical: 8 },
  line: { flexDirection: 'row', gap: 10 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: radius.pill,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  chosen: { backgroundColor: colors.gold },
  chipText: { color: colors.ink, fontSize: 14, fontWeight: '700' },
  tick: { flexDirection: 'row', alignSelf: 'flex-start', alignItems: 'center', gap: 10, minHeight: 44 },
  tickText: { flexShrink: 1, color: colors.ink, fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  track: {
    flexDirection: 'row',
    padding: 4,
    borderRadius: radius.pill,
    backgroundColor: colors.bg,
    ...soft.down(),
  },
  thumb: {
    position: 'absolute',
    top: 4,
    bottom: 4,
    left: 4,
    borderRadius: radius.pill,
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  part: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 8,
    borderRadius: radius.pill,
  },
  narrow: { flexDirection: 'column', gap: 2, paddingHorizontal: 2, paddingVertical: 6 },
  partText: { flexShrink: 1, fontSize: 14.5, fontWeight: '800', textAlign: 'center' },
}));
