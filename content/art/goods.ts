// Pictures of goods in the store: packs in baskets, carts and jars, bags of diamonds and coins, and the stall.
// The ground below a pack is at y = 120, before the pack is scaled.

import { bingoCoin } from './bingo';
import { candyCar, candyHouse, candyJar } from './candyTown';
import { balloon, balloonIn } from './collecting';
import { die } from './diceTrip';
import { dough, fullBowl } from './dumplings';
import { fansIcon } from './fansWar';
import { firefly, lanternWith } from './fireflies';
import { universalPiece } from './jigsaw';
import { partyPot, stick } from './partyPot';
import { drawing, group, kit, oval, type Picture, path, placed, rect, sticker } from './pictures';
import { silverCoin } from './scratchCards';
import { scallop } from './seaWheel';
import { cog } from './workshop';

const PACK = [-170, -165, 340, 310] as const;
const FOOT = 120;

/** A soft shadow on the ground. */
const shade = (width: number, y = FOOT) =>
  `<radialGradient id="ground"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".34"/><stop offset=".65" stop-color="#4A2A3C" stop-opacity=".16"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></radialGradient><ellipse cy="${y}" rx="${width / 2}" ry="${width / 12}" fill="url(#ground)"/>`;

/** A tub that is wider at the top. `inside` is the pattern on its front. */
const tub = (name: string, top: number, bottom: number, from: number, to: number, colour: string, inside = '') => {
  const [a, b, r] = [top / 2, bottom / 2, Math.min(34, (to - from) / 3)];
  const d = `M${-a} ${from}H${a}L${b} ${to - r}Q${b - 3} ${to} ${b - r} ${to}H${r - b}Q${3 - b} ${to} ${-b} ${to - r}z`;
  return `<clipPath id="${name}"><path d="${d}"/></clipPath>${path(d, colour, 'c3')}<g clip-path="url(#${name})">${inside}</g>`;
};

/** The pattern of a wicker basket. */
const weave = (width: number, from: number, to: number) => {
  const [wide, high] = [42, 17];
  return Array.from({ length: Math.ceil((to - from) / high) }, (_, row) =>
    Array.from({ length: Math.ceil(width / wide) + 2 }, (_, column) => {
      const [x, y] = [(column - 1 + (row % 2) / 2) * wide - width / 2, from + row * high];
      const cane = (dy: number, height: number, colour: string, strength: number) =>
        `<rect x="${x - 3}" y="${y + dy}" width="${wide + 2}" height="${height}" rx="${height / 2}" fill="${colour}" fill-opacity="${strength}"/>`;
      return cane(0, high + 1, '#8A4B2A', 0.22) + cane(0, high - 2, '#F3C283', 1) + cane(2, 5, '#FFE9C4', 0.75);
    }).join(''),
  ).join('');
};

/** Darkens the sides and the lower edge of a basket, so that it looks round. */
const round = (width: number, from: number, to: number) =>
  `<linearGradient id="sides"><stop offset="0" stop-color="#8A4B2A" stop-opacity=".5"/><stop offset=".2" stop-color="#8A4B2A" stop-opacity="0"/><stop offset=".72" stop-color="#8A4B2A" stop-opacity="0"/><stop offset="1" stop-color="#6E3C3A" stop-opacity=".6"/></linearGradient><linearGradient id="foot" x2="0" y2="1"><stop offset=".6" stop-color="#8A4B2A" stop-opacity="0"/><stop offset="1" stop-color="#6E3C3A" stop-opacity=".45"/></linearGradient>${['sides', 'foot'].map((id) => `<rect x="${-width / 2}" y="${from}" width="${width}" height="${to - from}" fill="url(#${id})"/>`).join('')}`;

const basket = (width: number, from = 20, to = FOOT) =>
  tub('wicker', width, width * 0.8, from, to, 'wood', weave(width, from + 10, to) + round(width, from, to)) +
  rect(-width / 2 - 10, from - 12, width + 20, 26, 13, 'wood') +
  `<path d="M${-width / 2 + 4} ${from - 3}H${width / 2 - 4}" stroke="#FFE6BC" stroke-opacity=".8" stroke-width="5" stroke-linecap="round" stroke-dasharray="13 12"/>`;

const handle = (width: number, height: number, from = 20) =>
  `<path d="M${-width / 2} ${from}C${-width / 2} ${from - height * 1.25} ${width / 2} ${from - height * 1.25} ${width / 2} ${from}" fill="none" stroke="url(#wood)" stroke-width="17" filter="url(#c1)"/>`;

const wheel = (x: number, y: number, r: number, rim = 'dark') =>
  oval(x, y, r, r, rim) + oval(x, y, r * 0.62, r * 0.62, 'milk', 'c1') + oval(x, y, r * 0.24, r * 0.24, 'gold', 'c1');

/** A napkin with a pattern of squares, over the rim of a basket. */
const napkin = (x: number, y: number, width: number, height: number, colour: string) =>
  `<pattern id="checks" width="22" height="22" patternUnits="userSpaceOnUse"><rect width="22" height="22" fill="#FFF9EE"/><rect width="11" height="22" fill="${colour}" fill-opacity=".5"/><rect width="22" height="11" fill="${colour}" fill-opacity=".5"/></pattern>${path(
    `M${x - width / 2} ${y}H${x + width / 2}L${x + width * 0.34} ${y + height * 0.78}L${x} ${y + height}L${x - width * 0.34} ${y + height * 0.78}z`,
    'url(#checks)',
    'c1',
  )}`;

const shells = (...list: readonly (readonly [x: number, y: number, size: number, turn?: number])[]) =>
  list
    .map(([x, y, size, turn = 0]) => group(`translate(${x} ${y}) rotate(${turn})`, placed(scallop, 0, 0, size)))
    .join('');

const things = (...list: readonly (readonly [code: string, x: number, y: number, size: number, turn?: number])[]) =>
  list
    .map(([code, x, y, size, turn]) =>
      turn ? group(`translate(${x} ${y}) rotate(${turn})`, sticker(code, 0, 0, size)) : sticker(code, x, y, size),
    )
    .join('');

