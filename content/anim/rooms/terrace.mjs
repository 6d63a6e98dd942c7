// 海边露台: the sun goes down, lights go on, all are there, and somebody large comes by.
import { drawing, emoji, group, oval, path, rect, steam } from '#content/art/pictures';
import { seaside } from '#content/art/roomWalls';
import { fade } from '../moves.mjs';
import { at, track } from '../skeleton.mjs';
import { alive, hangs, neighbour, prop, rises, strolls } from './parts.mjs';

// ---- out at sea: all stands in the water, whose near edge is the railing

const lighthouse = drawing(
  'lighthouse',
  [-118, -226, 236, 240],
  path('M-108 6Q-96 -34 -52 -36T20 -46Q70 -46 104 6z', 'dark', 'c2') +
    path('M-66 -30Q-20 -52 30 -42Q0 -30 -66 -30z', 'leaf', 'c1') +
    path('M-26 -44L-18 -164H18L26 -44Q0 -34 -26 -44z', 'milk', 'c1') +
    '<path d="M-20.500 -134H20.500L22.500 -104H-22.500zM-24 -78H24L26 -48Q0 -38 -26 -48z" fill="#F2605C"/>' +
    rect(-27, -172, 54, 13, 6, 'coral', 'c1') +
    rect(-15, -198, 30, 28, 8, 'gold', 'c1') +
    path('M-23 -196L0 -220L23 -196z', 'coral', 'c1', 'stroke-linejoin="round"'),
);
const beam = drawing(
  'beam',
  [-6, -40, 330, 80],
  '<linearGradient id="ray"><stop offset="0" stop-color="#FFF3B8" stop-opacity=".85"/><stop offset="1" stop-color="#FFF3B8" stop-opacity="0"/></linearGradient><path d="M0 -6L320 -38V38L0 6z" fill="url(#ray)"/>',
  { scale: 0.8, whole: true },
);
const whale = drawing(
  'whale',
  [-112, -104, 224, 116],
  path(
    'M-100 0Q-104 -74 -28 -84Q54 -92 84 -30Q92 -14 100 -18Q82 -50 62 -70Q88 -78 98 -56Q112 -74 110 -44Q108 -14 94 0z',
    'blue',
    'c2',
    'stroke-linejoin="round"',
  ) +
    path('M-98 0Q-96 -30 -60 -30Q0 -28 22 0z', 'milk', 'c1') +
    '<path d="M-76 -8V-24M-56 -6V-26M-36 -4V-24M-16 -2V-16" stroke="#C9D7EA" stroke-width="4" stroke-linecap="round"/><circle cx="-62" cy="-46" r="6" fill="#2B1638"/><circle cx="-64" cy="-48" r="2" fill="#fff"/><ellipse cx="-44" cy="-36" rx="9" ry="5" fill="#FF9FB4" fill-opacity=".8"/>',
);
const splash = drawing(
  'splash',
  [-124, -16, 248, 36],
  '<g fill="#FFFFFF" fill-opacity=".9"><ellipse cx="-88" rx="30" ry="9"/><ellipse cx="-34" cy="5" rx="38" ry="10"/><ellipse cx="36" cy="4" rx="40" ry="10"/><ellipse cx="92" rx="26" ry="8"/></g>',
);
const spout = drawing(
  'spout',
  [-40, -78, 80, 84],
  '<path d="M0 0V-40M0 -38Q-4 -66 -26 -58M0 -38Q4 -66 26 -58" fill="none" stroke="#EAF7FF" stroke-width="10" stroke-linecap="round"/>' +
    [
      [-32, -44, 6],
      [32, -44, 6],
      [-12, -70, 5],
      [14, -72, 5],
    ]
      .map(([x, y, size]) => `<circle cx="${x}" cy="${y}" r="${size}" fill="#EAF7FF"/>`)
      .join(''),
);
/** Blows, dives a little, and comes up again. */
const breathes = {
  lasts: 9.6,
  moves: (bone) => [
    track(
      bone,
      'scaley',
      [0, 1],
      [5.4, 1],
      [6.4, 0.16, 'sineInOut'],
      [7.6, 0.16],
      [8.8, 1.04, 'backOut'],
      [9.6, 1, 'sineInOut'],
    ),
    track(bone, 'alpha', [0, 1], [6, 1], [6.4, 0], [7.6, 0], [7.9, 1]),
  ],
};
const blows = {
  lasts: 9.6,
  moves: (bone) =>
    [0.6, 3.2].map((from) =>
      at(from, [
        track(bone, 'scaley', [0, 0.1], [0.5, 1.1, 'backOut'], [1.5, 0.9], [1.51, 1, 'step']),
        track(bone, 'alpha', [0, 0], [0.1, 1], [1, 1], [1.5, 0]),
      ]),
    ),
};
const turns = {
  lasts: 9.6,
  moves: (bone) => [
    track(bone, 'rotate', [0, 0], [4.8, 26, 'sineInOut'], [9.6, 0, 'sineInOut']),
    [fade(bone, 0, 1, 0.8), at(8.8, fade(bone, 1, 0, 0.8))],
  ],
};

