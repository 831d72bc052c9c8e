import hebrew from '@expo-google-fonts/noto-serif-hebrew/400Regular/NotoSerifHebrew_400Regular.ttf';
import { useEffect } from 'react';
import type { TextStyle } from 'react-native';
import { createStore } from '#/core/store';
import { loadFaces } from '#/platform/fonts';

const state = createStore<'new' | 'loading' | 'ready'>('new');

function load() {
  if (state.get() !== 'new') return;
  state.set('loading');
  loadFaces({ Hebrew: hebrew }).then(
    () => state.set('ready'),
    () => state.set('new'),
  );
}

const HEBREW: TextStyle = { fontFamily: 'Hebrew', fontWeight: 'normal' };

/** For biblical Hebrew: many phones' own faces lack its accents, or set them beside the letters. */
export function useHebrewFace(): TextStyle | undefined {
  useEffect(load, []);
  return state.use() === 'ready' ? HEBREW : undefined;
}
