import {
  AdditiveBlending,
  DoubleSide,
  Group,
  Mesh,
  MeshBasicMaterial,
  MeshStandardMaterial,
  PlaneGeometry,
  SphereGeometry,
} from 'three';
import { painted, wood } from '#/church/board/page/painting';
import { ROOM, WINDOW } from '#/church/board/page/places';
import { sign } from '#/church/board/page/signs';
import { type Plank, planks } from '#/church/board/page/solids';

const { z, y, width, height } = WINDOW;
const WALL = 0.36;
const X = ROOM.left;
const SASH = width / 2;

/** One wing, which turns on its left edge, seen from outside. */
function sash(material: MeshStandardMaterial, side: 1 | -1): Group {
  const wing = new Group();
  const [edge, deep] = [0.07, 0.045];
  const middle = (side * SASH) / 2;
  const bars: Plank[] = [
    [0, height / 2 - edge / 2, middle, deep, edge, SASH],
    [0, -height / 2 + edge / 2, middle, deep, edge, SASH],
    [0, 0.12, middle, deep * 0.8, 0.04, SASH],
    [0, 0, (side * edge) / 2, deep, height, edge],
    [0, 0, side * (SASH - edge / 2), deep, height, edge],
  ];
  const pane = new Mesh(
    new PlaneGeometry(SASH - edge, height - edge),
    new MeshStandardMaterial({
      color: '#cfe6ff',
      transparent: true,
      opacity: 0.16,
      side: DoubleSide,
      depthWrite: false,
      roughness: 0.2,
    }),
  );
  pane.rotation.y = Math.PI / 2;
  pane.position.z = middle;
  const knob = new Mesh(
    new SphereGeometry(0.028, 14, 10),
    new MeshStandardMaterial({ color: '#e0b050', metalness: 0.6, roughness: 0.3 }),
  );
  knob.position.set(0.045, -0.08, side * (SASH - edge / 2));
  wing.add(planks(material, bars), pane, knob);
  wing.position.set(X + 0.03, y, z - (side * width) / 2);
  return wing;
}

const RAY = 4.2;
/** Light that falls in steps through the window, thickest near it. */
function sunRays(): Mesh<PlaneGeometry, MeshBasicMaterial>[] {
  const map = painted(256, 64, (pen) => {
    const image = pen.createImageData(256, 64);
    for (let i = 0; i < 256 * 64; i++) {
      const [along, across] = [(i % 256) / 255, Math.floor(i / 256) / 63];
      const light = (1 - along) ** 1.4 * Math.min(1, along * 12) * Math.sin(across * Math.PI) ** 2;
      image.data.set([255 * light, 232 * light, 180 * light, 255], i * 4);
    }
    pen.putImageData(image, 0, 0);
  });
  return [0, 1, 2, 3].map((i) => {
    const material = new MeshBasicMaterial({
      map,
      transparent: true,
      opacity: 0,
      blending: AdditiveBlending,
      depthWrite: false,
      side: DoubleSide,
      fog: false,
    });
    const ray = new Mesh(new PlaneGeometry(RAY, 0.7), material);
    const slant = 0.5;
    ray.rotation.set(0.5 + i * 0.35, 0, -slant, 'ZXY');
    ray.position.set(
      X + (Math.cos(slant) * RAY) / 2,
      y + 0.62 - i * 0.3 - (Math.sin(slant) * RAY) / 2,
      z - 0.54 + i * 0.36,
    );
    ray.visible = false;
    return ray;
  });
}

export interface Window {
  group: Group;
  /** The two wings, which a finger can push. */
  sashes: Group[];
  /** Answers whether it opens now. */
  toggle(): boolean;
  /** Answers how far it stands open, from 0 to 1. */
  tick(seconds: number, now: number): number;
}

export function buildWindow(): Window {
  const material = new MeshStandardMaterial({ map: wood('#6b3a1c', 70), roughness: 0.6 });
  const [low, high] = [y - height / 2, y + height / 2];
  const edge = 0.1;
  const frame = planks(material, [
    [X + 0.02, high + edge / 2, z, 0.06, edge, width + 2 * edge],
    [X + 0.02, low - edge / 2, z, 0.06, edge, width + 2 * edge],
    [X + 0.02, y, z - (width + edge) / 2, 0.06, height, edge],
    [X + 0.02, y, z + (width + edge) / 2, 0.06, height, edge],
    [X + 0.16, low - edge - 0.02, z, 0.32, 0.05, width + 0.36],
  ]);
  const reveals = planks(new MeshStandardMaterial({ color: '#8a5a44', roughness: 0.95 }), [
    [X - WALL / 2, high + 0.02, z, WALL, 0.04, width + 0.08],
    [X - WALL / 2, low - 0.02, z, WALL, 0.04, width + 0.08],
    [X - WALL / 2, y, z - width / 2 - 0.02, WALL, height, 0.04],
    [X - WALL / 2, y, z + width / 2 + 0.02, WALL, height, 0.04],
  ]);
  const sashes = [sash(material, 1), sash(material, -1)];
  const rays = sunRays();
  const hint = sign('🌿 Tap to open', 0.62, 0.18);
  const group = new Group().add(frame, reveals, ...sashes, ...rays, hint);

  let [open, wanted] = [0, 0];
  return {
    group,
    sashes,
    toggle() {
      wanted = 1 - wanted;
      hint.visible = false;
      return wanted === 1;
    },
    tick(seconds, now) {
      open += (wanted - open) * Math.min(1, 3.2 * seconds);
      sashes[0]!.rotation.y = 1.75 * open;
      sashes[1]!.rotation.y = -1.75 * open;
      hint.position.set(X + 0.35, y + 1.12 + 0.03 * Math.sin(2.4 * now), z);
      for (const [i, ray] of rays.entries()) {
        ray.material.opacity = open * (0.32 + 0.08 * Math.sin(1.4 * now + i));
        ray.visible = open > 0.01;
      }
      return open;
    },
  };
}
