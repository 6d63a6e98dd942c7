// Figures of the dice event, by asset path.

import { appear, bob, breathe, hide, hop, ping, shake, show, squeeze, swarm, sway, zoom } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { die, globe } from '#content/art/diceTrip';
import { emoji, flash, glint, glow, puff, ring, star } from '#content/art/pictures';
import { chest } from './recipes/boxes.mjs';
import { person } from './recipes/people.mjs';
import { calling, small } from './recipes/savings.mjs';

const FOLDER = 'remote/-activity/-christmas';
const SNOW = '#BFE0F5';
const SIZE = 104;
const flake = emoji('2744-fe0f', 34);

/** A die that appears, tumbles, and then shows its face. It sends the event "throw" when it starts to tumble. */
function dice() {
  const colours = ['blue', 'gold'];
  const faces = Object.fromEntries(
    colours.map((colour) => [colour, [1, 2, 3, 4, 5, 6].map((face) => die(colour, face, SIZE))]),
  );
  const snow = swarm('snow', [puff], { count: 7, at: [0, -40], seed: 4 });
  const thrown = (face) => {
    const shown = Array.from({ length: 8 }, (_, i) => ((face + i * 2 + (i > 3 ? 1 : 0)) % 6) + 1).concat(face);
    return [
      appear('die', 0.26),
      event(0.3, 'throw'),
      at(0.3, [
        track('die', 'y', [0, 0], [0.28, 170, 'quadOut'], [0.6, 0, 'quadIn'], [0.7, 26, 'quadOut'], [0.8, 0, 'quadIn']),
        track('die', 'rotate', [0, 0], [0.6, -720, 'sineOut'], [0.8, -720]),
        squeeze(
          'die',
          [0.02, 1.08, 0.9],
          [0.12, 0.94, 1.08],
          [0.58, 0.96, 1.06],
          [0.65, 1.16, 0.84],
          [0.75, 0.97, 1.03],
          [0.86, 1, 1],
        ),
        colours.map((colour) =>
          track(colour, 'picture', ...shown.map((each, i) => [i * 0.07, faces[colour][each - 1].name])),
        ),
        zoom('shade', [0, 1], [0.28, 0.6, 'quadOut'], [0.6, 1, 'quadIn']),
        at(0.58, snow.burst({ radius: [60, 100], time: 0.45, arc: [-10, 190], size: [0.4, 0.7], turn: 30 })),
      ]),
      length(1.45),
    ];
  };
  return {
    paper: SNOW,
    view: [-120, -260, 120, 90],
    parts: [
      piece('shade', glow('#5C9CC8', 'shade'), { at: [0, -52], scale: [0.9, 0.3], alpha: 0.7 }),
      snow,
      joint('die'),
      colours.map((colour) => ({
        bones: {},
        slots: { [colour]: { bone: 'die', pic: faces[colour][0], more: faces[colour].slice(1), skin: colour } },
      })),
    ],
    chains: ['1', '6'],
    skin: 'blue',
    animations: Object.fromEntries([1, 2, 3, 4, 5, 6].map((face) => [face, thrown(face)])),
  };
}

/**
 * Effects for a glass ball that appears ("generate") or bursts ("open"). The ball itself is not part of this figure.
 */
function bubble() {
  const sparks = swarm('spark', [flash, glint], { count: 9, seed: 8 });
  const drops = swarm('drop', [{ ...globe, name: 'drop' }], { count: 7, seed: 21 });
  return {
    paper: SNOW,
    view: [-110, -110, 110, 110],
    parts: [piece('ring', ring, { alpha: 0 }), piece('glow', glow('#D9F6FF', 'mist'), { alpha: 0 }), sparks, drops],
    chains: ['generate', 'open'],
    animations: {
      generate: [
        at(0.1, ping('glow', { from: 0.4, to: 1.1, time: 0.4, strength: 0.8 })),
        at(0.2, sparks.burst({ radius: [50, 80], time: 0.5, size: [0.8, 1.2] })),
        length(0.75),
      ],
      open: [
        ping('ring', { from: 0.7, to: 1.9, time: 0.3 }),
        drops.burst({ radius: [60, 100], time: 0.5, fall: 50, size: [0.12, 0.3], turn: 0 }),
        sparks.burst({ radius: [70, 110], time: 0.5, size: [1, 1.5] }),
        length(0.55),
      ],
    },
  };
}

