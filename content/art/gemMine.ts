// Pictures of the gem mine event: the gems, the ice above them, and the crown.
import type { AtlasPlan } from './AtlasPlan';
import { chestIcon, ground } from './passes';
import { colours, drawing, emoji, group, inner, kit, oval, type Picture, path, placed, sticker } from './pictures';
import { scenery } from './scenery';

type Point = readonly [x: number, y: number];

const INK = '#4A2A3C';
/** Direction from which the light comes: the top left. */
const LIGHT: Point = [-0.5, -0.86];

const mixed = (from: string, to: string, share: number): string =>
  `#${[1, 3, 5]
    .map((at) => {
      const [a, b] = [from, to].map((colour) => Number.parseInt(colour.slice(at, at + 2), 16));
      return Math.round((a ?? 0) + ((b ?? 0) - (a ?? 0)) * share)
        .toString(16)
        .padStart(2, '0');
    })
    .join('')}`;

const corners = (points: readonly Point[]): string =>
  points.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L');
const shrunk = (points: readonly Point[], share: number, lift = 0): readonly Point[] =>
  points.map(([x, y]) => [x * share, y * share - lift]);

interface Cut {
  readonly outline: readonly Point[];
  readonly tones: readonly [light: string, deep: string];
}

/** Draws a cut gem: a flat top, and one facet for each side. Facets that face the light are brighter. */
function cut({ outline, tones: [light, deep] }: Cut): string {
  const face = shrunk(outline, 0.6, 3);
  const shade = mixed(deep, INK, 0.28);
  const facets = outline.map((from, i) => {
    const to = outline[(i + 1) % outline.length] ?? from;
    const [inside, beside] = [face[i] ?? from, face[(i + 1) % face.length] ?? to];
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    const turned = (dy * LIGHT[0] - dx * LIGHT[1]) / Math.hypot(dx, dy);
    const tone = turned > 0 ? mixed(light, '#FFFFFF', turned * 0.6) : mixed(deep, shade, -turned * 0.75);
    return `<path d="M${corners([from, to, beside, inside])}z" fill="${tone}" stroke="${tone}" stroke-width="1"/>`;
  });
  const name = `cut${light.slice(1)}`;
  const edge = `stroke-linejoin="round"`;
  return (
    `<linearGradient id="${name}" x1="0" y1="0" x2=".6" y2="1"><stop offset="0" stop-color="${mixed(light, '#FFFFFF', 0.55)}"/><stop offset=".55" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>` +
    `<path d="M${corners(outline)}z" fill="${shade}" stroke="${shade}" stroke-width="12" ${edge} transform="translate(0 5)"/>` +
    `<path d="M${corners(outline)}z" fill="${deep}" stroke="${mixed(light, '#FFFFFF', 0.35)}" stroke-width="9" ${edge}/>` +
    `<g>${facets.join('')}</g>` +
    `<path d="M${corners(face)}z" fill="url(#${name})" stroke="#FFFFFF" stroke-opacity=".5" stroke-width="2.5" ${edge}/>`
  );
}

/** Returns `count` corners on an oval, clockwise. */
const round = (count: number, width: number, height: number): readonly Point[] =>
  Array.from({ length: count }, (_, i) => {
    const angle = ((i + 0.5) / count) * 2 * Math.PI - Math.PI / 2;
    return [(Math.cos(angle) * width) / 2, (Math.sin(angle) * height) / 2];
  });
const steps = (width: number, height: number, corner: number): readonly Point[] => {
  const [x, y] = [width / 2, height / 2];
  return [
    [corner - x, -y],
    [x - corner, -y],
    [x, corner - y],
    [x, y - corner],
    [x - corner, y],
    [corner - x, y],
    [-x, y - corner],
    [-x, corner - y],
  ];
};
const heart: readonly Point[] = [
  [0, -34],
  [20, -54],
  [46, -52],
  [62, -30],
  [60, -4],
  [40, 24],
  [0, 60],
  [-40, 24],
  [-60, -4],
  [-62, -30],
  [-46, -52],
  [-20, -54],
];

const gleam = (x: number, y: number, size = 1) =>
  `<path d="M0 -15C1.6 -4.5 4.5 -1.6 15 0C4.5 1.6 1.6 4.5 0 15C-1.6 4.5 -4.5 1.6 -15 0C-4.5 -1.6 -1.6 -4.5 0 -15z" fill="#fff" transform="translate(${x} ${y}) scale(${size})"/>`;

const CELL = 80;
interface Gem {
  readonly cells: readonly [wide: number, high: number];
  readonly svg: string;
}

