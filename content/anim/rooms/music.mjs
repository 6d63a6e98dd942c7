// 琴房, the music room, with a small stage. In the finished room, a chick sings.
import { drawing, group, oval, path, rect, sticker } from '#content/art/pictures';
import { roomWalls } from '#content/art/roomWalls';
import { dawns, hangs, hops, lamplight, light, prop, rises, shines } from './parts.mjs';

const BULBS = [-190, -143, -95, -48, 0, 48, 95, 143, 190];
const stage = drawing(
  'stage',
  [-250, -62, 500, 140],
  path('M-238 -8V22Q-230 50 0 56T238 22V-8z', 'dark', 'c2') +
    oval(0, -8, 238, 44, 'wood', 'c1') +
    '<path d="M-208 -14Q0 -48 208 -14M-230 0Q0 -20 230 0M-210 12Q0 14 210 12" fill="none" stroke="#7C4330" stroke-opacity=".22" stroke-width="4"/>' +
    BULBS.map((x) => {
      const y = 44 - (x / 238) ** 2 * 22;
      return `<circle cx="${x}" cy="${y}" r="17" fill="#FFE79A" fill-opacity=".32"/>${oval(x, y, 8, 8, 'gold', 'c1')}`;
    }).join(''),
);

/** One side of the stage curtain. `side` is 1 for the left side and -1 for the right side. */
const drape = (side) =>
  group(
    `scale(${side} 1)`,
    path('M-318 -30H-176Q-186 120 -232 246Q-240 284 -226 330Q-214 470 -212 640Q-262 656 -318 640z', 'coral', 'c3') +
      '<path d="M-292 0Q-288 160 -276 250M-256 0Q-252 140 -254 236M-216 0Q-220 110 -242 226M-280 310Q-288 480 -288 620M-252 310Q-248 480 -250 624" fill="none" stroke="#96283A" stroke-opacity=".26" stroke-width="8" stroke-linecap="round"/>' +
      rect(-306, 254, 88, 26, 13, 'gold', 'c1'),
  );
const SWAGS = [-240, -120, 0, 120, 240];
const curtain = drawing(
  'velvet-curtain',
  [-330, -60, 660, 730],
  drape(1) +
    drape(-1) +
    rect(-326, -56, 652, 34, 14, 'gold', 'c1') +
    SWAGS.map(
      (x) =>
        path(`M${x - 66} -44H${x + 66}Q${x + 62} 60 ${x} 62T${x - 66} -44z`, 'coral', 'c2') +
        `<path d="M${x - 40} -30Q${x} 44 ${x + 40} -30" fill="none" stroke="#96283A" stroke-opacity=".22" stroke-width="7"/>`,
    ).join(''),
  { scale: 1.2 },
);
const fringe = drawing(
  'fringe',
  [-330, -60, 660, 170],
  SWAGS.map(
    (x) =>
      `<path d="M${x - 60} 6Q${x - 40} 66 ${x} 66T${x + 60} 6" fill="none" stroke="#FFC547" stroke-width="10" stroke-linecap="round" filter="url(#c1)"/>`,
  ).join('') +
    [-300, -180, -60, 60, 180, 300]
      .map(
        (x) => oval(x, 8, 13, 13, 'gold', 'c1') + path(`M${x - 9} 20H${x + 9}L${x + 14} 62H${x - 14}z`, 'gold', 'c1'),
      )
      .join(''),
);

const chandelier = drawing(
  'chandelier',
  [-118, -10, 236, 250],
  '<path d="M0 0V120M0 110L-92 168M0 110L92 168" stroke="#D9962C" stroke-width="6" stroke-linecap="round"/>' +
    oval(0, 106, 15, 15, 'gold', 'c1') +
    path('M-100 166Q0 214 100 166L92 186Q0 230 -92 186z', 'gold', 'c1') +
    [
      [-92, 160],
      [-48, 178],
      [0, 184],
      [48, 178],
      [92, 160],
    ]
      .map(
        ([x, y]) =>
          rect(x - 7, y - 34, 14, 32, 6, 'milk', 'c1') +
          path(`M${x} ${y - 62}Q${x + 12} ${y - 44} ${x} ${y - 34}Q${x - 12} ${y - 44} ${x} ${y - 62}z`, 'gold', 'c1'),
      )
      .join('') +
    [-60, 0, 60].map((x) => oval(x, x ? 212 : 222, 7, 10, '#EAF6FF', 'c1')).join(''),
);

