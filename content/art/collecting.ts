// Pictures of the butterfly and balloon events.
import type { AtlasPlan } from './AtlasPlan';
import { type Colour, colours, drawing, group, oval, type Picture, path, placed, sticker } from './pictures';

const ROUND_LINES = 'stroke-linejoin="round" stroke-linecap="round"';
/** The outline behind a shape. It keeps the shape visible on any item. */
const rim = (d: string, width: number, colour = '#FFFFFF') =>
  `<path d="${d}" fill="${colour}" stroke="${colour}" stroke-width="${width}" ${ROUND_LINES}/>`;

// ---- butterflies. The origin of a wing is the point where it joins the body

const UPPER = 'M1 -1C5 -22 25 -35 39 -31C50 -27 45 -3 29 4C17 8 6 6 1 2z';
const LOWER = 'M1 1C12 2 29 5 32 15C35 28 18 36 10 26C5 19 2 10 1 1z';

interface Wing {
  readonly upper: string;
  readonly lower: string;
  readonly spots: string;
}

const rainbow =
  '<linearGradient id="dawn" x1="0" y1="1" x2="1" y2="0"><stop offset="0" stop-color="#FF6FA3"/><stop offset=".5" stop-color="#FFB13D"/><stop offset="1" stop-color="#FFF08A"/></linearGradient><linearGradient id="dusk" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#B45CF0"/><stop offset="1" stop-color="#4FC3FF"/></linearGradient>';
const plain: Wing = { upper: 'blue', lower: 'blue', spots: '#E4F6FF' };
const colourful: Wing = { upper: 'url(#dawn)', lower: 'url(#dusk)', spots: '#FFFFFF' };

const wing = ({ upper, lower, spots }: Wing): string =>
  rim(LOWER, 6) +
  rim(UPPER, 6) +
  path(LOWER, lower, 'c1') +
  path(UPPER, upper, 'c1') +
  oval(29, -18, 7.5, 6.5, spots, '') +
  oval(18, -9, 4.5, 4, spots, '') +
  oval(20, 19, 5.5, 5, spots, '');
const feelers =
  '<path d="M-2 -20C-4 -30 -9 -34 -14 -35M2 -20C4 -30 9 -34 14 -35" fill="none" stroke="#5B3A78" stroke-width="3.4" stroke-linecap="round"/><circle cx="-14" cy="-35" r="3" fill="#5B3A78"/><circle cx="14" cy="-35" r="3" fill="#5B3A78"/>';
const body = (colour: string) =>
  rim('M0 -16L0 16', 15) + feelers + oval(0, 3, 5.5, 17, colour, 'c1') + oval(0, -15, 7, 7, colour, 'c1');

const defs = (look: Wing) => (look === colourful ? rainbow : '');
const right = (name: string, look: Wing) =>
  drawing(`wing-${name}-right`, [-4, -40, 54, 80], defs(look) + wing(look), { whole: true });
const left = (name: string, look: Wing) =>
  drawing(`wing-${name}-left`, [-50, -40, 54, 80], defs(look) + group('scale(-1 1)', wing(look)), { whole: true });
const middle = (name: string, colour: string) =>
  drawing(`butterfly-${name}-body`, [-20, -42, 40, 66], body(colour), { whole: true });

const whole = (look: Wing, colour: string) => group('scale(-1 1)', wing(look)) + wing(look) + body(colour);

const VIOLET = '#7B4FC0';
/** A butterfly from above, with open wings. */
export const butterfly: Picture = drawing('butterfly', [-52, -44, 104, 88], whole(plain, VIOLET));
export const colourfulButterfly: Picture = drawing(
  'butterfly-colourful',
  [-52, -44, 104, 88],
  rainbow + whole(colourful, VIOLET),
);

// ---- balloons. Their origin is the lower end of the string

const string = (y: number) =>
  `<path d="M0 ${y}C-7 ${y / 2 - 6} 7 ${y / 2 + 6} 0 0" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round"/><path d="M0 ${y}C-7 ${y / 2 - 6} 7 ${y / 2 + 6} 0 0" fill="none" stroke="#B0683A" stroke-width="3" stroke-linecap="round"/>`;
const bow = (y: number, colour: Colour) =>
  group(
    `translate(0 ${y})`,
    rim('M0 0L-13 -7L-13 7zM0 0L13 -7L13 7z', 9),
    path('M0 0L-13 -7L-13 7z', colour, 'c1', `stroke="${colours[colour][1]}" stroke-width="4" ${ROUND_LINES}`),
    path('M0 0L13 -7L13 7z', colour, 'c1', `stroke="${colours[colour][1]}" stroke-width="4" ${ROUND_LINES}`),
    oval(0, 0, 4.5, 4.5, colour, 'c1'),
  );
