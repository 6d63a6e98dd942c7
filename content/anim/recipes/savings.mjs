// Figures of the store: the piggy bank, the stall, the tree of the growth fund, and icons of buttons at the edge of the
// screen.

import {
  appear,
  bob,
  breathe,
  fade,
  grow,
  hide,
  hop,
  land,
  ping,
  pulse,
  shake,
  show,
  squeeze,
  swarm,
  sway,
  twinkle,
} from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import {
  drawing,
  emoji,
  flash,
  glint,
  glow,
  group,
  inner,
  oval,
  path,
  rect,
  ring,
  star,
  sticker,
} from '#content/art/pictures';
import { rays } from './effects.mjs';
import { faces, headNet, person } from './people.mjs';

const night = '#5B4557';
const PIG = '1f437';
const DIAMOND = '1f48e';
const slotted = '#9C3A63';

const body = drawing(
  'pig-body',
  [-146, -118, 292, 232],
  path(
    'M112 -26Q146 -36 138 -8Q130 10 118 -4Q112 -16 130 -22',
    'none',
    '',
    'stroke="#F2709B" stroke-width="9" stroke-linecap="round"',
  ) +
    oval(0, 0, 124, 98, 'pink', 'c3') +
    `<rect x="-34" y="-93" width="68" height="15" rx="7.500" fill="${slotted}"/><rect x="-34" y="-82" width="68" height="5" rx="2.500" fill="#fff" fill-opacity=".5"/>` +
    sticker('1f338', 68, 22, 66),
  { scale: 1.6 },
);
const leg = drawing('pig-leg', [-24, -20, 48, 56], rect(-19, -14, 38, 44, 16, 'pink'), { scale: 1.6 });
const crack = (name, d) =>
  drawing(
    name,
    [-120, -110, 240, 210],
    `<path d="${d}" fill="none" stroke="#fff" stroke-width="11" stroke-linejoin="round" stroke-linecap="round" stroke-opacity=".8"/><path d="${d}" fill="none" stroke="${slotted}" stroke-width="6" stroke-linejoin="round" stroke-linecap="round"/>`,
    { scale: 1.4 },
  );
const cracks = [
  crack('crack-1', 'M24 -80L38 -48L18 -26L44 0M38 -48L68 -40'),
  crack('crack-2', 'M44 0L24 30L52 52M44 0L92 -10M18 -26L-14 -14M-20 -84L-32 -62'),
];
const shards = ['M-24 -14L12 -22L24 12L-8 20z', 'M-18 -20L20 -8L8 20L-20 10z', 'M-22 2L4 -20L22 8z'].map((d, i) =>
  drawing(`shard-${i + 1}`, [-30, -30, 60, 60], path(d, 'pink', 'c1'), { scale: 1.4 }),
);

/** Diamonds around the pig, in the order in which they appear: [x, y, size]. */
const saved = [
  [92, 12, 62],
  [-104, 14, 58],
  [134, 26, 54],
  [-142, 30, 50],
  [48, -8, 66],
  [-58, -10, 62],
  [168, 6, 58],
  [-176, 8, 56],
  [-6, -20, 70],
  [112, -18, 62],
  [-112, -20, 60],
];
const shown = [0, 3, 6, 9, saved.length];
const gemNames = saved.map((_, i) => `gem${i + 1}`);
/** Shows the diamonds for a fill level from 0 to 4. */
const filled = (level) => [show(gemNames.slice(0, shown[level])), hide(gemNames.slice(shown[level]))];

