// Decorations for the corners of event pages. Each is drawn once, for the left side.
// `scenery` of the prefab kit shows them on both sides of the page.
import { EDGE_OVERLAP, SCENERY_SCALE, SIDE_OVERLAP } from './measures';
import { type colours, drawing, group, oval, type Picture, path, rect, sticker } from './pictures';

/** A picture for the lower left corner, at most 420 x 300. The origin is the corner of the screen. */
export const lowCorner = (name: string, ...pieces: readonly string[]): Picture =>
  drawing(
    `low-${name}`,
    [-SIDE_OVERLAP, -210, 294 + SIDE_OVERLAP, 210 + EDGE_OVERLAP],
    group(`scale(${SCENERY_SCALE})`, ...pieces),
  );
/** A picture for the upper left corner, at most 420 x 260. The origin is the corner of the screen. */
const highCorner = (name: string, ...pieces: readonly string[]): Picture =>
  drawing(
    `high-${name}`,
    [-SIDE_OVERLAP, -EDGE_OVERLAP, 294 + SIDE_OVERLAP, 182 + EDGE_OVERLAP],
    group(`scale(${SCENERY_SCALE})`, ...pieces),
  );

interface Scenery {
  readonly low: Picture;
  readonly high?: Picture;
}

const mound = (colour: string, edge: string): string =>
  path('M-60 60V-84Q70 -126 190 -80Q270 -52 350 -52H470V60z', colour, '', `stroke="${edge}" stroke-width="7"`);
/** A floor with the same height everywhere. */
const floor = (colour: string, edge: string): string =>
  `<rect x="-20" y="-58" width="460" height="90" fill="${colour}"/><rect x="-20" y="-58" width="460" height="9" fill="${edge}"/>`;
const shadow = (x: number, y: number, rx: number): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${rx * 0.2}" fill="#4A2A3C" fill-opacity=".2"/>`;

// ---- the mine: rocks, crystals and ice

const crystal = (x: number, y: number, height: number, turn: number, colour: string): string => {
  const [half, tip] = [height * 0.2, height * 0.26];
  const outline = `M${-half} 0L${-half} ${tip - height}L0 ${-height}L${half} ${tip - height}L${half} 0z`;
  return group(
    `translate(${x} ${y}) rotate(${turn})`,
    path(outline, colour, 'c1', `stroke="url(#${colour})" stroke-width="8" stroke-linejoin="round"`),
    `<path d="M${-half} 0L${-half} ${tip - height}L0 ${-height}L${-half * 0.2} ${tip - height}V0z" fill="#fff" fill-opacity=".34"/>`,
  );
};
const rock = (d: string, colour: string): string =>
  path(d, colour, 'c2', `stroke="${colour}" stroke-width="18" stroke-linejoin="round"`);
const icicle = (x: number, length: number): string =>
  path(
    `M${x - 17} -10Q${x - 12} ${length * 0.5} ${x} ${length}Q${x + 12} ${length * 0.5} ${x + 17} -10z`,
    '#E4F7FF',
    'c1',
  );
const mine: Scenery = {
  low: lowCorner(
    'mine',
    rock('M-90 40V-200L34 -216L84 -150L96 40z', '#7C93D6'),
    crystal(132, -50, 150, 16, 'pink'),
    crystal(96, -60, 110, -8, 'plum'),
    rock('M40 40L70 -96L150 -118L206 -60L220 40z', '#93AAE4'),
    crystal(236, -24, 96, 20, 'gold'),
    crystal(208, -30, 70, -10, 'leaf'),
    path('M-60 60V-84Q40 -110 130 -76Q210 -52 300 -52H470V60z', '#F1FAFF', '', 'stroke="#CBE6FA" stroke-width="7"'),
  ),
  high: highCorner(
    'mine',
    ...[40, 96, 196, 268, 338].map((x, i) => icicle(x, [196, 120, 150, 92, 62][i] ?? 80)),
    rock('M-90 -60H470V-12L380 -8L300 6L246 22L180 20L120 44L60 52L-90 116z', '#7C93D6'),
    '<path d="M-20 92L60 62L120 54L180 30L246 32L300 16L380 2H470" fill="none" stroke="#F1FAFF" stroke-width="14" stroke-linejoin="round"/>',
  ),
};

// ---- a village at night