const gleam = (x: number, y: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="4.500" ry="7.500" fill="#fff" fill-opacity=".9" transform="rotate(28 ${x} ${y})"/>`;
const EGG = 'M0 -84C19 -84 30 -70 30 -54C30 -38 14 -24 0 -21C-14 -24 -30 -38 -30 -54C-30 -70 -19 -84 0 -84z';
const STAR = 'M0 -94L10 -70L36 -67L16 -50L22 -25L0 -38L-22 -25L-16 -50L-36 -67L-10 -70z';

const plainBalloon = (colour: Colour, ribbon: Colour) =>
  string(-20) +
  rim(EGG, 6) +
  path(EGG, colour, 'c2') +
  [
    [12, -62],
    [-9, -46],
    [10, -40],
    [-12, -68],
  ]
    .map(([x = 0, y = 0]) => oval(x, y, 3.4, 3.4, '#FFFFFF', ''))
    .join('') +
  gleam(-17, -64) +
  bow(-17, ribbon);

export const balloon: Picture = drawing('balloon', [-40, -92, 80, 96], plainBalloon('pink', 'blue'));
/** The naughty balloon, a special kind in the shape of a star. */
export const naughtyBalloon: Picture = drawing(
  'balloon-naughty',
  [-50, -106, 100, 110],
  string(-28) +
    rim(STAR, 22) +
    path(STAR, 'gold', 'c2', `stroke="#FFC23E" stroke-width="15" ${ROUND_LINES}`) +
    gleam(-13, -62) +
    bow(-24, 'plum'),
);

// ---- parts for figures (skeletal animations), and balloons in other colours

/** Wings and body as separate pictures, so that the wings can beat. */
export const wings = {
  plain: { left: left('plain', plain), body: middle('plain', VIOLET), right: right('plain', plain) },
  colourful: {
    left: left('colourful', colourful),
    body: middle('colourful', VIOLET),
    right: right('colourful', colourful),
  },
};
export const balloonIn = (colour: Colour, ribbon: Colour): Picture =>
  drawing(`balloon-${colour}`, [-40, -92, 80, 96], plainBalloon(colour, ribbon));
/** The string of the naughty balloon, as a separate picture. */
export const balloonLine: Picture = drawing(
  'balloon-line',
  [-12, -44, 24, 50],
  '<path d="M0 -40C-9 -28 9 -14 0 2" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round"/><path d="M0 -40C-9 -28 9 -14 0 2" fill="none" stroke="#B0683A" stroke-width="3" stroke-linecap="round"/>',
);

// ---- pictures in notices, such as "the balloon was caught"

const scene = (name: string, svg: string) => drawing(name, [-80, -80, 160, 160], svg, { scale: 1.6 });
const dash = (d: string) =>
  `<path d="${d}" fill="none" stroke="#FFFFFF" stroke-width="6" stroke-linecap="round" stroke-opacity=".9"/>`;

export const collectingPictures: { readonly [path: string]: Picture } = {
  'remote/-butterfly/news/textures/swarm': scene(
    'butterflies-leave',
    [
      group('rotate(-14)', placed(butterfly, -26, 22, 0.85)),
      group('rotate(12)', placed(colourfulButterfly, 24, -26, 0.76)),
    ].join(''),
  ),
  'remote/-balloon/news/textures/bunch': scene(
    'balloons-leave',
    [
      placed(balloonIn('mint', 'coral'), -36, 62, 1),
      placed(balloonIn('blue', 'gold'), 36, 58, 1),
      placed(balloon, 0, 50, 1.15),
    ].join(''),
  ),
  'remote/-balloon/news/textures/away': scene(
    'balloon-flees',
    [
      dash('M-70 44L-46 32'),
      dash('M-72 12L-42 2'),
      dash('M-56 70L-34 56'),
      group('rotate(28)', placed(naughtyBalloon, 12, 58, 1.15)),
    ].join(''),
  ),
  'remote/-balloon/news/textures/caught': scene(
    'balloon-caught',
    placed(naughtyBalloon, 0, 72, 1.35) + sticker('1f3c5', 44, 46, 62),
  ),
};

const winged = {
  'butterfly/CBL': wings.plain.left,
  'butterfly/HD': wings.plain.body,
  'butterfly/CBR': wings.plain.right,
  'butterfly/CSCBL': wings.colourful.left,
  'butterfly/CSHD': wings.colourful.body,
  'butterfly/CSCBR': wings.colourful.right,
};

/** Pictures for the marks on items, and for the butterfly animation in the status bar. */
export const collectingAtlases: { readonly [path: string]: AtlasPlan } = {
  'gameassets/-views/board-2/textures/board_textures': {
    frames: {},
    rare: {
      ...winged,
      'butterfly/whole': butterfly,
      'butterfly/colour': colourfulButterfly,
      balloon,
      balloon_limit: naughtyBalloon,
    },
  },
  'gameassets/-views/status/textures/status': { frames: {}, rare: winged },
};
