// Typical moves for animations, such as a jump or a burst of sparks. `at(delay, ...)` starts moves later. Several moves
// can change the same bone at the same time.
import type { Picture } from '#content/art/pictures';
import { at, type Bone, type Key, type Moves, type Part, type Point, type Slot, track } from './skeleton';

type Names = string | readonly string[];
type EaseOf = Key[2];
interface Loop {
  readonly length?: number;
}

const list = (value: Names): readonly string[] => (typeof value === 'string' ? [value] : value);

/** Scales width and height together. */
export const zoom = (bone: string, ...keys: readonly Key[]): Moves => [
  track(bone, 'scalex', ...keys),
  track(bone, 'scaley', ...keys),
];
export const grow = (bone: string, from: number, to: number, time: number, ease: EaseOf = 'quadOut'): Moves =>
  zoom(bone, [0, from], [time, to, ease]);
/** Scales width and height separately, starting from 1. A key is [time, width, height]. */
export const squeeze = (
  bone: string,
  ...keys: readonly (readonly [time: number, wide: number, tall: number])[]
): Moves => [
  track(bone, 'scalex', [0, 1], ...keys.map(([time, wide]): Key => [time, wide, 'sineInOut'])),
  track(bone, 'scaley', [0, 1], ...keys.map(([time, , tall]): Key => [time, tall, 'sineInOut'])),
];

// ---- loops

export const breathe = (bone: string, { length = 2.4, by = 0.02 }: Loop & { readonly by?: number } = {}): Moves =>
  squeeze(bone, [length / 2, 1 - by * 0.6, 1 + by], [length, 1, 1]);
export const sway = (bone: string, degrees: number, { length = 2.4 }: Loop = {}): Moves =>
  track(
    bone,
    'rotate',
    [0, 0],
    [length / 4, degrees, 'sineOut'],
    [(length * 3) / 4, -degrees, 'sineInOut'],
    [length, 0, 'sineIn'],
  );
export const bob = (bone: string, height: number, { length = 2.4 }: Loop = {}): Moves =>
  track(bone, 'y', [0, 0], [length / 2, height, 'sineInOut'], [length, 0, 'sineInOut']);
export const pulse = (bone: string, to = 1.04, { length = 1.2 }: Loop = {}): Moves =>
  zoom(bone, [0, 1], [length / 2, to, 'sineInOut'], [length, 1, 'sineInOut']);
export const spin = (bone: string, degrees: number, length: number): Moves =>
  track(bone, 'rotate', [0, 0], [length, degrees]);
/** Shows and hides a sparkle once. */
export const twinkle = (
  name: string,
  { from = 0, length = 0.8, size = 1 }: Loop & { readonly from?: number; readonly size?: number } = {},
): Moves =>
  at(
    from,
    zoom(name, [0, 0.2], [length / 2, size, 'backOut'], [length, 0.2, 'quadIn']),
    track(name, 'rotate', [0, -20], [length, 20, 'sineInOut']),
    track(name, 'alpha', [0, 0], [length / 4, 1], [(length * 3) / 4, 1], [length, 0]),
  );

// ---- appear and disappear

export const show = (slots: Names): Moves => list(slots).map((slot) => track(slot, 'alpha', [0, 1]));
export const hide = (slots: Names): Moves => list(slots).map((slot) => track(slot, 'alpha', [0, 0]));
export const fade = (slots: Names, from: number, to: number, time = 0.2): Moves =>
  list(slots).map((slot) => track(slot, 'alpha', [0, from], [time, to]));

export const appear = (bone: string, time = 0.26): Moves =>
  zoom(bone, [0, 0], [time * 0.45, 1.18, 'sineOut'], [time * 0.72, 0.95, 'sineInOut'], [time, 1, 'sineInOut']);
export const vanish = (bone: string, time = 0.24): Moves =>
  zoom(bone, [0, 1], [time * 0.35, 1.1, 'sineOut'], [time, 0, 'quadIn']);

