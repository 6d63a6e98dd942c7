// Pictures of the sea wheel event: its fields in three rings, shells, and treasures.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, emoji, group, oval, type Picture, path, sticker } from './pictures';
import { lowCorner } from './scenery';

const INK = '#4A2A3C';

// ---- shells

const RIBS = 7;
const HINGE = 30;
/** Returns a point at distance `far` from the hinge of a shell. `turn` is the direction from -1 (left) to 1 (right). */
const onFan = (turn: number, far: number) => {
  const angle = turn * 1.22;
  return [Math.sin(angle) * far, HINGE - Math.cos(angle) * far] as const;
};
const place = ([x, y]: readonly [number, number]) => `${x.toFixed(1)} ${y.toFixed(1)}`;

/** A shell with ribs. */
function fan(colour: string, rib: string): string {
  const notch = (i: number) => onFan((i / RIBS) * 2 - 1, i % RIBS ? 66 : 56);
  const bows = Array.from({ length: RIBS }, (_, i) => {
    const crest = onFan(((i + 0.5) / RIBS) * 2 - 1, i === 0 || i === RIBS - 1 ? 74 : 84);
    return `Q${place(crest)} ${place(notch(i + 1))}`;
  });
  const edge = `M-9 ${HINGE}L${place(notch(0))}${bows.join('')}L9 ${HINGE}z`;
  const ribs = Array.from({ length: RIBS - 1 }, (_, i) => {
    const [x, y] = notch(i + 1);
    return `M${(x * 0.14).toFixed(1)} ${HINGE - 8}L${(x * 0.94).toFixed(1)} ${(HINGE + (y - HINGE) * 0.94).toFixed(1)}`;
  });
  return (
    path(`M-22 ${HINGE + 8}Q0 ${HINGE - 16} 22 ${HINGE + 8}Q0 ${HINGE + 15} -22 ${HINGE + 8}z`, colour, 'c1') +
    path(edge, colour, 'c2', 'stroke-linejoin="round"') +
    `<path d="${ribs.join('')}" fill="none" stroke="${rib}" stroke-opacity=".55" stroke-width="3.5" stroke-linecap="round"/>`
  );
}

const shell = fan('pink', '#C2406F');
/** The shell with which the player pays for a spin. */
export const scallop: Picture = drawing('scallop', [-48, -48, 96, 96], group('translate(0 6) scale(.76)', shell));

/** The icon of the event's entrance. */
export const shellAndPearl: Picture = drawing(
  'shell-and-pearl',
  [-52, -52, 104, 104],
  group('translate(-4 4) scale(.78)', shell) + oval(26, 28, 17, 17, 'milk', 'c2') + oval(20, 22, 5, 4, '#FFFFFF', ''),
);

const clam = (name: string, lid: string, more = ''): Picture =>
  drawing(
    name,
    [-62, -66, 124, 128],
    `<ellipse cy="48" rx="48" ry="10" fill="${INK}" fill-opacity=".25"/>${lid}${more}`,
    {
      whole: true,
    },
  );
const openLid = group('translate(0 4) scale(.74 .86)', fan('milk', '#E8A9BC'));
const lowerLip = path('M-54 26Q0 2 54 26Q44 56 0 58Q-44 56 -54 26z', 'pink', 'c2');
const closedLid =
  group('translate(0 18) scale(.7 .66)', fan('plum', '#5B3596')) +
  path('M-52 32Q0 20 52 32Q42 56 0 58Q-42 56 -52 32z', 'plum', 'c2');

// ---- fields

/**
 * The shape of a field. `middle`, `from` and `to` are the distances of its origin, its inner edge and its outer edge
 * from the centre of the wheel. `half` is half its angle in radians.
 */
interface Wedge {
  readonly middle: number;
  readonly from: number;
  readonly to: number;
  readonly half: number;
}
const CORNER_WIDTH = 14;

/**
 * Returns the outline of a field at the top of the wheel. The origin is above the centre of the wheel, at the distance
 * `middle`.
 */
function wedge({ middle, from, to, half }: Wedge, inset = 0): string {
  const edge = CORNER_WIDTH / 2 + 1.5 + inset;
  const at = (far: number, side: 1 | -1): string => {
    const turn = half - edge / far;
    return `${(Math.sin(turn) * far * side).toFixed(2)} ${(middle - Math.cos(turn) * far).toFixed(2)}`;
  };
  const [low, high] = [from + edge, to - edge];
  return `M${at(low, -1)}L${at(high, -1)}A${high} ${high} 0 0 1 ${at(high, 1)}L${at(low, 1)}A${low} ${low} 0 0 0 ${at(low, -1)}z`;
}

