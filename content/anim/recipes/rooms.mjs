// Furniture that is built level by level. Each level adds parts to the existing ones.

import { appear, breathe, fade, grow, land, pulse, settle, squeeze, swarm, sway } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { drawing, flash, glint, group, haze, inner, star } from '#content/art/pictures';

/** Animations that built furniture repeats. The option `idle` selects one by its name. */
const idleMoves = {
  breathe: (bone) => breathe(bone, { by: 0.025 }),
  sway: (bone) => sway(bone, 1.2),
  hang: (bone) => sway(bone, 0.5),
  shine: (bone) => pulse(bone, 1.08, { length: 2.4 }),
  flicker: (bone) =>
    track(
      bone,
      'scaley',
      [0, 1],
      [0.5, 1.05, 'sineInOut'],
      [0.9, 0.98, 'sineInOut'],
      [1.5, 1.04, 'sineInOut'],
      [2.4, 1, 'sineInOut'],
    ),
};

/** Seconds of the shortest loop. Longer loops last a multiple of it. */
const LOOP_SECONDS = 2.4;
const idleLoopOf = (idleLoop) =>
  typeof idleLoop === 'object' ? idleLoop : { lasts: LOOP_SECONDS, moves: idleMoves[idleLoop] };
/** Repeats the loop of a part until the longest loop of the piece of furniture ends. */
const repeatedIdle = ({ name, idleLoop }, lasts) => {
  const { lasts: own, moves } = idleLoopOf(idleLoop);
  return Array.from({ length: Math.round(lasts / own) }, (_, i) => at(i * own, moves(name)));
};

/** Ways in which a new part appears, by the name used in the option `entry`. */
const arrivals = {
  land: (bone) => land(bone, { height: 150, time: 0.2 }),
  pop: (bone) => appear(bone, 0.34),
  unroll: (bone) => [
    track(bone, 'scalex', [0, 0.05], [0.34, 1, 'backOut']),
    track(bone, 'scaley', [0, 0.6], [0.34, 1, 'backOut']),
  ],
  drop: (bone) => [track(bone, 'scaley', [0, 0.1], [0.34, 1, 'backOut']), settle(bone, 2, 0.7)],
  /** For parts that only fade in, such as light and weather. */
  dawn: () => [],
};

const shadow = drawing(
  'shadow',
  [-60, -14, 120, 28],
  '<radialGradient id="shade"><stop offset=".3" stop-color="#4A2A3C"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></radialGradient><ellipse rx="58" ry="13" fill="url(#shade)"/>',
  { scale: 1 },
);

/**
 * Limits the resolution of a picture to 1.7 pixels for each design pixel, and to 1.5 for pictures that are wider than
 * 150. This keeps the files small.
 */
const fine = (pic) => ({ ...pic, scale: Math.min(pic.scale, pic.box[2] > 150 ? 1.5 : 1.7) });

/** Returns the left, top, right and bottom edge of all parts together, with y down. */
const frameOf = (things) => {
  const boxes = things.map(({ pic: { box }, place: [x, y], scale }) => {
    const [left, top, width, height] = box.map((edge) => edge * scale);
    return [x + left, top - y, x + left + width, top - y + height];
  });
  return [Math.min, Math.min, Math.max, Math.max].map((pick, i) => pick(...boxes.map((box) => box[i])));
};

/** Returns all parts of all levels in one list, with default values. */
const thingsOf = (levels) =>
  levels.flatMap((added, i) =>
    added.map(
      (
        [pic, place, { entry = 'land', idle: idleLoop, z = (i + 1) * 10, turn = 0, scale = 1, alpha = 1, secret } = {}],
        k,
      ) => ({
        name: `thing${i + 1}-${k + 1}`,
        level: i + 1,
        order: k,
        pic: fine(pic),
        place,
        entry,
        idleLoop,
        z,
        turn,
        scale,
        alpha,
        outlined: !pic.whole && !secret,
      }),
    ),
  );

/**
 * Returns the area of the new parts of each level, as [left, bottom, right, top] with y up. Parts that are not in the
 * outline of the level don't count.
 */
export const levelFrames = (levels) =>
  levels.map((_, i) => {
    const [left, top, right, bottom] = frameOf(
      thingsOf(levels).filter(({ level, outlined }) => outlined && level === i + 1),
    );
    return [left, -bottom, right, -top];
  });

