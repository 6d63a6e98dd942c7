// Pictures of passes, rankings and daily tasks.
import type { AtlasPlan } from './AtlasPlan';
import { friend } from './cards/friends';
import {
  colours,
  drawing,
  emoji,
  group,
  kit,
  lettered,
  oval,
  type Picture,
  path,
  placed,
  rect,
  sticker,
  word,
} from './pictures';
import { signs } from './signs';

type Pair = readonly [light: string, deep: string];

const INK = '#4A2A3C';
/** Returns the definition of a vertical gradient, and the fill that uses it. */
export const fade = ([light, deep]: Pair): readonly [definition: string, paint: string] => {
  const id = `fade${light.slice(1)}${deep.slice(1)}`;
  return [
    `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>`,
    `url(#${id})`,
  ];
};

interface Slab {
  readonly face: Pair;
  readonly border: string;
  readonly lip: string;
  readonly radius?: number;
  readonly edge?: number;
  readonly depth?: number;
}

/** A raised sheet of paper with shadow and border. It can be stretched. */
export function slab(name: string, { face, border, lip, radius = 26, edge = 4, depth = 6 }: Slab): Picture {
  const side = radius * 2 + 16;
  const [definition, paint] = fade(face);
  const tall = side + depth;
  const svg =
    definition +
    `<rect y="4" width="${side}" height="${tall}" rx="${radius}" fill="${INK}" fill-opacity=".15"/>` +
    `<rect width="${side}" height="${tall}" rx="${radius}" fill="${lip}"/>` +
    `<rect width="${side}" height="${side}" rx="${radius}" fill="${border}"/>` +
    `<rect x="${edge}" y="${edge}" width="${side - edge * 2}" height="${side - edge * 2}" rx="${radius - edge}" fill="${paint}"/>`;
  const cut = radius + 4;
  return {
    ...drawing(name, [0, 0, side, tall + 4], svg, { whole: true }),
    slice: [cut, cut, cut + depth + 4, cut],
  };
}

const petals = (count: number, radius: number, size: number, paint: string, turn = 0) =>
  Array.from({ length: count }, (_, i) => {
    const angle = ((i + turn) / count) * Math.PI * 2;
    return `<circle cx="${(Math.cos(angle) * radius).toFixed(1)}" cy="${(Math.sin(angle) * radius).toFixed(1)}" r="${size}" fill="${paint}"/>`;
  }).join('');

/** The marker of a pass level: a flower with space for the number in its centre. */
function flower(name: string, outer: Pair, middle: Pair, rim: string): Picture {
  const [first, petal] = fade(outer);
  const [second, heart] = fade(middle);
  const svg =
    first +
    second +
    `<g transform="translate(0 4)" fill-opacity=".2">${petals(8, 27, 15, INK)}</g>` +
    petals(8, 27, 16, rim) +
    `<g fill="${petal}">${petals(8, 27, 13, petal)}<circle r="30" fill="${petal}"/></g>` +
    `<circle r="25" fill="${rim}"/><circle r="22" fill="${heart}"/>`;
  return drawing(name, [-48, -48, 96, 100], svg);
}

/** A piece of the vine between the levels of a pass. It can be stretched. */
const vine = (name: string, [light, deep]: Pair, rim: string): Picture => ({
  ...drawing(
    name,
    [0, 0, 24, 40],
    `<linearGradient id="${name}" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><rect width="24" height="40" rx="12" fill="${rim}"/><rect x="3" y="3" width="18" height="34" rx="9" fill="url(#${name})"/>`,
    { whole: true },
  ),
  slice: [14, 0, 14, 0],
});

const leaf = drawing('leaf', [-22, -14, 44, 28], path('M-20 4C-12 -14 10 -14 20 -2C8 12 -10 14 -20 4z', 'leaf', 'c1'));

