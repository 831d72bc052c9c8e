import { hasTurbo, lazy } from '#/platform/device';
import type { GoogleAnswer } from '#/platform/google.types';

export type { GoogleAnswer } from '#/platform/google.types';

const google = lazy(
  'RNGoogleSignin',
  () =>
    require('@react-native-google-signin/google-signin') as typeof import('@react-native-google-signin/google-signin'),
  hasTurbo,
);

/** This build carries the phone's own Google sign-in. */
export const googleAvailable = (): boolean => hasTurbo('RNGoogleSignin');

function failure(error: unknown): GoogleAnswer {
  const { code = '', message = '' } = (error ?? {}) as { code?: string | number; message?: string };
  const status = String(code);
  if (status === '7') return { offline: true };
  if (status === '10' || /DEVELOPER_ERROR/i.test(message)) return { settings: true };
  if (status === '12501' || /cancel/i.test(status)) return { cancelled: true };
  return { error: message || 'Google sign-in did not finish. Try again.' };
}

/** Lets the member choose an account; never rejects. */
export async function googleIdToken(webClientId: string): Promise<GoogleAnswer> {
  try {
    const signin = google()?.GoogleSignin;
    if (!signin) return { settings: true };
    signin.configure({ webClientId, scopes: ['profile', 'email'] });
    await signin.hasPlayServices({ showPlayServicesUpdateDialog: true });
    // Without this the last account is taken again and nobody is asked.
    await signin.signOut().catch(() => {});
    const answer = await signin.signIn();
    if (answer.type === 'cancelled') return { cancelled: true };
    const token = answer.data.idToken;
    return token ? { token } : { error: 'Google did not send the sign-in. Try again.' };
  } catch (error) {
    return failure(error);
  }
}
