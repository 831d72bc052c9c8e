import type { makeFloorPath } from './floorPath';
import type { Places } from './pinned';
import type { BoardInit } from './protocol';
import type { Sounds } from './sounds';
import type { Sparkles } from './sparkles';
import type { setStage } from './stage';
import type { layTable } from './table';
import type { makeTweens } from './tweens';
import type { Viewer } from './viewer';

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