/** A ticket that stands for a paid track of a pass. */
function ticket(name: string, face: Pair, rim: string, sign: string): Picture {
  const [definition, paint] = fade(face);
  const svg =
    definition +
    group(
      'rotate(-7)',
      `<rect x="-34" y="-40" width="68" height="88" rx="16" fill="${INK}" fill-opacity=".2"/>`,
      `<rect x="-34" y="-44" width="68" height="88" rx="16" fill="${rim}"/>`,
      `<rect x="-29" y="-39" width="58" height="76" rx="12" fill="${paint}"/>`,
      '<path d="M-29 -10L10 -39h14L-29 6z" fill="#fff" fill-opacity=".35"/>',
      sticker(sign, 0, -2, 50),
    );
  return drawing(name, [-46, -54, 92, 108], svg);
}

const halo = drawing(
  'halo',
  [-100, -100, 200, 200],
  `<radialGradient id="halo" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="98"><stop offset="0" stop-color="#FFE79A"/><stop offset=".55" stop-color="#FFE79A" stop-opacity=".7"/><stop offset="1" stop-color="#FFE79A" stop-opacity="0"/></radialGradient>${Array.from(
    { length: 12 },
    (_, i) => `<path d="M0 0L98 -13V13z" transform="rotate(${i * 30})" fill="url(#halo)"/>`,
  ).join(
    '',
  )}<radialGradient id="core"><stop offset="0" stop-color="#FFF6D0"/><stop offset=".5" stop-color="#FFE79A" stop-opacity=".8"/><stop offset="1" stop-color="#FFE79A" stop-opacity="0"/></radialGradient><circle r="76" fill="url(#core)"/>`,
  { whole: true },
);

/** A vertical gradient for the background of a page. */
export const ground = (name: string, pair: Pair): Picture => {
  const [definition, paint] = fade(pair);
  return drawing(name, [0, 0, 8, 256], `${definition}<rect width="8" height="256" fill="${paint}"/>`, { whole: true });
};

/** A vertical gradient with rounded corners, as a picture for windows. */
export const vista = (name: string, pair: Pair, svg = ''): Picture => {
  const [definition, paint] = fade(pair);
  const sky = `${definition}<rect width="259" height="119" rx="12" fill="${paint}"/>`;
  return drawing(`${name}-vista`, [0, 0, 259, 119], sky + svg, { whole: true });
};

const silverCard = ticket('ticket-silver', ['#D9DEFF', '#8C97EE'], '#FFFFFF', '1f33a');
export const goldCard = ticket('ticket-gold', ['#FFEFA8', '#FFB93A'], '#FFFFFF', '1f3f5-fe0f');

/** A white gradient that is transparent at the top. Tinted, it adds a second colour to a plain background. */
const rise = drawing(
  'rise',
  [0, 0, 8, 256],
  '<linearGradient id="rise" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff"/></linearGradient><rect width="8" height="256" fill="url(#rise)"/>',
  { whole: true },
);
const pass: AtlasPlan = {
  frames: {
    rise,
    gift: slab('gift', { face: ['#FFFFFF', '#FFF3DF'], border: '#F8DAAE', lip: '#E9BC84' }),
    'gift-silver': slab('gift-silver', { face: ['#FFFFFF', '#E6E9FF'], border: '#BFC6F7', lip: '#8C94DC' }),
    'gift-gold': slab('gift-gold', { face: ['#FFFEF4', '#FFE59A'], border: '#FFC23F', lip: '#E0821A' }),
    'gift-ready': slab('gift-ready', { face: ['#FFFFFF', '#EDFBD9'], border: '#7ED14C', lip: '#358F2E', edge: 5 }),
    'head-free': slab('head-free', { face: ['#A9E8D8', '#5DBFA9'], border: '#DDF5EA', lip: '#2F8C7C', radius: 24 }),
    'head-silver': slab('head-silver', { face: ['#AEB8FF', '#7480E6'], border: '#E1E5FF', lip: '#4A55B8', radius: 24 }),
    'head-gold': slab('head-gold', { face: ['#FFE07A', '#FFAA2E'], border: '#FFF3C4', lip: '#D97B18', radius: 24 }),
    bloom: flower('bloom', ['#FFC84A', '#F98B2B'], ['#FFF9E8', '#FFE9BE'], '#FFFFFF'),
    bud: flower('bud', ['#F6E3C6', '#E8C79B'], ['#FFFDF8', '#F9EBD3'], '#FFF7E8'),
    vine: vine('vine', ['#B8EB7A', '#57B03F'], '#FFFFFF'),
    stem: vine('stem', ['#F3DDBB', '#E4C59A'], '#FFF7E8'),
    leaf,
    'ticket-silver': silverCard,
    'ticket-gold': goldCard,
    halo,
    light: {
      ...drawing(
        'row-light',
        [0, 0, 80, 80],
        '<rect width="80" height="80" rx="32" fill="#fff"/><rect x="5" y="5" width="70" height="70" rx="27" fill="#FFE27A"/>',
        { whole: true },
      ),
      slice: [36, 36, 36, 36],
    },
  },
};

