// Pictures of the firefly event: fireflies, the lanterns of both teams, and the forest.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { colours, drawing, group, oval, type Picture, path, placed, rect, sticker } from './pictures';
import { lying } from './scratchCards';

const ROUND_LINES = 'stroke-linejoin="round" stroke-linecap="round"';
const VIOLET = '#5F3F8E';

// ---- a firefly from above, with its head up. The origin of a wing is the point where it joins the body

const WING = 'M2 0C14 -12 36 -12 42 2C46 14 28 26 14 22C6 19 2 10 2 0z';
const wingShape = `<path d="${WING}" fill="#E9FFF3" fill-opacity=".82" stroke="#FFFFFF" stroke-width="3" ${ROUND_LINES}/><path d="M8 4C18 0 28 2 34 8" fill="none" stroke="#A9E4CF" stroke-width="3" stroke-linecap="round"/>`;
const feelers = `<path d="M-4 -30C-7 -38 -12 -41 -17 -41M4 -30C7 -38 12 -41 17 -41" fill="none" stroke="${VIOLET}" stroke-width="3.6" stroke-linecap="round"/><circle cx="-17" cy="-41" r="3.4" fill="${VIOLET}"/><circle cx="17" cy="-41" r="3.4" fill="${VIOLET}"/>`;
const rim = (cx: number, cy: number, rx: number, ry: number) =>
  `<ellipse cx="${cx}" cy="${cy}" rx="${rx + 3.5}" ry="${ry + 3.5}" fill="#fff"/>`;
const belly =
  '<radialGradient id="belly" cy=".62"><stop offset="0" stop-color="#FFFFE0"/><stop offset=".5" stop-color="#FFF07A"/><stop offset="1" stop-color="#FFC02E"/></radialGradient>' +
  '<ellipse cy="16" rx="16" ry="21" fill="url(#belly)"/><path d="M-14 10Q0 16 14 10M-15 21Q0 27 15 21" fill="none" stroke="#F2A51E" stroke-opacity=".55" stroke-width="3" stroke-linecap="round"/>';
const head = (colour: string) =>
  `${oval(0, -7, 13, 11, colour, 'c1')}${oval(0, -22, 13, 12, colour, 'c1')}<circle cx="-6" cy="-25" r="4.6" fill="#fff"/><circle cx="6" cy="-25" r="4.6" fill="#fff"/><circle cx="-5.500" cy="-26" r="2.400" fill="#3B2450"/><circle cx="5.500" cy="-26" r="2.400" fill="#3B2450"/>`;
const body = (colour: string) =>
  feelers + rim(0, 16, 16, 21) + rim(0, -7, 13, 11) + rim(0, -22, 13, 12) + belly + head(colour);
const wing = group('translate(4 -8)', wingShape);

export const fireflyPieces = {
  left: drawing('firefly-wing-left', [-48, -14, 50, 40], group('scale(-1 1)', wingShape), { whole: true }),
  right: drawing('firefly-wing-right', [-2, -14, 50, 40], wingShape, { whole: true }),
  ours: drawing('firefly-body', [-24, -48, 48, 92], body('plum'), { whole: true }),
  theirs: drawing('firefly-body-blue', [-24, -48, 48, 92], body('blue'), { whole: true }),
};
const whole = (name: string, colour: string): Picture =>
  drawing(name, [-52, -48, 104, 92], group('scale(-1 1)', wing) + wing + body(colour));
export const firefly = whole('firefly', 'plum');
const rival = whole('firefly-blue', 'blue');

// ---- paper lanterns. The origin is just above their handle

const PAPER = 'M-22 34C-46 44 -48 88 -22 100H22C48 88 46 44 22 34z';
const ribs =
  '<path d="M-37 52Q0 60 37 52M-42 67Q0 76 42 67M-37 83Q0 92 37 83" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="3" stroke-linecap="round"/>';
const handle = `<path d="M-13 32V20C-13 2 13 2 13 20V32" fill="none" stroke="#B0683A" stroke-width="5" ${ROUND_LINES}/>`;
const frame = `${rect(-24, 28, 48, 12, 6, 'wood', 'c1')}${rect(-24, 95, 48, 12, 6, 'wood', 'c1')}`;
const dots = (lights: number) =>
  [
    [-13, 78],
    [12, 66],
    [0, 88],
    [-16, 58],
    [17, 82],
    [-1, 52],
  ]
    .slice(0, lights)
    .map(
      ([x, y]) =>
        `<circle cx="${x}" cy="${y}" r="8" fill="#FFF6B0" fill-opacity=".5"/><circle cx="${x}" cy="${y}" r="4.200" fill="#FFFFEE"/>`,
    )
    .join('');

