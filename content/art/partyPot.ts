// Pictures of the party pot event: five pots with paper fringes, and the garden around them.
import type { AtlasPlan } from './AtlasPlan';
import { chestIcon, ground } from './passes';
import {
  type Colour,
  colours,
  drawing,
  emoji,
  group,
  inner,
  oval,
  type Picture,
  path,
  placed,
  rect,
  sticker,
} from './pictures';

const INK = '#4A2A3C';

interface Look {
  /** Colours of the fringes, from bottom to top. They repeat. */
  readonly fringes: readonly [Colour, Colour, Colour];
  readonly rim: Colour;
  readonly emblem: string;
}

/** The looks of the pot, in the order in which they appear. */
const looks: readonly Look[] = [
  { fringes: ['coral', 'gold', 'pink'], rim: 'gold', emblem: '1f36c' },
  { fringes: ['plum', 'pink', 'blue'], rim: 'gold', emblem: '1f319' },
  { fringes: ['blue', 'mint', 'milk'], rim: 'coral', emblem: '1f36d' },
  { fringes: ['leaf', 'gold', 'mint'], rim: 'plum', emblem: '1f340' },
  { fringes: ['pink', 'milk', 'coral'], rim: 'blue', emblem: '1f3a0' },
];

const BELLY = 'M-62 -104C-96 -92 -132 -52 -132 8C-132 84 -72 128 0 128C72 128 132 84 132 8C132 -52 96 -92 62 -104z';
const STEP = 34;

function fringe(y: number, colour: Colour): string {
  const [light, deep] = colours[colour];
  const teeth = Array.from({ length: 15 }, (_, i) => {
    const x = -140 + i * 20;
    return `L${x + 2} ${y + 34 + (i % 2) * 4}Q${x + 10} ${y + 45} ${x + 18} ${y + 34 + (i % 2) * 4}`;
  }).join('');
  return (
    `<path d="M-142 ${y - 8}L-142 ${y + 30}${teeth}L142 ${y - 8}z" fill="${deep}" transform="translate(0 5)"/>` +
    `<path d="M-142 ${y - 8}L-142 ${y + 30}${teeth}L142 ${y - 8}z" fill="${light}"/>` +
    Array.from(
      { length: 14 },
      (_, i) =>
        `<path d="M${-120 + i * 20} ${y + 8}v24" stroke="${deep}" stroke-width="3" stroke-linecap="round" stroke-opacity=".7"/>`,
    ).join('')
  );
}

const body = ({ fringes, rim, emblem }: Look): string => {
  const rows = Array.from({ length: 7 }, (_, i) => fringe(96 - i * STEP, fringes[i % 3] ?? 'coral')).join('');
  return (
    `<clipPath id="belly"><path d="${BELLY}"/></clipPath><g filter="url(#c3)"><g clip-path="url(#belly)"><rect x="-140" y="-110" width="280" height="244" fill="${colours[fringes[0]][1]}"/>${rows}</g></g>` +
    rect(-66, -132, 132, 34, 15, rim, 'c2') +
    oval(0, 12, 56, 56, '#FFFEFA', 'c1') +
    `<circle cy="12" r="47" fill="none" stroke="${colours[rim][1]}" stroke-width="4" stroke-dasharray="1 11" stroke-linecap="round"/>` +
    sticker(emblem, 0, 12, 74)
  );
};

const tassel = ({ fringes: [first, second], rim }: Look, name: string): Picture =>
  drawing(
    name,
    [-24, -14, 48, 92],
    path('M-13 8Q0 2 13 8L19 66L10 58L4 72L-4 58L-12 70L-18 62z', second, 'c1') +
      oval(0, 4, 14, 12, first, 'c1') +
      oval(0, -6, 8, 7, rim, ''),
  );

/** Pictures of each pot. The origin of the pot is its centre. The origin of a tassel is near its upper end. */
export const potParts = looks.map((look, i) => ({
  body: drawing(`party-pot-${i + 1}`, [-146, -144, 292, 284], body(look)),
  tassel: tassel(look, `party-tassel-${i + 1}`),
  shards: look.fringes.map((colour, k) =>
    drawing(
      `party-shard-${i + 1}-${k + 1}`,
      [-46, -44, 92, 88],
      path(
        ['M-34 -20L12 -34L36 8L-6 32z', 'M-28 -30L32 -14L18 30L-34 18z', 'M-36 2L4 -32L34 14L-4 30z'][k] ?? '',
        colour,
        'c2',
      ),
    ),
  ),
}));
export const TASSELS = [
  [-122, 24],
  [122, 24],
] as const;

