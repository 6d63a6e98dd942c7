// 画室, the studio: an attic with a skylight. In the finished room, the skylight shows a rainbow, and sometimes rain.

import { fade } from '#content/anim/moves';
import { at, track } from '#content/anim/skeleton';
import { drawing, group, oval, path, rect, sticker } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import { comesAndGoes, dawns, hops, light, prop, turned } from './parts.mjs';

// ---- the skylight. Its origin is the middle of its lower edge

const PANE = 'M-106 -204H106L130 -14H-130z';
const weather = (name, top, bottom, things) =>
  drawing(
    name,
    [-134, -208, 268, 198],
    `<clipPath id="pane"><path d="${PANE}"/></clipPath><linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient><g clip-path="url(#pane)"><path d="${PANE}" fill="url(#air)"/>${things}</g>`,
    { scale: 1.5 },
  );
const cloud = (x, y, size, colour = '#fff') =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="${colour}"><rect x="-62" y="-12" width="124" height="28" rx="14"/><circle cx="-26" cy="-14" r="23"/><circle cx="12" cy="-22" r="30"/><circle cx="42" cy="-8" r="18"/></g>`;
const clear = weather('clear', '#74CCFF', '#DDF6FF', cloud(-64, -62, 0.7) + cloud(76, -150, 0.55));
const BOW = ['#FF7A7A', '#FFB057', '#FFE36B', '#86DC8A', '#6FC3FF', '#A98BF0'];
const rainbow = weather(
  'rainbow',
  '#8AD6FF',
  '#F4FCFF',
  BOW.map(
    (colour, i) => `<circle cy="34" r="${186 - i * 13}" fill="none" stroke="${colour}" stroke-width="13.500"/>`,
  ).join('') +
    cloud(-104, -22, 0.8) +
    cloud(100, -18, 0.9),
);
const rain = weather(
  'rain',
  '#7F93C4',
  '#C3CEE6',
  cloud(-52, -168, 1.15, '#D5DCEF') + cloud(66, -174, 1, '#C4CDE6') + cloud(4, -196, 1.2, '#B4BFDE'),
);
const streak = drawing(
  'streak',
  [-5, -22, 10, 44],
  '<path d="M2 -18L-2 18" stroke="#F3F8FF" stroke-width="5" stroke-linecap="round"/>',
);
const DROPS = [-96, -66, -38, -10, 18, 46, 74, 100];
const WET = { lasts: 19.2, from: 8, until: 15 };
/** The loop of a raindrop, which falls several times while it rains. */
const drips = (late) => ({
  lasts: WET.lasts,
  moves: (bone) =>
    Array.from({ length: 9 }, (_, i) =>
      at(WET.from + 0.6 + late + i * 0.66, [
        track(bone, 'y', [0, 0], [0.6, -124, 'quadIn'], [0.61, 0, 'step']),
        track(bone, 'x', [0, 0], [0.6, -10], [0.61, 0, 'step']),
        track(bone, 'alpha', [0, 0], [0.06, 0.9], [0.5, 0.9], [0.6, 0]),
      ]),
    ),
});
const fadesInRain = {
  lasts: WET.lasts,
  moves: (bone) => [at(WET.from - 1, fade(bone, 1, 0, 1.4)), at(WET.until, fade(bone, 0, 1, 2))],
};
const skylight = drawing(
  'skylight',
  [-172, -236, 344, 250],
  path(
    'M-126 -224H126L158 0H-158zM-104 -204L-128 -16H128L104 -204z',
    'milk',
    'c2',
    'fill-rule="evenodd" stroke-linejoin="round"',
  ) +
    path('M-5 -212H5V-8H-5z', 'milk', 'c1') +
    path('M-118 -116H118V-106H-118z', 'milk', 'c1') +
    rect(-166, -14, 332, 24, 12, 'wood', 'c1'),
);

// ---- the easel

const easel = drawing(
  'easel',
  [-128, -376, 256, 386],
  group('rotate(7 -60 0)', rect(-88, -330, 18, 330, 8, 'wood', 'c1')) +
    group('rotate(-7 60 0)', rect(70, -330, 18, 330, 8, 'wood', 'c1')) +
    rect(-9, -368, 18, 130, 8, 'wood', 'c1') +
    rect(-104, -336, 208, 206, 10, 'milk') +
    '<path d="M-60 -200Q-30 -280 0 -236T60 -262M-44 -180H50" fill="none" stroke="#C9B7B0" stroke-width="5" stroke-linecap="round"/>' +
    rect(-112, -140, 224, 24, 11, 'wood', 'c1'),
);
const painting = drawing(
  'painting',
  [-92, -326, 184, 184],
  `<clipPath id="canvas"><rect x="-90" y="-324" width="180" height="180" rx="6"/></clipPath><g clip-path="url(#canvas)"><rect x="-90" y="-324" width="180" height="180" fill="#8FE0D2"/><circle cx="46" cy="-282" r="22" fill="#FFF1A8"/><path d="M-90 -214Q-50 -244 -10 -216T90 -222V-140H-90z" fill="#4FB7E0"/><path d="M-90 -196Q-40 -214 10 -196T90 -198V-140H-90z" fill="#3494CF"/><path d="M-70 -300q30 -12 52 0M-78 -286q22 -8 38 0" stroke="#fff" stroke-opacity=".8" stroke-width="7" fill="none" stroke-linecap="round"/><path d="M-60 -178q14 -8 28 0t28 0M10 -166q14 -8 28 0t28 0" stroke="#fff" stroke-opacity=".7" stroke-width="5" fill="none" stroke-linecap="round"/></g>` +
    sticker('26f5', -4, -232, 88),
);

// ---- other furniture

const DRAWERS = ['coral', 'gold', 'leaf', 'mint', 'blue', 'plum', 'pink', 'coral', 'gold'];
const cabinet = drawing(
  'paint-cabinet',
  [-120, -186, 240, 196],
  [-96, 78].map((x) => rect(x, -18, 18, 18, 6, 'dark', 'c1')).join('') +
    rect(-112, -172, 224, 162, 20, 'milk') +
    DRAWERS.map((colour, i) => {
      const [x, y] = [-100 + (i % 3) * 68, -154 + Math.floor(i / 3) * 47];
      return rect(x, y, 63, 42, 10, colour, 'c1') + oval(x + 31, y + 21, 6, 6, 'milk', 'c1');
    }).join('') +
    rect(-118, -182, 236, 22, 11, 'wood', 'c1'),
);
const brushes = drawing(
  'brushes',
  [-44, -124, 88, 130],
  [
    [-18, -14, 'coral'],
    [-4, -3, 'gold'],
    [10, 8, 'blue'],
    [22, 18, 'leaf'],
  ]
    .map(([x, turn, colour]) =>
      group(`rotate(${turn} ${x} -30)`, rect(x - 4, -98, 8, 72, 4, 'wood', 'c1') + oval(x, -102, 8, 14, colour, 'c1')),
    )
    .join('') + path('M-28 -52H28L23 -6Q22 0 14 0H-14Q-22 0 -23 -6z', 'mint', 'c1'),
);
/** A framed portrait. `size` is its width. */
const portrait = (x, y, size, head, frame, ground) =>
  group(
    `translate(${x} ${y})`,
    rect(-size / 2, -size / 2, size, size, 12, frame, 'c1') +
      `<rect x="${-size / 2 + 11}" y="${-size / 2 + 11}" width="${size - 22}" height="${size - 22}" rx="6" fill="${ground}"/>` +
      sticker(head, 0, 4, size * 0.66),
  );
const portraits = drawing(
  'portraits',
  [-120, -70, 240, 140],
  portrait(-50, 2, 92, '1f430', 'gold', '#BFF0E4') + portrait(50, -8, 80, '1f43b', 'wood', '#FFE9B5'),
);
const morePortraits = drawing(
  'more-portraits',
  [-66, -126, 132, 252],
  portrait(4, -62, 92, '1f98a', 'mint', '#FFF3D2') + portrait(-8, 50, 106, '1f43c', 'wood', '#FFD5DE'),
);

const plinth = drawing(
  'plinth',
  [-80, -170, 160, 180],
  path('M-52 -140H52L44 0H-44z', 'milk', 'c2') +
    path('M-72 -160H72L78 -104Q62 -88 46 -104Q30 -84 10 -102Q-12 -82 -30 -102Q-50 -86 -78 -106z', 'mint', 'c1') +
    rect(-72, -168, 144, 22, 11, 'mint', 'c1'),
);
const PETALS = 10;
const petalRug = drawing(
  'petal-rug',
  [-312, -112, 624, 232],
  `<g transform="scale(1 .34)"><g fill="#4A2A3C" fill-opacity=".16" transform="translate(0 22)">${petals(212, 96)}</g><g fill="#FFF9F2">${petals(212, 96)}</g><g fill="#7FD8C8">${petals(206, 80)}</g><circle r="186" fill="#7FD8C8"/><circle r="150" fill="none" stroke="#FFF9F2" stroke-width="12" stroke-dasharray="26 20"/></g>`,
  { scale: 1.25 },
);
function petals(far, size) {
  return Array.from({ length: PETALS }, (_, i) => {
    const turn = (i / PETALS) * Math.PI * 2;
    return `<circle cx="${(Math.cos(turn) * far).toFixed(1)}" cy="${(Math.sin(turn) * far).toFixed(1)}" r="${size}"/>`;
  }).join('');
}

/** Roof beams on both sides. */
const beams =
  '<g fill="#E58FA4" fill-opacity=".28"><path d="M70 -223V420L330 -223z"/><path d="M680 -223V420L420 -223z"/></g>' +
  `<g stroke="#C98654" stroke-width="22" stroke-linecap="round">${['M76 412L336 -230', 'M674 412L414 -230'].map((d) => `<path d="${d}"/>`).join('')}</g><g stroke="#F1BE8C" stroke-opacity=".7" stroke-width="6">${['M71 406L330 -234', 'M669 406L410 -234'].map((d) => `<path d="${d}"/>`).join('')}</g>`;
const spots = [
  [520, 900, 26, '#7FD8C8'],
  [560, 926, 14, '#FFD35C'],
  [470, 930, 17, '#FF8FA8'],
  [604, 896, 12, '#7CC4FF'],
  [438, 902, 9, '#B68BE8'],
  [150, 852, 13, '#FFD35C'],
  [182, 868, 8, '#7FD8C8'],
]
  .map(
    ([x, y, size, colour]) =>
      `<ellipse cx="${x}" cy="${y}" rx="${size}" ry="${size * 0.4}" fill="${colour}" fill-opacity=".85"/>`,
  )
  .join('');

export const studio = {
  walls: roomWalls('rose', beams, spots),
  objects: {
    sky: [
      [
        [light('skylight-beam', [-230, 280, 560, 420], 'M-60 350H130L250 640H-80z', '#FFFDF0', 0.5), [0, 0], dawns],
        [clear, [0, 0], { entry: 'pop' }],
        [skylight, [0, 0], { entry: 'pop', z: 40 }],
      ],
      [
        [rainbow, [0, 0], { entry: 'dawn', z: 20, idle: fadesInRain }],
        [rain, [0, 0], { ...dawns, alpha: 0, z: 21, idle: comesAndGoes(WET.lasts, WET.from - 1, WET.until, 1.4) }],
        ...DROPS.map((x, i) => [
          streak,
          [x, 166 - (i % 3) * 6],
          { ...dawns, alpha: 0, z: 22, idle: drips(((i * 5) % 8) / 12) },
        ]),
      ],
    ],
    wall: [[[portraits, [0, 0], { entry: 'pop' }]], [[morePortraits, [254, 92], { entry: 'pop' }]]],
    cabinet: [
      [[cabinet, [0, 0]]],
      [
        [brushes, [-66, 178]],
        [prop('1f3fa', 84), [2, 176]],
      ],
    ],
    still: [
      [[plinth, [0, 0]]],
      [
        [prop('1f490', 104), [-14, 160], { idle: 'sway' }],
        [prop('1f34e', 46), [30, 160]],
        [prop('1f34b', 44), [56, 158]],
      ],
    ],
    floor: [[[petalRug, [0, 0], { entry: 'unroll', scale: 0.94 }]]],
    easel: [
      [[easel, [0, 0]]],
      [
        [painting, [0, 0], { entry: 'pop' }],
        [prop('1f3a8', 84), [-78, 106], { entry: 'pop' }],
      ],
      [[turned('1f99c', 98), [58, 332], { idle: hops(9.6, 1, 1.6, 5.4) }]],
    ],
  },
};