/** Scales a drawing by `size` before it is stored. `box` is its area before scaling. */
const shrunk = (name: string, size: number, box: readonly [number, number, number, number], svg: string): Picture => {
  const [left, top, width, height] = box.map((edge) => Math.round(edge * size)) as [number, number, number, number];
  return drawing(name, [left, top, width, height], group(`scale(${size})`, svg));
};

const pack = (name: string, width: number, ...drawn: readonly string[]): Picture =>
  shrunk(`pack-${name}`, 0.75, PACK, shade(width) + drawn.join(''));

const glass = (d: string, extra = '') =>
  `<linearGradient id="glass" x1="0" x2="1"><stop offset="0" stop-color="#BFE6F7" stop-opacity=".75"/><stop offset=".3" stop-color="#EAF8FF" stop-opacity=".28"/><stop offset=".75" stop-color="#D3EFFA" stop-opacity=".3"/><stop offset="1" stop-color="#8CC6E4" stop-opacity=".8"/></linearGradient><path d="${d}" fill="url(#glass)" stroke="#FFFFFF" stroke-opacity=".9" stroke-width="5"/>${extra}`;

const bolt = (x: number, y: number, size: number) => placed(kit('bolt'), x, y, size);

const strewn =
  (coin: Picture) =>
  (...list: readonly (readonly [x: number, y: number, size: number, turn?: number])[]) =>
    list
      .map(([x, y, size, turn = 0]) => group(`translate(${x} ${y}) rotate(${turn})`, placed(coin, 0, 0, size)))
      .join('');
const coins = strewn(silverCoin);
const bingoCoins = strewn(bingoCoin);
const doughs = strewn(dough);
const lightSticks = strewn(fansIcon);
const pieces = strewn(universalPiece);
const iceDice = strewn(die('blue', 5, 100));
const goldDice = strewn(die('gold', 6, 100));

