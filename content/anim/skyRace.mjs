// Figures of the hot-air balloon race, such as balloons, meteors and a rainbow.

import { appear, breathe, fade, hop, swarm, sway, zoom } from '#content/anim/moves';
import { at, joint, length, piece, track } from '#content/anim/skeleton';
import { glint, glow, star } from '#content/art/pictures';
import { balloonIcon, basket, cloud, envelope, meteor, ropes, skyRacePictures } from '#content/art/skyRace';
import { blinks, headsOf } from './recipes/people.mjs';
import { calling } from './recipes/savings.mjs';
import { raceAmongOrders } from './spaceRace.mjs';

const crew = {
  Me: { head: '1f430', coat: 'coral', stripe: 'milk' },
  Other: { head: '1f43c', coat: 'plum', stripe: 'pink' },
  Other2: { head: '1f98a', coat: 'leaf', stripe: 'gold' },
  Other3: { head: '1f43b', coat: 'blue', stripe: 'milk' },
  Other4: { head: '1f431', coat: 'gold', stripe: 'mint' },
};

/** A balloon that waits, flies and celebrates. */
function balloon() {
  const confetti = swarm('paper', [star(), glint], { count: 7, at: [0, 90], parent: 'all', seed: 5 });
  return {
    view: [-90, -250, 90, 30],
    paper: '#8FD0FF',
    skin: 'Me',
    parts: [
      joint('all'),
      joint('hull', { at: [0, 96], parent: 'all' }),
      piece('ropes', ropes, { at: [0, 36], parent: 'all' }),
      Object.entries(crew).map(([skin, { coat, stripe }]) =>
        piece(`coat${skin}`, envelope(`envelope-${skin}`, coat, stripe), { at: [0, 92], parent: 'hull', skin }),
      ),
      joint('head', { at: [0, 30], parent: 'all' }),
      joint('ears', { at: [0, 76], parent: 'head' }),
      headsOf(crew, 66, { at: [0, 34], place: [0, 66] }),
      piece('basket', basket, { at: [0, 4], parent: 'all' }),
      confetti,
    ],
    chains: ['wait*', 'idle*', 'cheer*'],
    animations: {
      wait: [breathe('hull', { by: 0.015 }), sway('head', 4), blinks(crew, 1.3)],
      idle: [sway('all', 3), breathe('hull', { by: 0.03 }), sway('head', -4), blinks(crew, 0.9)],
      cheer: [
        hop('all', { height: 14 }),
        at(0.2, confetti.burst({ radius: [50, 90], time: 0.8, fall: 50, arc: [20, 160], size: [0.6, 0.9] })),
        blinks(crew, 1.7),
        length(2.4),
      ],
    },
  };
}

/** Meteors that cross the whole page from the upper right. */
function shower() {
  const comets = Array.from({ length: 18 }, (_, i) => ({
    name: `comet${i + 1}`,
    x: ((i * 263) % 780) - 270,
    from: 0.09 * i,
    size: 0.9 + ((i * 37) % 50) / 45,
  }));
  return {
    view: [-375, -667, 375, 667],
    paper: '#3E5FA8',
    parts: comets.map(({ name }) => piece(name, meteor, { alpha: 0 })),
    animations: {
      meteor2: [
        comets.map(({ name, x, from, size }) => [
          zoom(name, [0, size]),
          track(name, 'x', [from, x + 560], [from + 1, x - 300]),
          track(name, 'y', [from, 780], [from + 1, -700]),
          track(name, 'alpha', [0, 0], [from, 0], [from + 0.1, 1], [from + 0.8, 1], [from + 1, 0]),
        ]),
      ],
    },
  };
}

/** A rainbow that appears for a moment at the event's cell in the order bar. */
function rising() {
  const feet = ['left', 'right'];
  const sparks = swarm('spark', [star(), glint], { count: 9, seed: 6 });
  const arc = skyRacePictures['remote/-activity/-sky/news/textures/rainbow'];
  return {
    view: [-190, -150, 190, 90],
    paper: '#8FD0FF',
    parts: [
      piece('light', glow('#FFF3C4'), { alpha: 0 }),
      piece('arc', arc, { at: [0, -30], alpha: 0 }),
      feet.map((foot, i) => piece(foot, cloud, { at: [i ? 128 : -128, -106], alpha: 0 })),
      sparks,
    ],
    animations: {
      rainbow: [
        fade('light', 0, 0.9, 0.2),
        fade('arc', 0, 1, 0.2),
        track('arc', 'scalex', [0, 0.2], [0.5, 1.06, 'backOut'], [0.7, 1]),
        track('arc', 'scaley', [0, 0.1], [0.5, 1.06, 'backOut'], [0.7, 1]),
        at(0.3, [fade(feet, 0, 1, 0.1), feet.map((foot) => appear(foot))]),
        at(0.4, sparks.burst({ radius: [90, 170], time: 0.7, arc: [10, 170] })),
        at(1.3, [fade(['arc', ...feet], 1, 0, 0.25), fade('light', 0.9, 0, 0.25)]),
        length(1.6),
      ],
    },
  };
}

export const skyRaceFigures = {
  'remote/-activity/-sky/common/spine/balloon': balloon,
  'remote/-activity/-sky/common/spine/rainbow': rising,
  'remote/-activity/-sky/-competition/liuxing/liuxing': shower,
  'remote/-activity/-sky/entrance/spine/small': () => raceAmongOrders(balloonIcon),
  'remote/-activity/entrybuttons-j/spine/FallInLoveIcon': () => calling('idle', balloonIcon, 'float'),
  'remote/-activity/entrybuttons-j/spine/StarEncounterIcon': () => calling('idle', meteor, 'sway'),
};
