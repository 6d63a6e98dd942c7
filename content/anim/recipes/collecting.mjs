// Figures of the butterfly and the balloon event, such as the frenzies and the rare balloon.

import { bob, fade, hop, ping, shake, squeeze, swarm, sway, twinkle } from '#content/anim/moves';
import { at, joint, length, piece, track } from '#content/anim/skeleton';
import { balloonIn, balloonLine, naughtyBalloon, wings } from '#content/art/collecting';
import { confetti, drawing, flash, glint, glow, star } from '#content/art/pictures';
import { rays } from './effects.mjs';
import { person } from './people.mjs';

const night = '#5B4557';

/** Returns an evenly distributed number from 0 to 1 for index `i`. Each `kind` gives a different sequence. */
const spread = (i, kind) => ((i + 1) * [0.7549, 0.5698, 0.2113][kind]) % 1;

/**
 * A butterfly with wings that can beat. `name` is the name of its bone.
 * @param {string} name
 * @param {string} looks
 * @param {import('#content/anim/skeleton').Bone & { alpha?: number }} [place]
 */
function flier(name, looks, { at: place, scale = 1, parent, alpha } = {}) {
  const { left, body, right } = wings[looks];
  const wing = (side) => `${name}${side}`;
  return {
    parts: [
      joint(name, { at: place, scale, parent }),
      piece(wing('L'), left, { at: place, parent: name, alpha }),
      piece(wing('R'), right, { at: place, parent: name, alpha }),
      piece(`${name}B`, body, { at: place, parent: name, alpha }),
    ],
    slots: [wing('L'), wing('R'), `${name}B`],
    /** Beats the wings. `times` is the number of beats, `time` the seconds for all of them together. */
    beat: (times, time) =>
      ['L', 'R'].map((side) =>
        track(
          wing(side),
          'scalex',
          [0, 1],
          ...Array.from({ length: times }, (_, i) => [
            [((i + 0.5) * time) / times, 0.2, 'sineInOut'],
            [((i + 1) * time) / times, 1, 'sineInOut'],
          ]).flat(),
        ),
      ),
  };
}

/** Butterflies that cross the screen to the right and upwards. */
export function torrent() {
  const count = 20;
  const crowd = Array.from({ length: count }, (_, i) => ({
    ...flier(`b${i + 1}`, i % 3 ? 'plain' : 'colourful', { scale: 1 + spread(i, 2) }),
    name: `b${i + 1}`,
    from: spread(i, 0) * 0.6,
    height: (spread(i, 1) - 0.5) * 1000,
    sways: i % 2 ? 50 : -50,
  }));
  return {
    paper: night,
    view: [-375, -667, 375, 667],
    parts: crowd.flatMap(({ parts }) => parts),
    chains: ['Torrent'],
    animations: {
      Torrent: crowd.map(({ name, slots, from, height, sways, beat }) =>
        at(from, [
          track(name, 'x', [0, -520], [1.25, 520, 'sineInOut']),
          track(
            name,
            'y',
            [0, height - 220],
            [0.4, height - 60 + sways, 'sineInOut'],
            [0.85, height + 70 - sways, 'sineInOut'],
            [1.25, height + 240, 'sineInOut'],
          ),
          track(name, 'rotate', [0, -24], [0.6, -8, 'sineInOut'], [1.25, -30, 'sineInOut']),
          beat(6, 1.25),
          slots.map((slot) => track(slot, 'alpha', [0, 1], [1.2, 1], [1.25, 0])),
        ]),
      ),
    },
  };
}

const ribbons = [
  ['pink', 'blue'],
  ['mint', 'coral'],
  ['gold', 'plum'],
  ['blue', 'gold'],
  ['coral', 'mint'],
];
const bunch = ribbons.map(([colour, ribbon]) => balloonIn(colour, ribbon));