const KEYS = Array.from({ length: 12 }, (_, i) => i);
const piano = drawing(
  'grand-piano',
  [-196, -296, 392, 306],
  [-128, 20, 142].map((x) => rect(x - 9, -84, 18, 80, 7, 'milk', 'c1') + oval(x, -5, 11, 8, 'gold', 'c1')).join('') +
    path('M-96 -150L-30 -276Q-20 -290 0 -288Q150 -276 172 -150z', 'milk', 'c2') +
    '<path d="M-74 -156L-18 -262Q-12 -270 0 -268Q132 -258 152 -156z" fill="#F3D6BE"/><path d="M-30 -168L8 -246M0 -166L38 -240M32 -164L70 -228M66 -162L100 -210" stroke="#FFF7E8" stroke-width="4" stroke-linecap="round"/>' +
    rect(86, -236, 9, 92, 4, 'gold', 'c1') +
    path(
      'M-172 -152H110Q182 -152 184 -116Q184 -84 116 -80H-172Q-186 -80 -186 -92V-140Q-186 -152 -172 -152z',
      'milk',
      'c2',
    ) +
    rect(-188, -118, 150, 34, 8, 'milk', 'c1') +
    `<rect x="-182" y="-116" width="138" height="20" rx="4" fill="#FFFDF8"/>${KEYS.map((i) => `<path d="M${-182 + i * 11.5} -116v20" stroke="#D8C6BE" stroke-width="1.500"/>${[2, 6, 9].includes(i) ? '' : `<rect x="${-179 + i * 11.5 + 5}" y="-116" width="6" height="12" rx="1.500" fill="#4A2A3C"/>`}`).join('')}` +
    '<path d="M-30 -92H120Q164 -94 170 -112" fill="none" stroke="#FFC547" stroke-width="5" stroke-linecap="round"/>',
);
const score = drawing(
  'score',
  [-52, -78, 104, 84],
  path('M-46 -66Q-22 -76 0 -64V-2Q-22 -14 -46 -4z', 'milk', 'c1') +
    path('M46 -66Q22 -76 0 -64V-2Q22 -14 46 -4z', 'milk', 'c1') +
    '<path d="M-38 -52Q-22 -58 -8 -52M-38 -40Q-22 -46 -8 -40M-38 -28Q-22 -34 -8 -28M38 -52Q22 -58 8 -52M38 -40Q22 -46 8 -40M38 -28Q22 -34 8 -28" fill="none" stroke="#815D6C" stroke-width="3"/>',
);

const phonograph = drawing(
  'phonograph',
  [-104, -346, 220, 356],
  rect(-72, -146, 144, 146, 18, 'wood') +
    rect(-58, -130, 116, 74, 12, 'dark', 'c1') +
    [-44, -26, -8, 10, 28]
      .map((x) => `<rect x="${x}" y="-122" width="9" height="58" rx="4" fill="#C98654"/>`)
      .join('') +
    oval(0, -30, 9, 9, 'gold', 'c1') +
    oval(-6, -156, 58, 13, 'dark', 'c1') +
    oval(-6, -158, 17, 5, 'coral', '') +
    path('M28 -152Q64 -180 52 -222L30 -232Q36 -190 12 -164z', 'gold', 'c1') +
    path('M30 -224Q-40 -214 -84 -262Q-96 -322 -40 -338Q30 -348 74 -312Q104 -276 54 -222z', 'gold', 'c2') +
    '<ellipse cx="-16" cy="-290" rx="60" ry="38" transform="rotate(-14 -16 -290)" fill="#A8641C" fill-opacity=".55"/>',
);
const disc = (x, y, size, colour) =>
  oval(x, y, size, size, '#4B3A5E', 'c1') +
  `<circle cx="${x}" cy="${y}" r="${size * 0.72}" fill="none" stroke="#fff" stroke-opacity=".2" stroke-width="3"/>` +
  oval(x, y, size * 0.36, size * 0.36, colour, '') +
  `<circle cx="${x}" cy="${y}" r="4" fill="#FFF7E8"/>`;
