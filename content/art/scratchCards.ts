// Pictures of the scratch card event: silver coins, the card with its cells, and the party.
import type { AtlasPlan } from './AtlasPlan';
import { fade, ground, slab } from './passes';
import { drawing, group, inner, kit, lettered, oval, type Picture, path, rect, sticker } from './pictures';
import { scenery } from './scenery';

const INK = '#4A2A3C';

// ---- coins

const silver =
  '<linearGradient id="silver" x1="0" y1="0" x2=".3" y2="1"><stop offset="0" stop-color="#FFFFFF"/><stop offset=".5" stop-color="#D5DEF2"/><stop offset="1" stop-color="#9DACD0"/></linearGradient>';
const SPARKLE = 'M0 -19C2.400 -6 6 -2.400 19 0C6 2.400 2.400 6 0 19C-2.400 6 -6 2.400 -19 0C-6 -2.400 -2.400 -6 0 -19z';
const sparkle = (x: number, y: number, size: number, colour = '#FFFFFF', strength = 1) =>
  group(`translate(${x} ${y}) scale(${size})`, path(SPARKLE, colour, '', `fill-opacity="${strength}"`));

/** A silver coin, about 80 wide. The origin is its centre. */
const coin = [
  silver,
  oval(0, 4, 39, 38, '#6C7CAB', ''),
  oval(0, -2, 39, 37.5, 'url(#silver)', 'c1'),
  oval(0, -2, 30, 28.5, '#8D9DC8', ''),
  oval(0, 0, 29, 27, '#C3CEE8', ''),
  sparkle(0, 1.5, 1, '#7C8CBA'),
  sparkle(0, -1, 1),
].join('');

const SHADE = `<filter id="fall" x="-20%" y="-20%" width="140%" height="150%" color-interpolation-filters="sRGB"><feGaussianBlur in="SourceAlpha" stdDeviation="1.400"/><feOffset dy="3.500" result="low"/><feFlood flood-color="${INK}" flood-opacity=".6"/><feComposite in2="low" operator="in" result="shade"/><feMerge><feMergeNode in="shade"/><feMergeNode in="SourceGraphic"/></feMerge></filter>`;
/** Draws a picture in the style of an item on the board: with a shadow, in a square of 96 pixels. */
export const lying = (name: string, ...pieces: readonly string[]): Picture =>
  drawing(name, [-48, -48, 96, 96], `${SHADE}<g filter="url(#fall)">${pieces.join('')}</g>`, { whole: true });

const at = (x: number, y: number, size: number, turn = 0) =>
  group(`translate(${x} ${y}) rotate(${turn}) scale(${size})`, coin);

export const silverCoin = lying('silver-coin', at(0, -2, 0.98));
const handful = lying('silver-coins', at(0, -21, 0.6, -8), at(-21, 15, 0.6, 6), at(21, 15, 0.6, 12));
const heap = lying(
  'silver-heap',
  at(-14, -26, 0.46, -14),
  at(14, -25, 0.46, 10),
  at(-25, -2, 0.46, 4),
  at(1, -1, 0.46, -6),
  at(26, 0, 0.46, 14),
  at(-13, 21, 0.46, -4),
  at(14, 22, 0.46, 8),
);

/** Pictures of the silver coins as items on the board. `scratchRewards` has their pictures as rewards. */
export const scratchItems = { silvercoin: silverCoin, silvercoins: handful };
export const scratchRewards = { res_21: silverCoin, res_22: silverCoin, icon_disco_7: handful, icon_disco_8: heap };

// ---- a cell of the card

export const CELL = [144, 136] as const;
const [WIDE, HIGH] = CELL;
type Tones = readonly [light: string, deep: string];

/** The foil that the player scratches off. */
function foil(name: string, [light, deep]: Tones, lip: string): Picture {
  const [definition, paint] = fade([light, deep]);
  const shines = [
    [-46, 14, 0.22],
    [12, 30, 0.3],
    [58, 10, 0.2],
  ]
    .map(
      ([x = 0, wide = 0, strength]) =>
        `<path d="M${x} 60L${x + 62} -64h${wide}L${x + wide} 60z" fill="#fff" fill-opacity="${strength}"/>`,
    )
    .join('');
  const svg =
    definition +
    `<clipPath id="${name}"><rect x="-69" y="-66" width="138" height="122" rx="22"/></clipPath>` +
    rect(-70, -64, 140, 130, 24, lip, '') +
    rect(-70, -67, 140, 124, 24, paint, 'c1') +
    `<g clip-path="url(#${name})">${shines}</g>` +
    [
      [-44, -38, 0.5],
      [46, -30, 0.36],
      [-40, 28, 0.36],
      [44, 32, 0.5],
    ]
      .map(([x = 0, y = 0, size]) => sparkle(x, y, size ?? 1, '#FFFFFF', 0.75))
      .join('') +
    sparkle(0, -2, 1.55, lip, 0.55) +
    sparkle(0, -6, 1.55);
  return drawing(name, [-WIDE / 2, -HIGH / 2, WIDE, HIGH], svg, { whole: true });
}
export const foils = {
  silver: foil('foil-silver', ['#E6ECFA', '#A9B7DC'], '#7C8CBA'),
  gold: foil('foil-gold', ['#FFEFAE', '#FFBE45'], '#D98A1E'),
};