/** Drops the bone from `height` to its position, where it is squeezed for a moment. */
export const land = (
  bone: string,
  {
    height = 600,
    time = 0.4,
    heavy = 1,
  }: { readonly height?: number; readonly time?: number; readonly heavy?: number } = {},
): Moves => [
  track(bone, 'y', [0, height], [time, 0, 'quadIn']),
  track(
    bone,
    'scalex',
    [0, 0.94],
    [time, 0.92],
    [time + 0.07, 1 + 0.14 * heavy, 'quadOut'],
    [time + 0.2, 1 - 0.05 * heavy, 'sineInOut'],
    [time + 0.4, 1, 'sineInOut'],
  ),
  track(
    bone,
    'scaley',
    [0, 1.08],
    [time, 1.1],
    [time + 0.07, 1 - 0.18 * heavy, 'quadOut'],
    [time + 0.2, 1 + 0.06 * heavy, 'sineInOut'],
    [time + 0.4, 1, 'sineInOut'],
  ),
];

/** Throws the bone in an arc by the offset [x, y], and fades it out. */
export const flyOut = (
  name: string,
  [x, y]: Point,
  {
    time = 0.5,
    height = 60,
    turn = 90,
  }: { readonly time?: number; readonly height?: number; readonly turn?: number } = {},
): Moves => [
  track(name, 'x', [0, 0], [time, x]),
  track(name, 'y', [0, 0], [time * 0.35, height, 'quadOut'], [time, y, 'quadIn']),
  track(name, 'rotate', [0, 0], [time, turn, 'sineIn']),
  track(name, 'alpha', [0, 1], [time * 0.65, 1], [time, 0]),
];

/** Lets a ring or light grow and fade out. */
export const ping = (
  name: string,
  {
    from = 0.3,
    to = 1.2,
    time = 0.3,
    strength = 1,
    ease = 'quadOut',
  }: {
    readonly from?: number;
    readonly to?: number;
    readonly time?: number;
    readonly strength?: number;
    readonly ease?: EaseOf;
  } = {},
): Moves => [
  // The scale is 1 before and after this move, because the scales of repeated moves are multiplied.
  zoom(name, [0, 1], [0, from, 'step'], [time, to, ease], [time + 0.001, 1, 'step']),
  track(name, 'alpha', [0, strength], [time, 0]),
];

/** Opens a lid. `front` is its outside, `back` its inside. Both have the hinge as their pivot. */
export const open = (front: string, back: string, { time = 0.22 }: { readonly time?: number } = {}): Moves => [
  track(front, 'scaley', [0, 1], [time / 2, 0, 'quadIn']),
  track(
    back,
    'scaley',
    [time / 2, 0],
    [time, 1.14, 'quadOut'],
    [time + 0.1, 0.95, 'sineInOut'],
    [time + 0.2, 1, 'sineInOut'],
  ),
];

/** Closes a curtain. With `away`, opens it. `way` is the offset of a fold when the curtain is open. */
export const draw = (
  folds: readonly { readonly name: string; readonly way: number }[],
  { time = 0.46, away = false }: { readonly time?: number; readonly away?: boolean } = {},
): Moves =>
  folds.map(({ name, way }) =>
    away
      ? [track(name, 'x', [0, 0], [time, way, 'quadIn']), track(name, 'scalex', [0, 1], [time, 0.5, 'quadIn'])]
      : [track(name, 'x', [0, way], [time, 0, 'cubicOut']), track(name, 'scalex', [0, 0.5], [time, 1, 'backOut'])],
  );

// ---- gestures

