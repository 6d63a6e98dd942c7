// Figures of the lucky cat event, by asset path.

import { bob, ping, swarm } from '#content/anim/moves';
import { at, length, piece } from '#content/anim/skeleton';
import { emoji, glint, glow, star } from '#content/art/pictures';
import { person } from './recipes/people.mjs';

function coinShower() {
  const coins = swarm('coin', [emoji('1fa99', 30), star(22), glint], { count: 10, at: [0, 0], seed: 17 });
  return {
    view: [-90, -90, 90, 90],
    parts: [piece('light', glow('#FFD257', 'lucky'), { alpha: 0 }), coins],
    chains: ['an'],
    animations: {
      an: [
        ping('light', { from: 0.3, to: 0.9, time: 0.4 }),
        at(0.06, coins.burst({ radius: [40, 80], time: 0.6, fall: 50, arc: [20, 160], size: [0.8, 1.2] })),
        length(0.8),
      ],
    },
  };
}

/** A cat with a coin. It waves and jumps. */
function luckyCat() {
  const cat = person({ head: '1f431', coat: 'coral', apron: 'gold' });
  const coins = swarm('coin', [emoji('1fa99', 34), star(22), glint], { count: 9, at: [0, 210], seed: 11 });
  return {
    view: [-110, -290, 110, 20],
    parts: [
      piece('light', glow('#FFD257', 'lucky'), { at: [0, 110], scale: 1.5, alpha: 0.5 }),
      cat,
      piece('crown', emoji('1f451', 56), { at: [0, 188], parent: 'head' }),
      piece('held', emoji('1fa99', 62), { at: [-34, 50], parent: 'body' }),
      coins,
    ],
    chains: ['idle*'],
    animations: {
      idle: [
        cat.wave('R'),
        at(1.5, cat.hop({ height: 18 })),
        cat.blink(0.9, 2.6),
        bob('held', 4),
        at(1.6, coins.burst({ radius: [70, 130], time: 0.9, fall: 70, arc: [10, 170], size: [0.8, 1.2] })),
        length(3.6),
      ],
    },
  };
}

export const fortunateCatFigures = {
  'remote/-activity/fortunateCat/spine/cat_spine': coinShower,
  'remote/-activity/fortunateCat/spine/lucky_cat': luckyCat,
};
