// 枫叶湖, the room of the autumn cup: a camp by a lake. In the finished room it is evening, with sky lanterns.

import { spin, sway } from '#content/anim/moves';
import { drawing, emoji, glow, group, oval, path, puff, rect, sticker } from '#content/art/pictures';
import { bulbs, cloud, EXTRA_HEIGHT, EXTRA_WIDTH, waves } from './outdoors.mjs';
import { alive, dawns, neighbour, prop, rises } from './parts.mjs';

const LEAVES = ['#F0843C', '#F6B23E', '#E0603C', '#F3993A', '#D9A63C', '#EE7444'];
/** A row of round trees from the left to the right edge. */
const wood = (y, size, first) =>
  Array.from({ length: Math.ceil(1100 / size) }, (_, i) => {
    const x = -550 + i * size;
    const top = size * (0.86 + ((i * 7 + first) % 4) * 0.1);
    const colour = LEAVES[(i * 5 + first) % LEAVES.length];
    return `<ellipse cx="${x}" cy="${y - top * 0.5}" rx="${size * 0.66}" ry="${top * 0.78}" fill="${colour}"/><ellipse cx="${x - size * 0.16}" cy="${y - top * 0.74}" rx="${size * 0.3}" ry="${top * 0.28}" fill="#fff" fill-opacity=".2"/>`;
  }).join('');
const SHORE = 'M-560 96Q-380 60 -250 120T60 196T330 168Q460 150 560 184V900H-560z';
const lakeInAutumn = drawing(
  'lake',
  [-EXTRA_WIDTH, -EXTRA_HEIGHT, 750 + 2 * EXTRA_WIDTH, 1334 + 2 * EXTRA_HEIGHT],
  group(
    'translate(375 667)',
    `<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#79C3EE"/><stop offset=".6" stop-color="#D3EEF8"/><stop offset="1" stop-color="#FFF1D2"/></linearGradient><rect x="-525" y="-827" width="1050" height="760" fill="url(#air)"/>
<linearGradient id="lake" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#E9B27C"/><stop offset=".2" stop-color="#7DBFCB"/><stop offset=".6" stop-color="#5CB4CF"/><stop offset="1" stop-color="#A9E0DC"/></linearGradient>
<linearGradient id="grass" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#DDD873"/><stop offset=".45" stop-color="#C2C75A"/><stop offset="1" stop-color="#98AC4A"/></linearGradient>`,
    cloud(-210, -470, 1.1),
    cloud(220, -540, 0.9),
    cloud(-40, -330, 0.7),
    cloud(470, -380, 1),
    cloud(-480, -560, 1),
    '<path d="M-525 -150Q-390 -300 -250 -196Q-110 -290 40 -186Q210 -310 360 -200Q450 -250 525 -196V-60H-525z" fill="#BFC7D8" fill-opacity=".75"/>',
    `<g opacity=".62">${wood(-96, 62, 2)}</g>`,
    wood(-64, 88, 0),
    '<rect x="-525" y="-74" width="1050" height="420" fill="url(#lake)"/>',
    waves('M-470 -34h80M-300 -46h60M-90 -30h110M120 -48h70M300 -24h100M-420 16h60M-210 28h90M40 12h70M230 36h120', 0.5),
    waves('M-150 68h80M90 90h130M330 100h90', 0.4),
    `<path d="${SHORE}" fill="#A98B4C"/><g transform="translate(0 14)"><path d="${SHORE}" fill="url(#grass)"/></g>`,
    '<path d="M-300 330q8 -22 16 0M-284 330q8 -26 16 0M-70 300q8 -22 16 0M-54 300q8 -26 16 0M270 268q8 -22 16 0M286 268q8 -26 16 0M-230 600q8 -22 16 0M-214 600q8 -26 16 0M180 640q8 -22 16 0M196 640q8 -26 16 0" fill="none" stroke="#7F9440" stroke-width="6" stroke-linecap="round"/>',
    ...[
      ['1f342', -330, 420, 40],
      ['1f342', -40, 250, 38],
      ['1f342', 310, 330, 36],
      ['1f342', -130, 560, 44],
      ['1f342', 60, 600, 40],
      ['1f342', 300, 560, 40],
      ['1f342', -290, 640, 46],
      ['1f344', -318, 520, 54],
    ].map((leaf) => sticker(...leaf)),
  ),
  { scale: 1.2, whole: true },
);

