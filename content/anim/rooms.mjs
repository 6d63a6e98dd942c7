// What stands in each room, and the furniture that the look kit does not have as one piece.
import { drawing, emoji, glow, group, kit, oval, path, placed, rect, sticker } from '#content/art/pictures';
import { roomSpots } from '#content/art/roomSpots';
import { roomWalls } from '#content/art/roomWalls';

/** An emoji picture that stands on its origin. */
const prop = (code, size) => ({ ...emoji(code, size), box: [-size / 2, -size * 0.94, size, size] });
const cushion = (colour, turn) =>
  drawing(`cushion-${colour}`, [-42, -70, 84, 78], group(`rotate(${turn} 0 -30)`, rect(-31, -60, 62, 58, 18, colour)));
const lamplight = glow('#FFE9A0', 'lamplight');
const cloth = drawing(
  'cloth',
  [-134, -104, 268, 66],
  path(
    'M-122 -94H122Q128 -94 126 -86L118 -58Q104 -44 90 -58Q76 -44 60 -58Q44 -44 30 -58Q15 -44 0 -58Q-15 -44 -30 -58Q-44 -44 -60 -58Q-76 -44 -90 -58Q-104 -44 -118 -58L-126 -86Q-128 -94 -122 -94Z',
    'coral',
  ),
);
const lemons = [
  [-54, -150],
  [44, -172],
  [-14, -232],
  [10, -150],
  [-46, -204],
].map(([x, y]) => sticker('1f34b', x, y, 44));
const lemonTree = drawing(
  'lemon-tree',
  [-124, -300, 248, 308],
  rect(-44, -62, 88, 58, 18, 'coral') +
    rect(-52, -72, 104, 22, 11, 'coral') +
    rect(-10, -130, 20, 64, 8, 'dark', 'c1') +
    oval(-52, -158, 54, 50, 'leaf') +
    oval(52, -160, 54, 50, 'leaf') +
    oval(0, -212, 76, 74, 'leaf', 'c3') +
    lemons.join(''),
);
const desk = drawing(
  'desk',
  [-130, -132, 260, 142],
  rect(-104, -100, 22, 100, 8, 'dark', 'c1') +
    rect(30, -100, 78, 100, 14, 'wood') +
    rect(40, -84, 58, 32, 9, 'milk', 'c1') +
    rect(40, -44, 58, 32, 9, 'milk', 'c1') +
    rect(-120, -122, 240, 32, 16, 'wood'),
);
const bookcase = drawing(
  'bookcase',
  [-98, -382, 196, 392],
  rect(-88, -372, 176, 372, 20, 'wood') +
    [-356, -238, -120]
      .map((y) => `<rect x="-72" y="${y}" width="144" height="104" rx="10" fill="#7C4330" fill-opacity=".72"/>`)
      .join(''),
);
const spines = [
  [-64, -256, 20, 74, 'coral'],
  [-42, -256, 17, 82, 'mint'],
  [-23, -256, 21, 68, 'gold'],
  [0, -256, 16, 78, 'blue'],
  [18, -256, 20, 70, 'plum'],
  [40, -256, 18, 80, 'pink'],
  [-64, -138, 16, 70, 'plum'],
  [-46, -138, 22, 80, 'leaf'],
  [-22, -138, 17, 64, 'pink'],
  [-64, -20, 22, 76, 'blue'],
  [-40, -20, 16, 66, 'gold'],
  [-22, -20, 20, 80, 'coral'],
  [0, -20, 17, 70, 'mint'],
  [19, -20, 22, 78, 'plum'],
];
const books = drawing(
  'books',
  [-74, -350, 148, 338],
  spines.map(([x, y, width, height, colour]) => rect(x, y - height, width, height, 4, colour, 'c1')).join(''),
);
const flowerBench = drawing(
  'bench',
  [-150, -112, 300, 122],
  rect(-124, -70, 20, 70, 8, 'dark', 'c1') +
    rect(104, -70, 20, 70, 8, 'dark', 'c1') +
    rect(-140, -102, 280, 26, 13, 'wood') +
    rect(-130, -44, 260, 22, 11, 'wood'),
);
const stones = drawing(
  'stones',
  [-250, -60, 500, 120],
  [
    [-172, 20, 62, 22],
    [-84, -22, 56, 20],
    [8, 22, 64, 23],
    [102, -20, 58, 21],
    [186, 22, 52, 20],
  ]
    .map(([x, y, rx, ry]) => oval(x, y, rx, ry, 'milk'))
    .join(''),
);
const window = kit('window');
const curtains = (colour) => kit('curtains', { mint: colour });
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
const buntings = kit('garland', {}, { scale: 1.4 });
const rug = kit('rug', {}, { scale: 1.25 });
const plank = kit('wall-plank');

