// Pictures of the hungry cat event: the bowl, the cat's clothes, and the vans with fish.
import type { AtlasPlan } from './AtlasPlan';
import { type Colour, drawing, emoji, oval, type Picture, path, placed, rect, sticker, word } from './pictures';

const FISH = '1f41f';
export const fish: Picture = emoji(FISH, 64);

/** The cat's bowl. The origin is its foot. */
export const bowl: Picture = drawing(
  'cat-bowl',
  [-84, -70, 168, 76],
  path('M-70 -58H70Q78 -58 75 -48L62 -10Q58 0 46 0H-46Q-58 0 -62 -10L-75 -48Q-78 -58 -70 -58z', 'coral', 'c2') +
    rect(-80, -66, 160, 18, 9, 'milk', 'c1') +
    oval(0, -25, 22, 17, 'milk', 'c1') +
    sticker(FISH, 0, -25, 26),
);

export const cloak: Picture = drawing(
  'cat-cloak',
  [-76, -100, 152, 104],
  path(
    'M-26 -94C-52 -74 -66 -30 -70 -6Q-52 4 -34 -6Q-16 4 0 -6Q16 4 34 -6Q52 4 70 -6C66 -30 52 -74 26 -94z',
    'plum',
    'c2',
  ),
);
/** The clasp of the cloak. */
export const clasp: Picture = drawing(
  'cat-clasp',
  [-34, -14, 68, 28],
  path('M-30 -8Q0 10 30 -8L26 2Q0 18 -26 2z', 'plum', 'c1') + oval(0, 4, 9, 9, 'gold', 'c1'),
);
export const crown: Picture = emoji('1f451', 64);

// ---- vans. They face left. The origin is the ground below their centre

const van = (name: string, colour: Colour, load: string): Picture =>
  drawing(
    `van-${name}`,
    [-168, -300, 336, 290],
    load +
      rect(-26, -184, 184, 154, 26, colour, 'c3') +
      path('M-22 -146H-72Q-92 -146 -103 -124L-122 -90Q-152 -86 -152 -60V-44Q-152 -30 -138 -30H-8V-146z', colour, 'c3') +
      path('M-32 -130H-68Q-79 -130 -85 -118L-100 -88Q-102 -82 -94 -82H-32z', '#DDF4FF', 'c1') +
      sticker('1f43b', -62, -104, 48) +
      rect(-162, -48, 44, 17, 8, 'milk', 'c1') +
      oval(-138, -68, 10, 11, 'gold', 'c1') +
      oval(66, -108, 50, 50, 'milk', 'c1') +
      sticker(FISH, 66, -108, 74) +
      rect(-24, -48, 180, 10, 5, 'milk', 'c1'),
  );
export const vans = {
  little: van('little', 'mint', [-2, 44, 90, 132].map((x, i) => sticker(FISH, x, i % 2 ? -206 : -196, 66)).join('')),
  big: van('big', 'gold', sticker(FISH, 64, -222, 168)),
};
export const wheel: Picture = drawing(
  'van-wheel',
  [-34, -34, 68, 68],
  oval(0, 0, 31, 31, 'dark', 'c1') +
    oval(0, 0, 17, 17, 'milk', 'c1') +
    [0, 120, 240]
      .map((turn) => `<g transform="rotate(${turn})">${rect(-2.5, -14, 5, 11, 2.5, 'wood', '')}</g>`)
      .join(''),
  { whole: true },
);

const smallVan: Picture = drawing(
  'van-sign',
  [-48, -48, 96, 96],
  placed(vans.little, 0, 46, 0.29) + [-27, 27].map((x) => placed(wheel, x, 37, 0.29)).join(''),
);

/** The street behind the vans. */
const street: Picture = drawing(
  'fish-street',
  [0, 0, 1200, 430],
  '<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#63C2FF"/><stop offset="1" stop-color="#E4FAFF"/></linearGradient>' +
    '<linearGradient id="grass" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#B5E86E"/><stop offset="1" stop-color="#4FB04A"/></linearGradient>' +
    '<rect width="1200" height="430" fill="url(#sky)"/>' +
    [
      [140, 70, 1],
      [520, 46, 0.8],
      [880, 84, 1.1],
    ]
      .map(
        ([x, y, size]) =>
          `<g transform="translate(${x} ${y}) scale(${size})" fill="#fff" fill-opacity=".85"><circle r="26"/><circle cx="32" cy="8" r="20"/><circle cx="-32" cy="8" r="18"/><rect x="-48" y="6" width="98" height="22" rx="11"/></g>`,
      )
      .join('') +
    '<path d="M0 210Q150 130 300 190T600 180T900 190T1200 210V430H0z" fill="#8FD667"/>' +
    '<rect y="228" width="1200" height="202" fill="url(#grass)"/>' +
    [60, 330, 610, 870, 1120].map((x, i) => sticker(i % 2 ? '1f333' : '1f332', x, 184, 120)).join('') +
    [190, 470, 750, 1010].map((x, i) => sticker(i % 2 ? '1f33c' : '1f337', x, 238, 40)).join('') +
    '<rect y="268" width="1200" height="112" fill="#B0683A" fill-opacity=".35"/>' +
    '<rect y="264" width="1200" height="108" fill="#F4BC78"/><rect y="264" width="1200" height="7" fill="#FFEDD0"/>' +
    Array.from(
      { length: 12 },
      (_, i) => `<rect x="${i * 100 + 20}" y="314" width="60" height="9" rx="4.5" fill="#FFF7E8"/>`,
    ).join('') +
    [100, 400, 690, 980].map((x, i) => sticker(i % 2 ? '1f338' : '1f33b', x, 402, 44)).join('') +
    '<rect width="1200" height="10" fill="#FFFEFA"/><rect y="420" width="1200" height="10" fill="#FFFEFA"/>',
  { scale: 1, whole: true },
);

export const hungryCatAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-pet/textures/pet': { frames: { fish, van: smallVan } },
  'remote/-pet/event/textures/event': {
    frames: {
      car_prompt_normal: word('小鱼车来啦', 72, '#2F8C7C'),
      car_prompt_splendid: word('大鱼车来啦', 72, '#9A4E12'),
    },
  },
};

export const hungryCatPictures: { readonly [path: string]: Picture } = { 'remote/-pet/event/textures/street': street };