/** Makes the bone crouch, jump and land. */
export const hop = (
  bone: string,
  {
    height = 24,
    air = 0.26,
    soft = 1,
  }: { readonly height?: number; readonly air?: number; readonly soft?: number } = {},
): Moves => {
  const [up, down, end] = [0.09, 0.09 + air, 0.25 + air];
  return [
    track(bone, 'y', [up, 0], [up + air / 2, height, 'quadOut'], [down, 0, 'quadIn']),
    squeeze(
      bone,
      [up, 1 + 0.06 * soft, 1 - 0.09 * soft],
      [up + air * 0.35, 1 - 0.04 * soft, 1 + 0.06 * soft],
      [down, 1, 1],
      [down + 0.065, 1 + 0.06 * soft, 1 - 0.08 * soft],
      [end, 1, 1],
    ),
  ];
};

export const tilt = (
  bone: string,
  degrees: number,
  { time = 0.25, hold = 0.7 }: { readonly time?: number; readonly hold?: number } = {},
): Moves =>
  track(bone, 'rotate', [0, 0], [time, degrees, 'backOut'], [time + hold, degrees], [time * 2 + hold, 0, 'sineInOut']);

export const shake = (
  bone: string,
  {
    degrees = 5,
    times = 3,
    time = 0.4,
  }: { readonly degrees?: number; readonly times?: number; readonly time?: number } = {},
): Moves => {
  const step = time / (times * 2);
  const keys = Array.from(
    { length: times * 2 - 1 },
    (_, i): Key => [step * (i + 1), degrees * (i % 2 ? -1 : 1) * (1 - i / (times * 2.6)), 'sineInOut'],
  );
  return track(bone, 'rotate', [0, 0], ...keys, [time, 0, 'sineInOut']);
};

/** Swings the bone to both sides, less and less, as after a push. */
export const settle = (bone: string, degrees: number, time = 0.6): Moves =>
  track(
    bone,
    'rotate',
    [0, 0],
    ...[1, -0.42, 0.26].map((share, i): Key => [(time * (i + 0.6)) / 3.6, degrees * share, 'sineInOut']),
    [time, 0, 'sineInOut'],
  );

// ---- groups of small pictures

const random = (seed: number) => (): number => {
  seed = (seed * 16807) % 2147483647;
  return seed / 2147483647;
};
type Range = readonly [least: number, most: number];
const between = ([least, most]: Range, share: number): number => least + (most - least) * share;
const oneIn = (pictures: readonly Picture[], i: number): Picture => {
  const picture = pictures[i % pictures.length];
  if (!picture) throw new Error('A group of small pictures needs at least one picture.');
  return picture;
};

interface Burst {
  readonly radius?: Range;
  readonly time?: number;
  readonly fall?: number;
  readonly arc?: Range;
  readonly size?: Range;
  readonly turn?: number;
  readonly late?: number;
}

interface Swarm extends Part {
  readonly names: readonly string[];
  /**
   * Moves all pictures away from the centre and fades them out. `arc` is the range of directions in degrees. With
   * `fall`, the pictures sink at the end.
   */
  burst(options?: Burst): Moves;
}

/** A group of `count` small pictures at one point. They are hidden at first. `burst()` shows them. */
export function swarm(
  name: string,
  pictures: readonly Picture[],
  {
    count = 8,
    at: place,
    parent,
    seed = 7,
  }: Omit<Bone, 'scale'> & { readonly count?: number; readonly seed?: number } = {},
): Swarm {
  const names = Array.from({ length: count }, (_, i) => `${name}${i + 1}`);
  return {
    names,
    bones: Object.fromEntries(names.map((each) => [each, { at: place, parent }])),
    slots: Object.fromEntries(
      names.map((each, i): [string, Slot] => [each, { bone: each, pic: oneIn(pictures, i), alpha: 0 }]),
    ),
    burst({
      radius = [60, 110],
      time = 0.5,
      fall = 0,
      arc = [0, 360],
      size = [0.7, 1],
      turn = 120,
      late = 0,
    }: Burst = {}) {
      const next = random(seed);
      return names.map((each, i) => {
        const angle = (between(arc, (i + 0.2 + next() * 0.6) / count) * Math.PI) / 180;
        const far = between(radius, next());
        const [x, y] = [Math.cos(angle) * far, Math.sin(angle) * far];
        const big = between(size, next());
        const lasts = time * between([0.75, 1], next());
        const ease = fall ? 'quadOut' : 'cubicOut';
        return at(late * next(), [
          track(each, 'x', [0, 0], [lasts, x, ease]),
          track(
            each,
            'y',
            [0, 0],
            [lasts * (fall ? 0.45 : 1), y, ease],
            ...(fall ? [[lasts, y - fall * between([0.7, 1.3], next()), 'quadIn'] as const] : []),
          ),
          track(each, 'rotate', [0, 0], [lasts, turn * between([-1, 1], next())]),
          zoom(
            each,
            [0, big * 0.4],
            [lasts * 0.3, big, 'backOut'],
            [lasts * 0.65, big],
            [lasts, big * (fall ? 0.8 : 0.1), 'quadIn'],
          ),
          track(each, 'alpha', [0, 1], [lasts * 0.75, 1], [lasts, 0]),
        ]);
      });
    },
  };
}