const hangs = { comes: 'drop', lives: 'hang' };
const alive = { lives: 'breathe' };
const shines = { comes: 'pop', lives: 'shine', alpha: 0.7 };

const neighbour = (code, coat, apron) =>
  kit(
    'person',
    { coral: coat, milk: apron },
    { name: `neighbour-${code}`, wrap: (svg) => svg.replaceAll('1f430', code) },
  );

const riverside = drawing(
  'riverside',
  [-375, -667, 750, 1334],
  `<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8FD8FF"/><stop offset=".5" stop-color="#EAFBFF"/></linearGradient><rect x="-375" y="-667" width="750" height="1334" fill="url(#air)"/>
<linearGradient id="river" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8ED8FF"/><stop offset="1" stop-color="#4FA9EE"/></linearGradient>` +
    oval(-240, 130, 330, 170, '#BDE7A0', 'c3') +
    oval(270, 140, 360, 190, '#A4DE8C', 'c3') +
    '<rect x="-375" y="110" width="750" height="240" fill="url(#river)"/><path d="M-330 170h90M-120 220h120M120 160h100M220 260h110M-260 290h70" stroke="#fff" stroke-opacity=".6" stroke-width="7" stroke-linecap="round"/>' +
    path('M-420 350Q-200 250 20 300T420 270V760H-420z', 'leaf', '') +
    '<path d="M-420 358Q-200 258 20 308T420 278" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="9"/>' +
    sticker('2600-fe0f', 230, -500, 150) +
    sticker('2601-fe0f', -210, -470, 200) +
    sticker('1f333', -300, 40, 210) +
    sticker('1f333', 320, 50, 180),
  { scale: 1.5, whole: true },
);
const pavilion = drawing(
  'pavilion',
  [-190, -372, 380, 384],
  rect(-150, -34, 300, 34, 14, 'milk') +
    [-128, -46, 30, 112].map((x) => rect(x, -232, 18, 204, 8, 'wood', 'c1')).join('') +
    rect(-128, -92, 258, 16, 8, 'wood', 'c1') +
    path(
      'M-176 -214L-40 -318H40L176 -214Q184 -198 166 -196H-166Q-184 -198 -176 -214z',
      'coral',
      'c3',
      'stroke-linejoin="round"',
    ) +
    oval(0, -336, 18, 22, 'gold'),
);

/** A plant or a thing that is always there, standing at x, y of the 750 x 1334 room. */
const stands = (code, x, y, size) =>
  `<ellipse cx="${x}" cy="${y - size * 0.05}" rx="${size * 0.4}" ry="${size * 0.08}" fill="#4A2A3C" fill-opacity=".24"/>` +
  sticker(code, x, y - size * 0.45, size);
const hung = (code, x, y, size) =>
  `<rect x="${x - size * 0.44}" y="${y - size * 0.34}" width="${size * 0.88}" height="${size * 0.76}" rx="8" fill="#4A2A3C" fill-opacity=".16"/>` +
  sticker(code, x, y, size);

