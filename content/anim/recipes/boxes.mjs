// Boxes that open, and the light behind them.

import {
  appear,
  breathe,
  fade,
  grow,
  hide,
  land,
  open,
  pulse,
  rainfall,
  settle,
  shake,
  show,
  squeeze,
  swarm,
  twinkle,
} from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { confetti, drawing, flash, glint, glow, puff, rect, star } from '#content/art/pictures';
import { rays } from './effects.mjs';

const night = '#5B4557';
const hollow = '#5A2746';

/** Pictures of the parts of a chest. With `gift` it has one ribbon in the middle, else a strap on each side. */
const chestPictures = ({ coat, trim, gift, detail: scale }) => {
  const straps = (top, height) =>
    gift
      ? rect(-22, top, 44, height, 8, trim)
      : rect(-86, top, 28, height, 10, trim, 'c1') + rect(58, top, 28, height, 10, trim, 'c1');
  return {
    body: drawing(
      'body',
      [-130, -134, 260, 144],
      rect(-112, -124, 224, 124, 30, coat, 'c3') + straps(-124, 124) + rect(-118, -26, 236, 28, 13, trim),
      { scale },
    ),
    lid: drawing(
      'lid',
      [-136, -74, 272, 100],
      rect(-120, -64, 240, 76, 36, coat, 'c3') + straps(-64, 76) + rect(-124, -8, 248, 26, 13, trim),
      { scale },
    ),
    back: drawing(
      'back',
      [-132, -88, 264, 98],
      rect(-118, -78, 236, 82, 36, coat) +
        `<rect x="-102" y="-64" width="204" height="72" rx="26" fill="${hollow}" fill-opacity=".62"/>`,
      { scale },
    ),
    inside: drawing(
      'inside',
      [-116, -30, 232, 60],
      `<ellipse rx="108" ry="24" fill="${hollow}"/><ellipse cy="6" rx="92" ry="17" fill="#FFD95A" fill-opacity=".85"/>`,
      { scale },
    ),
  };
};

/**
 * A chest that falls down, opens, stays open, and disappears. At size 1 it is about 250 wide.
 * `emblem` is a picture on its front, `bow` a picture on its lid. `beams` adds rays of light.
 */
export function chest({
  coat,
  trim,
  emblem,
  bow,
  gift = Boolean(bow),
  beams = false,
  shift,
  size = 1,
  detail = 2 * size,
  paper = night,
}) {
  const { body, lid, back, inside } = chestPictures({ coat, trim, gift, detail });
  const papers = swarm('paper', confetti, { count: 14, at: [0, 130], parent: 'all', seed: 11 });
  const glints = swarm('glint', [star(34), glint, star(26), glint], { count: 8, at: [0, 130], parent: 'all', seed: 5 });
  const dust = swarm('dust', [puff], { count: 6, at: [0, 10], parent: 'all', seed: 3 });
  const twinkles = [
    [-96, 150],
    [84, 176],
    [-40, 214],
    [112, 120],
  ].map((place, i) => piece(`twinkle${i + 1}`, i % 2 ? flash : glint, { at: place, parent: 'all', alpha: 0 }));
  const light = beams
    ? rays({ at: [0, 120], parent: 'all', alpha: 0, size: 0.95 })
    : { ...joint('rays'), names: [], turn: () => [] };
  const lidded = ['lid', ...(emblem ? ['emblem'] : []), ...(bow ? ['bow'] : [])];
  const shut = track('back', 'scaley', [0, 0]);
  const opened = [hide(lidded), show(['inside', 'glow', ...light.names])];
  return {
    paper,
    shift,
    opened,
    view: [-300, -400, 300, 60].map((edge) => edge * size),
    parts: [
      joint('all', { scale: size }),
      joint('box', { parent: 'all' }),
      light,
      dust,
      piece('back', back, { at: [0, 116], parent: 'box' }),
      piece('inside', inside, { at: [0, 116], parent: 'box', alpha: 0 }),
      piece('glow', glow(), { at: [0, 126], parent: 'box', alpha: 0, scale: [1.7, 1.3] }),
      piece('body', body, { parent: 'box' }),
      piece('lid', lid, { at: [0, 116], parent: 'box' }),
      emblem ? piece('emblem', emblem, { at: [0, 112], parent: 'lid' }) : [],
      bow ? piece('bow', bow, { at: [0, 196], parent: 'lid' }) : [],
      papers,
      glints,
      twinkles,
    ],
    chains: ['drop_down > open > idle_open* > disappear'],
    animations: {
      drop_down: [
        shut,
        land('box', { height: 900 / size, time: 0.42 }),
        at(0.4, dust.burst({ radius: [110, 170], time: 0.5, arc: [-8, 188], size: [0.5, 0.9], turn: 20 })),
        at(0.44, [
          track(
            'lid',
            'y',
            [0, 0],
            [0.07, 16, 'quadOut'],
            [0.17, 0, 'quadIn'],
            [0.21, 4, 'quadOut'],
            [0.26, 0, 'quadIn'],
          ),
          settle('lid', 3, 0.4),
        ]),
        length(0.95),
      ],
      open: [
        squeeze(
          'box',
          [0.16, 1.05, 0.93],
          [0.46, 1.09, 0.85],
          [0.56, 0.92, 1.14],
          [0.68, 1.05, 0.95],
          [0.8, 0.985, 1.02],
          [0.92, 1, 1],
        ),
        at(0.1, shake('box', { degrees: 3, times: 5, time: 0.36 })),
        track('lid', 'y', [0, 0], [0.12, 3], [0.18, 0], [0.24, 5], [0.3, 0], [0.36, 6], [0.42, 0]),
        at(0.46, open('lid', 'back')),
        at(0.56, [hide(lidded), track('inside', 'alpha', [0, 1])]),
        at(0.5, [
          fade('glow', 0, 1, 0.12),
          track('glow', 'scalex', [0, 0.4], [0.14, 1.5, 'sineOut'], [0.42, 1, 'sineInOut']),
          track('glow', 'scaley', [0, 0.4], [0.14, 1.8, 'sineOut'], [0.42, 1, 'sineInOut']),
        ]),
        at(0.5, [fade(light.names, 0, 1, 0.25), grow('rays', 0.2, 1, 0.35, 'backOut')]),
        event(0.54, 'open'),
        at(0.54, [
          papers.burst({ radius: [170, 270], time: 0.9, fall: 190, arc: [25, 155], size: [0.9, 1.3], turn: 400 }),
          glints.burst({ radius: [110, 200], time: 0.7, arc: [10, 170], size: [0.8, 1.2] }),
        ]),
        length(1.45),
      ],
      idle_open: [
        opened,
        light.turn(12 / 7),
        breathe('box', { by: 0.015, length: 12 / 7 }),
        pulse('glow', 1.14, { length: 12 / 7 }),
        [0.05, 0.4, 0.75, 1.05].map((from, i) => twinkle(`twinkle${i + 1}`, { from, length: 0.65 })),
      ],
      disappear: [
        opened,
        fade(['glow', ...light.names], 1, 0, 0.14),
        // Tells the reward window to hide the rewards.
        event(0.22, 'disappear'),
        squeeze('box', [0.12, 1.12, 0.84], [0.24, 0.9, 1.16], [0.42, 0, 0]),
        track('box', 'y', [0.12, 0], [0.42, 70, 'quadOut']),
        at(0.22, glints.burst({ radius: [70, 150], time: 0.28, size: [0.7, 1] })),
      ],
    },
  };
}

