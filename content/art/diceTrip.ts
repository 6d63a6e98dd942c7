// Pictures of the dice event: the fields, the objects on them, the landscape, and the markers of the players.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, emoji, group, kit, lettered, type Picture, placed, sticker } from './pictures';

const INK = '#4A2A3C';
type Tones = readonly [light: string, deep: string];

const fade = (name: string, [light, deep]: Tones) =>
  `<linearGradient id="${name}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>`;

// ---- dice

const PIPS: Readonly<Record<number, readonly (readonly [x: number, y: number])[]>> = {
  1: [[0, 0]],
  2: [
    [-1, -1],
    [1, 1],
  ],
  3: [
    [-1, -1],
    [0, 0],
    [1, 1],
  ],
  4: [
    [-1, -1],
    [1, -1],
    [-1, 1],
    [1, 1],
  ],
  5: [
    [-1, -1],
    [1, -1],
    [0, 0],
    [-1, 1],
    [1, 1],
  ],
  6: [
    [-1, -1],
    [1, -1],
    [-1, 0],
    [1, 0],
    [-1, 1],
    [1, 1],
  ],
};

interface Metal {
  readonly face: Tones;
  readonly top: string;
  readonly side: string;
  readonly rim: string;
  readonly pip: string;
}
const METALS = {
  blue: { face: ['#9BE0FF', '#3E9BEA'], top: '#D3F3FF', side: '#2877C9', rim: '#EAFBFF', pip: '#FFFFFF' },
  gold: { face: ['#FFE783', '#FFAE2B'], top: '#FFF6C4', side: '#D9801A', rim: '#FFFBE0', pip: '#A2460F' },
} as const satisfies Readonly<Record<string, Metal>>;
export type DieColour = keyof typeof METALS;

/** A die seen from slightly above. `size` is the width of its face. The origin is its centre. */
export function die(colour: DieColour, face: number, size: number): Picture {
  const { face: tones, top, side, rim, pip }: Metal = METALS[colour];
  const name = `die-${colour}`;
  const dots = (PIPS[face] ?? [])
    .map(([x, y]) => {
      const [cx, cy, r] = [x * 25, y * 25 + 8, face === 1 ? 17 : 11];
      return `<circle cx="${cx}" cy="${cy + 2.5}" r="${r}" fill="${INK}" fill-opacity=".25"/><circle cx="${cx}" cy="${cy}" r="${r}" fill="${pip}"/>`;
    })
    .join('');
  const svg =
    `${fade(name, tones)}<rect x="-50" y="-36" width="100" height="98" rx="27" fill="${side}"/>` +
    `<rect x="-50" y="-60" width="100" height="90" rx="27" fill="${top}"/>` +
    `<rect x="-50" y="-42" width="100" height="98" rx="27" fill="url(#${name})"/>` +
    `<rect x="-47" y="-39" width="94" height="92" rx="24" fill="none" stroke="${rim}" stroke-opacity=".8" stroke-width="4"/>` +
    dots;
  const scale = size / 100;
  return drawing(
    `die-${colour}-${face}-${size}`,
    [-52 * scale, -62 * scale, 104 * scale, 126 * scale],
    group(`scale(${scale})`, svg),
    { whole: true },
  );
}

// ---- fields

const WIDE = 100;

/** A field of the route. */
function slab(name: string, face: Tones, lip: string, rim: string, more = ''): Picture {
  const svg =
    fade(name, face) +
    `<rect x="-50" y="-27" width="100" height="66" rx="33" fill="${lip}"/>` +
    `<rect x="-50" y="-36" width="100" height="66" rx="33" fill="url(#${name})"/>` +
    `<rect x="-47" y="-33" width="94" height="60" rx="30" fill="none" stroke="${rim}" stroke-width="5"/>` +
    more;
  return drawing(`field-${name}`, [-WIDE / 2 - 2, -40, WIDE + 4, 82], svg, { whole: true });
}
const under = drawing(
  'field-shade',
  [-58, -34, 116, 76],
  `<ellipse cy="6" rx="55" ry="34" fill="#6FA8CF" fill-opacity=".45"/>`,
  { whole: true },
);

