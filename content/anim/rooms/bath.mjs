// 浴室, the bathroom, with a tub and a porthole. In the finished room, ducks swim in the tub.

import { bob } from '#content/anim/moves';
import { at } from '#content/anim/skeleton';
import { drawing, emoji, group, oval, path, rect } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import { alive, dawns, light, prop, rises, stands, strolls } from './parts.mjs';

// ---- the porthole. Its origin is its centre

const glassRound = '<clipPath id="round"><circle r="92"/></clipPath>';
const seaView = drawing(
  'sea-view',
  [-96, -96, 192, 192],
  `${glassRound}<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#7FD2FF"/><stop offset="1" stop-color="#EAFBFF"/></linearGradient><linearGradient id="sea" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#48B4E8"/><stop offset="1" stop-color="#2D86CF"/></linearGradient><g clip-path="url(#round)"><circle r="96" fill="url(#air)"/><circle cx="-42" cy="-46" r="17" fill="#FFF6CF"/><g fill="#fff" fill-opacity=".95"><rect x="2" y="-50" width="62" height="15" rx="7"/><circle cx="22" cy="-51" r="13"/><circle cx="42" cy="-55" r="16"/></g><ellipse cx="-50" cy="20" rx="70" ry="30" fill="#A6DE8A"/><ellipse cx="58" cy="22" rx="76" ry="24" fill="#7FCB78"/><rect x="-96" y="10" width="192" height="90" fill="url(#sea)"/></g>`,
  { scale: 1.5 },
);
const waves = drawing(
  'waves',
  [-96, 20, 192, 80],
  `${glassRound}<g clip-path="url(#round)"><path d="M-96 40Q-80 28 -64 40T-32 40T0 40T32 40T64 40T96 40V100H-96z" fill="#2D86CF"/><path d="M-96 62Q-80 52 -64 62T-32 62T0 62T32 62T64 62T96 62V100H-96z" fill="#2475BB"/></g>`,
  { scale: 1.5 },
);
const porthole = drawing(
  'porthole',
  [-130, -130, 260, 264],
  path(
    'M0 -122A122 122 0 0 1 0 122A122 122 0 0 1 0 -122zM0 -90A90 90 0 0 0 0 90A90 90 0 0 0 0 -90z',
    'gold',
    'c2',
    'fill-rule="evenodd"',
  ) +
    Array.from({ length: 8 }, (_, i) => {
      const turn = ((i + 0.5) / 8) * Math.PI * 2;
      return oval(Math.cos(turn) * 106, Math.sin(turn) * 106, 8, 8, 'milk', 'c1');
    }).join('') +
    '<path d="M-62 -44A78 78 0 0 1 -20 -74" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="10" stroke-linecap="round"/>',
);

// ---- the tub. Its front covers the ducks in it

