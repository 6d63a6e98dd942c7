// Figures of the golden pig event, such as the large pig that breaks at the third hit, and the small pig in the order
// bar.

import { breathe, fade, hide, hop, land, ping, show, swarm, sway, twinkle, zoom } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { MULTIPLES, pigParts, pigPlaces } from '#content/art/goldenPig';
import { drawing, emoji, flash, glint, glow, kit, oval, path, rect, ring, star, word } from '#content/art/pictures';
import { rays } from './effects.mjs';
import { breakable } from './savings.mjs';

const night = '#5B4557';
const DEEP = '#9A4E12';

const cracks = [
  'M22 -66L36 -38L16 -14L42 10M36 -38L66 -30',
  'M42 10L22 40L50 60M16 -14L-22 -6L-40 20M-24 -74L-34 -50',
].map((d, i) =>
  drawing(
    `gold-crack-${i + 1}`,
    [-110, -100, 220, 200],
    `<path d="${d}" fill="none" stroke="#fff" stroke-width="11" stroke-linejoin="round" stroke-linecap="round" stroke-opacity=".8"/><path d="${d}" fill="none" stroke="${DEEP}" stroke-width="6" stroke-linejoin="round" stroke-linecap="round"/>`,
    { scale: 1.4 },
  ),
);
const shards = ['M-24 -14L12 -22L24 12L-8 20z', 'M-18 -20L20 -8L8 20L-20 10z', 'M-22 2L4 -20L22 8z'].map((d, i) =>
  drawing(`gold-shard-${i + 1}`, [-30, -30, 60, 60], path(d, 'gold', 'c1'), { scale: 1.4 }),
);

/** Returns the parts and moves of the pig. The bone "body" moves all parts except the feet. */
function pig({ size = 1, more = [] } = {}) {
  const small = (picture) => ({ ...picture, scale: picture.scale * Math.min(1, size * 1.2) });
  const part = (name, picture, bone = {}) =>
    piece(name, small(picture), { at: pigPlaces[name], parent: 'body', ...bone });
  const ear = (name, turn) => part(name, pigParts.ear, { parent: 'head', turn });
  const eye = (name) => part(name, pigParts.eye, { parent: 'head' });
  return {
    parts: [
      joint('all', { scale: size }),
      joint('pig', { parent: 'all' }),
      ['footLeft', 'footRight'].map((name) => part(name, pigParts.foot, { parent: 'pig' })),
      piece('body', small(pigParts.body), { at: [0, 16], place: pigPlaces.body, parent: 'pig' }),
      more,
      part('handLeft', pigParts.hand, { turn: -20 }),
      part('handRight', pigParts.hand, { turn: 20 }),
      joint('head', { at: [0, 130], parent: 'body' }),
      ear('earLeft', 14),
      ear('earRight', -14),
      {
        bones: {},
        slots: { face: { bone: 'head', pic: small(pigParts.head), place: pigPlaces.head } },
      },
      eye('eyeLeft'),
      eye('eyeRight'),
    ],
    names: [
      'footLeft',
      'footRight',
      'body',
      'handLeft',
      'handRight',
      'earLeft',
      'earRight',
      'face',
      'eyeLeft',
      'eyeRight',
    ],
    blink: (...times) =>
      times.map((time) =>
        at(time, [
          ['eyeLeft', 'eyeRight'].map((name) => track(name, 'scaley', [0, 1], [0.07, 0.1], [0.11, 0.1], [0.2, 1])),
        ]),
      ),
    idle: (time = 2.4) => [
      breathe('body', { length: time, by: 0.025 }),
      sway('head', 2, { length: time }),
      sway('handLeft', 5, { length: time }),
      sway('handRight', -5, { length: time }),
    ],
  };
}