/** Gems by their name in the maps. `cells` is their width and height in cells of the map. */
const gems: Readonly<Record<string, Gem>> = {
  pearl: {
    cells: [1, 1],
    svg: `${oval(0, 3, 27, 27, '#B9A6C9', '')}${oval(0, 0, 27, 27, 'milk', 'c2')}${oval(-9, -10, 8, 6, '#FFFFFF', '')}`,
  },
  emerald: {
    cells: [1, 2],
    svg: cut({ outline: steps(46, 122, 15), tones: colours.leaf }) + gleam(-8, -44, 0.7),
  },
  sapphire: {
    cells: [1, 3],
    svg:
      cut({
        outline: [
          [0, -100],
          [24, -58],
          [24, 58],
          [0, 100],
          [-24, 58],
          [-24, -58],
        ],
        tones: colours.blue,
      }) + gleam(-7, -56, 0.7),
  },
  ruby: { cells: [2, 2], svg: cut({ outline: round(8, 126, 126), tones: colours.coral }) + gleam(-26, -30) },
  heart: { cells: [2, 2], svg: cut({ outline: heart, tones: colours.pink }) + gleam(-30, -30) },
  topaz: { cells: [2, 3], svg: cut({ outline: round(8, 122, 204), tones: colours.gold }) + gleam(-24, -54) },
  amethyst: { cells: [3, 3], svg: cut({ outline: round(10, 200, 200), tones: colours.plum }) + gleam(-42, -46, 1.3) },
};

const boxOf = ([wide, high]: Gem['cells']) =>
  [(-wide * CELL) / 2, (-high * CELL) / 2, wide * CELL, high * CELL] as const;
const gemPictures = Object.fromEntries(
  Object.entries(gems).map(([name, { cells, svg }]) => [
    name,
    drawing(`gem-${name}`, boxOf(cells), svg, { whole: true }),
  ]),
);

// ---- the slots of the crown: a hollow in the shape of the gem, and the gem itself

const PLACE = 96;
function inCrown(name: string, { cells: [wide, high], svg }: Gem): readonly (readonly [string, Picture])[] {
  const scale = Math.min(0.92, (PLACE - 4) / (Math.max(wide, high) * CELL - 26));
  const small = (text: string) => group(`scale(${scale.toFixed(3)})`, text);
  const box = [-PLACE / 2, -PLACE / 2, PLACE, PLACE] as const;
  const hollow =
    '<filter id="hollow" x="-30%" y="-30%" width="160%" height="160%" color-interpolation-filters="sRGB"><feFlood flood-color="#C9731A"/><feComposite in2="SourceAlpha" operator="in" result="deep"/><feOffset in="SourceAlpha" dy="7" result="low"/><feFlood flood-color="#E39A2C"/><feComposite in2="low" operator="in"/><feComposite in2="SourceAlpha" operator="in" result="floor"/><feMerge><feMergeNode in="deep"/><feMergeNode in="floor"/></feMerge></filter>';
  return [
    [name, drawing(`place-${name}`, box, `${hollow}<g filter="url(#hollow)">${small(svg)}</g>`, { whole: true })],
    [`s${name}`, drawing(`set-${name}`, box, small(svg), { whole: true })],
  ];
}

// ---- ice and the cells below it

const slab = (name: string, marks: string): Picture =>
  drawing(
    name,
    [-CELL / 2, -CELL / 2, CELL, CELL],
    `<linearGradient id="ice" x1="0" y1="0" x2=".3" y2="1"><stop offset="0" stop-color="#F0FBFF"/><stop offset="1" stop-color="#9AD8FB"/></linearGradient>
<rect x="-39" y="-38" width="78" height="77" rx="17" fill="#4FA6E2"/><rect x="-39" y="-39" width="78" height="71" rx="17" fill="url(#ice)"/>
<rect x="-36.500" y="-36.500" width="73" height="66" rx="14.500" fill="none" stroke="#fff" stroke-opacity=".9" stroke-width="3.500"/>${marks}`,
    { whole: true },
  );