interface Rainfall extends Part {
  /** Lets the pictures fall. `rounds` is the number of loops. */
  fall(rounds?: number): Moves;
  /** Lets the pictures fall for `time` seconds while they fade in. */
  begin(time: number): Moves;
}

/**
 * Small pictures that fall in a loop of `length` seconds. In each loop, a picture falls to the point where the picture
 * below it started, so that the loop can repeat.
 */
export function rainfall(
  name: string,
  pictures: readonly Picture[],
  {
    columns = 6,
    width = 760,
    height = 1500,
    speed = 240,
    length = 2,
    drift = 16,
    seed = 7,
  }: Loop & {
    readonly columns?: number;
    readonly width?: number;
    readonly height?: number;
    readonly speed?: number;
    readonly drift?: number;
    readonly seed?: number;
  } = {},
): Rainfall {
  const next = random(seed);
  const step = speed * length;
  const drops = Array.from({ length: columns }, (_, column) => {
    const x = ((column + 0.2 + next() * 0.6) / columns - 0.5) * width;
    const high = next();
    const way = next() > 0.5 ? drift : -drift;
    const scale = 0.7 + next() * 0.6;
    return Array.from({ length: Math.ceil(height / step) + 1 }, (_, row) => ({
      name: `${name}${column + 1}-${row + 1}`,
      at: [x, height / 2 - step * (row - 1 + high)] as const,
      pic: oneIn(pictures, column),
      way,
      scale,
    }));
  }).flat();
  const rounds = (keys: readonly Key[], count: number): Key[] =>
    Array.from({ length: count }, (_, i) =>
      keys.map(
        ([time, value, ease], k): Key => [time + i * length + (i && !k ? 0.0005 : 0), value, i && !k ? 'step' : ease],
      ),
    ).flat();
  return {
    bones: Object.fromEntries(drops.map((drop) => [drop.name, { at: drop.at }])),
    slots: Object.fromEntries(drops.map(({ name: each, pic, scale }) => [each, { bone: each, pic, alpha: 0, scale }])),
    fall: (count = 1) =>
      drops.map(({ name: each, way }) => [
        track(
          each,
          'y',
          ...rounds(
            [
              [0, step],
              [length, 0],
            ],
            count,
          ),
        ),
        track(
          each,
          'rotate',
          ...rounds(
            [
              [0, -180],
              [length, 0],
            ],
            count,
          ),
        ),
        track(
          each,
          'x',
          ...rounds(
            [
              [0, 0],
              [length / 2, way, 'sineInOut'],
              [length, 0, 'sineInOut'],
            ],
            count,
          ),
        ),
        show(each),
      ]),
    begin: (time) =>
      drops.map(({ name: each }) => [
        track(each, 'y', [0, (step * time) / length], [time, 0]),
        track(each, 'rotate', [0, (-180 * time) / length], [time, 0]),
        fade(each, 0, 1, time),
      ]),
  };
}
