/** The country beyond the window, painted and unlit. */
import {
  BackSide,
  type BufferAttribute,
  BufferGeometry,
  type Camera,
  Color,
  CylinderGeometry,
  Float32BufferAttribute,
  Frustum,
  Group,
  IcosahedronGeometry,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  PlaneGeometry,
  Points,
  PointsMaterial,
  Sphere,
  SphereGeometry,
  Sprite,
  SpriteMaterial,
  type Texture,
  Vector3,
} from 'three';
import { any, fill, oneOf, painted } from '#/church/board/page/painting';
import { ROOM, WINDOW } from '#/church/board/page/places';
import { melted, tinted } from '#/church/board/page/solids';

const GROUND = -0.6;
/** The place along x that lies so far beyond the window's wall. */
const beyond = (far: number) => ROOM.left - far;
const unlit = (more: MeshBasicMaterialParameters) =>
  new MeshBasicMaterial({ fog: false, toneMapped: false, ...more });

function sky(): Mesh {
  const map = painted(1024, 512, (pen) => {
    const air = pen.createLinearGradient(0, 0, 0, 512);
    for (const [at, color] of [
      [0, '#3d7fd0'],
      [0.36, '#5f9fe0'],
      [0.44, '#8cc2ef'],
      [0.497, '#ffe2a8'],
      [0.52, '#ffc98a'],
      [0.56, '#9bc46a'],
      [1, '#9bc46a'],
    ] as const)
      air.addColorStop(at, color);
    fill(pen, air);
    const sun = pen.createRadialGradient(486, 246, 0, 486, 246, 90);
    sun.addColorStop(0, 'rgba(255,252,232,1)');
    sun.addColorStop(0.12, 'rgba(255,246,210,.85)');
    sun.addColorStop(1, 'rgba(255,236,180,0)');
    fill(pen, sun);
  });
  const made = new Mesh(new SphereGeometry(48, 32, 24), unlit({ map, side: BackSide }));
  made.position.set(ROOM.left, WINDOW.y, WINDOW.z);
  // The picture's middle lies straight ahead.
  made.rotation.y = Math.PI;
  return made;
}

function meadow(): Mesh {
  const map = painted(
    512,
    512,
    (pen) => {
      fill(pen, '#6f9f45');
      for (let i = 0; i < 14_000; i++) {
        pen.strokeStyle = oneOf(['#5c8f36', '#83b352', '#4c7d2c', '#95c060', '#b4cc6c']);
        const [x, y] = [any(0, 512), any(0, 512)];
        pen.beginPath();
        pen.moveTo(x, y);
        pen.lineTo(x + any(-3, 3), y - any(3, 11));
        pen.stroke();
      }
    },
    [14, 14],
  );
  const made = new Mesh(new PlaneGeometry(80, 80).rotateX(-Math.PI / 2), unlit({ map }));
  made.position.set(beyond(40.4), GROUND, WINDOW.z);
  return made;
}

const HILLS = [
  { far: 39.3, wide: 88.4, high: 18, top: '#9fb7cf', foot: '#b9cbe0' },
  { far: 29.3, wide: 67.6, high: 12, top: '#8fb3a9', foot: '#a9c9b0' },
  { far: 21.3, wide: 52, high: 9, top: '#6f9f5c', foot: '#86b366' },
  { far: 13.3, wide: 36.4, high: 6, top: '#4f8a3c', foot: '#679c45' },
];

function hills(): Mesh[] {
  return HILLS.map(({ far, wide, high, top, foot }, i) => {
    const map = painted(1024, 256, (pen) => {
      const color = pen.createLinearGradient(0, 40, 0, 256);
      color.addColorStop(0, top);
      color.addColorStop(1, foot);
      pen.fillStyle = color;
      const [one, two, three] = [any(0, 6), any(0, 6), any(0, 6)];
      pen.beginPath();
      pen.moveTo(0, 256);
      for (let x = 0; x <= 1024; x += 4) {
        const wave =
          Math.sin(x / 150 + one) * 34 + Math.sin(x / 61 + two) * 13 + Math.sin(x / 19 + three) * 3;
        pen.lineTo(x, 150 + i * 8 - wave);
      }
      pen.lineTo(1024, 256);
      pen.fill();
      // Woods and fields, only where the hill is; the air hides those far away.
      pen.globalCompositeOperation = 'source-atop';
      for (let spot = 0; spot < 900; spot++) {
        const [x, y] = [any(0, 1024), any(100, 256)];
        const size = any(2, 9) * (1 + (i * (y - 100)) / 200);
        pen.fillStyle = `rgba(${oneOf(['20,60,24', '46,90,30', '214,206,110', '150,180,70'])},${any(0.03, 0.07) * (i + 1)})`;
        pen.beginPath();
        pen.ellipse(x, y, size * 2, size * 0.7, 0, 0, 7);
        pen.fill();
      }
      const shine = pen.createLinearGradient(0, 60, 0, 160);
      shine.addColorStop(0, 'rgba(255,226,150,.45)');
      shine.addColorStop(1, 'rgba(255,226,150,0)');
      fill(pen, shine);
    });
    const made = new Mesh(new PlaneGeometry(wide, high), unlit({ map, transparent: true }));
    made.rotation.y = Math.PI / 2;
    made.position.set(beyond(far), GROUND + high / 2 - 0.1, WINDOW.z);
    made.renderOrder = -HILLS.length + i;
    return made;
  });
}

