// 玩具房, the toy room, with a railway. In the finished room, a train drives on it.

import { bob } from '#content/anim/moves';
import { at, track } from '#content/anim/skeleton';
import { drawing, emoji, group, oval, path, rect, sticker } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import { dawns, light } from './parts.mjs';

// ---- a window in the shape of a cloud, and a kite

const PUFFS = [
  [-96, 14, 62],
  [-40, -34, 74],
  [44, -44, 82],
  [108, 10, 62],
  [40, 34, 66],
  [-36, 34, 66],
];
const puffs = (less) => PUFFS.map(([x, y, size]) => `<circle cx="${x}" cy="${y}" r="${size - less}"/>`).join('');
const cloudView = drawing(
  'cloud-view',
  [-150, -116, 312, 212],
  `<clipPath id="cloud">${puffs(20)}</clipPath><linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#72C9FF"/><stop offset="1" stop-color="#E6F9FF"/></linearGradient><g clip-path="url(#cloud)"><rect x="-160" y="-130" width="330" height="240" fill="url(#air)"/><circle cx="-74" cy="-24" r="20" fill="#FFF6CF"/><ellipse cx="-60" cy="104" rx="140" ry="56" fill="#A6DE8A"/><ellipse cx="90" cy="110" rx="130" ry="62" fill="#7FCB78"/></g>`,
  { scale: 1.5 },
);
const cloudFrame = drawing(
  'cloud-frame',
  [-172, -140, 356, 256],
  `<mask id="hole"><rect x="-200" y="-160" width="400" height="320" fill="#fff"/><g fill="#000">${puffs(21)}</g></mask><g mask="url(#hole)"><g fill="url(#milk)" filter="url(#c2)">${puffs(0)}</g></g>`,
);
const kite = drawing(
  'kite',
  [-46, -58, 92, 150],
  path('M0 -52L36 -8L0 44L-36 -8z', 'coral', 'c1', 'stroke-linejoin="round"') +
    '<path d="M0 -50V42M-34 -8H34" stroke="#FFF7E8" stroke-width="4"/><path d="M0 44Q18 58 0 70T4 88" fill="none" stroke="#FFF7E8" stroke-width="4"/>' +
    path('M-10 56L0 62L-10 70zM10 56L0 62L10 70z', 'gold', ''),
);

// ---- the railway. Its origin is the centre of the ring

const [WIDE, DEEP] = [252, 82];
const around = (share) => [Math.cos(share * Math.PI * 2) * WIDE, Math.sin(share * Math.PI * 2) * DEEP];
const rails = drawing(
  'rails',
  [-290, -112, 580, 232],
  `<ellipse cy="8" rx="${WIDE + 20}" ry="${DEEP + 16}" fill="none" stroke="#4A2A3C" stroke-opacity=".14" stroke-width="20"/>` +
    `<ellipse rx="${WIDE - 40}" ry="${DEEP - 20}" fill="#FF9FA0"/><ellipse rx="${WIDE - 62}" ry="${DEEP - 32}" fill="none" stroke="#FFF3E6" stroke-width="6" stroke-dasharray="18 13"/>` +
    Array.from({ length: 44 }, (_, i) => {
      const [x, y] = around(i / 44);
      const angle = (Math.atan2(y / DEEP / DEEP, x / WIDE / WIDE) * 180) / Math.PI;
      return group(
        `translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${angle.toFixed(1)})`,
        `<rect x="-21" y="-6" width="42" height="12" rx="5" fill="#B9743F"/><rect x="-21" y="-6" width="42" height="5" rx="2.500" fill="#E2A468"/>`,
      );
    }).join('') +
    [-9, 10]
      .map(
        (off) =>
          `<ellipse rx="${WIDE + off}" ry="${DEEP + off * 0.7}" fill="none" stroke="#8391A8" stroke-width="6"/><ellipse cy="-1.500" rx="${WIDE + off}" ry="${DEEP + off * 0.7}" fill="none" stroke="#DCE6F2" stroke-width="2.500"/>`,
      )
      .join(''),
  { scale: 1.5 },
);
const wheels = (...xs) =>
  xs.map((x) => `${oval(x, -11, 12, 12, 'dark', 'c1')}<circle cx="${x}" cy="-11" r="4" fill="#FFD35C"/>`).join('');