// ---- the maple and its swing

const maple = drawing(
  'maple',
  [-176, -366, 352, 376],
  path('M-44 0Q-22 -40 -24 -190H26Q24 -40 48 0Q0 14 -44 0z', 'dark', 'c2') +
    path('M10 -150Q70 -176 108 -214L122 -196Q84 -146 16 -118z', 'dark', 'c1') +
    path(
      'M-112 -168Q-176 -186 -160 -236Q-166 -292 -104 -290Q-92 -350 -28 -338Q18 -376 62 -332Q126 -336 128 -278Q178 -252 154 -206Q136 -164 88 -184Q52 -156 14 -180Q-24 -150 -58 -176Q-84 -156 -112 -168z',
      '#EE7A3A',
      'c3',
    ) +
    '<g fill="#FFC163" fill-opacity=".75"><ellipse cx="-84" cy="-258" rx="40" ry="24"/><ellipse cx="6" cy="-308" rx="44" ry="22"/><ellipse cx="90" cy="-270" rx="30" ry="20"/></g><g fill="#C9472F" fill-opacity=".4"><ellipse cx="-40" cy="-206" rx="44" ry="16"/><ellipse cx="62" cy="-214" rx="48" ry="16"/></g>',
);
/** The swing. Its origin is the upper end of its ropes. */
const swing = drawing(
  'swing',
  [-52, -6, 104, 152],
  '<path d="M-34 0V126M34 0V126" stroke="#FFEBC2" stroke-width="6" stroke-linecap="round"/>' +
    rect(-46, 120, 92, 18, 8, 'wood', 'c1'),
);
const swinger = drawing('swinger', [-40, 40, 80, 90], sticker('1f43f-fe0f', 0, 86, 78));
const swings = { lasts: 2.4, moves: (bone) => sway(bone, 5) };
const falls = (from, x) => ({
  entry: 'dawn',
  secret: true,
  alpha: 0,
  idle: rises(9.6, from, [x, -190], 4),
});

// ---- the pier, the canoe and the evening sky

const pier = drawing(
  'pier',
  [-134, -48, 268, 94],
  [-112, -8, 96].map((x) => rect(x, -10, 16, 50, 7, 'dark', 'c1')).join('') +
    rect(-126, -22, 252, 34, 12, 'wood') +
    '<path d="M-84 -20v28M-42 -20v28M0 -20v28M42 -20v28M84 -20v28" stroke="#7C4330" stroke-opacity=".45" stroke-width="4"/>' +
    [-118, 102].map((x) => rect(x, -42, 16, 36, 7, 'wood', 'c1')).join(''),
);
const canoe = drawing(
  'canoe',
  [-116, -62, 232, 76],
  '<ellipse cx="0" cy="4" rx="98" ry="8" fill="#2A7F9C" fill-opacity=".35"/>' +
    path('M-108 -46Q-60 -30 0 -30T108 -46Q100 4 46 4H-46Q-100 4 -108 -46z', 'leaf', 'c2') +
    '<path d="M-96 -37Q-50 -47 0 -47T96 -37Q50 -27 0 -27T-96 -37z" fill="#6E4A2E"/>' +
    [-44, 30].map((x) => rect(x, -44, 16, 17, 5, 'wood', 'c1')).join('') +
    group('rotate(-62 0 -40)', rect(-4, -66, 8, 84, 4, 'gold', 'c1'), oval(0, 24, 11, 18, 'gold', 'c1')),
);
/** Evening light over the sky and the lake, behind all furniture. */
const dusk = drawing(
  'lake-dusk',
  [-560, -940, 1120, 1130],
  `<filter id="far" x="-10%" y="-10%" width="120%" height="120%"><feGaussianBlur stdDeviation="14"/></filter><linearGradient id="evening" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#33235F" stop-opacity=".94"/><stop offset=".45" stop-color="#7B458C" stop-opacity=".86"/><stop offset=".74" stop-color="#E0746A" stop-opacity=".56"/><stop offset="1" stop-color="#FFB770" stop-opacity="0"/></linearGradient><rect x="-560" y="-940" width="1120" height="1080" fill="url(#evening)" filter="url(#far)"/>`,
  { scale: 0.5, whole: true },
);
const skyLantern = drawing(
  'sky-lantern',
  [-60, -84, 120, 140],
  '<radialGradient id="warm"><stop offset="0" stop-color="#FFE08A" stop-opacity=".75"/><stop offset="1" stop-color="#FFB04A" stop-opacity="0"/></radialGradient><circle cy="-14" r="58" fill="url(#warm)"/><linearGradient id="paper" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#F7793E"/><stop offset="1" stop-color="#FFE796"/></linearGradient><path d="M-30 -46Q-28 -66 0 -66T30 -46L20 20Q0 28 -20 20z" fill="url(#paper)"/><ellipse cy="20" rx="20" ry="6" fill="#FFF6CF"/>',
  { scale: 1, whole: true },
);
const LANTERNS = [
  [-240, 250, 1],
  [-80, 330, 0.8],
  [10, 250, 1.1],
  [64, 410, 0.7],
  [-150, 440, 0.7],
  [190, 520, 0.85],
  [-20, 500, 0.6],
];
const drifts = (degrees) => ({
  lasts: 9.6,
  moves: (bone) => sway(bone, degrees, { length: 9.6 }),
});

