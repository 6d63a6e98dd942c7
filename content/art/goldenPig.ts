// Pictures of the golden pig event: the parts of the pig, cards, cells and rewards.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, emoji, group, inner, lettered, oval, type Picture, path, rect, word } from './pictures';
import { scenery } from './scenery';

const EDGE = '#C9731A';
const DEEP = '#FFAA2E';
const FACE = '#5A2E1E';
const OUTLINE = '#9A4E12';

const fine = { scale: 1.6 };

/** Parts of the pig. The origin of each one is its centre. */
export const pigParts = {
  body: drawing(
    'gold-body',
    [-114, -106, 228, 212],
    oval(0, 0, 104, 94, 'gold', 'c3') +
      // A lucky sign on the belly.
      group(
        'translate(0 12) rotate(45)',
        rect(-34, -34, 68, 68, 12, '#F2564A', 'c1'),
        `<rect x="-27" y="-27" width="54" height="54" rx="8" fill="none" stroke="#FFD257" stroke-width="4"/>`,
      ) +
      lettered('福', 0, 26, 38, '#FFE9A8'),
    fine,
  ),
  head: drawing(
    'gold-head',
    [-100, -84, 200, 168],
    oval(0, 0, 90, 74, 'gold', 'c3') +
      `<ellipse cx="-60" cy="22" rx="17" ry="11" fill="#FB7263" fill-opacity=".55"/><ellipse cx="60" cy="22" rx="17" ry="11" fill="#FB7263" fill-opacity=".55"/>` +
      oval(0, 18, 37, 27, DEEP, 'c1') +
      `<ellipse cx="-12" cy="18" rx="6.500" ry="10" fill="${EDGE}"/><ellipse cx="12" cy="18" rx="6.500" ry="10" fill="${EDGE}"/>` +
      `<rect x="-27" y="-66" width="54" height="12" rx="6" fill="${OUTLINE}"/><rect x="-27" y="-56" width="54" height="4" rx="2" fill="#fff" fill-opacity=".6"/>`,
    fine,
  ),
  ear: drawing(
    'gold-ear',
    [-34, -40, 68, 76],
    path('M-24 26Q-30 -26 4 -32Q28 -16 26 26Q0 36 -24 26z', 'gold', 'c2') +
      path('M-10 18Q-14 -12 6 -18Q16 -8 15 18Q2 24 -10 18z', '#FF9C88', ''),
    fine,
  ),
  eye: drawing(
    'gold-eye',
    [-12, -15, 24, 30],
    `<ellipse rx="9" ry="12" fill="${FACE}"/><circle cx="-3" cy="-4" r="3.500" fill="#fff"/>`,
    fine,
  ),
  foot: drawing('gold-foot', [-36, -26, 72, 52], oval(0, 0, 30, 20, DEEP, 'c2'), fine),
  hand: drawing('gold-hand', [-24, -32, 48, 64], oval(0, 0, 19, 27, 'gold', 'c2'), fine),
} as const;

/** Position of each part, measured from the point on the ground between the feet. y points up. */
export const pigPlaces = {
  footLeft: [-44, 18],
  footRight: [44, 18],
  body: [0, 92],
  handLeft: [-92, 104],
  handRight: [92, 104],
  earLeft: [-58, 238],
  earRight: [58, 238],
  head: [0, 186],
  eyeLeft: [-36, 198],
  eyeRight: [36, 198],
} as const;
type Place = keyof typeof pigPlaces;

/** Combines parts of the pig into one drawing. */
const stand = (places: readonly (readonly [Place, Picture, turn?: number])[]): string =>
  places
    .map(([place, part, turn = 0]) => {
      const [x, y] = pigPlaces[place];
      return group(`translate(${x} ${-y}) rotate(${turn})`, inner(part));
    })
    .join('');