/** The engine. It looks to the left. */
const engine = drawing(
  'engine',
  [-66, -112, 132, 116],
  rect(-38, -100, 17, 36, 6, 'gold', 'c1') +
    oval(-30, -100, 14, 7, 'gold', 'c1') +
    rect(-56, -70, 76, 50, 22, 'coral', 'c1') +
    rect(10, -94, 46, 76, 10, 'blue', 'c1') +
    '<rect x="20" y="-82" width="26" height="26" rx="7" fill="#FFF3C4"/>' +
    rect(4, -104, 58, 16, 8, 'gold', 'c1') +
    oval(-54, -46, 8, 9, 'gold', 'c1') +
    rect(-60, -26, 118, 12, 6, 'dark', 'c1') +
    wheels(-38, -6, 36),
);
const wagon = (name, colour, rider, size) =>
  drawing(
    name,
    [-54, -112, 108, 116],
    sticker(rider, 0, -62, size) +
      rect(-46, -52, 92, 36, 12, colour, 'c1') +
      rect(-50, -24, 100, 10, 5, 'dark', 'c1') +
      wheels(-26, 26),
  );
/** Where the engine starts on the ring, from 0 to 1. The wagons start behind the engine, at the distance `late`. */
const START = 0.3;
const rides = (late) => {
  const lasts = 9.6;
  const steps = 32;
  const from = START - late;
  const [x0, y0] = around(from);
  const depth = (share) => 0.9 + 0.1 * Math.sin(share * Math.PI * 2);
  const places = Array.from({ length: steps + 1 }, (_, i) => [(lasts * i) / steps, from + i / steps]);
  const size0 = depth(from);
  return {
    at: [x0, -y0 - 8],
    scale: size0,
    idle: {
      lasts,
      moves: (bone) => [
        track(bone, 'x', ...places.map(([time, share]) => [time, around(share)[0] - x0])),
        track(bone, 'y', ...places.map(([time, share]) => [time, y0 - around(share)[1]])),
        track(bone, 'scaley', ...places.map(([time, share]) => [time, depth(share) / size0])),
        // Mirrors the picture when the train changes its direction.
        track(
          bone,
          'scalex',
          ...places.map(([time, share]) => {
            const way = Math.sin(share * Math.PI * 2);
            return [time, (depth(share) / size0) * Math.max(-1, Math.min(1, way * 3.4))];
          }),
        ),
      ],
    },
  };
};
const riding = (picture, late) => {
  const { at: place, scale, idle } = rides(late);
  return [picture, place, { idle, scale, entry: 'pop' }];
};

// ---- other furniture