const tubInside = drawing(
  'tub-inside',
  [-196, -178, 392, 70],
  `${oval(0, -140, 186, 32, 'milk', 'c1')}<ellipse cy="-138" rx="166" ry="21" fill="#E2C8C8"/>`,
);
const tubFront = drawing(
  'tub-front',
  [-200, -150, 400, 160],
  [-112, 112].map((x) => oval(x, -10, 24, 15, 'gold', 'c1')).join('') +
    path('M-176 -134Q-170 -14 -86 -12H86Q170 -14 176 -134Q90 -112 0 -112T-176 -134z', 'coral', 'c3') +
    path(
      'M-186 -142Q-190 -122 -170 -116Q-90 -98 0 -98T170 -116Q190 -122 186 -142Q90 -116 0 -116T-186 -142z',
      'milk',
      'c1',
    ),
);
const tap = drawing(
  'tap',
  [-40, -102, 100, 108],
  path('M-8 0V-62Q-8 -94 24 -94T54 -64V-52H36V-62Q36 -76 23 -76T10 -62V0z', 'gold', 'c1') +
    rect(-24, -44, 50, 12, 6, 'gold', 'c1') +
    oval(-24, -38, 10, 10, 'coral', 'c1') +
    oval(26, -38, 10, 10, 'blue', 'c1'),
);
const water = drawing(
  'water',
  [-170, -170, 340, 60],
  '<ellipse cy="-138" rx="164" ry="20" fill="#63CBEF"/><path d="M-120 -142q20 -7 40 0M-20 -132q22 -7 44 0M60 -144q20 -7 40 0" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="5" stroke-linecap="round"/>',
);
const foam = drawing(
  'foam',
  [-70, -62, 140, 76],
  [
    [-42, -10, 24],
    [-16, -22, 30],
    [18, -16, 27],
    [44, -6, 20],
    [-2, -42, 18],
  ]
    .map(([x, y, size]) => oval(x, y, size, size, '#FFFFFF', 'c1'))
    .join(''),
);
const duck = (size) =>
  drawing(
    `duck-${size}`,
    [-size * 0.62, -size, size * 1.24, size * 1.06],
    group(
      `scale(${size / 100})`,
      path(
        'M-50 -40Q-60 -20 -44 -6Q-26 4 6 3T48 -14Q58 -34 42 -46Q20 -34 6 -38T-22 -46Q-40 -48 -50 -40z',
        'gold',
        'c1',
      ) +
        oval(-24, -62, 30, 29, 'gold', 'c1') +
        path('M-50 -66Q-66 -62 -64 -54Q-56 -48 -46 -54z', 'coral', 'c1') +
        '<circle cx="-32" cy="-68" r="5.500" fill="#4A2A3C"/><circle cx="-33.500" cy="-70" r="1.800" fill="#fff"/>' +
        path('M-4 -30Q16 -38 34 -26Q22 -10 4 -14z', '#FFC23D', 'c1'),
    ),
  );
const swims = (way, lasts, late) => {
  const { moves } = strolls(lasts, way);
  return {
    lasts,
    moves: (bone) => [
      moves(bone),
      Array.from({ length: lasts / 2.4 }, (_, i) => at(i * 2.4, bob(bone, late ? 5 : -5))),
    ],
  };
};

// ---- other furniture

const washstand = drawing(
  'washstand',
  [-100, -186, 200, 196],
  rect(-80, -132, 160, 132, 20, 'milk') +
    rect(-66, -100, 62, 78, 12, 'mint', 'c1') +
    rect(4, -100, 62, 78, 12, 'mint', 'c1') +
    oval(-14, -62, 6, 6, 'gold', 'c1') +
    oval(14, -62, 6, 6, 'gold', 'c1') +
    path('M-6 -150V-166Q-6 -180 10 -180T26 -164V-158H14V-164Q14 -169 10 -169T6 -164V-150z', 'gold', 'c1') +
    rect(-92, -152, 184, 34, 17, 'milk'),
);
const mirror = drawing(
  'mirror',
  [-84, -84, 168, 172],
  `<linearGradient id="silver" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#F4FEFF"/><stop offset="1" stop-color="#A9DDEA"/></linearGradient>` +
    oval(0, 0, 76, 76, 'wood', 'c2') +
    '<circle r="60" fill="url(#silver)"/><path d="M-34 8L10 -40M-18 28L34 -26" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-opacity=".9"/>',
);
const rack = drawing(
  'towel-rack',
  [-80, -304, 160, 314],
  [-236, -166, -96, -30].map((y) => rect(-58, y, 116, 14, 7, 'wood', 'c1')).join('') +
    rect(-70, -296, 18, 296, 9, 'wood', 'c1') +
    rect(52, -296, 18, 296, 9, 'wood', 'c1'),
);
const towel = (x, y, width, height, colour) =>
  rect(x, y, width, height, 10, colour, 'c1') +
  `<path d="M${x + 5} ${y + height - 18}h${width - 10}M${x + 5} ${y + height - 28}h${width - 10}" stroke="#fff" stroke-opacity=".85" stroke-width="5"/>`;
