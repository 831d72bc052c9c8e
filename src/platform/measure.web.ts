import type { LayoutRectangle, ScrollView, View } from 'react-native';

interface Element extends HTMLElement {
  /** What holds the content of a view that scrolls. */
  getInnerViewNode?(): Element;
  /** Where React Native for Web keeps a view's `onLayout`. */
  __reactLayoutHandler?(event: { nativeEvent: { layout: LayoutRectangle } }): void;
}

/** A browser calls `onLayout` when a view changes its size, but not when its neighbours push it on. */
export function measureAgain(around: View | ScrollView | null | undefined): void {
  const view = around as unknown as Element | null | undefined;
  const holder = view?.getInnerViewNode?.() ?? view;
  // On a hidden screen nothing has a size.
  if (!holder?.offsetParent) return;
  for (const part of [...holder.children] as Element[]) {
    const { offsetLeft: x, offsetTop: y, offsetWidth: width, offsetHeight: height } = part;
    part.__reactLayoutHandler?.({ nativeEvent: { layout: { x, y, width, height } } });
  }
}

/** A browser's `measure` answers only after a timer. */
export function cornerOf(view: View | null, tell: (corner: { x: number; y: number }) => void): void {
  const box = (view as unknown as Element | null)?.getBoundingClientRect();
  if (box) tell({ x: box.left + scrollX, y: box.top + scrollY });
}