const records = drawing(
  'records',
  [-70, -96, 150, 102],
  disc(34, -44, 38, 'mint') +
    disc(-4, -44, 40, 'gold') +
    disc(-26, -40, 36, 'coral') +
    rect(-60, -24, 128, 24, 9, 'wood', 'c1'),
);

const pouf = (name, x, colour) =>
  drawing(
    name,
    [-70 + x, -76, 140, 84],
    rect(x - 58, -62, 116, 60, 26, colour) +
      `<path d="M${x - 50} -32Q${x} -20 ${x + 50} -32" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="5"/>` +
      oval(x, -60, 56, 13, colour, 'c1') +
      oval(x, -62, 7, 4, 'gold', 'c1'),
  );

const cello = drawing('cello', [-76, -214, 152, 222], group('rotate(-38 0 -104)', sticker('1f3bb', 0, -104, 196)));

const note = (colour, double) =>
  drawing(
    `note-${colour}-${double ? 2 : 1}`,
    [-30, -44, 64, 60],
    double
      ? path('M-16 2V-34L24 -42V-6H17V-27L-9 -22V2z', colour, 'c1') +
          oval(-17, 3, 10, 8, colour, 'c1') +
          oval(16, -5, 10, 8, colour, 'c1')
      : path('M-3 4V-40H4Q6 -26 20 -20Q22 -10 16 -2Q16 -14 4 -18V4z', colour, 'c1') + oval(-6, 5, 11, 9, colour, 'c1'),
  );

export const music = {
  walls: roomWalls('dusk'),
  objects: {
    curtain: [[[curtain, [0, 0], { entry: 'drop' }]], [[fringe, [0, 0], { entry: 'drop' }]]],
    lamp: [
      [
        [lamplight, [0, -160], { ...shines, scale: 2.3 }],
        [chandelier, [0, 20], hangs],
      ],
    ],
    stage: [[[stage, [0, 0], { entry: 'pop' }]]],
    phono: [[[phonograph, [0, 0]]], [[records, [496, -196]]]],
    drum: [[[prop('1f941', 122), [0, 0]]], [[cello, [20, 104], { z: 1 }]]],
    piano: [
      [[piano, [0, 0]]],
      [
        [score, [-96, 146]],
        [prop('1f339', 74), [118, 146], { idle: 'sway' }],
      ],
      [
        [
          light('spotlight', [-250, -560, 500, 620], 'M-30 -560H30L210 20Q0 60 -210 20z', '#FFF3C4', 0.3),
          [0, 0],
          { ...dawns, z: 5 },
        ],
        [prop('1f424', 64), [20, 146], { idle: hops(4.8, 0.5, 1, 2.9) }],
        ...[
          [note('gold', false), -130, 190, -50],
          [note('pink', true), -40, 210, 40],
          [note('mint', false), 70, 220, 60],
          [note('gold', true), 150, 190, -40],
        ].map(([picture, x, y, way], i) => [
          picture,
          [x, y],
          { ...dawns, alpha: 0, idle: rises(9.6, i * 2.2, [way, 170], 2.8) },
        ]),
      ],
    ],
    seat: [
      [
        [pouf('pouf-coral', 0, 'plum'), [-74, 6]],
        [pouf('pouf-gold', 0, 'gold'), [70, 0]],
      ],
    ],
  },
};