/** The cell below the foil. */
const opened = (name: string, [edge, face]: Tones, more = ''): Picture =>
  drawing(
    name,
    [-WIDE / 2, -HIGH / 2, WIDE, HIGH],
    rect(-70, -67, 140, 132, 24, edge, '') + rect(-70, -62, 140, 127, 24, face, '') + more,
    { whole: true },
  );
const beams = Array.from(
  { length: 12 },
  (_, i) => `<path d="M0 0L62 -9V9z" fill="#FFE79A" transform="rotate(${i * 30})"/>`,
);

/** The rosette that marks the big prize. */
const rosette = (size: number): string =>
  group(
    `scale(${size})`,
    path('M-26 16L-38 56L-20 48L-8 62L4 20z', 'coral', 'c1'),
    path('M26 16L38 56L20 48L8 62L-4 20z', 'coral', 'c1'),
    `<g filter="url(#c1)">${Array.from({ length: 12 }, (_, i) => {
      const turn = (i * Math.PI) / 6;
      return `<circle cx="${(Math.cos(turn) * 37).toFixed(1)}" cy="${(Math.sin(turn) * 37 - 8).toFixed(1)}" r="12.500" fill="url(#gold)"/>`;
    }).join('')}<circle cy="-8" r="39" fill="url(#gold)"/></g>`,
    '<circle cy="-8" r="32" fill="#FFF9E6"/>',
    lettered('大奖', 0, 3, 30, '#D64A4A'),
  );
export const bigPrize = drawing('big-prize', [-56, -66, 112, 134], rosette(1));

// ---- the party

/** The small mirrors of a mirror ball. */
function mirrors(radius: number): string {
  const rows = 9;
  const tones = ['#FFFFFF', '#DCE6FF', '#B9C9F5', '#E9D3FF', '#FFD6E6', '#C9F1E6', '#9FB2E8'];
  let seed = 11;
  const next = () => {
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647;
  };
  const tiles = Array.from({ length: rows }, (_, row) => {
    const [from, to] = [row, row + 1].map((each) => (each / rows - 0.5) * Math.PI);
    const [top = 0, bottom = 0] = [from, to].map((angle) => Math.sin(angle ?? 0) * radius);
    const wide = Math.cos(((from ?? 0) + (to ?? 0)) / 2) * radius;
    const count = Math.max(3, Math.round((wide / radius) * 9));
    return Array.from({ length: count }, (_, i) => {
      const [left = 0, right = 0] = [i, i + 1].map((each) => Math.sin((each / count - 0.5) * Math.PI) * wide);
      const light = (left + right) / 2 + (top + bottom) / 2 < 0 ? 0 : 3;
      const tone = tones[Math.min(tones.length - 1, Math.floor(next() * 4) + light)];
      return `<rect x="${(left + 1).toFixed(1)}" y="${(top + 1).toFixed(1)}" width="${Math.max(1, right - left - 2).toFixed(1)}" height="${(bottom - top - 2).toFixed(1)}" rx="2.500" fill="${tone}"/>`;
    }).join('');
  }).join('');
  return `<circle r="${radius + 2}" fill="#7486BE"/><g>${tiles}</g><radialGradient id="round" cx=".34" cy=".28" r=".8"><stop offset="0" stop-color="#fff" stop-opacity=".75"/><stop offset=".4" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#5B3A9C" stop-opacity=".42"/></radialGradient><circle r="${radius + 2}" fill="url(#round)"/>`;
}
export const mirrorBall = drawing(
  'mirror-ball',
  [-84, -104, 168, 192],
  rect(-16, -96, 32, 26, 9, 'gold', 'c1') + mirrors(78),
);