const OUTER: Wedge = { middle: 305, from: 259, to: 349, half: Math.PI / 20 };
const MIDDLE: Wedge = { middle: 197, from: 152, to: 254, half: Math.PI / 12 };

const boxOf = ({ middle, from, to, half }: Wedge) => {
  const wide = Math.sin(half) * to + 2;
  return [-wide, middle - to - 2, wide * 2, to - Math.cos(half) * from + 4] as const;
};
const rounded = (d: string, paint: string, width = CORNER_WIDTH) =>
  `<path d="${d}" fill="${paint}" stroke="${paint}" stroke-width="${width}" stroke-linejoin="round"/>`;

/** A white field with a darker edge. The game gives it a colour. */
const field = (name: string, shape: Wedge): Picture =>
  drawing(name, boxOf(shape), rounded(wedge(shape), '#D9CFE0') + rounded(wedge(shape, 3), '#FFFFFF'), { whole: true });
/** The light that moves over the fields until it stops at the result. */
const chosen = (name: string, shape: Wedge): Picture =>
  drawing(
    name,
    boxOf(shape),
    `<path d="${wedge(shape, 1)}" fill="#FFF3B8" fill-opacity=".55" stroke="#FF9F1A" stroke-width="14" stroke-linejoin="round"/><path d="${wedge(shape, 1)}" fill="none" stroke="#FFE36B" stroke-width="8" stroke-linejoin="round"/>`,
    { whole: true },
  );

/** A quarter of the disc on which the fields lie, at 75 % of its size. Mirrored copies complete the disc. */
const quarter = ((): Picture => {
  const sector = (radius: number) => `M0 0V${-radius}A${radius} ${radius} 0 0 1 ${radius} 0z`;
  const pearls = Array.from({ length: 5 }, (_, i) => {
    const angle = ((i * 18 + 9) * Math.PI) / 180;
    const [x, y] = [Math.sin(angle) * 361, -Math.cos(angle) * 361];
    return `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="6.5" fill="#FFFFFF"/><circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="4" fill="#FFE9F1"/>`;
  });
  const svg =
    `<path d="${sector(372)}" fill="#C26A12"/><path d="${sector(369)}" fill="#FFB938"/><path d="${sector(353)}" fill="#E08A1E"/>` +
    `<path d="${sector(351)}" fill="#1F6FA6"/>${pearls.join('')}`;
  return drawing('wheel-quarter', [0, -280, 280, 280], group('scale(.75)', svg), { whole: true });
})();

/** The centre of the wheel. */
const pool = drawing(
  'wheel-pool',
  [-152, -152, 304, 304],
  '<radialGradient id="pool"><stop offset="0" stop-color="#7FE3F0"/><stop offset=".7" stop-color="#35A5D8"/><stop offset="1" stop-color="#2583BE"/></radialGradient>' +
    '<circle r="149" fill="#E08A1E"/><circle r="147" fill="#FFD257"/><circle r="140" fill="url(#pool)"/>' +
    '<g fill="none" stroke="#fff" stroke-opacity=".28" stroke-width="5" stroke-linecap="round"><path d="M-96 -60A113 113 0 0 1 -20 -111"/><path d="M70 92A116 116 0 0 0 106 46"/></g>',
  { whole: true },
);

/** The sign on a field that leads to the next inner ring. */
const inward = (size: number): Picture =>
  drawing(
    `way-inward-${size}`,
    [-size / 2, -size / 2, size, size],
    `<g transform="scale(${size / 96})"><path d="M0 44L-40 -2H-18V-40H18V-2H40z" fill="#2F8A2B" stroke="#2F8A2B" stroke-width="9" stroke-linejoin="round" transform="translate(0 3)"/>${path('M0 40L-36 -2H-16V-38H16V-2H36z', 'leaf', 'c1', 'stroke="#B9F07C" stroke-width="5" stroke-linejoin="round"')}</g>`,
  );

// ---- treasures

/** An empty slot for a treasure. */
const missing = (name: string, code: string): Picture =>
  drawing(
    name,
    [-32, -32, 64, 64],
    `<filter id="gone" color-interpolation-filters="sRGB"><feFlood flood-color="#B98A63" flood-opacity=".42"/><feComposite in2="SourceAlpha" operator="in"/></filter><g filter="url(#gone)">${sticker(code, 0, 0, 58)}</g>`,
    { whole: true },
  );