// ---- on the deck

const BULBS = Array.from({ length: 13 }, (_, i) => i - 6);
const hangingAt = (x) => 62 * (1 - (x / 312) ** 2);
const lights = drawing(
  'string-lights',
  [-336, -40, 672, 700],
  [-1, 1]
    .map((side) => rect(side * 314 - 9, -24, 18, 640, 9, 'wood', 'c1') + oval(side * 314, -26, 14, 14, 'gold', 'c1'))
    .join('') +
    '<path d="M-314 0Q0 124 314 0" fill="none" stroke="#7C4330" stroke-width="5"/>' +
    BULBS.map((i) => {
      const x = i * 46;
      const y = hangingAt(x) + 16;
      return `<circle cx="${x}" cy="${y}" r="24" fill="#FFE79A" fill-opacity=".34"/>${oval(x, y, 10, 12, '#FFE88F', 'c1')}`;
    }).join(''),
  { scale: 1.4 },
);
/** A chair of wood and striped cloth. */
const stripes = (x, y, width, height) =>
  [0, 2, 4]
    .map((i) => `<rect x="${x + (i * width) / 5}" y="${y}" width="${width / 5}" height="${height}" fill="#3FA5F2"/>`)
    .join('');
const deckChair = drawing(
  'deck-chair',
  [-78, -168, 156, 178],
  [-58, 46].map((x) => rect(x, -60, 12, 60, 6, 'wood', 'c1')).join('') +
    rect(-50, -156, 100, 112, 16, 'milk', 'c2') +
    `<clipPath id="back"><rect x="-46" y="-152" width="92" height="104" rx="12"/></clipPath><g clip-path="url(#back)" fill-opacity=".9">${stripes(-46, -152, 92, 104)}</g>` +
    rect(-56, -64, 112, 34, 14, 'milk', 'c1') +
    `<clipPath id="seat"><rect x="-52" y="-61" width="104" height="27" rx="11"/></clipPath><g clip-path="url(#seat)" fill-opacity=".9">${stripes(-52, -61, 104, 27)}</g>` +
    [-72, 50].map((x) => rect(x, -96, 22, 13, 6, 'wood', 'c1') + rect(x + 5, -88, 11, 54, 5, 'wood', 'c1')).join('') +
    rect(-40, -148, 80, 28, 13, 'coral', 'c1'),
);
const parasol = drawing(
  'parasol',
  [-166, -356, 332, 366],
  oval(0, -4, 36, 10, 'dark', 'c1') +
    rect(-6, -300, 12, 296, 6, 'wood', 'c1') +
    path(
      'M-156 -232Q-140 -342 0 -344T156 -232Q130 -250 104 -232Q78 -250 52 -232Q26 -250 0 -232Q-26 -250 -52 -232Q-78 -250 -104 -232Q-130 -250 -156 -232z',
      'coral',
      'c2',
    ) +
    '<path d="M-104 -234Q-92 -318 0 -340Q-44 -312 -52 -234Q-78 -250 -104 -234zM104 -234Q92 -318 0 -340Q44 -312 52 -234Q78 -250 104 -234z" fill="#FFF7EE" fill-opacity=".92"/>' +
    oval(0, -346, 9, 9, 'gold', 'c1'),
);
const grill = drawing(
  'grill',
  [-84, -150, 168, 160],
  group('rotate(12 -30 -60)', rect(-36, -70, 10, 72, 5, 'dark', 'c1')) +
    group('rotate(-12 30 -60)', rect(26, -70, 10, 72, 5, 'dark', 'c1')) +
    path('M-68 -108H68Q66 -48 0 -46T-68 -108z', 'coral', 'c2') +
    oval(0, -108, 74, 16, 'dark', 'c1') +
    '<ellipse cy="-110" rx="60" ry="10" fill="#FF8A3C"/><path d="M-54 -112H54M-46 -106H46M-46 -118H46" stroke="#5C3A48" stroke-width="4"/>',
);
const longTable = drawing(
  'long-table',
  [-196, -110, 392, 120],
  [-150, 150].map((x) => rect(x - 11, -74, 22, 74, 9, 'wood', 'c1')).join('') +
    path(
      'M-182 -84L-190 -38Q-158 -18 -126 -36Q-94 -16 -62 -36Q-30 -16 0 -36Q30 -16 62 -36Q94 -16 126 -36Q158 -18 190 -38L182 -84z',
      'milk',
      'c1',
    ) +
    rect(-188, -104, 376, 36, 17, 'milk', 'c1') +
    '<path d="M-170 -60Q0 -46 170 -60" fill="none" stroke="#3FA5F2" stroke-opacity=".7" stroke-width="6"/>',
);

