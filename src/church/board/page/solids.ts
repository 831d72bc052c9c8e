/** Simple forms, melted into few meshes: a phone draws one large thing faster than ten small ones. */
import {
  BoxGeometry,
  type BufferAttribute,
  type BufferGeometry,
  Color,
  Float32BufferAttribute,
  type Material,
  Matrix4,
  Mesh,
} from 'three';
import { mergeBufferGeometries } from 'three/examples/jsm/utils/BufferGeometryUtils.js';

export const melted = (parts: BufferGeometry[]): BufferGeometry =>
  mergeBufferGeometries(parts.map((part) => (part.index ? part.toNonIndexed() : part)))!;

/** The same colour for all of a form, or one for each of its corners. */
export function tinted<Form extends BufferGeometry>(
  form: Form,
  color: string | ((x: number, y: number, z: number) => Color),
): Form {
  const spots = form.attributes.position as BufferAttribute;
  const plain = new Color();
  const colors: number[] = [];
  for (let i = 0; i < spots.count; i++) {
    const { r, g, b } =
      typeof color === 'string' ? plain.set(color) : color(spots.getX(i), spots.getY(i), spots.getZ(i));
    colors.push(r, g, b);
  }
  form.setAttribute('color', new Float32BufferAttribute(colors, 3));
  return form;
}

/** Middle and size of a plank, and its turn about the line of sight to the board. */
export type Plank = readonly [
  x: number,
  y: number,
  z: number,
  wide: number,
  high: number,
  deep: number,
  turn?: number,
];

/** How much wood one picture of it covers. */
const PICTURE = 1.1;

/** Its grain runs along the longest side, and no two planks show the same piece of wood. */
function plank([x, y, z, wide, high, deep, turn = 0]: Plank): BufferGeometry {
  const size = [wide, high, deep];
  const long = size.indexOf(Math.max(...size));
  const box = new BoxGeometry(wide, high, deep);
  const [spots, normals, uv] = ['position', 'normal', 'uv'].map(
    (name) => box.attributes[name] as BufferAttribute,
  ) as [BufferAttribute, BufferAttribute, BufferAttribute];
  const [left, up] = [Math.random(), Math.random()];
  for (let i = 0; i < spots.count; i++) {
    const at = [spots.getX(i), spots.getY(i), spots.getZ(i)];
    const out = [normals.getX(i), normals.getY(i), normals.getZ(i)].findIndex(
      (value) => Math.abs(value) > 0.5,
    );
    const flat = [0, 1, 2].filter((axis) => axis !== out);
    const along = flat.includes(long) ? long : flat[1]!;
    const across = flat.find((axis) => axis !== along)!;
    uv.setXY(i, left + at[across]! / PICTURE, up + at[along]! / PICTURE / 2);
  }
  return box.applyMatrix4(new Matrix4().makeRotationZ(turn).setPosition(x, y, z));
}

export function planks(material: Material, all: Plank[]): Mesh {
  const mesh = new Mesh(melted(all.map(plank)), material);
  mesh.receiveShadow = true;
  return mesh;
}
