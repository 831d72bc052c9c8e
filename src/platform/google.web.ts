import type { GoogleAnswer } from './google.types';

export type { GoogleAnswer } from './google.types';

// Members sign in on Google's own page there.
export const googleAvailable = (): boolean => false;
export const googleIdToken = async (_webClientId: string): Promise<GoogleAnswer> => ({ settings: true });