const milk: Tones = ['#FFFEFA', '#FFEFD6'];
const fields = {
  grid_g_0: slab('milk', milk, '#E0A873', '#F8DAAE'),
  grid_g_1: slab('blue', ['#D5F1FF', '#86CBFA'], '#2F7FC4', '#F0FBFF'),
  grid_g_2: slab('gold', ['#FFF1A6', '#FFC53E'], '#C97A16', '#FFFBE0'),
  grid_s_0: slab('mint', ['#C9F5E4', '#5DBFA9'], '#2F8C7C', '#E9FFF8'),
  grid_e_0: slab('coral', ['#FFC2B2', '#FB7263'], '#B83C3C', '#FFE9E3'),
};

/** Text with an outline, so that it is readable on any picture. */
const written = (words: string, x: number, y: number, size: number, outline: string): string =>
  `<g stroke="${outline}" stroke-width="9" stroke-linejoin="round">${lettered(words, x, y, size, outline)}</g>${lettered(words, x, y, size, '#fff')}`;

const onward = (steps: number): Picture =>
  drawing(
    `onward-${steps}`,
    [-42, -46, 84, 84],
    sticker('1f6f7', -6, -12, 72) + written(`+${steps}`, 18, 30, 38, '#1A5AA0'),
    { whole: true },
  );

/** Signs on the fields. The number in a name such as "event_101" is a value of `MonopolyEventType`. */
const signs = {
  event_101: die('gold', 6, 46),
  event_102: drawing(
    'again',
    [-42, -46, 84, 84],
    group('translate(-8 -10) scale(.5)', dieOf('blue', 3)) + written('再', 20, 28, 34, '#1A5AA0'),
    { whole: true },
  ),
  event_103: drawing(
    'double',
    [-46, -46, 92, 84],
    group('translate(16 -16) scale(.42)', dieOf('blue', 5)) + group('translate(-14 2) scale(.46)', dieOf('blue', 6)),
    { whole: true },
  ),
  event_104: onward(1),
  event_105: onward(2),
  event_106: onward(3),
  flag: emoji('1f6a9', 74),
};

/** A die for use inside another drawing. Its ids get a suffix, so that several dice can be combined. */
function dieOf(colour: DieColour, face: number): string {
  const { art } = die(colour, face, 100);
  return 'svg' in art ? art.svg.replaceAll(`die-${colour}`, `die-${colour}-${face}`) : '';
}

// ---- rewards and markers

const prizes = {
  award_107: emoji('1f381', 62),
  award_110: emoji('1f9e6', 58),
};

/** A glass ball around a reward. */
export const globe = drawing(
  'globe',
  [-50, -50, 100, 100],
  '<radialGradient id="globe" cx=".4" cy=".35"><stop offset=".55" stop-color="#E9FBFF" stop-opacity=".25"/><stop offset=".9" stop-color="#8CD4F6" stop-opacity=".55"/><stop offset="1" stop-color="#5DB7EE" stop-opacity=".75"/></radialGradient>' +
    '<circle r="45" fill="url(#globe)" stroke="#fff" stroke-width="4"/><path d="M-30 -14A33 33 0 0 1 -8 -32" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round"/><circle cx="-33" cy="2" r="4" fill="#fff"/>',
  { whole: true },
);

/** The marker of a player on the map, with space for the avatar. The origin is its tip. */
const pin = (name: string, tones: Tones, lip: string): Picture =>
  drawing(
    name,
    [-46, -106, 92, 112],
    `${fade(name, tones)}<ellipse cy="-2" rx="24" ry="7" fill="${INK}" fill-opacity=".3"/>` +
      `<path d="M0 0C-8 -16 -42 -30 -42 -62A42 42 0 0 1 42 -62C42 -30 8 -16 0 0z" fill="${lip}"/>` +
      `<path d="M0 -8C-8 -20 -38 -34 -38 -63A38 38 0 0 1 38 -63C38 -34 8 -20 0 -8z" fill="url(#${name})" stroke="#fff" stroke-width="3"/>`,
    { whole: true },
  );

const cup = (tones: 'gold' | 'silver'): Picture =>
  tones === 'gold'
    ? emoji('1f3c6', 92)
    : drawing(
        'cup-plain',
        [-46, -46, 92, 92],
        `<filter id="silver" color-interpolation-filters="sRGB"><feColorMatrix type="matrix" values=".34 .36 .3 0 .06  .34 .38 .3 0 .08  .34 .4 .34 0 .16  0 0 0 1 0"/></filter><g filter="url(#silver)">${sticker('1f3c6', 0, 0, 92)}</g>`,
        { whole: true },
      );

