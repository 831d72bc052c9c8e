import { createPlayer } from '#/platform/audio';

const PATIENCE = 5000;

/** How long a recording plays, in whole seconds; null when this phone can't tell. */
export function secondsOf(uri: string): Promise<number | null> {
  const player = createPlayer(uri);
  return new Promise<number | null>((resolve) => {
    const read = ({ duration, failed } = player.state) => {
      if (duration > 0) resolve(Math.max(1, Math.round(duration)));
      else if (failed) resolve(null);
    };
    player.subscribe(read);
    read();
    setTimeout(resolve, PATIENCE, null);
  }).finally(() => player.remove());
}
