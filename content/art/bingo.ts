// Pictures of the bingo event, such as the symbols, the coin and the scratch card.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, group, inner, lettered, oval, type Picture, path, rect, sticker } from './pictures';
import { scenery } from './scenery';

const PLUM = '#7B4FC0';
const fine = { scale: 2, whole: true };

/** Symbol number 1 in the tables: the digit seven. */
const seven = drawing(
  'symbol-seven',
  [-60, -60, 120, 120],
  path(
    'M-40 -46H40Q50 -46 46 -34L10 46Q6 54 -4 54H-16Q-28 54 -22 42L6 -18H-36Q-46 -18 -46 -28V-38Q-46 -46 -40 -46z',
    'coral',
    'c2',
    'stroke="#fff" stroke-width="7" stroke-linejoin="round" paint-order="stroke"',
  ),
  fine,
);
const crown = drawing('symbol-crown', [-60, -60, 120, 120], sticker('1f451', 0, 2, 108), fine);
/** Symbol number 3 in the tables: a green gem. It looks different from the diamonds that players pay with. */
const gem = drawing(
  'symbol-gem',
  [-60, -60, 120, 120],
  `<path d="M-30 -44H30L52 -12L0 50L-52 -12z" fill="#35A995" stroke="#fff" stroke-width="8" stroke-linejoin="round" paint-order="stroke"/>` +
    `<path d="M-30 -44H30L52 -12H-52z" fill="#9FF0D8"/><path d="M-52 -12H-20L0 50z" fill="#5DD9BD"/><path d="M20 -12H52L0 50z" fill="#2F9C86"/><path d="M-20 -12H20L0 50z" fill="#7FE8CF"/><path d="M-30 -44L-20 -12L0 -44L20 -12L30 -44z" fill="#DFFFF4"/>`,
  fine,
);
const bar = (x: number, y: number) =>
  group(
    `translate(${x} ${y})`,
    path(
      'M-24 -14H24L34 16H-34z',
      'gold',
      'c1',
      'stroke="#fff" stroke-width="6" stroke-linejoin="round" paint-order="stroke"',
    ),
    `<path d="M-18 -8H18" stroke="#fff" stroke-width="4" stroke-linecap="round" stroke-opacity=".8"/>`,
  );
const gold = drawing('symbol-gold', [-60, -60, 120, 120], bar(0, -20) + bar(-26, 18) + bar(26, 18), fine);

/** Pictures of the symbols, by their number in the tables. */
export const symbols: Readonly<Record<number, Picture>> = { 1: seven, 2: crown, 3: gem, 4: gold };

/** Returns the pale shape of a symbol that the player has not found yet. */
const unlit = ({ name, box, art }: Picture): Picture => {
  const shape = 'svg' in art ? art.svg : '';
  return drawing(
    `${name}-unlit`,
    box,
    `<filter id="flat" x="-20%" y="-20%" width="140%" height="140%" color-interpolation-filters="sRGB"><feFlood flood-color="#D9C2E8"/><feComposite in2="SourceAlpha" operator="in"/></filter><g filter="url(#flat)">${shape}</g>`,
    fine,
  );
};

/** The coin that pays for bingo cards. */
export const bingoCoin = drawing(
  'bingo-coin',
  [-48, -48, 96, 96],
  oval(0, 3, 42, 42, '#D97B18', '') +
    oval(0, 0, 42, 42, 'gold', 'c1') +
    oval(0, 0, 31, 31, 'plum', 'c1') +
    lettered('B', 0, 14, 40, '#FFE9A8'),
  { scale: 2 },
);

// ---- the card and the shop

/**
 * Size and position of the foil. `up` is the y coordinate of the foil's centre, measured from the centre of the card,
 * with y down.
 */
