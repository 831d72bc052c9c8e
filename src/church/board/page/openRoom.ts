import { answerChips } from '#/church/board/page/chips';
import { makeDust } from '#/church/board/page/dust';
import { followFingers } from '#/church/board/page/fingers';
import { makeFloorPath } from '#/church/board/page/floorPath';
import { buildLandscape } from '#/church/board/page/landscape';
import { light } from '#/church/board/page/lights';
import { hang } from '#/church/board/page/murals';
import { byId, count, mark, say } from '#/church/board/page/overlay';
import { softDot } from '#/church/board/page/painting';
import { makeBoard } from '#/church/board/page/pinned';
import { makePinning } from '#/church/board/page/pinning';
import { EYE, TABLE } from '#/church/board/page/places';
import type { BoardCalls, BoardInit, Murals } from '#/church/board/page/protocol';
import { makeReading } from '#/church/board/page/reading';
import { buildRoom } from '#/church/board/page/room';
import { makeTaps } from '#/church/board/page/roomTaps';
import { makeSounds } from '#/church/board/page/sounds';
import { makeSparkles } from '#/church/board/page/sparkles';
import { setStage } from '#/church/board/page/stage';
import { layTable } from '#/church/board/page/table';
import { makeTweens } from '#/church/board/page/tweens';
import { makeViewer } from '#/church/board/page/viewer';
import { isFree, type Visit } from '#/church/board/page/visit';
import { buildWindow } from '#/church/board/page/window';

type Calls = { [Name in keyof BoardCalls]: (...values: BoardCalls[Name]) => void };

/** Builds the room, lets the member in, and answers with what the app may call. */
export function openRoom(init: BoardInit, murals: Murals): Calls {
  const stage = setStage(byId<HTMLCanvasElement>('view'));
  const { scene, camera } = stage;
  const dot = softDot();
  const { room, floor } = buildRoom();
  const shine = light(scene);
  const land = buildLandscape(dot);
  const window = buildWindow();
  const dust = makeDust(dot);
  const visit: Visit = {
    ...init,
    mode: 'free',
    stage,
    viewer: makeViewer(),
    board: makeBoard(stage.refreshShadows),
    table: layTable(),
    path: makeFloorPath(),
    tweens: makeTweens(),
    sounds: makeSounds(),
    sparkles: makeSparkles(dot),
  };
  const { notes, viewer, board, table, path, tweens, sounds, sparkles } = visit;
  scene.add(
    room,
    land.group,
    window.group,
    hang(murals, stage.refreshShadows),
    table.group,
    board.group,
    path.group,
    dust.points,
    sparkles.group,
  );
  for (const note of notes) board.pin(note);
  const pinning = makePinning(visit);
  const reading = makeReading(visit);
  count(notes);
  mark(0);

  const free = () => isFree(visit);
  followFingers({
    view: byId('view'),
    pad: byId('pad'),
    knob: byId('knob'),
    viewer,
    free,
    touched: sounds.wake,
    tapped: makeTaps(visit, { window, floor, pinning, reading }),
  });
  answerChips(visit);

  let last = performance.now();
  const frame = (time: number) => {
    requestAnimationFrame(frame);
    const taken = Math.max(0, time - last) / 1000;
    last = time;
    const seconds = Math.min(0.05, taken);
    const now = time / 1000;
    viewer.tick(seconds, now, free());
    const { x, y, z, yaw, pitch } = viewer.pose;
    camera.position.set(x, y, z);
    camera.rotation.set(pitch, yaw, 0);
    camera.updateMatrixWorld();
    land.show(camera);
    tweens.tick(seconds);
    pinning.tick(seconds, now);
    board.tick(seconds, now);
    sparkles.tick(seconds);
    reading.tick();
    path.tick(now, viewer.pose);
    table.tick(now, viewer.pose);
    const open = window.tick(seconds, now);
    shine(now, open);
    sounds.blow(open * (0.05 + 0.02 * Math.sin(0.5 * now)));
    if (open > 0.02) {
      land.tick(seconds, now);
      if (Math.random() < 0.9 * open * seconds) sounds.birdSong();
    }
    dust.tick(now);
    if (!document.hidden) stage.draw(taken);
  };
  requestAnimationFrame(frame);

  setTimeout(() => {
    byId('cover').classList.add('open');
    viewer.flyTo({ x: 1.2, y: EYE, z: 2.6 }, { x: TABLE.x, y: TABLE.top, z: TABLE.z + 0.3 }, 2.6, () => {
      say('Follow the glowing arrows to the table and take a paper');
      mark(1);
      path.show(viewer.pose, { x: TABLE.x + 0.15, z: TABLE.z + 1.3 });
    });
  }, 500);

  return {
    boardNotice: say,
    boardHush: sounds.hush,
    boardSetId(tempId, id) {
      const note = notes.find((each) => each.id === tempId);
      if (note) note.id = id;
    },
  };
}
