import { InteractionManager } from 'react-native';

// Lists draw rows ahead only after all animations, and in a browser every one counts: one that never ends would leave
// a list at its first rows for ever.
Object.assign(InteractionManager, {
  runAfterInteractions(task: () => void) {
    const timer = setTimeout(task);
    return { cancel: () => clearTimeout(timer) };
  },
});
