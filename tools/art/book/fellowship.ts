// Who wrote the book: the fellowship, as three of its people in one warm light.
import { bust } from '../avatars.ts';
import type { Face } from '../face.ts';
import { put } from '../figure.ts';
import { type Picture, page, radial } from '../svg.ts';

const student: Face = {
  skin: '#643A25',
  hair: 'fade',
  clothes: 'hoodie',
  cloth: '#2F7F88',
  ground: '#2B2350',
  age: 0,
  smile: 'open',
};
const nurse: Face = {
  skin: '#80502F',
  hair: 'braids',
  clothes: 'blouse',
  cloth: '#E9E2F4',
  accent: '#8A63C6',
  ground: '#2B2350',
  woman: true,
  smile: 'open',
};
const grandmother: Face = {
  skin: '#5A3322',
  hair: 'wrap',
  hairColor: '#E0862A',
  trim: '#FFD27A',
  clothes: 'kitenge',
  cloth: '#A8323F',
  accent: '#FFC766',
  ground: '#2B2350',
  woman: true,
  age: 2,
  smile: 'wide',
  earrings: 'drop',
};

const light = radial(
  'light',
  [
    [0, '#FFE9AE'],
    [0.35, '#FFC25C'],
    [0.72, '#B4573F'],
    [1, '#2B1C4A'],
  ],
  [0.5, 0.4, 0.66],
);

export const pictures: Picture[] = [
  {
    file: 'assets/books/born-at-night-author.webp',
    width: 256,
    height: 256,
    quality: 90,
    svg: () =>
      page(
        256,
        256,
        `<defs>${light}</defs><rect width="480" height="480" fill="url(#light)"/>` +
          put(124, 206, 0.94, bust(student)) +
          put(358, 212, 0.92, bust(nurse)) +
          put(241, 312, 0.94, bust(grandmother)),
        [0, 0, 480, 480],
      ),
  },
];
