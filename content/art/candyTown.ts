// Pictures of the candy town event: seven houses along a road, four cars and flags, and the candy jar.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, emoji, group, lettered, oval, type Picture, path, placed, rect, sticker, word } from './pictures';

const CREAM = '#FFF7E8';
const CORAL = '#96283A';
const shade = (width: number) => `<ellipse cy="4" rx="${width / 2}" ry="15" fill="#4A2A3C" fill-opacity=".2"/>`;
/** Icing that runs down from a roof. */
const icing = (x: number, y: number, width: number, colour = CREAM) => {
  const step = width / 6;
  const drops = [18, 34, 22, 38, 20, 30].map((deep) => `v${deep}a${step / 2} ${step / 2} 0 0 0 ${step} 0v-${deep}`);
  return path(`M${x} ${y}${drops.join('')}V${y - 16}H${x}z`, colour, 'c1');
};
const arch = (x: number, y: number, width: number, height: number, colour: string) =>
  path(
    `M${x - width / 2} ${y}v${-height + width / 2}a${width / 2} ${width / 2} 0 0 1 ${width} 0v${height - width / 2}z`,
    colour,
    'c1',
  );
const pane = (x: number, y: number, size = 34) =>
  oval(x, y, size / 2 + 5, size / 2 + 5, CREAM, 'c1') + oval(x, y, size / 2 - 1, size / 2 - 1, '#8BD3F7', '');
const house = (name: string, ...drawn: readonly string[]) =>
  drawing(`candy-house-${name}`, [-140, -250, 280, 276], shade(230) + drawn.join(''));

/** The houses, in the order along the road. Their moving parts are in `tops`. */
export const houses: readonly Picture[] = [
  house(
    'ginger',
    rect(-86, -118, 172, 122, 18, 'wood', 'c3'),
    path('M-116 -104L0 -214L116 -104Q118 -88 102 -88H-102Q-118 -88 -116 -104z', 'pink', 'c3'),
    icing(-96, -100, 192),
    arch(0, 2, 52, 74, 'mint'),
    pane(-56, -38, 28),
    pane(56, -38, 28),
    sticker('1f36c', -98, -8, 40),
    sticker('1f36c', 98, -8, 40),
  ),
  house(
    'donut',
    rect(-92, -112, 184, 116, 20, 'milk', 'c3'),
    ...[-92, -46, 0, 46].map((x, i) => path(`M${x} -116h46v32a23 23 0 0 1 -46 0z`, i % 2 ? CREAM : 'coral', 'c1')),
    rect(-100, -128, 200, 22, 11, 'coral', 'c1'),
    arch(-40, 2, 50, 62, 'wood'),
    rect(6, -54, 68, 40, 12, '#8BD3F7', 'c1'),
    sticker('1f369', 26, -22, 26),
    sticker('1f369', 54, -22, 26),
  ),
  house(
    'ice',
    path('M-78 -124H78L56 -2Q54 4 46 4H-46Q-54 4 -56 -2z', 'gold', 'c3'),
    '<g stroke="#D97B18" stroke-opacity=".4" stroke-width="4"><path d="M-72 -92L40 4M-40 -124L62 -30M20 -124L68 -78M72 -92L-40 4M40 -124L-62 -30M-20 -124L-68 -78"/></g>',
    oval(-44, -134, 48, 42, 'pink', 'c2'),
    oval(44, -134, 48, 42, 'mint', 'c2'),
    oval(0, -176, 50, 44, 'milk', 'c2'),
    arch(0, 4, 46, 66, 'coral'),
  ),
  house(
    'cupcake',
    path('M-96 -96H96L74 -4Q72 4 62 4H-62Q-72 4 -74 -4z', 'mint', 'c3'),
    ...[-60, -20, 20, 60].map((x) => path(`M${x - 8} -94h16l${-x * 0.06 - 2} 94h-12z`, CREAM, '')),
    path(
      'M-112 -92C-130 -130 -92 -152 -74 -148C-76 -186 -30 -202 0 -214C30 -202 76 -186 74 -148C92 -152 130 -130 112 -92Q108 -80 92 -80H-92Q-108 -80 -112 -92z',
      'pink',
      'c3',
    ),
    '<path d="M-92 -112Q0 -82 92 -112M-70 -150Q0 -120 70 -150" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="8" stroke-linecap="round"/>',
    arch(0, 4, 50, 66, 'wood'),
  ),
  house(
    'mill',
    path('M-60 -150H60L84 -2Q84 4 76 4H-76Q-84 4 -84 -2z', 'plum', 'c3'),
    path('M-76 -140Q-60 -196 0 -204Q60 -196 76 -140z', 'gold', 'c2'),
    icing(-72, -142, 144),
    arch(0, 4, 52, 70, CREAM),
    pane(-46, -26, 24),
    pane(46, -26, 24),
  ),
  house(
    'chocolate',
    rect(54, -196, 34, 90, 10, 'coral', 'c2'),
    rect(46, -204, 50, 20, 10, CREAM, 'c1'),
    rect(-102, -136, 204, 140, 16, 'dark', 'c3'),
    ...[0, 1, 2].flatMap((i) =>
      [-84, -28, 28].map((x) => (i < 2 || x !== -28 ? rect(x, -122 + i * 40, 52, 34, 8, '#8A4E44', 'c1') : '')),
    ),
    icing(-106, -128, 212, '#FFE3B0'),
    arch(0, 4, 54, 60, 'gold'),
  ),
  house(
    'castle',
    ...[-96, 96].map(
      (x) =>
        rect(x - 30, -150, 60, 154, 12, 'pink', 'c2') + path(`M${x - 38} -142L${x} -222L${x + 38} -142z`, 'plum', 'c2'),
    ),
    rect(-76, -122, 152, 126, 14, 'milk', 'c3'),
    icing(-80, -112, 160, '#FF9CBC'),
    rect(-48, -176, 96, 60, 14, 'gold', 'c2'),
    arch(0, 4, 64, 84, 'coral'),
    pane(-96, -92, 26),
    pane(96, -92, 26),
  ),
];
/** The moving part on each house: [emoji code, size, x, y]. */
export const tops = [
  ['1f36d', 70, 0, 222],
  ['1f369', 118, 0, 170],
  ['1f352', 62, 0, 232],
  ['1f352', 58, 0, 226],
  ['1f36d', 150, 0, 150],
  ['1f36b', 92, -40, 170],
  ['1f382', 96, 0, 214],
] as const;

