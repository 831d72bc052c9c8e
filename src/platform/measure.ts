import type { ScrollView, View } from 'react-native';

/** Calls `onLayout` of the views in this one that have moved since. A phone has done so by itself. */
export function measureAgain(_around: View | ScrollView | null | undefined): void {}

/** Tells at once where a view begins on the page, as a touch tells its own place. */
export function cornerOf(view: View | null, tell: (corner: { x: number; y: number }) => void): void {
  view?.measure((_x, _y, _width, _height, x, y) => tell({ x, y }));
}