const tent = drawing(
  'tent',
  [-138, -338, 276, 348],
  rect(-5, -330, 10, 70, 5, 'wood', 'c1') +
    group('rotate(16 0 -290)', rect(-5, -332, 10, 60, 5, 'wood', 'c1')) +
    group('rotate(-16 0 -290)', rect(-5, -332, 10, 60, 5, 'wood', 'c1')) +
    path('M0 -292L126 -6Q128 0 120 0H-120Q-128 0 -126 -6z', 'milk', 'c3', 'stroke-linejoin="round"') +
    `<clipPath id="cone"><path d="M0 -290L124 -4H-124z"/></clipPath><g clip-path="url(#cone)" fill="#FB7263" fill-opacity=".85">${[-250, -190, -130, -70, -10].map((y) => `<path d="M-140 ${y}Q0 ${y + 26} 140 ${y}V${y + 26}Q0 ${y + 52} -140 ${y + 26}z"/>`).join('')}</g>` +
    '<path d="M0 -196L58 0H-58z" fill="#7C4330" fill-opacity=".82"/>' +
    path('M0 -200Q-16 -90 -72 0H-98Q-44 -90 0 -200z', 'gold', 'c1') +
    path('M0 -200Q16 -90 72 0H98Q44 -90 0 -200z', 'gold', 'c1'),
);
const tentLights = drawing(
  'tent-lights',
  [-80, -196, 160, 204],
  '<path d="M0 -130L50 0H-50z" fill="#FFD98A" fill-opacity=".5"/>' +
    [
      [-62, -8],
      [-50, -52],
      [-36, -94],
      [-20, -136],
      [0, -176],
      [20, -136],
      [36, -94],
      [50, -52],
      [62, -8],
    ]
      .map(
        ([x, y]) =>
          `<circle cx="${x}" cy="${y}" r="11" fill="#FFF0A8" fill-opacity=".5"/>${oval(x, y, 6, 6, 'gold', 'c1')}`,
      )
      .join(''),
);
const pillows = drawing(
  'pillows',
  [-56, -52, 112, 58],
  rect(-48, -30, 96, 30, 14, 'blue', 'c1') + group('rotate(-6)', rect(-36, -48, 70, 26, 12, 'pink', 'c1')),
);
/** The loop of a frog, which looks over the pillows and hides again. */
const hides = {
  lasts: 9.6,
  moves: (bone) => [
    track(
      bone,
      'y',
      [0, 0],
      [4.4, 0],
      [4.6, -34, 'quadIn'],
      [7.4, -34],
      [8.2, -14, 'sineInOut'],
      [8.8, -14],
      [9.2, 0, 'backOut'],
    ),
    track(
      bone,
      'scaley',
      [4.4, 1],
      [4.6, 0.5, 'quadIn'],
      [7.4, 0.5],
      [8.2, 0.86, 'sineInOut'],
      [8.8, 0.86],
      [9.2, 1, 'backOut'],
    ),
  ],
};
/** Balloons tied to the top of the tent. */
const balloons = drawing(
  'balloons',
  [-74, -214, 148, 222],
  '<path d="M0 0Q-10 -50 -34 -92M0 0Q4 -60 2 -130M0 0Q12 -46 36 -84" fill="none" stroke="#fff" stroke-width="4"/>' +
    oval(-36, -124, 30, 36, 'blue', 'c1') +
    oval(38, -116, 28, 34, 'gold', 'c1') +
    oval(2, -168, 32, 38, 'coral', 'c1'),
);
const CUBES = [
  [-92, -212],
  [2, -212],
  [-92, -112],
  [2, -112],
];
const cubes = drawing(
  'toy-shelf',
  [-112, -236, 224, 246],
  rect(-104, -226, 208, 226, 20, 'milk') +
    CUBES.map(
      ([x, y], i) =>
        `<rect x="${x}" y="${y}" width="90" height="88" rx="10" fill="${['#BFE3C4', '#FFD9B0', '#FFCFD6', '#BFE0F7'][i]}"/>`,
    ).join('') +
    [2, 3]
      .map(
        (i) =>
          rect(CUBES[i][0] + 8, CUBES[i][1] + 34, 74, 50, 12, ['', '', 'coral', 'blue'][i], 'c1') +
          oval(CUBES[i][0] + 45, CUBES[i][1] + 54, 11, 5, 'milk', ''),
      )
      .join(''),
);
const dolls = drawing(
  'dolls',
  [-110, -310, 220, 200],
  sticker('1fa86', -48, -166, 76) +
    sticker('1f9f8', 46, -166, 78) +
    sticker('1fa80', 62, -252, 52) +
    sticker('1f9e9', -2, -254, 56) +
    sticker('1f98a', -64, -254, 58),
);
const blocks = drawing(
  'blocks',
  [-118, -196, 236, 206],
  [
    [-104, -62, 62, 62, 'coral'],
    [42, -62, 62, 62, 'blue'],
    [-104, -124, 62, 62, 'gold'],
    [42, -124, 62, 62, 'leaf'],
  ]
    .map(([x, y, width, height, colour]) => rect(x, y, width, height, 10, colour, 'c1'))
    .join('') +
    path('M-42 0V-96H42V0H24V-30A24 24 0 0 0 -24 -30V0z', 'plum', 'c1') +
    path('M-108 -124L-73 -178L-38 -124z', 'mint', 'c1', 'stroke-linejoin="round"') +
    path('M38 -124L73 -178L108 -124z', 'pink', 'c1', 'stroke-linejoin="round"') +
    [-34, -8, 18].map((x) => rect(x, -116, 17, 24, 5, 'plum', 'c1')).join('') +
    sticker('2b50', -73, -92, 36) +
    sticker('2764-fe0f', 73, -92, 34),
);
const flags = drawing(
  'flags',
  [-96, -262, 192, 160],
  [
    [-73, -176, 'coral'],
    [73, -176, 'gold'],
    [0, -112, 'blue'],
  ]
    .map(
      ([x, y, colour]) =>
        rect(x - 3, y - 66, 6, 70, 3, 'wood', 'c1') +
        path(
          `M${x + 3} ${y - 64}Q${x + 26} ${y - 62} ${x + 42} ${y - 48}Q${x + 24} ${y - 42} ${x + 3} ${y - 30}z`,
          colour,
          'c1',
        ),
    )
    .join(''),
);
const horse = drawing(
  'rocking-horse',
  [-84, -168, 168, 176],
  sticker('1f434', -34, -116, 78) +
    path('M-38 -84Q-30 -104 0 -96Q50 -100 60 -66L56 -24H36L30 -46H-10L-20 -24H-40z', 'wood', 'c1') +
    path('M-14 -100Q12 -92 36 -100L40 -70Q12 -60 -16 -72z', 'coral', 'c1') +
    path('M58 -74Q84 -66 76 -30Q64 -44 56 -48z', 'gold', 'c1') +
    path('M-76 -30Q-66 0 0 0T76 -30Q82 -22 76 -12Q56 8 0 8T-76 -12Q-82 -22 -76 -30z', 'coral', 'c1'),
);

