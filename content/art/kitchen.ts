// Pictures of the cooking contest's board: producers, dishes, machines, and the kitchen around it.
import type { AtlasPlan } from './AtlasPlan';
import { drawing, group, lettered, oval, type Picture, path, rect, sticker } from './pictures';
import { lying } from './scratchCards';

const shine = (d: string, width = 4) =>
  `<path d="${d}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="${width}" stroke-linecap="round"/>`;

// ---- producers

const riceBin = lying(
  'rice-bin',
  oval(0, -22, 33, 13, '#FFF8EA', 'c1'),
  sticker('1f35a', 0, -28, 34),
  path('M-35 -20Q0 -6 35 -20L31 26Q29 39 14 39H-14Q-29 39 -31 26z', 'blue', 'c2'),
  path('M-34 -12Q0 2 34 -12L33 0Q0 13 -33 0z', '#FFFFFF', ''),
  oval(0, 20, 13, 13, 'milk', 'c1'),
  lettered('米', 0, 28, 20, '#3B8FE6'),
);
const fruitCrate = lying(
  'fruit-crate',
  sticker('1f34a', -19, -17, 34),
  sticker('1f95d', 18, -17, 34),
  sticker('1f34c', 0, -25, 36),
  rect(-40, -10, 80, 18, 6, 'wood', 'c1'),
  rect(-38, 6, 76, 16, 6, 'wood', 'c1'),
  rect(-38, 20, 76, 16, 6, 'wood', 'c1'),
  rect(-40, -12, 13, 50, 6, 'dark', 'c1'),
  rect(27, -12, 13, 50, 6, 'dark', 'c1'),
);
const fridge = lying(
  'fridge',
  rect(-30, -44, 60, 84, 15, 'mint', 'c2'),
  '<path d="M-28 -12H28" stroke="#2F8C7C" stroke-width="3.500"/>',
  rect(15, -34, 7, 16, 3.5, 'milk', 'c1'),
  rect(15, -4, 7, 22, 3.5, 'milk', 'c1'),
  sticker('1f345', -8, -28, 18),
  sticker('1f9c0', -8, 13, 24),
  shine('M-23 -34V-22'),
);
const breadBox = lying(
  'bread-box',
  sticker('1f956', 12, -25, 44),
  path('M-41 8Q-41 -25 -8 -25H8Q41 -25 41 8z', 'gold', 'c2'),
  rect(-43, 4, 86, 33, 10, 'coral', 'c2'),
  rect(-12, -2, 24, 11, 5.5, 'milk', 'c1'),
  sticker('1f35e', 0, 22, 23),
  shine('M-31 -2Q-29 -15 -17 -17'),
);

// ---- drawn dishes and ingredients

const grain = (x: number, y: number, turn: number) =>
  group(`translate(${x} ${y}) rotate(${turn})`, oval(0, 0, 7, 13, '#FFF6DF', 'c1'));
const rice = lying(
  'rice-grains',
  ...[
    [-14, -12, 24],
    [9, -16, -30],
    [-23, 8, -50],
    [0, 3, 12],
    [20, 5, 46],
    [-9, 21, 64],
    [13, 23, -20],
  ].map(([x = 0, y = 0, turn = 0]) => grain(x, y, turn)),
);
const dough = lying(
  'dough-ball',
  oval(0, 24, 34, 9, '#F3D9AE', 'c1'),
  oval(0, 4, 31, 26, '#FFE3B3', 'c2'),
  '<path d="M-8 -9Q2 -14 9 -6M-3 0Q4 -4 9 2" fill="none" stroke="#D9A766" stroke-width="3.500" stroke-linecap="round"/>',
);

/** A glass of juice. `fruit` is the emoji on its rim. */
const glass = (name: string, [light, deep]: readonly [string, string], fruit: string, more = ''): Picture =>
  lying(
    `juice-${name}`,
    `<linearGradient id="${name}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>`,
    '<path d="M7 -14L17 -44" stroke="#FB7263" stroke-width="6" stroke-linecap="round"/>',
    more,
    path('M-25 -24H25L19 31Q18 39 9 39H-9Q-18 39 -19 31z', '#E9F7FA', 'c1'),
    path('M-22 -12Q0 -19 22 -12L16 28Q15 34 8 34H-8Q-15 34 -16 28z', `url(#${name})`, 'c1'),
    shine('M-14 -3L-10 22', 5),
    sticker(fruit, -20, -23, 31),
  );
