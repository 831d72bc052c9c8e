// The emblem with a hat and a bell, as four layers of one square box. The app turns the layers about
// fixed points: the hat where it sits on the ring, the heart at its tip, the bell where it hangs.
import { emblemDefs, flatHeart, RADIUS, ring } from './emblem.ts';
import { blur, linear, type Picture, page } from './svg.ts';

const SIZE = 320;
const emblem = (body: string): string =>
  `<g transform="translate(475 596) scale(${355 / (RADIUS + 1)})">${body}</g>`;

const hat = `
  <path d="M346 262C336 150 420 34 560 30C702 26 782 150 786 306C787 326 744 330 740 308C728 236 690 196 646 188C660 214 664 238 660 268Z" fill="url(#red)"/>
  <path d="M646 188C606 176 566 186 530 214C580 150 650 130 706 176C734 200 748 250 750 318C745 316 741 313 740 308C728 236 690 196 646 188Z" fill="#7E0D1B" opacity=".6"/>
  <path d="M396 232C402 150 460 76 556 62" fill="none" stroke="#fff" stroke-opacity=".3" stroke-width="20" stroke-linecap="round" filter="url(#soft)"/>
  <path d="M328 262C326 226 350 214 378 216C440 198 566 196 626 214C656 210 682 226 680 262C680 296 656 308 628 302C566 288 440 290 380 304C350 310 328 296 328 262Z" fill="url(#fur)" stroke="#CFAF92" stroke-opacity=".5" stroke-width="6"/>
  <path d="M350 284C440 262 570 262 660 282" fill="none" stroke="#C9A98A" stroke-opacity=".45" stroke-width="12" stroke-linecap="round" filter="url(#soft)"/>`;

const bell = `
  <circle cx="762" cy="318" r="17" fill="none" stroke="#D9860F" stroke-width="11"/>
  <circle cx="762" cy="440" r="17" fill="#B25E05"/>
  <path d="M762 328C800 328 812 362 814 392C815 412 826 418 832 430C834 438 828 442 820 442H704C696 442 690 438 692 430C698 418 709 412 710 392C712 362 724 328 762 328Z" fill="url(#bell)"/>
  <path d="M736 354C728 366 726 384 726 404" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="10" stroke-linecap="round"/>`;

const defs =
  emblemDefs +
  blur('soft', 6) +
  linear('red', [
    [0, '#F0394A'],
    [1, '#B3142A'],
  ]) +
  linear('fur', [
    [0, '#FFFFFF'],
    [1, '#F3DEC6'],
  ]) +
  linear(
    'bell',
    [
      [0, '#FFE08A'],
      [0.5, '#F9B233'],
      [1, '#DB7D08'],
    ],
    [0, 0, 1, 0.6],
  );

const layer = (name: string, body: string): Picture => ({
  file: `assets/festive/${name}.png`,
  width: SIZE,
  height: SIZE,
  svg: () => page(SIZE, SIZE, `<defs>${defs}</defs>${body}`, [0, 0, 1000, 1000]),
});

export const pictures: Picture[] = [
  layer('ring', emblem(ring(36))),
  // Flat, with its far leaf thinner: the app may tint it.
  layer('heart', emblem(flatHeart('#FFF4E0', '#FFB92E'))),
  layer('hat', hat),
  layer('bell', bell),
];
