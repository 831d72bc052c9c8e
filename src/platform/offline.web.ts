/** Lets the browser keep the built app, so that it starts without a network. Only a safe address may. */
export async function keepOffline(): Promise<void> {
  const { serviceWorker } = navigator;
  if (__DEV__ || !serviceWorker) return;
  const isFirst = !serviceWorker.controller;
  await serviceWorker.register('/offline.js');
  if (isFirst) (await serviceWorker.ready).active?.postMessage('first');
}