/** A party hat. The origin is the centre of the head below it. */
export const partyHat = (first: string, second: string): Picture =>
  drawing(
    `party-hat-${first}`,
    [-44, -136, 88, 100],
    `<clipPath id="hat${first}"><path d="M0 -122L34 -48Q0 -36 -34 -48z"/></clipPath>` +
      path('M0 -122L34 -48Q0 -36 -34 -48z', first, 'c2', 'stroke-linejoin="round"') +
      `<g clip-path="url(#hat${first})">${[-98, -68].map((y) => `<path d="M-40 ${y + 14}L40 ${y - 8}v13L-40 ${y + 27}z" fill="url(#${second})"/>`).join('')}</g>` +
      oval(0, -122, 11, 11, second, 'c1'),
  );

const guest = (head: string, coat: string, apron: string, hat: Picture): Picture => {
  const name = `guest-${head}`;
  const body = kit('person', { coral: coat, milk: apron }, { name, wrap: (svg) => svg.replaceAll('1f430', head) });
  return drawing(name, [-110, -270, 220, 274], inner(body) + group('translate(0 -127)', inner(hat)));
};

const bulb = (name: string, light: string, deep: string, shine: number) =>
  drawing(
    name,
    [-16, -16, 32, 32],
    `<radialGradient id="${name}"><stop offset="0" stop-color="${light}" stop-opacity="${shine}"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></radialGradient><circle r="16" fill="url(#${name})"/>${oval(0, 0, 8, 8, deep, '')}${oval(-2, -2.5, 3, 2.5, '#FFFFFF', '')}`,
    { whole: true },
  );

export const cardBack = ((): Picture => {
  const [definition, paint] = fade(['#C39BF5', '#8A5ADB']);
  const dots = Array.from({ length: 5 * 5 }, (_, i) => {
    const [x, y] = [(i % 5) * 120 - 240, Math.floor(i / 5) * 116 - 232];
    return sparkle(x, y, i % 2 ? 0.7 : 1.05, '#FFFFFF', 0.28);
  }).join('');
  return drawing(
    'card-back',
    [-318, -304, 636, 616],
    definition +
      rect(-314, -290, 628, 598, 52, '#5B3A9C', '') +
      rect(-314, -300, 628, 594, 52, paint, 'c3') +
      dots +
      '<rect x="-290" y="-276" width="580" height="546" rx="36" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="5" stroke-dasharray="22 14" stroke-linecap="round"/>' +
      rosette(2.1),
    { scale: 1 },
  );
})();

/** Width and height of the icons for the entrances of the event, its pass and its packs. */
const SIDE = 104;
const sign = (name: string, ...pieces: readonly string[]): Picture =>
  drawing(name, [-SIDE / 2, -SIDE / 2, SIDE, SIDE], pieces.join(''));
export const scratchSigns = {
  event: sign('scratch-sign', group('translate(-4 4) scale(.54)', inner(mirrorBall)), at(26, 26, 0.5)),
  pass: sign(
    'scratch-pass-sign',
    group('rotate(-7)', rect(-32, -42, 64, 84, 15, '#FFFFFF', 'c1'), rect(-26, -36, 52, 72, 11, 'gold', 'c1')),
    at(0, 0, 0.52),
  ),
  packs: sign('scratch-packs-sign', sticker('1f381', -4, -2, 90), at(26, 26, 0.5)),
};

const FOLDER = 'remote/-activity/-scratch/main/textures';

export const scratchAtlases: { readonly [path: string]: AtlasPlan } = {
  [`${FOLDER}/card`]: {
    frames: {
      item_top_1: foils.silver,
      item_top_2: foils.gold,
      bg_1: opened('found-small', ['#EBCFA0', '#FFF3DC']),
      bg_2: opened('found-middle', ['#8FD3C2', '#DDF5EA']),
      bg_3: opened('found-big', ['#E9A93A', '#FFD25E'], `<g transform="translate(0 2)">${beams.join('')}</g>`),
      prize: bigPrize,
      ball: mirrorBall,
      ticket: scratchSigns.pass,
      bulb: bulb('bulb-on', '#FFF3A8', '#FFE25A', 0.9),
      bulb_off: bulb('bulb-off', '#B23A48', '#F5B0A0', 0),
      frame: slab('marquee', {
        face: ['#FFFEFA', '#FFF3DD'],
        border: '#FB7263',
        lip: '#B23A48',
        radius: 60,
        edge: 26,
        depth: 10,
      }),
      cat: guest('1f431', 'mint', 'milk', partyHat('coral', 'milk')),
      pig: guest('1f437', 'blue', 'milk', partyHat('gold', 'coral')),
      ground: ground('party', ['#E7D4FF', '#A97FE6']),
      ...scenery.party,
    },
  },
};
