// Pictures of the zodiac event: the signs on golden coins, firecrackers, and charms.
import type { AtlasPlan } from './AtlasPlan';
import { whipPlaces } from './measures';
import { ground } from './passes';
import { drawing, emoji, group, inner, lettered, oval, type Picture, path, rect, sticker } from './pictures';
import { scenery, softCloud } from './scenery';

const RIM = '#D97B18';

const coin = (name: string, face: string, edge = RIM): Picture =>
  drawing(
    name,
    [-70, -70, 140, 144],
    `<circle cy="5" r="66" fill="#9A4E12"/><circle r="66" fill="${edge}"/>${oval(0, 0, 62, 62, 'gold', 'c2')}<circle r="50" fill="#FFF3D6"/><circle r="50" fill="none" stroke="#F3BF55" stroke-width="3"/>${face}`,
    { whole: true },
  );

/** Emoji codes in the order of the zodiac. */
const animals = [
  '1f42d',
  '1f42e',
  '1f42f',
  '1f430',
  '1f432',
  '1f40d',
  '1f434',
  '1f411',
  '1f435',
  '1f414',
  '1f436',
  '1f437',
] as const;
export const signs: readonly Picture[] = animals.map((code) => coin(`sign-${code}`, sticker(code, 0, 0, 88)));
/** A gift on a coin. It stands for signs that the player chooses. */
export const freeSign = drawing(
  'free-sign',
  [-50, -50, 100, 104],
  group('scale(.7)', inner(coin('any-sign', sticker('1f381', 0, 0, 84)))),
);
const unknown = coin('sign-unknown', lettered('?', 0, 24, 66, '#D99C5E'));

/** A firecracker with its fuse. */
const tube = (turn: number, ...[body, band, fuse]: readonly [string, string, string]): string =>
  group(
    `rotate(${turn})`,
    `<path d="M0 -34Q2 -48 -8 -52" fill="none" stroke="${fuse}" stroke-width="5" stroke-linecap="round"/>`,
    rect(-19, -34, 38, 76, 13, body, body === 'coral' ? 'c1' : ''),
    rect(-19, -25, 38, 9, 3, band, ''),
    rect(-19, 24, 38, 9, 3, band, ''),
  );
const box = [-50, -54, 100, 108] as const;
const lit = (turn: number): Picture =>
  drawing(`banger${turn}`, box, tube(turn, 'coral', '#FFD257', '#B0683A'), { whole: true });
/** The pale shape of a firecracker that does not hang on the string yet. */
const faded = (turn: number): Picture =>
  drawing(`banger-place${turn}`, box, `<g opacity=".42">${tube(turn, '#8E2434', '#A9404A', '#8E2434')}</g>`, {
    whole: true,
  });
const TILT = 38;
const [left, right] = [
  [lit(TILT), faded(TILT)],
  [lit(-TILT), faded(-TILT)],
] as const;
const bangers: Record<string, Picture> = Object.fromEntries(
  Array.from({ length: 16 }, (_, i) => {
    const [full, empty] = i % 2 ? right : left;
    return [
      [String(i + 1), full],
      [`fade_${i + 1}`, empty],
    ];
  }).flat(),
);
export const litBangers = whipPlaces.map((_, i) => (i % 2 ? right : left)[0]);
export const banger = drawing('banger', box, tube(18, 'coral', '#FFD257', '#B0683A'));

/** A lucky word on red paper. */
const charm = (word: string): Picture =>
  drawing(
    `charm-${word}`,
    [-70, -70, 140, 144],
    group(
      'rotate(45)',
      `<rect x="-44" y="-44" width="92" height="92" rx="14" fill="#96283A"/>`,
      rect(-46, -46, 92, 92, 14, 'coral', 'c2'),
      `<rect x="-37" y="-37" width="74" height="74" rx="8" fill="none" stroke="#FFD257" stroke-width="4"/>`,
    ) + lettered(word, 0, 20, 52, '#FFE9A8'),
    { whole: true },
  );
export const charms: readonly Picture[] = ['福', '喜', '安', '乐'].map(charm);

/** Cord on which the firecrackers hang. The window stretches it. */
const cord = drawing(
  'whip-cord',
  [-6, 0, 12, 64],
  '<rect x="-5" width="10" height="64" fill="#96283A"/><rect x="-5" width="6" height="64" fill="#D64A4A"/>',
  { whole: true },
);
const tassel = drawing(
  'whip-tassel',
  [-26, -12, 52, 104],
  path('M-14 8Q-22 50 -20 86H20Q22 50 14 8z', '#D64A4A', 'c1') +
    [-10, 0, 10].map((x) => `<path d="M${x * 0.7} 14L${x} 84" stroke="#96283A" stroke-width="3"/>`).join('') +
    oval(0, 2, 17, 13, 'gold', 'c1'),
);

const lantern = drawing(
  'lantern',
  [-50, -90, 100, 190],
  '<path d="M0 -90V-52" stroke="#FFD257" stroke-width="5"/>' +
    oval(0, -4, 46, 42, 'coral', 'c2') +
    '<path d="M-17 -42Q-30 -4 -17 34M17 -42Q30 -4 17 34" fill="none" stroke="#FFB08C" stroke-width="4" stroke-opacity=".8"/>' +
    rect(-20, -53, 40, 13, 5, 'gold', 'c1') +
    rect(-20, 32, 40, 13, 5, 'gold', 'c1') +
    '<path d="M-9 46V82M0 46V92M9 46V82" stroke="#FFD257" stroke-width="4" stroke-linecap="round"/>',
);

const WHIP = 'remote/-activity/-yearseve/bangerwhip/texture';
export const yearsEveAtlases: { readonly [path: string]: AtlasPlan } = {
  [WHIP]: {
    frames: {
      ...bangers,
      ...Object.fromEntries(charms.map((each, i) => [`fu_${i + 1}`, each])),
      ...Object.fromEntries(['1f430', '1f98a', '1f43c', '1f431'].map((code, i) => [`head${i + 1}`, emoji(code, 74)])),
      banger,
      cord,
      tassel,
      lantern,
      night: ground('years-eve', ['#F4695B', '#A92C4C']),
      ...scenery.newYear,
      cloud: softCloud,
      temple: ground('prayer', ['#FFD98A', '#F08A5C']),
    },
  },
  'remote/-activity/-yearseve/common_zodiac-3/texture': {
    frames: { ...Object.fromEntries(signs.map((each, i) => [`z${2110001 + i}`, each])), unknown },
  },
};