const house = (x: number, y: number, width: number, [wall, roof]: readonly [string, string]): string =>
  group(
    `translate(${x} ${y})`,
    rect(-width / 2, -width * 0.62, width, width * 0.7, 8, wall, 'c1'),
    path(
      `M${-width * 0.62} ${-width * 0.56}L0 ${-width * 1.1}L${width * 0.62} ${-width * 0.56}z`,
      roof,
      'c1',
      `stroke="${roof}" stroke-width="9" stroke-linejoin="round"`,
    ),
    rect(-width * 0.28, -width * 0.42, width * 0.22, width * 0.24, 5, '#FFE48A', ''),
    rect(width * 0.08, -width * 0.42, width * 0.22, width * 0.24, 5, '#FFE48A', ''),
  );
const fir = (x: number, y: number, height: number, colour: string): string =>
  [0, 0.26, 0.5]
    .map((up, i) => {
      const half = height * (0.3 - i * 0.07);
      const foot = y - height * up;
      return path(
        `M${x - half} ${foot}Q${x} ${foot + 12} ${x + half} ${foot}L${x} ${foot - height * 0.46}z`,
        colour,
        'c1',
        `stroke="${colour}" stroke-width="8" stroke-linejoin="round"`,
      );
    })
    .join('');
const spark = (x: number, y: number, size: number): string =>
  `<path d="M0 -15C1.6 -4.5 4.5 -1.6 15 0C4.5 1.6 1.6 4.5 0 15C-1.6 4.5 -4.5 1.6 -15 0C-4.5 -1.6 -1.6 -4.5 0 -15z" fill="#FFF3B8" transform="translate(${x} ${y}) scale(${size})"/>`;
const night: Scenery = {
  low: lowCorner(
    'night',
    path('M-60 60V-150Q60 -210 180 -130Q260 -76 350 -70H470V60z', '#6A70C9', ''),
    fir(214, -88, 120, '#4F56AE'),
    house(44, -128, 92, ['#8E93E4', '#5B4FA8']),
    house(140, -96, 78, ['#A79CEB', '#7A56A8']),
    path('M-60 60V-94Q50 -132 150 -84Q230 -52 330 -52H470V60z', '#4C529F', ''),
    fir(20, -70, 130, '#3F4690'),
    sticker('1f3ee', 262, -56, 62),
  ),
  high: highCorner(
    'night',
    spark(46, 190, 1.1),
    spark(150, 226, 0.7),
    spark(250, 150, 0.9),
    spark(330, 190, 0.6),
    spark(390, 120, 0.8),
    spark(30, 30, 0.7),
    spark(196, 92, 0.6),
  ),
};

// ---- a playroom with toys

const brick = (x: number, y: number, size: number, colour: string, turn = 0): string =>
  group(
    `translate(${x} ${y}) rotate(${turn})`,
    rect(-size / 2, -size, size, size, size * 0.2, colour, 'c2'),
    `<circle cy="${-size / 2}" r="${size * 0.2}" fill="#fff" fill-opacity=".7"/>`,
  );
const flag = (x: number, y: number, colour: string): string =>
  path(
    `M${x - 21} ${y}H${x + 21}L${x} ${y + 46}z`,
    colour,
    'c1',
    `stroke="url(#${colour})" stroke-width="6" stroke-linejoin="round"`,
  );
/** Flags on a string from the left edge of the screen to the upper edge. */
const bunting = (tones: readonly (keyof typeof colours)[]): string =>
  '<path d="M-10 132Q150 124 420 -20" fill="none" stroke="#FFF7E8" stroke-width="6"/>' +
  tones
    .map((tone, i) => {
      const t = (i + 0.5) / tones.length;
      const x = (1 - t) ** 2 * -10 + 2 * t * (1 - t) * 150 + t * t * 420;
      return flag(x, (1 - t) ** 2 * 132 + 2 * t * (1 - t) * 124 + t * t * -20, tone);
    })
    .join('');
const playroom: Scenery = {
  low: lowCorner(
    'playroom',
    floor('#F0BE82', '#FFE2B4'),
    shadow(92, -26, 110),
    brick(36, -24, 76, 'mint'),
    brick(112, -24, 70, 'gold'),
    brick(70, -98, 66, 'coral', -7),
    shadow(222, -20, 40),
    brick(222, -20, 54, 'blue', 9),
  ),
  high: highCorner('playroom', bunting(['coral', 'gold', 'mint', 'plum', 'pink', 'blue'])),
};

// ---- a party

