// Figures of the space race, such as ships, stars, and a transition.

import { bob, breathe, fade, hop, ping, pulse, swarm, sway, tilt, twinkle, zoom } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { ground } from '#content/art/passes';
import { emoji, flash, glint, glow, puff, ring, star } from '#content/art/pictures';
import { flame, parcel, shipGlass, shipHull } from '#content/art/spaceRace';
import { blinks, headsOf } from './recipes/people.mjs';

/** Skins of the ship, with the head of the pilot and the colours. "White" is the player's ship. */
const crew = {
  White: { head: '1f430', coat: 'milk', fins: 'coral' },
  Purple: { head: '1f43c', coat: 'plum', fins: 'gold' },
  Purple2: { head: '1f98a', coat: 'plum', fins: 'leaf' },
  Purple3: { head: '1f43b', coat: 'plum', fins: 'blue' },
  Purple4: { head: '1f431', coat: 'plum', fins: 'pink' },
};
const FLICKER = 0.3;

/** A ship that waits, starts, flies, lands, and celebrates. */
function ship() {
  const burn = (time, size = 1) => [
    track('flame', 'alpha', [0, 1]),
    ...Array.from({ length: Math.round(time / FLICKER) }, (_, i) =>
      at(
        i * FLICKER,
        track('flame', 'scaley', [0, size], [FLICKER / 2, size * 1.35, 'sineInOut'], [FLICKER, size, 'sineInOut']),
      ),
    ),
  ];
  const cold = track('flame', 'alpha', [0, 0]);
  const look = [sway('head', 4), sway('ears', -3)];
  const sparks = swarm('spark', [star(), glint, flash], { count: 6, at: [0, 60], parent: 'all', seed: 3 });
  return {
    view: [-90, -170, 90, 70],
    paper: '#5B4CA8',
    skin: 'White',
    parts: [
      joint('all'),
      piece('flame', flame, { at: [0, 6], parent: 'all', alpha: 0 }),
      joint('body', { parent: 'all' }),
      Object.entries(crew).map(([skin, { coat, fins }]) =>
        piece(`hull${skin}`, shipHull(`hull-${skin}`, coat, fins), { at: [0, 6], parent: 'body', skin }),
      ),
      joint('head', { at: [0, 74], parent: 'body' }),
      joint('ears', { at: [0, 122], parent: 'head' }),
      headsOf(crew, 80, { at: [0, 74], place: [0, 104] }),
      piece('glass', shipGlass, { at: [0, 84], parent: 'body' }),
      sparks,
    ],
    chains: ['idle1* > idle2 > idle3* > idle4 > idle5*', 'idle*', 'walk*'],
    animations: {
      idle1: [cold, breathe('body'), look, blinks(crew, 1.3)],
      idle2: [
        track('flame', 'alpha', [0, 0], [0.12, 1]),
        track('flame', 'scaley', [0, 0.4], [0.3, 1.8, 'quadOut'], [0.75, 1, 'sineInOut']),
        track('all', 'scaley', [0, 1], [0.14, 0.84, 'sineOut'], [0.3, 1.12, 'quadOut'], [0.6, 1, 'sineInOut']),
        track('all', 'scalex', [0, 1], [0.14, 1.1, 'sineOut'], [0.3, 0.92, 'quadOut'], [0.6, 1, 'sineInOut']),
        length(0.75),
      ],
      idle3: [burn(1.2), bob('body', 5, { length: 1.2 }), sway('body', 3, { length: 1.2 }), length(1.2)],
      idle4: [track('flame', 'alpha', [0, 1], [0.4, 1], [0.5, 0]), hop('all', { height: 30 }), length(0.55)],
      idle5: [
        cold,
        hop('all', { height: 16 }),
        at(0.7, hop('all', { height: 16 })),
        at(0.2, sparks.burst({ radius: [60, 96], time: 0.8, fall: 50, arc: [20, 160], size: [0.6, 0.9] })),
        blinks(crew, 1.7),
        tilt('head', 6, { hold: 0.5 }),
        length(2.4),
      ],
      idle: [cold, bob('all', 8), look, blinks(crew, 1.3)],
      walk: [burn(1.2, 1.2), bob('all', 6, { length: 0.6 }), at(0.6, bob('all', 6, { length: 0.6 })), length(1.2)],
    },
  };
}

