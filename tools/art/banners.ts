// Nine scenes of church life for the reader's header. They lie faintly over a dark ground, so they
// live from light and outline; the church may put its photographs in their place under the same names.
import { kneeling, limb, type Person, person, put, tube } from './figure.ts';
import { beam, crowd, rim, sparkle } from './scene.ts';
import { blur, linear, n, type Picture, type Point, page, radial, sweep } from './svg.ts';

/**
 * Composes the header scenes as SVG text from figures, light beams and flat shapes. Each scene
 * passes its gradients and rim filters as `defs` and its drawing as `body` to `scene`, which adds
 * the shared blurs and the fading mask and returns a picture entry. Shapes refer to gradients and
 * filters by id, so a name used in a body must be defined in the same scene or by `scene` itself.
 * Within a body the order of the strings is the depth: sky first, then light, then people.
 * `pictures` at the end gathers the results.
 */
const WIDTH = 900;
const HEIGHT = 600;
/**
 * The near figures are drawn in this darkest tone; the two singers beside the leader in `worship`
 * use the lighter plum, which sets them back.
 */
const DARK = '#1A0620';
const PLUM = '#3A0C3C';

/** The scene fades out at its edges, so that no frame shows in the header. */
const scene = (name: string, defs: string, body: string): Picture => ({
  file: `assets/bible-banner/${name}.webp`,
  width: WIDTH,
  height: HEIGHT,
  quality: 80,
  // The page is put together when this is called, but `defs` and `body` are finished strings by
  // then, made while the module loads. Scenes may use `haze` and `wide` without defining them, and
  // their own ids must not repeat the ones added here. The white rectangle of the mask stops 50
  // short of the sides and 44 short of top and bottom, and its blurred edge makes the fade.
  svg: () =>
    page(
      WIDTH,
      HEIGHT,
      `<defs>${defs}${blur('soft', 3)}${blur('haze', 16)}${blur('wide', 34)}<mask id="edges"><rect x="50" y="44" width="800" height="512" rx="60" fill="#fff" filter="url(#wide)"/></mask></defs><g mask="url(#edges)">${body}</g>`,
    ),
});

/**
 * Covers the whole canvas; `paint` may be a plain colour or a reference such as `url(#sky)`.
 */
const fill = (paint: string): string => `<rect width="${WIDTH}" height="${HEIGHT}" fill="${paint}"/>`;
/**
 * Filters the drawing as one group, so figures put into one call are lit together by their joint
 * outline. The scene has to define the filter: `rim` by default, and `pastor` adds a finer one
 * named `small` for the hand.
 */