/** The stamp on players who have reached the goal. */
const seal = drawing(
  'seal',
  [-44, -44, 88, 88],
  `<g transform="rotate(-12)"><circle r="38" fill="#FFF3EE" fill-opacity=".92" stroke="#D64A4A" stroke-width="6"/><circle r="30" fill="none" stroke="#D64A4A" stroke-width="2.500"/>${lettered('到达', 0, 11, 28, '#D64A4A')}</g>`,
  { whole: true },
);

const medal = (place: number, tones: Tones, rim: string): Picture =>
  drawing(
    `place-${place}`,
    [-22, -22, 44, 44],
    `${fade(`place${place}`, tones)}<circle cy="2" r="20" fill="${rim}"/><circle r="19" fill="url(#place${place})" stroke="#fff" stroke-width="2.500"/>${lettered(String(place), 0, 9, 26, '#fff')}`,
    { whole: true },
  );

// ---- the podium and the landscape

const ice = (x: number, height: number, place: number): string => {
  const name = `ice${place}`;
  const top = -height;
  return (
    fade(name, ['#D9F5FF', '#8CCDF2']) +
    `<path d="M${x - 46} ${top}L${x - 34} ${top - 16}H${x + 34}L${x + 46} ${top}z" fill="#F4FDFF" stroke="#F4FDFF" stroke-width="6" stroke-linejoin="round"/>` +
    `<rect x="${x - 48}" y="${top}" width="96" height="${height}" rx="10" fill="url(#${name})" stroke="#F4FDFF" stroke-width="4"/>` +
    `<path d="M${x - 34} ${top + 14}v${Math.max(8, height - 34)}" stroke="#fff" stroke-opacity=".7" stroke-width="7" stroke-linecap="round"/>` +
    lettered(String(place), x + 2, top + height / 2 + 14, 40, '#2F7FC4')
  );
};
/** The steps of the podium, by place in the match: [x, height]. */
export const steps = { 1: [-52, 128], 2: [-156, 96], 3: [52, 78], 4: [156, 52] } as const;

const podium = drawing(
  'ice-podium',
  [-220, -160, 440, 184],
  `<ellipse cy="2" rx="212" ry="20" fill="#5C9CC8" fill-opacity=".35"/>` +
    Object.entries(steps)
      .map(([place, [x, height]]) => ice(x, height, Number(place)))
      .join('') +
    `<path d="M-206 8Q-190 -12 -160 0Q-130 -14 -100 0Q-60 -12 -30 2Q10 -12 40 0Q80 -14 110 0Q150 -14 206 8Q120 22 0 20Q-130 22 -206 8z" fill="#fff"/>`,
  { whole: true },
);

const tree = (x: number, y: number, size: number): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${size * 0.34}" ry="${size * 0.1}" fill="#6FA8CF" fill-opacity=".5"/>${sticker('1f332', x, y - size * 0.42, size)}`;
const drift = (x: number, y: number, wide: number, high: number): string =>
  `<ellipse cx="${x}" cy="${y + high * 0.16}" rx="${wide}" ry="${high}" fill="#A9D3EE" fill-opacity=".55"/><ellipse cx="${x}" cy="${y}" rx="${wide}" ry="${high}" fill="#F7FCFF"/>`;
const home = (code: string, x: number, y: number, size: number): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${size * 0.52}" ry="${size * 0.13}" fill="#6FA8CF" fill-opacity=".5"/>${sticker(code, x, y - size * 0.42, size)}`;

