import {
  BoxGeometry,
  CylinderGeometry,
  DoubleSide,
  Group,
  Mesh,
  MeshStandardMaterial,
  PlaneGeometry,
} from 'three';
import { clamp } from '#/church/board/page/moving';
import { LOOKS } from '#/church/board/page/notes';
import { any, fill, painted } from '#/church/board/page/painting';
import { makePin } from '#/church/board/page/pins';
import { type Spot, TABLE } from '#/church/board/page/places';
import { KINDS, type Kind } from '#/church/board/page/protocol';
import { sign } from '#/church/board/page/signs';
import { melted } from '#/church/board/page/solids';

const { x, z, top } = TABLE;
const SIGN = { wide: 0.6, high: 0.19 };

function stack(kind: Kind, number: number): Mesh {
  const sheets = Array.from({ length: 9 }, (_, i) =>
    new BoxGeometry(0.3, 0.007, 0.3).rotateY(any(-0.12, 0.12)).translate(0, 0.004 + i * 0.008, 0),
  );
  const material = new MeshStandardMaterial({ color: LOOKS[kind].paper, roughness: 0.9 });
  material.color.multiplyScalar(0.9);
  const made = new Mesh(melted(sheets), material);
  made.position.set(x - 0.6 + number * 0.4, top, z - 0.05);
  return made;
}

function cup(): Group {
  const body = new Mesh(
    new CylinderGeometry(0.06, 0.05, 0.1, 24, 1, true),
    new MeshStandardMaterial({ color: '#f3e6cd', roughness: 0.5, side: DoubleSide }),
  );
  body.position.y = 0.05;
  const pins = Array.from({ length: 9 }, (_, i) => {
    const pin = makePin(i);
    const [turn, out] = [(i / 9) * Math.PI * 2, i % 3 ? 0.036 : 0.014];
    pin.position.set(Math.cos(turn) * out, 0.07, Math.sin(turn) * out);
    pin.rotation.set(-Math.PI / 2 + Math.sin(turn) * 0.3, Math.cos(turn) * 0.3, 0);
    return pin;
  });
  const made = new Group().add(body, ...pins);
  made.position.set(x + 0.65, top, z + 0.22);
  return made;
}

function card(): Mesh {
  const map = painted(512, 224, (pen) => {
    fill(pen, '#fff6e2');
    pen.strokeStyle = '#d9a441';
    pen.lineWidth = 8;
    pen.strokeRect(10, 10, 492, 204);
    pen.fillStyle = '#3a2410';
    pen.textAlign = 'center';
    pen.font = '700 74px Caveat, cursive';
    pen.fillText('Take a paper ✍️', 256, 106, 460);
    pen.globalAlpha = 0.75;
    pen.font = '600 32px Inter, sans-serif';
    pen.fillText('then pin it on the board', 256, 166, 460);
  });
  const made = new Mesh(
    new PlaneGeometry(0.48, 0.21),
    new MeshStandardMaterial({ map, roughness: 0.9, side: DoubleSide }),
  );
  made.position.set(x - 0.1, top + 0.1, z + 0.36);
  made.rotation.x = -0.3;
  return made;
}

/** What lies on the table: paper of each kind, pins, and what to do with them. */
export function layTable() {
  const stacks = KINDS.map(stack);
  const take = sign('⬇  Take a paper', SIGN.wide, SIGN.high);
  return {
    group: new Group().add(...stacks, cup(), card(), take),
    stacks,
    invite(on: boolean) {
      take.visible = on;
    },
    tick(now: number, eyes: Spot) {
      // Near the table it would stand in the way.
      const near = clamp(Math.hypot(eyes.x - x, eyes.z - z) / 4, 0.5, 1);
      take.scale.set(SIGN.wide * near, SIGN.high * near, 1);
      take.position.set(x, top + 0.62 + 0.05 * Math.sin(2.6 * now), z);
    },
  };
}