function pig({ size = 1, detail = true } = {}) {
  /** Small figures use pictures with a lower resolution. */
  const fine = (pic) => ({ ...pic, scale: pic.scale * Math.min(1, size * 1.2) });
  const places = [
    [-58, 38],
    [76, 38],
    [-20, 32],
    [42, 32],
  ];
  const head = fine(emoji(PIG, 178, { whole: true }));
  const behind = gemNames.slice(2, 4);
  const gem = (name) => {
    const [x, y, wide] = saved[gemNames.indexOf(name)];
    return piece(name, fine(emoji(DIAMOND, wide)), { at: [x, y + 20], parent: 'all', alpha: 0 });
  };
  const sparks = swarm('spark', [glint, star(28), flash], { count: 9, at: [0, 200], parent: 'all', seed: 17 });
  return {
    sparks,
    parts: [
      joint('all', { scale: size }),
      behind.map(gem),
      joint('pig', { parent: 'all' }),
      places.map((place, i) => piece(`leg${i + 1}`, fine(leg), { at: place, parent: 'pig' })),
      piece('body', fine(body), { at: [10, 30], place: [10, 122], parent: 'pig' }),
      detail ? cracks.map((pic, i) => piece(`crack${i + 1}`, pic, { at: [10, 122], parent: 'body', alpha: 0 })) : [],
      piece('drop', fine(emoji(DIAMOND, 66)), { at: [10, 214], parent: 'all', alpha: 0 }),
      joint('ears', { at: [-50, 190], parent: 'head' }),
      piece('head', head, {
        at: [-50, 60],
        place: [-50, 122],
        parent: 'body',
        mesh: headNet(faces[PIG], 'ears'),
      }),
      gemNames.filter((name) => !behind.includes(name)).map(gem),
      sparks,
    ],
    blink: (...times) => times.map((time) => at(time, track('head', 'bend', [0, 0], [0.06, 1], [0.1, 1], [0.18, 0]))),
    idle: (time = 2.4) => [breathe('body', { length: time, by: 0.025 }), sway('head', 2, { length: time })],
  };
}

/** Drops a diamond into the slot of the pig. */
const feed = (sparks) => [
  track('drop', 'alpha', [0, 1], [0.3, 1], [0.34, 0]),
  track('drop', 'y', [0, 130], [0.32, -16, 'quadIn']),
  track('drop', 'rotate', [0, -30], [0.32, 8]),
  at(0.3, squeeze('body', [0.08, 1.08, 0.9], [0.2, 0.96, 1.06], [0.34, 1, 1])),
  at(0.3, sparks.burst({ radius: [50, 100], time: 0.5, arc: [20, 160], size: [0.7, 1.1] })),
];

/**
 * Moves of a pig that breaks at the third hit. The figure needs the parts "pig", "crack1", "crack2", "ring" and "glow".
 */
export function breakable({ parts, holds = [], blink, sparks, pieces, prize }) {
  const knocked = (count) => [holds, show(['crack1', 'crack2'].slice(0, count))];
  return {
    knocked,
    knock: (count) => [
      knocked(count - 1),
      at(0.06, track(`crack${count}`, 'alpha', [0, 0], [0.02, 1])),
      squeeze('pig', [0.06, 1.14, 0.82], [0.18, 0.93, 1.1], [0.32, 1.03, 0.97], [0.46, 1, 1]),
      at(0.05, shake('pig', { degrees: 4 + count * 2, times: 4, time: 0.42 })),
      at(0.05, ping('ring', { from: 0.4, to: 2.4 })),
      at(0.06, sparks.burst({ radius: [100, 170], time: 0.5, size: [0.8, 1.2] })),
      at(
        0.06,
        pieces.burst({ radius: [120, 190], time: 0.6, fall: 180, arc: [20, 160], size: [0.35, 0.6], turn: 260 }),
      ),
      blink(0.02),
      length(0.55),
    ],
    breaks: [
      knocked(2),
      squeeze('pig', [0.1, 1.12, 0.84], [0.2, 0.86, 1.2]),
      at(0.2, [hide([...parts, 'crack1', 'crack2']), event(0, 'open')]),
      at(0.2, [ping('ring', { from: 0.5, to: 4, time: 0.4 }), fade('glow', 0.9, 0, 0.9), grow('glow', 0.5, 1.3, 0.5)]),
      at(0.2, pieces.burst({ radius: [180, 300], time: 0.9, fall: 320, arc: [0, 180], size: [0.8, 1.3], turn: 420 })),
      at(0.22, prize.burst({ radius: [170, 330], time: 1.05, fall: 260, arc: [25, 155], size: [0.8, 1.25], turn: 60 })),
      length(1.3),
    ],
  };
}

