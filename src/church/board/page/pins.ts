import { type BufferGeometry, CylinderGeometry, Mesh, MeshStandardMaterial, SphereGeometry } from 'three';
import { melted, tinted } from '#/church/board/page/solids';

export const PIN_COLORS = ['#d23a3a', '#e9b23c', '#3a7bd2', '#2e9e6b', '#b04ad2'];

const material = new MeshStandardMaterial({ vertexColors: true, roughness: 0.25, metalness: 0.1 });
const forms = new Map<string, BufferGeometry>();

/** A pin that points away from the reader, its needle's tip at 0. */
function formOf(color: string): BufferGeometry {
  const ready = forms.get(color);
  if (ready) return ready;
  const made = melted([
    tinted(new SphereGeometry(0.032, 16, 12), color).translate(0, 0, 0.062),
    tinted(new CylinderGeometry(0.012, 0.016, 0.03, 10), color)
      .rotateX(Math.PI / 2)
      .translate(0, 0, 0.028),
    tinted(new CylinderGeometry(0.003, 0.003, 0.03, 6), '#c8ccd2').rotateX(Math.PI / 2),
  ]);
  forms.set(color, made);
  return made;
}

export function makePin(number: number): Mesh {
  const pin = new Mesh(formOf(PIN_COLORS[number % PIN_COLORS.length]!), material);
  pin.castShadow = true;
  return pin;
}