const ice = oval(0, -25, 21, 14, '#FFD56B', 'c1');
const umbrella = group(
  'translate(19 -27) rotate(20)',
  '<path d="M0 0V26" stroke="#B0683A" stroke-width="4" stroke-linecap="round"/>',
  path('M-19 2Q0 -27 19 2Q9 -3 0 2Q-9 -3 -19 2z', 'pink', 'c1'),
);
const jelly = lying(
  'coco-jelly',
  oval(0, 31, 38, 9, 'blue', 'c1'),
  path('M-27 27L-20 -13Q0 -25 20 -13L27 27Q0 36 -27 27z', 'milk', 'c2'),
  path('M-20 -13Q0 -25 20 -13L21 -5Q12 2 7 -4Q0 5 -7 -4Q-13 3 -21 -5z', '#FFC76B', 'c1'),
  sticker('1f965', 0, -27, 35),
  shine('M-15 3L-18 19'),
);
const soup = lying(
  'corn-soup',
  oval(0, -6, 40, 14, '#FFE17A', 'c1'),
  sticker('1f33d', -9, -14, 31),
  '<path d="M8 -8q6 -4 11 0t11 -1" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"/>',
  path('M-43 -6Q0 12 43 -6Q41 34 17 39H-17Q-41 34 -43 -6z', 'coral', 'c2'),
  '<path d="M-30 11Q0 21 30 11" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="4" stroke-linecap="round" stroke-dasharray="1 11"/>',
);
const burnt = lying(
  'burnt-pan',
  rect(22, 3, 25, 10, 5, 'dark', 'c1'),
  oval(-6, 12, 34, 23, '#6F6168', 'c2'),
  oval(-6, 8, 26, 15, '#4A3B42', 'c1'),
  oval(-8, 6, 15, 9, '#2F2429', 'c1'),
  '<path d="M-18 -9Q-25 -18 -17 -25T-19 -41M2 -9Q-5 -18 3 -25T1 -39" fill="none" stroke="#B9AEB4" stroke-width="5.500" stroke-linecap="round"/>',
);

// ---- machines

const oven = [
  rect(-40, -35, 80, 72, 15, 'coral', 'c2'),
  rect(-32, -12, 64, 41, 10, 'milk', 'c1'),
  rect(-25, -6, 50, 29, 7, '#5A2746', ''),
  sticker('1f35e', 0, 9, 29),
  oval(-24, -23, 5.5, 5.5, 'gold', 'c1'),
  oval(-8, -23, 5.5, 5.5, 'gold', 'c1'),
  oval(25, -23, 4.5, 4.5, 'leaf', 'c1'),
];
const juicer = [
  rect(-29, -40, 58, 55, 13, 'milk', 'c1'),
  rect(-22, -30, 44, 40, 9, '#FFB23E', ''),
  sticker('1f34a', -8, -12, 25),
  sticker('1f353', 11, -6, 21),
  rect(-33, -44, 66, 12, 6, 'mint', 'c1'),
  rect(-33, 8, 66, 32, 12, 'mint', 'c2'),
  oval(0, 24, 7, 7, 'gold', 'c1'),
];

/** Items of the cooking contest's board, by the last part of the column `iconRes`. */
export const kitchenItems = {
  bin: riceBin,
  crate: fruitCrate,
  fridge,
  breadbox: breadBox,
  ricegrain: rice,
  doughball: dough,
  'juice-orange': glass('orange', ['#FFD05A', '#FF9A2E'], '1f34a'),
  'juice-corn': glass('corn', ['#FFF0A0', '#FFD23E'], '1f33d'),
  'juice-kiwi': glass('kiwi', ['#D6F08A', '#8CC63F'], '1f95d'),
  'juice-pear': glass('pear', ['#F7FAD0', '#D9E58A'], '1f350'),
  'juice-mango': glass('mango', ['#FFE38A', '#FF8F1F'], '1f96d', ice),
  'juice-coco': jelly,
  'juice-party': glass('party', ['#FFB3C7', '#FF8A3E'], '1f34d', umbrella),
  soup,
  burnt,
  oven: lying('oven-item', ...oven),
  juicer: lying('juicer-item', ...juicer),
};

