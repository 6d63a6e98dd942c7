// Figures of the scratch card event: a coin that removes the foil, the change to a new card, and the party for the big
// prize.

import { appear, fade, ping, swarm, sway, twinkle, zoom } from '#content/anim/moves';
import { at, event, length, piece, track } from '#content/anim/skeleton';
import { confetti, drawing, flash, glint, glow, inner, rect, ring, star } from '#content/art/pictures';
import { bigPrize, CELL, cardBack, mirrorBall, silverCoin } from '#content/art/scratchCards';
import { rays } from './effects.mjs';
import { person } from './people.mjs';

const [WIDE, HIGH] = CELL;
const ROWS = 4;
const COLUMNS = 5;

/**
 * The foil is cut into pieces. Returns the corner at this column and row. Inner corners are shifted a little, so that
 * the pieces look irregular.
 */
function knot(column, row) {
  const inside = column > 0 && column < COLUMNS && row > 0 && row < ROWS;
  const push = (seed) => (inside ? (Math.sin(seed * 12.9898) * 43758.5453) % 1 : 0) * 9;
  return [
    (column / COLUMNS - 0.5) * WIDE + push(column * 7 + row * 3 + 1),
    (row / ROWS - 0.5) * HIGH + push(column * 5 + row * 11 + 2),
  ];
}

/** Returns the pieces of a cell's foil, in the order in which the coin removes them. */
function pieces(foil) {
  return Array.from({ length: ROWS * COLUMNS }, (_, i) => {
    const row = Math.floor(i / COLUMNS);
    const column = row % 2 ? COLUMNS - 1 - (i % COLUMNS) : i % COLUMNS;
    const corners = [
      [0, 0],
      [1, 0],
      [1, 1],
      [0, 1],
    ].map(([right, down]) => knot(column + right, row + down).map((value) => value.toFixed(1)));
    // Neighbouring pieces overlap a little, so that no gap is visible.
    const shape = `<path d="M${corners.map((each) => each.join(' ')).join('L')}z" stroke="#000" stroke-width="1.500"/>`;
    const picture = drawing(
      `${foil.name}-${i}`,
      foil.box,
      `<mask id="piece" maskUnits="userSpaceOnUse" x="${-WIDE}" y="${-HIGH}" width="${WIDE * 2}" height="${HIGH * 2}"><g fill="#fff" stroke="#fff">${shape.replace('#000', '#fff')}</g></mask><g mask="url(#piece)">${inner(foil)}</g>`,
    );
    return { name: `foil${i + 1}`, picture };
  });
}

const dust = (name, colour) =>
  [0, 1, 2].map((i) => drawing(`${name}-${i}`, [-9, -7, 18, 14], rect(-7 + i, -4, 13 - 3 * i, 8 - i, 3, colour, '')));

/** A coin that scratches one cell: "putong" normally, "bonus" slowly and with sparks, "jiasu" quickly. */
export function scratching({ foil, crumbs }) {
  const bits = pieces(foil);
  const flakes = swarm('flake', dust(`${foil.name}-dust`, crumbs), { count: 10, seed: 17 });
  const sparks = swarm('spark', [glint, star(20), flash], { count: 10, seed: 5 });
  const rub = (time) => {
    const stroke = time / ROWS;
    const [x, y] = [WIDE * 0.36, HIGH * 0.3];
    const line = (row) => y - (row * 2 * y) / (ROWS - 1);
    const ends = Array.from({ length: ROWS }, (_, row) => (row % 2 ? -x : x));
    return [
      track('coin', 'x', [0, -x], ...ends.map((end, row) => [stroke * (row + 1), end, 'sineInOut'])),
      track(
        'coin',
        'y',
        [0, y],
        ...ends.map((_, row) => [stroke * (row + 1), line(Math.min(row + 0.6, ROWS - 1)), 'sineInOut']),
      ),
      track('coin', 'rotate', [0, -14], ...ends.map((_, row) => [stroke * (row + 1), row % 2 ? -14 : 14, 'sineInOut'])),
      bits.map(({ name }, i) =>
        track(name, 'alpha', [0, 1], [(time * (i + 0.3)) / bits.length, 1], [(time * (i + 1.3)) / bits.length, 0]),
      ),
      at(
        time * 0.25,
        flakes.burst({ radius: [30, 76], time: time * 0.9, fall: 90, size: [0.7, 1.3], late: time * 0.5 }),
      ),
      track('coin', 'alpha', [0, 1], [time, 1], [time + 0.12, 0]),
    ];
  };
  return {
    view: [-110, -110, 110, 110],
    parts: [
      bits.map(({ name, picture }) => piece(name, picture)),
      flakes,
      piece('glow', glow(), { alpha: 0 }),
      piece('ring', ring, { alpha: 0 }),
      sparks,
      piece('coin', silverCoin, { alpha: 0 }),
    ],
    animations: {
      putong: [rub(0.62), length(0.76)],
      bonus: [
        rub(0.9),
        at(0.9, [ping('ring', { to: 1.7, time: 0.36 }), ping('glow', { from: 0.5, to: 1.2, time: 0.5 })]),
        at(0.92, sparks.burst({ radius: [50, 100], time: 0.55, size: [0.8, 1.2] })),
        length(1.4),
      ],
      jiasu: [rub(0.42), length(0.46)],
    },
  };
}

