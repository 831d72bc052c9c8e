import { type ReactNode, useEffect, useRef, useState } from 'react';
import {
  Animated,
  Keyboard,
  PanResponder,
  ScrollView,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { Form } from '#/core/Held';
import { IconButton } from '#/core/kit';
import { Ground, Layer } from '#/core/Layer';
import { keyboard, useInsets, useKeyboardHeight } from '#/core/layout';
import { ease, NATIVE, useTrack } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { ShowContext, useAnswers } from '#/core/Page';
import { size, themed, useTheme } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { Signs } from '#/platform/statusBar';

const IN = 280;
const OUT = 180;
const ENTER = [{ to: 1, ms: IN, ease: ease.cubicOut }];
const LEAVE = [{ to: 0, ms: OUT, ease: ease.cubicOut }];
const FADE = ramp(0, 1);

interface Closing {
  onClose(): void;
  /** Nothing closes it while it sends what can't be taken back; with "back" the phone's back button still does. */
  held?: boolean | 'back';
}

/**
 * Slides in at once; `leave` slides out first and calls `onClose` then. The device itself moves what gets `way`: a busy
 * script would let it stand and then jump, away from under a finger.
 */
function useSlide({ onClose, held }: Closing) {
  const [leaving, setLeaving] = useState(false);
  const way = { run: leaving ? 1 : 0, steps: leaving ? LEAVE : ENTER };
  const newest = useRef(onClose);
  newest.current = onClose;
  useEffect(() => {
    if (!leaving) return;
    const timer = setTimeout(() => {
      newest.current();
      // The owner may keep the sheet open, to ask about unsaved text for instance: then it slides back in.
      setLeaving(false);
    }, OUT);
    return () => clearTimeout(timer);
  }, [leaving]);
  const leave = () => setLeaving(true);
  return { way, leave: held ? stay : leave, back: held === true ? stay : leave };
}

const stay = () => {};

/** Follows a finger that pulls the sheet down; a long or quick pull closes it. */
function usePull(leave: () => void) {
  const pulled = useRef(new Animated.Value(0)).current;
  const newest = useRef(leave);
  newest.current = leave;
  const [pan] = useState(() => {
    const back = () =>
      Animated.spring(pulled, { toValue: 0, bounciness: 0, useNativeDriver: NATIVE }).start();
    return PanResponder.create({
      // A mouse has left the narrow head before it has pulled far enough.
      onStartShouldSetPanResponder: () => true,
      // A finger that taps the close button slips by up to 8.
      onMoveShouldSetPanResponder: (_, { dx, dy }) => dy > 10 && dy > Math.abs(dx),
      onPanResponderMove: (_, { dy }) => pulled.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, { dy, vy }) => {
        if (dy > 90 || (dy > 20 && vy > 0.6)) newest.current();
        back();
      },
      onPanResponderTerminate: back,
    });
  });
  return { pulled, handlers: pan.panHandlers };
}

