// Light for a jigsaw piece that is put in the right position, and for the finished jigsaw.

import { fade, ping, swarm, zoom } from '#content/anim/moves';
import { at, length, piece } from '#content/anim/skeleton';
import { confetti, flash, glint, glow, ring, star } from '#content/art/pictures';

export function jigsawLight() {
  const sparks = swarm('spark', [glint, flash], { count: 10, seed: 9 });
  const joy = swarm('joy', [...confetti, star(34)], { count: 26, seed: 4 });
  return {
    view: [-340, -340, 340, 340],
    paper: '#7FBDF2',
    parts: [piece('glow', glow(), { alpha: 0, scale: 5 }), piece('ring', ring, { alpha: 0 }), sparks, joy],
    animations: {
      an: [
        ping('ring', { from: 0.6, to: 2.4, time: 0.3 }),
        sparks.burst({ radius: [70, 130], time: 0.4 }),
        length(0.5),
      ],
      an2: [
        fade('glow', 0, 0.9, 0.35),
        zoom('glow', [0, 0.6], [0.35, 1, 'quadOut'], [1.05, 1.3, 'sineInOut']),
        at(0.35, joy.burst({ radius: [190, 330], time: 0.8, fall: 90 })),
        at(0.7, fade('glow', 0.9, 0, 0.35)),
        length(1.2),
      ],
    },
  };
}