// ---- the windmill on its island

const islet = drawing(
  'islet',
  [-126, -56, 252, 72],
  '<ellipse cx="0" cy="4" rx="120" ry="11" fill="#2A7F9C" fill-opacity=".35"/>' +
    path('M-110 0Q-104 -36 -48 -40Q0 -54 52 -40Q106 -34 110 0Q0 12 -110 0z', '#B9C055', 'c2') +
    [-70, -28, 16, 60].map((x) => oval(x, -8, 24, 14, '#CFC3CF', 'c1')).join(''),
);
const millTower = drawing(
  'mill-tower',
  [-64, -196, 128, 204],
  path('M-54 0L-36 -188H36L54 0Q0 10 -54 0z', 'milk', 'c3') +
    path('M-18 2V-42Q-18 -60 0 -60T18 -42V2z', 'wood', 'c1') +
    rect(-13, -124, 26, 32, 12, '#7CC9FF', 'c1') +
    '<path d="M-13 -108h26" stroke="#fff" stroke-width="4"/>',
);
const millRoof = drawing(
  'mill-roof',
  [-62, -84, 124, 92],
  path('M-54 0Q-46 -46 -6 -72Q0 -78 6 -72Q46 -46 54 0Q0 12 -54 0z', 'coral', 'c2') + oval(0, -24, 11, 11, 'gold', 'c1'),
);
/** The sails of the windmill. They turn around the origin. */
const sails = drawing(
  'mill-sails',
  [-124, -124, 248, 248],
  [0, 90, 180, 270]
    .map((turn) =>
      group(
        `rotate(${turn + 20})`,
        rect(-5, -116, 10, 116, 5, 'wood', 'c1'),
        rect(3, -112, 30, 82, 7, '#FFF4DC', 'c1'),
        '<path d="M6 -92h24M6 -72h24M6 -52h24" stroke="#E9BC84" stroke-width="4"/>',
      ),
    )
    .join('') + oval(0, 0, 15, 15, 'gold', 'c1'),
);
const turns = { lasts: 9.6, moves: (bone) => spin(bone, -360, 9.6) };

// ---- around the fire