const balloon = (x: number, y: number, size: number, colour: string, [toX, toY]: readonly [number, number]): string =>
  `<path d="M${x} ${y + size}Q${(x + toX) / 2 + 14} ${(y + toY) / 2} ${toX} ${toY}" fill="none" stroke="#FFF7E8" stroke-width="4"/>` +
  path(`M${x - 9} ${y + size + 10}L${x} ${y + size - 6}L${x + 9} ${y + size + 10}z`, colour, '') +
  oval(x, y, size * 0.84, size, colour, 'c2') +
  `<ellipse cx="${x - size * 0.3}" cy="${y - size * 0.42}" rx="${size * 0.17}" ry="${size * 0.24}" fill="#fff" fill-opacity=".75" transform="rotate(24 ${x - size * 0.3} ${y - size * 0.42})"/>`;
const party: Scenery = {
  low: lowCorner(
    'party',
    balloon(48, -232, 46, 'coral', [70, -60]),
    balloon(128, -196, 42, 'gold', [80, -60]),
    balloon(18, -150, 40, 'blue', [66, -60]),
    floor('#7F55C4', '#C9A4F5'),
    shadow(110, -22, 120),
    sticker('1f381', 72, -70, 112),
  ),
};

// ---- new year: clouds and a tiled roof

const cloud = (x: number, y: number, size: number, colour: string): string =>
  group(
    `translate(${x} ${y}) scale(${size})`,
    path(
      'M-110 30H110A28 28 0 0 0 106 -26A38 38 0 0 0 42 -50A50 50 0 0 0 -50 -44A36 36 0 0 0 -104 -22A26 26 0 0 0 -110 30z',
      colour,
      'c1',
    ),
    '<path d="M-62 8A20 20 0 1 1 -34 -8M20 10A26 26 0 1 1 54 -14" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="6" stroke-linecap="round"/>',
  );
/** The lower edge of a tiled roof. */
const eaves = ([tiles, rim, beam]: readonly [string, string, string]): string => {
  const edge = (x: number) => 54 - Math.sin((Math.min(1, Math.max(0, x / 420)) * Math.PI) / 2) * 18;
  const ends = Array.from({ length: 9 }, (_, i) => i * 48 + 18);
  return (
    `<path d="M-20 -20H440V${edge(420) + 16}Q180 ${edge(180) + 16} -20 ${edge(0) + 20}z" fill="${beam}"/>` +
    `<path d="M-20 -20H440V${edge(420)}Q180 ${edge(180)} -20 ${edge(0)}z" fill="${tiles}"/>` +
    ends
      .map(
        (x) =>
          `<path d="M${x} -20V${edge(x)}" stroke="${rim}" stroke-opacity=".35" stroke-width="10"/>` +
          oval(x, edge(x) + 2, 15, 15, rim, 'c1'),
      )
      .join('')
  );
};
/** A cloud on which a character can stand. */
export const softCloud = drawing('soft-cloud', [-142, -66, 284, 130], cloud(0, 24, 1, '#FFDDA6'));
const newYear: Scenery = {
  low: lowCorner(
    'new-year',
    mound('#8E2638', '#C24A50'),
    cloud(60, -96, 0.9, '#FFC98A'),
    cloud(210, -46, 0.74, '#FFB074'),
    cloud(-10, -24, 0.9, '#FFDDA6'),
  ),
  high: highCorner('new-year', eaves(['#7C2440', '#FFC46B', '#5C1A34'])),
};

// ---- the vault of the golden pig

const coins = (x: number, y: number, count: number, size = 1): string =>
  Array.from(
    { length: count },
    (_, i) =>
      `<ellipse cx="${x + ((i * 7) % 5) - 2}" cy="${y - i * 15 * size + 6 * size}" rx="${42 * size}" ry="${15 * size}" fill="#D97B18"/>` +
      oval(x + ((i * 7) % 5) - 2, y - i * 15 * size, 42 * size, 14 * size, 'gold', 'c1'),
  ).join('');
const vault: Scenery = {
  low: lowCorner(
    'vault',
    floor('#B8483F', '#FFB08C'),
    shadow(120, -20, 150),
    coins(34, -34, 10),
    coins(120, -34, 7),
    coins(78, -18, 5),
    sticker('1f4b0', 196, -66, 108),
    coins(262, -20, 3, 0.8),
  ),
  high: highCorner(
    'vault',
    path('M-90 -60H330Q290 70 190 84Q60 100 -20 250L-90 330z', 'coral', 'c3'),
    '<path d="M40 -10Q30 70 -10 130M120 -10Q96 60 40 96M204 -10Q180 50 128 82" fill="none" stroke="#96283A" stroke-opacity=".28" stroke-width="9" stroke-linecap="round"/>',
    '<path d="M330 -20Q290 70 190 84Q60 100 -20 250" fill="none" stroke="#FFD257" stroke-width="12"/>',
  ),
};