// ---- the road. It consists of bends, and every second one is mirrored

export const BEND = { side: 128, height: 330 } as const;
const { side, height } = BEND;
const way = `M${side} ${height / 2}C${side} ${height / 6} ${-side} ${-height / 6} ${-side} ${-height / 2}`;
const stroke = (width: number, colour: string, more = '') =>
  `<path d="${way}" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`;
/** One bend of the road, drawn at half its size. */
const bend = drawing(
  'candy-road',
  [-100, -height / 4, 200, height / 2],
  group(
    'scale(.5)',
    stroke(122, '#E58CA6'),
    stroke(114, '#FFFFFF'),
    stroke(114, '#FB7F8F', 'stroke-dasharray="24 24"'),
    stroke(88, '#FFF1D4'),
    stroke(6, '#F3C998', 'stroke-dasharray="20 22" stroke-linecap="round"'),
  ),
  { whole: true },
);

const startLine = drawing(
  'candy-start',
  [-46, -13, 92, 26],
  rect(-44, -11, 88, 22, 3, '#FFFFFF', '') +
    path(Array.from({ length: 8 }, (_, i) => `M${i * 11 - 44} ${i % 2 ? -11 : 0}h11v11h-11z`).join(''), '#7A4A5E', ''),
);

// ---- cars, flags, clouds

const skins = {
  huang: ['gold', '1f431'],
  hong: ['coral', '1f430'],
  fen: ['pink', '1f43b'],
  zi: ['plum', '1f43c'],
} as const;
const car = (name: string, colour: string, driver: string): Picture =>
  drawing(
    `candy-car-${name}`,
    [-104, -150, 208, 150],
    sticker(driver, -6, -104, 84) +
      path(
        'M-94 -62Q-92 -84 -66 -84H26Q46 -84 62 -66L88 -58Q98 -54 96 -34Q94 -18 80 -18H-80Q-96 -18 -96 -36z',
        colour,
        'c2',
      ) +
      '<path d="M-80 -62Q0 -46 84 -50" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="7" stroke-linecap="round"/>' +
      oval(84, -42, 8, 9, '#FFF6C8', '') +
      sticker('1f36c', -74, -88, 46),
  );
export const cars = Object.entries(skins).map(([skin, [colour, driver]]) => ({
  skin,
  picture: car(skin, colour, driver),
}));
export const donutWheel = drawing('candy-wheel', [-26, -26, 52, 52], sticker('1f369', 0, 0, 50));

const flagColours = { cehsne: 'gold', dahongse: 'coral', fense: 'pink', zise: 'plum' } as const;
const flag = (colour: string) =>
  drawing(
    `candy-flag-${colour}`,
    [-4, -32, 78, 64],
    path('M0 -28Q20 -36 38 -26T70 -26L56 0L70 26Q54 32 38 24T0 28z', colour, 'c1') + sticker('1f36c', 28, -1, 30),
  );
export const flags = Object.entries(flagColours).map(([animation, colour]) => ({ animation, picture: flag(colour) }));
export const flagPole = drawing(
  'candy-pole',
  [-8, -120, 16, 124],
  rect(-4, -112, 8, 114, 4, CREAM, 'c1') + oval(0, -112, 8, 8, 'gold', 'c1'),
);

