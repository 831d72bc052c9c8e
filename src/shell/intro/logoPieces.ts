import dot1 from '../../../assets/intro/dot1.png';
import dot2 from '../../../assets/intro/dot2.png';
import fellow0 from '../../../assets/intro/fellow0.png';
import fellow1 from '../../../assets/intro/fellow1.png';
import fellow2 from '../../../assets/intro/fellow2.png';
import fellow3 from '../../../assets/intro/fellow3.png';
import fellow4 from '../../../assets/intro/fellow4.png';
import fellow5 from '../../../assets/intro/fellow5.png';
import fellow6 from '../../../assets/intro/fellow6.png';
import fellow7 from '../../../assets/intro/fellow7.png';
import fellow8 from '../../../assets/intro/fellow8.png';
import fellow9 from '../../../assets/intro/fellow9.png';
import fellow10 from '../../../assets/intro/fellow10.png';
import halvo0 from '../../../assets/intro/halvo0.png';
import halvo1 from '../../../assets/intro/halvo1.png';
import halvo2 from '../../../assets/intro/halvo2.png';
import halvo3 from '../../../assets/intro/halvo3.png';
import halvo4 from '../../../assets/intro/halvo4.png';
import halvo5 from '../../../assets/intro/halvo5.png';
import halvo6 from '../../../assets/intro/halvo6.png';
import heart from '../../../assets/intro/heart.png';
import orvane0 from '../../../assets/intro/orvane0.png';
import orvane1 from '../../../assets/intro/orvane1.png';
import orvane2 from '../../../assets/intro/orvane2.png';
import orvane3 from '../../../assets/intro/orvane3.png';
import orvane4 from '../../../assets/intro/orvane4.png';
import orvane5 from '../../../assets/intro/orvane5.png';
import ring from '../../../assets/intro/ring.png';

/** A picture's place on the canvas. */
export interface Piece {
  picture: number;
  x: number;
  y: number;
  w: number;
  h: number;
}

const piece = (picture: number, x: number, y: number, w: number, h: number): Piece => ({
  picture,
  x,
  y,
  w,
  h,
});

export const SIZE = { width: 1090, height: 1080 };
/** The width that is fitted to the screen. */
export const SPAN = 1052;
export const RING_C = { x: 540.5, y: 249 };

export const RING = piece(ring, 313, 13, 455, 466);
export const HEART = piece(heart, 395, 104, 304, 319);
export const HALVO = [
  piece(halvo0, 108, 441, 221, 244),
  piece(halvo1, 312, 439, 198, 242),
  piece(halvo2, 504, 504, 127, 176),
  piece(halvo3, 623, 501, 85, 179),
  piece(halvo4, 630, 450, 63, 61),
  piece(halvo5, 702, 501, 150, 181),
  piece(halvo6, 835, 458, 130, 225),
];
export const ORVANE = [
  piece(orvane0, 15, 620, 84, 248),
  piece(orvane1, 101, 675, 303, 195),
  piece(orvane2, 396, 672, 219, 269),
  piece(orvane3, 597, 674, 199, 197),
  piece(orvane4, 773, 675, 198, 198),
  piece(orvane5, 941, 635, 136, 237),
];
export const FELLOW = [
  piece(fellow0, 152, 904, 89, 127),
  piece(fellow1, 222, 936, 103, 97),
  piece(fellow2, 310, 900, 54, 131),
  piece(fellow3, 354, 900, 53, 131),
  piece(fellow4, 397, 933, 112, 100),
  piece(fellow5, 486, 938, 161, 96),
  piece(fellow6, 631, 935, 84, 98),
  piece(fellow7, 700, 901, 106, 130),
  piece(fellow8, 799, 935, 49, 96),
  piece(fellow9, 803, 906, 37, 38),
  piece(fellow10, 837, 934, 126, 130),
];
export const DOTS = [piece(dot1, 86, 952, 52, 49), piece(dot2, 955, 952, 53, 49)];

/** Points a canvas unit takes: by the width on a phone, by the height on a tablet on its side. */
export const scaleFor = (width: number, height: number): number =>
  Math.min((width * 0.57) / SPAN, (height * 0.5) / SIZE.height);
