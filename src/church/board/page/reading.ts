import { clamp } from '#/church/board/page/moving';
import { clearOf, count, say, tell } from '#/church/board/page/overlay';
import { BOARD, PAPER } from '#/church/board/page/places';
import type { BoardNote } from '#/church/board/page/protocol';
import { readSheet } from '#/church/board/page/readSheet';
import { makeStamp } from '#/church/board/page/stamp';
import type { Visit } from '#/church/board/page/visit';

/** A note in front of the board, with what can be done for it: pray, and stamp it answered. */
export function makeReading(visit: Visit) {
  const { notes, leader, stage, viewer, board, sounds, sparkles } = visit;
  const stamp = makeStamp();
  stage.scene.add(stamp.group);

  const sheet = readSheet(leader, {
    closed(note) {
      board.lift(note, false);
      visit.mode = 'free';
      say('Tap any paper to read it, or take a new one from the table');
    },
    prayed(note) {
      note.i_prayed = true;
      tell({ type: 'pray', id: note.id });
      note.prayed += 1;
      count(notes);
      board.repaint(note);
      sounds.chime();
      const { x, y, z } = board.spots[note.slot]!;
      sparkles.burst({ x, y, z: z + 0.25 }, '#ffe3a3', 60, 1.4);
    },
    stamped(note) {
      const { x, y } = board.spots[note.slot]!;
      const at = { x: x + 0.12, y: y + 0.14, z: PAPER.z + 0.22 };
      stamp.press(at, () => {
        note.answered = true;
        note.stampedAt = Date.now();
        tell({ type: 'stamp', id: note.id });
        board.repaint(note);
        sounds.thock();
        sounds.chime();
        sparkles.burst({ ...at, z: at.z + 0.1 }, '#ff8a65', 50, 1.2);
        sheet.rejoice(note);
        say('Marked as answered — the church will rejoice with you');
      });
    },
  });

  return {
    open(note: BoardNote) {
      visit.mode = 'reading';
      board.lift(note, true);
      const { x, y } = board.spots[note.slot]!;
      const from = { x, y: clamp(y + 0.05, 1.35, 1.95), z: BOARD.z + 1.75 };
      viewer.flyTo(from, clearOf({ x, y }, 0.32), 0.9);
      sheet.open(note);
    },
    tick: stamp.tick,
  };
}
