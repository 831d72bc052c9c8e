/** Canvases that become the surfaces of things. All colours of the room are sRGB. */
import { CanvasTexture, RepeatWrapping, sRGBEncoding, type Texture } from 'three';

export const any = (from: number, to: number): number => from + Math.random() * (to - from);
export const oneOf = <Item>(items: readonly Item[]): Item => items[Math.floor(Math.random() * items.length)]!;

export type Pen = CanvasRenderingContext2D;

export function canvas(width: number, height: number, paint: (pen: Pen) => void): HTMLCanvasElement {
  const it = document.createElement('canvas');
  it.width = width;
  it.height = height;
  paint(it.getContext('2d')!);
  return it;
}

export function dressed<Any extends Texture>(texture: Any, repeat?: [across: number, up: number]): Any {
  texture.encoding = sRGBEncoding;
  texture.anisotropy = 8;
  if (repeat) {
    texture.wrapS = RepeatWrapping;
    texture.wrapT = RepeatWrapping;
    texture.repeat.set(...repeat);
  }
  return texture;
}

export const painted = (
  width: number,
  height: number,
  paint: (pen: Pen) => void,
  repeat?: [across: number, up: number],
): CanvasTexture => dressed(new CanvasTexture(canvas(width, height, paint)), repeat);

export function fill(pen: Pen, color: string | CanvasGradient): void {
  pen.fillStyle = color;
  pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height);
}

export function specks(pen: Pen, count: number, speck: () => [color: string, size: number]): void {
  for (let i = 0; i < count; i++) {
    const [color, size] = speck();
    pen.fillStyle = color;
    pen.fillRect(Math.random() * pen.canvas.width, Math.random() * pen.canvas.height, size, size);
  }
}

/** Wavy lines from edge to edge, which meet themselves where the picture repeats. */
export function grain(
  pen: Pen,
  lines: number,
  { from = 0, to = pen.canvas.width, least = 0.05, most = 0.22 } = {},
): void {
  const { height } = pen.canvas;
  for (let i = 0; i < lines; i++) {
    const at = any(from, to);
    const [wide, turn] = [any(1, 7), any(0, 6)];
    pen.strokeStyle = `rgba(20,8,2,${any(least, most)})`;
    pen.lineWidth = any(0.6, 2.4);
    pen.beginPath();
    for (let y = 0; y <= height; y += 16) {
      const x = at + Math.sin((y / height) * Math.PI * 2 + turn) * wide;
      if (y) pen.lineTo(x, y);
      else pen.moveTo(x, y);
    }
    pen.stroke();
  }
}

export const wood = (color: string, lines: number): CanvasTexture =>
  painted(
    512,
    512,
    (pen) => {
      fill(pen, color);
      grain(pen, lines);
    },
    [1, 1],
  );

export const cork = (): CanvasTexture =>
  painted(1024, 512, (pen) => {
    fill(pen, '#b07a46');
    const browns = ['120,74,36', '150,98,52', '196,146,92', '92,54,24', '214,168,112'];
    specks(pen, 26_000, () => [`rgba(${oneOf(browns)},${any(0.25, 0.7)})`, any(0.6, 2.6)]);
    const dark = pen.createRadialGradient(512, 256, 160, 512, 256, 620);
    dark.addColorStop(0, 'rgba(40,16,4,0)');
    dark.addColorStop(1, 'rgba(40,16,4,.5)');
    fill(pen, dark);
  });

export const floorBoards = (): CanvasTexture =>
  painted(
    1024,
    1024,
    (pen) => {
      for (let left = 0; left < 1024; left += 128) {
        const tone = Math.round(any(-14, 14));
        pen.fillStyle = `rgb(${92 + tone},${54 + tone},${34 + tone})`;
        pen.fillRect(left, 0, 128, 1024);
        pen.save();
        pen.beginPath();
        pen.rect(left, 0, 128, 1024);
        pen.clip();
        grain(pen, 40, { from: left, to: left + 128 });
        pen.restore();
        pen.fillStyle = 'rgba(14,5,2,.75)';
        pen.fillRect(left, 0, 3, 1024);
        pen.fillRect(left, any(0, 1020), 128, 3);
      }
    },
    [3, 3],
  );

export const plaster = (): CanvasTexture =>
  painted(
    512,
    512,
    (pen) => {
      fill(pen, '#3a1d33');
      specks(pen, 9000, () => [`rgba(255,214,190,${any(0.01, 0.06)})`, any(0.6, 2.2)]);
    },
    [4, 2],
  );

/** A soft round light: dust, sparkles, flowers, glows. */
export const softDot = (): CanvasTexture =>
  painted(64, 64, (pen) => {
    const light = pen.createRadialGradient(32, 32, 0, 32, 32, 32);
    light.addColorStop(0, 'rgba(255,255,255,1)');
    light.addColorStop(0.35, 'rgba(255,255,255,.55)');
    light.addColorStop(1, 'rgba(255,255,255,0)');
    fill(pen, light);
  });

/** Words on a dark pill with a golden edge. */
export const label = (text: string, width: number, height: number): CanvasTexture =>
  painted(width, height, (pen) => {
    pen.lineCap = 'round';
    for (const [color, edge] of [
      ['#F9B233', 6],
      ['#180a1c', 6 + height / 22],
    ] as const) {
      pen.strokeStyle = color;
      pen.lineWidth = height - 2 * edge;
      pen.beginPath();
      pen.moveTo(height / 2, height / 2);
      pen.lineTo(width - height / 2, height / 2);
      pen.stroke();
    }
    pen.fillStyle = '#FFE9C4';
    pen.font = `600 ${height * 0.4}px Inter, sans-serif`;
    pen.textAlign = 'center';
    pen.textBaseline = 'middle';
    pen.fillText(text, width / 2, height / 2 + 2, width - 48);
  });
