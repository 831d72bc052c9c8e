import { type ReactNode, useContext, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { Animated, PanResponder, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PenButton } from '#/assistant/PenButton';
import { accountNow, onAccount } from '#/core/account';
import { useScreensHidden } from '#/core/Layer';
import { choices, dragsSideways, keyboard, useWide } from '#/core/layout';
import { ease, NATIVE } from '#/core/motion';
import {
  ActiveContext,
  closeTopLayer,
  type GoTo,
  MoveContext,
  NavContext,
  navRef,
  ShownContext,
} from '#/core/navigation';
import type { Place, ScreenKey } from '#/core/places';
import { onSignOut } from '#/core/signOut';
import { themed, useTheme } from '#/core/theme';
import { onBack } from '#/platform/back';
import { isEnlarging } from '#/platform/enlarging';
import { setBarStyle } from '#/platform/statusBar';
import { Banner } from '#/shell/Banner';
import { Background } from '#/shell/background';
import { HomeHeader } from '#/shell/HomeHeader';
import { back, call, claimsSwipe, go, type Navigation, sideOf, startAt, swipeTo } from '#/shell/history';
import { LateFailure } from '#/shell/LateFailure';
import { Screen } from '#/shell/Screen';
import { SCREENS, STAYING } from '#/shell/screens';
import { SideRail, TabBar } from '#/shell/TabBar';

const BIBLE_AHEAD = 3500;

/** The frame of every screen: tabs, pushed screens, one history, the bars around them. */
export function Shell({ start }: { start: ScreenKey | null }) {
  const styles = useStyles();
  const [now, setNow] = useState<Navigation>(() => startAt(start));
  /** Grows when the phone is somebody else's: the screens are then built anew. */
  const [turn, setTurn] = useState(0);
  const newest = useRef(now);
  const moves = useMemo(() => {
    // Calls that follow one another within a frame each build on the one before.
    const put = (next: Navigation) => {
      newest.current = next;
      setNow(next);
    };
    const goTo: GoTo = (key, target) => put(go(newest.current, key, target));
    /** For notices and links. */
    const callTo: GoTo = (key, target) => put(call(newest.current, key, target));
    /** By the bar or a swipe: a tab is found as it was left. */
    const turnTo: GoTo = (key, target = null) => put(go(newest.current, key, target, false));
    const goBack = () => {
      const place = back(newest.current);
      put(place ?? startAt('home'));
      return place !== null;
    };
    /** With `all` also what is open; whoever signs out finds the form to sign in. */
    const forget = (all: boolean) => {
      const place = all ? { ...newest.current, target: null } : newest.current;
      put({ ...place, move: { sent: false }, history: [] });
      setTurn((last) => last + 1);
    };
    /** A notice takes no child out of the children's corner. */
    const callTapped: GoTo = (key, target) => {
      if (newest.current.key !== 'kids') callTo(key, target);
    };
    return { goTo, callTo, turnTo, goBack, forget, callTapped };
  }, []);
  const { goTo, turnTo, goBack } = moves;
  navRef.current = goTo;

  // Where one member was, and what they had begun, is nobody else's business. Whose sign-in has ended by itself finds
  // it again.
  useEffect(() => {
    let member = accountNow()?.user.id;
    let leaves = false;
    /** Where they stood when their sign-in ended by itself: what was opened since is the next one's. */
    let left: Navigation | null = null;
    onSignOut(() => {
      leaves = true;
    });
    return onAccount((account) => {
      const next = account?.user.id;
      if (!next && !leaves) {
        left ??= newest.current;
        return;
      }
      leaves = false;
      if (member && member !== next) moves.forget(!!next && (left ?? newest.current) === newest.current);
      member = next;
      left = null;
    });
  }, []);

  const { key, target, lastTab } = now;
  const full = SCREENS[key].full ?? false;

  useEffect(
    () =>
      onBack(() => {
        if (full) return false;
        return closeTopLayer() || goBack() || key !== 'home';
      }),
    [key, lastTab],
  );

  return (
    <NavContext value={goTo}>
      <Background callTo={moves.callTo} callTapped={moves.callTapped} />
      <ShownContext value={!full}>
        <Banner callTo={moves.callTo} />
      </ShownContext>
      <LateFailure />
      <MoveContext value={now.move}>
        <View style={full ? styles.hidden : styles.fill}>
          <Frame key={turn} now={now} goTo={goTo} turnTo={turnTo} goBack={goBack} covered={full} />
        </View>
        {full && (
          <View role="main" style={styles.fill}>
            <Screen
              key={turn}
              name={key}
              props={{ goTo, target, onExit: key === 'kids' ? () => turnTo(lastTab) : goBack }}
            />
          </View>
        )}
      </MoveContext>
    </NavContext>
  );
}

interface FrameProps {
  now: Navigation;
  goTo: GoTo;
  turnTo: GoTo;
  goBack(): boolean;
  covered: boolean;
}

function Frame({ now, goTo, turnTo, goBack, covered }: FrameProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { key, target } = now;
  const { rail, short } = useWide();
  const insets = useSafeAreaInsets();
  const { up, height } = keyboard.use();
  const choosing = choices.use();
  const swipe = useSwipe(key, turnTo);
  const header = useMemo(() => <HomeHeader goTo={goTo} />, []);
  const { dark } = useTheme();
  const atHome = key === 'home';
  useEffect(() => setBarStyle(atHome || dark ? 'light' : 'dark'), [atHome, dark]);

  return (
    <View style={styles.frame}>
      <View style={{ height: insets.top, backgroundColor: atHome ? colors.headerTop : colors.bg }} />
      <View style={styles.row}>
        {rail && <SideRail current={key} short={short} goTo={turnTo} />}
        {/* A margin: the screens lie over the whole area, and its padding too. */}
        <View role="main" style={[styles.area, !rail && styles.narrow, { marginBottom: height }]} {...swipe}>
          <Screens shown={covered ? null : key} target={target} goTo={goTo} goBack={goBack} header={header} />
          {!covered && key !== 'notes' && !up && !choosing && <PenButton onPress={() => goTo('notes')} />}
        </View>
      </View>
      {!rail && !up && <TabBar current={key} goTo={turnTo} />}
    </View>
  );
}

interface ScreensProps {
  shown: ScreenKey | null;
  target: Place['target'];
  goTo: GoTo;
  goBack(): boolean;
  header: ReactNode;
}

/** The tabs that stay, each in a layer of its own, and the one screen that doesn't. */
function Screens({ shown, target, goTo, goBack, header }: ScreensProps) {
  const styles = useStyles();
  const [mounted, setMounted] = useState<ScreenKey[]>([]);
  const before = useRef(shown);
  const side = shown && before.current ? sideOf(before.current, shown) : 1;
  useEffect(() => {
    if (shown) before.current = shown;
  }, [shown]);
  useEffect(() => {
    const ahead = setTimeout(
      () => setMounted((all) => (all.includes('bible') ? all : [...all, 'bible'])),
      BIBLE_AHEAD,
    );
    return () => clearTimeout(ahead);
  }, []);
  const visited =
    !shown || mounted.includes(shown) || !STAYING.includes(shown) ? mounted : [...mounted, shown];
  useEffect(() => {
    if (visited !== mounted) setMounted(visited);
  });

  const common = { goTo, goBack };
  const entering = useEntering(shown, side);
  const hidden = useScreensHidden();
  return (
    <>
      {STAYING.filter((key) => visited.includes(key)).map((key) => (
        <Staying key={key} front={key === shown} shown={key === shown && !hidden}>
          <Animated.View style={[styles.layer, key === shown ? entering : styles.hidden]}>
            <Screen
              name={key}
              props={key === 'home' ? { goTo, header } : { ...common, target: key === shown ? target : null }}
            />
          </Animated.View>
        </Staying>
      ))}
      {shown && !STAYING.includes(shown) && (
        <Animated.View key={shown} style={[styles.layer, entering]}>
          <Screen name={shown} props={{ ...common, target }} />
        </Animated.View>
      )}
    </>
  );
}

/** A screen that stays mounted, with what it has over itself. */
const Staying = ({ front, shown, children }: { front: boolean; shown: boolean; children: ReactNode }) => {
  const move = useContext(MoveContext);
  return (
    <MoveContext value={front ? move : null}>
      <ShownContext value={shown}>
        <ActiveContext value={useDeferredValue(shown)}>{children}</ActiveContext>
      </ShownContext>
    </MoveContext>
  );
};

/** The entering screen fades in, slides to its place and grows, without laying anything out again. */
function useEntering(shown: ScreenKey | null, side: 1 | -1) {
  const first = useRef(true);
  const { step, from } = useMemo(
    () => ({ step: new Animated.Value(first.current ? 1 : 0), from: side }),
    [shown],
  );
  useEffect(() => {
    if (first.current) {
      first.current = false;
      return;
    }
    const run = Animated.timing(step, {
      toValue: 1,
      duration: 320,
      easing: ease.cubicOut,
      useNativeDriver: NATIVE,
    });
    run.start();
    return () => run.stop();
  }, [shown]);
  return {
    opacity: step.interpolate({ inputRange: [0, 0.6, 1], outputRange: [0, 0.85, 1] }),
    transform: [
      { translateX: step.interpolate({ inputRange: [0, 1], outputRange: [36 * from, 0] }) },
      { scale: step.interpolate({ inputRange: [0, 1], outputRange: [0.97, 1] }) },
    ],
  };
}

function useSwipe(key: ScreenKey, turnTo: GoTo) {
  const { width } = useWindowDimensions();
  const state = useRef({ key, turnTo, width });
  state.current = { key, turnTo, width };
  return useMemo(
    () =>
      PanResponder.create({
        // Not in the capture phase: rows, sliders and sheets inside the screen come first.
        // The start is worked out: the gesture's own start stays empty until it has been granted.
        onMoveShouldSetPanResponder: (_, { dx, dy, vx, moveX }) =>
          !isEnlarging() &&
          claimsSwipe(state.current.key, { dx, dy, vx, startX: moveX - dx }, state.current.width),
        onPanResponderTerminationRequest: isEnlarging,
        onShouldBlockNativeResponder: () => true,
        // Not the summed way: a busy browser reports the last finger's end within the next drag.
        onPanResponderRelease: ({ nativeEvent }, { dy, vx, x0 }) => {
          const to = swipeTo(state.current.key, { dx: nativeEvent.pageX - x0, dy, vx, startX: x0 });
          if (to) state.current.turnTo(to.key, to.target);
        },
      }).panHandlers,
    [],
  );
}

const useStyles = themed(({ colors }) => ({
  fill: { flex: 1 },
  hidden: { display: 'none' },
  frame: { flex: 1, backgroundColor: colors.bg },
  row: { flex: 1, flexDirection: 'row', justifyContent: 'center' },
  area: { flex: 1, overflow: 'hidden', ...dragsSideways },
  narrow: { maxWidth: 960 },
  layer: { ...StyleSheet.absoluteFill },
}));
