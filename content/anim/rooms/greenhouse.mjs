// 花房, the greenhouse: a lemon tree and a pond with wet footprints beside it.

import { squeeze, zoom } from '#content/anim/moves';
import { at, track } from '#content/anim/skeleton';
import { drawing, emoji, group, oval, path, rect, sticker } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import { alive, dawns, hangs, hops, prop, stands } from './parts.mjs';

const pot = (x, y, width, colour) =>
  path(
    `M${x - width * 0.4} ${y - width * 0.66}H${x + width * 0.4}L${x + width * 0.3} ${y - 5}Q${x + width * 0.29} ${y} ${x + width * 0.22} ${y}H${x - width * 0.22}Q${x - width * 0.29} ${y} ${x - width * 0.3} ${y - 5}z`,
    colour,
    'c1',
  ) + rect(x - width * 0.47, y - width * 0.78, width * 0.94, width * 0.26, width * 0.12, colour, 'c1');
const potted = (code, size, colour) =>
  drawing(
    `potted-${code}-${colour}`,
    [-size * 0.6, -size * 1.5, size * 1.2, size * 1.54],
    sticker(code, 0, -size * 0.92, size) + pot(0, 0, size * 0.72, colour),
  );

const stage = drawing(
  'flower-stage',
  [-140, -176, 280, 186],
  [-118, 100].map((x) => rect(x, -156, 18, 156, 8, 'dark', 'c1')).join('') +
    rect(-132, -168, 264, 26, 13, 'milk') +
    rect(-132, -84, 264, 26, 13, 'milk') +
    rect(-124, -20, 248, 16, 8, 'milk', 'c1'),
);

const lemons = [
  [-66, -176],
  [46, -196],
  [-20, -262],
  [8, -168],
  [-54, -226],
  [70, -152],
  [34, -250],
].map(([x, y]) => sticker('1f34b', x, y, 46));
const lemonTree = drawing(
  'lemon-tree',
  [-132, -330, 264, 340],
  pot(0, 0, 116, 'coral') +
    path('M-9 -84Q-4 -120 -10 -160H12Q6 -120 10 -84z', 'dark', 'c1') +
    oval(-58, -176, 60, 54, 'leaf') +
    oval(60, -178, 60, 56, 'leaf') +
    oval(0, -236, 86, 82, 'leaf', 'c3') +
    lemons.join(''),
);

const leaves = (places) =>
  places
    .map(([x, y, size, turn]) =>
      group(`translate(${x} ${y}) rotate(${turn})`, oval(0, 0, size, size * 0.6, 'leaf', 'c1')),
    )
    .join('');
/** A flower basket that hangs from the roof on three ropes. */
const basket = (name, blossoms) =>
  drawing(
    name,
    [-84, -8, 168, 250],
    '<path d="M0 0L-44 96M0 0L44 96M0 0V96" stroke="#B08A5A" stroke-width="4" stroke-linecap="round"/>' +
      path('M-58 92H58Q56 146 0 146T-58 92z', 'wood', 'c1') +
      leaves([
        [-50, 90, 26, 20],
        [-18, 80, 28, -12],
        [20, 80, 28, 12],
        [52, 92, 26, -20],
        [-62, 124, 19, 64],
        [-56, 156, 17, 80],
        [-62, 186, 14, 70],
        [62, 122, 19, -64],
        [58, 152, 16, -80],
        [28, 112, 22, 30],
        [-26, 114, 22, -24],
      ]) +
      blossoms.map(([code, x, y, size]) => sticker(code, x, y, size)).join(''),
  );
const pinkBasket = basket('pink-basket', [
  ['1f338', -40, 78, 40],
  ['1f338', 2, 66, 46],
  ['1f338', 42, 80, 40],
  ['1f338', -60, 146, 28],
  ['1f338', 20, 108, 30],
]);
const goldBasket = basket('gold-basket', [
  ['1f33c', -34, 72, 44],
  ['1f33c', 14, 62, 50],
  ['1f33c', 50, 86, 38],
  ['1f33c', 58, 140, 26],
]);

