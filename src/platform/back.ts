import { BackHandler } from 'react-native';

/** The phone's back button, newest listener first; one that answers true has dealt with it. */
export function onBack(fn: () => boolean): () => void {
  const listener = BackHandler.addEventListener('hardwareBackPress', fn);
  return () => listener.remove();
}