/** Pictures of packs, by their id in the table `gifts`. */
export const packs: { readonly [id: string]: Picture } = {
  180001: pack(
    'welcome',
    290,
    handle(200, 130),
    things(['1f490', -62, -52, 120, -8], ['1f956', 66, -58, 112, 24], ['1f9f8', 8, -38, 112]),
    basket(236),
    napkin(4, 10, 124, 62, '#FB7263'),
    things(['1f380', 4, 30, 84]),
  ),
  180002: pack(
    'snack',
    280,
    things(['1f9c1', -72, 8, 112], ['2615', 6, 14, 122], ['1f36a', 84, 26, 84]),
    rect(-138, 66, 276, 38, 19, 'wood', 'c3'),
    '<path d="M-116 80H116" stroke="#FFE6BC" stroke-opacity=".7" stroke-width="5" stroke-linecap="round"/>',
    rect(-108, 98, 44, 20, 10, 'dark', 'c1'),
    rect(64, 98, 44, 20, 10, 'dark', 'c1'),
  ),
  180003: pack(
    'picnic',
    300,
    path('M-118 -6L-104 -104Q-102 -122 -84 -122H84Q102 -122 104 -104L118 -6z', 'wood', 'c3'),
    `<path d="M-96 -12L-84 -98H84L96 -12z" fill="#FFF3DC"/><path d="M-96 -12L-84 -98H84L96 -12z" fill="#FB7263" fill-opacity=".18"/>`,
    things(['1f9c3', -78, -40, 92, -6], ['1f96a', -14, -28, 96], ['1f349', 56, -30, 100, 8], ['1f9c0', 98, -4, 66]),
    basket(252, 22, 116),
    rect(-86, 8, 26, 42, 10, 'dark', 'c1'),
    rect(60, 8, 26, 42, 10, 'dark', 'c1'),
    napkin(0, 18, 92, 54, '#57C13C'),
  ),
  180004: pack(
    'van',
    310,
    things(['1f6cb-fe0f', -58, -62, 108], ['1fab4', 24, -74, 92], ['1f4e6', -112, -44, 62]),
    rect(-148, -22, 208, 112, 26, 'coral', 'c3'),
    path('M52 -18H96Q112 -18 120 -4L142 36Q148 46 148 58V72Q148 90 130 90H52z', 'coral', 'c3'),
    path('M72 2H94Q100 2 104 9L118 36H72z', '#CDEFFC', 'c1'),
    rect(-128, 4, 166, 52, 16, 'milk', 'c1'),
    things(['1f3e1', -46, 28, 62]),
    rect(-154, 66, 306, 18, 9, 'gold', 'c1'),
    oval(140, 60, 9, 9, 'gold', 'c1'),
    wheel(-92, 92, 31),
    wheel(88, 92, 31),
  ),
  180005: pack(
    'opening',
    240,
    path('M-54 30L-78 118M54 30L78 118', 'none', '', 'stroke="#B66F42" stroke-width="14" stroke-linecap="round"'),
    things(
      ['1f33f', -92, -46, 82, -30],
      ['1f33f', 92, -46, 82, 30],
      ['1f33b', -52, -70, 96],
      ['1f337', 56, -78, 92, 10],
      ['1f33c', 4, -96, 84],
      ['1f339', 12, -44, 88, 6],
      ['1f33a', -40, -22, 76],
      ['1f338', 58, -24, 74],
    ),
    basket(176, 14, 84),
    things(['1f380', 0, 34, 96]),
  ),
  180006: pack(
    'trolley',
    290,
    path(
      'M-118 -62V96M118 -62V96',
      'none',
      '',
      'stroke="url(#gold)" stroke-width="13" stroke-linecap="round" filter="url(#c1)"',
    ),
    things(['1fad6', -66, -66, 110], ['1f370', 26, -52, 82], ['1f375', 86, -44, 62]),
    rect(-134, -22, 268, 24, 12, 'milk'),
    things(['1f382', -56, 26, 88], ['1f36e', 22, 36, 66], ['1f353', 80, 38, 60]),
    rect(-134, 64, 268, 24, 12, 'milk'),
    wheel(-98, 102, 19, 'mint'),
    wheel(98, 102, 19, 'mint'),
  ),
  180007: pack(
    'barrow',
    300,
    things(['1f337', -78, -42, 94, -12], ['1f33b', -16, -64, 108], ['1f490', 58, -46, 112, 8], ['1fab4', 108, -22, 74]),
    path('M96 46L158 14', 'none', '', 'stroke="url(#wood)" stroke-width="15" stroke-linecap="round" filter="url(#c1)"'),
    path('M70 74L92 112', 'none', '', 'stroke="url(#dark)" stroke-width="13" stroke-linecap="round"'),
    path('M-138 -8H128L96 62Q90 78 72 78H-62Q-80 78 -88 64z', 'leaf', 'c3'),
    rect(-146, -20, 284, 24, 12, 'leaf'),
    things(['1f98b', 10, 34, 52]),
    wheel(-78, 84, 36),
  ),
  180008: pack(
    'candy',
    220,
    glass('M-92 -50Q-104 -40 -104 -20V88Q-104 118 -74 118H74Q104 118 104 88V-20Q104 -40 92 -50z'),
    things(
      ['1f36c', -58, 14, 74, -24],
      ['1f36b', 4, 0, 76, 14],
      ['1f369', 60, 18, 76],
      ['1f36d', -14, 54, 92, -14],
      ['1f36c', 56, 62, 76, 30],
      ['1f36c', -60, 80, 76, 12],
      ['1f36b', 10, 88, 68, -70],
      ['1f36c', 66, 94, 60, -10],
    ),
    '<path d="M-84 -22V78" stroke="#fff" stroke-opacity=".85" stroke-width="11" stroke-linecap="round"/><path d="M88 14V70" stroke="#fff" stroke-opacity=".5" stroke-width="7" stroke-linecap="round"/>',
    rect(-92, -84, 184, 42, 18, 'coral', 'c3'),
    oval(0, -94, 22, 20, 'gold'),
    things(['1f380', 0, -46, 78]),
  ),
  180009: pack(
    'balloon',
    180,
    '<clipPath id="sail"><path d="M0 -162C74 -162 118 -112 118 -56C118 -4 66 22 46 36H-46C-66 22 -118 -4 -118 -56C-118 -112 -74 -162 0 -162z"/></clipPath>',
    path('M-42 80L-40 30M42 80L40 30', 'none', '', 'stroke="#B66F42" stroke-width="6"'),
    path(
      'M0 -162C74 -162 118 -112 118 -56C118 -4 66 22 46 36H-46C-66 22 -118 -4 -118 -56C-118 -112 -74 -162 0 -162z',
      'gold',
      'c3',
    ),
    `<g clip-path="url(#sail)"><path d="M0 -164C-56 -124 -56 -4 -22 38H22C56 -4 56 -124 0 -164z" fill="#FB7263"/><path d="M0 -164C-130 -124 -120 -4 -46 38H-84L-130 -54z" fill="#FB7263"/><path d="M0 -164C130 -124 120 -4 46 38H84L130 -54z" fill="#FB7263"/><path d="M-78 -116Q-94 -74 -78 -34" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="13" stroke-linecap="round"/></g>`,
    things(['1f381', -20, 66, 56], ['1f430', 18, 60, 54]),
    basket(96, 86, 126),
  ),
  180010: pack(
    'lunch',
    270,
    things(['1f363', -70, -8, 96], ['1f359', 2, -22, 90], ['1f364', 68, -14, 92]),
    tub(
      'box',
      250,
      226,
      14,
      116,
      'plum',
      '<path d="M-130 62H130" stroke="#fff" stroke-opacity=".35" stroke-width="5"/>',
    ),
    rect(-134, 2, 268, 26, 13, 'plum'),
    bolt(0, 70, 0.95),
    things(['1f962', 112, -34, 110, 20]),
  ),
  180012: pack(
    'energy',
    270,
    things(['1f9c3', -72, -38, 122, -6], ['1f9cb', 2, -52, 130], ['1f964', 74, -38, 120, 6]),
    rect(-132, 14, 264, 104, 22, 'wood', 'c3'),
    '<path d="M-120 48H120M-120 82H120" stroke="#8A4B2A" stroke-opacity=".35" stroke-width="6"/>',
    rect(-136, 6, 272, 20, 10, 'wood', 'c1'),
    oval(0, 64, 46, 44, 'milk', 'c1'),
    bolt(0, 64, 0.82),
  ),
  180018: pack(
    'jewels',
    270,
    path('M-116 8L-104 -92Q-102 -110 -84 -110H84Q102 -110 104 -92L116 8z', 'plum', 'c3'),
    '<path d="M-96 4L-86 -88H86L96 4z" fill="#F8D9EF"/>',
    things(['1f48e', -56, -22, 90, -12], ['1f48e', 58, -24, 84, 12], ['1f4ff', 96, 20, 66], ['1f48e', 0, -38, 124]),
    rect(-124, 10, 248, 106, 30, 'plum', 'c3'),
    rect(-130, 2, 260, 24, 12, 'gold'),
    rect(-26, 10, 52, 54, 18, 'gold'),
    things(['2764-fe0f', 0, 40, 32]),
  ),
  180042: pack(
    'party-pot',
    230,
    group('translate(-66 30) rotate(-24)', placed(stick, 0, 0, 0.72)),
    group('translate(66 30) rotate(24)', placed(stick, 0, 0, 0.72)),
    placed(partyPot(1, 250), 0, 10),
  ),
  180055: pack(
    'sock',
    230,
    things(['1f9f8', -28, -104, 92], ['1f381', 40, -106, 82], ['1f36d', -74, -96, 78, -20]),
    path('M-84 -70H70V30Q70 42 82 46L112 58Q140 70 134 96Q128 120 98 120H-8Q-84 120 -84 44z', 'coral', 'c3'),
    path('M134 96Q128 120 98 120H66Q52 78 92 50L112 58Q140 70 134 96z', 'milk', 'c1'),
    rect(-100, -88, 186, 50, 24, 'milk', 'c3'),
    things(['2744-fe0f', -10, 14, 74]),
  ),
  180101: pack(
    'flower',
    130,
    things(['1f339', 4, -58, 158, 6]),
    path('M-38 22H38L48 92Q50 118 26 118H-26Q-50 118 -48 92z', 'mint', 'c3'),
    rect(-46, 12, 92, 20, 10, 'mint', 'c1'),
    things(['1f380', 0, 66, 72]),
  ),
  180102: pack(
    'posy',
    190,
    things(['1f490', 0, -66, 196, 44]),
    path('M-64 14H64L54 100Q52 118 32 118H-32Q-52 118 -54 100z', 'blue', 'c3'),
    rect(-72, 4, 144, 22, 11, 'blue', 'c1'),
    things(['1f33c', 0, 66, 56]),
  ),
  180103: pack(
    'bouquet',
    240,
    things(
      ['1f33f', -92, -58, 84, -36],
      ['1f33f', 92, -58, 84, 36],
      ['1f337', -62, -66, 92, -16],
      ['1f33b', 0, -92, 104],
      ['1f339', 62, -68, 92, 16],
      ['1f33a', -28, -32, 84],
      ['1f338', 34, -30, 82],
    ),
    path('M-104 -30Q0 34 104 -30L34 118H-34z', 'pink', 'c3'),
    '<path d="M-92 -18Q0 44 92 -18" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="6" stroke-dasharray="12 10"/>',
    things(['1f380', 0, 64, 100]),
  ),
  180104: pack(
    'cart',
    300,
    path('M-136 -64Q0 -152 136 -64L124 -40H-124z', 'coral', 'c3'),
    '<path d="M-84 -94L-76 -42M-28 -108L-26 -42M28 -108L26 -42M84 -94L76 -42" stroke="#FFF9EE" stroke-width="22" stroke-opacity=".85"/>',
    path('M-112 -44V40M112 -44V40', 'none', '', 'stroke="url(#wood)" stroke-width="12"'),
    things(['1f337', -78, -2, 84], ['1f33b', -30, -10, 92], ['1f339', 26, -4, 86], ['1f490', 76, -2, 90]),
    rect(-138, 30, 276, 62, 22, 'mint', 'c3'),
    things(['1f33c', 0, 62, 46]),
    wheel(-86, 92, 27),
    wheel(86, 92, 27),
  ),
  180111: pack('pickaxe', 170, things(['1faa8', 26, 66, 128], ['26cf-fe0f', -12, -12, 190, 10])),
  180112: pack(
    'miners-bucket',
    190,
    things(['26cf-fe0f', -44, -70, 132, -18], ['26cf-fe0f', 44, -74, 132, 62], ['1f48e', 0, -26, 88]),
    path('M-76 -4H76L62 96Q58 118 36 118H-36Q-58 118 -62 96z', 'blue', 'c3'),
    rect(-86, -16, 172, 26, 13, 'milk', 'c1'),
    things(['2b50', 0, 58, 62]),
  ),
  180113: pack(
    'treasure-crate',
    250,
    things(
      ['26cf-fe0f', -78, -62, 140, -22],
      ['26cf-fe0f', 78, -66, 140, 66],
      ['1f48e', -40, -34, 96, -12],
      ['1f48e', 44, -32, 92, 14],
      ['1f451', 0, -66, 104],
    ),
    rect(-118, 2, 236, 116, 16, 'wood', 'c3'),
    '<path d="M-108 40H108M-108 80H108" stroke="#8A4B2A" stroke-opacity=".45" stroke-width="6"/>',
    rect(-126, -12, 252, 30, 12, 'gold', 'c1'),
    things(['1f48e', 0, 62, 64]),
  ),
  180114: pack(
    'mine-cart',
    300,
    things(
      ['26cf-fe0f', -104, -84, 132, -26],
      ['26cf-fe0f', 104, -88, 132, 70],
      ['1f48e', -72, -38, 102, -16],
      ['1f48e', 74, -36, 100, 16],
      ['1f451', 0, -92, 120],
      ['1f48e', 2, -30, 112],
    ),
    path('M-136 -8H136L106 82Q102 94 88 94H-88Q-102 94 -106 82z', 'plum', 'c3'),
    rect(-146, -22, 292, 30, 14, 'gold', 'c1'),
    things(['2b50', 0, 44, 62]),
    wheel(-64, 92, 27),
    wheel(64, 92, 27),
  ),
  180121: pack(
    'coin-bag',
    230,
    coins([-78, 82, 0.8, -10], [84, 86, 0.74, 12], [0, -52, 0.9, 6], [-34, -40, 0.8, -14], [36, -38, 0.8, 16]),
    path('M-40 -26Q-104 10 -104 66Q-104 116 -58 116H58Q104 116 104 66Q104 10 40 -26z', 'plum', 'c3'),
    rect(-54, -36, 108, 26, 13, 'gold', 'c1'),
    coins([0, 50, 1.06, 0]),
  ),
  180122: pack(
    'coin-box',
    260,
    coins([-84, -34, 0.94, -12], [-30, -58, 1, 6], [30, -56, 1, -8], [84, -34, 0.94, 14], [0, -20, 1, 0]),
    rect(-122, -6, 244, 124, 24, 'coral', 'c3'),
    rect(-130, -22, 260, 34, 16, 'gold', 'c1'),
    coins([0, 60, 1.08, 0]),
  ),
  180123: pack(
    'coin-cart',
    310,
    coins([-106, -50, 0.94, -16], [-56, -84, 0.98, 8], [0, -104, 1.04, -4], [56, -84, 0.98, 12], [106, -50, 0.94, 18]),
    coins([-64, -34, 1, 4], [0, -50, 1.06, -8], [64, -34, 1, 10]),
    path('M-140 -14H140L112 78Q108 92 92 92H-92Q-108 92 -112 78z', 'mint', 'c3'),
    rect(-150, -28, 300, 32, 15, 'gold', 'c1'),
    things(['1f389', 0, 40, 72]),
    wheel(-68, 92, 28),
    wheel(68, 92, 28),
  ),
  180141: pack(
    'jigsaw-box',
    220,
    pieces([-52, -36, 0.95, -14], [50, -38, 0.95, 12], [0, -66, 1, 4]),
    rect(-104, -8, 208, 126, 24, 'blue', 'c3'),
    rect(-112, -18, 224, 30, 14, 'gold', 'c1'),
    pieces([0, 62, 0.8, 0]),
  ),
  180142: pack(
    'jigsaw-shelf',
    260,
    pieces(
      [-70, -70, 0.85, -8],
      [8, -72, 0.85, 6],
      [78, -70, 0.8, 12],
      [-66, 26, 0.85, 8],
      [10, 24, 0.85, -6],
      [76, 26, 0.8, 4],
    ),
    rect(-126, -36, 252, 22, 11, 'wood', 'c2'),
    rect(-126, 62, 252, 22, 11, 'wood', 'c2'),
    rect(-126, -40, 20, 158, 10, 'wood', 'c2'),
    rect(106, -40, 20, 158, 10, 'wood', 'c2'),
  ),
  180143: pack(
    'jigsaw-cart',
    310,
    pieces([-100, -34, 0.9, -16], [0, -74, 1, 0], [100, -34, 0.9, 16], [-50, -52, 0.95, -8], [52, -50, 0.95, 8]),
    path('M-140 -2H140L118 78Q114 92 98 92H-98Q-114 92 -118 78z', 'mint', 'c3'),
    rect(-148, -14, 296, 28, 14, 'gold', 'c1'),
    pieces([0, 46, 0.66, 0]),
    wheel(-70, 94, 26, 'plum'),
    wheel(70, 94, 26, 'plum'),
  ),
  180191: pack('firefly-lamp', 170, lanternWith('ours', 'full', 0, -112, 2), placed(firefly, 104, -40, 0.8)),
  180192: pack(
    'firefly-lanterns',
    300,
    '<path d="M-140 -108Q0 -70 140 -108" fill="none" stroke="#B0683A" stroke-width="8" stroke-linecap="round"/>',
    lanternWith('theirs', 'full', -92, -98, 1.36),
    lanternWith('ours', 'full', 92, -98, 1.36),
    lanternWith('ours', 'half', 0, -88, 1.7),
  ),
  180193: pack(
    'firefly-boat',
    300,
    lanternWith('theirs', 'full', -82, -112, 1.2),
    lanternWith('ours', 'full', 84, -112, 1.2),
    lanternWith('ours', 'full', 0, -128, 1.5),
    things(['1f381', -66, 16, 80], ['1f48e', 66, 18, 72]),
    path('M-150 20H150C140 76 100 112 60 112H-60C-100 112 -140 76 -150 20z', 'wood', 'c3'),
    rect(-156, 8, 312, 26, 13, 'gold', 'c1'),
    placed(firefly, -120, -30, 0.6),
    placed(firefly, 126, -46, 0.6),
  ),
  180351: pack(
    'box-of-mooncakes',
    230,
    things(['1f96e', -58, -18, 112, -8], ['1f96e', 60, -20, 112, 8], ['1f96e', 0, -56, 118]),
    rect(-112, 24, 224, 94, 20, 'coral', 'c3'),
    rect(-120, 10, 240, 28, 14, 'gold', 'c1'),
    things(['1f380', 0, 58, 76]),
  ),
  180352: pack(
    'moon-rabbit',
    250,
    things(['1f315', 0, -44, 196], ['1f3ee', -100, -42, 106, -8], ['1f3ee', 100, -42, 106, 8], ['1f407', 0, 34, 148]),
    rect(-118, 94, 236, 24, 12, 'mint', 'c2'),
  ),
  180353: pack(
    'moon-boat',
    320,
    things(['1f315', 0, -62, 176], ['1f3ee', -112, -66, 98, -10], ['1f3ee', 112, -66, 98, 10]),
    things(['1f407', 0, -30, 128], ['1f96e', -74, 6, 92], ['1f96e', 74, 6, 92]),
    path('M-160 -6Q-146 34 -76 34H76Q146 34 160 -6Q156 112 54 112H-54Q-156 112 -160 -6z', 'gold', 'c3'),
    things(['2b50', -62, 72, 44], ['2b50', 0, 74, 54], ['2b50', 62, 72, 44]),
  ),
  180131: pack(
    'party-balloons',
    190,
    placed(balloonIn('mint', 'coral'), -58, 34, 1.5),
    placed(balloonIn('gold', 'plum'), 60, 36, 1.5),
    placed(balloon, 0, 20, 1.8),
    things(['1f381', 0, 62, 122]),
  ),
  180132: pack(
    'party-cake',
    250,
    placed(balloonIn('blue', 'gold'), -92, 40, 1.45),
    placed(balloon, 94, 44, 1.45),
    things(['1f382', 0, 14, 190]),
    rect(-112, 96, 224, 22, 11, 'mint', 'c2'),
  ),
  180133: pack(
    'party-float',
    300,
    placed(balloonIn('mint', 'coral'), -104, -10, 1.5),
    placed(balloonIn('blue', 'gold'), 104, -8, 1.5),
    placed(balloon, -40, -30, 1.6),
    placed(balloonIn('gold', 'plum'), 44, -28, 1.6),
    things(['1f437', 0, -32, 108], ['1f381', -86, -22, 84], ['1f382', 86, -24, 90]),
    path('M-140 -2H140L118 78Q114 92 98 92H-98Q-114 92 -118 78z', 'pink', 'c3'),
    rect(-148, -14, 296, 28, 14, 'gold', 'c1'),
    things(['2b50', -62, 46, 52], ['2b50', 0, 48, 60], ['2b50', 62, 46, 52]),
    wheel(-70, 94, 26, 'plum'),
    wheel(70, 94, 26, 'plum'),
  ),
  180381: pack(
    'party-sticks',
    170,
    ...[-26, 0, 26].map((turn) => group(`translate(${turn} 96) rotate(${turn})`, placed(stick, 0, 0, 0.95))),
    things(['1f380', 0, 34, 84]),
  ),
  180382: pack(
    'party-cart',
    290,
    ...[-34, -12, 12, 34].map((turn) => group(`translate(${turn * 2} 40) rotate(${turn})`, placed(stick, 0, 0, 0.8))),
    placed(partyPot(3, 150), 0, -2),
    rect(-132, 30, 264, 62, 22, 'plum', 'c3'),
    things(['1f36c', -60, 60, 50], ['1f36d', 0, 58, 54], ['1f36c', 60, 60, 50]),
    wheel(-82, 94, 27),
    wheel(82, 94, 27),
  ),
  180171: pack('workshop-ribbons', 190, things(['1f380', -62, -6, 104], ['1f9f5', 58, -4, 100], ['1f381', 0, 58, 126])),
  180172: pack(
    'workshop-cart',
    250,
    placed(cog, 0, -74, 1.5),
    things(['1f9f8', -64, -14, 112], ['1f9f6', 62, -8, 100]),
    path('M-118 22H118L98 88H-98z', 'wood', 'c2'),
    wheel(-60, 96, 24, 'coral'),
    wheel(60, 96, 24, 'coral'),
  ),
  180173: pack(
    'workshop-gift',
    300,
    placed(cog, -84, -84, 1.3),
    placed(cog, 84, -84, 1.3),
    things(['1f9f8', 0, -76, 134], ['1f9f5', -92, 4, 92], ['1f9f6', 92, 4, 92]),
    rect(-126, 20, 252, 96, 20, 'coral', 'c3'),
    rect(-16, 20, 32, 96, 6, 'gold', 'c1'),
    things(['1f380', 0, 26, 84]),
  ),
  180181: pack('jar-of-candies', 190, placed(candyJar, 0, 10, 2)),
  180182: pack('candy-car', 250, placed(candyCar, 0, FOOT - 4, 1.5), things(['1f381', 92, -66, 104])),
  180183: pack(
    'candy-house',
    300,
    placed(candyHouse, 0, FOOT - 6, 1.05),
    things(['1f36d', 0, -116, 78], ['1f381', -104, 80, 92], ['1f381', 104, 80, 92]),
  ),
  180431: pack(
    'dice-pouch',
    210,
    iceDice([-46, -40, 0.86, -14], [50, -48, 0.9, 12]),
    goldDice([0, -76, 0.9, -4]),
    path('M-66 -14H66C92 30 112 62 104 92Q98 118 62 118H-62Q-98 118 -104 92C-112 62 -92 30 -66 -14z', 'mint', 'c3'),
    rect(-76, -26, 152, 26, 13, 'gold', 'c1'),
    things(['2744-fe0f', 0, 58, 74]),
  ),
  180432: pack(
    'dice-sled',
    320,
    iceDice([-92, -30, 0.86, -10], [-30, -70, 0.9, 8], [94, -28, 0.86, 12]),
    goldDice([34, -66, 0.94, -8], [0, -14, 0.86, 4]),
    things(['1f381', 92, -84, 74, 12]),
    path('M-140 22H132Q150 22 150 4V-22H168V16Q168 66 120 66H-120Q-140 66 -140 46z', 'coral', 'c3'),
    rect(-150, 92, 296, 16, 8, 'gold', 'c1'),
    rect(-96, 58, 18, 40, 6, 'wood', 'c1'),
    rect(78, 58, 18, 40, 6, 'wood', 'c1'),
  ),
  180155: pack(
    'handful-of-shells',
    190,
    oval(0, 92, 78, 26, '#FFE2A6', 'c2') + shells([0, 34, 1.5], [-46, 70, 0.9, -20], [48, 72, 0.9, 18]),
  ),
  180156: pack(
    'shell-bucket',
    190,
    shells([-38, -34, 1.1, -16], [40, -36, 1.1, 14], [0, -58, 1.2]),
    path('M-76 -4H76L62 96Q58 118 36 118H-36Q-58 118 -62 96z', 'coral', 'c3'),
    rect(-86, -16, 172, 26, 13, 'milk', 'c1'),
    things(['2b50', 0, 58, 62]),
  ),
  180157: pack(
    'mermaids-chest',
    250,
    things(['1fab8', -78, -74, 120, -14], ['1f41a', 80, -58, 100, 14]),
    shells([-34, -34, 1.2, -12], [34, -38, 1.2, 12], [0, -74, 1.3]),
    rect(-118, 2, 236, 116, 16, 'plum', 'c3'),
    rect(-126, -12, 252, 30, 12, 'gold', 'c1'),
    shells([0, 62, 0.8]),
  ),
  180158: pack(
    'boat-of-shells',
    300,
    things(['1fab8', -100, -78, 128, -16], ['1f41a', 104, -66, 118, 14]),
    shells([-62, -38, 1.3, -14], [62, -40, 1.3, 14], [0, -44, 1.3], [-32, -88, 1.2, -8], [34, -90, 1.2, 10]),
    path('M-152 -6H152Q140 96 70 104H-70Q-140 96 -152 -6z', 'mint', 'c3'),
    rect(-160, -20, 320, 30, 14, 'gold', 'c1'),
    things(['2693', 0, 46, 66]),
  ),
  180531: pack('handful-of-dough', 170, doughs([-62, 68, 1.4], [62, 70, 1.4], [0, 6, 2])),
  180532: pack(
    'steamer-of-dough',
    200,
    doughs([-52, -14, 1.2], [54, -16, 1.2], [0, -44, 1.3]),
    rect(-112, 10, 224, 54, 18, 'wood', 'c3'),
    rect(-112, 62, 224, 56, 18, 'wood', 'c3'),
  ),
  180533: pack(
    'pot-of-dough',
    230,
    doughs([-70, -32, 1.25], [72, -34, 1.25], [0, -50, 1.35], [-34, -88, 1.1], [38, -90, 1.1]),
    rect(-152, 6, 44, 26, 12, 'dark', 'c1'),
    rect(108, 6, 44, 26, 12, 'dark', 'c1'),
    path('M-120 -16H120L108 88Q102 118 72 118H-72Q-102 118 -108 88z', 'blue', 'c3'),
  ),
  180534: pack(
    'box-of-dough',
    300,
    doughs([-92, -40, 1.3], [94, -42, 1.3], [-40, -82, 1.3], [44, -84, 1.3], [0, -36, 1.4]),
    rect(-140, -2, 280, 120, 22, 'coral', 'c3'),
    rect(-148, -20, 296, 34, 15, 'gold', 'c1'),
    placed(fullBowl, 0, 62, 0.94),
  ),
  180541: pack('light-sticks', 180, lightSticks([-54, 50, 1.5], [56, 52, 1.5], [0, 4, 1.9])),
  180542: pack(
    'fans-bag',
    200,
    lightSticks([-54, -34, 1.4], [56, -36, 1.4], [0, -56, 1.6]),
    rect(-92, 2, 184, 116, 26, 'pink', 'c3'),
    things(['1f31f', 0, 58, 74]),
  ),
  180543: pack(
    'fans-cart',
    250,
    lightSticks([-84, -34, 1.5], [86, -36, 1.5], [-30, -62, 1.6], [34, -64, 1.6]),
    rect(-128, 0, 256, 92, 20, 'plum', 'c3'),
    oval(-72, 96, 26, 26, 'dark', 'c2'),
    oval(72, 96, 26, 26, 'dark', 'c2'),
    things(['1f3a4', 0, 44, 72]),
  ),
  180544: pack(
    'superstars-box',
    300,
    lightSticks([-104, -44, 1.6], [106, -46, 1.6]),
    things(['1f3c6', 0, -62, 126]),
    rect(-140, -2, 280, 120, 22, 'pink', 'c3'),
    rect(-148, -20, 296, 34, 15, 'gold', 'c1'),
    things(['1f451', 0, 58, 84]),
  ),
  180581: pack('handful-of-coins', 170, bingoCoins([-62, 68, 1.4], [62, 70, 1.4], [0, 6, 2])),
  180582: pack(
    'coin-purse',
    200,
    bingoCoins([-42, -34, 1.05], [44, -36, 1.05], [0, -62, 1.1]),
    path('M-78 -4Q-108 54 -74 104Q-60 118 0 118Q60 118 74 104Q108 54 78 -4z', 'plum', 'c3'),
    rect(-84, -20, 168, 28, 14, 'gold', 'c1'),
    bingoCoins([0, 58, 0.8]),
  ),
  180583: pack(
    'coin-jar',
    230,
    bingoCoins([-52, 74, 1], [6, 82, 1], [60, 70, 1], [-34, 26, 1], [30, 24, 1.05], [-4, -20, 1]),
    glass('M-92 -54H92Q110 -40 106 8L98 96Q94 118 74 118H-74Q-94 118 -98 96L-106 8Q-110 -40 -92 -54z'),
    rect(-96, -82, 192, 36, 16, 'plum', 'c2'),
  ),
  180584: pack(
    'coin-chest',
    300,
    bingoCoins([-84, -34, 1.15], [86, -36, 1.15], [-34, -58, 1.2], [36, -62, 1.2], [0, -104, 1.2]),
    rect(-132, -4, 264, 122, 20, 'coral', 'c3'),
    rect(-140, -20, 280, 34, 15, 'gold', 'c1'),
    rect(-18, -4, 36, 122, 8, 'gold', 'c1'),
    bingoCoins([0, 54, 0.9]),
  ),
  180161: pack('rose', 150, things(['1f339', 0, -14, 216, 8], ['1f380', 6, 62, 82])),
  180162: pack(
    'sweet-box',
    210,
    things(['1f36b', -52, -34, 108, -14], ['1f370', 52, -36, 112, 8], ['1f353', 0, -58, 84]),
    path('M-100 -4H100L88 92Q84 116 62 116H-62Q-84 116 -88 92z', 'pink', 'c3'),
    rect(-110, -16, 220, 28, 14, 'milk', 'c1'),
    things(['1f496', 0, 54, 82]),
  ),
  180163: pack(
    'rose-basket',
    270,
    handle(190, 126),
    things(['1f339', -70, -52, 124, -14], ['1f337', 70, -50, 118, 14], ['1f490', 0, -58, 132]),
    basket(230),
    napkin(0, 10, 120, 60, '#F2709B'),
    things(['1f496', 0, 32, 78]),
  ),
  180164: pack(
    'cart-of-roses',
    310,
    things(
      ['1f339', -102, -34, 118, -18],
      ['1f490', 0, -70, 146],
      ['1f337', 102, -34, 114, 18],
      ['1f339', -52, -52, 108, -8],
      ['1f381', 54, -40, 96],
    ),
    path('M-140 -2H140L118 78Q114 92 98 92H-98Q-114 92 -118 78z', 'coral', 'c3'),
    rect(-148, -14, 296, 28, 14, 'gold', 'c1'),
    things(['1f496', -62, 44, 56], ['1f496', 0, 46, 64], ['1f496', 62, 44, 56]),
    wheel(-70, 94, 26, 'plum'),
    wheel(70, 94, 26, 'plum'),
  ),
};