/**
 * A gift box. "Close" and "Idle" are loops of the closed and the open box. "Gifts1" opens it, "Gifts2" squeezes the
 * open box for a moment.
 */
export function giftBox(looks) {
  const { animations, opened, ...box } = chest(looks);
  return {
    ...box,
    chains: ['Close*', 'Gifts1 > Gifts2 > Idle*'],
    animations: {
      Close: [
        track('back', 'scaley', [0, 0]),
        breathe('box'),
        at(1.3, [
          shake('box', { degrees: 3, times: 4, time: 0.5 }),
          track('lid', 'y', [0, 0], [0.1, 5], [0.2, 0], [0.3, 5], [0.4, 0]),
        ]),
      ],
      Gifts1: animations.open.flat(Infinity).filter((move) => !move.event),
      Gifts2: [opened, squeeze('box', [0.12, 1.06, 0.94], [0.28, 0.98, 1.03], [0.42, 1, 1])],
      Idle: animations.idle_open,
    },
  };
}

/** The light behind the reward box. The origin is the centre of the light. */
export function rewardLight() {
  const light = rays({ size: 2.3 });
  const loopTime = 24 / 7;
  const papers = rainfall('paper', confetti, { columns: 9, height: 1700, speed: 300, length: loopTime, seed: 23 });
  return {
    paper: night,
    view: [-375, -667, 375, 667],
    hero: 'idle',
    parts: [light, piece('glow', glow(), { scale: 4.2, alpha: 0.55 }), papers],
    chains: ['Enter > idle*'],
    animations: {
      Enter: [
        fade(light.names, 0, 1, 0.35),
        fade('glow', 0, 0.55, 0.35),
        appear('glow', 0.5),
        track('rays', 'rotate', [0, -50], [0.9, 0, 'cubicOut']),
        grow('rays', 0.3, 1, 0.5, 'backOut'),
        papers.begin(0.9),
      ],
      idle: [
        show(light.names),
        light.turn(loopTime),
        [0, loopTime / 2].map((from) => at(from, pulse('glow', 1.08, { length: loopTime / 2 }))),
        papers.fall(),
      ],
      Exit: [fade(light.names, 1, 0, 0.3), fade('glow', 0.55, 0, 0.3), grow('rays', 1, 1.4, 0.3, 'quadIn')],
    },
  };
}