/**
 * A new card that covers the old one, then turns over. At the event "transitionsCovered", the game replaces the old
 * card.
 */
export function newCard() {
  const sparks = swarm('spark', [glint, star(26), flash], { count: 14, seed: 29 });
  const covered = 0.42;
  const turned = 0.82;
  return {
    view: [-380, -380, 380, 380],
    parts: [piece('card', cardBack), piece('ring', ring, { alpha: 0, scale: 3 }), sparks],
    animations: {
      transitions: [
        track('card', 'y', [0, 1100], [0.34, 0, 'quadIn']),
        track('card', 'rotate', [0, 9], [0.34, 0, 'sineInOut']),
        track('card', 'scaley', [0, 1.04], [0.34, 1], [0.41, 0.94, 'quadOut'], [0.56, 1, 'sineInOut']),
        track(
          'card',
          'scalex',
          [0.34, 1],
          [0.41, 1.04, 'quadOut'],
          [0.56, 1, 'sineInOut'],
          [turned, 1],
          [turned + 0.2, 0, 'quadIn'],
        ),
        event(covered, 'transitionsCovered'),
        at(turned + 0.18, [
          ping('ring', { from: 0.6, to: 2, time: 0.4 }),
          sparks.burst({ radius: [150, 330], time: 0.6, size: [0.9, 1.6] }),
        ]),
        length(1.5),
      ],
    },
  };
}

/**
 * The big prize. The game darkens the screen at the event "mask1", and moves the prize to the mirror ball at the event
 * "mask2".
 */
export function prize() {
  const light = rays({ size: 1.1, alpha: 0 });
  const papers = swarm('paper', confetti, { count: 26, seed: 41 });
  const sparks = swarm('spark', [star(30), glint, flash], { count: 12, seed: 9 });
  const leaves = 1.5;
  return {
    paper: '#5B4557',
    view: [-330, -330, 330, 330],
    parts: [
      light,
      piece('glow', glow(), { scale: 2.6, alpha: 0 }),
      sparks,
      piece('prize', bigPrize, { scale: 2.3 }),
      papers,
    ],
    animations: {
      appear: [
        event(0.02, 'mask1'),
        light.turn(leaves + 0.45),
        fade(light.names, 0, 0.9, 0.3),
        fade('glow', 0, 1, 0.24),
        appear('prize', 0.44),
        track('prize', 'rotate', [0, -18], [0.3, 8, 'quadOut'], [0.5, 0, 'sineInOut']),
        at(0.22, papers.burst({ radius: [190, 340], time: 1.2, fall: 260, size: [1, 1.7], turn: 300 })),
        at(0.2, sparks.burst({ radius: [160, 270], time: 0.7, size: [0.9, 1.5] })),
        at(0.86, zoom('prize', [0, 1], [0.16, 1.08, 'sineInOut'], [0.34, 1, 'sineInOut'])),
        at(leaves - 0.1, [fade(light.names, 0.9, 0, 0.24), fade('glow', 1, 0, 0.24)]),
        event(leaves, 'mask2'),
        at(leaves, zoom('prize', [0, 1], [0.43, 0.3, 'sineIn'])),
        length(leaves + 0.45),
      ],
    },
  };
}