/** Dust for a ship that jumps. */
function splash() {
  const dust = swarm('dust', [puff, star(34), puff, glint], { count: 10, seed: 8 });
  return {
    view: [-120, -120, 120, 60],
    paper: '#5B4CA8',
    parts: [piece('ring', ring, { alpha: 0, scale: [1, 0.4] }), dust],
    animations: {
      effects: [
        ping('ring', { from: 0.4, to: 1.5, time: 0.4 }),
        dust.burst({ radius: [50, 96], time: 0.55, fall: 40, arc: [0, 180], size: [0.3, 0.6] }),
      ],
    },
  };
}

/** Stars that twinkle over the whole page. */
function night() {
  const places = [
    [-300, 420],
    [-120, 560],
    [210, 500],
    [320, 330],
    [-330, 120],
    [338, -40],
    [-340, -260],
    [330, -330],
    [-200, -560],
    [180, -520],
  ];
  return {
    view: [-380, -640, 380, 640],
    paper: '#5B4CA8',
    parts: places.map((place, i) => piece(`star${i}`, i % 3 ? flash : glint, { at: place, alpha: 0 })),
    chains: ['BG*'],
    animations: {
      BG: [
        places.map((_, i) => twinkle(`star${i}`, { from: (i * 0.46) % 3.6, length: 1.1, size: 0.8 + (i % 3) * 0.35 })),
        length(4.8),
      ],
    },
  };
}

const DARK = 0.5;
/** A transition: the screen gets dark, and a ship crosses it. The event "Loading" is sent when the screen is dark. */
function crossing() {
  const wall = ground('space-wall', ['#3A2E7E', '#6B4BB0']);
  const trail = swarm('trail', [star(), flash, glint], { count: 7, parent: 'ship', at: [-70, 0], seed: 4 });
  return {
    view: [-375, -667, 375, 667],
    paper: '#8A7BD8',
    parts: [
      piece('wall', wall, { at: [0, 0], place: [-800, 1200], scale: [200, 9.375], alpha: 0 }),
      joint('ship'),
      trail,
      piece('rocket', emoji('1f680', 150), { at: [0, 0], parent: 'ship' }),
    ],
    animations: {
      zhuanchang: [
        fade('wall', 0, 1, 0.3),
        at(DARK + 0.5, fade('wall', 1, 0, 0.3)),
        track('ship', 'x', [0, -560], [1.3, 560, 'sineInOut']),
        track('ship', 'y', [0, -420], [1.3, 420, 'sineInOut']),
        at(0.45, trail.burst({ radius: [40, 90], time: 0.6, size: [0.6, 1.1] })),
        event(DARK, 'Loading'),
        length(1.35),
      ],
    },
  };
}

/** The icon of a race in the order bar. */
export function raceAmongOrders(shown) {
  return {
    view: [-60, -60, 60, 60],
    parts: [piece('sign', shown), piece('glint', glint, { at: [30, 28], alpha: 0 })],
    chains: ['idle*'],
    animations: { idle: [sway('sign', 5), pulse('sign', 1.04, { length: 2.4 }), twinkle('glint', { from: 1 })] },
  };
}

/** The icon of the entrance: the pilot looks out of the ship. */
function courier() {
  return {
    view: [-90, -130, 90, 70],
    parts: [
      piece('light', glow('#9ADBFF'), { at: [0, 40], scale: 0.9, alpha: 0.7 }),
      joint('all'),
      piece('flame', flame, { at: [0, -10], parent: 'all' }),
      piece('hull', shipHull('hull-White', 'milk', 'coral'), { at: [0, -10], parent: 'all' }),
      piece('head', emoji('1f430', 80), { at: [0, 58], place: [0, 88], parent: 'all' }),
      piece('glass', shipGlass, { at: [0, 68], parent: 'all' }),
      piece('parcel', parcel, { at: [52, -4], scale: 0.5 }),
    ],
    chains: ['idle01*'],
    animations: {
      idle01: [
        bob('all', 9),
        sway('all', 4),
        sway('head', -3),
        zoom('flame', [0, 1], [0.6, 1.3], [1.2, 1], [1.8, 1.3], [2.4, 1]),
        pulse('parcel', 1.12, { length: 2.4 }),
      ],
    },
  };
}

export const spaceRaceFigures = {
  'remote/-spaceTravel/common/spine/ship': ship,
  'remote/-spaceTravel/common/spine/splash': splash,
  'remote/-spaceTravel/common/spine/BG': night,
  'remote/-spaceTravel/common/spine/zhuanchang': crossing,
  'remote/-spaceTravel/entrance/spine/task_juicer': () => raceAmongOrders(parcel),
  'remote/-spaceTravel/spine-2/Penguin': courier,
};