/** The large piggy bank, with animations for each fill level and for the three hits that break it. */
export function piggyBank() {
  const { parts, idle, blink, sparks } = pig();
  const pieces = swarm('piece', shards, { count: 12, at: [0, 130], seed: 31 });
  const fountain = swarm('jewel', [emoji(DIAMOND, 74), star(34)], { count: 14, at: [0, 130], seed: 23 });
  const twinkles = [
    [-150, 190],
    [156, 214],
    [-96, 262],
    [84, 270],
  ].map((place, i) => piece(`twinkle${i + 1}`, i % 2 ? flash : glint, { at: place, alpha: 0 }));
  const { knocked, knock, breaks } = breakable({
    parts: ['body', 'head', 'leg1', 'leg2', 'leg3', 'leg4'],
    holds: filled(4),
    blink,
    sparks,
    pieces,
    prize: fountain,
  });
  return {
    paper: night,
    hero: 'Full_Idle',
    view: [-270, -400, 270, 70],
    parts: [
      piece('glow', glow(), { at: [0, 130], alpha: 0, scale: 2.6 }),
      parts,
      twinkles,
      piece('ring', ring, { at: [0, 130], alpha: 0 }),
      pieces,
      fountain,
    ],
    chains: [
      'Appear > Full_Idle* > Hit1 > Hit1_Idle* > Hit2 > Hit2_Idle* > Hit3',
      'Appear2 > Normal0_Idle*',
      'Normal1_Idle*',
      'Normal2_Idle*',
      'Normal3_Idle*',
    ],
    animations: {
      Appear: [
        filled(4),
        land('pig', { height: 900, time: 0.42, heavy: 1.2 }),
        gemNames.map((name, i) => at(0.4 + (i % 4) * 0.02, hop(name, { height: 34, air: 0.2, soft: 0.6 }))),
        at(0.42, sparks.burst({ radius: [120, 200], time: 0.6, arc: [10, 170] })),
        blink(0.5),
        length(1),
      ],
      Appear2: [
        filled(0),
        appear('pig', 0.34),
        at(0.16, sparks.burst({ radius: [90, 150], time: 0.5 })),
        at(0.3, hop('pig', { height: 22 })),
        blink(0.5),
        length(0.8),
      ],
      ...Object.fromEntries([0, 1, 2, 3].map((level) => [`Normal${level}_Idle`, [filled(level), idle(), blink(1.1)]])),
      Full_Idle: [
        filled(4),
        idle(),
        blink(1.3),
        at(0.2, hop('pig', { height: 16 })),
        at(0.66, hop('pig', { height: 12 })),
        [0.1, 0.7, 1.2, 1.6].map((from, i) => twinkle(`twinkle${i + 1}`, { from, length: 0.7 })),
      ],
      Hit1: knock(1),
      Hit1_Idle: [knocked(1), idle(1.6), at(0.9, shake('pig', { degrees: 2, times: 3, time: 0.3 }))],
      Hit2: knock(2),
      Hit2_Idle: [knocked(2), idle(1.2), at(0.4, shake('pig', { degrees: 3, times: 4, time: 0.5 }))],
      Hit3: [
        breaks,
        gemNames.map((name, i) => at(0.2 + (i % 3) * 0.03, hop(name, { height: 50, air: 0.3, soft: 0.6 }))),
      ],
    },
  };
}

export function bankLight() {
  const light = rays({ size: 1.9 });
  const loopTime = 12 / 7;
  return {
    paper: night,
    view: [-375, -400, 375, 400],
    parts: [light, piece('glow', glow(), { scale: 3.2, alpha: 0.5 })],
    chains: ['Appear > Normal_Idle* > Hit123 > Hit123_Idle*'],
    animations: {
      Appear: [
        fade(light.names, 0, 1, 0.3),
        grow('rays', 0.4, 1, 0.4, 'backOut'),
        fade('glow', 0, 0.5, 0.3),
        appear('glow', 0.4),
      ],
      Normal_Idle: [light.turn(loopTime), pulse('glow', 1.06, { length: loopTime })],
      Hit123: [
        squeeze('rays', [0.08, 1.22, 1.22], [0.4, 1, 1]),
        squeeze('glow', [0.08, 1.35, 1.35], [0.4, 1, 1]),
        length(0.5),
      ],
      Hit123_Idle: [light.turn(loopTime), pulse('glow', 1.16, { length: loopTime })],
    },
  };
}

/** The small pig. "Idle0" to "Idle4" show how full it is, "Hit0" to "Hit3" drop a diamond into it. */
export function littlePig() {
  const { parts, idle, blink, sparks } = pig({ size: 0.4, detail: false });
  const levels = [0, 1, 2, 3, 4];
  return {
    shift: [0, -46],
    view: [-90, -100, 90, 62],
    parts,
    chains: [...levels.map((level) => `Idle${level}*`), 'Hit0 > Idle0*', 'Hit3 > Idle3*'],
    animations: {
      ...Object.fromEntries(
        levels.map((level) => [
          `Idle${level}`,
          [
            filled(level),
            idle(),
            blink(1.1),
            level === 4 ? [at(0.3, hop('pig', { height: 26 })), at(0.8, hop('pig', { height: 18 }))] : [],
          ],
        ]),
      ),
      ...Object.fromEntries(
        [0, 1, 2, 3].map((level) => [`Hit${level}`, [filled(level), feed(sparks), blink(0.36), length(0.9)]]),
      ),
    },
  };
}