/** The large pig. It breaks at the third hit. */
export function goldPig() {
  const { parts, names, idle, blink } = pig({
    more: cracks.map((pic, i) => piece(`crack${i + 1}`, pic, { at: [6, 76], parent: 'body', alpha: 0 })),
  });
  const sparks = swarm('spark', [glint, star(26), flash], { count: 9, at: [0, 170], seed: 17 });
  const pieces = swarm('piece', shards, { count: 12, at: [0, 120], seed: 31 });
  const prize = swarm('prize', [kit('bolt', {}, { name: 'prize-bolt' }), emoji('2b50', 72)], {
    count: 16,
    at: [0, 130],
    seed: 23,
  });
  const glints = [
    [-104, 176],
    [108, 196],
    [-70, 60],
  ].map((place, i) => piece(`glint${i + 1}`, i % 2 ? flash : glint, { at: place, alpha: 0 }));
  const { knocked, knock, breaks } = breakable({ parts: names, blink, sparks, pieces, prize });
  return {
    paper: night,
    hero: 'Normal1_Idle',
    view: [-230, -330, 230, 60],
    parts: [
      piece('glow', glow(), { at: [0, 130], alpha: 0, scale: 2.6 }),
      parts,
      glints,
      piece('ring', ring, { at: [0, 130], alpha: 0 }),
      sparks,
      pieces,
      prize,
    ],
    chains: ['Appear > Normal1_Idle* > Hit1 > Hit1_Idle* > Hit2 > Hit2_Idle* > Hit3'],
    animations: {
      Appear: [
        land('pig', { height: 620, time: 0.36, heavy: 1.2 }),
        at(0.36, sparks.burst({ radius: [110, 180], time: 0.6, arc: [10, 170] })),
        blink(0.5),
        length(0.9),
      ],
      Normal1_Idle: [
        idle(),
        blink(1.3),
        [0.2, 1, 1.6].map((from, i) => twinkle(`glint${i + 1}`, { from, length: 0.7 })),
      ],
      Hit1: knock(1),
      Hit1_Idle: [knocked(1), idle(1.6), blink(0.4, 0.8)],
      Hit2: knock(2),
      Hit2_Idle: [knocked(2), idle(1.2), blink(0.3, 0.6, 0.9)],
      Hit3: breaks,
    },
  };
}

// ---- the row of multipliers, light effects and the small pig

const DISC_DISTANCE = 72;
const FIRST_DISC_X = -288;
const DISC_Y = 500;
/** Seconds until the new multiplier lights up. */
const LIGHT_SECONDS = 0.6;
const stationAt = (i) => [FIRST_DISC_X + i * DISC_DISTANCE, DISC_Y + 22 - 1.4 * (i - 4) ** 2];
const disc = (name, rim, face) =>
  drawing(
    name,
    [-36, -36, 72, 76],
    `<circle cy="4" r="32" fill="#7A2638" fill-opacity=".3"/>${oval(0, 0, 32, 32, rim, '')}${oval(0, -1, 27, 27, face, 'c1')}`,
  );
const dark = disc('way-dark', '#D6564F', '#B33E45');
const lit = disc('way-lit', '#FFFFFF', 'gold');

