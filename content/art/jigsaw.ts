// Pictures of the jigsaw event: a park scene that is cut into nine pieces, and the joker piece.
import type { AtlasPlan } from './AtlasPlan';
import { PIECE_SCALE, PLAIN_PIECE_SCALE } from './measures';
import { ground } from './passes';
import { drawing, group, inner, kit, oval, type Picture, path, placed, rect, sticker } from './pictures';
import { scenery } from './scenery';
import { lying } from './scratchCards';

/** Width and height of a piece without its knobs. The picture has three columns and three rows. */
const PIECE = 200;
const HALF = PIECE / 2;
/** Distance by which a knob reaches into the neighbouring piece. */
const KNOB = 42;
const BOX = [-HALF - KNOB - 6, -HALF - KNOB - 6, PIECE + 2 * KNOB + 12, PIECE + 2 * KNOB + 12] as const;

type Spot = readonly [x: number, y: number];
/** 1 for a knob, -1 for a hole, 0 for the edge of the picture. */
type Side = -1 | 0 | 1;

/** Returns the outline of one side of a piece. The sides are drawn clockwise. */
function side([x, y]: Spot, [toX, toY]: Spot, knob: Side): string {
  if (!knob) return `L${toX} ${toY}`;
  const at = (along: number, out: number): string => {
    const [dx, dy] = [(toX - x) / PIECE, (toY - y) / PIECE];
    return `${(x + dx * along + dy * out * knob).toFixed(1)} ${(y + dy * along - dx * out * knob).toFixed(1)}`;
  };
  const neck = `C${at(88, 0)} ${at(62, KNOB)} ${at(100, KNOB)}`;
  return `L${at(76, 0)}${neck}C${at(138, KNOB)} ${at(112, 0)} ${at(124, 0)}L${toX} ${toY}`;
}

const outline = ([top, right, bottom, left]: readonly [Side, Side, Side, Side]): string => {
  const corners: readonly Spot[] = [
    [-HALF, -HALF],
    [HALF, -HALF],
    [HALF, HALF],
    [-HALF, HALF],
  ];
  const [a, b, c, d] = corners as readonly [Spot, Spot, Spot, Spot];
  return `M${a.join(' ')}${side(a, b, top)}${side(b, c, right)}${side(c, d, bottom)}${side(d, a, left)}z`;
};

/** Returns 1 for a knob or -1 for a hole, alternating from piece to piece. */
const turn = (column: number, row: number): Side => ((column + row) % 2 ? -1 : 1);
const opposite = (knob: Side): Side => (knob === 0 ? 0 : knob === 1 ? -1 : 1);
const shapes = Array.from({ length: 9 }, (_, i) => {
  const [column, row] = [i % 3, Math.floor(i / 3)];
  const right = column < 2 ? turn(column, row) : 0;
  const bottom = row < 2 ? opposite(turn(column, row)) : 0;
  const left = column > 0 ? opposite(turn(column - 1, row)) : 0;
  const top = row > 0 ? turn(column, row - 1) : 0;
  return { shape: outline([top, right, bottom, left]), middle: [(column - 1) * PIECE, (row - 1) * PIECE] as Spot };
});

// ---- the picture

const friend = (head: string, coat: string, apron: string, x: number, y: number, size: number): string => {
  const name = `park-${head}`;
  const body = kit('person', { coral: coat, milk: apron }, { name, wrap: (svg) => svg.replaceAll('1f430', head) });
  return group(`translate(${x} ${y}) scale(${size})`, inner(body));
};
const puff = (x: number, y: number, size: number): string =>
  group(
    `translate(${x} ${y}) scale(${size})`,
    '<g fill="#fff" fill-opacity=".92"><ellipse cx="0" cy="10" rx="62" ry="20"/><circle cx="-24" cy="-2" r="22"/><circle cx="10" cy="-10" r="28"/><circle cx="38" cy="2" r="17"/></g>',
  );
const airship = group(
  'translate(4 -214)',
  path('M-62 -14A62 62 0 0 1 62 -14Q58 26 18 52H-18Q-58 26 -62 -14z', 'coral', 'c2'),
  '<path d="M-22 -70Q-40 0 -14 52H14Q40 0 22 -70Q0 -80 -22 -70z" fill="#FFF7E8" fill-opacity=".9"/><path d="M-16 54L-12 70M16 54L12 70" stroke="#7C4330" stroke-width="3"/>',
  rect(-19, 68, 38, 26, 8, 'wood', 'c1'),
  sticker('1f431', 0, 58, 34),
);
const rainbow = ['#FF8D7C', '#FFC547', '#8FDC6E', '#5FB8FF', '#B68BE8']
  .map(
    (tone, i) =>
      `<circle cx="226" cy="-140" r="${104 - i * 13}" fill="none" stroke="${tone}" stroke-width="14" stroke-opacity=".85"/>`,
  )
  .join('');