const towels = drawing(
  'towels',
  [-60, -248, 120, 230],
  towel(-48, -240, 62, 96, 'coral') +
    towel(8, -170, 46, 84, 'gold') +
    [-34, 0, 34].map((x, i) => oval(x, -46, 19, 18, ['pink', 'milk', 'mint'][i], 'c1')).join('') +
    [-34, 0, 34]
      .map(
        (x) =>
          `<path d="M${x - 7} -46a7 7 0 1 1 7 7" fill="none" stroke="#4A2A3C" stroke-opacity=".2" stroke-width="4"/>`,
      )
      .join(''),
);
/** Directions from the lower end of a shell-shaped rug to the points of its edge. */
const FAN = [-66, -44, -22, 0, 22, 44, 66].map((turn) => {
  const angle = (turn * Math.PI) / 180;
  return [Math.sin(angle), -Math.cos(angle)];
});
const scallop = (far, size) =>
  `<path d="M0 190${FAN.map(([x, y]) => `L${(x * far).toFixed(0)} ${(190 + y * far).toFixed(0)}`).join('')}z"/>${FAN.map(([x, y]) => `<circle cx="${(x * far).toFixed(0)}" cy="${(190 + y * far).toFixed(0)}" r="${size}"/>`).join('')}<circle cy="186" r="46"/>`;
const shellRug = drawing(
  'shell-rug',
  [-300, -96, 600, 196],
  group(
    'scale(.84 .42)',
    `<g fill="#4A2A3C" fill-opacity=".18" transform="translate(0 20)">${scallop(262, 64)}</g><g fill="#FFF9F2">${scallop(262, 64)}</g><g fill="#FFB3C4">${scallop(258, 50)}</g><g stroke="#FFF9F2" stroke-width="11" stroke-linecap="round">${FAN.slice(
      0,
      -1,
    )
      .map(([x, y], i) => {
        const [right, down] = [(x + FAN[i + 1][0]) / 2, (y + FAN[i + 1][1]) / 2];
        return `<path d="M${(right * 60).toFixed(0)} ${(190 + down * 60).toFixed(0)}L${(right * 262).toFixed(0)} ${(190 + down * 262).toFixed(0)}"/>`;
      })
      .join('')}</g>`,
  ),
  { scale: 1.25 },
);
export const bath = {
  walls: roomWalls('aqua', stands('1fab4', 706, 900, 124)),
  objects: {
    window: [
      [
        [light('porthole-light', [-190, 430, 380, 330], 'M-70 470H70L130 720H-130z', '#FFFFFF', 0.45), [0, 0], dawns],
        [seaView, [0, 0], { entry: 'pop' }],
        [waves, [0, 0], { entry: 'pop', z: 30 }],
        [porthole, [0, 0], { entry: 'pop', z: 40 }],
      ],
      [[prop('26f5', 62), [-40, -36], { entry: 'pop', idle: strolls(19.2, 82) }]],
    ],
    rack: [[[rack, [0, 0]]], [[towels, [0, 0], { entry: 'drop' }]]],
    sink: [
      [[washstand, [0, 0]]],
      [[mirror, [10, 270], { entry: 'pop' }]],
      [
        [prop('1faa5', 48), [58, 146]],
        [prop('1f9f4', 56), [-56, 146]],
      ],
    ],
    floor: [[[shellRug, [0, 0], { entry: 'unroll' }]], [[prop('1f9a6', 140), [128, -12], alive]]],
    tub: [
      [
        [tubInside, [0, 0]],
        [tap, [-132, 150], { entry: 'pop' }],
        [tubFront, [0, 0], { z: 60 }],
      ],
      [
        [water, [0, 0], { entry: 'pop' }],
        [foam, [-84, 146], { entry: 'pop', idle: 'breathe' }],
        [foam, [116, 140], { entry: 'pop', idle: 'breathe', scale: 0.8 }],
        ...[-96, 20, 104].map((x, i) => [
          emoji('1fae7', 54),
          [x, 190],
          { ...dawns, alpha: 0, z: 70, idle: rises(9.6, i * 2.6, [i % 2 ? 26 : -26, 190], 3.4) },
        ]),
      ],
      [
        [duck(74), [52, 134], { idle: swims(-74, 9.6, false) }],
        [duck(50), [112, 130], { idle: swims(-80, 9.6, true) }],
        [duck(42), [150, 134], { idle: swims(-78, 9.6, false) }],
      ],
    ],
  },
};
