// Pictures for the card pages: frames for selected cards, empty slots, and the tent in which the player wishes for a
// card.
import { drawing, group, kit, oval, type Picture, path, placed, rect, sticker } from '../pictures';
import { times } from './drawn';
import { friend } from './friends';

const fade = (id: string, ...tones: readonly string[]) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${tones.map((tone, i) => `<stop offset="${i / (tones.length - 1)}" stop-color="${tone}"/>`).join('')}</linearGradient>`;
/** Width and height of large soft pictures are divided by this factor before they are stored. */
export const LARGE_PICTURE_SCALE = 1 / 0.6;
const small = (name: string, [x, y, width, height]: readonly [number, number, number, number], svg: string): Picture =>
  drawing(
    name,
    [x / LARGE_PICTURE_SCALE, y / LARGE_PICTURE_SCALE, width / LARGE_PICTURE_SCALE, height / LARGE_PICTURE_SCALE],
    group(`scale(${1 / LARGE_PICTURE_SCALE})`, svg),
    {
      whole: true,
    },
  );
const star = (x: number, y: number, size: number, colour: string, strength = 1) =>
  `<path d="M0 -10L3 -3L10 0L3 3L0 10L-3 3L-10 0L-3 -3z" transform="translate(${x} ${y}) scale(${size})" fill="${colour}" fill-opacity="${strength}"/>`;

/** Two characters with a card between them. */
const swappers = drawing(
  'card-swappers',
  [-140, -172, 280, 182],
  group(
    'scale(.86)',
    oval(0, -2, 150, 11, '#F6E2C4', ''),
    group('translate(-84 -4)', friend('1f98a', { pose: 'point', nod: 5 })),
    group('translate(84 -4) scale(-1 1)', friend('1f438', { pose: 'point', nod: 5 })),
    group(
      'translate(0 -78) rotate(-7)',
      rect(-27, -36, 54, 72, 10, '#FFFFFF', 'c1'),
      rect(-20, -29, 40, 58, 6, 'plum', ''),
    ),
    sticker('2b50', 0, -78, 34),
  ),
);

export const cardScreen: { readonly [name: string]: Picture } = {
  swappers,
  /** The frame around a selected card. */
  chosen: drawing(
    'card-chosen',
    [-116, -162, 232, 324],
    '<filter id="g" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="5"/></filter><rect x="-105" y="-151" width="210" height="302" rx="28" fill="none" stroke="#B6F26A" stroke-width="14" filter="url(#g)"/><rect x="-105" y="-151" width="210" height="302" rx="28" fill="none" stroke="#fff" stroke-width="13"/><rect x="-105" y="-151" width="210" height="302" rx="28" fill="none" stroke="#57C13C" stroke-width="8"/>',
    { whole: true },
  ),
  tick: drawing(
    'card-tick',
    [-32, -32, 64, 66],
    `${fade('k', '#A6E668', '#57B83C')}<circle r="27" cy="3" fill="#24701F"/><circle r="27" fill="url(#k)" stroke="#fff" stroke-width="5"/><path d="M-12 1L-3 10L13 -8" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>`,
  ),
  /** An empty slot for a card. */
  place: drawing(
    'card-place',
    [-101, -147, 202, 294],
    '<rect x="-97" y="-143" width="194" height="286" rx="22" fill="#fff" fill-opacity=".3"/><rect x="-91" y="-137" width="182" height="274" rx="18" fill="none" stroke="#fff" stroke-width="5" stroke-dasharray="16 12" stroke-linecap="round"/><path d="M-30 0H30M0 -30V30" stroke="#fff" stroke-width="15" stroke-linecap="round"/>',
    { whole: true },
  ),
  /** A soft light with rays. */
  halo: small(
    'card-halo',
    [-200, -200, 400, 400],
    '<radialGradient id="h"><stop offset="0" stop-color="#FFF6C8"/><stop offset=".45" stop-color="#FFE48A" stop-opacity=".7"/><stop offset="1" stop-color="#FFD34A" stop-opacity="0"/></radialGradient><radialGradient id="r" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="196"><stop offset=".2" stop-color="#fff" stop-opacity=".6"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient><circle r="200" fill="url(#h)"/>' +
      times(12, (i) => `<path d="M0 0L-20 -196H20z" transform="rotate(${i * 30})" fill="url(#r)"/>`),
  ),
};

/** Three characters with an open album, at 70 % of their size. */
export const readers = drawing(
  'album-readers',
  [-165, -176, 330, 182],
  group(
    'scale(.7)',
    group('translate(-128 0)', friend('1f431', { pose: 'wave' })),
    group('translate(128 0)', friend('1f43b', { nod: -6 })),
    group('translate(0 6)', friend('1f430', { pose: 'hug' })),
    group(
      'translate(0 -34)',
      path('M-62 -34Q-30 -46 0 -30Q30 -46 62 -34V34Q30 22 0 38Q-30 22 -62 34z', 'coral', 'c1'),
      path('M-54 -32Q-28 -42 0 -26Q28 -42 54 -32V26Q28 16 0 30Q-28 16 -54 26z', 'milk', 'c1'),
      rect(-44, -22, 30, 36, 6, 'mint', ''),
      rect(14, -22, 30, 36, 6, 'gold', ''),
    ),
  ),
);

const cloth = (width: number, height: number) =>
  [
    path(
      `M0 0H${width}Q${width + 8} ${height * 0.4} ${width * 0.42} ${height * 0.66}Q${width * 0.3} ${height * 0.84} ${width * 0.5} ${height}H0z`,
      'url(#drape)',
      'c3',
    ),
    ...[0.24, 0.5, 0.74].map(
      (share) =>
        `<path d="M${width * share} 6Q${width * share + 10} ${height * 0.4} ${width * share * 0.5} ${height * 0.64}" fill="none" stroke="#4A2F9A" stroke-opacity=".3" stroke-width="9" stroke-linecap="round"/>`,
    ),
    // The gold band that holds the curtain at the side, and the gold strip at its lower end.
    rect(-6, height * 0.63, width * 0.52, 26, 13, 'gold', 'c1'),
    rect(-6, height - 18, width * 0.5 + 12, 22, 11, 'gold', 'c1'),
  ].join('');

/** Parts of the tent in which the player wishes for a card. */
export const wishTent: { readonly [name: string]: Picture } = {
  night: drawing(
    'wish-night',
    [0, 0, 8, 256],
    `${fade('n', '#3B2C86', '#6A4FC0', '#A67BE0', '#E9A8D8')}<rect width="8" height="256" fill="url(#n)"/>`,
    { whole: true },
  ),
  stars: drawing(
    'wish-stars',
    [0, 0, 240, 240],
    [
      [30, 40, 0.8],
      [150, 24, 0.5],
      [206, 92, 1],
      [84, 118, 0.45],
      [34, 190, 0.6],
      [140, 196, 0.9],
      [214, 214, 0.4],
    ]
      .map(([x = 0, y = 0, size = 1]) => star(x, y, size, '#FFF3C8', 0.75))
      .join(''),
    { whole: true },
  ),
  drape: small('wish-drape', [-10, -10, 240, 660], `${fade('drape', '#8C6FE0', '#5A3CB4')}${cloth(210, 630)}`),
  /** The wavy lower edge of the tent roof. It is repeated sideways. */
  eave: drawing(
    'wish-eave',
    [0, 0, 160, 104],
    `${fade('a', '#FFD76A', '#FF9F45')}${fade('b', '#FFFDF4', '#F0DCCB')}<rect width="160" height="50" fill="url(#a)"/><path d="M0 40h80v24a40 34 0 0 1 -80 0z" fill="url(#b)"/><path d="M80 40h80v24a40 34 0 0 1 -80 0z" fill="url(#a)"/><rect width="160" height="12" y="36" fill="#B0683A" fill-opacity=".28"/>${star(40, 68, 1.1, '#F2A63C')}${star(120, 68, 1.1, '#FFFDF4')}`,
    { whole: true },
  ),
  table: small(
    'wish-table',
    [-430, -150, 860, 420],
    `${fade('c', '#8F78EA', '#5D43B8')}${fade('w', '#E9AC6C', '#A5613A')}<ellipse cy="40" rx="420" ry="140" fill="#3B2468" fill-opacity=".35"/><path d="M-404 0V90Q-404 250 0 262Q404 250 404 90V0z" fill="url(#c)" filter="url(#c3)"/>${times(9, (i) => `<path d="M${-344 + i * 86} ${60 + Math.sin((i / 8) * Math.PI) * 74}v110" stroke="#3B2C86" stroke-opacity=".2" stroke-width="10" stroke-linecap="round"/>`)}<ellipse rx="412" ry="142" fill="url(#w)" filter="url(#c2)"/><ellipse cy="-4" rx="386" ry="124" fill="#7A5FD6"/><ellipse cy="-4" rx="386" ry="124" fill="none" stroke="#FFE07A" stroke-width="5" stroke-dasharray="16 12" stroke-linecap="round"/>`,
  ),
  /** A mat for a card on the table. */
  mat: drawing(
    'wish-mat',
    [-82, -112, 164, 224],
    `${fade('m', '#FFF6D8', '#F6D48E')}<rect x="-78" y="-104" width="156" height="212" rx="22" fill="#4A2F9A" fill-opacity=".45"/><rect x="-78" y="-108" width="156" height="212" rx="22" fill="url(#m)"/><rect x="-69" y="-99" width="138" height="194" rx="16" fill="none" stroke="#DB9150" stroke-width="4" stroke-dasharray="12 9" stroke-linecap="round"/>${placed(kit('plus'), 0, 0, 1.35)}`,
    { whole: true },
  ),
  /** The icon for the player's luck: a golden disc with a star. */
  moon: drawing(
    'wish-moon',
    [-48, -48, 96, 98],
    `${oval(0, 3, 42, 42, '#C9861E', '')}${oval(0, 0, 42, 42, 'gold')}${sticker('2b50', 0, 0, 56)}`,
  ),
};