const rugOf = (colour) =>
  kit('rug', {}, { name: `rug-${colour}`, scale: 1.25, wrap: (svg) => svg.replaceAll('#8FDCC8', colour) });
const smallTable = kit('table', {}, { name: 'table' });

/**
 * The rooms by their id. `spots` says where an object stands, `objects` what its levels add, in the order in which they
 * are bought; the objects stand back to front.
 */
const furnished = {
  1060001: {
    walls: roomWalls('peach', hung('1f5bc-fe0f', 552, 304, 108), stands('1fab4', 704, 888, 122)),
    objects: {
      window: [
        [
          [window, [0, 0], { comes: 'pop' }],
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
        [[rug, [0, 0], { comes: 'unroll' }]],
        [
          [kit('armchair', { mint: 'blue' }), [222, 0]],
          [smallTable, [-6, -22]],
          [prop('1f490', 92), [-42, 66], { lives: 'sway' }],
          [prop('2615', 58), [44, 66]],
          [prop('1f9f6', 60), [140, -74]],
        ],
      ],
    },
  },
  1060002: {
    walls: roomWalls('mint', stands('1f9fa', 52, 940, 96)),
    objects: {
      wall: [
        [
          [window, [0, 0], { scale: 0.9, comes: 'pop' }],
          [valance, [0, 250], hangs],
        ],
        [
          [plank, [250, 181], { comes: 'pop', scale: 0.94 }],
          [prop('1fab4', 78), [190, 190], { lives: 'sway' }],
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
        ].map(([code, x, y]) => [emoji(code, 40), [x, y], { comes: 'pop' }]),
      ],
      table: [
        [
          [rugOf('#FFD98A'), [0, -6], { comes: 'unroll', scale: 0.92 }],
          [kit('table'), [0, 0], { scale: 1.08 }],
        ],
        [[cloth, [0, 0], { comes: 'drop', scale: 1.08 }]],
        [
          [buntings, [10, 826], { ...hangs, secret: true }],
          [emoji('1f388', 84), [-116, 152], { comes: 'pop', lives: 'sway' }],
          [emoji('1f388', 70), [122, 142], { comes: 'pop', lives: 'sway' }],
          [prop('1f382', 128), [0, 96], alive],
          [prop('1f381', 74), [150, -40]],
        ],
      ],
    },
  },
  1060003: {
    walls: roomWalls('lilac', hung('1f5bc-fe0f', 590, 292, 104), stands('1f9fa', 62, 896, 104)),
    objects: {
      window: [
        [
          [window, [0, 0], { comes: 'pop' }],
          [curtains('pink'), [0, 10], hangs],
        ],
        [[buntings, [60, 352], hangs]],
      ],
      wall: [
        [[plank, [0, 0], { scale: 0.9, comes: 'pop' }]],
        [[prop('1f3fa', 78), [-50, 9]]],
        [[prop('1f335', 84), [36, 9], { lives: 'sway' }]],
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
          [prop('1f56f-fe0f', 74), [-22, 106], { lives: 'flicker' }],
          [lamplight, [-22, 168], { ...shines, scale: 0.9 }],
        ],
        [[prop('23f0', 56), [28, 106], { lives: 'sway' }]],
      ],
      floor: [
        [[rugOf('#FFB9CB'), [0, 0], { comes: 'unroll' }]],
        [
          [prop('1f408-200d-2b1b', 130), [-60, -34], alive],
          [prop('1f9f6', 56), [36, -46]],
        ],
      ],
    },
  },
  1060004: {
    walls: roomWalls('butter', placed(kit('garland'), 375, 180), stands('1fab4', 706, 872, 132)),
    objects: {
      wall: [
        [[drawing('picture', [-88, -88, 176, 176], sticker('1f5bc-fe0f', 0, 0, 170)), [0, 0], { comes: 'pop' }]],
        [
          [plank, [176, -70], { comes: 'pop', scale: 0.66 }],
          [prop('1f570-fe0f', 112), [176, -63], { comes: 'pop', lives: 'sway' }],
        ],
      ],
      shelf: [[[bookcase, [0, 0]]], [[books, [0, 0], { comes: 'drop' }]], [[prop('1f52d', 140), [136, -24]]]],
      desk: [
        [[desk, [0, 0], { scale: 1.1 }]],
        [
          [kit('lamp'), [-74, 132], { scale: 0.36 }],
          [lamplight, [-74, 234], { ...shines, scale: 0.7 }],
          [prop('1f4da', 72), [64, 130]],
        ],
      ],
      floor: [
        [[rugOf('#9CCBF7'), [0, 0], { comes: 'unroll' }]],
        [[prop('1f9f6', 66), [-30, -56]]],
        [[prop('1f415', 140), [-98, -30], alive]],
      ],
      seat: [[[kit('armchair'), [0, 0]]], [[cushion('gold', -8), [0, 56]]]],
    },
  },
  1060005: {
    walls: roomWalls('sky', stands('1fab4', 48, 906, 140), stands('1f335', 716, 960, 104)),
    objects: {
      window: [[-124, 124].map((x) => [window, [x, 0], { scale: 0.95, comes: 'pop' }]), [[buntings, [20, 366], hangs]]],
      tree: [
        [[lemonTree, [0, 0], alive]],
        [
          [prop('1fab9', 76), [-8, 264]],
          [prop('1f425', 50), [-8, 292], alive],
        ],
      ],
      bench: [
        [[flowerBench, [0, 0]]],
        [-96, -26].map((x) => [prop('1f33c', 88), [x, 94], { lives: 'sway' }]),
        [46, 106].map((x) => [prop('1f337', 96), [x, 94], { lives: 'sway' }]),
      ],
      floor: [
        [[stones, [0, 0], { comes: 'pop' }]],
        [[prop('26f2', 180), [-190, -90], alive]],
        [[neighbour('1f438', 'plum', 'gold'), [-30, -64], alive]],
      ],
      tea: [
        [[kit('table'), [0, 0], { scale: 0.84 }]],
        [
          [prop('1fad6', 84), [-50, 76]],
          [prop('1f370', 68), [24, 76]],
          [prop('1f9c1', 52), [76, 76]],
        ],
      ],
    },
  },
};

