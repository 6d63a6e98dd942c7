// Figures of the sea wheel event: sea animals, an octopus, the light on the rings, and a whirlpool.

import { bob, breathe, hop, ping, spin, squeeze, swarm, sway, zoom } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { emoji, flash, glint, glow } from '#content/art/pictures';
import { bubble, ringLight, whirlpool } from '#content/art/seaWheel';

const LOOP_SECONDS = 19.2;
/** Distance from the centre of the screen at which sea animals appear and disappear. */
const OFFSCREEN_X = 620;

/** Sea animals that cross the screen: [emoji code, size, y, start in seconds, duration in seconds, direction]. */
const swimmers = [
  ['1f41f', 88, -436, 0.6, 9, -1],
  ['1f421', 64, 356, 3.4, 7.6, -1],
  ['1f422', 96, 300, 8.8, 10, -1],
  ['1f41f', 56, -470, 11, 7.4, -1],
];

/** Distance from the centre of the screen at which bubbles appear and disappear. */
const OFFSCREEN_Y = 840;
const RISES_PER_LOOP = 3;
/** Bubbles: [x, height at the start from 0 (bottom) to 1 (top), size]. */
const columns = [
  [-334, 0.1, 0.6],
  [-262, 0.62, 1],
  [-96, 0.36, 0.5],
  [74, 0.84, 0.8],
  [268, 0.24, 0.55],
  [340, 0.55, 1.1],
];
const rise = (name, begins) => {
  const [time, way] = [LOOP_SECONDS / RISES_PER_LOOP, OFFSCREEN_Y * 2];
  const first = time * (1 - begins);
  return track(
    name,
    'y',
    [0, way * begins],
    ...Array.from({ length: RISES_PER_LOOP }, (_, i) => [
      [first + i * time, way],
      [first + i * time + 0.001, 0, 'step'],
    ]).flat(),
    [LOOP_SECONDS, way * begins],
  );
};

/** Sea animals and bubbles behind the wheel, on the whole screen. */
export function sea() {
  const fish = swimmers.map(([code, size, y], i) => piece(`fish${i + 1}`, emoji(code, size), { at: [0, y], alpha: 0 }));
  const rising = columns.map(([x, , size], i) =>
    piece(`bubble${i + 1}`, bubble, { at: [x, -OFFSCREEN_Y], scale: size }),
  );
  return {
    view: [-375, -667, 375, 667],
    paper: '#5DB7DD',
    parts: [rising, fish],
    chains: ['idle*'],
    animations: {
      idle: [
        swimmers.map(([, , , from, time, way], i) =>
          at(
            from,
            track(`fish${i + 1}`, 'x', [0, -OFFSCREEN_X * way], [time, OFFSCREEN_X * way]),
            track(`fish${i + 1}`, 'alpha', [0, 1], [time, 1], [time + 0.01, 0]),
            [0, 1, 2].map((turn) => at((turn * time) / 3, bob(`fish${i + 1}`, 16, { length: time / 3 }))),
          ),
        ),
        columns.map(([, begins], i) => rise(`bubble${i + 1}`, begins)),
        length(LOOP_SECONDS),
      ],
    },
  };
}

/** An octopus. It sways quickly in "turn" and jumps in "win". */
export function keeper() {
  const bubbles = swarm('bubble', [bubble], { count: 7, seed: 11 });
  return {
    view: [-90, -110, 90, 70],
    paper: '#5DB7DD',
    parts: [bubbles, piece('octopus', emoji('1f419', 132), { at: [0, -60], place: [0, 0] })],
    chains: ['idle*', 'turn*', 'win > idle*'],
    animations: {
      idle: [breathe('octopus', { by: 0.04 }), sway('octopus', 3), length(2.4)],
      turn: [sway('octopus', 9, { length: 0.6 }), squeeze('octopus', [0.3, 1.05, 0.94], [0.6, 1, 1]), length(0.6)],
      win: [
        hop('octopus', { height: 30 }),
        at(0.55, hop('octopus', { height: 20 })),
        at(0.1, bubbles.burst({ radius: [60, 110], time: 0.9, arc: [20, 160], size: [0.5, 1] })),
        length(1.2),
      ],
    },
  };
}

const lights = [ringLight(305, 92), ringLight(202, 98), ringLight(92, 84)];

/** Light for the three rings of the wheel. "light1" to "light3" each light up one ring. */
export function turntableLight() {
  return {
    view: [-380, -380, 380, 380],
    paper: '#1F6FA6',
    parts: lights.map((light, i) => piece(`ring${i + 1}`, light, { alpha: 0 })),
    animations: Object.fromEntries(
      lights.map((_, i) => [
        `light${i + 1}`,
        [
          track(`ring${i + 1}`, 'alpha', [0, 0], [0.16, 1, 'quadOut'], [0.34, 0.35], [0.52, 1], [0.8, 0, 'quadIn']),
          zoom(`ring${i + 1}`, [0, 0.97], [0.16, 1, 'backOut'], [0.8, 1]),
        ],
      ]),
    ),
  };
}

/** A whirlpool that covers the wheel for a moment. */
export function seaChange() {
  const bubbles = swarm('bubble', [bubble], { count: 18, seed: 29 });
  const sparks = swarm('spark', [glint, flash], { count: 14, seed: 3 });
  return {
    view: [-400, -400, 400, 400],
    paper: '#1F6FA6',
    parts: [
      piece('whirl', whirlpool, { alpha: 0 }),
      piece('glow', glow('#BFF6FF', 'sea-glow'), { alpha: 0 }),
      bubbles,
      sparks,
    ],
    animations: {
      start: [
        zoom('whirl', [0, 0.1], [0.85, 2.15, 'cubicOut'], [1.7, 2.2], [2.5, 0.2, 'quadIn']),
        track('whirl', 'alpha', [0, 0], [0.25, 1], [2.2, 1], [2.5, 0]),
        spin('whirl', -900, 2.5),
        at(0.5, bubbles.burst({ radius: [160, 380], time: 1.4, size: [0.7, 1.8], late: 0.5 })),
        at(
          2.3,
          ping('glow', { from: 1, to: 4, time: 0.6 }),
          sparks.burst({ radius: [120, 340], time: 0.7, size: [1, 1.8] }),
        ),
        length(3),
      ],
    },
  };
}
