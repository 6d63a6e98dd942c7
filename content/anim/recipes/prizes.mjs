// Figures for passes, rankings and packs, such as prize boxes, and characters who show an offer.

import {
  appear,
  bob,
  breathe,
  fade,
  grow,
  hop,
  pulse,
  shake,
  squeeze,
  swarm,
  sway,
  tilt,
  twinkle,
} from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { confetti, flash, glint, glow, star } from '#content/art/pictures';
import { chest } from './boxes.mjs';
import { rays } from './effects.mjs';
import { person } from './people.mjs';

const night = '#5B4557';

/** The prize box for a place in a ranking. It is closed in "idle", opens in "open", and stays open in "open_idle". */
export function prizeBox(looks) {
  const { animations, opened, ...box } = chest(looks);
  return {
    ...box,
    chains: ['idle* > open > open_idle*'],
    animations: {
      idle: [
        track('back', 'scaley', [0, 0]),
        breathe('box'),
        at(1.3, [
          shake('box', { degrees: 3, times: 4, time: 0.5 }),
          track('lid', 'y', [0, 0], [0.1, 5], [0.2, 0], [0.3, 5], [0.4, 0]),
        ]),
      ],
      open: animations.open.flat(Infinity).filter((move) => !move.event),
      open_idle: animations.idle_open,
    },
  };
}

/** The icon of an entrance. `thing` is shown in front of `behind` and moves once in each loop. */
export function entrance({ name, thing, behind, gesture = 'hop' }) {
  const gestures = {
    hop: [hop('thing', { height: 12 })],
    tilt: [tilt('thing', 9, { time: 0.2, hold: 0.3 })],
    turn: [sway('thing', 7, { length: 1.6 })],
  };
  return {
    view: [-70, -70, 70, 70],
    parts: [
      behind ? piece('behind', behind, { at: [0, 2] }) : [],
      piece('thing', thing, { at: [0, -34], place: [0, 0] }),
      piece('glint1', glint, { at: [-36, 30], alpha: 0 }),
      piece('glint2', flash, { at: [38, 18], alpha: 0 }),
    ],
    chains: [`${name}*`],
    animations: {
      [name]: [
        behind ? sway('behind', 4) : [],
        at(0.3, gestures[gesture]),
        twinkle('glint1', { from: 0.9, length: 0.7, size: 0.9 }),
        twinkle('glint2', { from: 1.4, length: 0.7, size: 0.9 }),
        length(2.4),
      ],
    },
  };
}

/** A picture that hops, with sparks. */
export function treat({ name, thing }) {
  const sparks = swarm('spark', [star(16), glint, star(12)], { count: 6, at: [0, 4], seed: 12 });
  return {
    view: [-80, -80, 80, 80],
    parts: [sparks, piece('thing', thing, { at: [0, -36], place: [0, 0] })],
    chains: [name],
    animations: {
      [name]: [
        hop('thing', { height: 18 }),
        at(0.08, sparks.burst({ radius: [40, 62], time: 0.5, size: [0.8, 1.2] })),
        length(0.8),
      ],
    },
  };
}

/** A character who appears from below and cheers. */
export function greeter(looks) {
  const me = person(looks);
  return {
    view: [-110, -230, 110, 20],
    parts: [me],
    chains: ['in > daiji*'],
    animations: {
      in: [
        track('all', 'y', [0, -260], [0.34, 18, 'quadOut'], [0.5, 0, 'sineInOut']),
        at(0.4, me.cheer(96, { hold: 0.24 })),
        length(1.2),
      ],
      daiji: [me.idle(), me.blink(1.5), length(2.4)],
    },
  };
}

/** A character who waves, for the packs of an event. */
export function seller(looks) {
  const me = person({ ...looks, place: [0, -98], size: 0.85 });
  return {
    view: [-100, -115, 100, 90],
    parts: [me],
    chains: ['idle*'],
    animations: { idle: [me.idle(), at(0.5, me.wave()), me.blink(0.7, 1.9), length(2.4)] },
  };
}

/** A prize that appears with sparks and then floats in front of turning rays. */
export function award({ thing, size = 1, waits = 'daiji' }) {
  const light = rays({ size: 0.5 * size, alpha: 0 });
  const sparks = swarm('spark', [star(22), glint, star(16)], { count: 8, seed: 31 });
  return {
    view: [-150 * size, -150 * size, 150 * size, 150 * size],
    parts: [light, sparks, piece('thing', thing)],
    chains: [`in > ${waits}*`],
    animations: {
      in: [
        appear('thing', 0.4),
        at(0.24, [sparks.burst({ radius: [80, 130], time: 0.6, size: [0.8, 1.2] }), fade(light.names, 0, 0.7, 0.3)]),
        length(1.1),
      ],
      [waits]: [
        light.names.map((name) => track(name, 'alpha', [0, 0.7])),
        light.turn(24 / 7),
        bob('thing', 3, { length: 24 / 7 }),
      ],
    },
  };
}

/** A podium that rises from below, with confetti. */
export function winnersStage({ steps }) {
  const papers = swarm('paper', confetti, { count: 16, at: [0, 170], seed: 9 });
  return {
    paper: night,
    view: [-300, -420, 300, 80],
    parts: [piece('glow', glow(), { at: [0, 190], scale: 3, alpha: 0 }), papers, piece('steps', steps, { at: [0, 0] })],
    chains: ['in > idle*'],
    animations: {
      in: [
        track('steps', 'y', [0, -220], [0.3, 12, 'quadOut'], [0.42, 0, 'sineInOut']),
        at(0.3, squeeze('steps', [0.08, 1.04, 0.92], [0.2, 0.99, 1.03], [0.3, 1, 1])),
        at(0.3, [fade('glow', 0, 0.7, 0.3), grow('glow', 0.4, 1, 0.4, 'backOut')]),
        at(0.36, papers.burst({ radius: [190, 320], time: 1.1, fall: 260, arc: [20, 160], size: [1, 1.5], turn: 400 })),
        length(1.6),
      ],
      idle: [track('glow', 'alpha', [0, 0.7]), pulse('glow', 1.07, { length: 2.4 })],
    },
  };
}

/** A character who holds up the goods of an offer. */
export function offer({ looks, thing }) {
  const me = person({ ...looks, size: 1.3 });
  const light = rays({ at: [0, 330], size: 0.66 });
  const loopTime = 24 / 7;
  return {
    paper: night,
    view: [-220, -460, 220, 40],
    parts: [light, me, piece('thing', thing, { at: [0, 318], scale: 1.25 })],
    chains: ['idle*'],
    animations: {
      idle: [
        me.raise(138, 0),
        light.turn(loopTime),
        [0.2, 1.9].map((from) => at(from, me.hop({ height: 16 }))),
        [0.2, 1.9].map((from) =>
          at(from, track('thing', 'y', [0.06, 0], [0.16, -4], [0.3, 26, 'quadOut'], [0.48, 0, 'quadIn'], [0.66, 0])),
        ),
        me.blink(1.4),
        length(loopTime),
      ],
    },
  };
}
