import { LinearGradient } from 'expo-linear-gradient';
import { createContext, type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { NIGHT, night } from '#/chat/actions/night';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Ground, Layer } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { ease, useTrack } from '#/core/motion';
import { useBackLayer } from '#/core/navigation';
import { createStore, type Store } from '#/core/store';
import { GOLD } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';

/** Brings the bar to the head, which stands elsewhere on the screen. */
export const HeadBar = createContext(createStore<ReactNode>(null));

/** The head above a conversation. The bar takes its place, however high large letters make it. */
export const BarHead = ({ bar, children }: { bar: Store<ReactNode>; children: ReactNode }) => (
  <View style={styles.head}>
    {children}
    {bar.use()}
  </View>
);

export interface BarAction {
  icon: IconName;
  /** What screen readers call it. */
  label: string;
  fn(): void;
  on?: boolean;
}

export interface MoreAction {
  icon: IconName;
  text: string;
  fn(): void;
  danger?: boolean;
}

export type Maybe<Entry> = Entry | false | null | undefined;

/** What is offered for the chosen messages. Empty entries are left out, so that a condition can stand in the lists. */
export interface Offer {
  bar: Maybe<BarAction>[];
  more: Maybe<MoreAction>[];
}

interface Props extends Offer {
  count: number;
  onClose(): void;
}

const given = <Entry,>(entry: Maybe<Entry>): entry is Entry => Boolean(entry);

function RoundButton({
  icon,
  label,
  color = '#FFFFFF',
  onPress,
}: Omit<BarAction, 'fn' | 'on'> & { color?: string; onPress(): void }) {
  return (
    <Press aria-label={label} onPress={onPress} style={styles.button} held={night.held}>
      <Icon name={icon} size={22} color={color} />
    </Press>
  );
}

interface MenuProps {
  entries: MoreAction[];
  /** The lower edge of the bar, from the top of the screen. */
  under: number;
  onClose(): void;
}

function More({ entries, under, onClose }: MenuProps) {
  const inside = useFocusInside<View>('Menu');
  const { top } = useInsets();
  return (
    <>
      <Ground onPress={onClose} />
      <View ref={inside} role="menu" aria-modal style={[styles.menu, { top: top + under + 4 }]}>
        {entries.map(({ icon, text, fn, danger }) => {
          const color = danger ? '#FF8A80' : '#FFFFFF';
          return (
            <Press
              key={text}
              role="menuitem"
              onPress={() => {
                onClose();
                fn();
              }}
              style={styles.entry}
              held={night.held}
            >
              <Icon name={icon} size={20} color={color} />
              <Text style={[night.text, { color }]}>{text}</Text>
            </Press>
          );
        })}
      </View>
    </>
  );
}

/** What can be done with the chosen messages; lies over the screen's own header. */
export function SelectBar(props: Props) {
  const head = useContext(HeadBar);
  // The bar itself joins the back stack, not the screen: what opens together with it then closes before it.
  useBackLayer(true, props.onClose);
  useLayoutEffect(() => head.set(<Bar {...props} />));
  useLayoutEffect(() => () => head.set(null), [head]);
  return null;
}

function Bar({ count, onClose, bar, more }: Props) {
  const [open, setOpen] = useState(false);
  const [height, setHeight] = useState(0);
  const shown = useTrack(1, 220, ease.cubicOut, 0);
  const entries = more.filter(given);
  const slide = shown.interpolate({ inputRange: [0, 1], outputRange: [-14, 0] });
  return (
    <Animated.View
      role="toolbar"
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={[styles.bar, { opacity: shown, transform: [{ translateY: slide }] }]}
    >
      <LinearGradient colors={NIGHT} start={[0, 0]} end={[1, 1]} style={StyleSheet.absoluteFill} />
      <RoundButton icon="close" label="Done" onPress={onClose} />
      <Text aria-label={`${count} selected`} style={styles.count}>
        {count}
      </Text>
      {bar.filter(given).map(({ icon, label, fn, on }) => (
        <RoundButton key={label} icon={icon} label={label} color={on ? GOLD : undefined} onPress={fn} />
      ))}
      {entries.length ? (
        <RoundButton icon="ellipsis-vertical" label="More" onPress={() => setOpen(!open)} />
      ) : null}
      {open ? (
        <Layer keepsKeyboard onClose={() => setOpen(false)}>
          <More entries={entries} under={height} onClose={() => setOpen(false)} />
        </Layer>
      ) : null}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // The bar throws its shadow on what lies below.
  head: { zIndex: 1 },
  bar: {
    ...StyleSheet.absoluteFill,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 6,
    boxShadow: '0px 4px 14px rgba(12,2,14,0.35)',
  },
  // A small phone has not quite room for all of them.
  button: {
    flexShrink: 1,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { flexGrow: 1, marginLeft: 6, color: '#FFFFFF', fontSize: 22, lineHeight: 28, fontWeight: '800' },
  menu: {
    position: 'absolute',
    right: 8,
    minWidth: 210,
    paddingVertical: 6,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#1F0726',
    boxShadow: '0px 12px 36px rgba(0,0,0,0.45)',
  },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 48,
    paddingHorizontal: 18,
  },
});
