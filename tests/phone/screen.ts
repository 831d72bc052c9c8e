import type { GoTo } from '../../src/core/navigation.ts';
import type { Failed } from './scripts.ts';

/** What React knows about a component or view, and those around it. */
interface Fiber {
  return: Fiber | null;
  child: Fiber | null;
  sibling: Fiber | null;
  /** A view's is its name. */
  type: unknown;
  memoizedProps: { goTo?: GoTo; onList?(): void } | null;
  /** Only the topmost has it. */
  stateNode: { current: Fiber };
}

interface View {
  tag: number;
  name: string;
  props: Record<string, unknown>;
  fiber: Fiber;
  children: View[];
}

type Send = (fiber: Fiber, event: string, content: object) => void;

export const SIZE = { width: 360, height: 740 };
const FRAME = { x: 0, y: 0, ...SIZE };
const INSETS = { top: 24, left: 0, right: 0, bottom: 24 };

function* around(view: View): Generator<Fiber> {
  for (let fiber: Fiber | null = view.fiber; fiber; fiber = fiber.return) yield fiber;
}

/** What the first component or view gives to `ask`, from there on down. */
function find<Found>(first: Fiber | null | undefined, ask: (fiber: Fiber) => Found): Found | undefined {
  for (let fiber = first; fiber; fiber = fiber.sibling) {
    const found = ask(fiber) || find(fiber.child, ask);
    if (found) return found;
  }
  return undefined;
}

const nameOf = ({ type }: Fiber): string => (typeof type === 'function' ? type.name : '');
const hasContent = ({ type }: Fiber): boolean => typeof type === 'string' && /Text|WebView/.test(type);

/** Holds what the app draws. Lays nothing out: every view is as large as the screen. */
export class Screen {
  drawnAt = 0;
  private views: View[] = [];
  private send: Send = () => {};
  private readonly measured = new Set<number>();

  constructor(private readonly failed: Failed) {}

  /** What React Native draws with. */
  readonly drawing = {
    createNode: (tag: number, name: string, _root: number, props: object, fiber: Fiber): View => ({
      tag,
      name,
      props: { ...props },
      fiber,
      children: [],
    }),
    cloneNodeWithNewChildren: (view: View): View => ({ ...view, children: [] }),
    cloneNodeWithNewProps: (view: View, props: object): View => ({
      ...view,
      props: { ...view.props, ...props },
    }),
    cloneNodeWithNewChildrenAndProps: (view: View, props: object): View => ({
      ...view,
      props: { ...view.props, ...props },
      children: [],
    }),
    createChildSet: (): View[] => [],
    appendChild: (view: View, child: View) => void view.children.push(child),
    appendChildToSet: (views: View[], view: View) => void views.push(view),
    completeRoot: (_root: number, views: View[]) => {
      this.views = views;
      this.drawnAt = Date.now();
      setTimeout(() => this.show(views));
    },
    registerEventHandler: (send: Send) => {
      this.send = send;
    },
    unstable_DefaultEventPriority: 32,
    unstable_getCurrentEventPriority: () => 32,
  };

  private get top(): Fiber | undefined {
    return this.views[0] && [...around(this.views[0])].at(-1)!.stateNode.current;
  }

  /** The way to every page, which the shell hands to what it draws. Nobody has it once the app broke off. */
  get goTo(): GoTo | undefined {
    return find(this.top, ({ memoizedProps }) => memoizedProps?.goTo);
  }

  /** From the prayer room to the list of prayers, where no target leads. */
  get onList(): (() => void) | undefined {
    return find(this.top, ({ memoizedProps }) => memoizedProps?.onList);
  }

  /** Whether a page has drawn nothing, or only a sign that it waits. */
  get isBlank(): boolean {
    return find(this.top, (fiber) => nameOf(fiber) === 'Lazily' && !find(fiber.child, hasContent)) ?? false;
  }

  /** Whether it can be read now. */
  shows(text: string, views = this.views): boolean {
    return views.some(
      ({ props, children }) =>
        props.display !== 'none' && (props.text === text || this.shows(text, children)),
    );
  }

  private show(views: View[], inText = false): void {
    for (const view of views) {
      const { tag, name, props, fiber, children } = view;
      if (name === 'RCTRawText' && !inText) this.failed(outsideText(view));
      if (!this.measured.has(tag)) {
        this.measured.add(tag);
        if (name === 'RNCSafeAreaProvider')
          this.send(fiber, 'topInsetsChange', { insets: INSETS, frame: FRAME });
        if (props.onLayout) this.send(fiber, 'topLayout', { layout: FRAME });
      }
      this.show(children, name.endsWith('Text'));
    }
  }
}

function outsideText(view: View): Error {
  const components = [...around(view)].map(nameOf).filter(Boolean);
  const error = new Error(`"${view.props.text}" stands outside <Text>`);
  error.stack = `${error.message}, in ${components.slice(0, 4).join(' in ')}`;
  return error;
}