export const FOIL = { wide: 348, high: 176, up: -22 } as const;
const CARD = [-212, -146, 424, 300] as const;
const card = drawing(
  'scratch-card',
  CARD,
  `<rect x="-204" y="-132" width="408" height="276" rx="34" fill="#4A2A3C" fill-opacity=".2"/>` +
    `<rect x="-204" y="-138" width="408" height="276" rx="34" fill="${PLUM}"/>` +
    `<linearGradient id="sheet" x2="0" y2="1"><stop offset="0" stop-color="#D9C2FF"/><stop offset="1" stop-color="#A67FE6"/></linearGradient><rect x="-204" y="-142" width="408" height="270" rx="34" fill="url(#sheet)"/>` +
    `<rect x="-196" y="-134" width="392" height="254" rx="28" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="4" stroke-dasharray="14 12" stroke-linecap="round"/>` +
    `<rect x="-178" y="-114" width="356" height="184" rx="22" fill="#FFF9EE"/>` +
    [-136, -68, 0, 68, 136]
      .map((x, i) => group(`translate(${x} 96) scale(.3)`, inner(symbols[(i % 4) + 1] ?? seven)))
      .join(''),
  fine,
);

const STRIPS = 6;
const STRIP = FOIL.wide / STRIPS;
/** The foil, cut into strips that the coin removes one by one. */
export const foil: readonly Picture[] = Array.from({ length: STRIPS }, (_, i) =>
  drawing(
    `foil-${i + 1}`,
    [-STRIP / 2 - 4, -FOIL.high / 2 - 2, STRIP + 8, FOIL.high + 4],
    `<clipPath id="strip"><rect x="${-STRIP / 2 - 0.5}" y="${-FOIL.high / 2}" width="${STRIP + 1}" height="${FOIL.high}"/></clipPath><g clip-path="url(#strip)"><g transform="translate(${(STRIPS / 2 - i - 0.5) * STRIP} 0)"><linearGradient id="silver" x2="1" y2="1"><stop offset="0" stop-color="#F4F1FA"/><stop offset=".5" stop-color="#C9C2DA"/><stop offset="1" stop-color="#E9E4F4"/></linearGradient><rect x="${-FOIL.wide / 2}" y="${-FOIL.high / 2}" width="${FOIL.wide}" height="${FOIL.high}" rx="18" fill="url(#silver)"/>${[
      -120, -40, 40, 120,
    ]
      .map((x, k) => group(`translate(${x} ${k % 2 ? 30 : -30})`, oval(0, 0, 20, 20, '#DAD3E8', '')))
      .join('')}${lettered('刮开我', 0, 20, 56, '#8F82AE')}</g></g>`,
    { whole: true },
  ),
);

const counter = drawing(
  'bingo-counter',
  [-360, -40, 720, 90],
  rect(-350, -6, 700, 50, 18, '#8A5BC4', '') + rect(-356, -34, 712, 46, 20, 'gold', 'c2'),
  { scale: 2 },
);
const scallop = 60;
const awning = drawing(
  'bingo-awning',
  [-360, -50, 720, 110],
  `<clipPath id="edge"><path d="M-350 -44H350V24${Array.from({ length: 12 }, () => `a${scallop / 2 - 0.8} 30 0 0 1 -${scallop - 1.7} 0`).join('')}z"/></clipPath><g filter="url(#c2)"><g clip-path="url(#edge)"><rect x="-360" y="-50" width="720" height="110" fill="#FFF9EE"/>${Array.from(
    { length: 6 },
    (_, i) => `<rect x="${-350 + i * 116.6}" y="-50" width="58.3" height="110" fill="#9B6FE0"/>`,
  ).join('')}</g></g>${rect(-358, -50, 716, 24, 12, 'gold', 'c1')}`,
  { scale: 2 },
);

const lit = Object.fromEntries(Object.entries(symbols).map(([symbol, shown]) => [`icon_${symbol}_1`, shown]));
const dark = Object.fromEntries(Object.entries(symbols).map(([symbol, shown]) => [`icon_${symbol}_2`, unlit(shown)]));

export const bingoAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-bingo/main/textures/texture': {
    frames: {
      ...lit,
      ...dark,
      card,
      counter,
      awning,
      coin: bingoCoin,
      ground: ground('bingo', ['#E9DBFF', '#B592F0']),
      ...scenery.street,
    },
  },
};