const lit = (drawing: string, filter = 'rim'): string => `<g filter="url(#${filter})">${drawing}</g>`;
const line = (d: string, color: string, width: number, opacity = 1): string =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linecap="round" stroke-linejoin="round"/>`;

/**
 * At turn 0 the handle runs straight down from (0, 0) to (0, 17), with the head just above. The
 * turn is about that upper end and clockwise, so 40 swings the handle down to the left.
 */
const microphone = (x: number, y: number, turn: number, color = DARK): string =>
  `<g transform="translate(${x} ${y}) rotate(${turn})" fill="${color}"><path d="${limb([0, 0], [0, 17], 1.8, 1.3)}"/><circle cy="-2" r="3.6"/></g>`;

/**
 * The beams lean towards the middle: each goes 70 percent of the way to x 450, so the one from 120
 * ends at 351 and the one from 780 at 549. The microphone is joined to the leader's own drawing
 * inside `put`, so its place is given in the figure's coordinates, beside the left hand. The two
 * crowds come last and stand in front of the singers.
 */
const worship = scene(
  'worship',
  radial(
    'sky',
    [
      [0, '#FFE3A1'],
      [0.28, '#F5932A'],
      [0.6, '#A3267E'],
      [1, '#2B0638'],
    ],
    [0.5, 0.42, 0.66],
  ) + rim('rim', '#FFC878', [0, -3]),
  fill('url(#sky)') +
    [120, 270, 450, 630, 780]
      .map((x, i) => beam([x, -10], [x + (450 - x) * 0.7, 520], 70 + i * 6, '#FFF1CF', 0.6))
      .join('') +
    lit(
      put(
        282,
        420,
        1.1,
        person({
          skin: PLUM,
          wear: 'dress',
          hair: 'bun',
          right: [8, -158],
          left: [-42, -196],
          hands: 'open',
        }),
      ) +
        put(
          618,
          420,
          1.1,
          person({
            skin: PLUM,
            wear: 'dress',
            hair: 'wrap',
            left: [-8, -158],
            right: [44, -190],
            hands: 'open',
          }),
        ) +
        put(
          450,
          430,
          1.42,
          person({ skin: DARK, look: 'left', tilt: 8, left: [-15, -158], right: [50, -200], hands: 'open' }) +
            microphone(-17, -164, 40),
        ),
    ) +
    lit(crowd(5, [20, 900], 660, 1.25, '#2A0730', 0.7)) +
    lit(crowd(9, [-20, 920], 790, 1.75, '#14031A', 0.55)),
);

/**
 * The round top is a half circle over the full width: a window 190 wide with its top at 40 has
 * radius 95, so its straight sides begin at y 135. The pane takes its paint from the gradient
 * `pane`, which the calling scene must define. One bar crosses near the arch, the other 40 below
 * half height.
 */
const archWindow = (x: number, width: number, top: number, bottom: number): string => {
  const middle = x + width / 2;
  return (
    `<path d="M${x} ${bottom}V${top + width / 2}A${width / 2} ${width / 2} 0 0 1 ${x + width} ${top + width / 2}V${bottom}Z" fill="url(#pane)"/>` +
    line(
      `M${middle} ${top}V${bottom}M${x} ${top + width * 0.62}H${x + width}M${x} ${(top + bottom) / 2 + 40}H${x + width}`,
      '#5B1B3C',
      5,
      0.75,
    )
  );
};
const lectern = (x: number, y: number, size: number): string =>
  put(
    x,
    y,
    size,
    '<path d="M-34-104L34-112L36-104L9-97L12-8L28-3V3H-28V-3L-12-8L-9-95L-32-94Z" fill="#3A1024"/><path d="M-30-108Q-14-118 0-109Q14-122 32-116L30-112Q14-115 1-104Q-13-110-28-103Z" fill="#FFE9C4"/>',
  );
/**
 * The glow and the beam start at the large window, whose middle is x 595, and the preacher stands
 * at 600 before it, dark against the light. The lectern follows the preacher in the same lit
 * group, so it covers part of the figure and shares its rim.
 */
const preach = scene(
  'preach',
  linear('wall', [
    [0, '#4B1550'],
    [1, '#240630'],
  ]) +
    linear('pane', [
      [0, '#FFF3CF'],
      [0.5, '#FFC35C'],
      [1, '#EE7C1E'],
    ]) +
    rim('rim', '#FFD48A', [2.4, -2.4]),
  fill('url(#wall)') +
    archWindow(500, 190, 40, 430) +
    archWindow(60, 120, 110, 400) +
    archWindow(280, 120, 110, 400) +
    archWindow(800, 120, 110, 400) +
    `<g filter="url(#wide)" opacity=".8"><circle cx="595" cy="220" r="150" fill="#FFC76B" opacity=".55"/></g>` +
    beam([600, 40], [330, 620], 190, '#FFE3A8', 0.5) +
    '<path d="M0 448H900V600H0Z" fill="#2B0A2E"/><path d="M0 446H900V451H0Z" fill="#FFC76B" opacity=".7"/>' +
    lit(
      put(
        600,
        452,
        1.8,
        person({
          skin: DARK,
          look: 'left',
          left: [-44, -122],
          right: [46, -176],
          hands: 'open',
        }),
      ) + lectern(506, 452, 1.6),
    ) +
    lit(crowd(21, [60, 860], 690, 1.3, '#2B0A2E', 0)) +
    lit(crowd(33, [0, 900], 800, 1.8, '#16041B', 0.08)),
);

/**
 * The child's proportions are defaults: `look` is spread last, so a caller can replace any of
 * them.
 */
const child = (look: Person): string =>
  person({ broad: 15, headSize: 1.42, chest: [0, -134], hands: 'closed', ...look });
const kids = scene(
  'kids',
  linear('sky', [
    [0, '#8B2F86'],
    [0.45, '#F07F3C'],
    [0.75, '#FFD27A'],
    [1, '#FFE9B5'],
  ]) +
    radial('sun', [
      [0, '#FFFBEA'],
      [0.35, '#FFE9A8', 0.9],
      [1, '#FFD27A', 0],
    ]) +
    rim('rim', '#FFE6B0', [0, -2.4]),
  fill('url(#sky)') +
    '<circle cx="450" cy="360" r="260" fill="url(#sun)"/>' +
    '<path d="M0 430Q200 350 470 400T900 380V600H0Z" fill="#A2405E" opacity=".6"/>' +
    lit('<path d="M0 500Q230 430 450 462T900 470V600H0Z" fill="#3B0E3C"/>') +
    lit(
      [
        [190, 0.86, 'short', 'trousers'],
        [296, 0.98, 'braids', 'dress'],
        [404, 0.82, 'round', 'skirt'],
        [508, 1.04, 'short', 'trousers'],
        [612, 0.88, 'bun', 'dress'],
        [712, 0.96, 'cap', 'trousers'],
      ]
        .map(([x, size, hair, wear], i) => {
          // The outer children lift their outer hand to hold the balloons. The first stands at 190
          // with size 0.86, so a hand at -34 comes to about 161, and the balloon string ends at
          // 162; on the right, hand and strings meet near 744. The other children get an empty
          // object and keep both hands low.
          const up = i === 0 ? { left: [-34, -200] as const } : i === 5 ? { right: [34, -200] as const } : {};
          // With hands at 56 to either side, neighbours seem to hold hands: the first child's
          // right hand comes to about 238 and the second's left to about 241. Changing a place or
          // a size parts them. `up` must be spread last to replace the low hand. The index varies
          // tilt, height and feet, so the row doesn't look stamped.
          return put(
            Number(x),
            478 - Math.sin(i) * 5,
            Number(size),
            child({
              skin: DARK,
              hair: hair as Person['hair'],
              wear: wear as Person['wear'],
              left: [-56, -94],
              right: [56, -94],
              tilt: i % 2 ? 6 : -6,
              feet: [
                [-13, -3],
                [13, i % 3 ? -3 : -16],
              ],
              ...up,
            }),
          );
        })
        .join(''),
    ) +
    [
      [152, 190, '#FFF0C8'],
      [752, 170, '#FFB84D'],
      [790, 214, '#FFF0C8'],
    ]
      .map(
        ([x, y, color]) =>
          `${line(`M${x} ${Number(y) + 28}Q${Number(x) + 8} ${Number(y) + 70} ${Number(x) < 400 ? 162 : 744} 296`, '#FFF0C8', 1.6, 0.8)}<path d="M${x} ${Number(y) + 30}C${Number(x) - 34} ${Number(y) + 4} ${Number(x) - 22} ${Number(y) - 32} ${x} ${Number(y) - 32}S${Number(x) + 34} ${Number(y) + 4} ${x} ${Number(y) + 30}Z" fill="${color}" opacity=".95"/>`,
      )
      .join(''),
);

/**
 * Drawn in a figure's coordinates, at the height of the head, and without a fill of its own: it
 * takes the colour of the group round it.
 */
const basket =
  '<path d="M-27-200Q0-191 27-200L20-182Q0-176-20-182Z"/><circle cx="-12" cy="-203" r="8"/><circle cx="2" cy="-206" r="9"/><circle cx="14" cy="-202" r="7"/>';
/**
 * The two in the middle carry the crate between them. The right hand of the one at 372 comes to
 * about 447 and the left hand of the one at 592 to about 520, both within the crate's 424 to 540.
 * The crate is drawn after them and so covers those hands; its round contents follow and rise over
 * its upper edge.
 */
const team = scene(
  'team',
  radial(
    'sky',
    [
      [0, '#FFF0C6'],
      [0.35, '#FBB04A'],
      [0.72, '#A43A52'],
      [1, '#2E0A34'],
    ],
    [0.5, 0.5, 0.62],
  ) + rim('rim', '#FFE2A6', [0, -2.4]),
  fill('url(#sky)') +
    '<path d="M60 600V170L450 60L840 170V600H770V215L450 125L130 215V600Z" fill="#4A1236" opacity=".75"/>' +
    '<path d="M0 520H900V600H0Z" fill="#2A0930"/>' +
    lit(
      put(
        190,
        535,
        1.7,
        person({ skin: DARK, wear: 'dress', hair: 'wrap', right: [20, -186], left: [-24, -92] }) +
          `<g fill="${DARK}">${basket}</g>`,
      ) +
        put(
          372,
          535,
          1.78,
          person({ skin: DARK, look: 'right', left: [24, -92], right: [42, -94], hair: 'short' }),
        ) +
        put(
          592,
          535,
          1.72,
          person({ skin: DARK, look: 'left', right: [-24, -96], left: [-42, -98], hair: 'cap' }),
        ) +
        `<path d="M424 330H540V398H424Z" fill="#3A1024"/>` +
        line('M424 352H540M424 376H540', '#FFCE82', 2, 0.5) +
        `<g fill="${DARK}"><circle cx="446" cy="324" r="15"/><circle cx="474" cy="318" r="18"/><circle cx="505" cy="322" r="16"/><circle cx="526" cy="326" r="11"/></g>` +
        put(
          744,
          535,
          1.68,
          person({ skin: DARK, wear: 'skirt', hair: 'bun', left: [-30, -128], right: [30, -128] }) +
            `<g fill="${DARK}"><path d="M-40-136H40L36-130H-36Z"/><path d="M-30-150H-14V-136H-30ZM-6-152H10V-136H-6ZM16-149H30V-136H16Z"/></g>`,
        ),
    ),
);

/**
 * The three smaller figures share a group with opacity, which makes them fainter than the large
 * one that is drawn last, twice their size or more.
 */
const prayer = scene(
  'prayer',
  radial(
    'sky',
    [
      [0, '#F9C873'],
      [0.3, '#A64A72'],
      [0.7, '#3E1150'],
      [1, '#17042A'],
    ],
    [0.56, 0.3, 0.75],
  ) + rim('rim', '#FFE3A6', [2.6, -2.8]),
  fill('url(#sky)') +
    beam([640, -40], [420, 560], 190, '#FFF2CC', 0.75) +
    beam([690, -40], [560, 560], 90, '#FFF2CC', 0.45) +
    `<g filter="url(#haze)"><ellipse cx="440" cy="540" rx="300" ry="34" fill="#FFC873" opacity=".55"/></g>` +
    '<path d="M0 545Q450 520 900 545V600H0Z" fill="#200628"/>' +
    `<g opacity=".72">${lit(put(140, 532, 1.7, kneeling('#2C0A36', 'wrap')) + put(770, 532, -1.75, kneeling('#2C0A36', 'short')) + put(652, 520, -1.35, kneeling('#35103F', 'bun')))}</g>` +
    lit(put(420, 560, 3.5, kneeling(DARK, 'short'))),
);

/**
 * Draws a smooth band through all the given points, as a Catmull-Rom curve. `at` turns a position
 * from 0 to 1 into a point: with six points, 0.5 gives place 2.5, halfway between the third and
 * the fourth.
 */
const ribbon = (points: readonly Point[], color: string, width: number): string => {
  const at = (t: number): Point => {
    const place = t * (points.length - 1);
    // The limit matters at the very end: for `t` = 1 and six points, place is 5, but `i` stays 4
    // and `f` becomes 1, which lands on the last point.
    const i = Math.min(points.length - 2, Math.floor(place));
    const f = place - i;
    // The curve needs a neighbour on either side of its stretch. At the ends there is none, so the
    // index is held in range and the end point counts twice.
    const [p0, p1, p2, p3] = [-1, 0, 1, 2].map(
      (d) => points[Math.max(0, Math.min(points.length - 1, i + d))]!,
    );
    // `k` picks x or y. At `f` = 0 the sum is exactly `p1`, and at `f` = 1 exactly `p2`, so
    // neighbouring stretches join without a gap.
    const mix = (k: 0 | 1) =>
      0.5 *
      (2 * p1![k] +
        (p2![k] - p0![k]) * f +
        (2 * p0![k] - 5 * p1![k] + 4 * p2![k] - p3![k]) * f * f +
        (3 * p1![k] - p0![k] - 3 * p2![k] + p3![k]) * f ** 3);
    return [mix(0), mix(1)];
  };
  // The width value begins at about 6.6 for a `width` of 15, swells to 17 a little before the
  // middle and tapers to 2, because the sine starts at a tenth of its half wave and ends at zero.
  return `<path d="${sweep(at, (t) => 2 + width * Math.sin(Math.PI * (0.1 + 0.9 * t)), 70)}" fill="${color}"/>`;
};
/**
 * The ribbons begin near the raised outer hands of the side dancers, about (145, 224) and (756,
 * 206), so moving a dancer means moving the ribbon's first point too. The dancers are drawn over
 * the ribbons.
 */
const dance = scene(
  'dance',
  radial(
    'sky',
    [
      [0, '#FFD58A'],
      [0.3, '#EE6C4D'],
      [0.62, '#8B1F7A'],
      [1, '#1F0533'],
    ],
    [0.5, 0.55, 0.68],
  ) + rim('rim', '#FFE3B0', [0, -2.4]),
  fill('url(#sky)') +
    beam([200, -10], [300, 560], 110, '#FFE9C4', 0.5) +
    beam([700, -10], [600, 560], 110, '#FFE9C4', 0.5) +
    `<g filter="url(#haze)"><ellipse cx="450" cy="540" rx="360" ry="30" fill="#FFD58A" opacity=".6"/></g>` +
    ribbon(
      [
        [150, 250],
        [90, 170],
        [180, 110],
        [270, 170],
        [330, 100],
        [400, 130],
      ],
      '#FFE7B8',
      15,
    ) +
    ribbon(
      [
        [745, 220],
        [820, 150],
        [740, 90],
        [640, 160],
        [560, 90],
        [500, 140],
      ],
      '#FFB347',
      15,
    ) +
    lit(
      put(
        225,
        535,
        1.75,
        person({
          skin: DARK,
          wear: 'dress',
          hair: 'bun',
          hem: 52,
          sway: -22,
          left: [-46, -178],
          right: [46, -150],
          hands: 'open',
          tilt: -10,
          feet: [
            [-22, -3],
            [18, -12],
          ],
          chest: [-5, -142],
        }),
      ) +
        put(
          675,
          535,
          1.75,
          person({
            skin: DARK,
            wear: 'dress',
            hair: 'wrap',
            hem: 52,
            sway: 22,
            right: [46, -188],
            left: [-46, -150],
            hands: 'open',
            tilt: 10,
            feet: [
              [-18, -12],
              [22, -3],
            ],
            chest: [5, -142],
          }),
        ) +
        put(
          450,
          520,
          2,
          person({
            skin: DARK,
            wear: 'dress',
            hair: 'braids',
            hem: 62,
            sway: 8,
            left: [-44, -196],
            right: [46, -194],
            hands: 'open',
            tilt: 6,
            feet: [
              [-8, -3],
              [26, -22],
            ],
          }),
        ),
    ),
);

/**
 * A head in profile facing right, with shoulders. It runs down to y 330, which `pastor` places at
 * about 632, so its straight lower edge falls below the canvas.
 */
const bust =
  'M-160 330C-160 168-146 98-104 74C-70 56-46 50-40 22L-42 4C-58-10-66-34-67-66C-72-128-40-166 8-166C52-166 76-138 78-100C79-88 82-78 87-68L100-42C102-35 96-31 88-30L90-18L85-10L87 2C86 22 80 36 58 38C46 38 40 37 34 34C33 44 40 52 58 60C110 80 144 106 156 174C164 220 168 290 168 330Z';
/**
 * Collar, tie and ear are a second group with the same transform as the silhouette; the two must
 * be changed together. They stay outside `lit`, so they get no rim. The arm starts at y 640, below
 * the picture, and the microphone comes after the hand so that it lies over it.
 */
const pastor = scene(
  'pastor',
  linear('sky', [
    [0, '#3B0D46'],
    [0.6, '#7A2454'],
    [1, '#2B0732'],
  ]) +
    rim('rim', '#FFD08A', [6, -5]) +
    rim('small', '#FFD08A', [2, -2]),
  fill('url(#sky)') +
    sparkle(4, 46, [WIDTH, HEIGHT], ['#FFB347', '#FFD58A', '#F2719A', '#B45FD0']) +
    `<g filter="url(#wide)"><circle cx="640" cy="220" r="150" fill="#FFB24A" opacity=".75"/></g>` +
    lit(`<path transform="translate(400 262) scale(1.12)" d="${bust}" fill="${DARK}"/>`) +
    '<g transform="translate(400 262) scale(1.12)"><path d="M-34 40L26 92L50 54L36 42L24 70Z" fill="#FFE3B8" opacity=".8"/><path d="M26 92L14 116L30 330L44 116Z" fill="#8E1F3A" opacity=".8"/><path d="M-14-74C-30-80-34-54-24-42C-18-34-10-36-10-44" fill="none" stroke="#FFD08A" stroke-opacity=".35" stroke-width="4" stroke-linecap="round"/></g>' +
    lit(
      `<g fill="${DARK}"><path d="${tube(
        [
          [530, 640],
          [624, 540],
          [560, 392],
        ],
        [46, 42, 26],
      )}"/><path d="${limb([556, 388], [536, 352], 24, 20)}"/></g>` +
        `<g transform="translate(532 300) rotate(-18)"><path d="${limb([0, 20], [10, 100], 11, 8)}" fill="#2A1030"/><circle r="21" fill="#2A1030"/></g>`,
      'small',
    ),
);

