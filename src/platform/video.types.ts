import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { MediaSource, PlayState } from '#/platform/audio.types';

export interface VideoHandle {
  /** To a place in seconds. */
  seek(seconds: number): void;
}

export interface VideoProps {
  source: MediaSource;
  playing?: boolean;
  muted?: boolean;
  /** Neither stops a voice nor falls silent under one: its screen decides what is heard. */
  beside?: boolean;
  loop?: boolean;
  /** Loads before it plays, and begins with little of it: for short videos that follow one another. */
  ahead?: boolean;
  /** The platform's own buttons and full screen. */
  controls?: boolean;
  fit?: 'contain' | 'cover';
  rate?: number;
  /** Where to begin, in seconds. */
  position?: number;
  /** A picture until the first frame shows. */
  poster?: string;
  style?: StyleProp<ViewStyle>;
  /** About five times a second while it plays, and on every change. */
  onState?: (state: PlayState) => void;
  onReady?: (facts: { width: number; height: number; duration: number }) => void;
  ref?: Ref<VideoHandle>;
}
