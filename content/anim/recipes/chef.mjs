// The cook of the cooking contest.

import { shake, swarm } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { toque } from '#content/art/chef';
import { drawing, emoji, glint, oval, rect, star } from '#content/art/pictures';
import { person } from './people.mjs';

/** A pig with a cook's hat. The hat moves with the head. */
export function cook({ size = 1 } = {}) {
  const me = person({ head: '1f437', coat: 'blue', apron: 'milk', size });
  const hat = piece('hat', toque, { at: [0, 180 * size], place: [0, 213 * size], parent: 'head', scale: 1.08 });
  return { me, hat };
}

const pot = drawing(
  'soup-pot',
  [-64, -46, 128, 84],
  oval(-54, -12, 10, 8, 'dark', 'c1') +
    oval(54, -12, 10, 8, 'dark', 'c1') +
    rect(-50, -26, 100, 60, 20, 'coral', 'c2') +
    oval(0, -24, 50, 14, '#FFB23E', 'c1') +
    oval(-16, -26, 9, 5, '#FF7A2E', '') +
    oval(14, -22, 11, 5, '#FFE07A', ''),
);

/** A cook who stirs a pot. In "win" the cook jumps, and flames rise. */
export function stove() {
  const { me, hat } = cook();
  // Steam rises beside the face, so that the face stays visible.
  const steam = [-54, 54].map((x, side) =>
    swarm(`steam${side}`, [emoji('2601-fe0f', 30), emoji('2601-fe0f', 22)], { count: 2, at: [x, 80], seed: 4 + side }),
  );
  const flames = swarm('flame', [emoji('1f525', 34), star(18), emoji('1f525', 26)], { count: 8, at: [0, 70], seed: 9 });
  const stir = [
    ['armL', -1],
    ['armR', 1],
  ].map(([arm, way]) =>
    track(
      arm,
      'rotate',
      [0, 0],
      [0.6, way * 14, 'sineInOut'],
      [1.2, 0, 'sineInOut'],
      [1.8, way * 14, 'sineInOut'],
      [2.4, 0, 'sineInOut'],
    ),
  );
  return {
    view: [-110, -300, 110, 30],
    parts: [
      me,
      hat,
      piece('pot', pot, { at: [0, 0], place: [0, 44] }),
      ...steam,
      flames,
      piece('glint', glint, { at: [40, 66], alpha: 0 }),
    ],
    chains: ['idle1*', 'idle2 > idle1', 'win > idle1'],
    animations: {
      idle1: [
        me.idle(),
        me.blink(1.1),
        stir,
        ...steam.map((side, i) =>
          at(
            0.2 + i * 0.3,
            side.burst({ radius: [40, 70], time: 1.5, arc: i ? [50, 80] : [100, 130], size: [0.6, 1] }),
          ),
        ),
        length(2.4),
      ],
      idle2: [
        me.tilt(-9, { hold: 0.8 }),
        me.wave('R'),
        me.blink(0.5, 0.7),
        shake('pot', { degrees: 4, times: 4, time: 0.6 }),
        length(1.8),
      ],
      win: [
        me.hop({ height: 20 }),
        me.cheer(124, { time: 0.16, hold: 0.7 }),
        shake('pot', { degrees: 6, times: 5, time: 0.6 }),
        at(0.1, flames.burst({ radius: [60, 110], time: 0.8, fall: 40, arc: [30, 150], size: [0.8, 1.3] })),
        length(1.5),
      ],
    },
  };
}