// ---- the weekly gift and the stall

export const weeks = {
  weekbike: pack(
    'bike',
    290,
    things(['1f490', 92, -50, 116, 44], ['1f6b2', 0, 18, 250], ['1f381', -82, -46, 74]),
    group('translate(-82 -44) scale(.42)', basket(190, 60, 150)),
    path('M66 8L84 40M112 8L92 40', 'none', '', 'stroke="#6E3C3A" stroke-width="6" stroke-linecap="round"'),
    rect(52, -4, 78, 14, 7, 'dark', 'c1'),
  ),
  weekboat: pack(
    'boat',
    270,
    things(['26f5', 6, -40, 250], ['1f381', 48, 6, 58]),
    path(
      'M-140 60Q-128 30 -92 44T-44 44T4 44T52 44T100 44Q128 30 140 60V92Q140 118 114 118H-114Q-140 118 -140 92z',
      'blue',
      'c3',
    ),
    '<path d="M-40 84Q-24 74 -8 84M60 92Q76 82 92 92" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="7" stroke-linecap="round"/>',
    things(['1f42c', -98, 38, 92]),
  ),
  weekballoon: pack(
    'balloons',
    200,
    things(
      ['1f388', -66, -72, 122, -68],
      ['1f388', 70, -72, 122, -6],
      ['1f388', 2, -96, 134, -37],
      ['1f381', 0, 54, 136],
    ),
  ),
  stall: pack(
    'stall',
    270,
    rect(-104, -60, 14, 170, 7, 'wood', 'c1') + rect(90, -60, 14, 170, 7, 'wood', 'c1'),
    things(['1f9f8', -46, 14, 86], ['1f381', 40, 18, 76]),
    rect(-122, 48, 244, 66, 20, 'mint', 'c3'),
    rect(-130, 42, 260, 20, 10, 'gold', 'c1'),
    path(
      'M-110 -120H110L136 -50Q136 -26 114 -26Q92 -26 90 -46Q88 -26 66 -26Q46 -26 45 -46Q44 -26 22 -26Q2 -26 0 -46Q-2 -26 -22 -26Q-44 -26 -45 -46Q-46 -26 -66 -26Q-88 -26 -90 -46Q-92 -26 -114 -26Q-136 -26 -136 -50z',
      'coral',
      'c3',
    ),
    '<path d="M-88 -116L-88 -50M0 -116V-50M88 -116L88 -50" stroke="#FFF9EE" stroke-width="30" stroke-opacity=".9"/>',
  ),
} satisfies { readonly [name: string]: Picture };

