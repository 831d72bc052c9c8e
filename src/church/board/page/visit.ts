import type { makeFloorPath } from '#/church/board/page/floorPath';
import type { Places } from '#/church/board/page/pinned';
import type { BoardInit } from '#/church/board/page/protocol';
import type { Sounds } from '#/church/board/page/sounds';
import type { Sparkles } from '#/church/board/page/sparkles';
import type { setStage } from '#/church/board/page/stage';
import type { layTable } from '#/church/board/page/table';
import type { makeTweens } from '#/church/board/page/tweens';
import type { Viewer } from '#/church/board/page/viewer';

/** What the member is doing: only "free" and "holding" let them look round and walk. */
export type Mode = 'free' | 'holding' | 'writing' | 'reading';

/** Everything that one visit to the room shares. */
export interface Visit extends BoardInit {
  mode: Mode;
  stage: ReturnType<typeof setStage>;
  viewer: Viewer;
  board: Places;
  table: ReturnType<typeof layTable>;
  path: ReturnType<typeof makeFloorPath>;
  tweens: ReturnType<typeof makeTweens>;
  sounds: Sounds;
  sparkles: Sparkles;
}

export const isFree = ({ mode }: Visit): boolean => mode === 'free' || mode === 'holding';