/** Balloons that rise over the whole screen. */
export function risingBalloons() {
  const count = 18;
  const crowd = Array.from({ length: count }, (_, i) => ({
    name: `balloon${i + 1}`,
    pic: bunch[i % bunch.length],
    x: (spread(i, 0) - 0.5) * 720,
    from: spread(i, 1) * 0.55,
    scale: 1.3 + spread(i, 2) * 1.2,
    way: i % 2 ? 26 : -26,
  }));
  const papers = swarm('paper', confetti, { count: 12, at: [0, 40], seed: 19 });
  return {
    paper: night,
    view: [-375, -667, 375, 667],
    parts: [papers, ...crowd.map(({ name, pic, x, scale }) => piece(name, pic, { at: [x, 0], scale, alpha: 0 }))],
    chains: ['idle'],
    animations: {
      idle: [
        crowd.map(({ name, from, way }) =>
          at(from, [
            track(name, 'y', [0, -860], [1.35, 860, 'sineInOut']),
            track(name, 'x', [0, 0], [0.45, way, 'sineInOut'], [0.9, -way, 'sineInOut'], [1.35, way, 'sineInOut']),
            track(name, 'rotate', [0, way / 3], [0.7, -way / 3, 'sineInOut'], [1.35, way / 3, 'sineInOut']),
            track(name, 'alpha', [0, 1], [1.3, 1], [1.35, 0]),
          ]),
        ),
        at(
          0.2,
          papers.burst({ radius: [180, 330], time: 1.1, fall: 240, arc: [10, 170], size: [1.2, 1.8], turn: 380 }),
        ),
      ],
    },
  };
}

/** A colourful butterfly that appears and beats its wings. */
export function showButterfly() {
  const me = flier('me', 'colourful', { at: [0, 90], scale: 1.9 });
  const light = rays({ at: [0, 90], size: 0.6, alpha: 0 });
  const sparks = swarm('spark', [star(24), glint, flash], { count: 9, at: [0, 90], seed: 27 });
  const beats = (time) => me.beat(Math.round(time / 0.4), time);
  return {
    paper: night,
    view: [-200, -280, 200, 80],
    parts: [light, sparks, me.parts],
    chains: ['ShowUp > Idle*'],
    animations: {
      ShowUp: [
        track('me', 'x', [0, -420], [0.5, 60, 'sineOut'], [0.8, 0, 'sineInOut']),
        track('me', 'y', [0, -160], [0.3, 60, 'sineOut'], [0.55, -10, 'sineInOut'], [0.8, 0, 'sineInOut']),
        track('me', 'rotate', [0, -30], [0.5, 14, 'sineInOut'], [0.8, 0, 'sineInOut']),
        beats(1.2),
        at(0.7, [sparks.burst({ radius: [90, 160], time: 0.5, size: [0.9, 1.5] }), fade(light.names, 0, 0.75, 0.3)]),
        length(1.2),
      ],
      Idle: [
        light.names.map((name) => track(name, 'alpha', [0, 0.75])),
        light.turn(12 / 7),
        bob('me', 8, { length: 12 / 7 }),
        me.beat(2, 12 / 7),
      ],
    },
  };
}

/** The rare balloon, which bounces and shakes. */
export function teasingBalloon() {
  const light = rays({ at: [0, 90], size: 0.6 });
  const loopTime = 12 / 7;
  return {
    paper: night,
    view: [-200, -280, 200, 80],
    parts: [
      light,
      piece('star', naughtyBalloon, { at: [0, -10], scale: 2 }),
      piece('glint1', glint, { at: [-74, 190], alpha: 0 }),
    ],
    chains: ['idle*'],
    animations: {
      idle: [
        light.turn(loopTime),
        at(0.1, hop('star', { height: 30, soft: 0.8 })),
        at(0.8, shake('star', { degrees: 9, times: 2, time: 0.5 })),
        twinkle('glint1', { from: 0.7, length: 0.7, size: 1.2 }),
        length(loopTime),
      ],
    },
  };
}

/** The rare star balloon on a board cell. `wavingLine` adds the lower part of its cord. */
export const floatingStar = () => ({
  view: [-60, -140, 60, 20],
  parts: [
    piece('star', naughtyBalloon, { at: [0, 26], scale: 0.66 }),
    piece('glint', glint, { at: [20, 84], alpha: 0 }),
  ],
  chains: ['idle*'],
  animations: {
    idle: [bob('star', 5), sway('star', 6), twinkle('glint', { from: 1, length: 0.7, size: 0.9 }), length(2.4)],
  },
});
export const wavingLine = () => ({
  view: [-40, -60, 40, 20],
  parts: [piece('line', balloonLine, { at: [0, 0], scale: 0.72 })],
  chains: ['idle*'],
  animations: { idle: [sway('line', 5), squeeze('line', [1.2, 1, 1.16], [2.4, 1, 1])] },
});

/** Ropes from the hands of a character to the balloons. */
const ropes = drawing(
  'ropes',
  [-70, -240, 140, 160],
  [
    [-44, -104, -40, -176],
    [44, -104, 42, -182],
    [44, -104, 2, -214],
  ]
    .map(([x, y, toX, toY]) => `M${x} ${y}Q${(x + toX) / 2 - 6} ${(y + toY) / 2} ${toX} ${toY}`)
    .map((d) => `<path d="${d}" fill="none" stroke="#B0683A" stroke-width="3" stroke-linecap="round"/>`)
    .join(''),
);