/** A mirror ball on its cord. */
export function ball() {
  const cord = drawing('cord', [-4, -420, 8, 420], rect(-3, -420, 6, 420, 3, '#8A5ADB', ''));
  const lamps = [
    [-44, 26, 0, 1.1],
    [36, 40, 0.7, 0.9],
    [50, -14, 1.3, 1.1],
    [-14, -40, 1.8, 0.8],
    [4, 8, 2.4, 1.2],
  ].map(([x, y, from, size], i) => ({ name: `lamp${i + 1}`, x, y, from, size }));
  const whole = 3.2;
  return {
    view: [-110, -120, 110, 120],
    parts: [
      piece('cord', cord, { at: [0, 90], place: [0, 90] }),
      piece('ball', mirrorBall, { at: [0, 90], place: [0, 0] }),
      lamps.map(({ name, x, y }) => piece(name, flash, { at: [x, y], parent: 'ball', alpha: 0 })),
    ],
    chains: ['idle*'],
    animations: {
      idle: [
        sway('ball', 2.5, { length: whole }),
        lamps.map(({ name, from, size }) => twinkle(name, { from, length: 0.7, size: size * 1.5 })),
        length(whole),
      ],
    },
  };
}

/** A party guest who dances, and jumps when the player finds a big prize. */
export function guest({ hat, ...looks }) {
  const me = person(looks);
  const stars = swarm('star', [star(), glint, star()], { count: 6, at: [0, 150] });
  const beat = 0.6;
  const left = (i) => (i % 2 ? 1 : -1);
  const steps = [0, 1, 2, 3];
  const poses = (target, prop, far) =>
    me.move(target, prop, [0, 0], ...steps.slice(0, 3).map((i) => [(i + 0.5) * beat, left(i) * far, 'sineInOut']), [
      4 * beat,
      0,
      'sineInOut',
    ]);
  return {
    view: [-110, -300, 110, 20],
    parts: [stars, me, piece('hat', hat, { at: [0, 127], place: [0, 127], parent: 'head' })],
    chains: ['idle*', 'joy > idle'],
    animations: {
      idle: [
        poses('body', 'x', 7),
        poses('body', 'rotate', -4),
        poses('head', 'rotate', 6),
        steps.map((i) =>
          at(i * beat, [
            me.move(
              'body',
              'scaley',
              [0, 1],
              [beat * 0.3, 0.95, 'sineOut'],
              [beat * 0.75, 1.02, 'sineInOut'],
              [beat, 1, 'sineInOut'],
            ),
            me.move(i % 2 ? 'legL' : 'legR', 'y', [0, 0], [beat / 2, 8, 'quadOut'], [beat * 0.9, 0, 'quadIn']),
          ]),
        ),
        me.move(
          'armL',
          'rotate',
          [0, 0],
          [beat, -36, 'sineInOut'],
          [2 * beat, 0, 'sineInOut'],
          [3 * beat, -20, 'sineInOut'],
          [4 * beat, 0, 'sineInOut'],
        ),
        me.move(
          'armR',
          'rotate',
          [0, 0],
          [beat, 20, 'sineInOut'],
          [2 * beat, 0, 'sineInOut'],
          [3 * beat, 36, 'sineInOut'],
          [4 * beat, 0, 'sineInOut'],
        ),
        me.blink(1.1),
        length(4 * beat),
      ],
      joy: [
        me.hop({ height: 40 }),
        at(0.42, me.hop({ height: 46 })),
        at(0.84, me.hop({ height: 30 })),
        me.cheer(126, { time: 0.16, hold: 0.95 }),
        at(0.14, stars.burst({ radius: [80, 130], time: 0.8, fall: 60, arc: [20, 160], size: [0.9, 1.3] })),
        length(1.4),
      ],
    },
  };
}
