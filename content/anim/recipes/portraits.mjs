// Large portraits of a character with a strong emotion, shown by posture, symbols and tears.

import { appear, bob, breathe, fade, pulse, squeeze, swarm, sway } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { emoji, kit, puff } from '#content/art/pictures';
import { person, scowl } from './people.mjs';

const thirds = (move) => [0, 0.8, 1.6].map((from) => at(from, move));

/** The emotions. `pose` is the posture in "Idle" and "Exit", as a list of [bone, property, value]. */
const moods = {
  Doubt: {
    medal: 'blue',
    signs: [
      ['2753', -128, 150, 84],
      ['2753', 132, 186, 62],
    ],
    pose: [],
    idle: (me) => [
      track('head', 'rotate', [0, 0], [0.4, 8, 'backOut'], [1.5, 8], [1.9, 0, 'sineInOut']),
      breathe('body'),
      me.blink(0.9, 2),
      bob('sign1', 9),
      bob('sign2', -9),
      sway('sign1', 9),
      sway('sign2', 9),
    ],
  },
  Angry: {
    medal: 'coral',
    signs: [['1f4a2', 116, 168, 78]],
    isCross: true,
    pose: [
      ['armL', 'rotate', -34],
      ['armR', 'rotate', 34],
    ],
    idle: (me, { steam }) => [
      thirds([breathe('body', { length: 0.8, by: 0.035 }), pulse('sign1', 1.22, { length: 0.8 })]),
      at(0.1, me.shake({ degrees: 4, times: 8, time: 1 })),
      me.blink(1.5),
      at(0.3, steam.burst({ radius: [80, 120], time: 0.9, arc: [30, 150], size: [0.25, 0.45], turn: 30 })),
    ],
  },
  Cry: {
    medal: 'plum',
    signs: [['1f494', 126, 170, 76]],
    // The hands cover the mouth.
    armsInFront: true,
    pose: [
      ['head', 'rotate', -4],
      ['head', 'y', -4],
      ['head', 'bend', 0.8],
      ['armL', 'rotate', 141],
      ['armR', 'rotate', -141],
    ],
    idle: () => [
      thirds([
        breathe('body', { length: 0.8, by: 0.025 }),
        track('head', 'y', [0, 0], [0.2, -5, 'sineInOut'], [0.4, 1, 'sineInOut'], [0.8, 0, 'sineInOut']),
      ]),
      pulse('sign1', 1.1, { length: 2.4 }),
      thirds(
        [
          ['armL', 7],
          ['armR', -7],
        ].map(([arm, degrees]) =>
          track(
            arm,
            'rotate',
            [0, 0],
            [0.2, degrees, 'sineInOut'],
            [0.5, -degrees, 'sineInOut'],
            [0.8, 0, 'sineInOut'],
          ),
        ),
      ),
      // Two tears at a time, three times.
      [0, 1, 2].map((i) =>
        at(
          i * 0.8,
          [
            ['tearL', -1],
            ['tearR', 1],
          ].map(([side, way]) => {
            const tear = `${side}${i + 1}`;
            return [
              track(tear, 'x', [0, 0], [0.7, way * 30]),
              track(tear, 'y', [0, 0], [0.2, 5, 'quadOut'], [0.7, -84, 'quadIn']),
              track(tear, 'alpha', [0, 1], [0.55, 1], [0.7, 0]),
            ];
          }),
        ),
      ),
    ],
  },
};

/** The origin is the centre of the portrait. */
export function portrait({ looks, mood }) {
  const { medal, signs, pose, idle, armsInFront, isCross = false } = moods[mood];
  const place = [0, -214];
  const me = person({ ...looks, place, size: 1.75, armsInFront });
  const tears = [
    ['tearL', -17],
    ['tearR', 17],
  ].map(([name, x]) => swarm(name, [emoji('1f4a7', 22)], { count: 3, at: [x, place[1] + 112], parent: 'head' }));
  const cross = isCross ? scowl(place) : [];
  const face = [...me.pictures, ...cross.flatMap(({ slots }) => Object.keys(slots))];
  const steam = swarm('steam', [puff], { count: 6, at: [0, place[1] + 190], parent: 'head', seed: 149 });
  const names = signs.map((_, i) => `sign${i + 1}`);
  const held = pose.map(([bone, prop, value]) => track(bone, prop, [0, value]));
  return {
    paper: '#5B4557',
    view: [-260, -260, 260, 260],
    hero: 'Idle',
    parts: [
      piece('medal', kit(`medal-${medal}`, {}, { scale: 5 }), { scale: 4.7 }),
      steam,
      me,
      cross,
      tears,
      signs.map(([code, x, y, size], i) => piece(names[i], emoji(code, size), { at: [x, y] })),
    ],
    chains: ['Enter > Idle* > Exit'],
    animations: {
      Enter: [
        appear('medal', 0.36),
        at(0.1, [
          fade(face, 0, 1, 0.1),
          track('all', 'y', [0, -260], [0.26, 30, 'quadOut'], [0.42, 0, 'quadIn']),
          at(0.42, squeeze('all', [0.07, 1.08, 0.9], [0.2, 1, 1])),
        ]),
        at(
          0.3,
          pose.map(([bone, prop, value]) => track(bone, prop, [0, 0], [0.3, value, 'sineInOut'])),
        ),
        names.map((name, i) => at(0.5 + i * 0.12, appear(name))),
        length(0.95),
      ],
      Idle: [held, idle(me, { steam }), length(2.4)],
      Exit: [
        held,
        ['all', 'medal'].map((bone) => squeeze(bone, [0.08, 1.05, 1.05], [0.26, 0.6, 0.6])),
        at(0.08, fade(['medal', ...face, ...names], 1, 0, 0.18)),
      ],
    },
  };
}
