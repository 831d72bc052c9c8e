/** Speech as a stream of samples, both ways: the sound of a live call. */
export interface VoiceLine {
  /** Plays samples (-1 to 1) behind what is still playing. */
  play(samples: Float32Array<ArrayBuffer>, rate: number): void;
  /** Ends what plays and forgets what was to follow. */
  hush(): void;
  /** Hands over the microphone, a tenth of a second at a time. Rejects when it can't start. */
  listen(heard: (samples: Float32Array, rate: number) => void): Promise<void>;
  close(): void;
}

export interface VoiceOptions {
  /** All that was to be played has ended. */
  onSilence(): void;
}

export const PLAY_RATE = 24_000;
export const MIC_RATE = 16_000;
/** Samples in a tenth of a second. */
export const MIC_PIECE = 1600;
