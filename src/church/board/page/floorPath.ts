import { AdditiveBlending, type BufferGeometry, Group, Mesh, MeshBasicMaterial, PlaneGeometry } from 'three';
import { arrows } from '#/church/board/page/moving';
import { painted } from '#/church/board/page/painting';
import type { Spot } from '#/church/board/page/places';

type Arrow = Mesh<BufferGeometry, MeshBasicMaterial>;

/** Glowing arrows on the floor that lead somewhere. */
export function makeFloorPath() {
  const group = new Group();
  const form = new PlaneGeometry(0.5, 0.5).rotateX(-Math.PI / 2);
  const map = painted(128, 128, (pen) => {
    pen.strokeStyle = '#ffc860';
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    pen.shadowColor = '#ff9d2e';
    pen.shadowBlur = 16;
    pen.lineWidth = 13;
    pen.beginPath();
    pen.moveTo(30, 82);
    pen.lineTo(64, 46);
    pen.lineTo(98, 82);
    pen.stroke();
  });
  let marks: Arrow[] = [];
  const hide = () => {
    for (const mark of marks) mark.material.dispose();
    marks = [];
    group.clear();
  };
  return {
    group,
    hide,
    show(from: Spot, to: Spot) {
      hide();
      marks = arrows(from, to).map(({ x, z }) => {
        const material = new MeshBasicMaterial({
          map,
          transparent: true,
          blending: AdditiveBlending,
          depthWrite: false,
          toneMapped: false,
        });
        const mark: Arrow = new Mesh(form, material);
        mark.position.set(x, 0.012, z);
        mark.rotation.y = Math.atan2(from.x - to.x, from.z - to.z);
        return mark;
      });
      if (marks.length) group.add(...marks);
    },
    tick(now: number, at: Spot) {
      const last = marks.at(-1)?.position;
      if (!last) return;
      if (Math.hypot(last.x - at.x, last.z - at.z) < 0.7) return hide();
      for (const [k, { material }] of marks.entries())
        material.opacity = 0.35 + 0.65 * Math.max(0, Math.sin(4.2 * now - 0.7 * k));
    },
  };
}
