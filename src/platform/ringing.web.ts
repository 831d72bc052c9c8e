import { isHushed, onTalk } from '#/platform/hush';
import { createPlayer } from '#/platform/sound.web';
import ring from '../../assets/ring.wav';

function shake() {
  // Browsers refuse, with a warning, before the first touch.
  if (globalThis.navigator?.userActivation?.hasBeenActive) navigator.vibrate?.(700);
}

/** An iPhone that is switched to silent stays so only for pages that say this, and takes the microphone from them. */
function obeySwitch(on: boolean) {
  const { audioSession } = navigator as { audioSession?: { type: string } };
  if (audioSession) audioSession.type = on ? 'ambient' : 'auto';
}

let stop: (() => void) | undefined;

/** Rings, and shakes a phone that can, until it is answered. */
export function startRinging(): void {
  stopRinging();
  // Whoever records or is in a meeting goes on.
  obeySwitch(!isHushed());
  const off = onTalk(() => obeySwitch(false));
  const bell = createPlayer(ring);
  bell.loop(true);
  bell.play();
  shake();
  const timer = setInterval(shake, 1600);
  stop = () => {
    clearInterval(timer);
    navigator.vibrate?.(0);
    bell.remove();
    off();
    obeySwitch(false);
  };
}

export function stopRinging(): void {
  stop?.();
  stop = undefined;
}
