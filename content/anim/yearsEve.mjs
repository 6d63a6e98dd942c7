// Figures of the zodiac event, by asset path.

import { bob, breathe, fade, hide, ping, pulse, show, swarm, sway, zoom } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { whipPlaces } from '#content/art/measures';
import { confetti, emoji, flash, glint, glow, ring, star } from '#content/art/pictures';
import { charms, litBangers, signs } from '#content/art/yearsEve';
import { rays } from './recipes/effects.mjs';
import { calling, small } from './recipes/savings.mjs';

const FOLDER = 'remote/-activity/-yearseve';
const RED = '#C93E58';
/** Seconds from one firecracker to the next. */
const BANGER_INTERVAL = 0.045;

/**
 * A string of firecrackers that burns from its lower end up to the charm. "baozhu1" to "baozhu4" each have a different
 * charm.
 */
function burstingWhip() {
  const bangers = litBangers.map((_, i) => `banger${i + 1}`);
  const bangs = [0, 1, 2, 3].map((i) =>
    swarm(`bang${i}-`, [...confetti, flash, star(26)], { count: 9, at: [0, -200 + i * 130], seed: 5 + i }),
  );
  const paper = swarm('paper', confetti, { count: 14, at: [0, 270], seed: 31 });
  const burst = (charm) => [
    show(bangers),
    [...bangers]
      .reverse()
      .map((name, i) => [
        at(i * BANGER_INTERVAL, zoom(name, [0, 1], [0.06, 1.5, 'quadOut'])),
        at(i * BANGER_INTERVAL, fade(name, 1, 0, 0.1)),
      ]),
    bangs.map((bang, i) => [
      at(i * BANGER_INTERVAL * 4 + 0.04, ping(`light${i}`, { from: 0.5, to: 1.8, time: 0.3 })),
      at(
        i * BANGER_INTERVAL * 4 + 0.06,
        bang.burst({ radius: [110, 260], time: 0.7, fall: 150, size: [1, 1.7], turn: 360 }),
      ),
    ]),
    charms.map((_, i) => (i === charm ? show(`charm${i}`) : hide(`charm${i}`))),
    at(0.74, ping('ring', { from: 0.6, to: 4, time: 0.34 })),
    at(0.74, paper.burst({ radius: [150, 330], time: 0.7, fall: 180, size: [1.1, 1.8], turn: 400 })),
    at(0.74, zoom(`charm${charm}`, [0, 1], [0.12, 1.5, 'quadOut'], [0.34, 0, 'quadIn'])),
    at(0.74, track(`charm${charm}`, 'rotate', [0, 0], [0.34, 300, 'quadIn'])),
    length(1.4),
  ];
  return {
    paper: RED,
    view: [-330, -380, 330, 400],
    parts: [
      bangs.map((_, i) => piece(`light${i}`, glow('#FFD257', 'bang'), { at: [0, -200 + i * 130], alpha: 0 })),
      litBangers.map((shown, i) => piece(bangers[i], shown, { at: whipPlaces[i] })),
      piece('ring', ring, { at: [0, 288], alpha: 0 }),
      charms.map((shown, i) => piece(`charm${i}`, shown, { at: [0, 288], alpha: i ? 0 : 1 })),
      bangs,
      paper,
    ],
    chains: charms.map((_, i) => `baozhu${i + 1}`),
    animations: Object.fromEntries(charms.map((_, i) => [`baozhu${i + 1}`, burst(i)])),
  };
}

const DRAGON = '1f409';

/** The dragon that appears when all zodiac signs are chosen. */
function dragon() {
  const light = rays({ size: 1, alpha: 0 });
  const sparks = swarm('spark', [glint, flash, star(30)], { count: 12, at: [0, 0], seed: 12 });
  return {
    paper: RED,
    view: [-240, -220, 240, 220],
    parts: [light, piece('glow', glow(), { scale: 2.2, alpha: 0 }), piece('dragon', emoji(DRAGON, 250)), sparks],
    chains: ['gatheringfull > idle*'],
    animations: {
      gatheringfull: [
        fade('glow', 0, 0.9, 0.3),
        fade(light.names, 0, 1, 0.4),
        zoom('dragon', [0, 0], [0.2, 0.2], [0.5, 1.16, 'backOut'], [0.7, 1, 'sineInOut']),
        at(0.3, sparks.burst({ radius: [120, 220], time: 0.7, size: [0.9, 1.5] })),
        length(1.1),
      ],
      idle: [
        show(['glow']).map((each) => ({ ...each, keys: [[0, 0.9]] })),
        show(light.names),
        bob('dragon', 10),
        breathe('dragon'),
        length(2.4),
      ],
    },
  };
}

/** The dragon flies over the whole screen, followed by the signs. */
function flyingDragon() {
  const sparks = swarm('spark', [star(44), glint, ...confetti], { count: 22, at: [0, 0], seed: 9 });
  const tail = signs.map((_, i) => `sign${i}`);
  const way = (name, late) => [
    track(name, 'x', [late, 620], [late + 1.5, -760, 'sineInOut']),
    track(
      name,
      'y',
      [late, -420],
      [late + 0.5, 60, 'sineOut'],
      [late + 1, -60, 'sineInOut'],
      [late + 1.5, 460, 'sineIn'],
    ),
  ];
  return {
    paper: RED,
    view: [-375, -500, 375, 500],
    parts: [
      piece('glow', glow(), { scale: 5, alpha: 0 }),
      signs.map((shown, i) => piece(tail[i], shown, { scale: 0.72 })).reverse(),
      piece('dragon', emoji(DRAGON, 420)),
      sparks,
    ],
    chains: ['fly'],
    animations: {
      fly: [
        track('glow', 'alpha', [0, 0], [0.6, 0.9], [1.6, 0.9], [2.1, 0]),
        pulse('glow', 1.1, { length: 1.05 }),
        way('dragon', 0),
        sway('dragon', 8, { length: 1.5 }),
        tail.map((name, i) => way(name, 0.16 + i * 0.045)),
        at(0.8, sparks.burst({ radius: [180, 460], time: 1.2, fall: 160, size: [1, 1.8], turn: 300 })),
        length(2.2),
      ],
    },
  };
}

export const yearsEveFigures = {
  [`${FOLDER}/bangerwhip/spine/whip`]: burstingWhip,
  [`${FOLDER}/exchange/spine/dragon`]: dragon,
  [`${FOLDER}/exchange/spine/dragon_big`]: flyingDragon,
  'remote/-activity/entrybuttons-j/spine/wanxiangqifuicon': () =>
    calling('idle', small(signs[4]), 'hop', [['1f9e8', 36, -30, 44]]),
};