/** A pot with its tassels as one drawing. */
const whole = (index: number): string => {
  const { body: pot, tassel: paper } = potParts[index] ?? {};
  if (!pot || !paper) throw new Error(`There is no pot ${index}.`);
  return TASSELS.map(([x, y]) => placed(paper, x, -y)).join('') + inner(pot);
};
export const partyPot = (index: number, size: number): Picture => {
  const scale = size / 300;
  return drawing(
    `small-pot-${index + 1}-${size}`,
    [-size / 2, -size / 2, size, size],
    group(`scale(${scale})`, whole(index)),
  );
};

export const rope = drawing(
  'party-rope',
  [-12, 0, 24, 420],
  `<path d="M0 4V416" stroke="#B0683A" stroke-width="13" stroke-linecap="round"/><path d="M0 4V416" stroke="#F4BC78" stroke-width="8" stroke-linecap="round" stroke-dasharray="9 13"/>`,
);

/** The stick that hits the pot. The origin is its handle. */
export const stick = drawing(
  'party-stick',
  [-26, -214, 52, 244],
  rect(-12, -206, 24, 228, 12, 'milk', 'c1') +
    [0, 1, 2, 3, 4]
      .map((i) =>
        path(
          `M-12 ${-190 + i * 38}L12 ${-204 + i * 38}V${-186 + i * 38}L-12 ${-172 + i * 38}z`,
          i % 2 ? 'blue' : 'coral',
          '',
        ),
      )
      .join('') +
    oval(0, -204, 18, 17, 'gold', 'c1') +
    oval(0, 18, 15, 12, 'coral', 'c1'),
);
/** Sticks as an icon for rewards and counters. */
const sticks = (name: string, count: 1 | 2 | 3, size: number): Picture =>
  drawing(
    name,
    [-size / 2, -size / 2, size, size],
    [[42], [38, -38], [46, 0, -46]][count - 1]
      ?.map((turn) => group(`scale(${size / 236}) rotate(${turn}) translate(0 92)`, inner(stick)))
      .join('') ?? '',
  );

export const sweets = ['1f36c', '1f36d', '1f36b', '1f369', '1f36a', '1f9c1'].map((code) => emoji(code, 62));

// ---- a garden in the evening, with strings of lights

const bulb = (x: number, y: number, colour: string) =>
  `<path d="M${x} ${y - 9}v8" stroke="${INK}" stroke-opacity=".5" stroke-width="4"/><circle cx="${x}" cy="${y + 9}" r="34" fill="${colour}" fill-opacity=".16"/><circle cx="${x}" cy="${y + 9}" r="20" fill="${colour}" fill-opacity=".22"/>${oval(x, y + 9, 11, 13, colour, '')}<ellipse cx="${x - 3}" cy="${y + 5}" rx="3" ry="5" fill="#fff" fill-opacity=".9"/>`;

/** A string of lights. */
const garland = (name: string, width: number, hang: number, count: number): Picture => {
  const yAt = (x: number) => hang * (1 - ((2 * x) / width) ** 2);
  const tones = ['#FFE07A', '#FF9C88', '#7FDCC4', '#FFB3C7', '#7CC9FF'];
  const bulbs = Array.from({ length: count }, (_, i) => {
    const x = ((i + 0.5) / count - 0.5) * width;
    return bulb(x, yAt(x) + 4, tones[i % tones.length] ?? '');
  });
  return drawing(
    name,
    [-width / 2 - 6, -8, width + 12, hang + 60],
    `<path d="M${-width / 2} 0Q0 ${2 * hang} ${width / 2} 0" fill="none" stroke="#6B4B8A" stroke-width="5" stroke-linecap="round"/>${bulbs.join('')}`,
    { whole: true },
  );
};

/** The branch from which the pot hangs. */
const bough = drawing(
  'party-bough',
  [-440, -70, 880, 150],
  path(
    'M-440 -34C-300 -60 -160 -4 0 -18C160 -32 300 -64 440 -40V-2C300 -20 160 14 0 22C-160 34 -300 -8 -440 6z',
    'dark',
    'c2',
  ) +
    [
      [-330, -30, 60, 34, 'leaf'],
      [-390, -6, 66, 40, 'mint'],
      [-250, -34, 44, 26, 'mint'],
      [340, -34, 62, 36, 'leaf'],
      [396, -8, 60, 40, 'mint'],
      [262, -40, 42, 24, 'leaf'],
    ]
      .map(([x, y, rx, ry, colour]) => oval(Number(x), Number(y), Number(rx), Number(ry), String(colour), 'c2'))
      .join(''),
);

