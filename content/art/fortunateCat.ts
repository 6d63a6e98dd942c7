// Pictures of the lucky cat event: its shop, and three cats with more and more ornaments.
import type { AtlasPlan } from './AtlasPlan';
import { drawing, emoji, group, oval, type Picture, path, rect, sticker } from './pictures';

const cat = (level: number, ...worn: readonly string[]): Picture =>
  drawing(`lucky-cat-${level}`, [-56, -62, 112, 116], sticker('1f431', 0, 2, 92) + worn.join(''), { whole: true });

const bell = path('M-34 36Q0 56 34 36L32 46Q0 66 -32 46z', 'coral', 'c1') + oval(0, 50, 10, 10, 'gold', 'c1');

export const luckyCats: readonly Picture[] = [
  cat(1, bell),
  cat(2, bell, sticker('1fa99', 34, 34, 46)),
  cat(3, bell, sticker('1f451', 0, -40, 44), sticker('1f48e', 36, 34, 42)),
];

const heap = (x: number, y: number, size: number): string =>
  [
    [-34, 0],
    [34, 0],
    [0, 2],
    [-17, -26],
    [17, -26],
    [0, -50],
  ]
    .map(([dx = 0, dy = 0]) => sticker('1fa99', x + dx * size, y + dy * size, 52 * size))
    .join('');
/** The shop of the lucky cat, 534 x 270 with rounded corners. */
const shop = drawing(
  'lucky-shop',
  [-267, -135, 534, 270],
  `<clipPath id="shop"><rect x="-267" y="-135" width="534" height="270" rx="28"/></clipPath><g clip-path="url(#shop)"><rect x="-267" y="-135" width="534" height="270" fill="#FB8C74"/>` +
    Array.from({ length: 12 }, (_, i) =>
      group(
        `translate(0 10) rotate(${i * 30 + 15})`,
        '<path d="M0 0L-34 -360H34Z" fill="#FFE07A" fill-opacity=".42"/>',
      ),
    ).join('') +
    rect(-280, 84, 560, 70, 0, 'wood', 'c2') +
    rect(-290, -150, 580, 34, 0, 'gold', 'c2') +
    [-206, 206]
      .map((x) => `<path d="M${x} -120V-86" stroke="#96283A" stroke-width="4"/>${sticker('1f3ee', x, -52, 84)}`)
      .join('') +
    heap(-184, 76, 1) +
    heap(184, 76, 1) +
    sticker('1f9e7', -100, 68, 58) +
    sticker('1f381', 104, 66, 58) +
    '</g>',
);

export const fortunateCatAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/fortunateCat/shop': { frames: { shop } },
  'remote/-activity/fortunateCat/texture': {
    frames: {
      ...Object.fromEntries(luckyCats.map((each, i) => [`zcm${i + 1}`, each])),
      coin: emoji('1fa99', 60),
    },
  },
};