/**
 * The light band and the dark folder are in the figure's coordinates and follow the person, so the
 * folder covers the hands, which meet at 10 to either side of the middle.
 */
const redRobe = (hair: Person['hair'], x: number, y: number, size: number, shade: string): string =>
  put(
    x,
    y,
    size,
    person({
      skin: '#3A1A18',
      hairColor: '#140507',
      wear: 'robe',
      top: shade,
      bottom: shade,
      hair,
      left: [-10, -116],
      right: [10, -116],
    }) +
      '<path d="M-8-150L0-128L8-150L11-149L4-124V-78H-4V-124L-11-149Z" fill="#FFE3B0"/><path d="M-17-124L0-118L17-124V-104L0-98L-17-104Z" fill="#2A0A12"/>',
  );
/**
 * Both rows are spaced 104 apart, but the front one is shifted by 52, so the singer at 190 in the
 * back stands between those at 138 and 242. The lists of hair go by index and need an entry for
 * each place.
 */
const redgroup = scene(
  'redgroup',
  radial(
    'sky',
    [
      [0, '#FFE3A8'],
      [0.4, '#E58A3C'],
      [0.8, '#5A1740'],
      [1, '#220628'],
    ],
    [0.5, 0.3, 0.75],
  ) + rim('rim', '#FFE0A8', [0, -2.4]),
  fill('url(#sky)') +
    beam([450, -60], [450, 600], 330, '#FFF2CC', 0.5) +
    lit(
      [190, 294, 398, 502, 606, 710]
        .map((x, i) =>
          redRobe((['short', 'wrap', 'round', 'short', 'bun', 'short'] as const)[i], x, 500, 1.6, '#A3152A'),
        )
        .join(''),
    ) +
    lit(
      [138, 242, 346, 450, 554, 658, 762]
        .map((x, i) =>
          redRobe(
            (['bun', 'short', 'wrap', 'short', 'braids', 'short', 'round'] as const)[i],
            x,
            596,
            1.78,
            i % 2 ? '#C81E36' : '#B91A30',
          ),
        )
        .join(''),
    ),
);