// ---- buttons at the edge of the screen

const gestures = {
  sway: (bone) => sway(bone, 5),
  hop: (bone) => [at(0.2, hop(bone, { height: 12 })), at(0.66, hop(bone, { height: 8 })), length(2.4)],
  shake: (bone) => [at(0.4, shake(bone, { degrees: 9, times: 4, time: 0.7 })), length(2.4)],
  float: (bone) => [bob(bone, 8), sway(bone, 3)],
  roll: (bone) => [
    track(bone, 'x', [0, 0], [0.6, 5, 'sineInOut'], [1.8, -5, 'sineInOut'], [2.4, 0, 'sineInOut']),
    sway(bone, 2, { length: 1.2 }),
    at(1.2, sway(bone, 2, { length: 1.2 })),
  ],
};

/** An icon with a small movement and sparkles. `more` has small pictures in front of it: [emoji code, x, y, size]. */
export function calling(name, shown, gesture, more = []) {
  const small = more.map(([code, x, y, size], i) => piece(`more${i + 1}`, emoji(code, size), { at: [x, y] }));
  return {
    view: [-72, -72, 72, 72],
    parts: [
      piece('thing', shown, { at: [0, -44], place: [0, 0] }),
      small,
      piece('glint1', glint, { at: [36, 34], alpha: 0 }),
      piece('glint2', flash, { at: [-38, 14], alpha: 0 }),
    ],
    chains: [`${name}*`],
    animations: {
      [name]: [
        gestures[gesture]('thing'),
        more.map((_, i) => at(0.3 + i * 0.2, pulse(`more${i + 1}`, 1.14, { length: 0.8 }))),
        twinkle('glint1', { from: 0.9, length: 0.7 }),
        twinkle('glint2', { from: 1.4, length: 0.6 }),
      ],
    },
  };
}

/** Returns a copy of the picture, scaled to fit into a square of `side` pixels. */
export const small = (picture, side = 104) => {
  const [x, y, width, height] = picture.box;
  const scale = side / Math.max(width, height);
  return drawing(
    `small-${picture.name}`,
    [-side / 2, -side / 2, side, side],
    group(`scale(${scale}) translate(${-x - width / 2} ${-y - height / 2})`, inner(picture)),
  );
};

// ---- stall and tree

/** The stall with its seller and swinging lamps. */
export function stall(keeper) {
  const me = person({ ...keeper, place: [0, 66], size: 1.25 });
  const awning = drawing(
    'stall-awning',
    [-250, -70, 500, 150],
    `<clipPath id="a"><path d="M-206 -60H206L236 30Q236 62 206 62Q178 62 176 34Q172 62 147 62Q121 62 118 34Q114 62 88 62Q62 62 59 34Q55 62 29 62Q3 62 0 34Q-3 62 -29 62Q-55 62 -59 34Q-62 62 -88 62Q-114 62 -118 34Q-121 62 -147 62Q-172 62 -176 34Q-178 62 -206 62Q-236 62 -236 30z"/></clipPath><g filter="url(#c3)"><g clip-path="url(#a)"><rect x="-250" y="-70" width="500" height="150" fill="#FFF9EE"/>${[
      -4, -2, 0, 2,
    ]
      .map((i) => `<path d="M${i * 51.5 + 0} -62H${i * 51.5 + 51.5}L${(i + 1) * 59} 66H${i * 59}z" fill="#FB7263"/>`)
      .join('')}</g></g>`,
    { scale: 1.4 },
  );
  const counter = drawing(
    'stall-counter',
    [-230, -30, 460, 130],
    rect(-200, 0, 400, 92, 26, 'wood', 'c3') +
      [-140, -70, 0, 70, 140]
        .map((x) => `<path d="M${x} 24V78" stroke="#8A4B2A" stroke-opacity=".25" stroke-width="5"/>`)
        .join('') +
      rect(-220, -16, 440, 34, 17, 'gold', 'c2') +
      oval(0, 52, 40, 32, 'milk', 'c1') +
      sticker('1f381', 0, 50, 50),
    { scale: 1.4 },
  );
  const post = drawing('stall-post', [-12, -130, 24, 260], rect(-8, -124, 16, 248, 8, 'wood', 'c1'), { scale: 1.4 });
  const goods = [
    ['1f9fa', -150, 128, 84],
    ['1f9f8', -84, 122, 72],
    ['1f490', 92, 124, 78],
    ['1f36d', 156, 124, 68],
  ];
  const lamps = [-150, 150].map((x, i) => piece(`lamp${i + 1}`, emoji('1f3ee', 66), { at: [x, 296], place: [x, 262] }));
  return {
    hero: 'Idle',
    view: [-270, -430, 270, 20],
    parts: [
      [-188, 188].map((x, i) => piece(`post${i + 1}`, post, { at: [x, 210] })),
      me,
      piece('counter', counter, { at: [0, 92] }),
      goods.map(([code, x, y, size], i) =>
        piece(`goods${i + 1}`, emoji(code, size), { at: [x, y - 30], place: [x, y] }),
      ),
      lamps,
      piece('awning', awning, { at: [0, 340] }),
    ],
    chains: ['Idle*'],
    animations: {
      Idle: [
        me.idle(),
        me.blink(1.1),
        me.wave(),
        lamps.map((_, i) => sway(`lamp${i + 1}`, i ? -6 : 6)),
        goods.map((_, i) => at(0.3 + i * 0.35, hop(`goods${i + 1}`, { height: 8, soft: 0.6 }))),
        squeeze('awning', [1.2, 1.006, 0.985], [2.4, 1, 1]),
      ],
    },
  };
}