const around = Array.from({ length: 15 }, (_, i) => {
  const turn = (i / 15) * Math.PI * 2 + 0.2;
  return [Math.cos(turn) * 150, Math.sin(turn) * 54, 25 + ((i * 7) % 9), i % 3 ? '#EADFD6' : '#D9CBD3'];
}).sort((a, b) => a[1] - b[1]);
const pebbles = (front) =>
  around
    .filter(([, y]) => y > 6 === front)
    .map(([x, y, size, colour]) => oval(x, y, size, size * 0.66, colour, 'c1'))
    .join('');
const pool = drawing(
  'pool',
  [-190, -84, 380, 172],
  `<radialGradient id="deep"><stop offset="0" stop-color="#6FD3F2"/><stop offset="1" stop-color="#38A5DE"/></radialGradient>${pebbles(false)}<ellipse rx="146" ry="53" fill="url(#deep)"/><path d="M-92 -16Q-60 -28 -24 -22M-104 10Q-74 24 -34 20M40 -30Q74 -28 100 -12M30 30Q60 32 84 22" fill="none" stroke="#fff" stroke-opacity=".65" stroke-width="5" stroke-linecap="round"/>${pebbles(true)}`,
);
const pads = drawing(
  'lily-pads',
  [-64, -34, 128, 68],
  group('translate(-26 6)', path('M0 0L34 -9A35 15 0 1 0 35 5z', 'leaf', 'c1')) +
    group('translate(34 -12) scale(.7)', path('M0 0L34 -9A35 15 0 1 0 35 5z', 'leaf', 'c1')),
);
/** The carp from the side, while it jumps. */
const carp = drawing(
  'carp',
  [-62, -50, 124, 64],
  path('M22 -20Q44 -44 56 -42Q50 -22 56 -4Q40 -6 22 -16z', 'coral', 'c1') +
    path('M-56 -16Q-36 -46 2 -40Q26 -34 32 -18Q20 0 -8 2Q-40 4 -56 -16z', 'milk', 'c1') +
    path('M-34 -34Q-14 -46 6 -39Q2 -22 -16 -22Q-30 -22 -34 -34z', 'coral', '') +
    path('M10 -10Q18 -24 30 -18Q24 -4 12 -4z', 'coral', '') +
    path('M-14 -40Q-2 -56 12 -50Q12 -42 6 -38z', 'coral', 'c1') +
    '<circle cx="-42" cy="-20" r="4" fill="#4A2A3C"/>',
);
const ripple = drawing(
  'ripple',
  [-52, -14, 104, 28],
  '<ellipse rx="44" ry="9" fill="none" stroke="#fff" stroke-width="6" stroke-opacity=".9"/>',
);
/** The carp falls into the water and later jumps out of it again. */
const leaps = {
  lasts: 4.8,
  moves: (bone) => [
    track(bone, 'x', [0, 0], [0.7, -46, 'sineInOut'], [0.71, 66, 'step'], [3.4, 66], [4.2, 0, 'quadOut']),
    track(bone, 'y', [0, 0], [0.7, -64, 'quadIn'], [3.4, -64], [4.2, 0, 'quadOut']),
    track(bone, 'rotate', [0, 0], [0.7, 46, 'sineIn'], [0.71, -48, 'step'], [3.4, -48], [4.2, 0, 'sineOut'], [4.8, 0]),
    track(bone, 'alpha', [0, 1], [0.55, 1], [0.7, 0], [3.4, 0], [3.55, 1]),
  ],
};
const spreads = (from) => ({
  lasts: 4.8,
  moves: (bone) =>
    at(from, [
      zoom(bone, [0, 0.3], [0.8, 1.3, 'quadOut'], [0.81, 1, 'step']),
      track(bone, 'alpha', [0, 0.9], [0.8, 0]),
    ]),
});
/** Wet footprints of webbed feet, as a clue for a later part of the story. */
const prints = drawing(
  'wet-prints',
  [-120, -60, 240, 120],
  [
    [-84, 30, 64],
    [-38, 40, 96],
    [10, 20, 70],
    [60, 26, 100],
    [100, -2, 72],
  ]
    .map(([x, y, turn]) =>
      group(
        `translate(${x} ${y}) scale(1 .6) rotate(${turn})`,
        '<path d="M0 13Q-8 10 -7 2L-15 -11L-6 -7L0 -17L6 -7L15 -11L7 2Q8 10 0 13z" fill="#4FA9D8" fill-opacity=".62" stroke="#4FA9D8" stroke-opacity=".62" stroke-width="4" stroke-linejoin="round"/>',
      ),
    )
    .join(''),
  { whole: true },
);

