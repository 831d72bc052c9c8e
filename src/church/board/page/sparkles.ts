import {
  type BufferAttribute,
  BufferGeometry,
  Float32BufferAttribute,
  Group,
  Points,
  PointsMaterial,
  type Texture,
} from 'three';
import { any } from '#/church/board/page/painting';
import type { Point } from '#/church/board/page/places';

interface Burst {
  points: Points<BufferGeometry, PointsMaterial>;
  speeds: number[];
  life: number;
}

export function makeSparkles(map: Texture) {
  const group = new Group();
  let bursts: Burst[] = [];
  return {
    group,
    burst({ x, y, z }: Point, color: string, count = 40, up = 0.9) {
      const [spots, speeds]: [number[], number[]] = [[], []];
      for (let i = 0; i < count; i++) {
        const strength = any(0.4, 1.3);
        spots.push(x, y, z);
        speeds.push(any(-1, 1) * strength, any(-0.2, 1) * up * strength, any(0.2, 1) * strength);
      }
      const form = new BufferGeometry().setAttribute('position', new Float32BufferAttribute(spots, 3));
      const material = new PointsMaterial({
        map,
        color,
        size: 0.05,
        transparent: true,
        depthWrite: false,
        toneMapped: false,
      });
      const points = new Points(form, material);
      points.frustumCulled = false;
      bursts.push({ points, speeds, life: 1 });
      group.add(points);
    },
    tick(seconds: number) {
      for (const burst of bursts) {
        const { points, speeds } = burst;
        burst.life -= 0.9 * seconds;
        points.material.opacity = Math.max(0, burst.life);
        const spots = points.geometry.attributes.position as BufferAttribute;
        for (let i = 0; i < speeds.length; i += 3) {
          speeds[i + 1]! -= 0.9 * seconds;
          spots.setXYZ(
            i / 3,
            spots.getX(i / 3) + speeds[i]! * seconds,
            spots.getY(i / 3) + speeds[i + 1]! * seconds,
            spots.getZ(i / 3) + speeds[i + 2]! * seconds,
          );
        }
        spots.needsUpdate = true;
        if (burst.life > 0) continue;
        group.remove(points);
        points.geometry.dispose();
        points.material.dispose();
      }
      bursts = bursts.filter(({ life }) => life > 0);
    },
  };
}
export type Sparkles = ReturnType<typeof makeSparkles>;
