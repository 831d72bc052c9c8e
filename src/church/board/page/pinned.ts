import { AdditiveBlending, Group, Mesh, MeshBasicMaterial, PlaneGeometry } from 'three';
import { clamp, ease } from '#/church/board/page/moving';
import { freePlaces, placeOf } from '#/church/board/page/notes';
import { any, painted } from '#/church/board/page/painting';
import { makePaper, type Paper } from '#/church/board/page/paper';
import { makePin } from '#/church/board/page/pins';
import { BOARD, PAPER, type Point } from '#/church/board/page/places';
import { type BoardNote, PLACES } from '#/church/board/page/protocol';

interface Pinned {
  note: BoardNote;
  paper: Paper;
  pin: Mesh;
  /** From the board (0) to the reader's eyes (1), and where it is going. */
  lift: number;
  lifted: boolean;
  /** From the hand (0) into the cork (1). */
  stuck: number;
}

const OUT = 0.22;
const PIN_UP = PAPER.size / 2 - 0.045;

export interface Places {
  group: Group;
  /** The middle of each place, a little different at every visit. */
  spots: Point[];
  glows: Mesh[];
  papers(): Mesh[];
  noteOf(mesh: unknown): BoardNote | undefined;
  slotOf(glow: unknown): number;
  pin(note: BoardNote, falls?: boolean): void;
  repaint(note: BoardNote): void;
  lift(note: BoardNote, on: boolean): void;
  remove(note: BoardNote): void;
  /** Lets the free places glow. */
  glow(notes: BoardNote[] | null): void;
  tick(seconds: number, now: number): void;
}

/** A square of light with soft edges, as large as a paper. */
const freePlace = () =>
  painted(128, 128, (pen) => {
    pen.filter = 'blur(5px)';
    pen.fillStyle = 'rgba(255,255,255,.6)';
    pen.fillRect(14, 14, 100, 100);
    pen.strokeStyle = '#fff';
    pen.lineWidth = 7;
    pen.strokeRect(16, 16, 96, 96);
  });

/** The notes on the cork, their pins, and the places that are still free. */
export function makeBoard(changed: () => void): Places {
  const group = new Group();
  const spots = Array.from({ length: PLACES }, (_, slot): Point => {
    const { x, y } = placeOf(slot);
    return { x: x + any(-0.04, 0.04), y: y + any(-0.03, 0.03), z: PAPER.z };
  });
  const square = new PlaneGeometry(0.62, 0.62);
  const light = new MeshBasicMaterial({
    map: freePlace(),
    color: '#ffd27a',
    transparent: true,
    blending: AdditiveBlending,
    depthWrite: false,
    toneMapped: false,
  });
  light.color.multiplyScalar(2);
  const glows = spots.map(({ x, y }) => {
    const glow = new Mesh(square, light);
    glow.position.set(x, y, BOARD.z + 0.035);
    glow.visible = false;
    return glow;
  });
  group.add(...glows);

  let all: Pinned[] = [];
  const find = (note: BoardNote) => all.find((each) => each.note === note);
  const place = ({ note, paper, pin, lift, stuck }: Pinned) => {
    const { x, y, z } = spots[note.slot]!;
    const out = OUT * ease(lift);
    const size = 1 + 0.12 * ease(lift);
    paper.mesh.position.set(x, y, z + out);
    paper.mesh.rotation.z = note.tilt;
    paper.mesh.scale.setScalar(size);
    const up = PIN_UP * size;
    pin.position.set(
      x - Math.sin(note.tilt) * up,
      y + Math.cos(note.tilt) * up,
      z + out + 0.5 * (1 - ease(stuck)),
    );
  };

  return {
    group,
    spots,
    glows,
    papers: () => all.map(({ paper }) => paper.mesh),
    noteOf: (mesh) => all.find(({ paper }) => paper.mesh === mesh)?.note,
    slotOf: (glow) => glows.indexOf(glow as (typeof glows)[number]),
    pin(note, falls = false) {
      if (!spots[note.slot]) return;
      const made = {
        note,
        paper: makePaper(note),
        pin: makePin(7 * note.slot),
        lift: 0,
        lifted: false,
        stuck: falls ? 0 : 1,
      };
      all.push(made);
      group.add(made.paper.mesh, made.pin);
      place(made);
    },
    repaint: (note) => find(note)?.paper.paint(note),
    lift(note, on) {
      const found = find(note);
      if (found) found.lifted = on;
    },
    remove(note) {
      const found = find(note);
      if (!found) return;
      found.paper.remove();
      group.remove(found.pin);
      all = all.filter((each) => each !== found);
      changed();
    },
    glow(notes) {
      const free = notes ? freePlaces(notes) : [];
      for (const [slot, glow] of glows.entries()) glow.visible = free.includes(slot);
    },
    tick(seconds, now) {
      light.opacity = 0.25 + 0.17 * Math.sin(3.2 * now);
      for (const each of all) {
        const { lift, lifted, stuck } = each;
        const goal = lifted ? 1 : 0;
        if (lift === goal && stuck === 1) continue;
        each.lift = clamp(lift + (lifted ? 1 : -1) * 2.6 * seconds, 0, 1);
        each.stuck = Math.min(1, stuck + 3.2 * seconds);
        place(each);
        if (lift !== goal && each.lift === goal) changed();
      }
    },
  };
}
