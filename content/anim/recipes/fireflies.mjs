// Figures of the firefly event, such as fireflies, lanterns and treasure chests.

import { bob, breathe, ping, pulse, shake, swarm, sway, twinkle, zoom } from '#content/anim/moves';
import { at, joint, length, piece, track } from '#content/anim/skeleton';
import { fireflyPieces, lanterns } from '#content/art/fireflies';
import { emoji, flash, glint, glow, star } from '#content/art/pictures';
import { chest } from './boxes.mjs';

const night = '#4A4FA8';

/** A firefly with wings that beat. `name` is the name of its bone. */
export function flier(name, { side = 'ours', at: place = [0, 0], scale = 1, parent } = {}) {
  const wing = (which) => `${name}${which}`;
  const [x, y] = place;
  return {
    parts: [
      joint(name, { at: place, scale, parent }),
      piece(`${name}Glow`, glow('#FFF38A', 'firefly-glow'), { at: [x, y - 16], parent: name, scale: 0.62, alpha: 0.8 }),
      piece(wing('L'), fireflyPieces.left, { at: [x - 4, y + 8], parent: name }),
      piece(wing('R'), fireflyPieces.right, { at: [x + 4, y + 8], parent: name }),
      piece(`${name}B`, fireflyPieces[side], { at: place, parent: name }),
    ],
    beat: (times, time) =>
      ['L', 'R'].map((which, i) =>
        track(
          wing(which),
          'rotate',
          [0, 0],
          ...Array.from({ length: times }, (_, beat) => [
            [((beat + 0.5) * time) / times, i ? -34 : 34, 'sineInOut'],
            [((beat + 1) * time) / times, 0, 'sineInOut'],
          ]).flat(),
        ),
      ),
    shine: (time) => pulse(`${name}Glow`, 1.28, { length: time }),
  };
}

export function floating(side) {
  const me = flier('me', { side });
  return {
    paper: night,
    view: [-70, -60, 70, 60],
    parts: me.parts,
    chains: ['idle*'],
    animations: { idle: [me.beat(8, 1.6), me.shine(1.6), sway('me', 5, { length: 1.6 })] },
  };
}

/** The lantern that is being filled. It hangs down from the origin. */
export function swingingLantern(side) {
  return {
    paper: night,
    view: [-80, -20, 80, 150],
    parts: [
      piece('glow', glow('#FFE79A', 'lantern-glow'), { at: [0, -66], scale: 1.15, alpha: 0.85 }),
      piece('lantern', lanterns[side].half),
      piece('glint', glint, { at: [20, -52], alpha: 0 }),
    ],
    chains: ['Idle*'],
    animations: {
      Idle: [sway('lantern', 5), pulse('glow', 1.16), twinkle('glint', { from: 0.9, length: 0.8 }), length(2.4)],
    },
  };
}

/** The treasure chest for a team. With `king` it is the chest for the best player. */
export function treasure({ king = false } = {}) {
  const box = chest({
    coat: king ? 'plum' : 'coral',
    trim: 'gold',
    emblem: king ? emoji('1f451', 92) : star(92),
    size: king ? 0.46 : 0.72,
    paper: night,
  });
  return {
    ...box,
    chains: ['idle* > open > idle_open*'],
    animations: {
      idle: [
        track('back', 'scaley', [0, 0]),
        breathe('box'),
        at(1.4, shake('box', { degrees: 2, times: 3, time: 0.4 })),
        length(2.4),
      ],
      open: box.animations.open,
      idle_open: box.animations.idle_open,
    },
  };
}

/** A flash in which a firefly disappears. */
export function goneInLight() {
  const sparks = swarm('spark', [glint, flash], { count: 7, seed: 19 });
  return {
    paper: night,
    view: [-90, -90, 90, 90],
    parts: [piece('glow', glow('#FFF38A', 'firefly-glow'), { alpha: 0 }), sparks],
    chains: ['an'],
    animations: {
      an: [
        ping('glow', { from: 0.4, to: 1.3, time: 0.35 }),
        sparks.burst({ radius: [36, 70], time: 0.4, size: [0.6, 1] }),
      ],
    },
  };
}

/** A lantern with two fireflies, for the event's cell in the order bar. In "YellowWin" the fireflies fly around it. */
export function lanternOfOrders() {
  const guests = [
    ['a', [-64, 12], 0.56],
    ['b', [66, -4], 0.5],
  ].map(([name, place, scale]) => flier(name, { at: place, scale }));
  const [left, right] = guests;
  return {
    paper: '#FFF7E8',
    view: [-80, -60, 80, 60],
    parts: [
      piece('glow', glow(), { at: [0, -2], scale: 0.9, alpha: 0.7 }),
      piece('lantern', lanterns.ours.full, { at: [0, 46], scale: 0.82 }),
      left.parts,
      right.parts,
    ],
    chains: ['Idle*', 'YellowWin*'],
    animations: {
      Idle: [sway('lantern', 3), guests.map((each) => each.beat(6, 2.4)), bob('a', 4), bob('b', -4)],
      YellowWin: [
        sway('lantern', 6),
        pulse('glow', 1.2),
        guests.map((each) => each.beat(12, 2.4)),
        track(
          'a',
          'x',
          [0, 0],
          [0.6, 30, 'sineInOut'],
          [1.2, 104, 'sineInOut'],
          [1.8, 40, 'sineInOut'],
          [2.4, 0, 'sineInOut'],
        ),
        track(
          'a',
          'y',
          [0, 0],
          [0.6, 26, 'sineInOut'],
          [1.2, 4, 'sineInOut'],
          [1.8, -26, 'sineInOut'],
          [2.4, 0, 'sineInOut'],
        ),
        track(
          'b',
          'x',
          [0, 0],
          [0.6, -40, 'sineInOut'],
          [1.2, -106, 'sineInOut'],
          [1.8, -30, 'sineInOut'],
          [2.4, 0, 'sineInOut'],
        ),
        track(
          'b',
          'y',
          [0, 0],
          [0.6, -24, 'sineInOut'],
          [1.2, 6, 'sineInOut'],
          [1.8, 28, 'sineInOut'],
          [2.4, 0, 'sineInOut'],
        ),
      ],
    },
  };
}

/** Light at the point where the bars of the two teams meet. */
export const meetingLight = () => ({
  view: [-40, -40, 40, 40],
  parts: [piece('glow', glow('#FFF38A', 'firefly-glow'), { scale: 0.5 }), piece('flash', flash, { scale: 0.9 })],
  chains: ['idle1*'],
  animations: {
    idle1: [
      pulse('glow', 0.72 / 0.5, { length: 0.8 }),
      zoom('flash', [0, 0.8], [0.4, 1.2, 'sineInOut'], [0.8, 0.8, 'sineInOut']),
    ],
  },
});

/** The lantern on the entrance of the event, with a firefly. */
export function callingLantern(animation) {
  const me = flier('me', { at: [78, 204], scale: 0.95 });
  return {
    view: [-160, -310, 160, 0],
    parts: [
      piece('glow', glow(), { at: [0, 160], scale: 1.7, alpha: 0.6 }),
      piece('lantern', lanterns.ours.full, { at: [-12, 258], scale: 1.5 }),
      me.parts,
    ],
    chains: [`${animation}*`],
    animations: { [animation]: [sway('lantern', 5), pulse('glow', 1.12), me.beat(10, 2.4), bob('me', 14)] },
  };
}