export const toyRoom = {
  walls: roomWalls('leaf'),
  objects: {
    window: [
      [
        [light('cloud-light', [-250, 440, 500, 420], 'M-110 500H110L210 800H-210z', '#FFF9DC', 0.42), [0, 0], dawns],
        [cloudView, [0, 0], { entry: 'pop' }],
        [cloudFrame, [0, 0], { entry: 'pop', z: 40 }],
      ],
    ],
    kite: [[[kite, [30, 14], { entry: 'pop', idle: { lasts: 4.8, moves: (bone) => wanders(bone) } }]]],
    tent: [
      [[tent, [0, 0]]],
      [
        [tentLights, [0, 0], { entry: 'pop' }],
        [emoji('1f438', 66), [2, 66], { entry: 'pop', secret: true, idle: hides }],
        [pillows, [0, -2], { entry: 'pop' }],
      ],
    ],
    balloon: [[[balloons, [0, 318], { entry: 'pop', idle: 'hang' }]]],
    shelf: [[[cubes, [0, 0]]], [[dolls, [0, 0], { entry: 'drop' }]]],
    blocks: [[[blocks, [0, 0]]], [[flags, [0, 0], { entry: 'drop', idle: 'hang' }]]],
    horse: [[[horse, [0, 0], { idle: 'sway' }]]],
    track: [
      [[rails, [0, 0], { entry: 'unroll' }]],
      [
        riding(wagon('chick-wagon', 'leaf', '1f425', 62), 0.155),
        riding(wagon('bear-wagon', 'plum', '1f43b', 60), 0.08),
        riding(engine, 0),
      ],
    ],
  },
};
function wanders(bone) {
  return [
    track(bone, 'x', [0, 0], [1.2, 16, 'sineInOut'], [3.6, -16, 'sineInOut'], [4.8, 0, 'sineInOut']),
    bob(bone, 12),
    at(2.4, bob(bone, 12)),
    track(bone, 'rotate', [0, 0], [1.2, -9, 'sineInOut'], [3.6, 9, 'sineInOut'], [4.8, 0, 'sineInOut']),
  ];
}
