// What happens around the lucky cat when its order is done.
import { emoji, glint, glow, star } from '#content/art/pictures';
import { ping, swarm } from './moves.mjs';
import { at, length, piece } from './skeleton.mjs';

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

export const fortunateCatFigures = { 'remote/-activity/fortunateCat/spine/cat_spine': coinShower };
