import { requireNativeModule } from 'expo';
import { AppRegistry } from 'react-native';
import { lazy } from '#/platform/device';

/** The app's own, in `modules/`. */
const service = lazy('Staying', () =>
  requireNativeModule<{ start(isCall: boolean): void; stop(): void }>('Staying'),
);

type Reason = 'call' | 'upload';
const reasons: Reason[] = [];
let told: Reason | undefined;

/** Over when the last reason is gone. Until then the service's task keeps timers going, which stand still while an app is away. */
let staying = Promise.resolve();
let end = () => {};
AppRegistry.registerHeadlessTask('staying', () => () => staying);

function tell(): void {
  const now = reasons.includes('call') ? 'call' : reasons[0];
  if (now === told) return;
  if (!told) {
    staying = new Promise((done) => {
      end = done;
    });
  }
  told = now;
  try {
    if (now) service()?.start(now === 'call');
    else service()?.stop();
  } catch {
    // An app that has left the front can't begin this any more.
  }
  if (!now) end();
}

/**
 * Keeps the app at work behind others and on a dark phone, until the returned function is called. Without it Android
 * silences it after a minute, and puts it to sleep.
 */
export function stay(reason: Reason): () => void {
  reasons.push(reason);
  tell();
  return () => {
    reasons.splice(reasons.indexOf(reason), 1);
    tell();
  };
}
