import { useWindowDimensions } from 'react-native';

const WIDEST = 520;

/** The window, and the width of the column that everything stands in. */
export function useKidsWidth() {
  const { width, height } = useWindowDimensions();
  return { width, height, column: Math.min(width, WIDEST) };
}
