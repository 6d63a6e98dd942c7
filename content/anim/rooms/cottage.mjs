// The first three rooms: 客厅 (living room), 厨房 (kitchen) and 卧室 (bedroom).
import { drawing, emoji, kit, oval, path, rect } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import {
  alive,
  buntings,
  curtains,
  cushion,
  hangs,
  hung,
  lamplight,
  plank,
  prop,
  rug,
  rugOf,
  shines,
  stands,
  window,
} from './parts.mjs';

const cloth = drawing(
  'cloth',
  [-134, -104, 268, 66],
  path(
    'M-122 -94H122Q128 -94 126 -86L118 -58Q104 -44 90 -58Q76 -44 60 -58Q44 -44 30 -58Q15 -44 0 -58Q-15 -44 -30 -58Q-44 -44 -60 -58Q-76 -44 -90 -58Q-104 -44 -118 -58L-126 -86Q-128 -94 -122 -94Z',
    'coral',
  ),
);
const valance = drawing(
  'valance',
  [-150, -34, 300, 92],
  [-3, -2, -1, 0, 1, 2, 3]
    .map((i) =>
      path(`M${i * 40 - 20} -12H${i * 40 + 20}V34A20 18 0 0 1 ${i * 40 - 20} 34z`, i % 2 ? 'milk' : 'coral', 'c1'),
    )
    .join('') +
    rect(-146, -24, 292, 18, 9, 'wood', 'c1') +
    oval(-144, -15, 11, 11, 'gold', 'c1') +
    oval(144, -15, 11, 11, 'gold', 'c1'),
);
const smallTable = kit('table', {}, { name: 'table' });

export const livingRoom = {
  walls: roomWalls('peach', hung('1f5bc-fe0f', 552, 304, 108), stands('1fab4', 704, 888, 122)),
  objects: {
    window: [
      [
        [window, [0, 0], { entry: 'pop' }],
        [curtains('mint'), [0, 10], hangs],
      ],
      [[buntings, [107, 372], hangs]],
    ],
    corner: [
      [
        [kit('lamp'), [-500, -80]],
        [lamplight, [-500, 198], { ...shines, scale: 1.5 }],
      ],
      [[kit('shelf'), [0, 0]]],
    ],
    sofa: [
      [[kit('sofa'), [0, 0]]],
      [
        [prop('1f408', 124), [14, 66], alive],
        [cushion('mint', 9), [86, 64]],
      ],
    ],
    floor: [
      [[rug, [0, 0], { entry: 'unroll' }]],
      [
        [kit('armchair', { mint: 'blue' }), [222, 0]],
        [smallTable, [-6, -22]],
        [prop('1f490', 92), [-42, 66], { idle: 'sway' }],
        [prop('2615', 58), [44, 66]],
        [prop('1f9f6', 60), [140, -74]],
      ],
    ],
  },
};

export const kitchen = {
  walls: roomWalls('mint', stands('1f9fa', 52, 940, 96)),
  objects: {
    wall: [
      [
        [window, [0, 0], { scale: 0.9, entry: 'pop' }],
        [valance, [0, 250], hangs],
      ],
      [
        [plank, [250, 181], { entry: 'pop', scale: 0.94 }],
        [prop('1fab4', 78), [190, 190], { idle: 'sway' }],
        [prop('1f36f', 64), [256, 190]],
        [prop('1f9c2', 54), [312, 190]],
      ],
    ],
    counter: [
      [[kit('kitchen-counter', {}, { scale: 1.6 }), [0, 0], { scale: 0.74 }]],
      [[prop('1f372', 96), [-150, 144], alive]],
      [
        [prop('1fad6', 92), [6, 144]],
        [prop('2615', 60), [86, 144]],
        [prop('2615', 60), [144, 144]],
      ],
    ],
    fridge: [
      [[kit('fridge'), [0, 0]]],
      [
        ['1f34b', -30, 300],
        ['1f353', 8, 270],
        ['2b50', -34, 180],
        ['2764-fe0f', 4, 146],
      ].map(([code, x, y]) => [emoji(code, 40), [x, y], { entry: 'pop' }]),
    ],
    table: [
      [
        [rugOf('#FFD98A'), [0, -6], { entry: 'unroll', scale: 0.92 }],
        [kit('table'), [0, 0], { scale: 1.08 }],
      ],
      [[cloth, [0, 0], { entry: 'drop', scale: 1.08 }]],
      [
        [buntings, [10, 826], { ...hangs, secret: true }],
        [emoji('1f388', 84), [-116, 152], { entry: 'pop', idle: 'sway' }],
        [emoji('1f388', 70), [122, 142], { entry: 'pop', idle: 'sway' }],
        [prop('1f382', 128), [0, 96], alive],
        [prop('1f381', 74), [150, -40]],
      ],
    ],
  },
};

export const bedroom = {
  walls: roomWalls('lilac', hung('1f5bc-fe0f', 590, 292, 104), stands('1f9fa', 62, 896, 104)),
  objects: {
    window: [
      [
        [window, [0, 0], { entry: 'pop' }],
        [curtains('pink'), [0, 10], hangs],
      ],
      [[buntings, [60, 352], hangs]],
    ],
    wall: [
      [[plank, [0, 0], { scale: 0.9, entry: 'pop' }]],
      [[prop('1f3fa', 78), [-50, 9]]],
      [[prop('1f335', 84), [36, 9], { idle: 'sway' }]],
    ],
    bed: [
      [[kit('bed'), [0, 0]]],
      [
        [cushion('pink', -9), [-70, 116]],
        [prop('1f9f8', 118), [74, 112], alive],
      ],
    ],
    stand: [
      [[kit('nightstand'), [0, 0]]],
      [
        [prop('1f56f-fe0f', 74), [-22, 106], { idle: 'flicker' }],
        [lamplight, [-22, 168], { ...shines, scale: 0.9 }],
      ],
      [[prop('23f0', 56), [28, 106], { idle: 'sway' }]],
    ],
    floor: [
      [[rugOf('#FFB9CB'), [0, 0], { entry: 'unroll' }]],
      [
        [prop('1f408-200d-2b1b', 130), [-60, -34], alive],
        [prop('1f9f6', 56), [36, -46]],
      ],
    ],
  },
};
