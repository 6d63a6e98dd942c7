// Puzzles in rooms: a small problem, and two objects ("helpers") that the player can choose. The wrong one makes the
// problem worse, the right one solves it. ../troubles.mjs has the data.

import { appear, bob, breathe, hop, pulse, shake, squeeze, swarm, sway, vanish } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { drawing, emoji, glint, puff, star } from '#content/art/pictures';

const LOOP = 2.4;
const times = (count, move) => Array.from({ length: count }, (_, i) => at((i * LOOP) / count, move));

/** Animations that the pictures of a puzzle repeat. The option `idle` selects one by its name. */
const idleMoves = {
  breathe: (bone) => breathe(bone, { by: 0.035 }),
  sway: (bone) => sway(bone, 4),
  dance: (bone) => [
    times(4, hop(bone, { height: 22, air: 0.2 })),
    sway(bone, 9, { length: LOOP / 2 }),
    at(LOOP / 2, sway(bone, 9, { length: LOOP / 2 })),
  ],
  hop: (bone) => at(0.5, hop(bone, { height: 26 })),
  tremble: (bone) => times(4, shake(bone, { degrees: 3, times: 3, time: 0.5 })),
  float: (bone) => [bob(bone, 16), sway(bone, 6)],
  pulse: (bone) => times(2, pulse(bone, 1.12, { length: LOOP / 2 })),
  flicker: (bone) => times(4, squeeze(bone, [0.2, 0.94, 1.12], [0.42, 1.04, 0.94], [0.6, 1, 1])),
  lean: (bone) => track(bone, 'rotate', [0, 0], [0.8, 5, 'sineInOut'], [1.7, -4, 'sineInOut'], [LOOP, 0, 'sineInOut']),
  /** Hides for a moment and appears again. */
  peek: (bone) =>
    track(
      bone,
      'scaley',
      [0, 1],
      [0.3, 1],
      [0.42, 0.15, 'quadIn'],
      [1, 0.15],
      [1.16, 1.08, 'quadOut'],
      [1.3, 1, 'sineInOut'],
      [LOOP, 1],
    ),
  blink: (bone) =>
    [0.5, 1.6].map((from) => track(bone, 'scaley', [from, 1], [from + 0.06, 0.1], [from + 0.12, 0.1], [from + 0.2, 1])),
  /** Rises and disappears, twice in each loop. */
  rise: (bone) =>
    times(2, [
      track(bone, 'y', [0, 0], [1.1, 90, 'sineOut'], [1.101, 0, 'step']),
      track(bone, 'alpha', [0, 0], [0.2, 1], [0.8, 1], [1.1, 0]),
    ]),
  /** Moves around and turns. */
  whirl: (bone) => [
    track(bone, 'x', [0, 0], [0.6, 40, 'sineInOut'], [1.8, -40, 'sineInOut'], [LOOP, 0, 'sineInOut']),
    bob(bone, 46),
    track(bone, 'rotate', [0, 0], [LOOP, 360]),
  ],
};

/** Moves of a helper while it is used, such as "pour" for a bucket. */
const uses = {
  knock: (bone) =>
    track(
      bone,
      'rotate',
      [0, 0],
      ...[0, 1, 2].flatMap((i) => [
        [i * 0.27 + 0.14, 42, 'sineOut'],
        [i * 0.27 + 0.24, -24, 'quadIn'],
      ]),
      [0.82, 0, 'sineOut'],
    ),
  pour: (bone) => track(bone, 'rotate', [0, 0], [0.24, 64, 'backOut'], [0.66, 58], [0.82, 0, 'sineInOut']),
  ring: (bone) => shake(bone, { degrees: 24, times: 5, time: 0.8 }),
  drop: (bone) => [track(bone, 'y', [0.2, 0], [0.55, -150, 'quadIn']), track(bone, 'rotate', [0.2, 0], [0.55, 40])],
  sew: (bone) => [
    track(bone, 'x', [0, 0], ...[1, 2, 3, 4].map((i) => [i * 0.2, i % 2 ? 46 : -46, 'sineInOut'])),
    track(bone, 'y', [0, 0], ...[1, 2, 3, 4].map((i) => [i * 0.2, i % 2 ? -60 : -26, 'sineInOut'])),
  ],
  offer: (bone) => [track(bone, 'y', [0, 0], [0.4, -90, 'sineInOut']), at(0.4, sway(bone, 8, { length: 0.42 }))],
};