/** A flash of light for a field of the board game. */
function fieldLight() {
  const sparks = swarm('spark', [star(26), glint], { count: 8, seed: 3 });
  return {
    paper: SNOW,
    view: [-120, -120, 120, 80],
    parts: [
      piece('glow', glow(), { scale: [1, 0.7], alpha: 0 }),
      piece('ring', ring, { scale: [1, 0.7], alpha: 0 }),
      sparks,
    ],
    chains: ['idle'],
    animations: {
      idle: [
        ping('glow', { from: 0.5, to: 1.5, time: 0.5 }),
        ping('ring', { from: 0.6, to: 1.6, time: 0.36 }),
        sparks.burst({ radius: [60, 100], time: 0.55, arc: [10, 170], size: [0.7, 1.1] }),
        length(0.6),
      ],
    },
  };
}

/** Scales a bone. A key is [time, width, height]. */
const zoomTo = (bone, ...keys) => [
  track(bone, 'scalex', ...keys.map(([time, wide], i) => [time, wide, i ? 'sineInOut' : undefined])),
  track(bone, 'scaley', ...keys.map(([time, , tall], i) => [time, tall, i ? 'sineInOut' : undefined])),
];

/** An elk that stands on a field or jumps. The page moves it to another field during the jump. */
function elk() {
  const snow = swarm('snow', [puff], { count: 6, at: [0, 6], seed: 9 });
  return {
    paper: SNOW,
    view: [-90, -240, 90, 30],
    parts: [
      piece('shade', glow('#5C9CC8', 'shade'), { scale: [0.55, 0.16], alpha: 0.8 }),
      snow,
      piece('elk', emoji('1f98c', 124), { place: [0, 58] }),
      piece('cup', emoji('1f3c6', 46), { at: [12, 92] }),
    ],
    chains: ['idle1*', 'qiehuan1 > jump > qiehuan2'],
    animations: {
      idle1: [breathe('elk', { by: 0.03 }), sway('elk', 1.5), bob('cup', 4), length(2.4)],
      qiehuan1: [hide('cup'), squeeze('elk', [0.14, 1.1, 0.84], [0.26, 0.94, 1.1]), length(0.26)],
      jump: [
        hide('cup'),
        track('elk', 'y', [0, 0], [0.3, 110, 'quadOut'], [0.6, 0, 'quadIn']),
        zoomTo('elk', [0, 0.94, 1.1], [0.3, 1, 1], [0.6, 0.94, 1.08]),
        track('elk', 'rotate', [0, 0], [0.15, 6, 'sineInOut'], [0.45, -6, 'sineInOut'], [0.6, 0, 'sineInOut']),
        zoom('shade', [0, 1], [0.3, 0.6, 'quadOut'], [0.6, 1, 'quadIn']),
        length(0.6),
      ],
      qiehuan2: [
        zoomTo('elk', [0, 0.94, 1.08], [0.08, 1.14, 0.82], [0.2, 0.96, 1.05], [0.32, 1, 1]),
        at(0.04, snow.burst({ radius: [40, 70], time: 0.36, arc: [-10, 190], size: [0.3, 0.6], turn: 20 })),
        hide('cup'),
        at(0.14, [show('cup'), appear('cup')]),
        length(0.42),
      ],
    },
  };
}