type Light = 'off' | 'half' | 'full';
const papers: Readonly<Record<'ours' | 'theirs', Readonly<Record<Light, readonly [string, string]>>>> = {
  ours: { off: ['#B98FA8', '#8C6A93'], half: ['#FFC46B', '#FF7A5C'], full: ['#FFF3A6', '#FFB02E'] },
  theirs: { off: ['#8FA3C9', '#6877AE'], half: ['#9FE3FF', '#4C8EF0'], full: ['#E6FBFF', '#62C2FF'] },
};
const lantern = ([top, foot]: readonly [string, string], lights: number, rim = 0.9): string =>
  `<linearGradient id="paper" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${foot}"/></linearGradient>${handle}<path d="${PAPER}" fill="url(#paper)" stroke="#fff" stroke-opacity="${rim}" stroke-width="4" ${ROUND_LINES}/>${ribs}${dots(lights)}${frame}`;
const LIGHTS = { off: 0, half: 3, full: 6 } as const;
const lanternOf = (side: 'ours' | 'theirs', light: Light): Picture =>
  drawing(
    `lantern-${side}-${light}`,
    [-48, 0, 96, 112],
    lantern(papers[side][light], LIGHTS[light], light === 'off' ? 0.35 : 0.9),
    { whole: true },
  );
export const lanterns = {
  ours: { off: lanternOf('ours', 'off'), half: lanternOf('ours', 'half'), full: lanternOf('ours', 'full') },
  theirs: { off: lanternOf('theirs', 'off'), half: lanternOf('theirs', 'half'), full: lanternOf('theirs', 'full') },
};

/** Moves and scales a lantern so that it fits a board cell. */
const onBoard = (svg: string): string => group('translate(0 -45) scale(.8)', svg);
export const fireflyItems = {
  lantern: lying('item-lantern', onBoard(lantern(['#FFB59A', '#F0605C'], 0))),
  lamp: lying('item-lamp', onBoard(lantern(papers.ours.full, 6)), placed(firefly, 26, 18, 0.42)),
};

// ---- the tree and the forest around it

const leaves = (x: number, y: number, rx: number, ry: number, colour: string) =>
  oval(x, y, rx, ry, colour, rx > 30 ? 'c3' : 'c1');
