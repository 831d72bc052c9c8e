import { Quaternion, Vector3 } from 'three';
import { clamp, ease } from '#/church/board/page/moving';
import { freePlaces, LOOKS, oldest } from '#/church/board/page/notes';
import { clearOf, count, mark, say, tell } from '#/church/board/page/overlay';
import { any } from '#/church/board/page/painting';
import { makePaper, type Paper } from '#/church/board/page/paper';
import { BOARD, EYE, PAPER } from '#/church/board/page/places';
import type { BoardNote, Kind } from '#/church/board/page/protocol';
import type { Visit } from '#/church/board/page/visit';
import { writeSheet } from '#/church/board/page/writeSheet';

/** Held before the eyes: how far ahead and how small. */
const HELD = { ahead: 0.62, size: 1 / 3 };
const SQUARE = new Quaternion();

/** From the stack on the table to the cork: take a paper, choose a place, write, pin. */
export function makePinning(visit: Visit) {
  const { notes, me, stage, viewer, board, table, path, tweens, sounds, sparkles } = visit;
  let draft: BoardNote | null = null;
  let paper: Paper | null = null;
  let arrived = false;

  const blank = (kind: Kind, slot: number): BoardNote => ({
    id: `n${Date.now()}`,
    slot,
    kind,
    text: '',
    anon: false,
    name: me.name,
    prayed: 0,
    i_prayed: false,
    at: Date.now(),
    tilt: any(-0.09, 0.09),
    mine: true,
    answered: false,
  });

  /** Moves the paper to a place, square to the board but for its tilt. */
  function send(to: Vector3, tilt: number, seconds: number, then: () => void): void {
    const { position, quaternion, scale } = paper!.mesh;
    const [from, turn, size] = [position.clone(), quaternion.clone(), scale.x];
    const end = SQUARE.clone().setFromAxisAngle(new Vector3(0, 0, 1), tilt);
    tweens.run(
      seconds,
      (progress) => {
        const p = ease(progress);
        position.lerpVectors(from, to, p);
        quaternion.slerpQuaternions(turn, end, p);
        scale.setScalar(size + (1 - size) * p);
      },
      then,
    );
  }

  function landed(note: BoardNote): void {
    paper?.remove();
    [paper, draft] = [null, null];
    notes.push(note);
    const { id, slot, kind, text, anon, tilt } = note;
    tell({ type: 'pin', tempId: id, slot, kind, text, anon, tilt });
    board.pin(note, true);
    setTimeout(stage.refreshShadows, 400);
    sounds.thock();
    const spot = board.spots[slot]!;
    sparkles.burst({ ...spot, y: spot.y + 0.2, z: spot.z + 0.05 }, '#ffd27a', 46);
    count(notes);
    mark(5);
    table.invite(true);
    visit.mode = 'free';
    say('Pinned 🙏 The church family can now pray with you');
    setTimeout(() => {
      // A member who is already doing something else isn't moved.
      if (visit.mode !== 'free' || viewer.flying) return;
      const from = { x: 0.4 * spot.x, y: EYE, z: BOARD.z + 3 };
      viewer.flyTo(from, { x: 0.3 * spot.x, y: BOARD.y - 0.1, z: BOARD.z }, 1.6);
    }, 900);
  }

  const openSheet = writeSheet({
    changed: () => paper?.paint(draft!, true),
    cancelled() {
      paper?.remove();
      [paper, draft] = [null, null];
      table.invite(true);
      mark(1);
      visit.mode = 'free';
      say('Pick another paper any time');
    },
    pinned() {
      const note = draft!;
      if (note.anon) note.name = '';
      paper!.paint(note);
      arrived = false;
      const { x, y, z } = board.spots[note.slot]!;
      send(new Vector3(x, y, z), note.tilt, 0.55, () => landed(note));
    },
  });

  return {
    take(kind: Kind) {
      if (!freePlaces(notes).length) {
        const first = oldest(notes)!;
        board.remove(first);
        notes.splice(notes.indexOf(first), 1);
      }
      visit.mode = 'holding';
      sounds.rustle();
      paper = makePaper(blank(kind, -1), true);
      paper.mesh.castShadow = false;
      paper.mesh.scale.setScalar(HELD.size);
      paper.mesh.userData.kind = kind;
      stage.camera.add(paper.mesh);
      board.glow(notes);
      table.invite(false);
      mark(2);
      path.show(viewer.pose, { x: 0, z: BOARD.z + 2.1 });
      say(`${LOOKS[kind].label} paper in hand — follow the arrows to the board and tap a glowing space`);
    },
    choose(slot: number) {
      if (!paper) return;
      visit.mode = 'writing';
      path.hide();
      mark(3);
      board.glow(null);
      const note = blank(paper.mesh.userData.kind, slot);
      draft = note;
      stage.scene.attach(paper.mesh);
      arrived = false;
      const { x, y } = board.spots[slot]!;
      const mine = paper;
      send(new Vector3(x, y + 0.02, BOARD.z + 0.38), 0, 0.8, () => {
        arrived = paper === mine;
      });
      const from = { x, y: clamp(y + 0.05, 1.35, 1.95), z: BOARD.z + 1.8 };
      viewer.flyTo(from, clearOf({ x, y }, 0.38), 1);
      openSheet(note);
    },
    tick(seconds: number, now: number) {
      if (!paper) return;
      const { position, rotation } = paper.mesh;
      if (visit.mode === 'holding') {
        // A narrow screen would cut it off at the side.
        const half = HELD.ahead * Math.tan((stage.camera.fov * Math.PI) / 360) * stage.camera.aspect;
        const right = Math.min(0.15, half - PAPER.size * HELD.size * 0.7);
        position.set(right, -0.22 + 0.008 * Math.sin(2.2 * now), -HELD.ahead);
        rotation.set(-0.42, -0.3, 0.12 + 0.02 * Math.sin(1.6 * now));
      } else if (arrived && visit.mode === 'writing') position.y += 0.036 * Math.sin(2 * now) * seconds;
    },
  };
}