/** A bear with a golden cup. In "idle2" the bear jumps, and the cup is hidden. */
function oldBear() {
  const bear = person({ head: '1f43b-200d-2744-fe0f', coat: 'coral', apron: 'milk', size: 0.66 });
  const cup = piece('cup', emoji('1f3c6', 72), { at: [64, 112], parent: 'body' });
  return {
    paper: SNOW,
    view: [-90, -190, 90, 30],
    parts: [piece('shade', glow('#5C9CC8', 'shade'), { scale: [0.6, 0.17], alpha: 0.8 }), bear, cup],
    chains: ['idle1*', 'idle2*'],
    animations: {
      idle1: [bear.idle(), bear.blink(1.1), bear.raise(52, 0), bob('cup', 5), length(2.4)],
      idle2: [
        hide('cup'),
        hop('all', { height: 16 }),
        at(0.6, hop('all', { height: 16 })),
        bear.raise(140, 0),
        length(1.2),
      ],
    },
  };
}

/** A prize box that shakes, then opens. */
function prizeBox(looks) {
  const { animations, ...box } = chest({ ...looks, size: 0.9, beams: true, paper: SNOW });
  return {
    ...box,
    chains: ['ready-open*', 'open'],
    animations: {
      'ready-open': [
        track('back', 'scaley', [0, 0]),
        breathe('box', { length: 1.6 }),
        at(0.7, shake('box', { degrees: 3, times: 4, time: 0.5 })),
        length(1.6),
      ],
      open: [track('back', 'scaley', [0, 0]), animations.open].flat(Infinity).filter((move) => !move.event),
    },
  };
}

/** A die for the event's cell in the order bar. It jumps in "idle2". */
function littleDie() {
  const snow = swarm('snow', [flake, glint], { count: 8, seed: 6 });
  return {
    paper: SNOW,
    view: [-60, -80, 60, 50],
    parts: [snow, piece('die', die('blue', 5, 62), { at: [0, -30], place: [0, 0] })],
    chains: ['idle1*', 'idle2 > idle1*'],
    animations: {
      idle1: [sway('die', 5), breathe('die', { by: 0.03 }), length(2.4)],
      idle2: [
        hop('die', { height: 30 }),
        track('die', 'rotate', [0.09, 0], [0.36, 360, 'sineInOut']),
        at(0.36, snow.burst({ radius: [36, 60], time: 0.5, size: [0.5, 0.9] })),
        length(0.95),
      ],
    },
  };
}

const pressed = () => ({
  paper: SNOW,
  view: [-90, -90, 90, 90],
  parts: [piece('ring', ring, { alpha: 0 }), piece('glow', glow('#E9FBFF', 'flash'), { alpha: 0 })],
  chains: ['click'],
  animations: {
    click: [
      ping('ring', { from: 0.8, to: 1.7, time: 0.3 }),
      ping('glow', { from: 0.6, to: 1.1, time: 0.24 }),
      length(0.32),
    ],
  },
});

export const diceTripFigures = {
  [`${FOLDER}/monopoly/spine/dice`]: dice,
  [`${FOLDER}/monopoly/spine/bubble`]: bubble,
  [`${FOLDER}/monopoly/spine/light`]: fieldLight,
  [`${FOLDER}/monopoly/spine/elk`]: elk,
  [`${FOLDER}/monopoly/spine/santa`]: oldBear,
  [`${FOLDER}/monopoly/spine/click`]: pressed,
  [`${FOLDER}/monopolyreward/spine/box`]: () =>
    prizeBox({ coat: 'blue', trim: 'milk', emblem: emoji('2744-fe0f', 90) }),
  [`${FOLDER}/monopolyreward/spine/gift`]: () => prizeBox({ coat: 'coral', trim: 'gold', bow: emoji('1f380', 120) }),
  [`${FOLDER}/entrance/spine/die`]: littleDie,
  'remote/-activity/entrybuttons-j/spine/shengdanshu': () =>
    calling('idle', small(die('gold', 6, 96)), 'hop', [['1f381', 34, -30, 48]]),
};