const small = (name: string, pieces: readonly string[]) => drawing(name, [-48, -50, 96, 96], pieces.join(''));
export const machineIcons = {
  'machine/icon_oven': small('oven-icon', oven),
  'machine/icon_juicer': small('juicer-icon', juicer),
};

/** The cover of a hidden item: a dish with a dome. */
export const cloche = drawing(
  'tile-cloche',
  [0, 0, 96, 96],
  `<linearGradient id="t" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FBE3C0"/><stop offset="1" stop-color="#F2CB98"/></linearGradient><linearGradient id="d" x1="0" y1="0" x2=".4" y2="1"><stop offset="0" stop-color="#FFFFFF"/><stop offset=".55" stop-color="#D9E6EE"/><stop offset="1" stop-color="#A9BFCE"/></linearGradient>
<rect x="2" y="2" width="92" height="92" rx="20" fill="#C98A55"/><rect x="2" y="2" width="92" height="86" rx="20" fill="url(#t)"/><rect x="3.500" y="3.500" width="89" height="83" rx="18.500" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="3"/>
<ellipse cx="48" cy="66" rx="35" ry="6" fill="#8A5230" fill-opacity=".25"/><circle cx="48" cy="23" r="6.500" fill="#FFB128"/><circle cx="46.500" cy="21.500" r="2.500" fill="#FFF3C4"/><path d="M19 58a29 29 0 0 1 58 0z" fill="url(#d)"/><path d="M27 50a22 22 0 0 1 12 -16" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round"/><rect x="13" y="57" width="70" height="9" rx="4.500" fill="#8FA8BA"/><rect x="13" y="56" width="70" height="7" rx="3.500" fill="#EAF2F7"/>`,
  { whole: true },
);

// ---- the kitchen

const tile = (x: number, y: number, wide: number, high: number) =>
  `<rect x="${x + 2}" y="${y + 2}" width="${wide - 4}" height="${high - 4}" rx="6" fill="#FFFEFA"/><path d="M${x + 8} ${y + 7}H${x + wide - 18}" stroke="#fff" stroke-width="3" stroke-linecap="round"/>`;
const whole = (name: string, width: number, height: number, ...pieces: readonly string[]) =>
  drawing(name, [0, 0, width, height], pieces.join(''), { whole: true });
const copper =
  '<linearGradient id="copper" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFC79A"/><stop offset="1" stop-color="#D9774A"/></linearGradient>';
/** A pan that hangs from the rail. */
const pan = (x: number, size: number) =>
  `<g transform="translate(${x} 17)"><path d="M0 -5V${20 - size / 4}" stroke="#7C4330" stroke-width="6" stroke-linecap="round"/><circle cy="${24 + size / 2}" r="${size / 2 + 4}" fill="#A5532F"/><circle cy="${22 + size / 2}" r="${size / 2 + 3}" fill="url(#copper)"/><circle cy="${23 + size / 2}" r="${size / 2 - 4}" fill="#C2643B"/></g>`;
const spoon = (x: number) =>
  `<g transform="translate(${x} 17)"><path d="M0 -5V36" stroke="#B0683A" stroke-width="6" stroke-linecap="round"/><ellipse cy="44" rx="9" ry="12" fill="#B0683A"/><ellipse cy="42" rx="8" ry="11" fill="#E9AC6C"/></g>`;

const PLACE = 78;

const jar = (x: number, colour: string, inside: string) =>
  rect(x - 24, -10, 48, 56, 13, '#E9F7FA', 'c1') +
  rect(x - 19, 10, 38, 32, 9, colour, '') +
  rect(x - 25, -20, 50, 15, 7, 'wood', 'c1') +
  sticker(inside, x, 24, 30);
const shelf = (x: number, y: number, ...things: readonly string[]) =>
  group(
    `translate(${x} ${y})`,
    ...things,
    rect(-112, 46, 224, 18, 8, 'wood', 'c2'),
    rect(-84, 62, 14, 20, 5, 'dark', 'c1'),
    rect(70, 62, 14, 20, 5, 'dark', 'c1'),
  );
const plates = [0, 1, 2, 3].map((i) => oval(66, 40 - i * 9, 34, 9, i % 2 ? 'pink' : 'milk', 'c1')).join('');

