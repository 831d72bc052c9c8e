import { type Mesh, type Object3D, Raycaster, Vector2 } from 'three';
import { say } from '#/church/board/page/overlay';
import type { makePinning } from '#/church/board/page/pinning';
import { BOARD, TABLE } from '#/church/board/page/places';
import { KINDS } from '#/church/board/page/protocol';
import type { makeReading } from '#/church/board/page/reading';
import { isFree, type Visit } from '#/church/board/page/visit';
import type { Window } from '#/church/board/page/window';

/** How near a thing must be to be reached; one that is farther is walked to. */
const REACH = { window: 7, stack: 4.2, note: 5.5 };

interface Things {
  window: Window;
  floor: Mesh;
  pinning: ReturnType<typeof makePinning>;
  reading: ReturnType<typeof makeReading>;
}

/** What a tap on the room means. Each thing is looked for by itself, whatever stands before it. */
export function makeTaps(visit: Visit, { window, floor, pinning, reading }: Things) {
  const { stage, viewer, board, table, sounds } = visit;
  const ray = new Raycaster();
  const nearest = (things: Object3D[]) => ray.intersectObjects(things, true)[0];

  // Each answers whether the tap was for it.
  function pushWindow(): boolean {
    const sash = nearest(window.sashes);
    if (!sash || sash.distance >= REACH.window) return false;
    const opens = window.toggle();
    sounds.creak();
    say(opens ? 'Breathe in… listen to the birds 🌿 (tap the window to close it)' : 'Window closed');
    return true;
  }
  function choosePlace(): boolean {
    const glow = nearest(board.glows.filter(({ visible }) => visible));
    if (glow) pinning.choose(board.slotOf(glow.object));
    return glow !== undefined;
  }
  function takePaper(): boolean {
    const stack = nearest(table.stacks);
    if (!stack) return false;
    if (stack.distance < REACH.stack) pinning.take(KINDS[table.stacks.indexOf(stack.object as Mesh)]!);
    else {
      viewer.walkTo({ x: TABLE.x + 0.15, z: TABLE.z + 1.9 });
      say('Walking to the table…');
    }
    return true;
  }
  function readNote(): boolean {
    const paper = nearest(board.papers());
    const note = paper && board.noteOf(paper.object);
    if (!note) return false;
    if (paper.distance < REACH.note) reading.open(note);
    else viewer.walkTo({ x: 0.8 * board.spots[note.slot]!.x, z: BOARD.z + 2.1 });
    return true;
  }

  return (x: number, y: number) => {
    const holding = visit.mode === 'holding';
    if (viewer.flying || !isFree(visit)) return;
    ray.setFromCamera(new Vector2((x / innerWidth) * 2 - 1, 1 - (y / innerHeight) * 2), stage.camera);
    if (pushWindow() || (holding ? choosePlace() : takePaper() || readNote())) return;
    const ground = nearest([floor]);
    if (ground) viewer.walkTo(ground.point);
  };
}