export const terrace = {
  walls: seaside(),
  objects: {
    sea: [
      [
        [beam, [-80, 186], { comes: 'dawn', secret: true, alpha: 0, lives: turns }],
        [lighthouse, [-80, 4], { comes: 'pop' }],
      ],
      [[prop('26f5', 70), [54, 16], { comes: 'pop', lives: strolls(19.2, 60) }]],
      [
        [spout, [172, 92], { comes: 'dawn', secret: true, alpha: 0, lives: blows }],
        [whale, [198, 8], { comes: 'pop', lives: breathes }],
        [splash, [198, 8], { comes: 'pop', lives: 'sway' }],
      ],
    ],
    lights: [
      [[lights, [0, 0], { comes: 'drop' }]],
      [
        [-190, -46],
        [-64, -72],
        [64, -72],
        [190, -46],
      ].map(([x, y]) => [emoji('1f3ee', 92), [x, y - 34], hangs]),
    ],
    grill: [
      [[grill, [0, 0]]],
      [
        [prop('1f362', 72), [-24, 112], { turn: 60 }],
        [prop('1f364', 58), [32, 106]],
        [steam, [0, 150], { comes: 'dawn', secret: true, alpha: 0, lives: rises(4.8, 0.4, [18, 110], 3) }],
      ],
    ],
    seat: [[[deckChair, [0, 0], { scale: 1.1 }]], [[parasol, [-48, 14], { z: 1, scale: 0.9 }]]],
    floor: [
      [
        [neighbour('1f430', 'coral', 'milk'), [-118, 0], alive],
        [neighbour('1f43b', 'blue', 'dark'), [0, 14], alive],
        [neighbour('1f98a', 'leaf', 'gold'), [118, 0], alive],
      ],
    ],
    table: [
      [[longTable, [0, 0]]],
      [
        [prop('1f99e', 96), [-104, 92]],
        [prop('1f957', 78), [-22, 92]],
        [prop('1f349', 82), [58, 92]],
        [prop('1f379', 62), [126, 94]],
      ],
    ],
  },
};