/** The landscape around the route, drawn at half its size. */
const land = drawing(
  'snow-land',
  [-314, -418, 628, 836],
  group(
    'scale(.5)',
    drift(-430, -560, 300, 120),
    drift(380, -600, 330, 130),
    drift(-60, -640, 260, 90),
    drift(-520, 80, 190, 150),
    drift(540, 190, 180, 170),
    drift(-360, 640, 330, 120),
    drift(400, 620, 320, 130),
    // The lake in the middle.
    `${fade('lake', ['#A6DEF8', '#6BB9EA'])}<path d="M-236 40C-262 -86 -150 -214 20 -206C176 -200 262 -110 238 26C222 136 128 176 -6 172C-140 170 -216 136 -236 40z" fill="#fff"/><path d="M-220 42C-242 -78 -140 -198 20 -190C166 -184 244 -102 222 24C206 124 120 160 -6 156C-132 154 -202 128 -220 42z" fill="url(#lake)"/>`,
    '<g fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="6" stroke-linecap="round"><path d="M-150 -60q40 -34 92 -26M40 -130q48 -10 84 18M-128 88q30 22 70 20M96 96q38 -6 58 -34"/></g>',
    // Trees and houses behind the lake and on both sides of it.
    tree(-380, -540, 150),
    tree(-250, -590, 120),
    tree(230, -590, 110),
    home('1f3e0', 350, -530, 150),
    tree(460, -490, 140),
    tree(-520, -430, 130),
    tree(-20, -424, 84),
    tree(-330, -404, 104),
    tree(-262, -388, 84),
    tree(236, -410, 92),
    home('1f3e1', 330, -372, 124),
    tree(-520, -250, 130),
    tree(510, -190, 140),
    tree(-520, 20, 120),
    tree(520, 90, 130),
    tree(-510, 330, 140),
    tree(510, 390, 130),
    // Penguins and a snowman on the lake.
    home('1f427', -150, -92, 62),
    home('1f427', -96, -70, 50),
    home('26c4', 178, -36, 92),
    // Objects in front of the lake.
    tree(-390, 506, 110),
    home('1f3e1', -300, 560, 150),
    tree(-190, 590, 100),
    tree(210, 580, 100),
    tree(320, 520, 120),
    tree(390, 600, 150),
    tree(-440, 680, 150),
    tree(120, 720, 130),
  ),
  { whole: true },
);

/** The background for the end of a match: trees in the snow. It is 534 x 270 with rounded corners. */
const finish = drawing(
  'snow-finish',
  [-267, -135, 534, 270],
  `<clipPath id="yard"><rect x="-267" y="-135" width="534" height="270" rx="28"/></clipPath><g clip-path="url(#yard)">${fade('dusk', ['#7CC9FF', '#D9F3FF'])}<rect x="-267" y="-135" width="534" height="270" fill="url(#dusk)"/>` +
    Array.from({ length: 12 }, (_, i) =>
      group(`translate(0 -6) rotate(${i * 30 + 15})`, '<path d="M0 0L-24 -360H24Z" fill="#fff" fill-opacity=".3"/>'),
    ).join('') +
    drift(-190, 84, 190, 56) +
    drift(200, 80, 190, 58) +
    [tree(-236, 54, 96), tree(-92, 44, 64), tree(96, 42, 70), tree(238, 52, 100)].join('') +
    drift(0, 148, 330, 84) +
    '</g>',
);

const FOLDER = 'remote/-activity/-christmas/monopoly/textures';

export const diceTripAtlases: { readonly [path: string]: AtlasPlan } = {
  [`${FOLDER}/land`]: { frames: { land } },
  [`${FOLDER}/finish`]: { frames: { finish } },
  [`${FOLDER}/trip`]: {
    frames: {
      ...fields,
      ...signs,
      ...prizes,
      under,
      globe,
      podium,
      player_1: pin('own-pin', ['#FFA08C', '#F2564A'], '#96283A'),
      player_2: pin('other-pin', ['#84D6FF', '#35A2F2'], '#1A5AA0'),
      cup_0: cup('silver'),
      cup_1: cup('gold'),
      seal,
      shine: drawing('trip-shine', [-90, -90, 180, 180], placed(kit('rays'), 0, 0, 0.25), { whole: true }),
      die_blue: die('blue', 5, 72),
      die_gold: die('gold', 6, 60),
      double: signs.event_103,
      elk: emoji('1f98c', 84),
      bear: emoji('1f43b-200d-2744-fe0f', 80),
      ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((face) => [`gold_${face}`, die('gold', face, 112)])),
      rank_1: medal(1, ['#FFE07A', '#FFAA2E'], '#C46F12'),
      rank_2: medal(2, ['#DFE6FF', '#9AA8E8'], '#5A67B8'),
      rank_3: medal(3, ['#FFC9A8', '#E2895A'], '#9A4E12'),
      rank_4: medal(4, ['#C3ECDD', '#5DBFA9'], '#2F8C7C'),
      ground: ground('snow', ['#DDF2FF', '#B9DDF3']),
    },
  },
};