const whole = stand([
  ['footLeft', pigParts.foot],
  ['footRight', pigParts.foot],
  ['body', pigParts.body],
  ['handLeft', pigParts.hand, 20],
  ['handRight', pigParts.hand, -20],
  ['earLeft', pigParts.ear, -14],
  ['earRight', pigParts.ear, 14],
  ['head', pigParts.head],
  ['eyeLeft', pigParts.eye],
  ['eyeRight', pigParts.eye],
]);
const face = group(
  'translate(0 186)',
  stand([
    ['earLeft', pigParts.ear, -14],
    ['earRight', pigParts.ear, 14],
    ['head', pigParts.head],
    ['eyeLeft', pigParts.eye],
    ['eyeRight', pigParts.eye],
  ]),
);
export const goldenPig = drawing('golden-pig', [-124, -282, 248, 288], whole);
export const pigFace = drawing('golden-pig-face', [-52, -54, 104, 104], group('translate(0 6) scale(.5)', face));

// ---- the nine cells

const [WIDE, HIGH] = [212, 196];
const BOX = [-WIDE / 2, -HIGH / 2, WIDE, HIGH] as const;
const slab = (name: string, lip: string, light: string, deep: string): Picture =>
  drawing(
    name,
    BOX,
    `<linearGradient id="face" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>
<rect x="-104" y="-92" width="208" height="186" rx="34" fill="${lip}"/><rect x="-104" y="-96" width="208" height="178" rx="34" fill="url(#face)"/>
<rect x="-98" y="-90" width="196" height="166" rx="29" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="4"/>`,
    { whole: true },
  );

/** The card that makes the pig grow. */
const card = drawing(
  'pig-card',
  [-70, -78, 140, 156],
  rect(-58, -68, 116, 136, 22, 'coral', 'c2') +
    `<rect x="-47" y="-57" width="94" height="114" rx="15" fill="#FFF7E8"/>` +
    group('translate(0 -6) scale(.46)', face) +
    path('M0 22L24 46H10V62H-10V46H-24z', '#57C13C', 'c1', 'stroke="#fff" stroke-width="5" stroke-linejoin="round"'),
);

/** Factors by which the reward can be multiplied. */
export const MULTIPLES = [1, 2, 4, 5, 6, 8, 10, 15, 20] as const;
const multiples = (size: number) =>
  Object.fromEntries(MULTIPLES.map((times) => [`mult${times}`, word(`×${times}`, size, '#96283A')]));

export const bean: Picture = drawing(
  'golden-bean',
  [-34, -30, 68, 60],
  path('M-26 8Q-30 -20 -4 -22Q10 -22 14 -10Q28 -14 28 4Q26 24 0 24Q-22 24 -26 8z', 'gold', 'c1') +
    `<path d="M-14 -6Q-8 -13 0 -12" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-opacity=".85"/>`,
);

/** The round stage below the pig. */
const stage = drawing(
  'pig-stage',
  [-250, -50, 500, 130],
  `<ellipse cy="26" rx="240" ry="46" fill="#7A2638" fill-opacity=".3"/>${path('M-226 -6Q-226 30 0 34Q226 30 226 -6V16Q226 56 0 60Q-226 56 -226 16z', '#C8404A', '')}${oval(0, -6, 226, 38, '#FF8D7C', 'c2')}<ellipse cy="-8" rx="196" ry="28" fill="none" stroke="#FFE9A8" stroke-width="5" stroke-dasharray="2 17" stroke-linecap="round"/>`,
);

export const goldenPigAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-goldenpig/activity/textures/golden_pig_activity': {
    frames: {
      ...multiples(64),
      cell: slab('pig-cell', '#D9A25C', '#FFFEFA', '#FFEDD0'),
      cell_on: slab('pig-cell-on', '#D97B18', '#FFF3B8', '#FFC93D'),
      card,
      hammer: emoji('1f528', 118),
      stage,
      pig: goldenPig,
      bean,
      pass: emoji('1f4d2', 56),
      ground: ground('golden-pig', ['#FFC9B5', '#EE6F63']),
      ...scenery.vault,
    },
  },
  'remote/-activity/-goldenpig/entrance/textures/gold_pig_entrance': {
    frames: { ...multiples(30), jindou: bean },
  },
};