/**
 * Creates a piece of furniture. `levels` has the new parts of each level, as [picture, [x, y], { entry, idle, turn,
 * scale, alpha, z, secret }].
 * - x and y are the position of the picture's origin.
 * - Parts with a higher `z` are in front, and later parts if `z` is the same. By default, `z` is 10 for level 1, 20 for
 * level 2, and so on.
 * - The next level is visible as an outline. Parts with `secret` are not in the outline.
 * - `idle` is a name from `idleMoves`, or { lasts, moves } for a special loop. `lasts` is 2.4, 4.8, 9.6 or 19.2
 * seconds.
 * `works` has the number of purchases for each level. The last purchase shows the new parts. The purchases before it
 * give the outline more colour.
 */
export function roomObject(levels, works = levels.map(() => 1)) {
  const things = thingsOf(levels);
  const of = (level) => things.filter((thing) => thing.level === level);
  const upTo = (level) => things.filter((thing) => thing.level <= level);
  const numbers = levels.map((_, i) => i + 1);

  const frames = numbers.map((level) => frameOf(of(level).filter(({ outlined }) => outlined)));
  const ghosts = numbers.map((level) => {
    const [left, top, right, bottom] = frames[level - 1];
    const outlines = of(level)
      .filter(({ outlined }) => outlined)
      .map(({ pic, place: [x, y], turn, scale }) =>
        group(`translate(${x} ${-y}) rotate(${-turn}) scale(${scale})`, inner(pic)),
      );
    const picture = drawing(
      `ghost${level}`,
      [left - 12, top - 12, right - left + 24, bottom - top + 24],
      `<g filter="url(#ghost)">${outlines.join('')}</g>`,
      { scale: 1.1 },
    );
    const z = Math.max(level * 10, ...of(level).map((thing) => (thing.outlined ? thing.z : 0))) - 5;
    return { name: `ghost${level}`, z, order: 0, picture };
  });
  const ghostOf = (level) => (levels[level - 1] ? `ghost${level}` : undefined);
  const pulsingOutline = (level) => {
    const ghost = ghostOf(level);
    return ghost ? track(ghost, 'alpha', [0, 0.75], [1.2, 1, 'sineInOut'], [2.4, 0.75, 'sineInOut']) : [];
  };

  const [left, top, right, bottom] = frames[0];
  const middle = [(left + right) / 2, -(top + bottom) / 2];
  const half = Math.max(90, (right - left) / 2);
  const dust = swarm('dust', [haze], { count: 6, at: [middle[0], Math.min(middle[1], 14)], seed: 93 });
  /** Sparkles around the new parts of each level. */
  const sparkles = frames.map(([x1, y1, x2, y2], i) => {
    const swarmed = swarm(`star${i + 1}-`, [glint, star(30), flash, star(24)], {
      count: 9,
      at: [(x1 + x2) / 2, -(y1 + y2) / 2],
      seed: 91 + i,
    });
    return { swarmed, half: Math.max(80, (x2 - x1) / 2) };
  });
  const onFloor = things.filter(({ entry, place }) => entry === 'land' && Math.abs(place[1]) <= 20);
  const shadowOf = ({ name }) => `${name}shadow`;

  const visibleUpTo = (level) => [
    numbers.filter((each) => each <= level).map((each) => track(ghostOf(each), 'alpha', [0, 0])),
    upTo(level).map(({ name, alpha }) => track(name, 'alpha', [0, alpha])),
    onFloor.filter((thing) => thing.level <= level).map((thing) => track(shadowOf(thing), 'alpha', [0, 0.3])),
  ];
  const steps = levels.flatMap((_, i) =>
    Array.from({ length: works[i] }, (_step, k) => ({
      level: i + 1,
      done: k + 1 === works[i],
      share: (k + 1) / works[i],
    })),
  );
  const colour = (share) => (share ? 0.15 + share * 0.6 : 0);
  const withIdleLoop = (level) => upTo(level).filter(({ idleLoop }) => idleLoop);
  const lasting = (level) =>
    Math.max(LOOP_SECONDS, ...withIdleLoop(level).map(({ idleLoop }) => idleLoopOf(idleLoop).lasts));
  const upgrade = (level) => {
    const fresh = of(level);
    const heavy = fresh.some(({ entry }) => entry === 'land');
    return [
      visibleUpTo(level - 1),
      track(ghostOf(level), 'alpha', [0, 0]),
      fresh.map(({ name, entry, alpha, order }) =>
        at(0.02 + order * 0.07, [arrivals[entry](name), fade(name, 0, alpha, entry === 'dawn' ? 0.7 : 0.1)]),
      ),
      onFloor
        .filter((thing) => thing.level === level)
        .map((thing) => at(0.1, [fade(shadowOf(thing), 0, 0.3, 0.24), grow(shadowOf(thing), 0.4, 1, 0.24)])),
      heavy && level === 1
        ? at(0.26, dust.burst({ radius: [half * 0.8, half * 1.2], arc: [-6, 186], size: [0.4, 0.8], turn: 20 }))
        : [],
      heavy && level > 1
        ? at(
            0.28,
            upTo(level - 1).map(({ name, pic }) =>
              pic.art.svg ? squeeze(name, [0.07, 1.02, 0.97], [0.18, 0.995, 1.01], [0.28, 1, 1]) : [],
            ),
          )
        : [],
      at(
        0.2 + fresh.length * 0.05,
        sparkles[level - 1].swarmed.burst({
          radius: [sparkles[level - 1].half * 0.8, sparkles[level - 1].half * 1.25],
          time: 0.4,
          size: [0.8, 1.3],
        }),
      ),
      length(0.6 + fresh.length * 0.07),
    ];
  };
  const idle = (level) => [
    visibleUpTo(level),
    Array.from({ length: Math.round(lasting(level) / LOOP_SECONDS) }, (_, i) =>
      at(i * LOOP_SECONDS, pulsingOutline(level + 1)),
    ),
    withIdleLoop(level).map((thing) => repeatedIdle(thing, lasting(level))),
    length(lasting(level)),
  ];
  const coloured = (level) => of(level).filter(({ outlined }) => outlined);
  /**
   * Animates a purchase that does not complete the level: the outline gets more colour. `from` is the share of the
   * level's purchases before this one, `to` includes this one.
   */
  const work = (level, from, to) => [
    visibleUpTo(level - 1),
    track(ghostOf(level), 'alpha', [0, 1]),
    coloured(level).map(({ name, alpha }) =>
      track(name, 'alpha', [0, colour(from) * alpha], [0.5, colour(to) * alpha, 'sineOut']),
    ),
    at(0.1, sparkles[level - 1].swarmed.burst({ radius: [half * 0.5, half * 0.9], time: 0.4, size: [0.6, 1] })),
    length(0.7),
  ];
  return {
    hero: `NormalIdle${steps.length}`,
    view: [left - 60, Math.min(top, -120) - 70, right + 60, Math.max(bottom, 0) + 30],
    parts: [
      dust,
      [...things, ...ghosts]
        .sort((a, b) => a.z - b.z || a.order - b.order)
        .map((thing) =>
          thing.picture
            ? piece(thing.name, thing.picture, { alpha: 0 })
            : [
                onFloor.includes(thing)
                  ? piece(shadowOf(thing), shadow, {
                      at: thing.place,
                      alpha: 0,
                      scale: [
                        (thing.pic.box[2] * thing.scale * (thing.pic.art.emoji ? 0.8 : 0.98)) / 100,
                        thing.pic.art.emoji ? 0.7 : 1.1,
                      ],
                    })
                  : [],
                piece(thing.name, thing.pic, { at: thing.place, turn: thing.turn, scale: thing.scale, alpha: 0 }),
              ],
        ),
      sparkles.map(({ swarmed }) => swarmed),
    ],
    // `npm run figures` compares the last pose of "Upgrade" with the first pose of "NormalIdle" only for the last
    // purchase. After earlier purchases, the two show different outlines.
    chains: [
      'UnbuildIdle*',
      ...steps.flatMap(({ level, done }, i) =>
        done && !ghostOf(level + 1)
          ? [`Upgrade${i + 1} > NormalIdle${i + 1}*`]
          : [`Upgrade${i + 1}`, `NormalIdle${i + 1}*`],
      ),
    ],
    animations: {
      UnbuildIdle: [pulsingOutline(1)],
      ...Object.fromEntries(
        steps.flatMap(({ level, done, share }, i) => {
          const before = steps[i - 1]?.level === level ? steps[i - 1].share : 0;
          const begun = coloured(level).map(({ name, alpha }) => track(name, 'alpha', [0, colour(share) * alpha]));
          return [
            [`Upgrade${i + 1}`, done ? upgrade(level) : work(level, before, share)],
            [`NormalIdle${i + 1}`, done ? idle(level) : [idle(level - 1), begun]],
          ];
        }),
      ),
    },
  };
}
