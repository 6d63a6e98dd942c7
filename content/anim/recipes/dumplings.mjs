// Figures of the dumpling event: a steaming pot, and light for rewards.

import { fade, pulse, squeeze, swarm } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { pot, steam } from '#content/art/dumplings';
import { drawing, glint, glow, placed, star } from '#content/art/pictures';
import { rays } from './effects.mjs';

const LOOP_SECONDS = 2.4;
const PUFFS = 3;

export function cookingPot() {
  const puffs = Array.from({ length: PUFFS }, (_, i) => `puff${i + 1}`);
  const drops = swarm('drop', [glint, star(18)], { count: 8, at: [0, 40], seed: 17 });
  const rise = (name, i) =>
    at((i * LOOP_SECONDS) / PUFFS, [
      track(name, 'alpha', [0, 0], [0.2, 0.85], [LOOP_SECONDS / PUFFS, 0]),
      track(name, 'y', [0, 0], [LOOP_SECONDS / PUFFS, 74, 'sineOut']),
      track(name, 'x', [0, 0], [LOOP_SECONDS / PUFFS, i % 2 ? 16 : -16, 'sineInOut']),
    ]);
  return {
    view: [-130, -100, 130, 170],
    parts: [
      piece('pot', pot, { at: [0, -78], place: [0, 0] }),
      puffs.map((name, i) => piece(name, steam, { at: [(i - 1) * 34, 52], alpha: 0 })),
      drops,
    ],
    chains: ['idle*', 'catch > idle'],
    animations: {
      idle: [puffs.map(rise), length(LOOP_SECONDS)],
      catch: [
        squeeze('pot', [0.1, 1.1, 0.86], [0.24, 0.94, 1.1], [0.4, 1.03, 0.97], [0.54, 1, 1]),
        at(0.06, drops.burst({ radius: [70, 130], time: 0.8, fall: 60, arc: [20, 160], size: [0.9, 1.4] })),
        length(1),
      ],
    },
  };
}

/** Turning rays of light, such as behind a reward. */
export function rewardRays(name) {
  const light = rays({ size: 0.5 });
  return {
    paper: '#F58E78',
    view: [-190, -190, 190, 190],
    parts: [light, piece('glow', glow(), { scale: 1.5 })],
    chains: [`${name}*`],
    animations: { [name]: [light.turn(12 / 7), pulse('glow', 1.12, { length: 12 / 7 })] },
  };
}

/** Light for a reward step that the player has reached. */
export function rungFlash() {
  const sparks = swarm('spark', [star(20), glint, star(14)], { count: 10, seed: 4 });
  return {
    paper: '#F58E78',
    view: [-110, -110, 110, 110],
    parts: [piece('glow', glow(), { alpha: 0 }), sparks],
    chains: ['idle'],
    animations: {
      idle: [
        fade('glow', 0, 1, 0.16),
        at(0.5, fade('glow', 1, 0, 0.4)),
        sparks.burst({ radius: [52, 92], time: 0.9, size: [0.9, 1.4] }),
        length(1),
      ],
    },
  };
}

/** Returns a copy of the picture in another size. The origin of the picture must be its centre. */
export const enlarged = (picture, scale) => {
  const [, , width, height] = picture.box.map((side) => side * scale);
  return drawing(`${picture.name}-x${scale}`, [-width / 2, -height / 2, width, height], placed(picture, 0, 0, scale));
};