// ---- the dumpling kitchen

const steamer = (x: number, y: number, count: number): string =>
  Array.from({ length: count }, (_, i) => {
    const top = y - i * 46;
    return (
      rect(x - 64, top - 46, 128, 44, 12, 'wood', 'c2') +
      `<path d="M${x - 58} ${top - 15}H${x + 58}" stroke="#7C4330" stroke-opacity=".4" stroke-width="6"/>`
    );
  }).join('') + oval(x, y - count * 46 - 4, 60, 17, '#FFE2B4', 'c1');
const kitchen: Scenery = {
  low: lowCorner(
    'kitchen',
    floor('#C9784A', '#F4BC78'),
    shadow(140, -20, 150),
    '<g fill="none" stroke="#fff" stroke-opacity=".65" stroke-width="9" stroke-linecap="round"><path d="M40 -190q-16 -20 0 -40t0 -40M92 -194q-16 -18 0 -36t0 -36"/></g>',
    steamer(66, -26, 3),
  ),
  high: highCorner('kitchen', eaves(['#3F8F7F', '#FFD98A', '#2A6A60'])),
};

// ---- a street with flowers

const street: Scenery = {
  low: lowCorner(
    'street',
    floor('#B9A3E8', '#E9DBFF'),
    shadow(66, -30, 74),
    rect(10, -86, 112, 58, 12, 'wood', 'c2'),
    sticker('1f337', 36, -112, 76),
    sticker('1f33c', 98, -106, 66),
    sticker('1f337', 68, -126, 84),
  ),
};

// ---- the audience of the fan event

const fan = (code: string): Picture => drawing(`fan-${code}`, [-36, -36, 72, 72], sticker(code, 0, 0, 70));
/** Heads of fans. The page adds a light stick to each of them. */
export const fans = {
  fan_1: fan('1f439'),
  fan_2: fan('1f42e'),
  fan_3: fan('1f42d'),
  fan_4: fan('1f42f'),
  fan_5: fan('1f43a'),
} as const;
const back = (x: number, y: number, size: number, colour: string): string =>
  group(
    `translate(${x} ${y}) scale(${size})`,
    oval(-30, -40, 17, 24, colour, ''),
    oval(30, -40, 17, 24, colour, ''),
    oval(0, 0, 54, 48, colour, ''),
    rect(-62, 34, 124, 120, 46, colour, ''),
  );
const arena: Scenery = {
  low: lowCorner(
    'arena',
    ...[40, 150, 258, 366].map((x, i) => back(x, -98 + (i % 2) * 14, 0.86, '#C56FB6')),
    ...[-16, 96, 204, 312, 420].map((x, i) => back(x, -34 + (i % 2) * 12, 0.96, '#9A4FA6')),
  ),
  high: highCorner(
    'arena',
    '<linearGradient id="beam" gradientUnits="userSpaceOnUse" x1="40" y1="20" x2="110" y2="226"><stop offset="0" stop-color="#FFF3B8" stop-opacity=".75"/><stop offset="1" stop-color="#FFF3B8" stop-opacity="0"/></linearGradient><path d="M20 10L240 260H60z" fill="url(#beam)"/><path d="M120 0L420 200L300 250z" fill="url(#beam)"/>',
    // This strip has no clay filter, because it must look like the plain stripe that continues it on wide screens.
    rect(-20, -22, 470, 36, 0, '#7B4FC0', ''),
    ...[26, 130].map((x) =>
      group(
        `translate(${x} 24) rotate(-28)`,
        rect(-24, -22, 48, 46, 12, '#4F3A94', 'c1'),
        oval(0, 24, 22, 9, '#FFF3B8', ''),
      ),
    ),
  ),
};

/** Returns the frames for the atlas of an event page. */
const framesOf = ({ low, high }: Scenery): Readonly<Record<string, Picture>> => ({ low, ...(high && { high }) });

export const scenery = {
  mine: framesOf(mine),
  night: framesOf(night),
  playroom: framesOf(playroom),
  party: framesOf(party),
  newYear: framesOf(newYear),
  vault: framesOf(vault),
  kitchen: framesOf(kitchen),
  street: framesOf(street),
  arena: framesOf(arena),
} as const;
