// Pictures of the balloon race: balloons, clouds, and the night sky.
import type { AtlasPlan } from './AtlasPlan';
import { ground, vista } from './passes';
import { type Colour, drawing, emoji, group, half, inner, type Picture, path, rect, sticker } from './pictures';
import { prizesOfFive } from './spaceRace';

/** The balloon above a basket. The origin is its lower end. */
export const envelope = (name: string, coat: Colour, stripe: Colour): Picture =>
  drawing(
    name,
    [-72, -150, 144, 152],
    path('M0 0C-16 -18 -66 -46 -66 -88A66 60 0 0 1 66 -88C66 -46 16 -18 0 0z', coat, 'c3') +
      path(
        'M0 -2C-8 -30 -26 -60 -24 -96C-22 -130 -10 -146 0 -147C10 -146 22 -130 24 -96C26 -60 8 -30 0 -2z',
        stripe,
        'c2',
      ) +
      '<path d="M-46 -108Q-40 -126 -24 -133" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-opacity=".75"/>',
  );
export const basket = drawing(
  'balloon-basket',
  [-40, -44, 80, 50],
  rect(-32, -34, 64, 36, 12, 'wood', 'c2') +
    rect(-37, -40, 74, 13, 6, 'dark', 'c1') +
    '<path d="M-24 -20H24M-24 -10H24" stroke="#7C4330" stroke-width="4" stroke-opacity=".35" stroke-linecap="round"/>',
);
export const ropes = drawing(
  'balloon-ropes',
  [-34, -62, 68, 64],
  '<path d="M-28 0L-16 -60M28 0L16 -60" stroke="#7C4330" stroke-width="4" stroke-linecap="round"/>',
);

const CLOUD =
  '<g fill="#fff" fill-opacity=".94"><ellipse cx="-70" cy="14" rx="66" ry="36"/><ellipse cx="66" cy="16" rx="70" ry="34"/><ellipse cy="-10" rx="66" ry="50"/></g>';
export const cloud = half('sky-cloud', 300, 140, CLOUD);
const rainbow = half(
  'sky-rainbow',
  640,
  330,
  ['#FF8FA6', '#FFC06B', '#FFE98A', '#9BE08A', '#7CC9FF', '#B79BF0']
    .map(
      (tone, i) =>
        `<path d="M${-300 + i * 20} 160A${300 - i * 20} ${300 - i * 20} 0 0 1 ${300 - i * 20} 160" fill="none" stroke="${tone}" stroke-width="21" stroke-opacity=".85"/>`,
    )
    .join(''),
);
const tree = (x: number, y: number, size: number): string =>
  `<g transform="translate(${x} ${y}) scale(${size})"><rect x="-5" y="-8" width="10" height="26" rx="4" fill="#9A6A4A"/><circle cy="-30" r="28" fill="#4FA765"/><circle cx="-7" cy="-38" r="13" fill="#6CC07B"/></g>`;
const flower = (x: number, y: number, tone: string): string =>
  `<circle cx="${x}" cy="${y}" r="7" fill="${tone}"/><circle cx="${x}" cy="${y}" r="3" fill="#FFF6CF"/>`;
/** The meadow at the start. */
const meadow = half(
  'sky-meadow',
  1200,
  300,
  `<path d="M-600 10Q-430 -130 -210 -40T190 -70T600 -50V150H-600z" fill="#A9DF9A"/>${[
    [-470, -52, 0.9],
    [-420, -66, 1.2],
    [-150, -34, 0.8],
    [150, -62, 1.1],
    [205, -68, 0.8],
    [470, -64, 1.2],
  ]
    .map(([x = 0, y = 0, size = 1]) => tree(x, y, size))
    .join('')}<path d="M-600 40Q-330 -50 -60 30T330 10T600 20V150H-600z" fill="#84CF7C"/>${[
    [-520, 60, '#FFFFFF'],
    [-330, 40, '#FFD1DE'],
    [-250, 90, '#FFFFFF'],
    [-40, 66, '#FFE07A'],
    [120, 80, '#FFFFFF'],
    [270, 50, '#FFD1DE'],
    [430, 84, '#FFE07A'],
    [540, 50, '#FFFFFF'],
  ]
    .map(([x, y, tone]) => flower(Number(x), Number(y), String(tone)))
    .join('')}`,
);
const night = half(
  'sky-night',
  560,
  240,
  `<linearGradient id="sky-night" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#2E3D8F"/><stop offset="1" stop-color="#7A6BC4"/></linearGradient><rect x="-280" y="-120" width="560" height="240" rx="28" fill="url(#sky-night)"/>${[
    [-236, -80, 4],
    [-180, 76, 3],
    [-96, -96, 3],
    [-60, 92, 4],
    [40, -88, 4],
    [92, 84, 3],
    [170, -98, 3],
    [232, 70, 4],
    [246, -40, 3],
  ]
    .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#FFF3C4" fill-opacity=".8"/>`)
    .join('')}`,
);
/** A card with a star. It stands for a season card. */
const card = drawing(
  'sky-card',
  [-40, -50, 80, 100],
  rect(-34, -44, 68, 88, 12, 'plum', 'c2') + rect(-26, -36, 52, 72, 8, 'milk', 'c1') + sticker('2b50', 0, 0, 40),
);
export const meteor = emoji('2604-fe0f', 96);
export const noteBook = drawing(
  'sky-note',
  [-50, -52, 100, 104],
  rect(-40, -44, 80, 88, 14, 'blue', 'c2') + rect(-28, -32, 60, 66, 8, 'milk', 'c1') + sticker('1f320', 2, 0, 50),
);
export const balloonIcon = drawing(
  'sky-balloon',
  [-50, -60, 100, 120],
  group(
    'translate(0 26) scale(.6)',
    inner(envelope('envelope-icon', 'coral', 'milk')),
    group('translate(0 52)', inner(ropes), group('translate(0 4)', inner(basket))),
  ),
);

export const skyRaceAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-sky/common/textures/sky': {
    frames: {
      ground: ground('balloons', ['#3FA4F2', '#D8F3FF']),
      vista: vista(
        'balloons',
        ['#3FA4F2', '#D8F3FF'],
        `<g transform="translate(40 92) scale(.2)">${CLOUD}</g><g transform="translate(222 100) scale(.24)">${CLOUD}</g>`,
      ),
      meadow,
      night,
      card,
      cloud,
      rainbow,
      meteor,
      note: noteBook,
      balloon: balloonIcon,
      star: emoji('1f31f', 120),
      ...prizesOfFive,
    },
  },
};
export const skyRacePictures = { 'remote/-activity/-sky/news/textures/rainbow': rainbow };
