import { Group, Mesh, MeshStandardMaterial, PlaneGeometry, Texture } from 'three';
import { dressed, painted } from '#/church/board/page/painting';
import { MURALS, ROOM } from '#/church/board/page/places';
import type { Murals } from '#/church/board/page/protocol';

const OFF = 0.012;
const WALLS = {
  right: (at: number) => ({ x: ROOM.right - OFF, z: at, turn: -Math.PI / 2 }),
  window: (at: number) => ({ x: ROOM.left + OFF, z: at, turn: Math.PI / 2 }),
  rear: (at: number) => ({ x: at, z: ROOM.back - OFF, turn: Math.PI }),
};

async function picture(address: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return image;
}

function textureOf(image: HTMLImageElement): Texture {
  const texture = dressed(new Texture(image));
  texture.needsUpdate = true;
  return texture;
}

/** Half the width and height are enough for a soft edge. */
const maskOf = (image: HTMLImageElement): Texture =>
  painted(image.width / 2, image.height / 2, (pen) =>
    pen.drawImage(image, 0, 0, pen.canvas.width, pen.canvas.height),
  );

/** Paints the murals that were handed over; `shown` runs as each one dries. */
export function hang(murals: Murals, shown: () => void): Group {
  const group = new Group();
  for (const { name, shape, wall, at, wide, y } of MURALS) {
    const mural = murals[name];
    if (!mural) continue;
    Promise.all([picture(mural.img), picture(mural.alpha)]).then(
      ([painting, mask]) => {
        const map = textureOf(painting);
        const material = new MeshStandardMaterial({
          map,
          alphaMap: maskOf(mask),
          emissive: '#ffffff',
          emissiveMap: map,
          emissiveIntensity: 0.6,
          roughness: 0.96,
          transparent: true,
          depthWrite: false,
          polygonOffset: true,
          polygonOffsetFactor: -2,
          polygonOffsetUnits: -2,
        });
        const mesh = new Mesh(new PlaneGeometry(wide, wide / shape), material);
        const { x, z, turn } = WALLS[wall](at);
        mesh.position.set(x, y, z);
        mesh.rotation.y = turn;
        mesh.receiveShadow = true;
        group.add(mesh);
        shown();
      },
      () => {
        // Bare plaster stays where a picture can't be read.
      },
    );
  }
  return group;
}
