// Figures by asset path, for the event in which the player furnishes a pavilion.

import { ping, swarm } from '#content/anim/moves';
import { at, event, length, piece, track } from '#content/anim/skeleton';
import { packs } from '#content/art/goods';
import { loveTicket } from '#content/art/lovers';
import { emoji, flash, glow } from '#content/art/pictures';
import { offer, seller } from './recipes/prizes.mjs';
import { calling, small } from './recipes/savings.mjs';

const ENTRANCES = 'remote/-activity/entrybuttons-j/spine';

/** A heart that appears, beats, and fades with sparks. The game moves it between the events "start" and "end". */
function flyingHeart() {
  const sparks = swarm('spark', [flash], { count: 6, at: [0, 0], seed: 5 });
  return {
    view: [-90, -90, 90, 90],
    parts: [
      piece('light', glow('#FFC2D4', 'rosy'), { at: [0, 0], alpha: 0 }),
      sparks,
      piece('heart', emoji('1f496', 84), { at: [0, 0] }),
    ],
    chains: ['fly'],
    animations: {
      fly: [
        track('heart', 'scalex', [0, 0], [0.16, 1.2, 'backOut'], [0.24, 0.94], [0.34, 1.1], [0.42, 1]),
        track('heart', 'scaley', [0, 0], [0.16, 1.2, 'backOut'], [0.24, 0.94], [0.34, 1.1], [0.42, 1]),
        event(0.42, 'start'),
        event(0.78, 'end'),
        at(0.8, ping('light')),
        at(0.84, sparks.burst()),
        track('heart', 'alpha', [0, 1], [0.92, 1], [1.06, 0]),
        length(1.2),
      ],
    },
  };
}

export const loverFigures = {
  'remote/-activity/-lover/entrance/spine/LoverOrderFly': flyingHeart,
  [`${ENTRANCES}/LoverPassportIcon`]: () => calling('idle', emoji('1f4d4', 92), 'sway', [['1f496', 32, -30, 48]]),
  [`${ENTRANCES}/CupidChartsIcon`]: () => calling('idle', emoji('1f3c6', 94), 'hop', [['1f496', 34, -30, 46]]),
  [`${ENTRANCES}/CupidGiftIcon`]: () => calling('idle', loveTicket, 'shake', [['1f381', 32, -30, 46]]),
  [`${ENTRANCES}/icon_three_50`]: () => calling('idle', small(packs[180162]), 'sway'),
  'remote/-activity/-activity_three_gift_pack/-all/-activity50/common/spine/spine': () =>
    seller({ head: '1f438', coat: 'plum', apron: 'gold' }),
  'remote/-passCard/remind/spine/LoverRetention': () =>
    offer({ looks: { head: '1f438', coat: 'plum', apron: 'gold' }, thing: emoji('1f498', 150) }),
};
