import {
  BoxGeometry,
  CylinderGeometry,
  DoubleSide,
  Group,
  Mesh,
  MeshStandardMaterial,
  PlaneGeometry,
  SphereGeometry,
} from 'three';
import { cork, fill, painted, wood } from '#/church/board/page/painting';
import { BOARD, ROOM, TABLE } from '#/church/board/page/places';
import { melted, type Plank, planks } from '#/church/board/page/solids';
import { buildFloor, buildWalls } from '#/church/board/page/walls';

function plaque(): Mesh {
  const map = painted(1024, 150, (pen) => {
    const gold = pen.createLinearGradient(0, 0, 1024, 150);
    for (const [at, color] of [
      [0, '#b9842c'],
      [0.3, '#f4d58a'],
      [0.55, '#d9a441'],
      [0.8, '#f7dfa0'],
      [1, '#b07a26'],
    ] as const)
      gold.addColorStop(at, color);
    fill(pen, gold);
    pen.strokeStyle = 'rgba(70,34,8,.55)';
    pen.lineWidth = 4;
    pen.strokeRect(14, 14, 996, 122);
    pen.fillStyle = '#4a2408';
    pen.font = '700 74px Literata, serif';
    pen.textAlign = 'center';
    pen.textBaseline = 'middle';
    pen.fillText('Pray for One Another', 512, 80, 940);
  });
  const made = new Mesh(
    new PlaneGeometry(1.5, 0.22),
    new MeshStandardMaterial({ map, metalness: 0.25, roughness: 0.45 }),
  );
  made.position.set(0, BOARD.y - BOARD.height / 2 - 0.27, BOARD.z + 0.012);
  return made;
}

function board(): Group {
  const { width, height, thick, y, z } = BOARD;
  const ground = new MeshStandardMaterial({ map: cork(), roughness: 0.96 });
  // Darker than the papers and the glow of free places, whatever the lamp does.
  ground.color.setScalar(0.62);
  const panel = new Mesh(new BoxGeometry(width, height, thick), ground);
  panel.position.set(0, y, z);
  panel.receiveShadow = true;
  const [edge, deep] = [0.15, 0.12];
  const [beside, over] = [(width + edge) / 2, (height + edge) / 2];
  const frame = planks(new MeshStandardMaterial({ map: wood('#5a2e16', 80), roughness: 0.55 }), [
    [0, y + over, z, width + 2 * edge, edge, deep],
    [0, y - over, z, width + 2 * edge, edge, deep],
    [-beside, y, z, edge, height, deep],
    [beside, y, z, edge, height, deep],
  ]);
  frame.castShadow = true;
  return new Group().add(panel, frame, plaque());
}

const cross = (): Mesh => {
  const gold = new MeshStandardMaterial({
    color: '#d6a03a',
    metalness: 0.6,
    roughness: 0.35,
    emissive: '#7a4a10',
    emissiveIntensity: 0.6,
  });
  const at = BOARD.z + 0.02;
  return new Mesh(
    melted([
      new BoxGeometry(0.09, 0.62, 0.05).translate(0, 3.22, at),
      new BoxGeometry(0.38, 0.09, 0.05).translate(0, 3.33, at),
    ]),
    gold,
  );
};

function table(dark: MeshStandardMaterial): Group {
  const { x, z, top, width, deep } = TABLE;
  const surface = planks(new MeshStandardMaterial({ map: wood('#6b3a1c', 90), roughness: 0.5 }), [
    [x, top - 0.035, z, width, 0.07, deep],
  ]);
  const legs = [-1, 1].flatMap((side) =>
    [-1, 1].map(
      (end): Plank => [
        x + side * (width / 2 - 0.09),
        (top - 0.07) / 2,
        z + end * (deep / 2 - 0.09),
        0.08,
        top - 0.07,
        0.08,
      ],
    ),
  );
  const rails = [-1, 1].map(
    (end): Plank => [x, top - 0.12, z + end * (deep / 2 - 0.09), width - 0.2, 0.1, 0.03],
  );
  return new Group().add(surface, planks(dark, [...legs, ...rails]));
}

function lamp(): Group {
  const { x, z } = TABLE;
  const metal = new MeshStandardMaterial({
    color: '#7a3416',
    roughness: 0.5,
    side: DoubleSide,
    emissive: '#ff9a3c',
    emissiveIntensity: 0.28,
  });
  const shade = new Mesh(new CylinderGeometry(0.035, 0.2, 0.17, 32, 1, true), metal);
  shade.position.set(x, 2.25, z);
  const bulb = new Mesh(
    new SphereGeometry(0.045, 16, 12),
    new MeshStandardMaterial({ color: '#fff2d0', emissive: '#ffd690', emissiveIntensity: 1.6 }),
  );
  bulb.position.set(x, 2.17, z);
  const cord = new Mesh(
    new CylinderGeometry(0.006, 0.006, ROOM.height - 2.33, 6),
    new MeshStandardMaterial({ color: '#0c0608' }),
  );
  cord.position.set(x, (ROOM.height + 2.33) / 2, z);
  return new Group().add(shade, bulb, cord);
}

/** The room as it stands, without what moves in it. */
export function buildRoom(): { room: Group; floor: Mesh } {
  const floor = buildFloor();
  const dark = new MeshStandardMaterial({ map: wood('#4a2614', 60), roughness: 0.6 });
  return { room: new Group().add(floor, buildWalls(), board(), cross(), table(dark), lamp()), floor };
}
