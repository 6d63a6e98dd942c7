// Figures of the workshop event, such as helpers, the bell and cogs.

import { appear, bob, hop, pulse, shake, swarm, sway, twinkle } from '#content/anim/moves';
import { at, event, length, piece, track } from '#content/anim/skeleton';
import { toque } from '#content/art/chef';
import { emoji, glint, glow, star } from '#content/art/pictures';
import { cog, smallCog } from '#content/art/workshop';
import { person } from './people.mjs';

const crew = {
  A: { head: '1f42d', coat: 'coral', apron: 'gold' },
  B: { head: '1f42f', coat: 'blue', apron: 'milk' },
  C: { head: '1f43a', coat: 'leaf', apron: 'gold' },
  D: { head: '1f439', coat: 'plum', apron: 'pink' },
  E: { head: '1f42e', coat: 'mint', apron: 'coral' },
  F: { head: '1f99d', coat: 'gold', apron: 'dark' },
  /** The cook replaces the helpers in the windows of the cooking contest. */
  cook: { head: '1f437', coat: 'blue', apron: 'milk' },
};

/** Six helpers and a cook in one figure. The skin selects the visible one. */
export function helpers() {
  const all = Object.entries(crew).map(([skin, looks]) => {
    const me = person({ ...looks, name: skin });
    const slots = Object.fromEntries(Object.entries(me.slots).map(([name, slot]) => [name, { ...slot, skin }]));
    return { ...me, slots };
  });
  const hat = piece('hat', toque, { at: [0, 180], place: [0, 213], parent: 'cookhead', scale: 1.08 });
  const ownHat = { ...hat, slots: { hat: { ...hat.slots.hat, skin: 'cook' } } };
  const worn = [...all, ownHat].flatMap(({ slots }) =>
    // Shows the pictures of the selected skin.
    Object.entries(slots).map(([name, { pic }]) => track(name, 'picture', [0, pic.name])),
  );
  const stars = swarm('star', [star(), smallCog, star()], { count: 6, at: [0, 150] });
  return {
    skin: 'A',
    parts: [stars, ...all, ownHat],
    chains: ['idle*', 'victory > idle*'],
    animations: {
      idle: [worn, all.map((me) => [me.idle(), me.blink(1.1)])],
      victory: [
        worn,
        all.map((me) => [
          me.hop(),
          at(0.38, me.hop({ height: 30 })),
          me.cheer(124, { time: 0.16, hold: 0.55 }),
          me.blink(0.5),
        ]),
        at(0.14, stars.burst({ radius: [70, 110], time: 0.7, fall: 60, arc: [20, 160], size: [0.8, 1.2] })),
        length(1),
      ],
    },
  };
}

export const alarm = () => ({
  view: [-60, -60, 60, 60],
  parts: [piece('light', glow('#FF9E8C', 'red-glow'), { scale: 0.5, alpha: 0.7 }), piece('clock', emoji('23f0', 66))],
  chains: ['idle*'],
  animations: {
    idle: [pulse('light', 1.2), shake('clock', { degrees: 14, times: 4, time: 0.5 }), length(1.2)],
  },
});

/** A bell. It sways in "idle" and rings in "idle2". */
export const bell = () => ({
  view: [-60, -60, 60, 60],
  parts: [
    piece('bell', emoji('1f514', 78), { at: [0, 34], place: [0, 0] }),
    piece('glint', glint, { at: [26, 22], alpha: 0 }),
  ],
  chains: ['idle*', 'idle2*'],
  animations: {
    idle: [sway('bell', 5), twinkle('glint', { from: 1.2, length: 0.7, size: 0.9 }), length(2.4)],
    idle2: [event(0.02, 'yinxiao'), shake('bell', { degrees: 22, times: 5, time: 0.8 }), length(1)],
  },
});

/** A cog that appears and turns. The game moves it at the event "start". */
export function flyingCog() {
  const sparks = swarm('spark', [star(18), glint], { count: 6, seed: 5 });
  return {
    view: [-80, -80, 80, 80],
    parts: [sparks, piece('cog', cog, { scale: 0.7 })],
    chains: ['fly'],
    animations: {
      fly: [
        appear('cog'),
        track('cog', 'rotate', [0, -60], [0.3, 0, 'sineOut'], [0.7, 180, 'sineInOut']),
        track('cog', 'alpha', [0, 1], [0.62, 1], [0.7, 0]),
        event(0.3, 'start'),
        at(0.62, sparks.burst({ radius: [30, 60], time: 0.4, size: [0.7, 1.2] })),
      ],
    },
  };
}

/** A character who stands on the ground, or flies with a kite. */
export function kiteRider(looks) {
  const me = person({ ...looks, size: 0.9 });
  const puffs = swarm('puff', [star(18), glint], { count: 6, at: [0, 20], seed: 3 });
  const kite = piece('kite', emoji('1fa81', 128), { at: [0, 214] });
  const hangs = [sway('kite', 5), bob('kite', 5)];
  return {
    view: [-130, -340, 130, 30],
    parts: [kite, me, puffs],
    chains: ['idle*', 'fly > flyidle*'],
    animations: {
      idle: [track('kite', 'alpha', [0, 0]), me.idle(), me.blink(1.2), at(0.5, me.wave()), length(2.4)],
      flyidle: [me.raise(146, 0), hangs, me.blink(1.5), length(2.4)],
      fly: [
        me.raise(146, 0),
        hangs,
        ['all', 'kite'].map((bone) =>
          track(bone, 'y', [0, 0], [0.16, -10, 'sineOut'], [0.5, 16, 'sineOut'], [1.1, 0, 'sineInOut']),
        ),
        at(0.12, puffs.burst({ radius: [40, 90], time: 0.5, arc: [200, 340], size: [0.8, 1.3] })),
        length(1.5),
      ],
    },
  };
}

/** An icon for entrances: a picture with a small cog. */
export const badge = (name, thing) => ({
  view: [-70, -70, 70, 70],
  parts: [
    piece('thing', thing, { at: [-4, -34], place: [-4, 4] }),
    piece('cog', smallCog, { at: [34, -24] }),
    piece('glint', glint, { at: [-36, 32], alpha: 0 }),
  ],
  chains: [`${name}*`],
  animations: {
    [name]: [
      at(0.3, hop('thing', { height: 8 })),
      // Turns back, because the light on the cog would jump if the loop ended after a quarter turn.
      track('cog', 'rotate', [0, 0], [1.2, 90, 'sineInOut'], [2.4, 0, 'sineInOut']),
      twinkle('glint', { from: 1.3, length: 0.7 }),
      length(2.4),
    ],
  },
});
