// Figures of the fan event, by asset path.

import { swarm } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { fansIcon } from '#content/art/fansWar';
import { packs } from '#content/art/goods';
import { emoji, star } from '#content/art/pictures';
import { objectBurst } from './recipes/effects.mjs';
import { person } from './recipes/people.mjs';
import { seller } from './recipes/prizes.mjs';
import { calling, small } from './recipes/savings.mjs';

/** A singer who cheers in "win" and is disappointed in "lose". */
function singer(looks) {
  const me = person(looks);
  const stars = swarm('star', [star(), emoji('1f496', 30), star()], { count: 8, at: [0, 150] });
  return {
    parts: [stars, me, piece('mic', emoji('1f3a4', 48), { at: [62, 40], parent: 'armR' })],
    chains: ['idle*', 'win > idle', 'lose > idle'],
    animations: {
      idle: [me.idle(2.4, 4), me.blink(1.1)],
      win: [
        me.hop(),
        at(0.38, me.hop({ height: 30 })),
        me.cheer(118, { time: 0.16, hold: 0.6 }),
        at(0.14, stars.burst({ radius: [80, 120], time: 0.8, fall: 60, arc: [20, 160], size: [0.8, 1.2] })),
        length(1.1),
      ],
      lose: [
        me.tilt(8, { hold: 0.9 }),
        track('all', 'scaley', [0, 1], [0.2, 0.95, 'sineOut'], [1, 0.95], [1.3, 1, 'sineInOut']),
        me.blink(0.45, 0.72),
        length(1.5),
      ],
    },
  };
}

/** A burst of light, stars and confetti for a round that the player has won. */
function wonRound() {
  const { animations, ...burst } = objectBurst();
  return { ...burst, animations: { an: animations.Big } };
}

const looks = [
  { head: '1f430', coat: 'coral', apron: 'milk' },
  { head: '1f98a', coat: 'leaf', apron: 'gold' },
  { head: '1f431', coat: 'mint', apron: 'milk' },
  { head: '1f43c', coat: 'plum', apron: 'pink' },
];

export const fansWarFigures = {
  ...Object.fromEntries(
    looks.map((look, i) => [`remote/-activity/-fanswar/common/spine/anchor_0${i + 1}`, () => singer(look)]),
  ),
  'remote/-activity/-fanswar/common/spine/circle_vfx': wonRound,
  'remote/-activity/entrybuttons-j/spine/HotSearchQueenIcon': () =>
    calling('idle', fansIcon, 'shake', [['1f31f', 34, -30, 46]]),
  'remote/-activity/entrybuttons-j/spine/icon_three_54': () => calling('idle', small(packs[180542]), 'sway'),
  'remote/-activity/-activity_three_gift_pack/-all/-activity54/common/spine/spine': () =>
    seller({ head: '1f430', coat: 'coral', apron: 'milk' }),
};