/** Shelves and a menu for the wall above the board. Only tall screens show them. */
const kitchenWall: Picture = drawing(
  'kitchen-back-wall',
  [-375, -170, 750, 340],
  group(
    '',
    shelf(-248, -62, jar(-72, '#FFB23E', '1f36f'), jar(-10, '#F6A4A4', '1f336-fe0f'), sticker('1fab4', 62, 6, 86)),
    shelf(248, -62, sticker('1fad6', -58, 10, 78), plates),
    rect(-100, -126, 200, 176, 20, 'wood', 'c2'),
    rect(-86, -112, 172, 148, 12, '#3F6B62', ''),
    '<path d="M-62 -92H62" stroke="#fff" stroke-opacity=".75" stroke-width="5" stroke-linecap="round" stroke-dasharray="22 12"/>',
    sticker('1f355', -40, -48, 58),
    sticker('1f354', 34, -50, 56),
    sticker('1f958', 0, 4, 54),
  ),
  { whole: true },
);

/** The kitchen around the board. Tiles, floor, hood, rail and counter are repeated sideways. */
export const kitchenAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-chef/board/textures/kitchen': {
    frames: {
      stand: drawing(
        'machine-stand',
        [-96, -96, 192, 192],
        `<linearGradient id="m" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFFFFF"/><stop offset="1" stop-color="#E3F1EE"/></linearGradient><rect x="-93" y="-93" width="186" height="186" rx="24" fill="#7FB8AC"/><rect x="-93" y="-93" width="186" height="179" rx="24" fill="url(#m)"/><rect x="-91.500" y="-91.500" width="183" height="176" rx="22.500" fill="none" stroke="#fff" stroke-width="3"/>`,
        { whole: true },
      ),
      place: drawing(
        'machine-place',
        [-PLACE / 2, -PLACE / 2, PLACE, PLACE],
        `<rect x="-37" y="-35" width="74" height="72" rx="22" fill="#4A2A3C" fill-opacity=".2"/><rect x="-37" y="-38" width="74" height="73" rx="22" fill="#E9BC84"/><rect x="-37" y="-38" width="74" height="68" rx="22" fill="#FFFEFA"/><rect x="-29" y="-30" width="58" height="52" rx="15" fill="#FFEDD0"/>`,
        { whole: true },
      ),
      wall: whole(
        'kitchen-wall',
        96,
        64,
        '<rect width="96" height="64" fill="#F3DDBB"/>',
        tile(0, 0, 96, 32),
        tile(-48, 32, 96, 32),
        tile(48, 32, 96, 32),
      ),
      floor: whole(
        'kitchen-floor',
        128,
        128,
        '<rect width="128" height="128" fill="#FBE6C6"/><path d="M0 0H64V64H0zM64 64H128V128H64z" fill="#F3CFA0"/><path d="M0 0H128M0 64H128M0 0V128M64 0V128" stroke="#fff" stroke-opacity=".55" stroke-width="4"/>',
      ),
      hood: whole(
        'kitchen-hood',
        32,
        77,
        '<linearGradient id="h" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#7FDCC4"/><stop offset="1" stop-color="#35A995"/></linearGradient><rect width="32" height="77" fill="url(#h)"/><rect y="69" width="32" height="8" fill="#2F8C7C"/>',
      ),
      rail: whole(
        'kitchen-rail',
        288,
        88,
        copper,
        '<rect y="9" width="288" height="8" fill="#A5532F"/><rect y="7" width="288" height="7" fill="url(#copper)"/>',
        pan(40, 30),
        spoon(88),
        pan(136, 24),
        spoon(180),
        pan(236, 34),
      ),
      worktop: whole(
        'kitchen-worktop',
        32,
        50,
        '<rect y="34" width="32" height="16" fill="#4A2A3C" fill-opacity=".11"/><rect y="34" width="32" height="8" fill="#C9A48C"/><linearGradient id="w" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFFFFF"/><stop offset="1" stop-color="#F0DCCB"/></linearGradient><rect width="32" height="34" fill="url(#w)"/><rect width="32" height="3" fill="#fff"/>',
      ),
    },
  },
  'remote/-activity/-chef/board/textures/wall': { frames: { wall: kitchenWall } },
};
