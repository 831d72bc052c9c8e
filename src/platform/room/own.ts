import type { Facing } from '#/platform/room/types';
import type { Source } from '#/platform/room/wire';

/** Every phone sends its pictures once to each other one: the more there may be, the smaller. */
const CAMERA = {
  540: { width: { ideal: 640 }, height: { ideal: 360 }, frameRate: { max: 24 } },
  720: { width: { ideal: 480 }, height: { ideal: 270 }, frameRate: { max: 15 } },
};

/** This phone's microphone, camera and screen. */
export function ownMedia(
  lines: keyof typeof CAMERA,
  changed: (source: Source, track: MediaStreamTrack | null) => void,
) {
  const tracks: Partial<Record<Source, MediaStreamTrack>> = {};
  let facing: Facing = 'user';

  const open = async (source: Source): Promise<MediaStreamTrack> => {
    const { mediaDevices } = navigator;
    const stream =
      source === 'screen'
        ? await mediaDevices.getDisplayMedia({ video: true })
        : await mediaDevices.getUserMedia(
            source === 'mic'
              ? { audio: { echoCancellation: true, noiseSuppression: true } }
              : { video: { ...CAMERA[lines], facingMode: facing } },
          );
    return stream.getTracks()[0]!;
  };
  const stop = (source: Source) => {
    tracks[source]?.stop();
    delete tracks[source];
  };

  return {
    track: (source: Source) => tracks[source] ?? null,
    /** The system's own button can end the sharing of a screen: `onEnd` hears of that. */
    async turn(source: Source, on: boolean, onEnd?: () => void): Promise<void> {
      // A muted microphone stays open, so that the first word after it isn't lost.
      if (source === 'mic' && tracks.mic) {
        tracks.mic.enabled = on;
        return;
      }
      if (!on) stop(source);
      else if (!tracks[source]) {
        const track = await open(source);
        tracks[source] = track;
        if (onEnd) track.addEventListener('ended', onEnd);
      } else return;
      changed(source, tracks[source] ?? null);
    },
    async face(to: Facing): Promise<boolean> {
      if (!tracks.cam) return false;
      // Many phones open one camera at a time.
      stop('cam');
      const before = facing;
      facing = to;
      try {
        tracks.cam = await open('cam');
      } catch (error) {
        facing = before;
        tracks.cam = await open('cam');
        throw error;
      } finally {
        changed('cam', tracks.cam ?? null);
      }
      return true;
    },
    close() {
      for (const source of ['mic', 'cam', 'screen'] as const) stop(source);
    },
  };
}
