/** A phone needs no tap to begin a sound. */
export const tapBroughtSound = (): boolean => false;
