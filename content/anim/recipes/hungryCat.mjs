// The hungry cat with its bowl, and the vans that bring fish.

import { bob, hide, show, spin, squeeze, swarm } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { bowl, clasp, cloak, crown, fish, vans, wheel } from '#content/art/hungryCat';
import { drawing, glint, glow, placed, star } from '#content/art/pictures';
import { person } from './people.mjs';

const SIZE = 1.5;
const small = drawing('fish-portion', [-30, -30, 60, 60], placed(fish, 0, 0, 0.9));
const ball = drawing(
  'cat-ball',
  [-34, -34, 68, 68],
  '<image data-picture="1f9f6" x="-32" y="-32" width="64" height="64"/>',
);

const CROWNED = ['Crown', 'BothHave'];
const CLOAKED = ['Cloak', 'BothHave'];
const PORTIONS = ['food1', 'food2', 'food3'];

/**
 * A cat that eats fish and plays with a ball. Its clothes are skins. The origin is the foot of the bowl.
 * "RightIconIdle" shows the cat without the bowl, for icons.
 */
export function hungryCat() {
  const me = person({ head: '1f431', coat: 'mint', apron: 'milk', size: SIZE });
  const crumbs = swarm('crumb', [star(14), glint], { count: 5, at: [0, 96], seed: 8 });
  const bowls = ['bowl', ...PORTIONS];
  const portions = [
    [-34, 70],
    [34, 72],
    [0, 80],
  ];
  /** Eats one portion in three bites. `left` is the number of portions before that. */
  const eat = (left) => {
    const bites = [0.3, 0.7, 1.1];
    return [
      PORTIONS.map((name, i) =>
        i < left - 1 ? show(name) : i === left - 1 ? [track(name, 'alpha', [0, 1], [1.05, 1], [1.15, 0])] : hide(name),
      ),
      me.move(
        'head',
        'y',
        [0, 0],
        [0.22, -15, 'sineInOut'],
        ...bites.flatMap((t) => [
          [t, -20, 'sineInOut'],
          [t + 0.2, -11, 'sineInOut'],
        ]),
        [1.6, 0, 'sineInOut'],
      ),
      me.move('body', 'scaley', [0, 1], [0.25, 0.93, 'sineInOut'], [1.3, 0.93], [1.6, 1, 'sineInOut']),
      me.blink(...bites),
      bites.map((t) => event(t, 'Eating')),
      at(0.3, crumbs.burst({ radius: [30, 70], time: 0.45, arc: [20, 160], size: [0.7, 1.1] })),
      at(1.1, crumbs.burst({ radius: [30, 80], time: 0.45, arc: [20, 160], size: [0.8, 1.2] })),
      length(1.6),
    ];
  };
  return {
    view: [-130, -330, 130, 20],
    parts: [
      piece('cloak', cloak, { at: [0, 12], place: [0, -2], parent: 'body', skin: CLOAKED }),
      me,
      piece('clasp', clasp, { at: [0, 62], parent: 'body', skin: CLOAKED }),
      piece('crown', crown, { at: [0, 184], parent: 'head', skin: CROWNED }),
      piece('ball', ball, { at: [112, 34], alpha: 0 }),
      PORTIONS.map((name, i) => piece(name, small, { at: portions[i], alpha: 0 })),
      piece('bowl', bowl, { at: [0, 0] }),
      crumbs,
    ],
    chains: ['Hungry*', 'Eating3-2 > Eating2-1 > Eating1-0 > Hungry*', 'PlayBall > Hungry*', 'RightIconIdle*'],
    events: { 'Eating3-2': ['Eating'], 'Eating2-1': ['Eating'], 'Eating1-0': ['Eating'] },
    animations: {
      Hungry: [
        hide(PORTIONS),
        me.idle(2.4),
        at(0.5, me.tilt(-8, { hold: 0.8 })),
        me.blink(0.9, 1.9),
        squeeze('bowl', [1.2, 1.03, 0.97], [1.4, 1, 1]),
        length(2.4),
      ],
      'Eating3-2': eat(3),
      'Eating2-1': eat(2),
      'Eating1-0': eat(1),
      PlayBall: [
        hide(PORTIONS),
        track('ball', 'alpha', [0, 0], [0.1, 1], [1.9, 1], [2, 0]),
        track(
          'ball',
          'x',
          [0, 60],
          [0.4, 0, 'sineOut'],
          [0.9, -224, 'sineInOut'],
          [1.5, 0, 'sineInOut'],
          [2, 70, 'sineIn'],
        ),
        track(
          'ball',
          'y',
          [0, 0],
          [0.4, 0],
          [0.65, 250, 'sineOut'],
          [0.9, 0, 'sineIn'],
          [1.2, 250, 'sineOut'],
          [1.5, 0, 'sineIn'],
        ),
        track('ball', 'rotate', [0, 0], [2, -720]),
        at(0.3, me.hop({ height: 26 })),
        at(0.9, me.hop({ height: 26 })),
        at(0.3, me.cheer(110, { hold: 0.2 })),
        at(1, me.cheer(110, { hold: 0.2 })),
        length(2),
      ],
      RightIconIdle: [hide(bowls), me.idle(2.4), at(0.4, me.wave()), me.blink(0.6, 1.8), length(2.4)],
    },
  };
}

/** A van that brings fish. The skin "LittleVan" has a few fish on top, "BigVan" one giant fish. */
export function fishVan() {
  const sparks = swarm('spark', [star(22), glint], { count: 6, at: [60, 190], seed: 12 });
  const wheels = [
    ['front', -92],
    ['rear', 92],
  ];
  return {
    view: [-180, -310, 180, 10],
    skin: 'LittleVan',
    parts: [
      piece('light', glow(), { at: [60, 150], scale: 1.7, alpha: 0.6, skin: 'BigVan' }),
      joint('car', { at: [0, 0] }),
      piece('little', vans.little, { at: [0, 0], parent: 'car', skin: 'LittleVan' }),
      piece('big', vans.big, { at: [0, 0], parent: 'car', skin: 'BigVan' }),
      wheels.map(([name, x]) => piece(name, wheel, { at: [x, 30] })),
      sparks,
    ],
    chains: ['idle*'],
    animations: {
      idle: [
        bob('car', 5, { length: 0.4 }),
        at(0.4, bob('car', 5, { length: 0.4 })),
        wheels.map(([name]) => spin(name, 360, 0.8)),
        length(0.8),
      ],
    },
  };
}