export const cloudBank = drawing(
  'candy-clouds',
  [-280, -220, 560, 440],
  `<radialGradient id="bank" cx=".5" cy=".3" r=".75"><stop offset=".55" stop-color="#FFFFFF"/><stop offset="1" stop-color="#FFD9E8"/></radialGradient>${[
    [-200, 70, 78],
    [196, 84, 80],
    [-110, -10, 128],
    [120, 6, 126],
    [-40, 90, 116],
    [70, 92, 112],
    [4, -66, 146],
  ]
    .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#bank)"/>`)
    .join('')}`,
  { whole: true, scale: 0.8 },
);

// ---- plants beside the road

const plant = (name: string, ...drawn: readonly string[]) =>
  drawing(`candy-${name}`, [-70, -170, 140, 186], shade(90) + drawn.join(''));
const cane = (height: number) =>
  rect(-9, -height, 18, height + 2, 9, 'milk', 'c1') +
  Array.from({ length: Math.floor(height / 22) }, (_, i) =>
    path(`M-9 ${-6 - i * 22}L9 ${-18 - i * 22}v9L-9 ${3 - i * 22}z`, '#FB7F8F', ''),
  ).join('');
const plants = {
  tree_1: plant(
    'cotton-tree',
    cane(80),
    oval(-28, -92, 34, 30, 'pink', 'c2'),
    oval(30, -90, 34, 30, 'pink', 'c2'),
    oval(0, -122, 42, 38, 'pink', 'c2'),
  ),
  tree_2: plant(
    'lolly-tree',
    cane(74),
    oval(0, -112, 46, 46, 'mint', 'c2'),
    oval(0, -112, 30, 30, CREAM, ''),
    oval(0, -112, 16, 16, 'mint', ''),
  ),
  bush: plant(
    'gum-drops',
    path('M-58 2Q-58 -46 -32 -46T-6 2z', 'plum', 'c2'),
    path('M10 2Q10 -40 34 -40T58 2z', 'gold', 'c2'),
    path('M-26 4Q-26 -64 4 -64T34 4z', 'coral', 'c2'),
  ),
  flower: plant(
    'sweet-flowers',
    sticker('1f33c', -30, -18, 46),
    sticker('1f36c', 8, -14, 44),
    sticker('1f337', 38, -24, 52),
  ),
};

// ---- the candy jar, medals and small icons

const glass = 'M-40 -40H40Q54 -30 54 -10V38Q54 54 38 54H-38Q-54 54 -54 38V-10Q-54 -30 -40 -40z';
export const candyJar: Picture = drawing(
  'candy-jar',
  [-60, -66, 120, 124],
  `<path d="${glass}" fill="#DDF3FF" fill-opacity=".9"/>${[
    ['1f36c', -24, 30, 44],
    ['1f36d', 22, 24, 46],
    ['1f36c', 0, 2, 42],
    ['1f36c', 30, -8, 34],
    ['1f36c', -28, -6, 36],
  ]
    .map(([code, x, y, size]) => sticker(String(code), Number(x), Number(y), Number(size)))
    .join(
      '',
    )}<path d="${glass}" fill="#BFE6F7" fill-opacity=".22" stroke="#FFFFFF" stroke-width="5"/><path d="M-38 -18V28" stroke="#fff" stroke-opacity=".85" stroke-width="8" stroke-linecap="round"/>${rect(-44, -62, 88, 26, 11, 'coral', 'c1')}`,
);

/** Returns a car with its wheels. */
const parked = (picture: Picture) =>
  placed(picture, 0, 0) + [-54, 56].map((x) => sticker('1f369', x, -16, 50)).join('');
export const candyCar = drawing('candy-car-parked', [-104, -150, 208, 160], parked(cars[2]?.picture ?? candyJar));
export const candyHouse = houses[0] ?? candyJar;

const medals = { 1: 'gold', 2: 'blue', 3: 'wood', 4: 'leaf' } as const;
const place = (rank: number, colour: string): Picture =>
  drawing(
    `candy-place-${rank}`,
    [-34, -36, 68, 72],
    path('M-20 6L-26 34L-8 26L0 34L8 26L26 34L20 6z', 'coral', 'c1') +
      oval(0, -6, 28, 28, colour, 'c2') +
      lettered(String(rank), 0, 8, 38, '#4A2A3C'),
  );
const places = Object.fromEntries(Object.entries(medals).map(([rank, look]) => [rank, place(Number(rank), look)]));
const small = Object.fromEntries(
  cars.map(({ picture }, i) => [
    `car_${i + 1}`,
    drawing(`candy-car-small-${i + 1}`, [-30, -40, 60, 44], group('scale(.28)', parked(picture))),
  ]),
);
const flagFrames = Object.fromEntries(
  flags.map(({ picture }, i) => [
    `flag_${i + 1}`,
    drawing(`candy-flag-small-${i + 1}`, [-22, -22, 44, 44], placed(picture, -20, 0, 0.6)),
  ]),
);

export const candyTownAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-candy/common/textures/town': {
    frames: {
      ground: ground('candy-town', ['#D9F8DF', '#8EDDB6']),
      ...plants,
      bend,
      start: startLine,
      jar: candyJar,
      candy: emoji('1f36c', 72),
      finish: emoji('1f3c1', 60),
      signpost: emoji('1faa7', 110),
      ...places,
      ...small,
      ...flagFrames,
    },
  },
  'remote/-passCard/remind/textures': { frames: { title_42: word('糖果手册', 46, CORAL) } },
};