/** The tree of the growth fund, with swinging diamonds and a basket. */
export function moneyTree() {
  const trunk = drawing(
    'trunk',
    [-70, -150, 140, 300],
    path('M-26 140Q-14 40 -22 -140H22Q16 40 30 140Q54 146 58 150H-56Q-50 146 -26 140z', 'wood', 'c3'),
    { scale: 1.4 },
  );
  const crown = (name, r, tone) =>
    drawing(name, [-r - 8, -r - 8, r * 2 + 16, r * 2 + 16], oval(0, 0, r, r * 0.92, tone, 'c3'), { scale: 1.2 });
  const leaves = [
    ['crown1', 100, -104, 226],
    ['crown2', 100, 104, 226],
    ['crown3', 122, 0, 306],
    ['crown4', 96, 0, 196],
  ];
  const fruit = [
    [-118, 190, 72],
    [-34, 240, 80],
    [56, 182, 76],
    [126, 238, 72],
    [24, 340, 74],
    [-76, 306, 66],
  ];
  return {
    hero: 'idle',
    view: [-240, -440, 240, 40],
    parts: [
      piece('ground', drawing('ground', [-190, -44, 380, 80], oval(0, 0, 176, 28, 'leaf'), { scale: 1.2 }), {
        at: [0, 0],
      }),
      piece('trunk', trunk, { at: [0, 10], place: [0, 150] }),
      leaves.map(([name, r, x, y]) => piece(name, crown(name, r, 'leaf'), { at: [x, y], parent: 'trunk' })),
      fruit.map(([x, y, size], i) =>
        piece(`fruit${i + 1}`, emoji(DIAMOND, size), { at: [x, y + 24], place: [x, y], parent: 'trunk' }),
      ),
      piece('basket', emoji('1f9fa', 116), { at: [96, 4], place: [96, 46] }),
      [0, 1, 2].map((i) =>
        piece(`twinkle${i + 1}`, i % 2 ? flash : glint, {
          at: [
            [-130, 330],
            [90, 380],
            [-10, 240],
          ][i],
          alpha: 0,
        }),
      ),
    ],
    chains: ['grow > idle*'],
    animations: {
      grow: [
        track('trunk', 'scaley', [0, 0], [0.36, 1.08, 'sineOut'], [0.5, 0.97, 'sineInOut'], [0.62, 1, 'sineInOut']),
        track('trunk', 'scalex', [0, 0.4], [0.4, 1, 'backOut']),
        leaves.map(([name], i) => at(0.2 + i * 0.07, appear(name, 0.4))),
        fruit.map((_, i) => at(0.55 + i * 0.08, appear(`fruit${i + 1}`, 0.3))),
        at(0.3, appear('basket', 0.3)),
        length(1.4),
      ],
      idle: [
        sway('trunk', 1.2),
        leaves.map(([name], i) => breathe(name, { by: 0.015 + i * 0.002 })),
        fruit.map((_, i) => sway(`fruit${i + 1}`, i % 2 ? 7 : -7)),
        [0.2, 0.9, 1.5].map((from, i) => twinkle(`twinkle${i + 1}`, { from, length: 0.7 })),
      ],
    },
  };
}