const line = (d: string, width = 5) =>
  `<path d="${d}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** Colour of the gaps between the blocks, and of the snow behind the map. */
const GROUND = '#E4F5FF';

/** Adds a background behind a block, so that the gems below the ice are not visible between two blocks. */
const frozen = (name: string, block: Picture): Picture =>
  drawing(name, block.box, `<rect x="-40" y="-40" width="80" height="80" fill="${GROUND}"/>${inner(block)}`, {
    whole: true,
  });

export const iceBlock = slab('ice', line('M-26 -12L-13 -25M-26 -1L-20 -7'));
const cells = {
  ice: iceBlock,
  ice_0: frozen('ice-0', iceBlock),
  ice_1: frozen('ice-1', slab('ice-star', line('M-26 -12L-13 -25') + line('M30 6L20 12l-4 10M20 12l-8 -4', 3))),
  ice_2: frozen('ice-2', slab('ice-crack', line('M-25 -16L-17 -24') + line('M-24 18l9 -6l2 -10M-15 12l10 5', 3))),
  below: drawing(
    'below-ice',
    [-CELL / 2, -CELL / 2, CELL, CELL],
    '<rect x="-39" y="-39" width="78" height="78" rx="14" fill="#7FB8DF"/><rect x="-39" y="-34" width="78" height="73" rx="14" fill="#9BCFF0"/>',
    { whole: true },
  ),
};

/** The snow around the map. It can be stretched. */
const snow: Picture = {
  ...drawing(
    'snow',
    [0, 0, 100, 108],
    `<rect y="6" width="100" height="102" rx="34" fill="${INK}" fill-opacity=".14"/><rect width="100" height="104" rx="34" fill="#8FC7EC"/><rect width="100" height="98" rx="34" fill="#FFFFFF"/><rect x="6" y="6" width="88" height="86" rx="28" fill="${GROUND}"/>`,
    { whole: true },
  ),
  slice: [38, 38, 46, 38],
};

// ---- the crown

const points = [-196, -118, 0, 118, 196] as const;
const tips = [-74, -100, -128, -100, -74] as const;
const crown = ((): Picture => {
  const band = 'M-190 44Q0 84 190 44L206 -74Q160 -30 118 -100Q70 -30 0 -128Q-70 -30 -118 -100Q-160 -30 -206 -74z';
  const balls = points.map((x, i) => oval(x, (tips[i] ?? 0) - 6, 15, 15, i % 2 ? 'coral' : 'gold', 'c1'));
  const svg =
    `<path d="${band}" fill="${INK}" fill-opacity=".18" transform="translate(0 12)"/>` +
    `<path d="${band}" fill="#D97B18" stroke="#D97B18" stroke-width="14" stroke-linejoin="round" transform="translate(0 7)"/>` +
    path(band, 'gold', 'c3', 'stroke="#FFD257" stroke-width="14" stroke-linejoin="round"') +
    balls.join('');
  return drawing('crown', [-230, -160, 460, 260], svg);
})();

const helmet =
  path('M-50 4Q-54 -46 0 -46Q54 -46 50 4z', 'gold', 'c2') +
  path('M-60 -2Q0 -16 60 -2Q62 12 50 12Q0 0 -50 12Q-62 12 -60 -2z', 'gold', 'c1') +
  oval(0, -24, 17, 17, '#D97B18', '') +
  oval(0, -24, 13, 13, '#FFFBE6', 'c1');
/** A character with a miner's helmet. */
const miner = (head: string, coat: string, apron: string): Picture => {
  const name = `miner-${head}`;
  const body = kit('person', { coral: coat, milk: apron }, { name, wrap: (svg) => svg.replaceAll('1f430', head) });
  return drawing(name, [-110, -236, 220, 240], inner(body) + group('translate(0 -176)', helmet));
};

/** The icon of the event's entrance. */
export const gemAndPickaxe: Picture = drawing(
  'gem-and-pickaxe',
  [-52, -52, 104, 104],
  group('translate(-8 10) scale(.56)', gems.ruby?.svg ?? '') + sticker('26cf-fe0f', 14, -8, 80),
);

export const gemMineAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-gamestone/main/textures/stones': {
    frames: { ...gemPictures, ...cells, snow, ground: ground('mine', ['#C4DEFB', '#7F9FE6']), ...scenery.mine },
  },
  'remote/-activity/-gamestone/main/textures/texture': {
    on: 'remote/-activity/-gamestone/main/textures/stones',
    frames: {
      ...Object.fromEntries(Object.entries(gems).flatMap(([name, gem]) => inCrown(name, gem))),
      crown,
      /** Soft rays. The game shows them much larger. */
      rays: drawing('mine-rays', [-180, -180, 360, 360], placed(kit('rays'), 0, 0, 0.5), { whole: true }),
      chest: chestIcon(3),
      bear: miner('1f43b', 'blue', 'dark'),
      koala: miner('1f428', 'pink', 'milk'),
      pickaxe: emoji('26cf-fe0f', 96),
    },
  },
};