const tent = drawing(
  'tent',
  [-150, -196, 300, 206],
  path('M-138 0L-12 -176Q0 -190 12 -176L138 0Q0 14 -138 0z', '#F5A83C', 'c3') +
    '<path d="M-92 -62L-66 -99H66L92 -62z" fill="#FFF4DC" fill-opacity=".9"/>' +
    path('M-50 4L0 -122L50 4z', '#7A4052', '') +
    path('M-54 5L-2 -128Q-10 -50 -24 6z', 'milk', 'c1') +
    path('M54 5L2 -128Q10 -50 24 6z', 'milk', 'c1') +
    oval(0, -182, 9, 9, 'coral', 'c1'),
);
const hearth = drawing(
  'hearth',
  [-70, -34, 140, 46],
  group('rotate(12 0 -14)', rect(-50, -22, 100, 17, 8, 'wood', 'c1')) +
    group('rotate(-12 0 -14)', rect(-50, -22, 100, 17, 8, 'dark', 'c1')) +
    [-52, -26, 0, 26, 52].map((x) => oval(x, x % 52 ? 2 : -1, 15, 10, '#CFC3CF', 'c1')).join(''),
);
const kettle = drawing(
  'kettle',
  [-84, -186, 168, 194],
  '<path d="M-74 0L6 -172M74 0L-6 -172" stroke="#A5654A" stroke-width="11" stroke-linecap="round"/><path d="M0 -164V-124" stroke="#6E3C3A" stroke-width="5"/><path d="M-34 -100Q0 -146 34 -100" fill="none" stroke="#6E3C3A" stroke-width="5"/>' +
    path('M-42 -102H42Q42 -58 0 -56T-42 -102z', 'blue', 'c2') +
    oval(0, -102, 44, 11, '#FFD98A', 'c1') +
    '<circle cx="-16" cy="-104" r="6" fill="#F2762E"/><circle cx="12" cy="-101" r="6" fill="#7FB83C"/><circle cx="-2" cy="-105" r="4" fill="#F2762E"/>',
);
const FIRE = -170;

export const lake = {
  folder: 'remote/-cuproom',
  walls: lakeInAutumn,
  objects: {
    pier: {
      spot: [40, -66],
      levels: [
        [[pier, [0, 0], { entry: 'pop' }]],
        [[canoe, [10, -62], { entry: 'pop', idle: 'sway' }]],
        [
          [dusk, [-40, 66], { ...dawns, z: 1 }],
          ...LANTERNS.map(([x, y, scale], i) => [
            skyLantern,
            [x, y],
            { ...dawns, z: 2, scale, idle: drifts(i % 2 ? 7 : -6) },
          ]),
          [prop('1f3ee', 62), [-70, 8], { entry: 'pop' }],
          [prop('1f3ee', 62), [70, 8], { entry: 'pop' }],
        ],
      ],
    },
    mill: {
      spot: [182, 40],
      levels: [
        [[islet, [0, 0], { entry: 'pop' }]],
        [[millTower, [0, 36]]],
        [[millRoof, [0, 218]]],
        [[sails, [0, 240], { entry: 'pop', idle: turns }]],
      ],
    },
    tree: {
      spot: [-196, -166],
      levels: [
        [
          [maple, [0, 0]],
          [emoji('1f342', 34), [-90, 200], falls(0, -30)],
          [emoji('1f342', 30), [40, 190], falls(4.4, 34)],
        ],
        [[swing, [88, 176], { entry: 'drop', idle: swings }]],
        [[swinger, [88, 176], { entry: 'pop', idle: swings }]],
      ],
    },
    camp: {
      spot: [150, -350],
      levels: [
        [[tent, [20, 20]]],
        [
          [hearth, [FIRE, -10]],
          [glow('#FFC25C', 'fire-light'), [FIRE, 30], { entry: 'pop', idle: 'shine', alpha: 0.7, secret: true }],
          [prop('1f525', 74), [FIRE, 2], { entry: 'pop', idle: 'flicker' }],
        ],
        [
          [kettle, [FIRE, -6]],
          [puff, [FIRE - 8, 112], { entry: 'dawn', secret: true, alpha: 0, scale: 0.4, idle: rises(4.8, 0, [14, 90]) }],
          [
            puff,
            [FIRE + 12, 112],
            { entry: 'dawn', secret: true, alpha: 0, scale: 0.3, idle: rises(4.8, 2.2, [-12, 84]) },
          ],
        ],
        [
          [bulbs, [-68, 190], { entry: 'drop', idle: 'hang' }],
          [neighbour('1f98a', 'leaf', 'gold'), [-62, -30], { ...alive, scale: 0.6 }],
        ],
      ],
    },
  },
};
