import { lazy } from '#/platform/device';

const updates = lazy('ExpoUpdates', () => require('expo-updates') as typeof import('expo-updates'));

/** Looks for newer scripts and fetches them; true when some wait for the next start. Rejects without a network. */
export async function fetchUpdate(): Promise<boolean> {
  const service = updates();
  if (!service?.isEnabled) return false;
  const found = await service.checkForUpdateAsync();
  if (!found.isAvailable) return false;
  return (await service.fetchUpdateAsync()).isNew;
}