const LEAVES = ['#2f6b22', '#4a8a2c', '#245a1c'];
const SUNLIT = new Color('#a9c93c');
const SHADED = new Color('#0c2a14');

/** A ball of leaves with a ragged edge, bright where the sun finds it. */
function foliage(x: number, y: number, z: number, wide: number, high: number): BufferGeometry {
  const color = new Color(oneOf(LEAVES));
  const ball = new IcosahedronGeometry(1, 4);
  const spots = ball.attributes.position as BufferAttribute;
  const turn = any(0, 6);
  const ragged = (px: number, py: number, pz: number) =>
    Math.sin(px * 9 + turn) * Math.sin(py * 11 + 1) * Math.sin(pz * 10 + turn) +
    0.6 * Math.sin(px * 23) * Math.sin(py * 19 + turn) * Math.sin(pz * 21);
  const tufts: number[] = [];
  for (let i = 0; i < spots.count; i++) {
    const [px, py, pz] = [spots.getX(i), spots.getY(i), spots.getZ(i)];
    const tuft = ragged(px, py, pz);
    tufts.push(tuft);
    const out = 1 + 0.12 * tuft;
    spots.setXYZ(i, px * out, py * out, pz * out);
  }
  let i = 0;
  tinted(ball, (px, py, pz) => {
    const sun = py * 0.7 - pz * 0.3 + px * 0.25 + tufts[i++]! * 0.55;
    return color.clone().lerp(sun > 0 ? SUNLIT : SHADED, Math.min(0.75, Math.abs(sun) * 0.6));
  });
  return ball.scale(wide, high, wide).translate(x, y, z);
}

const acacia = () =>
  melted([
    foliage(0, 0.2, 0, 1.25, 0.24),
    foliage(any(-0.4, 0.4), 0.42, any(0.3, 0.7), 0.85, 0.2),
    foliage(any(-0.4, 0.4), 0.5, any(-0.7, -0.3), 0.8, 0.18),
  ]);
const leafy = () =>
  melted([
    foliage(0, 0.3, 0, 0.75, 0.7),
    foliage(0.1, 0.15, 0.6, 0.5, 0.46),
    foliage(-0.1, 0.1, -0.58, 0.52, 0.48),
    foliage(0, 0.85, 0.1, 0.5, 0.45),
  ]);

interface Tree {
  crown: Mesh;
  turn: number;
}

const TREES = 14;
function trees(): { trunks: Mesh; crowns: Tree[] } {
  const trunks: BufferGeometry[] = [];
  const crowns: Tree[] = [];
  for (let i = 0; i < TREES; i++) {
    const size = any(1, 2.1);
    // The near ones stand aside and leave the view open.
    const far = 2.5 + ((i + Math.random()) / TREES) * 19.5;
    const across = (i % 2 ? any(1.6 + far * 0.05, 9.5) : -any(1.6 + far * 0.05, 7.5)) + WINDOW.z;
    const at = [beyond(far), GROUND, across] as const;
    trunks.push(
      tinted(
        new CylinderGeometry(0.06 * size, 0.11 * size, 2.2 * size, 7),
        (_x, _y, pz) => new Color(pz < 0 ? '#7a5636' : '#4c3220'),
      ).translate(at[0], at[1] + 1.1 * size, at[2]),
    );
    const crown = new Mesh(i % 7 < 3 ? acacia() : leafy(), unlit({ vertexColors: true }));
    crown.scale.setScalar(size);
    crown.position.set(at[0], at[1] + 2.1 * size, at[2]);
    crowns.push({ crown, turn: any(0, 6) });
  }
  return { trunks: new Mesh(melted(trunks), unlit({ vertexColors: true })), crowns };
}