const DEEP = '#2C8A7C';
const MIDDLE = '#3FAE8C';
const BRIGHT = '#74CF98';
const bark = colours.dark;
const limb = (d: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${bark[1]}" stroke-width="${width}" ${ROUND_LINES}/><path d="${d}" fill="none" stroke="#C07C58" stroke-width="${width * 0.45}" ${ROUND_LINES} transform="translate(-1 -3)"/>`;
/** y of the lanterns on the tree, from the lowest lantern to the highest. y points down. */
const LANTERN_HEIGHTS = [300, 188, 76, -36, -148, -260];
const BRANCH_LENGTH = 132;
const both = (draw: (side: -1 | 1) => string) => draw(-1) + draw(1);
const branches = LANTERN_HEIGHTS.map((y, i) =>
  both((side) => {
    const sag = (i + (side > 0 ? 1 : 0)) % 2 ? 10 : 0;
    return (
      limb(
        `M${side * 18} ${y + 62}C${side * 50} ${y + 50 + sag} ${side * 84} ${y - 16} ${side * (BRANCH_LENGTH + 20)} ${y - 2}`,
        15,
      ) +
      leaves(side * (BRANCH_LENGTH + 26), y - 8, 22, 13, i % 2 ? MIDDLE : BRIGHT) +
      leaves(side * (BRANCH_LENGTH - 26), y - 18, 18, 11, i % 2 ? BRIGHT : MIDDLE)
    );
  }),
).join('');
/** The tree is stored smaller, because it is large. The page stretches it to 500 x 930. */
const TREE_SCALE = 0.7;
const tree = drawing(
  'firefly-tree',
  [-250 * TREE_SCALE, -480 * TREE_SCALE, 500 * TREE_SCALE, 930 * TREE_SCALE],
  group(
    `scale(${TREE_SCALE})`,
    path(
      'M-34 -330C-26 -180 -50 -60 -36 80C-28 200 -44 330 -112 432C-70 424 -52 440 -30 446C-10 430 16 430 34 446C56 440 76 424 112 432C50 330 30 210 38 70C46 -70 26 -180 34 -330z',
      'dark',
      'c3',
    ) +
      '<path d="M-10 -240C-2 -90 -20 120 -30 380M14 -200C20 0 10 180 34 360" fill="none" stroke="#5B2F33" stroke-opacity=".35" stroke-width="6" stroke-linecap="round"/>' +
      branches +
      leaves(-142, -356, 104, 68, DEEP) +
      leaves(142, -356, 104, 68, DEEP) +
      leaves(0, -398, 150, 78, DEEP) +
      leaves(-84, -380, 92, 58, MIDDLE) +
      leaves(90, -376, 94, 58, MIDDLE) +
      leaves(-168, -338, 62, 38, MIDDLE) +
      leaves(170, -334, 62, 38, MIDDLE) +
      leaves(0, -340, 120, 48, BRIGHT) +
      leaves(-104, -324, 62, 34, BRIGHT) +
      leaves(106, -322, 62, 34, BRIGHT),
  ),
  { whole: true },
);

/** Draws a large soft background at a quarter of its size. */
const far = (name: string, [width, height]: readonly [number, number], svg: string) =>
  drawing(name, [0, 0, width / 4, height / 4], `<g transform="scale(.25)">${svg}</g>`, { whole: true });
const fir = (x: number, y: number, size: number, colour: string) =>
  [0, 1, 2]
    .map((skirt) => {
      const [half, foot, top] = [(130 - skirt * 30) * size, y - skirt * 92 * size, y - (170 + skirt * 88) * size];
      return `<path d="M${x} ${top}Q${x + half * 0.35} ${(top + foot) / 2} ${x + half} ${foot}Q${x} ${foot + 26 * size} ${x - half} ${foot}Q${x - half * 0.35} ${(top + foot) / 2} ${x} ${top}z" fill="${colour}"/>`;
    })
    .join('');
const wood = far(
  'firefly-wood',
  [1600, 800],
  [0, 190, 400, 610, 800, 1010, 1210, 1420, 1600].map((x, i) => fir(x, 560, 1.3 + (i % 3) * 0.25, '#5A78B8')).join('') +
    [90, 300, 520, 1090, 1300, 1510].map((x, i) => fir(x, 660, 1.2 + (i % 2) * 0.35, '#4868A6')).join('') +
    '<path d="M0 620C400 520 1200 520 1600 620V800H0z" fill="#3F7F9E"/><path d="M0 700C500 620 1100 620 1600 700V800H0z" fill="#39908F"/>',
);

/** The forest as a picture for windows, with a leafy branch at the top. */
const scene = drawing(
  'firefly-scene',
  [-259, -127, 518, 254],
  '<clipPath id="corners"><rect x="-259" y="-127" width="518" height="254" rx="20"/></clipPath><linearGradient id="night" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#4A4FA8"/><stop offset="1" stop-color="#6FA9D8"/></linearGradient><g clip-path="url(#corners)"><rect x="-259" y="-127" width="518" height="254" fill="url(#night)"/>' +
    [-250, -180, -96, -10, 84, 166, 246]
      .map((x, i) => fir(x, 74, 0.42 + (i % 3) * 0.08, i % 2 ? '#5A78B8' : '#4F6DAF'))
      .join('') +
    '<path d="M-259 76Q0 40 259 76V127H-259z" fill="#3F7F9E"/><path d="M-259 104Q0 72 259 104V127H-259z" fill="#39908F"/>' +
    limb('M-270 -104C-170 -70 -60 -88 0 -82S170 -66 270 -104', 13) +
    [-232, -84, 66, 228].map((x, i) => leaves(x, -92 - (i % 2) * 4, 24, 13, i % 2 ? MIDDLE : BRIGHT)).join('') +
    '</g>',
  { whole: true },
);

export const FOREST = 'remote/-firefly/common/textures/forest';

export const fireflyAtlases: { readonly [path: string]: AtlasPlan } = {
  [FOREST]: {
    frames: {
      ground: ground('fireflies', ['#4A4FA8', '#6FA9D8']),
      wood,
      scene,
      tree,
      ours_off: lanterns.ours.off,
      ours_half: lanterns.ours.half,
      ours_full: lanterns.ours.full,
      theirs_off: lanterns.theirs.off,
      theirs_half: lanterns.theirs.half,
      theirs_full: lanterns.theirs.full,
      firefly,
      // The lanterns and fireflies of both teams.
      end_normal: drawing(
        'firefly-teams',
        [-250, -110, 500, 220],
        placed(lanterns.ours.full, -150, -82, 1.15) +
          placed(lanterns.theirs.full, 150, -82, 1.15) +
          placed(firefly, -66, 40, 0.7) +
          placed(rival, 66, 40, 0.7),
      ),
      end_failed: drawing(
        'firefly-lost',
        [-250, -110, 500, 220],
        placed(lanterns.ours.half, -150, -82, 1.15) + placed(lanterns.theirs.full, 150, -82, 1.15),
      ),
      moon: drawing('firefly-moon', [-64, -64, 128, 128], sticker('1f315', 0, 0, 120)),
    },
  },
  'gameassets/-views/board-2/textures/board_textures': { frames: {}, rare: { firefly } },
};

export const fireflyPictures: { readonly [path: string]: Picture } = {
  'remote/-firefly/news/textures/lantern': drawing(
    'firefly-goodbye',
    [-80, -80, 160, 160],
    placed(lanterns.ours.full, -14, -70, 1.25) + placed(firefly, 50, 26, 0.6),
    { scale: 1.6 },
  ),
};

/** Returns a lantern for use inside another drawing. */
export const lanternWith = (side: 'ours' | 'theirs', light: Light, x: number, y: number, size: number): string =>
  placed(lanterns[side][light], x, y, size);
