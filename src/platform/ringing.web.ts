import { openSpeaker } from '#/platform/tap.web';

/** Seconds from one ring to the next, and of sound in each. */
const ROUND = 2.4;
const SOUND = 1.1;
const TONES = [523, 659];

/** One ring: two tones that tremble as a bell does, and the silence after them. */
function ringOf(context: AudioContext): AudioBuffer {
  const ring = context.createBuffer(1, ROUND * context.sampleRate, context.sampleRate);
  const samples = ring.getChannelData(0);
  for (let at = 0; at < SOUND * context.sampleRate; at++) {
    const time = at / context.sampleRate;
    const loud = 0.25 * Math.sin((Math.PI * time) / SOUND) * (0.7 + 0.3 * Math.sin(2 * Math.PI * 14 * time));
    for (const tone of TONES) samples[at]! += loud * Math.sin(2 * Math.PI * tone * time);
  }
  return ring;
}

function shake() {
  // Browsers refuse, with a warning, before the first touch.
  if (globalThis.navigator?.userActivation?.hasBeenActive) navigator.vibrate?.(700);
}

let stop: (() => void) | undefined;

/** Rings, and shakes a phone that can, until it is answered. */
export function startRinging(): void {
  stopRinging();
  const speaker = openSpeaker();
  const bell = speaker?.context.createBufferSource();
  if (speaker && bell) {
    bell.buffer = ringOf(speaker.context);
    bell.loop = true;
    bell.connect(speaker.context.destination);
    bell.start();
  }
  shake();
  const timer = setInterval(shake, 1000 * ROUND);
  stop = () => {
    clearInterval(timer);
    navigator.vibrate?.(0);
    bell?.stop();
    speaker?.close();
  };
}

export function stopRinging(): void {
  stop?.();
  stop = undefined;
}
