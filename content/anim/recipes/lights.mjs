// Figures of the mini board event: a cat that throws items, and a burst of confetti.

import { fade, ping, swarm, zoom } from '#content/anim/moves';
import { at, event, length, piece, track } from '#content/anim/skeleton';
import { confetti, flash, glint, glow, ring, star } from '#content/art/pictures';
import { person } from './people.mjs';

/** A cat that leans back and throws something in "idle2". It sends the event "ksbz" at the throw. */
export function spittingCat(looks) {
  const me = person(looks);
  return {
    view: [-120, -230, 120, 20],
    parts: [me],
    chains: ['idle1*', 'idle2 > idle1'],
    animations: {
      idle1: [me.idle(), me.blink(1.3)],
      idle2: [
        me.move('body', 'rotate', [0, 0], [0.4, 9, 'sineOut'], [0.6, 12], [0.74, -8, 'backOut'], [1.1, 0, 'sineInOut']),
        at(0.2, me.cheer(120, { time: 0.3, hold: 0.4 })),
        event(0.7, 'ksbz'),
        length(1.2),
      ],
    },
  };
}

export function burstOfGifts() {
  const papers = swarm('paper', confetti, { count: 20, seed: 19 });
  const stars = swarm('star', [star(30), glint, flash], { count: 14, seed: 6 });
  return {
    paper: '#6F7BDB',
    view: [-320, -300, 320, 300],
    parts: [piece('glow', glow(), { alpha: 0 }), piece('ring', ring, { alpha: 0 }), papers, stars],
    chains: ['idle'],
    animations: {
      idle: [
        track('glow', 'alpha', [0, 0], [0.08, 1], [0.4, 0]),
        zoom('glow', [0, 0.6], [0.3, 3.4, 'quadOut']),
        ping('ring', { from: 0.4, to: 4, time: 0.4 }),
        papers.burst({ radius: [160, 300], time: 1.1, fall: 160, size: [1, 1.6], turn: 400 }),
        stars.burst({ radius: [120, 260], time: 0.7, size: [0.9, 1.5] }),
        at(1.1, fade('glow', 0, 0, 0.1)),
        length(1.2),
      ],
    },
  };
}