function flowers(map: Texture): Points {
  const [spots, colors]: number[][] = [[], []];
  const kinds = ['#ffd23f', '#ff6b8b', '#ffffff', '#b28dff', '#ff9f43'].map((color) => new Color(color));
  for (let i = 0; i < 320; i++) {
    spots!.push(beyond(any(1.2, 14)), GROUND + any(0.06, 0.22), WINDOW.z + any(-8, 8));
    colors!.push(...oneOf(kinds).toArray());
  }
  const form = new BufferGeometry()
    .setAttribute('position', new Float32BufferAttribute(spots!, 3))
    .setAttribute('color', new Float32BufferAttribute(colors!, 3));
  return new Points(
    form,
    new PointsMaterial({
      map,
      size: 0.13,
      vertexColors: true,
      transparent: true,
      depthWrite: false,
      fog: false,
      toneMapped: false,
    }),
  );
}

const floating = (map: Texture, opacity = 1) =>
  new Sprite(new SpriteMaterial({ map, opacity, fog: false, toneMapped: false, depthWrite: false }));

function clouds(): Sprite[] {
  const map = painted(256, 128, (pen) => {
    for (let i = 0; i < 16; i++) {
      const [x, y, r] = [any(60, 196), any(56, 84), any(22, 44)];
      const puff = pen.createRadialGradient(x, y, 0, x, y, r);
      puff.addColorStop(0, 'rgba(255,252,246,.5)');
      puff.addColorStop(1, 'rgba(255,248,238,0)');
      fill(pen, puff);
    }
  });
  return Array.from({ length: 7 }, (_, i) => {
    const cloud = floating(map, 0.95);
    cloud.scale.set(any(7, 12), any(3, 4.5), 1);
    cloud.position.set(beyond(any(30, 42)), any(7, 13), WINDOW.z - 25 + (i + Math.random()) * 7.1);
    return cloud;
  });
}

interface Bird {
  bird: Sprite;
  speed: number;
  turn: number;
  y: number;
}

function birds(): Bird[] {
  const map = painted(128, 64, (pen) => {
    pen.fillStyle = '#2a2430';
    pen.beginPath();
    pen.moveTo(4, 22);
    pen.quadraticCurveTo(38, 6, 64, 36);
    pen.quadraticCurveTo(90, 6, 124, 22);
    pen.quadraticCurveTo(92, 20, 64, 50);
    pen.quadraticCurveTo(36, 20, 4, 22);
    pen.fill();
  });
  return Array.from({ length: 6 }, () => {
    const bird = floating(map);
    const y = any(3.5, 7);
    bird.scale.set(0.5, 0.25, 1);
    bird.position.set(beyond(any(9, 20)), y, WINDOW.z + any(-16, 16));
    return { bird, y, speed: any(1.2, 2.4) * oneOf([1, -1]), turn: any(0, 6) };
  });
}

/** Comes back in on the other side. */
const wrapped = (z: number, reach: number): number => {
  const off = z - WINDOW.z;
  return Math.abs(off) > reach ? WINDOW.z - Math.sign(off) * reach : z;
};

/** What can be seen of the country at all: the window. */
const OPENING = new Sphere(
  new Vector3(ROOM.left, WINDOW.y, WINDOW.z),
  Math.hypot(WINDOW.width, WINDOW.height) / 2,
);

export function buildLandscape(dot: Texture) {
  const { trunks, crowns } = trees();
  const [sails, flock] = [clouds(), birds()];
  const group = new Group().add(
    sky(),
    meadow(),
    ...hills(),
    trunks,
    ...crowns.map(({ crown }) => crown),
    flowers(dot),
    ...sails,
    ...flock.map(({ bird }) => bird),
  );
  // After the room, so that nothing is drawn where a wall stands.
  group.traverse((thing) => {
    thing.renderOrder += 5;
  });
  const [sight, matrix] = [new Frustum(), new Matrix4()];
  return {
    group,
    /** Whoever looks elsewhere needn't draw it. */
    show({ projectionMatrix, matrixWorldInverse }: Camera) {
      sight.setFromProjectionMatrix(matrix.multiplyMatrices(projectionMatrix, matrixWorldInverse));
      group.visible = sight.intersectsSphere(OPENING);
    },
    tick(seconds: number, now: number) {
      for (const { crown, turn } of crowns) {
        crown.rotation.z = 0.035 * Math.sin(0.9 * now + turn);
        crown.rotation.x = 0.02 * Math.cos(0.7 * now + turn);
      }
      for (const { position } of sails) position.z = wrapped(position.z + 0.35 * seconds, 28);
      for (const { bird, y, speed, turn } of flock) {
        bird.position.z = wrapped(bird.position.z + speed * seconds, 16);
        bird.position.y = y + 0.3 * Math.sin(1.3 * now + turn);
        bird.scale.y = 0.25 * (0.55 + 0.6 * Math.abs(Math.sin(9 * now + turn)));
      }
    },
  };
}
