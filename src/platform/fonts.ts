import { loadAsync } from 'expo-font';

/** Registers shipped text faces by name; rejects when one can't be loaded. They lie on the phone: none has to hurry. */
export const loadFaces = (faces: Record<string, number>, _hurry?: boolean): Promise<void> => loadAsync(faces);