const CONCH = '1f41a';
const CORAL = '1fab8';

// ---- the sea bed

const weed = (x: number, height: number, lean: number, colour: string): string => {
  const [a, b] = [lean * 0.6, -lean];
  return `<path d="M${x} 0C${x + a} ${-height * 0.35} ${x + b} ${-height * 0.6} ${x + lean} ${-height}" fill="none" stroke="${colour}" stroke-width="20" stroke-linecap="round"/>`;
};
const reef = lowCorner(
  'reef',
  weed(46, 250, 26, '#2E9E86') +
    weed(92, 190, -22, '#46BE9B') +
    weed(20, 170, -14, '#46BE9B') +
    sticker('1fab8', 150, -112, 150) +
    path('M-60 60V-54Q60 -104 170 -62Q290 -22 460 20V60z', '#FFE2A6', '', 'stroke="#FFF3D0" stroke-width="7"') +
    `<path d="M30 -46q26 -14 52 -4M150 -30q24 -8 46 4M84 -18q18 -8 36 0" fill="none" stroke="#E7B765" stroke-width="6" stroke-linecap="round"/>` +
    sticker('2b50', 236, -26, 46) +
    group('translate(96 -62) scale(.42) rotate(-16)', shell),
);

const whirl = ((): Picture => {
  const arm = 'M0 0C50 -30 120 -20 150 40C166 84 140 140 96 160C150 150 186 96 176 30C160 -56 74 -92 0 -60z';
  const arms = Array.from({ length: 5 }, (_, i) =>
    group(`rotate(${i * 72}) scale(.86)`, `<path d="${arm}" fill="#fff" fill-opacity=".5"/>`),
  );
  return drawing(
    'whirlpool',
    [-190, -190, 380, 380],
    `<radialGradient id="deep"><stop offset="0" stop-color="#1B5E98"/><stop offset=".5" stop-color="#2F9BD6"/><stop offset=".94" stop-color="#7FE0F2"/><stop offset="1" stop-color="#7FE0F2" stop-opacity="0"/></radialGradient><circle r="188" fill="url(#deep)"/>${arms.join('')}`,
    { scale: 1.2, whole: true },
  );
})();

export const bubble = drawing(
  'sea-bubble',
  [-22, -22, 44, 44],
  '<circle r="19" fill="#E9FBFF" fill-opacity=".35" stroke="#fff" stroke-opacity=".85" stroke-width="3"/><path d="M-10 -6A12 12 0 0 1 -2 -12" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"/>',
);
/** A whirlpool that covers the wheel. */
export const whirlpool = whirl;
/**
 * Light that covers one ring of the wheel. `radius` is the distance from the centre of the wheel to the middle of the
 * ring.
 */
export const ringLight = (radius: number, width: number): Picture => {
  const edge = radius + width / 2 + 10;
  return drawing(
    `ring-light-${radius}`,
    [-edge, -edge, edge * 2, edge * 2],
    `<filter id="soft${radius}"><feGaussianBlur stdDeviation="7"/></filter><circle r="${radius}" fill="none" stroke="#FFF2A8" stroke-width="${width - 14}" stroke-opacity=".85" filter="url(#soft${radius})"/>`,
    { scale: 0.5, whole: true },
  );
};

const treasures = (size: number) => ({
  conch: emoji(CONCH, size),
  coral: emoji(CORAL, size),
  inward: inward(size),
});

export const seaWheelAtlases: { readonly [path: string]: AtlasPlan } = {
  /** The treasures, the arrow to the next ring, and the shell. */
  'remote/-activity/-goddessday/common-2/texture': { frames: { ...treasures(96), scallop } },
  'remote/-activity/-goddessday/main/textures/wheel': {
    frames: {
      // Smaller copies of the treasures and of the arrow. They are in the same atlas as the fields, so that the wheel
      // needs few draw calls.
      ...treasures(62),
      quarter,
      pool,
      outer: field('field-outer', OUTER),
      middle: field('field-middle', MIDDLE),
      outer_chosen: chosen('chosen-outer', OUTER),
      middle_chosen: chosen('chosen-middle', MIDDLE),
      clam: clam('clam-open', openLid, lowerLip),
      clam_shut: clam('clam-shut', closedLid),
      conch_missing: missing('conch-missing', CONCH),
      coral_missing: missing('coral-missing', CORAL),
      low: reef,
      ground: ground('sea', ['#A9EEF0', '#3C9FD8']),
    },
  },
};
