/**
 * Browsers let a page make itself heard in a tap only. In Safari the tap is over with the first `await`, and it counts for
 * one player alone. So each tap makes a few players ready, which may begin whenever they are needed, and what is refused
 * all the same begins with the next tap.
 */
const TAPS = ['click', 'keydown'];
/** As many as may begin between two taps: those who speak in a room, or the videos around the one in view. */
const SPARE = 6;

type Players = Pick<HTMLElementTagNameMap, 'audio' | 'video'>;
const spares: { [Kind in keyof Players]: Players[Kind][] } = { audio: [], video: [] };
const ready = new WeakSet<HTMLMediaElement>();

const waiting = new Set<() => void>();
let brought = false;

/** Videos that are being loaded ahead since before a tap. */
const early = new Set<HTMLVideoElement>();

/** They would begin silently. Loading anew in a tap makes a player ready, too. */
function wake(): void {
  for (const video of early) {
    early.delete(video);
    if (!video.paused || video.preload !== 'auto') continue;
    const { currentTime } = video;
    video.load();
    video.currentTime = currentTime;
    ready.add(video);
  }
}

function fill<Kind extends keyof Players>(kind: Kind): void {
  while (spares[kind].length < SPARE) {
    const player = document.createElement(kind);
    player.load();
    ready.add(player);
    spares[kind].push(player);
  }
}

function tapped({ isTrusted }: Event): void {
  if (!isTrusted) return;
  brought = false;
  wake();
  fill('audio');
  fill('video');
  for (const run of [...waiting]) run();
}
for (const tap of TAPS) globalThis.addEventListener?.(tap, tapped, { capture: true });

/** Runs in the next tap; the answer gives it up. */
function atTap(run: () => void): () => void {
  const once = () => {
    waiting.delete(once);
    run();
  };
  waiting.add(once);
  return () => void waiting.delete(once);
}

/** Whether the last tap began a video, or its sound: it was meant for that, and pauses nothing. */
export const tapBroughtSound = (): boolean => brought;

type Hears = { [Name in keyof HTMLMediaElementEventMap]?: () => void };
const listening = new WeakMap<HTMLMediaElement, AbortController>();

/** An empty player, which may begin at any time; to be given back by `leavePlayer`. */
export function takePlayer<Kind extends keyof Players>(kind: Kind, hears: Hears = {}): Players[Kind] {
  const player = spares[kind].shift() ?? document.createElement(kind);
  if (player instanceof HTMLVideoElement && !ready.has(player)) early.add(player);
  const left = new AbortController();
  listening.set(player, left);
  for (const [name, run] of Object.entries(hears)) player.addEventListener(name, run, left);
  return player;
}

/** Whoever had it may have changed these. */
const PLAIN = { autoplay: false, controls: false, loop: false, muted: false, poster: '', volume: 1 };

export function leavePlayer(player: Players[keyof Players]): void {
  listening.get(player)?.abort();
  early.delete(player as HTMLVideoElement);
  player.pause();
  player.srcObject = null;
  // Also ends a download that is under way.
  player.removeAttribute('src');
  player.load();
  Object.assign(player, { ...PLAIN, currentTime: 0 });
  if (!ready.has(player)) return;
  if (player instanceof HTMLVideoElement) spares.video.push(player);
  else spares.audio.push(player);
}

/**
 * Plays, if need be from the next tap on; until then a video runs silently, unless the phone saves power. The answer
 * gives it up.
 */
export function begin(player: HTMLMediaElement): () => void {
  let wanted = true;
  let giveUp = () => {};
  player.play()?.catch((error) => {
    if (!wanted || error?.name !== 'NotAllowedError') return;
    const isVideo = player instanceof HTMLVideoElement;
    const silenced = isVideo && !player.muted;
    if (silenced) {
      player.muted = true;
      player.play()?.catch(() => {});
    }
    giveUp = atTap(() => {
      if (silenced) player.muted = false;
      brought ||= isVideo;
      giveUp = begin(player);
    });
  });
  return () => {
    wanted = false;
    giveUp();
  };
}
