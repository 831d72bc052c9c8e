import { Sprite, SpriteMaterial } from 'three';
import { label } from '#/church/board/page/painting';

/** A floating sign, drawn over everything that stands before it. */
export function sign(text: string, wide: number, high: number): Sprite {
  const map = label(text, 640, Math.round((640 * high) / wide));
  const made = new Sprite(new SpriteMaterial({ map, depthTest: false, fog: false, toneMapped: false }));
  made.scale.set(wide, high, 1);
  made.renderOrder = 10;
  return made;
}