export function multiplierWay() {
  const [x0, y0] = stationAt(0);
  const spark = swarm('spark', [glint, flash], { count: 6, at: [x0, y0], seed: 9 });
  const line = drawing(
    'way-line',
    [-310, -30, 620, 60],
    `<path d="M-288 22Q0 -26 288 22" fill="none" stroke="#D6564F" stroke-width="14" stroke-linecap="round"/>`,
    { scale: 1 },
  );
  const stations = MULTIPLES.map((times, i) => [
    piece(`dark${i}`, dark, { at: stationAt(i), scale: 0.82 }),
    piece(`lit${i}`, lit, { at: stationAt(i), alpha: i ? 0 : 1 }),
    piece(`times${i}`, word(`×${times}`, 26, '#96283A'), { at: stationAt(i) }),
  ]);
  const lights = MULTIPLES.map((_, i) => `lit${i}`);
  const before = (count) => [show(lights.slice(0, count)), hide(lights.slice(count))];
  /** Moves a light from the first multiplier to the one with index `to`. */
  const run = (to) => {
    const keys = Array.from({ length: to + 1 }, (_, i) => [(LIGHT_SECONDS * i) / Math.max(1, to), ...stationAt(i)]);
    return [
      track('light', 'alpha', [0, 0], [0.02, 1], [LIGHT_SECONDS, 1], [LIGHT_SECONDS + 0.1, 0]),
      track('light', 'x', ...keys.map(([time, x]) => [time, x - x0])),
      track('light', 'y', ...keys.map(([time, , y]) => [time, y - y0])),
    ];
  };
  const level = (to) => {
    if (to >= MULTIPLES.length) return [before(MULTIPLES.length), length(1)];
    const [x, y] = stationAt(to);
    const there = spark.names.flatMap((name) => [track(name, 'x', [0, x - x0]), track(name, 'y', [0, y - y0])]);
    return [
      before(to),
      run(to),
      at(LIGHT_SECONDS, track(`lit${to}`, 'alpha', [0, 1]), [event(0, 'sound')]),
      at(
        LIGHT_SECONDS,
        [`lit${to}`, `times${to}`].map((name) => zoom(name, [0, 1], [0.12, 1.35, 'sineOut'], [0.3, 1, 'sineInOut'])),
      ),
      there,
      at(LIGHT_SECONDS, spark.burst({ radius: [40, 70], time: 0.5, size: [0.7, 1.1] })),
      length(LIGHT_SECONDS + 0.6),
    ];
  };
  return {
    paper: '#F08C7C',
    view: [-340, -560, 340, -450],
    parts: [
      piece('line', line, { at: [0, DISC_Y + 20] }),
      stations,
      piece('light', glow('#FFF3B8', 'way-light'), { at: [x0, y0], alpha: 0, scale: 0.5 }),
      spark,
    ],
    chains: MULTIPLES.map((_, i) => `level${i + 2}`),
    animations: Object.fromEntries(MULTIPLES.map((_, i) => [`level${i + 2}`, level(i + 1)])),
  };
}

/** Light for the pig: "light2" has rays and is shown behind it, "light1" has sparks and is shown in front of it. */
export function growLight() {
  const light = rays({ size: 1.2, alpha: 0 });
  const sparks = swarm('spark', [star(30), glint, flash], { count: 14, seed: 41 });
  return {
    paper: night,
    view: [-260, -260, 260, 260],
    parts: [light, piece('glow', glow(), { alpha: 0, scale: 2.4 }), sparks],
    chains: ['light1', 'light2'],
    animations: {
      light1: [sparks.burst({ radius: [110, 210], time: 0.9, size: [0.8, 1.4] }), length(1)],
      light2: [
        fade(light.names, 0, 1, 0.2),
        at(0.7, fade(light.names, 1, 0, 0.4)),
        light.turn(12 / 7),
        ping('glow', { from: 0.5, to: 1.3, time: 0.9 }),
        length(1.1),
      ],
    },
  };
}

/** A frame that lights up around the cell that the draw has selected. */
export function chosenCell() {
  const frame = drawing(
    'chosen-frame',
    [-116, -108, 232, 216],
    rect(-106, -98, 212, 190, 38, 'none', '').replace('/>', ' stroke="#fff" stroke-width="12"/>'),
    { scale: 1.2 },
  );
  const sparks = swarm('spark', [glint, flash, star(24)], { count: 12, seed: 13 });
  return {
    paper: '#E9BC84',
    view: [-170, -160, 170, 160],
    parts: [piece('glow', glow(), { alpha: 0, scale: 1.4 }), piece('frame', frame, { alpha: 0 }), sparks],
    chains: ['awards'],
    animations: {
      awards: [
        ping('frame', { from: 0.9, to: 1.3, time: 0.5 }),
        ping('glow', { from: 0.6, to: 1.3, time: 0.6 }),
        sparks.burst({ radius: [90, 150], time: 0.7, size: [0.8, 1.3] }),
        length(0.9),
      ],
    },
  };
}

/** The small pig in the order bar. It is happy when the player can pay for a draw. */
export function pigOfOrders() {
  const { parts, idle, blink } = pig({ size: 0.3 });
  return {
    shift: [0, -40],
    view: [-50, -60, 50, 46],
    parts,
    chains: ['Idle1*', 'Idle2*'],
    animations: {
      Idle1: [idle(), blink(1.1)],
      Idle2: [idle(), blink(1.4), at(0.2, hop('pig', { height: 44 })), at(0.7, hop('pig', { height: 30 }))],
    },
  };
}
