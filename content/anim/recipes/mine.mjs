// Figures of the gem mine event: the pickaxe, breaking ice, and the light of gems.

import { fade, ping, shake, swarm, zoom } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { iceBlock } from '#content/art/gemMine';
import { drawing, emoji, flash, glint, glow, path, ring, star } from '#content/art/pictures';
import { rays } from './effects.mjs';

/** Seconds until the pickaxe hits the ice. For the last block over a gem, it swings slowly (`SLOW_HIT_TIME`). */
const QUICK_HIT_TIME = 0.2;
const SLOW_HIT_TIME = 1.1;

/** A pickaxe that swings quickly in "kuai" and slowly in "man". */
export function pickaxe() {
  const swing = (...keys) => track('pickaxe', 'rotate', [0, -30], ...keys);
  return {
    view: [-90, -100, 160, 130],
    parts: [piece('pickaxe', emoji('26cf-fe0f', 116), { at: [103, -37], place: [53, 5], alpha: 0 })],
    animations: {
      kuai: [
        fade('pickaxe', 0, 1, 0.06),
        swing([0.08, -46, 'sineOut'], [QUICK_HIT_TIME, 14, 'quadIn'], [0.34, -8, 'quadOut'], [0.5, -4, 'sineInOut']),
        at(0.34, fade('pickaxe', 1, 0, 0.16)),
      ],
      man: [
        fade('pickaxe', 0, 1, 0.12),
        swing(
          [0.3, 4, 'sineInOut'],
          [0.42, -2, 'sineInOut'],
          [0.86, -74, 'sineInOut'],
          [0.96, -78, 'sineOut'],
          [SLOW_HIT_TIME, 16, 'quadIn'],
          [1.28, -6, 'quadOut'],
          [1.5, 0, 'sineInOut'],
        ),
        at(1.3, fade('pickaxe', 1, 0, 0.2)),
      ],
    },
  };
}

const crack = drawing(
  'ice-crack',
  [-40, -40, 80, 80],
  '<path d="M2 -6L-12 -22M2 -6L22 -20M2 -6L-6 14L-24 20M-6 14L10 28M2 -6L26 6" fill="none" stroke="#fff" stroke-width="4.5" stroke-linecap="round" stroke-linejoin="round"/>',
);
const bits = [
  ['M-14 -8L4 -15L15 2L-2 14z', '#CFF0FF'],
  ['M-12 -12L13 -6L4 13z', '#8FD3FA'],
  ['M-10 -4L6 -11L11 8L-7 10z', '#FFFFFF'],
].map(([d, colour], i) =>
  drawing(`ice-bit-${i}`, [-18, -18, 36, 36], path(d, colour, 'c1', 'stroke-linejoin="round"'), { scale: 1.6 }),
);

/** A block of ice that breaks. In "ssman" it shakes and cracks first. */
export function breakingIce() {
  const chips = swarm('chip', bits, { count: 10, seed: 23 });
  const sparks = swarm('spark', [flash, glint], { count: 6, seed: 5 });
  const breaks = (time, strong) => [
    track('block', 'alpha', [0, 1], [time, 0, 'step']),
    at(time, [
      chips.burst({ radius: strong ? [50, 104] : [34, 76], time: 0.55, fall: 90, size: [0.7, 1.3], turn: 260 }),
      ping('dust', { from: 0.4, to: strong ? 1.2 : 0.8, time: 0.34 }),
    ]),
  ];
  return {
    view: [-110, -120, 110, 110],
    parts: [
      piece('block', iceBlock),
      piece('crack', crack, { alpha: 0 }),
      piece('dust', glow('#C9EEFF', 'dust'), { alpha: 0 }),
      chips,
      sparks,
    ],
    animations: {
      sskuai: [breaks(QUICK_HIT_TIME, false)],
      ssman: [
        at(0.3, [
          shake('block', { degrees: 3, time: 0.24 }),
          track('crack', 'alpha', [0, 1], [SLOW_HIT_TIME - 0.3, 0, 'step']),
        ]),
        breaks(SLOW_HIT_TIME, true),
        at(SLOW_HIT_TIME + 0.04, sparks.burst({ radius: [50, 100], time: 0.5, size: [0.8, 1.3] })),
      ],
    },
  };
}

/** A short flash with sparks for a found gem. */
export function shine() {
  const sparks = swarm('spark', [glint, flash, star(22)], { count: 10, seed: 31 });
  return {
    view: [-130, -130, 130, 130],
    parts: [piece('glow', glow(), { alpha: 0 }), piece('ring', ring, { alpha: 0 }), sparks],
    animations: {
      idle: [
        ping('ring', { to: 1.7, time: 0.36 }),
        ping('glow', { from: 0.5, to: 1.3, time: 0.6 }),
        sparks.burst({ radius: [60, 116], time: 0.7, size: [0.7, 1.3] }),
        length(0.8),
      ],
    },
  };
}

/** Light behind a gem that was found. */
export function gemLight() {
  const light = rays({ size: 0.56 });
  return {
    view: [-200, -200, 200, 200],
    parts: [light, piece('glow', glow(), { scale: 1.5 })],
    chains: ['Hit3*'],
    animations: {
      Hit3: [light.turn(12 / 7), zoom('glow', [0, 1], [6 / 7, 1.08, 'sineInOut'], [12 / 7, 1, 'sineInOut'])],
    },
  };
}
