import { BoxGeometry, CylinderGeometry, Group, Mesh, MeshStandardMaterial, SphereGeometry } from 'three';
import type { Point } from '#/church/board/page/places';
import { melted, tinted } from '#/church/board/page/solids';

const STRIKE = 0.35;
const RISE = 0.4;
const GONE = 0.9;

/** A rubber stamp that comes down on a note once. */
export function makeStamp() {
  const form = melted([
    tinted(new BoxGeometry(0.2, 0.12, 0.02), '#7a1712').translate(0, 0, 0.01),
    tinted(new BoxGeometry(0.19, 0.11, 0.05), '#6b3a1c').translate(0, 0, 0.045),
    tinted(new CylinderGeometry(0.018, 0.024, 0.09, 14), '#4a2614')
      .rotateX(Math.PI / 2)
      .translate(0, 0, 0.11),
    tinted(new SphereGeometry(0.04, 18, 14), '#4a2614').translate(0, 0, 0.17),
  ]);
  const stamp = new Mesh(form, new MeshStandardMaterial({ vertexColors: true, roughness: 0.4 }));
  stamp.visible = false;
  stamp.rotation.z = -0.25;
  let clock = 0;
  let strike: (() => void) | null = null;
  let paper = 0;
  return {
    group: new Group().add(stamp),
    press({ x, y, z }: Point, struck: () => void) {
      [clock, strike, paper] = [0, struck, z];
      stamp.position.set(x, y, z + 0.6);
      stamp.visible = true;
    },
    /** Counts pictures, not time: on a slow phone the stroke is seen all the same. */
    tick() {
      if (!stamp.visible) return;
      clock += 1 / 60;
      if (clock < STRIKE) stamp.position.z = paper + 0.6 - 0.58 * (clock / STRIKE);
      else if (strike) {
        strike();
        strike = null;
      }
      if (clock >= RISE) stamp.position.z = paper + 0.02 + 0.7 * ((clock - RISE) / (GONE - RISE));
      if (clock >= GONE) stamp.visible = false;
    },
  };
}