/** A forearm with an open hand, reaching up; (0, 0) is the wrist. */
const reaching = (x: number, y: number, turn: number, size: number, color: string): string => {
  // Each further point loses 13 percent of the first width: a finger of 10 goes 10, 8.7, 7.4.
  const finger = (points: readonly Point[], wide: number) =>
    tube(
      points,
      points.map((_, i) => wide - i * wide * 0.13),
    );
  // A negative size mirrors the hand from left to right and keeps it upright, because the height
  // takes the absolute value: -1.1 scales by -1.1 and 1.1, which puts the thumb on the other side.
  // The turn is applied after the scaling, so a positive one leans clockwise for mirrored hands
  // too.
  return `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${n(size)} ${n(Math.abs(size))})" fill="${color}"><path d="${
    tube(
      [
        [6, 330],
        [3, 150],
        [0, 0],
      ],
      [46, 36, 21],
    ) +
    tube(
      [
        [0, 0],
        [0, -36],
        [0, -66],
      ],
      [21, 30, 31],
    ) +
    finger(
      [
        [-22, -72],
        [-32, -112],
        [-36, -146],
      ],
      9.5,
    ) +
    finger(
      [
        [-7, -82],
        [-9, -130],
        [-9, -170],
      ],
      10.5,
    ) +
    finger(
      [
        [9, -82],
        [13, -128],
        [16, -164],
      ],
      10,
    ) +
    finger(
      [
        [23, -72],
        [33, -108],
        [40, -136],
      ],
      8.6,
    ) +
    finger(
      [
        [-18, -22],
        [-48, -48],
        [-62, -84],
      ],
      11,
    )
  }"/></g>`;
};
/**
 * The nine beams fan out from one point, (450, 150), near the bright middle of the sky, and end
 * between x -310 and 1210. The smaller hands go first and share an opacity, so they look further
 * away.
 */
