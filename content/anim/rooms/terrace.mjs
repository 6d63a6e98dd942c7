// 河畔露台, the terrace by the river. A lamp on the other side of the river gives light signals.

import { bob, fade } from '#content/anim/moves';
import { at } from '#content/anim/skeleton';
import { drawing, emoji, glow, group, oval, path, rect, steam, sticker } from '#content/art/pictures';
import { riverDeck } from '#content/art/roomWalls';
import { alive, dawns, hangs, neighbour, prop, rises, strolls, turned } from './parts.mjs';

// ---- the river and its far side

const farHouse = drawing(
  'far-house',
  [-104, -176, 208, 190],
  oval(-66, -50, 34, 40, 'leaf', 'c1') +
    oval(72, -44, 28, 34, 'leaf', 'c1') +
    rect(22, -142, 20, 44, 6, 'coral', 'c1') +
    rect(-50, -86, 100, 84, 12, 'milk', 'c1') +
    path('M-64 -80L0 -142L64 -80Q66 -74 58 -74H-58Q-66 -74 -64 -80z', 'plum', 'c1', 'stroke-linejoin="round"') +
    rect(10, -48, 26, 46, 10, 'wood', 'c1') +
    rect(-38, -58, 34, 32, 9, 'gold', 'c1') +
    path('M-100 6Q-70 -12 0 -10T100 6z', 'leaf', 'c1'),
);
const farLamp = glow('#FFF0A0', 'far-lamp');
/** The lamp lights up three times, then pauses. */
const answers = {
  lasts: 9.6,
  moves: (bone) => [0.6, 1.8, 3].map((from) => at(from, [fade(bone, 0, 1, 0.25), at(0.6, fade(bone, 1, 0, 0.3))])),
};
const boat = drawing(
  'rowing-boat',
  [-52, -70, 104, 76],
  rect(14, -62, 5, 44, 2, 'wood', 'c1') +
    sticker('1f3ee', 17, -50, 30) +
    path('M-46 -24H46Q40 0 20 0H-20Q-40 0 -46 -24z', 'coral', 'c1') +
    rect(-48, -28, 96, 10, 5, 'milk', 'c1'),
);
/** A water lily with a flame. */
const lily = drawing(
  'lily-lamp',
  [-50, -62, 100, 76],
  '<radialGradient id="flame"><stop offset="0" stop-color="#FFF3B0" stop-opacity=".95"/><stop offset="1" stop-color="#FFD76A" stop-opacity="0"/></radialGradient><circle cy="-24" r="40" fill="url(#flame)"/>' +
    path('M-30 -6Q-34 -22 -24 -28Q-16 -20 -12 -6zM30 -6Q34 -22 24 -28Q16 -20 12 -6z', 'pink', 'c1') +
    path('M0 -46Q11 -34 0 -22Q-11 -34 0 -46z', 'gold', 'c1') +
    path('M-20 -4Q-20 -24 -8 -30Q0 -20 0 -6Q0 -20 8 -30Q20 -24 20 -4Q0 6 -20 -4z', '#FFD3E0', 'c1') +
    '<ellipse cy="2" rx="36" ry="6" fill="#4DA83C"/>',
);
const drifts = (way, lasts = 19.2) => ({
  lasts,
  moves: (bone) => [
    strolls(lasts, way, { turns: false }).moves(bone),
    Array.from({ length: lasts / 2.4 }, (_, i) => at(i * 2.4, bob(bone, 4))),
  ],
});

// ---- on the terrace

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
/** Blue stripes on the cloth of a deck chair. */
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
  walls: riverDeck(),
  objects: {
    river: [
      [
        [farHouse, [-90, 28], { entry: 'pop' }],
        [farLamp, [-111, 70], { ...dawns, alpha: 0, scale: 0.56, idle: answers }],
      ],
    ],
    boat: [[[boat, [20, 12], { entry: 'pop', idle: drifts(70) }]]],
    lilies: [
      [
        [-16, -6, 0.8, 46],
        [96, 4, 1, -40],
        [188, -8, 0.86, 36],
        [262, 2, 1.06, -44],
        [-166, 0, 0.9, 40],
      ].map(([x, y, scale, way]) => [lily, [x, y], { entry: 'pop', scale, idle: drifts(way) }]),
    ],
    lights: [
      [[lights, [0, 0], { entry: 'drop' }]],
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
        [steam, [0, 150], { entry: 'dawn', secret: true, alpha: 0, idle: rises(4.8, 0.4, [18, 110], 3) }],
      ],
    ],
    parasol: [[[parasol, [-48, 14], { scale: 0.9 }]]],
    seat: [[[deckChair, [0, 0], { scale: 1.1 }]]],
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
        [prop('1fad6', 92), [-104, 92]],
        [prop('1f382', 112), [0, 92], alive],
        [turned('1fad6', 92), [104, 92]],
        [prop('2615', 46), [-156, 94]],
        [prop('2615', 46), [156, 94]],
      ],
    ],
  },
};