// ---- single goods

const GOODS = [-100, -96, 200, 180] as const;
const good = (name: string, width: number, ...drawn: readonly string[]): Picture =>
  shrunk(`good-${name}`, 0.75, GOODS, shade(width, 66) + drawn.join(''));

/** A cloth bag with a picture on it. */
const pouch = (colour: string, sign: string) =>
  path('M-24 -22Q-74 0 -74 36Q-74 68 -40 68H40Q74 68 74 36Q74 0 24 -22z', colour, 'c3') +
  path('M-40 -48Q-20 -38 0 -48Q20 -38 40 -48L24 -20H-24z', colour, 'c1') +
  rect(-32, -28, 64, 14, 7, 'gold', 'c1') +
  sticker(sign, 0, 24, 60);

const heap = (code: string, ...spots: readonly (readonly [x: number, y: number, size: number, turn?: number])[]) =>
  things(...spots.map(([x, y, size, turn]) => [code, x, y, size, turn] as const));

/** A small chest full of `filling`. */
const coffer = (colour: string, filling: string) =>
  path('M-66 -4L-58 -54Q-56 -66 -44 -66H44Q56 -66 58 -54L66 -4z', colour, 'c2') +
  '<path d="M-54 -6L-47 -52H47L54 -6z" fill="#4A2A3C" fill-opacity=".35"/>' +
  filling +
  rect(-72, 2, 144, 64, 18, colour, 'c3') +
  rect(-76, -4, 152, 16, 8, 'gold', 'c1') +
  rect(-15, 4, 30, 30, 10, 'gold', 'c1');