const hands = scene(
  'hands',
  radial(
    'sky',
    [
      [0, '#FFF6DC'],
      [0.22, '#FFCB6B'],
      [0.5, '#E0662F'],
      [0.78, '#6B1A60'],
      [1, '#220530'],
    ],
    [0.5, 0.3, 0.72],
  ) + rim('rim', '#FFE8B8', [0, -4]),
  fill('url(#sky)') +
    Array.from({ length: 9 }, (_, i) =>
      beam([450, 150], [450 + (i - 4) * 190, 640], 46, '#FFF6DC', 0.4),
    ).join('') +
    `<g opacity=".8">${lit(reaching(250, 340, -10, 0.62, '#57163F') + reaching(660, 330, 9, -0.66, '#57163F') + reaching(455, 330, 2, 0.6, '#57163F'))}</g>` +
    lit(
      reaching(140, 430, -14, 0.95, '#2A0830') +
        reaching(350, 400, -6, 1.08, DARK) +
        reaching(570, 410, 7, -1.1, DARK) +
        reaching(775, 440, 16, -0.95, '#2A0830'),
    ),
);

/**
 * File names come from the name given to `scene`, so the order here doesn't affect them; a new
 * scene must be added to this list to be among the exported pictures.
 */
export const pictures: Picture[] = [worship, preach, kids, team, prayer, dance, pastor, redgroup, hands];
