/** Lets the browser keep the built app, so that it starts without a network. Only a safe address may. */
export async function keepOffline(): Promise<void> {
  if (!__DEV__) await navigator.serviceWorker?.register('/offline.js');
}
