// The horse on the dream path, and a star that the player has earned.

import { bob, breathe, fade, swarm, sway, zoom } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { horseParts } from '#content/art/dream';
import { drawing, emoji, flash, glint } from '#content/art/pictures';

const legs = [
  ['frontFar', horseParts.far, [-22, 44], 1],
  ['backFar', horseParts.far, [40, 44], -1],
  ['front', horseParts.leg, [-34, 42], -1],
  ['back', horseParts.leg, [30, 42], 1],
];
/** Length of the loop in which the horse walks, in seconds. */
const STRIDE_SECONDS = 0.35;

/** A horse that looks to the left. The origin is between its hooves. */
export function dreamHorse() {
  const leg = ([name, picture, place]) => piece(name, picture, { at: place, parent: 'all' });
  const dust = swarm('dust', [glint, flash], { count: 4, at: [30, 8], seed: 5 });
  return {
    view: [-110, -190, 110, 20],
    paper: '#C9B4F2',
    parts: [
      joint('all'),
      dust,
      legs.slice(0, 2).map(leg),
      joint('trunk', { at: [0, 60], parent: 'all' }),
      piece('tail', horseParts.tail, { at: [46, 78], parent: 'trunk' }),
      piece('head', emoji('1f984', 100), { at: [-24, 82], place: [-38, 122], parent: 'trunk' }),
      piece('body', horseParts.body, { at: [2, 66], parent: 'trunk' }),
      legs.slice(2).map(leg),
    ],
    chains: ['idle*', 'walk*'],
    animations: {
      idle: [breathe('trunk', { by: 0.03 }), sway('head', 2.5), sway('tail', 8), length(2.4)],
      walk: [
        legs.map(([name, , , way]) => sway(name, 30 * way, { length: STRIDE_SECONDS })),
        bob('all', 12, { length: STRIDE_SECONDS }),
        sway('trunk', 3, { length: STRIDE_SECONDS }),
        sway('head', -4, { length: STRIDE_SECONDS }),
        sway('tail', 14, { length: STRIDE_SECONDS }),
        length(STRIDE_SECONDS),
      ],
    },
  };
}

const trail = drawing(
  'star-trail',
  [-130, -16, 130, 32],
  '<linearGradient id="t" gradientUnits="userSpaceOnUse" x1="-130" x2="0" y1="0" y2="0"><stop offset="0" stop-color="#FFE79A" stop-opacity="0"/><stop offset="1" stop-color="#FFF6D0" stop-opacity=".95"/></linearGradient><path d="M-130 0L0 -15V15z" fill="url(#t)"/>',
  { whole: true },
);
/** Seconds until the events "kaishi", when the star starts to move, and "jieshu", when it has arrived. */
const [START_TIME, END_TIME] = [0.25, 0.8];

export function shootingStar() {
  const sparks = swarm('spark', [glint, flash], { count: 8, seed: 11 });
  return {
    view: [-140, -80, 80, 80],
    paper: '#7B6CC4',
    parts: [piece('trail', trail, { alpha: 0 }), sparks, piece('star', emoji('1f31f', 72), { alpha: 0 })],
    animations: {
      xingxing: [
        fade('star', 0, 1, 0.1),
        zoom(
          'star',
          [0, 0.3],
          [START_TIME, 1, 'backOut'],
          [END_TIME, 0.8],
          [END_TIME + 0.1, 1.2, 'quadOut'],
          [1.1, 0, 'quadIn'],
        ),
        track('star', 'rotate', [0, 0], [END_TIME, 360, 'sineInOut']),
        at(START_TIME, fade('trail', 0, 1, 0.1)),
        at(END_TIME - 0.1, fade('trail', 1, 0, 0.1)),
        at(END_TIME, sparks.burst({ radius: [40, 80], time: 0.3 })),
        event(START_TIME, 'kaishi'),
        event(END_TIME, 'jieshu'),
        length(1.15),
      ],
    },
  };
}
