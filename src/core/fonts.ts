import literata from '@expo-google-fonts/literata/400Regular/Literata_400Regular.ttf';
import literataItalic from '@expo-google-fonts/literata/400Regular_Italic/Literata_400Regular_Italic.ttf';
import literataBold from '@expo-google-fonts/literata/700Bold/Literata_700Bold.ttf';
import literataBoldItalic from '@expo-google-fonts/literata/700Bold_Italic/Literata_700Bold_Italic.ttf';
import oswald from '@expo-google-fonts/oswald/400Regular/Oswald_400Regular.ttf';
import oswaldStrong from '@expo-google-fonts/oswald/600SemiBold/Oswald_600SemiBold.ttf';
import { useEffect } from 'react';
import { Platform, type TextStyle } from 'react-native';
import { loadIcons } from '#/core/Icon';
import { createStore } from '#/core/store';
import { loadFaces } from '#/platform/fonts';

/** Text styles of the shipped faces; until those are registered, the phone's own with the same weight. */
export interface Faces {
  ready: boolean;
  regular: TextStyle;
  italic: TextStyle;
  bold: TextStyle;
  boldItalic: TextStyle;
  condensed: TextStyle;
  condensedBold: TextStyle;
}

const SERIF = Platform.select({ web: 'Georgia, serif', ios: 'Georgia', default: 'serif' });

const SPARE: Faces = {
  ready: false,
  regular: { fontFamily: SERIF },
  italic: { fontFamily: SERIF, fontStyle: 'italic' },
  bold: { fontFamily: SERIF, fontWeight: '700' },
  boldItalic: { fontFamily: SERIF, fontWeight: '700', fontStyle: 'italic' },
  condensed: {},
  condensedBold: { fontWeight: '600' },
};

// Each face is a family of its own: asked for a weight or slant as well, the phone would fake it on top.
const face = (fontFamily: string): TextStyle => ({ fontFamily, fontWeight: 'normal', fontStyle: 'normal' });

const SHIPPED: Faces = {
  ready: true,
  regular: face('Lit'),
  italic: face('LitI'),
  bold: face('LitB'),
  boldItalic: face('LitBI'),
  condensed: face('Osw'),
  condensedBold: face('OswB'),
};

const faces = createStore(SPARE);
let asked = false;

/** On a poor network these take seconds each: signs come before letters, and Home's before those of books. */
async function load() {
  await loadIcons();
  await loadFaces({ LitI: literataItalic, LitB: literataBold, Osw: oswald, OswB: oswaldStrong });
  faces.set({ ...SHIPPED, regular: SPARE.regular, boldItalic: SPARE.boldItalic });
  await loadFaces({ Lit: literata, LitBI: literataBoldItalic });
  faces.set(SHIPPED);
}

/** Fetches the typefaces; done early, the first texts stand in them. */
export function loadTypefaces() {
  if (asked) return;
  asked = true;
  load().catch(() => {
    asked = false;
  });
}

/** The app's typefaces, registered once, when the first screen asks for them. */
export function useFaces(): Faces {
  useEffect(loadTypefaces, []);
  return faces.use();
}

/** One of them. They come one after another, and whoever needs one isn't drawn again for the others. */
export function useFace<Name extends keyof Faces>(name: Name): Faces[Name] {
  useEffect(loadTypefaces, []);
  return faces.use((all) => all[name]);
}