/** A character who flies with a bunch of balloons. The origin is between the feet. */
export function balloonist(looks) {
  const me = person({ ...looks, size: 0.9 });
  const places = [
    [-40, 176],
    [42, 182],
    [2, 214],
  ];
  const held = places.map((place, i) => piece(`held${i}`, bunch[[1, 3, 0][i]], { at: place, scale: 1.15 }));
  const hangs = places.map((_, i) => sway(`held${i}`, i - 1 ? 5 : 3));
  const puffs = swarm('puff', [star(18), glint], { count: 6, at: [0, 20], seed: 3 });
  const rises = [
    [0, 0],
    [0.16, -10, 'sineOut'],
    [0.5, 16, 'sineOut'],
    [1.1, 0, 'sineInOut'],
  ];
  return {
    view: [-130, -340, 130, 30],
    parts: [piece('ropes', ropes), held, me, puffs],
    chains: ['daiji*', 'shangshen > daiji*'],
    animations: {
      daiji: [me.raise(146, 0), me.blink(1.5), hangs, length(2.4)],
      shangshen: [
        me.raise(146, 0),
        hangs,
        ['all', 'ropes', 'held0', 'held1', 'held2'].map((bone) => track(bone, 'y', ...rises)),
        at(0.12, puffs.burst({ radius: [40, 90], time: 0.5, arc: [200, 340], size: [0.8, 1.3] })),
        length(1.5),
      ],
    },
  };
}

/** A burst of confetti and stars. */
export function flourish() {
  const papers = swarm('paper', confetti, { count: 14, seed: 41 });
  const sparks = swarm('spark', [star(22), glint, flash], { count: 8, seed: 6 });
  return {
    view: [-200, -200, 200, 200],
    parts: [piece('glow', glow(), { alpha: 0 }), papers, sparks],
    chains: ['an'],
    animations: {
      an: [
        ping('glow', { from: 0.6, to: 2, time: 0.5 }),
        papers.burst({ radius: [90, 180], time: 0.9, fall: 120, arc: [10, 170], size: [0.9, 1.4], turn: 320 }),
        sparks.burst({ radius: [80, 150], time: 0.6, size: [0.8, 1.4] }),
      ],
    },
  };
}

/** A small butterfly for entrances. With `prize` it sits on that picture. */
export const sittingButterfly = (name, { prize } = {}) => {
  const me = flier('me', 'plain', { at: prize ? [16, -14] : [0, 0], scale: prize ? 0.72 : 1.02 });
  return {
    view: [-70, -70, 70, 70],
    parts: [
      prize ? piece('prize', prize, { at: [-4, -34], place: [-4, 4] }) : [],
      me.parts,
      piece('glint', glint, { at: [-36, 32], alpha: 0 }),
    ],
    chains: [`${name}*`],
    animations: {
      [name]: [
        at(0.2, me.beat(3, 1.1)),
        bob('me', 4),
        twinkle('glint', { from: 1.4, length: 0.7, size: 0.9 }),
        length(2.4),
      ],
    },
  };
};

export const twoBalloons = () => ({
  view: [-70, -70, 70, 70],
  parts: [
    piece('back', bunch[3], { at: [16, -44], scale: 0.86 }),
    piece('front', bunch[0], { at: [-12, -46], scale: 0.96 }),
    piece('glint', glint, { at: [38, 30], alpha: 0 }),
  ],
  chains: ['idle*'],
  animations: {
    idle: [
      sway('back', -7),
      sway('front', 6),
      bob('back', 4),
      twinkle('glint', { from: 1.2, length: 0.7 }),
      length(2.4),
    ],
  },
});
export const balloonPrize = (prize) => ({
  view: [-70, -70, 70, 70],
  parts: [
    piece('prize', prize, { at: [-8, -36], place: [-8, 2] }),
    piece('front', bunch[0], { at: [26, -42], scale: 0.74 }),
    piece('glint', glint, { at: [-36, 32], alpha: 0 }),
  ],
  chains: ['idle*'],
  animations: {
    idle: [
      sway('front', 7),
      at(0.4, hop('prize', { height: 8 })),
      twinkle('glint', { from: 1.3, length: 0.7 }),
      length(2.4),
    ],
  },
});