export const rooms = {
  ...Object.fromEntries(
    Object.entries(furnished).map(([id, { walls, objects }]) => [
      id,
      {
        walls,
        objects: Object.fromEntries(
          Object.entries(roomSpots[id]).map(([name, { at }]) => [name, { spot: at, levels: objects[name] }]),
        ),
      },
    ]),
  ),
  1069001: {
    folder: 'remote/-activityroom',
    walls: riverside,
    objects: {
      boat: { spot: [-150, -10], levels: [[[prop('26f5', 190), [0, 0], { comes: 'pop', lives: 'sway' }]]] },
      pavilion: {
        spot: [90, -190],
        levels: [[[pavilion, [0, 0]]], [-96, 96].map((x) => [emoji('1f3ee', 74), [x, 164], hangs])],
      },
      prints: {
        spot: [-210, -270],
        levels: [
          [
            [-60, 0, 20],
            [0, 34, -10],
            [58, 14, 24],
          ].map(([x, y, turn]) => [emoji('1f43e', 64), [x, y], { comes: 'pop', turn }]),
        ],
      },
      picnic: {
        spot: [60, -420],
        levels: [
          [
            [
              kit('rug', {}, { name: 'cloth', wrap: (svg) => svg.replaceAll('#8FDCC8', '#FFA08C') }),
              [0, 0],
              { comes: 'unroll', scale: 0.7 },
            ],
            [prop('1f9fa', 108), [-40, 0]],
            [prop('1f349', 70), [56, -6]],
          ],
        ],
      },
    },
  },
};
