// 书房, the study: books and an arched window. In the finished room there is a telescope, and it is night.

import { at, track } from '#content/anim/skeleton';
import { drawing, group, kit, oval, path, rect, sticker } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import { alive, cushion, dawns, hung, lamplight, light, prop, rugOf, shines, stands } from './parts.mjs';

const PANES = 'M-106 -14V-186A106 106 0 0 1 106 -186V-14z';
const pane = (name, sky, things) =>
  drawing(
    name,
    [-112, -298, 224, 292],
    `<clipPath id="panes"><path d="${PANES}"/></clipPath><linearGradient id="air" gradientUnits="userSpaceOnUse" x1="0" y1="-292" x2="0" y2="-30">${sky
      .map(([at, colour]) => `<stop offset="${at}" stop-color="${colour}"/>`)
      .join('')}</linearGradient><g clip-path="url(#panes)"><path d="${PANES}" fill="url(#air)"/>${things}</g>`,
    { scale: 1.5 },
  );
const hills = (far, near) =>
  `<ellipse cx="-66" cy="10" rx="120" ry="86" fill="${far}"/><ellipse cx="74" cy="26" rx="130" ry="92" fill="${near}"/>`;
const afternoon = pane(
  'afternoon',
  [
    [0, '#8FD3FF'],
    [0.55, '#FFE9C4'],
    [1, '#FFC896'],
  ],
  `<circle cx="44" cy="-98" r="26" fill="#FFF6CF"/><g fill="#fff" fill-opacity=".9"><rect x="-86" y="-196" width="78" height="18" rx="9"/><circle cx="-58" cy="-196" r="16"/><circle cx="-36" cy="-200" r="20"/><rect x="20" y="-232" width="56" height="13" rx="6"/></g>${hills('#A9D98A', '#7FC478')}`,
);
const stars = [
  [-78, -170, 3],
  [-58, -232, 4],
  [-30, -196, 2.5],
  [-14, -262, 3.5],
  [26, -150, 3],
  [84, -176, 3.5],
  [-84, -110, 2.5],
  [-40, -132, 3.5],
  [70, -122, 2.5],
  [14, -218, 2.5],
];
const night = pane(
  'night',
  [
    [0, '#2B3A8C'],
    [0.6, '#6A6FD0'],
    [1, '#C79BE0'],
  ],
  `<circle cx="52" cy="-214" r="46" fill="#FFF3C0" fill-opacity=".18"/><circle cx="52" cy="-214" r="27" fill="#FFF3C0"/><circle cx="63" cy="-222" r="23" fill="#3C4A9E"/>${stars
    .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#FFF6D8"/>`)
    .join(
      '',
    )}<path d="M-58 -232L-30 -196L-40 -132L-78 -170Z" fill="none" stroke="#FFF6D8" stroke-opacity=".45" stroke-width="2"/>${hills('#5B6FB5', '#46589E')}`,
);
const frame = drawing(
  'frame',
  [-152, -326, 304, 350],
  path(`M-130 0V-186A130 130 0 0 1 130 -186V0zM-104 -12H104V-186A104 104 0 0 0 -104 -186z`, 'milk', 'c2') +
    rect(-5, -290, 10, 282, 3, 'milk', 'c1') +
    rect(-106, -192, 212, 11, 3, 'milk', 'c1') +
    rect(-106, -104, 212, 9, 3, 'milk', 'c1') +
    rect(-148, -12, 296, 26, 12, 'milk'),
);
const shooting = drawing(
  'shooting-star',
  [-70, -12, 82, 24],
  '<linearGradient id="tail"><stop offset="0" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#FFF3C0"/></linearGradient><path d="M-68 0L0 -5V5z" fill="url(#tail)"/><circle r="6" fill="#fff"/>',
);
const falls = {
  lasts: 9.6,
  moves: (bone) =>
    [
      [1.6, 0],
      [6.8, 26],
    ].map(([from, lower]) =>
      at(from, [
        track(bone, 'x', [0, 0], [0.9, 120, 'sineIn'], [0.91, 0, 'step']),
        track(bone, 'y', [0, -lower], [0.9, -64 - lower, 'sineIn'], [0.91, 0, 'step']),
        track(bone, 'alpha', [0, 0], [0.15, 1], [0.65, 1], [0.9, 0]),
      ]),
    ),
};

/** A chest with a cushion below the window. */
const chest = drawing(
  'window-seat',
  [-152, -122, 304, 130],
  rect(-142, -108, 284, 108, 18, 'wood') +
    rect(-126, -78, 120, 62, 12, 'wood', 'c1') +
    rect(6, -78, 120, 62, 12, 'wood', 'c1') +
    oval(-66, -48, 8, 8, 'gold', 'c1') +
    oval(66, -48, 8, 8, 'gold', 'c1') +
    rect(-150, -120, 300, 40, 19, 'blue'),
);

const SHELVES = [-376, -262, -148];
const bookcase = drawing(
  'bookcase',
  [-104, -446, 208, 456],
  path('M-92 0V-392Q-92 -434 0 -434T92 -392V0Q92 4 84 4H-84Q-92 4 -92 0z', 'wood', 'c2') +
    SHELVES.map(
      (y) => `<rect x="-76" y="${y}" width="152" height="102" rx="10" fill="#7C4330" fill-opacity=".74"/>`,
    ).join('') +
    rect(-98, -40, 196, 46, 14, 'wood') +
    oval(0, -404, 13, 13, 'gold', 'c1'),
);
const spines = [
  [-70, -276, 20, 76, 'coral'],
  [-49, -276, 16, 86, 'mint'],
  [-32, -276, 22, 70, 'gold'],
  [-9, -276, 16, 82, 'blue'],
  [-70, -162, 18, 72, 'plum'],
  [-51, -162, 22, 84, 'leaf'],
  [24, -162, 17, 66, 'pink'],
  [42, -162, 24, 80, 'coral'],
  [-70, -48, 24, 80, 'blue'],
  [-45, -48, 16, 68, 'gold'],
  [-28, -48, 21, 84, 'coral'],
  [-6, -48, 17, 74, 'mint'],
  [12, -48, 24, 80, 'plum'],
];
const books = drawing(
  'books',
  [-78, -370, 156, 326],
  spines
    .map(
      ([x, y, width, height, colour]) =>
        rect(x, y - height, width, height, 4, colour, 'c1') +
        `<rect x="${x + 3}" y="${y - height + 12}" width="${width - 6}" height="5" rx="2" fill="#FFF3D6" fill-opacity=".75"/>`,
    )
    .join('') +
    group('rotate(14 14 -276)', rect(14, -350, 17, 74, 4, 'plum', 'c1')) +
    sticker('1f30d', 46, -305, 56) +
    sticker('1f56f-fe0f', 0, -194, 62),
);
const ladder = drawing(
  'ladder',
  [-60, -330, 120, 340],
  group(
    'skewX(9)',
    [-60, -112, -164, -216, -268].map((y) => rect(-32, y, 64, 13, 6, 'wood', 'c1')).join('') +
      rect(-40, -320, 15, 320, 7, 'gold', 'c1') +
      rect(25, -320, 15, 320, 7, 'gold', 'c1'),
  ),
);
const desk = drawing(
  'desk',
  [-118, -146, 236, 156],
  rect(-98, -112, 22, 112, 9, 'dark', 'c1') +
    rect(14, -112, 88, 112, 16, 'wood') +
    rect(25, -96, 66, 36, 10, 'milk', 'c1') +
    rect(25, -52, 66, 36, 10, 'milk', 'c1') +
    oval(58, -78, 6, 6, 'gold', 'c1') +
    oval(58, -34, 6, 6, 'gold', 'c1') +
    rect(-112, -134, 224, 34, 17, 'wood'),
);
const deskLamp = drawing(
  'desk-lamp',
  [-46, -112, 92, 118],
  oval(0, -4, 26, 8, 'gold', 'c1') +
    rect(-4, -66, 8, 64, 4, 'gold', 'c1') +
    path(
      'M-24 -104H24Q32 -104 35 -94L42 -70Q44 -60 34 -60H-34Q-44 -60 -42 -70L-35 -94Q-32 -104 -24 -104z',
      'leaf',
      'c1',
    ),
);
const blanket = drawing(
  'blanket',
  [-48, -70, 96, 82],
  path('M-38 -60Q0 -70 38 -60L42 4Q22 12 0 5T-42 4z', 'coral', 'c1') +
    '<path d="M-36 -40Q0 -48 37 -40M-39 -18Q0 -26 40 -18" fill="none" stroke="#FFF3D6" stroke-width="6" stroke-opacity=".8"/>',
);

/** Small stars and a moon on a string from wall to wall. */
const starry = (() => {
  const line = (x) => 150 + 46 * (1 - ((x - 375) / 305) ** 2);
  const xs = [120, 190, 260, 330, 420, 490, 560, 630];
  return (
    `<path d="M70 150Q375 242 680 150" fill="none" stroke="#C98A3C" stroke-opacity=".55" stroke-width="4"/>` +
    xs
      .map(
        (x, i) =>
          `<path d="M${x} ${line(x)}v${14 + (i % 3) * 12}" stroke="#C98A3C" stroke-opacity=".5" stroke-width="3"/>` +
          sticker(i === 4 ? '1f319' : '2b50', x, line(x) + 28 + (i % 3) * 12, i % 2 ? 34 : 40),
      )
      .join('')
  );
})();

export const study = {
  walls: roomWalls('butter', starry, hung('1f5fa-fe0f', 600, 420, 112), stands('1fab4', 42, 900, 128)),
  objects: {
    window: [
      [
        [light('afternoon-light', [-210, 130, 420, 380], 'M-90 180H90L170 480H-170z'), [0, 0], dawns],
        [afternoon, [0, 0], { entry: 'pop' }],
        [frame, [0, 0], { entry: 'pop', z: 40 }],
      ],
      [
        [chest, [0, -152], { entry: 'pop', z: 42 }],
        [cushion('gold', -10), [-98, -46], { z: 43 }],
        [cushion('pink', 8), [98, -46], { z: 43 }],
      ],
      [
        [night, [0, 0], { ...dawns, z: 20 }],
        [shooting, [-70, -210 + 460], { ...dawns, alpha: 0, idle: falls, z: 21 }],
        [prop('1f52d', 158), [4, -218], { z: 50 }],
      ],
    ],
    shelf: [[[bookcase, [0, 0]]], [[books, [0, 0], { entry: 'drop' }]], [[ladder, [92, -14]]]],
    desk: [
      [[desk, [0, 0]]],
      [
        [lamplight, [-44, 196], { ...shines, scale: 0.9 }],
        [deskLamp, [-44, 130]],
        [prop('1f4da', 74), [44, 130]],
      ],
    ],
    floor: [[[rugOf('#9CCBF7'), [0, 0], { entry: 'unroll' }]], [[prop('1f415', 146), [-64, -30], alive]]],
    seat: [
      [[kit('armchair', { mint: 'coral' }), [0, 0], { scale: 1.08 }]],
      [
        [blanket, [62, 92]],
        [prop('1f4d6', 62), [-10, 66]],
      ],
    ],
  },
};
