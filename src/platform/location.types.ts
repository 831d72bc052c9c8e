export interface Position {
  latitude: number;
  longitude: number;
  /** Metres. */
  accuracy: number | null;
}

export interface WatchOptions {
  /** The satellites instead of the nearest masts: better, and hungrier. */
  exact?: boolean;
  everyMs?: number;
  everyMetres?: number;
}

export interface TaskOptions extends WatchOptions {
  /** The notice that stands while positions are read in the background. */
  notice: { title: string; body: string; color: string };
}
