// Figures of the bingo event: the foil that is scratched off, and light for symbols and full rows.

import { fade, hide, ping, pulse, show, swarm } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { bingoCoin, FOIL, foil } from '#content/art/bingo';
import { confetti, drawing, flash, glint, glow, ring, star } from '#content/art/pictures';
import { rays } from './effects.mjs';

const STRIP = FOIL.wide / foil.length;
const crumbs = ['#C9C2DA', '#F4F1FA', '#DAD3E8'].map((tone, i) =>
  drawing(`crumb-${i + 1}`, [-10, -10, 20, 20], `<path d="M-7 -4L3 -7L7 3L-3 7z" fill="${tone}"/>`, { scale: 1.4 }),
);

/**
 * Foil over a card. A coin scratches it off in "idle1" to "idle3", and more slowly in "idle5". "idle4" shows new foil.
 */
export function scratchFoil() {
  const names = foil.map((_, i) => `foil${i + 1}`);
  const places = foil.map((_, i) => [(i - (foil.length - 1) / 2) * STRIP, FOIL.up * -1]);
  const bits = swarm('crumb', crumbs, { count: 14, at: [0, FOIL.up * -1], seed: 21 });
  /** Scratches off the strips of foil with the coin. `order` lists the strips by index. */
  const scratch = (order, time) => {
    const step = time / order.length;
    const reach = FOIL.high / 2 - 20;
    const path = order.flatMap((strip, i) => [
      [step * i, places[strip][0], i % 2 ? reach : -reach],
      [step * (i + 1) - 0.01, places[strip][0], i % 2 ? -reach : reach],
    ]);
    return [
      show(names),
      track('coin', 'alpha', [0, 0], [0.06, 1], [time, 1], [time + 0.12, 0]),
      track('coin', 'x', ...path.map(([moment, x]) => [moment, x, 'sineInOut'])),
      track('coin', 'y', ...path.map(([moment, , y]) => [moment, y, 'sineInOut'])),
      order.map((strip, i) => at(step * (i + 0.5), fade(names[strip], 1, 0, step * 0.6))),
      [0.15, 0.5, 0.8].map((share, i) =>
        i === 1
          ? at(time * share, bits.burst({ radius: [60, 150], time: 0.6, fall: 160, arc: [200, 340], turn: 300 }))
          : [],
      ),
      length(time + 0.14),
    ];
  };
  const rising = foil.map((_, i) => i);
  return {
    paper: '#A67FE6',
    hero: 'idle1',
    view: [-230, -150, 230, 150],
    parts: [
      foil.map((pic, i) => piece(names[i], pic, { at: places[i] })),
      bits,
      piece('coin', bingoCoin, { at: [0, FOIL.up * -1], alpha: 0, scale: 0.9 }),
    ],
    chains: ['idle4 > idle1', 'idle4 > idle2', 'idle4 > idle3', 'idle4 > idle5'],
    animations: {
      idle1: scratch(rising, 0.9),
      idle2: scratch(rising.toReversed(), 0.9),
      idle3: scratch([2, 3, 1, 4, 0, 5], 0.95),
      idle4: [names.map((name) => fade(name, 0, 1, 0.12)), hide('coin'), length(0.14)],
      idle5: scratch(rising, 1.5),
    },
  };
}

/** Light behind a symbol that was found. */
export function symbolLight() {
  const light = rays({ size: 0.62, alpha: 0 });
  return {
    paper: '#7B4FC0',
    view: [-220, -220, 220, 220],
    parts: [light, piece('glow', glow(), { alpha: 0, scale: 1.8 })],
    chains: ['idle'],
    animations: {
      idle: [
        fade(light.names, 0, 1, 0.2),
        at(1.4, fade(light.names, 1, 0, 0.3)),
        light.turn(12 / 7),
        fade('glow', 0, 0.8, 0.2),
        at(1.4, fade('glow', 0.8, 0, 0.3)),
      ],
    },
  };
}

/** Light for a symbol that has reached its position in a row. */
export function symbolHit() {
  const sparks = swarm('spark', [glint, flash, star(18)], { count: 8, seed: 33 });
  return {
    paper: '#7B4FC0',
    view: [-90, -90, 90, 90],
    parts: [piece('ring', ring, { alpha: 0 }), sparks],
    animations: {
      idle: [
        ping('ring', { from: 0.4, to: 1.1, time: 0.34 }),
        sparks.burst({ radius: [34, 66], time: 0.5, size: [0.7, 1.2] }),
        length(0.6),
      ],
    },
  };
}

/** Light and confetti over a full row. */
export function fullRow() {
  const left = swarm('paper', confetti, { count: 14, at: [0, 0], seed: 8 });
  const stars = swarm('star', [star(28), glint], { count: 8, at: [0, 0], seed: 15 });
  return {
    paper: '#7B4FC0',
    view: [-340, -130, 340, 160],
    parts: [piece('glow', glow(), { scale: [3.4, 0.7], alpha: 0 }), left, stars],
    chains: ['idle*'],
    animations: {
      idle: [
        track('glow', 'alpha', [0, 0], [0.2, 0.9], [1, 0.9], [1.2, 0]),
        pulse('glow', 1.08, { length: 1.2 }),
        left.burst({ radius: [160, 320], time: 1.1, fall: 130, arc: [10, 170], size: [1, 1.5], turn: 380 }),
        at(0.1, stars.burst({ radius: [120, 260], time: 0.9, arc: [0, 360], size: [0.8, 1.3] })),
        length(1.2),
      ],
    },
  };
}