const teaTable = drawing(
  'tea-table',
  [-104, -116, 208, 126],
  oval(0, -8, 44, 13, 'milk', 'c1') +
    rect(-9, -84, 18, 78, 8, 'milk', 'c1') +
    path(
      'M-92 -92Q-92 -46 -78 -38Q-64 -28 -50 -38Q-36 -26 -20 -36Q0 -26 20 -36Q36 -26 50 -38Q64 -28 78 -38Q92 -46 92 -92z',
      'pink',
      'c1',
    ) +
    oval(0, -92, 96, 22, '#FFE3EA', 'c1'),
);
/** The loop of a butterfly: it flies in a wide curve and beats its wings. */
const flutters = (wide, high, late = 0) => ({
  lasts: 9.6,
  moves: (bone) => {
    const turn = Array.from({ length: 25 }, (_, i) => (i / 24) * Math.PI * 2);
    const path = (value) => turn.map((angle, i) => [i * 0.4, value(angle) - value(0), 'linear']);
    return [
      track(bone, 'x', ...path((angle) => Math.sin(angle + late) * wide)),
      track(bone, 'y', ...path((angle) => Math.sin(2 * angle + late) * high + Math.sin(angle * 6) * 7)),
      Array.from({ length: 24 }, (_, i) => at(i * 0.4, squeeze(bone, [0.2, 0.5, 1.04], [0.4, 1, 1]))),
    ];
  },
});
/** Three patches of sunlight on the floor. */
const sunbeams = `<g fill="#FFFBE6" fill-opacity=".55" filter="url(#soft)">${[110, 300, 500]
  .map((x) => `<path d="M${x} 790h92l${(x - 330) * 0.5 + 20} 300h-130z"/>`)
  .join('')}</g>`;

export const greenhouse = {
  walls: roomWalls('garden', sunbeams, stands('1fab4', 34, 930, 132)),
  objects: {
    hang: [
      [
        [pinkBasket, [-142, -22], hangs],
        [goldBasket, [132, 10], hangs],
      ],
      [
        [emoji('1f98b', 62), [96, -240], { entry: 'pop', idle: flutters(84, 30) }],
        [emoji('1f98b', 46), [-6, -196], { entry: 'pop', idle: flutters(-70, 40, 1), turn: 20 }],
      ],
    ],
    bench: [
      [[stage, [0, 0]]],
      [-84, 0, 84].map((x, i) => [potted('1f33c', 74, ['coral', 'gold', 'mint'][i]), [x, 164], { idle: 'sway' }]),
      [-64, 64].map((x, i) => [potted('1f337', 76, ['blue', 'plum'][i]), [x, 80], { idle: 'sway' }]),
    ],
    tree: [
      [[lemonTree, [0, 0], alive]],
      [
        [prop('1fab9', 80), [-8, 300]],
        [prop('1f425', 54), [-8, 330], { idle: hops(4.8, 0.6, 1.2) }],
      ],
    ],
    pond: [
      [[pool, [0, 0], { entry: 'unroll' }]],
      [
        [pads, [-72, -8], { entry: 'pop' }],
        [prop('1fab7', 62), [-92, -6], { entry: 'pop', idle: 'sway' }],
      ],
      [
        [prints, [236, -58], { ...dawns, alpha: 1, z: 1 }],
        [ripple, [-2, -6], { ...dawns, alpha: 0, idle: spreads(0.7) }],
        [ripple, [110, -8], { ...dawns, alpha: 0, idle: spreads(3.4) }],
        [carp, [52, 42], { entry: 'pop', idle: leaps }],
      ],
    ],
    tea: [
      [[teaTable, [0, 0]]],
      [
        [prop('1fad6', 78), [-46, 90]],
        [prop('1f370', 66), [22, 84]],
        [prop('2615', 48), [66, 92]],
      ],
    ],
  },
};