const scene =
  '<linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="#6FC6FF"/><stop offset="1" stop-color="#E6FAFF"/></linearGradient><linearGradient id="turf" x2="0" y2="1"><stop offset="0" stop-color="#BCEB75"/><stop offset="1" stop-color="#55B24D"/></linearGradient>' +
  '<rect x="-300" y="-300" width="600" height="600" fill="url(#sky)"/>' +
  rainbow +
  oval(-206, -206, 46, 46, 'gold', 'c2') +
  puff(-150, -150, 0.9) +
  puff(170, -250, 0.7) +
  puff(250, -90, 0.8) +
  airship +
  '<path d="M-300 0Q-180 -70 -40 -20T300 -30V300H-300z" fill="#9ADB85"/><path d="M-300 70Q-120 10 40 60T300 50V300H-300z" fill="url(#turf)"/>' +
  sticker('1f333', -214, -20, 170) +
  placed(kit('cottage'), 4, 96, 0.5) +
  sticker('1f3a1', 210, -8, 168) +
  `<path d="M-120 186Q0 156 130 186L176 276Q0 306 -170 276z" fill="#FB7263"/><path d="M-104 194Q0 168 114 194L152 268Q0 294 -146 268z" fill="none" stroke="#fff" stroke-width="6" stroke-dasharray="12 9"/>` +
  friend('1f430', 'coral', 'milk', -206, 262, 0.86) +
  friend('1f43b', 'blue', 'dark', 210, 262, 0.86) +
  sticker('1f382', 4, 196, 108) +
  sticker('1f349', -72, 240, 60) +
  sticker('1f9c3', 82, 236, 58) +
  sticker('1f337', -276, 120, 52) +
  sticker('1f33c', 276, 116, 48) +
  sticker('1f33c', -96, 132, 40) +
  sticker('1f337', 108, 130, 42);

const RIM = 'fill="none" stroke="#fff" stroke-width="5" stroke-linejoin="round"';
const cut = (i: number, { shape, middle: [x, y] }: (typeof shapes)[number]): string =>
  `<clipPath id="cut"><path d="${shape}"/></clipPath><g clip-path="url(#cut)"><g transform="translate(${-x} ${-y})">${scene}</g></g><path d="${shape}" ${RIM} stroke-opacity=".75"/><path d="${shape}" fill="none" stroke="#4A2A3C" stroke-opacity=".2" stroke-width="1.5"/><!-- ${i} -->`;

const sized = (name: string, size: number, svg: string): Picture => {
  const [x, y, width, height] = BOX;
  const box = [x * size, y * size, width * size, height * size] as const;
  return drawing(name, box, group(`scale(${size})`, svg), { whole: true });
};
const laid = shapes.map((piece, i) => sized(`jigsaw-${i + 1}`, PIECE_SCALE, cut(i + 1, piece)));
const hollows = shapes.map(({ shape }, i) =>
  sized(
    `jigsaw-hollow-${i + 1}`,
    PLAIN_PIECE_SCALE,
    `<path d="${shape}" fill="#F8DAAE" stroke="#E9BC84" stroke-width="4" stroke-linejoin="round"/>`,
  ),
);
const glows = shapes.map(({ shape }, i) =>
  sized(
    `jigsaw-glow-${i + 1}`,
    PLAIN_PIECE_SCALE,
    `<path d="${shape}" fill="#FFF3B8" stroke="#57C13C" stroke-width="7" stroke-linejoin="round" stroke-dasharray="18 10"/>`,
  ),
);

// ---- small pieces

const SMALL = 0.42;
const shadow = (shape: string) => `<path d="${shape}" fill="#4A2A3C" fill-opacity=".28" transform="translate(0 12)"/>`;
const small = (name: string, shape: string, shown: string, sign: string): Picture =>
  drawing(
    name,
    [-62, -62, 124, 124],
    group(`scale(${SMALL})`, shadow(shape), shown) +
      (sign ? `<circle cx="36" cy="38" r="18" fill="#FB7263" stroke="#fff" stroke-width="4"/>${sign}` : ''),
    { whole: true },
  );

const joker = outline([1, -1, -1, 1]);
const golden = `${path(joker, 'gold', 'c3', 'stroke="#fff" stroke-width="7" stroke-linejoin="round"')}${sticker('1f31f', 0, -4, 128)}`;
export const universalPiece: Picture = small('jigsaw-any', joker, golden, '');
const digits = ['1', '2', '3', '4', '5', '6', '7', '8', '9'].map(
  (digit) => `<path data-text="${digit}" data-size="25" transform="translate(36 47)" fill="#fff"/>`,
);
const numbered = Object.fromEntries(
  shapes.map((piece, i) => [
    `jigsaw_${i + 1}`,
    small(`jigsaw-small-${i + 1}`, piece.shape, cut(i + 1, piece), digits[i] ?? ''),
  ]),
);

/** The box on the board that contains a jigsaw piece. */
export const jigsawItems = {
  jigsawbox: lying(
    'jigsaw-box-item',
    group('translate(-15 -18) rotate(-12) scale(.42)', inner(universalPiece)),
    group('translate(16 -18) rotate(14) scale(.4)', inner(numbered.jigsaw_5 ?? universalPiece)),
    rect(-36, -10, 72, 46, 10, 'blue', 'c1'),
    rect(-40, -16, 80, 16, 7, 'gold', 'c1'),
    sticker('1f9e9', 0, 17, 30),
  ),
};

const named = (prefix: string, list: readonly Picture[], suffix = '') =>
  Object.fromEntries(list.map((picture, i) => [`${prefix}${i + 1}${suffix}`, picture]));

export const jigsawAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-jigsaw/mainview/textures/jigsaw_blocks': {
    frames: {
      ...named('piece_', laid),
      ...named('piece_', hollows, 'Bg'),
      ...named('piece_', glows, 'Light'),
      ground: ground('jigsaw', ['#BDE6FF', '#7FBDF2']),
      ...scenery.playroom,
    },
  },
  'remote/-jigsaw/jigsawnum/jigsaw_num': { frames: { jigsaw_0: universalPiece, ...numbered } },
};
