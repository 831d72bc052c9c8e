import type { GoogleAnswer } from '#/platform/google.types';

export type { GoogleAnswer } from '#/platform/google.types';

// Members sign in on Google's own page there.
export const googleAvailable = (): boolean => false;
export const googleIdToken = async (_webClientId: string): Promise<GoogleAnswer> => ({ settings: true });