/** The lawn. It is stored at a quarter of its size. */
const lawn = drawing(
  'party-lawn',
  [-200, -16, 400, 200],
  `<linearGradient id="lawn" x2="0" y2="1"><stop offset="0" stop-color="#8467CC"/><stop offset=".5" stop-color="#5C47A0"/></linearGradient><path d="M-200 0Q-100 -14 0 -13Q100 -14 200 0V184H-200z" fill="url(#lawn)"/><path d="M-200 0Q-100 -14 0 -13Q100 -14 200 0" fill="none" stroke="#A992EA" stroke-width="2.500"/>`,
  { whole: true },
);

/** The seat of a player: a drum. */
const drum = (name: string, colour: Colour): Picture =>
  drawing(
    name,
    [-78, -28, 156, 116],
    `<ellipse cy="72" rx="74" ry="14" fill="${INK}" fill-opacity=".28"/>` +
      path('M-68 0V60Q0 92 68 60V0z', colour, 'c2') +
      `<path d="M-68 16L-46 58L-24 24L0 66L24 24L46 58L68 16" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="5" stroke-linejoin="round"/>` +
      oval(0, 0, 70, 22, 'milk', 'c1'),
  );

/** A character under a sheet with a painted face. */
const sheet = (head: string, colour: string, cloth: string): Picture =>
  drawing(
    `party-sheet-${head}`,
    [-56, -56, 112, 112],
    `<clipPath id="round"><circle r="54"/></clipPath><g clip-path="url(#round)"><rect x="-56" y="-56" width="112" height="112" fill="${colour}"/>${sticker(
      head,
      0,
      -4,
      92,
    )}${path('M-44 62V8C-44 -18 -26 -28 0 -28C26 -28 44 -18 44 8V62z', cloth, 'c1')}${oval(-16, 4, 8, 11, INK, '')}${oval(16, 4, 8, 11, INK, '')}${oval(-19, 0, 3, 4, '#fff', '')}${oval(13, 0, 3, 4, '#fff', '')}${oval(-29, 20, 7, 5, '#FFB3C7', '')}${oval(29, 20, 7, 5, '#FFB3C7', '')}<path d="M-8 20Q0 28 8 20" fill="none" stroke="${INK}" stroke-width="4" stroke-linecap="round"/></g>`,
    { whole: true },
  );

const ghosts = [
  sheet('1f430', '#FFB3C7', '#FFFEFA'),
  sheet('1f43c', '#7FDCC4', '#FFF3D6'),
  sheet('1f98a', '#7CC9FF', '#F3EBFF'),
];

const FOLDER = 'remote/-activity/-halloween';
export const partyPotAtlases: { readonly [path: string]: AtlasPlan } = {
  [`${FOLDER}/activity/textures/halloween_activity`]: {
    frames: {
      ...Object.fromEntries(looks.map((_, i) => [`icon_0${i + 1}`, partyPot(i, 84)])),
      ...Object.fromEntries(ghosts.map((ghost, i) => [`portrait_${i + 1}`, ghost])),
      ...Object.fromEntries(
        [0, 1, 2, 3].map((place) => [`box_${place + 1}`, chestIcon(([1, 2, 3, 4] as const)[place] ?? 4)]),
      ),
      bough,
      lawn,
      lights_high: garland('party-lights-high', 780, 60, 9),
      lights_low: garland('party-lights-low', 700, 46, 8),
      drum_1: drum('party-drum-1', 'gold'),
      drum_2: drum('party-drum-2', 'mint'),
      drum_3: drum('party-drum-3', 'pink'),
      drum_4: drum('party-drum-4', 'blue'),
      stick: sticks('party-sticks', 1, 92),
      pot: partyPot(0, 190),
      merging: drawing('party-merging', [-46, -46, 92, 92], sticker('1f369', -20, 4, 56) + sticker('1f369', 20, 4, 56)),
      sweets: drawing(
        'party-sweets',
        [-46, -46, 92, 92],
        sticker('1f36d', -16, -12, 54) + sticker('1f36c', 18, -4, 50) + sticker('1f9c1', 0, 20, 50),
      ),
      crown: emoji('1f451', 84),
      clock: emoji('23f0', 84),
      ground: ground('party', ['#8E74D8', '#F3A6C4']),
    },
  },
};
export const stickIcons = {
  icon_stick01: sticks('sticks-one', 1, 96),
  icon_stick02: sticks('sticks-two', 2, 96),
  icon_stick03: sticks('sticks-three', 3, 96),
};
