import { freePlaces } from '#/church/board/page/notes';
import { byId, say } from '#/church/board/page/overlay';
import { BOARD, EYE, PAPER, TABLE } from '#/church/board/page/places';
import { isFree, type Visit } from '#/church/board/page/visit';

const BEFORE_BOARD = 3.1;

/** The two chips that bring the member to the table and to the board. */
export function answerChips(visit: Visit): void {
  const { notes, viewer, board } = visit;
  const { camera } = visit.stage;
  /** Half of what the screen shows from side to side, one metre ahead. */
  const half = () => Math.tan((camera.fov * Math.PI) / 360) * camera.aspect;

  byId('table').onclick = () => {
    if (!isFree(visit)) return;
    // A narrow screen shows all stacks only from farther away.
    const back = Math.max(2.05, 0.85 / half() - 0.1);
    const eyes = { x: TABLE.x + 0.15, y: 1.75, z: TABLE.z + back };
    viewer.flyTo(eyes, { x: TABLE.x, y: TABLE.top, z: TABLE.z - 0.1 }, 1.2, () =>
      say('Tap a stack of paper to take one'),
    );
  };
  byId('board').onclick = () => {
    if (!isFree(visit)) return;
    const holding = visit.mode === 'holding';
    // It shows two or three columns of the board: those with a place for the paper.
    const seen = BEFORE_BOARD * half() - PAPER.size / 2;
    const places = holding ? freePlaces(notes).map((slot) => board.spots[slot]!.x) : [];
    const nearest = places.sort((one, other) => Math.abs(one) - Math.abs(other))[0] ?? 0;
    const x = Math.abs(nearest) > seen ? nearest : 0;
    viewer.flyTo({ x, y: EYE, z: BOARD.z + BEFORE_BOARD }, { x, y: BOARD.y - 0.1, z: BOARD.z }, 1.2, () =>
      say(holding ? 'Tap a glowing space to put your paper there' : 'Tap any paper to read it and pray'),
    );
  };
}