// ---- passes whose path leads upwards

const bump = ([x, y, r]: readonly [x: number, y: number, r: number]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`;
/** Fills a cloud with a gradient from white to light blue. */
const heap = (name: string, height: number, shapes: string): string =>
  `<linearGradient id="${name}" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="${height}"><stop offset=".3" stop-color="#FFFFFF"/><stop offset="1" stop-color="#C4DDFF"/></linearGradient><g fill="url(#${name})">${shapes}</g>`;

const [grass, turf] = fade(['#BFEF78', '#5DBB45']);
/** Grass that hangs over the edge of the cloud. */
const fringe = Array.from({ length: 9 }, (_, i) => `c-6 ${16 + (i % 2) * 5} -62 ${16 + (i % 2) * 5} -68 0`).join('');
/** A meadow on a cloud, with space for the rewards of a level. */
const isle = drawing(
  'isle',
  [-316, -26, 632, 136],
  heap(
    'isle-cloud',
    108,
    (
      [
        [-252, 34, 34],
        [-186, 48, 44],
        [-104, 46, 44],
        [-18, 56, 50],
        [70, 48, 45],
        [156, 52, 46],
        [236, 36, 36],
      ] as const
    )
      .map(bump)
      .join(''),
  ) +
    grass +
    `<path d="M-306 16a22 22 0 0 1 22 -22H284a22 22 0 0 1 22 22${fringe}z" fill="${turf}"/>` +
    '<path d="M-282 4H282" stroke="#fff" stroke-opacity=".5" stroke-width="6" stroke-linecap="round"/>' +
    sticker('1f33c', -284, -4, 34) +
    sticker('1f337', 286, -6, 36),
  { whole: true },
);
export const puff = drawing(
  'puff',
  [-130, -80, 260, 120],
  heap(
    'puff-cloud',
    60,
    `<rect x="-124" y="-20" width="248" height="56" rx="28"/>${(
      [
        [-52, -12, 42],
        [14, -28, 50],
        [72, -6, 34],
      ] as const
    )
      .map(bump)
      .join('')}`,
  ),
  { whole: true },
);
const [hillFill, hillPaint] = fade(['#B5E86E', '#4FB04A']);
/** The hill at the start of the path. */
export const hill = drawing(
  'hill',
  [-500, -10, 1000, 220],
  `${hillFill}<path d="M-500 70C-380 10 -260 0 -120 34C20 66 160 66 290 30C380 6 450 14 500 40V210H-500z" fill="${hillPaint}"/><path d="M-500 78C-380 18 -260 8 -120 42C20 74 160 74 290 38C380 14 450 22 500 48" fill="none" stroke="#fff" stroke-opacity=".45" stroke-width="5" stroke-linecap="round"/>${sticker('1f33c', -196, 84, 44)}${sticker('1f337', 214, 96, 50)}${sticker('1f33c', 330, 88, 38)}${sticker('1f337', -330, 74, 44)}`,
  { whole: true },
);

const climb: AtlasPlan = { frames: { isle, puff, hill } };

// ---- rankings

/**
 * Colours and emblem of the reward chests. 1 to 3 are for the first three places of a ranking, 4 and 5 for lower
 * places.
 */
const chests = {
  1: ['gold', 'coral', '1f451'],
  2: ['plum', 'gold', '1f48e'],
  3: ['blue', 'gold', '2b50'],
  4: ['mint', 'milk', '2b50'],
  5: ['wood', 'milk', '1f340'],
} as const;
export const chestIcon = (place: keyof typeof chests): Picture => {
  const [coat, trim, emblem] = chests[place];
  const svg =
    `<ellipse cy="34" rx="38" ry="7" fill="${INK}" fill-opacity=".2"/>` +
    rect(-36, -8, 72, 42, 12, coat, 'c2') +
    rect(-39, -34, 78, 32, 15, coat, 'c2') +
    rect(-27, -34, 11, 68, 4, trim, 'c1') +
    rect(16, -34, 11, 68, 4, trim, 'c1') +
    rect(-40, -10, 80, 11, 5, trim, 'c1') +
    sticker(emblem, 0, -3, 32);
  return drawing(`chest-${place}`, [-46, -44, 92, 88], svg);
};

const GRADES = ['1f331', '1f33f', '1f340', '1f33c', '1f337', '1f339', '1f33b', '1fab7', '1f490', '1f451'];
const metals: readonly (readonly [rim: Pair, face: Pair])[] = [
  [
    ['#F2C79A', '#B9794A'],
    ['#FFF7E8', '#F5D9AE'],
  ],
  [
    ['#F2F4FF', '#A5AFD6'],
    ['#F4FBFF', '#CFE6F7'],
  ],
  [
    ['#FFE98F', '#F0A02A'],
    ['#FFFBE6', '#FFE59A'],
  ],
  [
    ['#FFE98F', '#F0A02A'],
    ['#FFE3EC', '#FF9FBC'],
  ],
];
/** The medal of a league grade. Its petals and its metal depend on the grade. */
function medal(grade: number): Picture {
  const [rim, face] = metals[Math.min(3, Math.floor((grade - 1) / 3))] ?? metals[0] ?? [colours.wood, colours.milk];
  const [first, metal] = fade(rim);
  const [second, plate] = fade(face);
  const count = [0, 0, 0, 10, 10, 12, 12, 14, 14, 14][grade - 1] ?? 0;
  const twigs = Math.min(4, grade - 1 - Math.floor((grade - 1) / 3));
  const laurel = [-1, 1]
    .flatMap((side) =>
      Array.from({ length: twigs }, (_, i) =>
        group(
          `rotate(${side * (152 - i * 27)}) translate(0 -68) rotate(${side * -62})`,
          path('M0 -17C11 -7 11 9 0 17C-11 9 -11 -7 0 -17z', 'leaf', 'c1'),
        ),
      ),
    )
    .join('');
  const crown = grade === 10 ? sticker('1f451', 0, -72, 62) : '';
  const sign = GRADES[grade - 1] ?? '';
  const svg =
    first +
    second +
    `<circle cy="6" r="60" fill="${INK}" fill-opacity=".2"/>` +
    laurel +
    (count ? `<g>${petals(count, 52, 14, metal, 0.5)}</g>` : '') +
    `<circle r="58" fill="${metal}"/><circle r="58" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="3"/>` +
    `<circle r="47" fill="#fff" fill-opacity=".85"/><circle r="43" fill="${plate}"/>` +
    sticker(grade === 10 ? '1f490' : sign, 0, 0, 68) +
    crown;
  return drawing(`medal-${grade}`, [-84, -106, 168, 186], svg);
}

const arrow = (turn: number) =>
  group(
    `rotate(${turn})`,
    '<path d="M0 -9L10 3H4V10H-4V3H-10z" fill="#fff" stroke="#fff" stroke-width="2" stroke-linejoin="round"/>',
  );
const zone = (name: string, pair: Pair, lip: string, sign: string): Picture => {
  const [definition, paint] = fade(pair);
  return drawing(
    name,
    [-22, -22, 44, 48],
    `${definition}<circle cy="4" r="20" fill="${lip}"/><circle r="20" fill="${paint}"/><circle r="18" fill="none" stroke="#fff" stroke-opacity=".45" stroke-width="3"/>${sign}`,
  );
};
const keeps =
  '<rect x="-9" y="-7" width="18" height="5" rx="2.5" fill="#fff"/><rect x="-9" y="3" width="18" height="5" rx="2.5" fill="#fff"/>';
const zones = {
  treetop_1: zone('rises', ['#A6E668', '#57C13C'], '#358F2E', arrow(0)),
  treetop_2: zone('stays', ['#84D6FF', '#35A2F2'], '#2273C4', keeps),
  treetop_3: zone('falls', ['#FF9E8C', '#F2564A'], '#BC3238', arrow(180)),
};

/** Marks the place of another player in a league group. `own` marks the player's own place. */
const bud = drawing(
  'neighbour',
  [-16, -16, 32, 34],
  '<circle cy="2" r="13" fill="#4A2A3C" fill-opacity=".18"/><circle r="13" fill="#fff"/><circle r="9.500" fill="#E9BC84"/>',
);
const own = drawing('own', [-30, -30, 60, 62], placed(emoji('1f3f5-fe0f', 56), 0, 0));

export const podium = ((): Picture => {
  const steps: readonly (readonly [
    x: number,
    height: number,
    tones: Pair,
    rim: string,
    number: string,
    outline: string,
  ])[] = [
    [-150, 70, ['#DFE4FF', '#A3ADEB'], '#F4F6FF', '2', '#4A55B8'],
    [150, 54, ['#FFC9A8', '#E2895A'], '#FFE9DA', '3', '#9A4E12'],
    [0, 98, ['#FFE58A', '#FFB32E'], '#FFF6CF', '1', '#9A4E12'],
  ];
  const drawn = steps.map(([x, height, tones, rim, number, outline]) => {
    const [definition, paint] = fade(tones);
    return (
      definition +
      `<rect x="${x - 78}" y="${-height}" width="156" height="${height + 30}" rx="22" fill="${paint}"/>` +
      `<rect x="${x - 78}" y="${-height}" width="156" height="30" rx="15" fill="${rim}"/>` +
      `<circle cx="${x}" cy="${-height / 2 + 12}" r="19" fill="#fff" fill-opacity=".5"/>` +
      lettered(number, x, -height / 2 + 22, 28, outline)
    );
  });
  return drawing(
    'podium',
    [-232, -126, 464, 130],
    `<clipPath id="floor"><rect x="-240" y="-130" width="480" height="134"/></clipPath><g clip-path="url(#floor)">${drawn.join('')}</g>`,
  );
})();

const rows: AtlasPlan = {
  frames: {
    rank_01: emoji('1f947', 72),
    rank_02: emoji('1f948', 72),
    rank_03: emoji('1f949', 72),
    rank_box01: chestIcon(1),
    rank_box02: chestIcon(2),
    rank_box03: chestIcon(3),
    rank_box04: chestIcon(4),
    rank_box05: chestIcon(5),
    rank_bg02: kit('card'),
    rank_bg03: kit('card-ready'),
    bottom_bg_3: kit('want'),
    bottom_bg_4: kit('want-ok'),
    podium,
    ground: ground('parade', ['#D9C6FA', '#A883E0']),
    ...zones,
    icon_message1: bud,
    icon_message2: own,
  },
};

/** A group of characters around a star. */
const neighbours = drawing(
  'league-neighbours',
  [-236, -186, 472, 196],
  group(
    'scale(.8)',
    oval(0, -2, 270, 12, '#F6E2C4', ''),
    group('translate(-190 -4)', friend('1f43c', { pose: 'wave', nod: 5 })),
    group('translate(190 -4)', friend('1f437', { pose: 'point', nod: -5 })),
    group('translate(-64 0)', friend('1f436', { pose: 'hug' })),
    group('translate(64 0)', friend('1f438', { pose: 'hug', nod: 4 })),
    sticker('2b50', 0, -52, 84),
  ),
);

const league: AtlasPlan = {
  frames: {
    neighbours,
    ground: ground('evening', ['#BFE9F7', '#9FDDCB']),
    ...Object.fromEntries(Array.from({ length: 10 }, (_, i) => [`grade_${i + 1}`, medal(i + 1)])),
  },
};

// ---- daily tasks

const daily: AtlasPlan = {
  frames: {
    ground: ground('morning', ['#BDE6FF', '#8FC9F6']),
    task_bg01: slab('task-again', {
      face: ['#FFFFFF', '#F1E6FF'],
      border: '#D8BFF7',
      lip: '#A884DC',
      radius: 28,
      edge: 3,
    }),
    task_bg02: slab('task-last', {
      face: ['#FFFEF4', '#FFEDB8'],
      border: '#FFC23F',
      lip: '#E0821A',
      radius: 28,
      edge: 3,
    }),
    task_bg03: slab('task', { face: ['#FFFFFF', '#FFF7E8'], border: '#F8DAAE', lip: '#E9BC84', radius: 28, edge: 3 }),
    icon01: kit('bolt'),
    icon02: emoji('2b50', 76),
    icon03: emoji('1f6ce-fe0f', 76),
    icon04: emoji('1f48e', 76),
    icon05: emoji('1fa84', 76),
    icon06: emoji('2728', 76),
    arrow_up: drawing('arrow-up', [-24, -24, 48, 48], group('rotate(-90)', placed(signs['sign-next'], 0, 0))),
    point: emoji('1f361', 64),
    lock: emoji('1f512', 60),
  },
};

// ---- cards for the page on which the player chooses a ranking group

const FLOWERS = [
  '1f33c',
  '1f33b',
  '1f337',
  '1f339',
  '1fab7',
  '1f338',
  '1f33a',
  '1f33f',
  '1f3f5-fe0f',
  '1f490',
  '1fabb',
  '1f340',
];
const groups: AtlasPlan = {
  frames: {
    back: drawing(
      'card-back',
      [-90, -130, 180, 264],
      `<rect x="-90" y="-126" width="180" height="260" rx="30" fill="${INK}" fill-opacity=".2"/>${rect(-90, -130, 180, 256, 30, '#FFFFFF', '')}${rect(-80, -120, 160, 236, 22, 'pink', 'c2')}${sticker('1f3f5-fe0f', 0, -2, 104)}`,
    ),
    face: drawing(
      'card-face',
      [-90, -130, 180, 264],
      `<rect x="-90" y="-126" width="180" height="260" rx="30" fill="${INK}" fill-opacity=".2"/>${rect(-90, -130, 180, 256, 30, '#F8DAAE', '')}${rect(-84, -124, 168, 244, 25, '#FFFDF6', '')}${oval(0, -26, 66, 66, '#FFEDD0', '')}`,
    ),
    ...Object.fromEntries(FLOWERS.map((code, i) => [`sign_${String(i + 1).padStart(2, '0')}`, emoji(code, 100)])),
    ...Object.fromEntries(
      ['新手组', '熟手组', '高手组', '大师组'].map((name, i) => [`rank_grpuptext0${i + 1}`, word(name, 32, '#96283A')]),
    ),
  },
};

/**
 * The picture behind the level number, in the window that sells a pass level. "icon_26" is for the pass of event type
 * 26, "icon_crown" for passes without an icon of their own.
 */
const bloom = pass.frames.bloom;
const badges: AtlasPlan = { frames: bloom ? { icon_crown: bloom, icon_26: bloom } : {} };

export const passAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-passCard/trail/textures/pass': pass,
  'remote/-passCard/climb/textures/climb': climb,
  'remote/-passCard/ranks/textures/rows': rows,
  'remote/-passcard/passunlock/textures': badges,
  'remote/-tabrank/main/textures/league': league,
  'remote/-activity/-mainLineBp/passcard/textures/daily': daily,
  'remote/-passCard/-mainPassCard/groupSelect/textures/groupSelectAtlas': groups,
};
