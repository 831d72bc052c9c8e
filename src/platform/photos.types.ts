export interface PickOptions {
  kind: 'photo' | 'video' | 'both';
  /** Several items, in the order of choosing. */
  many?: boolean;
  max?: number;
  /** Offers a cut of these proportions, width to height. */
  aspect?: [number, number];
  /** Longest video that the camera takes. */
  maxSeconds?: number;
  /**
   * Takes a new one instead of choosing from the library, for what is named here: a phone with little memory ends the app
   * behind the camera, and whoever asks for the same again gets what was taken.
   */
  camera?: string | false;
  /** With the camera that looks at the member. */
  front?: boolean;
}

export interface Picked {
  uri: string;
  kind: 'photo' | 'video';
  width?: number;
  height?: number;
  seconds?: number;
  name?: string;
  mime?: string;
  /** Bytes. */
  size: number;
}

export interface Resized {
  uri: string;
  width: number;
  height: number;
}
