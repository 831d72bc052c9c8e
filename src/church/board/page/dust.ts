import {
  AdditiveBlending,
  BufferGeometry,
  Float32BufferAttribute,
  Points,
  PointsMaterial,
  type Texture,
} from 'three';
import { any } from '#/church/board/page/painting';

const MOTES = 140;

/** Motes that drift in the lamplight. */
export function makeDust(map: Texture) {
  const spots = new Float32BufferAttribute(
    Array.from({ length: MOTES }, () => [any(-4.6, 4.6), any(0.3, 3.3), any(-3.6, 4.6)]).flat(),
    3,
  );
  const points = new Points(
    new BufferGeometry().setAttribute('position', spots),
    new PointsMaterial({
      map,
      color: '#ffdca0',
      size: 0.035,
      transparent: true,
      opacity: 0.55,
      blending: AdditiveBlending,
      depthWrite: false,
    }),
  );
  let odd = false;
  return {
    points,
    tick(now: number) {
      odd = !odd;
      if (odd) return;
      for (let i = 0; i < MOTES; i++) {
        spots.setY(i, spots.getY(i) + 0.0009 * Math.sin(0.4 * now + i));
        spots.setX(i, spots.getX(i) + 0.0007 * Math.cos(0.3 * now + 1.7 * i));
      }
      spots.needsUpdate = true;
    },
  };
}