interface BottomSheetProps extends Closing {
  title?: string;
  /** What screen readers call a sheet that shows no title of this form. */
  label?: string;
  /** The largest share of the window's height. */
  max?: number;
  /** Brings a list of its own, which scrolls. Anything else does as a whole, where the screen or the keyboard needs it. */
  list?: boolean;
  /** Stays in sight under what scrolls, also above the keyboard. */
  foot?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

function BottomPanel({
  way,
  leave,
  held,
  title,
  label,
  max = 0.88,
  list,
  foot,
  style,
  children,
}: BottomSheetProps & ReturnType<typeof useSlide>) {
  const styles = useStyles();
  const window = useWindowDimensions();
  const covered = useKeyboardHeight();
  const insets = useInsets();
  const inside = useFocusInside<View>(title ?? label);
  const { pulled, handlers } = usePull(leave);
  const [height, setHeight] = useState(0);
  const scroll = useRef<ScrollView>(null);
  const { show, follow } = useAnswers(scroll);
  const room = Math.min(window.height * max, window.height - covered - insets.top - 12);
  return (
    <>
      <Moving {...way} opacity={FADE} style={styles.scrim}>
        <Ground
          onPress={() => {
            // A tap beside a field puts the keyboard away; what was typed must not go with it.
            if (keyboard.get().up) Keyboard.dismiss();
            else leave();
          }}
        />
      </Moving>
      <Moving
        {...way}
        y={ramp(height || window.height, 0)}
        onLayout={(event) => setHeight(event.nativeEvent.layout.height)}
        style={[styles.place, { bottom: covered, maxHeight: room }]}
      >
        <Animated.View
          ref={inside}
          role="dialog"
          aria-modal
          aria-label={title ?? label}
          style={[
            styles.panel,
            { paddingBottom: 24 + (covered ? 0 : insets.bottom), transform: [{ translateY: pulled }] },
            style,
          ]}
        >
          <View {...handlers} style={styles.grip}>
            <View style={styles.bar} />
            {title !== undefined && (
              <View style={styles.head}>
                <Text role="heading" numberOfLines={3} style={[styles.title, styles.rest]}>
                  {title}
                </Text>
                <IconButton
                  icon="close"
                  label="Close"
                  disabled={!!held}
                  onPress={leave}
                  style={styles.close}
                />
              </View>
            )}
          </View>
          <Form>
            {list ? (
              children
            ) : (
              <ScrollView
                ref={scroll}
                onScroll={follow}
                scrollEventThrottle={50}
                keyboardShouldPersistTaps="handled"
                style={[styles.scroll, foot !== undefined && styles.overFoot]}
                contentContainerStyle={styles.all}
              >
                <ShowContext value={show}>{children}</ShowContext>
              </ScrollView>
            )}
            {foot}
          </Form>
        </Animated.View>
      </Moving>
    </>
  );
}

/**
 * A sheet from the bottom edge, as high as its content. The dimmed part, the back button, the close button and a pull
 * at its head close it.
 */
export function BottomSheet(props: BottomSheetProps) {
  const slide = useSlide(props);
  return (
    <Layer onClose={slide.back}>
      <BottomPanel {...props} {...slide} />
    </Layer>
  );
}

/** The phone's clock stands on the page that covers the screen, until the page is hidden with its screen. */
function PhoneSigns({ light }: { light: boolean }) {
  const active = useIsActive();
  return <Signs light={active ? light : undefined} />;
}

interface SlidePageProps extends Closing {
  /** What screen readers call the page. */
  label: string;
  style?: StyleProp<ViewStyle>;
  /** Gets what closes the page, sliding out first. */
  children(leave: () => void): ReactNode;
}

function SlidePanel({ way, leave, label, style, children }: SlidePageProps & ReturnType<typeof useSlide>) {
  const styles = useStyles();
  const { height } = useWindowDimensions();
  const inside = useFocusInside<View>(label);
  const { dark } = useTheme();
  return (
    <Moving {...way} y={ramp(height, 0)} style={styles.fill}>
      <PhoneSigns light={dark} />
      <View ref={inside} role="dialog" aria-modal aria-label={label} style={[styles.full, style]}>
        {children(leave)}
      </View>
    </Moving>
  );
}

/** A whole page that slides in over the screen and draws all of itself. */
export function SlidePage(props: SlidePageProps) {
  const slide = useSlide(props);
  return (
    <Layer onClose={slide.back}>
      <SlidePanel {...props} {...slide} />
    </Layer>
  );
}

interface FullSheetProps extends Closing {
  /** Closing it leads back to the step before. */
  back?: boolean;
  title: string;
  titleStyle?: StyleProp<TextStyle>;
  subtitle?: string;
  /** Stands at the right end of the bar. */
  right?: ReactNode;
  children?: ReactNode;
}

function FullPanel({
  leave,
  held,
  back,
  title,
  titleStyle,
  subtitle,
  right,
  children,
}: FullSheetProps & { leave(): void }) {
  const styles = useStyles();
  const keyboard = useKeyboardHeight();
  const insets = useInsets();
  return (
    <View style={[styles.fill, { paddingTop: insets.top, paddingBottom: Math.max(keyboard, insets.bottom) }]}>
      <View style={styles.top}>
        <IconButton
          icon={back ? 'chevron-back' : 'close'}
          label={back ? 'Back' : 'Close'}
          disabled={!!held}
          onPress={leave}
          style={styles.close}
        />
        <View style={styles.names}>
          <Text role="heading" numberOfLines={2} style={[styles.title, titleStyle]}>
            {title}
          </Text>
          {subtitle ? (
            <Text numberOfLines={1} style={styles.subtitle}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        {right}
      </View>
      <View style={styles.rest}>{children}</View>
    </View>
  );
}

/** A whole page that slides in over the screen, with a bar of its own. */
export function FullSheet(props: FullSheetProps) {
  return (
    <SlidePage label={props.title} onClose={props.onClose} held={props.held}>
      {(leave) => <FullPanel {...props} leave={leave} />}
    </SlidePage>
  );
}

interface FadeLayerProps {
  level?: number;
  /** The back button's action; without it the button passes the layer by. */
  onClose?(): void;
  ms?: number;
  /** Fully shown after this time, even where the animation never ran. */
  atLatest?: number;
  style?: ViewStyle;
  /** Gets the opacity, for parts that move while it rises. */
  children: ReactNode | ((shown: Animated.Value) => ReactNode);
}

/** An overlay over everything below its level, which fades in and leaves room for the keyboard. */
export function FadeLayer({ level, onClose, ms = 420, atLatest = 900, style, children }: FadeLayerProps) {
  const styles = useStyles();
  const keyboard = useKeyboardHeight();
  const shown = useTrack(1, ms, ease.cubicOut, 0);
  const { colors, dark } = useTheme();
  // All are dark in every theme, but for pages in the theme's own colour.
  const light = dark || style?.backgroundColor !== colors.bg;
  useEffect(() => {
    const timer = setTimeout(() => shown.setValue(1), atLatest);
    return () => clearTimeout(timer);
  }, []);
  return (
    <Layer level={level} onClose={onClose}>
      <PhoneSigns light={light} />
      <Animated.View style={[styles.fill, style, { opacity: shown, paddingBottom: keyboard }]}>
        {typeof children === 'function' ? children(shown) : children}
      </Animated.View>
    </Layer>
  );
}

const useStyles = themed(({ colors }) => ({
  fill: StyleSheet.absoluteFill as ViewStyle,
  scrim: { ...(StyleSheet.absoluteFill as ViewStyle), backgroundColor: 'rgba(12,2,14,0.45)' },
  place: { position: 'absolute', alignSelf: 'center', width: '100%', maxWidth: 720 },
  panel: {
    flexShrink: 1,
    gap: 12,
    paddingHorizontal: 20,
    borderTopLeftRadius: 26,
    borderTopRightRadius: 26,
    backgroundColor: colors.card,
    boxShadow: '0px -10px 40px rgba(12,2,14,0.28)',
  },
  grip: {
    paddingTop: 10,
    paddingBottom: 2,
    marginHorizontal: -20,
    paddingHorizontal: 20,
    userSelect: 'none',
  },
  // Wider than the content, whose shadows it would cut.
  scroll: { flexGrow: 0, flexShrink: 1, marginHorizontal: -20, marginVertical: -12 },
  overFoot: { marginBottom: 0 },
  all: { gap: 12, paddingHorizontal: 20, paddingVertical: 12 },
  bar: {
    alignSelf: 'center',
    width: 40,
    height: 5,
    borderRadius: 3,
    backgroundColor: colors.mute,
    opacity: 0.4,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 8 },
  title: { color: colors.ink, fontSize: size.head, lineHeight: 26, fontWeight: '800' },
  close: { backgroundColor: colors.raised, boxShadow: 'none' },
  full: { flex: 1, backgroundColor: colors.bg },
  top: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 14, paddingVertical: 10 },
  names: { flex: 1, minWidth: 0 },
  subtitle: { color: colors.mute, fontSize: 13, lineHeight: 18 },
  rest: { flex: 1 },
}));