const DIAMOND = '1f48e';
const COIN = '1fa99';
const bolts = (...spots: readonly (readonly [x: number, y: number, size: number])[]) =>
  spots.map(([x, y, size]) => bolt(x, y, size)).join('');

export const goods = {
  icon_diamond_01: good('diamonds-1', 110, heap(DIAMOND, [-28, 18, 92, -8], [32, 26, 76, 10])),
  icon_diamond_02: good('diamonds-2', 140, heap(DIAMOND, [0, -22, 84], [-38, 26, 86, -8], [40, 28, 82, 8])),
  icon_diamond_03: good('diamonds-3', 150, heap(DIAMOND, [-6, -50, 62], [24, -46, 54, 14]), pouch('blue', DIAMOND)),
  icon_diamond_04: good(
    'diamonds-4',
    160,
    coffer('plum', heap(DIAMOND, [-36, -18, 58, -10], [36, -18, 56, 10], [0, -26, 74])),
  ),
  icon_diamond_05: good(
    'diamonds-5',
    170,
    group('translate(0 -34) scale(.58)', handle(170, 110)),
    heap(DIAMOND, [-44, -14, 62, -10], [44, -14, 60, 10], [0, -26, 78], [-20, -2, 52], [24, -2, 50]),
    group('translate(0 -4) scale(.62)', basket(216, 10, 112)),
  ),
  icon_diamond_06: good(
    'diamonds-6',
    178,
    heap(DIAMOND, [-40, -30, 66, -12], [42, -30, 64, 12], [0, -42, 84], [-58, -10, 48], [60, -10, 46], [0, -8, 62]),
    path('M-86 -2H74L58 40Q54 50 42 50H-46Q-58 50 -62 40z', 'coral', 'c3'),
    rect(-90, -10, 172, 18, 9, 'gold', 'c1'),
    path('M70 6L88 -14', 'none', '', 'stroke="url(#wood)" stroke-width="10" stroke-linecap="round"'),
    wheel(-40, 52, 17),
    wheel(36, 52, 17),
  ),
  icon_coins_01: good('coins-1', 130, heap(COIN, [-34, 28, 74], [34, 30, 70], [0, -12, 80])),
  icon_coins_02: good('coins-2', 150, heap(COIN, [-4, -50, 58], [26, -44, 50]), pouch('coral', COIN)),
  icon_coins_03: good('coins-3', 160, coffer('wood', heap(COIN, [-36, -16, 56], [36, -16, 54], [0, -26, 68]))),
  icon_tili_01: good('energy-1', 90, bolt(0, -6, 2.1)),
  icon_tili_02: good('energy-2', 130, bolts([-34, 10, 1.6], [34, -16, 1.6])),
  icon_tili_03: good('energy-3', 150, bolts([0, -40, 1.4], [-48, 14, 1.4], [48, 14, 1.4])),
  icon_tili_04: good(
    'energy-4',
    160,
    bolts([-44, -18, 1.1], [44, -18, 1.1], [0, -34, 1.3]),
    group('scale(.56) translate(0 4)', basket(230, 16, 116)),
  ),
  icon_tili_05: good('energy-5', 160, coffer('leaf', bolts([-32, -22, 0.85], [32, -22, 0.85], [0, -32, 1]))),
  icon_tili_06: good('energy-6', 160, bolts([-20, -50, 0.7], [20, -48, 0.7]), pouch('leaf', '1f33f')),
} satisfies { readonly [frame: string]: Picture };
