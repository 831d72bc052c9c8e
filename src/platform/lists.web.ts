import { InteractionManager } from 'react-native';

// Lists draw rows ahead only while nothing is animated, and in a browser every animation counts: one that never ends
// would leave a list at its first rows for ever.
Object.assign(InteractionManager, { createInteractionHandle: () => 0, clearInteractionHandle: () => {} });