const shade = drawing(
  'shade',
  [-60, -16, 120, 32],
  '<radialGradient id="t"><stop offset=".3" stop-color="#4A2A3C"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></radialGradient><ellipse rx="58" ry="14" fill="url(#t)"/>',
  { scale: 1 },
);

/**
 * Creates the figure of a puzzle.
 * - `things`: the pictures from back to front, as { name: [picture, [x, y], { idle, turn, scale, alpha }] }. x and y
 * are measured from the puzzle's origin.
 * - `before`, `oops`, `after`: names of the things that are visible at the start, after the wrong helper, and after the
 * right one.
 * - `wrong`, `right`: the two helpers, each as [emoji code, name of a move in `uses`].
 */
export function trouble({ things, before, oops, after, wrong, right, wide = 170 }) {
  const entries = Object.entries(things);
  const dust = swarm('dust', [puff], { count: 10, at: [0, 60], seed: 181 });
  const sparks = swarm('spark', [glint, star(32), emoji('2764-fe0f', 34)], { count: 10, at: [0, 90], seed: 191 });
  // Things with the loop "rise" are invisible at first, because this loop fades them in and out.
  const alphaOf = (name) => (things[name][2]?.idle === 'rise' ? 0 : (things[name][2]?.alpha ?? 1));
  const stand = (names) => entries.map(([name]) => track(name, 'alpha', [0, names.includes(name) ? alphaOf(name) : 0]));
  const live = (names) => names.map((name) => idleMoves[things[name][2]?.idle]?.(name) ?? []);
  const scene = (names) => [stand(names), live(names), length(LOOP)];
  const change = (from, to) => [
    from.filter((name) => !to.includes(name)).map((name) => [vanish(name, 0.2), at(0.2, track(name, 'alpha', [0, 0]))]),
    to
      .filter((name) => !from.includes(name))
      .map((name, i) => at(0.06 + i * 0.09, [appear(name, 0.34), track(name, 'alpha', [0, alphaOf(name)])])),
  ];
  const helped = (bone, use, from, to, mended) => [
    stand(from),
    track(bone, 'alpha', [0, 0], [0.08, 1], [1.2, 1], [1.3, 0]),
    track(bone, 'y', [0, 120], [0.32, 0, 'backOut']),
    appear(bone, 0.3),
    at(0.36, uses[use](bone)),
    at(
      0.5,
      times(
        1,
        from.map((name) => shake(name, { degrees: 2, times: 3, time: 0.5 })),
      ),
    ),
    at(1.14, [
      change(from, to),
      mended
        ? at(0.1, sparks.burst({ radius: [90, 190], time: 0.9, arc: [0, 180], size: [0.8, 1.4], turn: 40, late: 0.15 }))
        : dust.burst({ radius: [60, 190], time: 0.7, arc: [-10, 190], size: [0.5, 1.2], turn: 30, late: 0.1 }),
    ]),
    length(2.4),
  ];
  return {
    view: [-220, -300, 220, 60],
    hero: 'Oops',
    parts: [
      piece('shade', shade, { scale: [wide / 60, 1.6], alpha: 0.3 }),
      entries.map(([name, [picture, place, how = {}]]) =>
        piece(name, picture, { at: place, turn: how.turn, scale: how.scale, alpha: 0 }),
      ),
      piece('bad', emoji(wrong[0], 118), { at: [0, 210], alpha: 0 }),
      piece('good', emoji(right[0], 118), { at: [0, 210], alpha: 0 }),
      dust,
      sparks,
    ],
    chains: ['Trouble* > Wrong > Oops* > Mend > Fine*', 'Trouble > Right > Fine'],
    animations: {
      Trouble: scene(before),
      Wrong: helped('bad', wrong[1], before, oops, false),
      Oops: scene(oops),
      Right: helped('good', right[1], before, after, true),
      Mend: helped('good', right[1], oops, after, true),
      Fine: scene(after),
    },
  };
}
