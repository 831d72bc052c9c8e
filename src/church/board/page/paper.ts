import {
  type BufferAttribute,
  CanvasTexture,
  DoubleSide,
  Mesh,
  MeshStandardMaterial,
  PlaneGeometry,
} from 'three';
import { layOut, lookOf, signed } from '#/church/board/page/notes';
import { canvas, dressed, fill, type Pen, specks } from '#/church/board/page/painting';
import { PAPER } from '#/church/board/page/places';
import type { BoardNote } from '#/church/board/page/protocol';

const SIDE = 512;
const LEFT = 36;
const WIDE = 440;
const hand = (size: number) => `700 ${size}px Caveat, cursive`;
const heavy = (size: number) => `800 ${size}px Inter, sans-serif`;

const blanks = new Map<string, HTMLCanvasElement>();
/** Ruled paper of one colour, painted once. */
function blank(color: string): HTMLCanvasElement {
  const ready = blanks.get(color);
  if (ready) return ready;
  const made = canvas(SIDE, SIDE, (pen) => {
    fill(pen, color);
    specks(pen, 3500, () => [`rgba(60,30,10,${Math.random() * 0.03})`, 2]);
    const sheen = pen.createLinearGradient(0, 0, SIDE, SIDE);
    sheen.addColorStop(0, 'rgba(255,255,255,.25)');
    sheen.addColorStop(1, 'rgba(0,0,0,.1)');
    fill(pen, sheen);
    pen.fillStyle = 'rgba(90,50,140,.12)';
    for (let y = 118; y <= 418; y += 50) pen.fillRect(LEFT, y, WIDE, 2);
  });
  blanks.set(color, made);
  return made;
}

function stamped(pen: Pen): void {
  pen.save();
  pen.translate(400, 90);
  pen.rotate(-0.25);
  pen.strokeStyle = 'rgba(180,40,20,.7)';
  pen.lineWidth = 5;
  pen.strokeRect(-70, -26, 140, 52);
  pen.fillStyle = 'rgba(180,40,20,.75)';
  pen.font = heavy(26);
  pen.textAlign = 'center';
  pen.fillText('ANSWERED', 0, 9, 126);
  pen.restore();
}

function write(pen: Pen, note: BoardNote, live: boolean): void {
  const { paper, ink, kicker } = lookOf(note.kind);
  pen.globalAlpha = 1;
  pen.textAlign = 'left';
  pen.drawImage(blank(paper), 0, 0);
  pen.fillStyle = ink;
  pen.globalAlpha = 0.55;
  pen.font = heavy(22);
  pen.fillText(kicker.replace(' 🙌', ''), LEFT, 64);
  pen.globalAlpha = live && !note.text ? 0.35 : 1;
  const { size, lines } = layOut(live && !note.text ? 'Start writing…' : note.text, (line, tried) => {
    pen.font = hand(tried);
    return pen.measureText(line).width <= WIDE;
  });
  pen.font = hand(size);
  // A word without an end is squeezed rather than cut.
  for (const [i, line] of lines.entries()) pen.fillText(line, LEFT, 110 + i * size * 0.98, WIDE);
  pen.globalAlpha = 0.8;
  pen.font = hand(30);
  pen.fillText(`— ${signed(note, 'a friend in Christ')}`, LEFT, 470, note.prayed ? 330 : WIDE);
  if (note.prayed) {
    pen.font = heavy(24);
    pen.textAlign = 'right';
    pen.fillText(`🙏 ${note.prayed}`, 480, 470);
  }
  pen.globalAlpha = 1;
  if (note.answered) stamped(pen);
}

/** A sheet whose upper right corner curls towards the reader. */
const sheet = (): PlaneGeometry => {
  const made = new PlaneGeometry(PAPER.size, PAPER.size, 10, 10);
  const spots = made.attributes.position as BufferAttribute;
  for (let i = 0; i < spots.count; i++) {
    const [x, y] = [spots.getX(i), spots.getY(i)];
    spots.setZ(i, 0.225 * Math.max(0, x + y - 0.32) ** 2 + 0.004 * Math.sin(4 * x));
  }
  made.computeVertexNormals();
  return made;
};
let form: PlaneGeometry | undefined;

export interface Paper {
  mesh: Mesh;
  /** `live` is what is being written just now. */
  paint(note: BoardNote, live?: boolean): void;
  remove(): void;
}

export function makePaper(note: BoardNote, live = false): Paper {
  const page = canvas(SIDE, SIDE, (pen) => write(pen, note, live));
  const map = dressed(new CanvasTexture(page));
  form ??= sheet();
  // Warm lamps turn blue paper grey, so a part of its colour shines by itself.
  const material = new MeshStandardMaterial({
    map,
    emissive: '#ffffff',
    emissiveMap: map,
    emissiveIntensity: 0.34,
    roughness: 0.9,
    side: DoubleSide,
  });
  material.color.setScalar(0.42);
  const mesh = new Mesh(form, material);
  mesh.castShadow = true;
  mesh.receiveShadow = true;
  return {
    mesh,
    paint(now, alive = false) {
      write(page.getContext('2d')!, now, alive);
      map.needsUpdate = true;
    },
    remove() {
      mesh.removeFromParent();
      map.dispose();
      material.dispose();
    },
  };
}
