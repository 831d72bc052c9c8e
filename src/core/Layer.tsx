import { type ReactNode, useContext, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import {
  ActiveContext,
  LevelContext,
  MoveContext,
  NavContext,
  ShownContext,
  useBackLayer,
  useIsActive,
} from '#/core/navigation';
import { createStore, type Store } from '#/core/store';
import { useMeant } from '#/core/taps';
import { Theme, useTheme } from '#/core/theme';
import { keepsPressed, leaveField } from '#/platform/focus';

/** What lies above what. Screens are at 0; sheets count up from `sheet` in the order they were opened. */
export const LEVELS = {
  sheet: 10,
  notice: 70,
  meeting: 75,
  verified: 80,
  welcome: 90,
  guide: 95,
  googleFinish: 95,
  call: 96,
  update: 97,
  intro: 100,
};

const PAGES = [LEVELS.welcome, LEVELS.guide, LEVELS.googleFinish];

interface Entry {
  id: number;
  level: number;
  /** False while its screen is hidden. */
  shown: boolean;
  /** What lies under it stays in use. */
  beside: boolean;
  content: Store<ReactNode>;
}

const entries = createStore<Entry[]>([]);
let lastId = 0;

interface LayerProps {
  /** Without one it lies over what it is opened in. */
  level?: number;
  /** Called by the back button (Escape in a browser). Without it the layer leaves the back stack alone. */
  onClose?(): void;
  /** Covers a small part only: everything else stays in use. */
  beside?: boolean;
  /** For whoever writes on behind it. Others put the keyboard away: it would lie over them. */
  keepsKeyboard?: boolean;
  children: ReactNode;
}

/**
 * Draws its children over every screen, in the one host at the root, for as long as it is mounted. Layers of a screen
 * that stays mounted are hidden with it.
 */
export function Layer({
  level: asked,
  onClose,
  beside = false,
  keepsKeyboard = beside,
  children,
}: LayerProps) {
  const around = useContext(LevelContext);
  const level = asked ?? Math.max(LEVELS.sheet, around);
  const goTo = useContext(NavContext);
  const move = useContext(MoveContext);
  const shown = useContext(ShownContext);
  const active = useIsActive() && shown;
  const { theme } = useTheme();
  const entry = useRef<Entry | null>(null);
  entry.current ??= { id: ++lastId, level, shown: active, beside, content: createStore<ReactNode>(null) };
  useBackLayer(onClose !== undefined && shown, () => onClose?.(), level);

  // Before a field in here asks for the keyboard.
  useLayoutEffect(() => {
    if (!keepsKeyboard) leaveField();
  }, []);

  // The host stands elsewhere in the tree: what the children read from their surroundings goes with them.
  useLayoutEffect(() => {
    entry.current!.content.set(
      <NavContext.Provider value={goTo}>
        <MoveContext.Provider value={move}>
          <ActiveContext.Provider value={active}>
            <LevelContext.Provider value={level}>
              <Theme name={theme}>
                <View style={active ? styles.layer : styles.hidden}>{children}</View>
              </Theme>
            </LevelContext.Provider>
          </ActiveContext.Provider>
        </MoveContext.Provider>
      </NavContext.Provider>,
    );
  });
  useLayoutEffect(() => {
    const mine = entry.current!;
    mine.shown = active;
    entries.set((all) => [...all, mine].sort((a, b) => a.level - b.level || a.id - b.id));
    return () => entries.set((all) => all.filter((each) => each !== mine));
  }, [active]);
  return null;
}

const SECOND_TAP_MS = 500;

/** Takes the second of two quick taps that closed something: what appears under the finger was not meant. */
export function takeSecondTap(): void {
  const content = createStore<ReactNode>(<View style={styles.taken} />);
  const taker: Entry = { id: ++lastId, level: LEVELS.intro, shown: true, beside: true, content };
  entries.set((all) => [...all, taker]);
  setTimeout(() => entries.set((all) => all.filter((each) => each !== taker)), SECOND_TAP_MS);
}

/** Within which two taps are one double tap. */
const TWICE = 350;

interface GroundProps {
  /** For screen readers, where no button closes it. */
  label?: string;
  onPress(): void;
}

/**
 * Lies around a sheet, menu or question, and closes it. The second of two quick taps on the button that opened it lands
 * here, too.
 */
export function Ground({ label, onPress }: GroundProps) {
  const [opened] = useState(Date.now);
  return (
    <Pressable
      aria-label={label}
      aria-hidden={!label}
      tabIndex={label ? 0 : -1}
      style={StyleSheet.absoluteFill}
      onPress={useMeant(() => Date.now() - opened > TWICE && onPress())}
    />
  );
}

/** The phone's screen reader passes by what lies under an open layer; in a browser "modal" says that. */
const covered = (by: Entry[]) =>
  by.some((each) => each.shown && !each.beside) ? ('no-hide-descendants' as const) : ('auto' as const);

/** True while a page over the whole app hides the screens: what moves there would only keep the phone drawing. */
export const useScreensHidden = (): boolean =>
  entries.use((all) => all.some(({ level }) => PAGES.includes(level)));

/** The screens, as far as the layers leave them to be read. */
export function UnderLayers({ children }: { children: ReactNode }) {
  return (
    <View {...keepsPressed} style={styles.under} importantForAccessibility={entries.use(covered)}>
      {children}
    </View>
  );
}

function Slot({ content }: { content: Store<ReactNode> }) {
  return content.use();
}

/** The one place where layers are drawn; mounted once, above the shell. */
export function LayerHost() {
  return entries.use().map((entry, at, all) => (
    <View
      key={entry.id}
      {...keepsPressed}
      style={styles.layer}
      importantForAccessibility={covered(all.slice(at + 1))}
    >
      <Slot content={entry.content} />
    </View>
  ));
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, pointerEvents: 'box-none' },
  hidden: { display: 'none' },
  taken: StyleSheet.absoluteFill,
  under: { flex: 1 },
});
