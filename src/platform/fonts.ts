import { loadAsync } from 'expo-font';

/** Registers shipped text faces by name; rejects when one can't be loaded. */
export const loadFaces = (faces: Record<string, number>): Promise<void> => loadAsync(faces);
