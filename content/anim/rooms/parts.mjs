// Parts for the rooms: props, cushions, rugs, light and characters, and ways in which furniture appears and moves.

import { fade, hop, zoom } from '#content/anim/moves';
import { at, track } from '#content/anim/skeleton';
import { drawing, emoji, glow, group, kit, rect, sticker } from '#content/art/pictures';

/** An emoji whose origin is its foot. */
export const prop = (code, size) => ({ ...emoji(code, size), box: [-size / 2, -size * 0.94, size, size] });
/** A mirrored emoji whose origin is its foot. */
export const turned = (code, size) =>
  drawing(
    `${code}-${size}-turned`,
    [-size / 2, -size * 0.94, size, size],
    group('scale(-1 1)', sticker(code, 0, -size * 0.44, size)),
  );
export const cushion = (colour, turn) =>
  drawing(`cushion-${colour}`, [-42, -70, 84, 78], group(`rotate(${turn} 0 -30)`, rect(-31, -60, 62, 58, 18, colour)));
export const lamplight = glow('#FFE9A0', 'lamplight');
export const window = kit('window');
export const curtains = (colour) => kit('curtains', { mint: colour });
export const buntings = kit('garland', {}, { scale: 1.4 });
export const rug = kit('rug', {}, { scale: 1.25 });
export const rugOf = (colour) =>
  kit('rug', {}, { name: `rug-${colour}`, scale: 1.25, wrap: (svg) => svg.replaceAll('#8FDCC8', colour) });
export const plank = kit('wall-plank');
export const neighbour = (code, coat, apron) =>
  kit(
    'person',
    { coral: coat, milk: apron },
    { name: `neighbour-${code}`, wrap: (svg) => svg.replaceAll('1f430', code) },
  );

// ---- objects in the picture of the empty room, and light

export const stands = (code, x, y, size) =>
  `<ellipse cx="${x}" cy="${y - size * 0.05}" rx="${size * 0.4}" ry="${size * 0.08}" fill="#4A2A3C" fill-opacity=".24"/>` +
  sticker(code, x, y - size * 0.45, size);
export const hung = (code, x, y, size) =>
  `<rect x="${x - size * 0.44}" y="${y - size * 0.34}" width="${size * 0.88}" height="${size * 0.76}" rx="8" fill="#4A2A3C" fill-opacity=".16"/>` +
  sticker(code, x, y, size);

/** Soft light, such as from a window. */
export const light = (name, [left, top, width, height], d, colour = '#FFF3C4', strength = 0.5) =>
  drawing(
    name,
    [left, top, width, height],
    `<filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="9"/></filter><path d="${d}" fill="${colour}" fill-opacity="${strength}" filter="url(#soft)"/>`,
    { scale: 0.5, whole: true },
  );

// ---- options for parts of furniture: how they appear and move

export const hangs = { entry: 'drop', idle: 'hang' };
export const alive = { idle: 'breathe' };
export const shines = { entry: 'pop', idle: 'shine', alpha: 0.7 };
export const dawns = { entry: 'dawn', secret: true };

/** Fades in at `from` and out at `until`, once in each loop. */
export const comesAndGoes = (lasts, from, until, time = 0.8, strength = 1) => ({
  lasts,
  moves: (bone) => [at(from, fade(bone, 0, strength, time)), at(until, fade(bone, strength, 0, time))],
});
/**
 * The loop of an object that rises along a curve and fades out, such as a musical note. `x` is the width of the curve,
 * `y` its height. If `y` is negative, the object falls.
 */
export const rises = (lasts, from, [x, y], time = 2) => ({
  lasts,
  moves: (bone) =>
    at(from, [
      track(bone, 'x', [0, 0], [time * 0.5, x, 'sineInOut'], [time, x * 0.3, 'sineInOut'], [time + 0.01, 0, 'step']),
      track(bone, 'y', [0, 0], [time, y, 'sineOut'], [time + 0.01, 0, 'step']),
      zoom(bone, [0, 0.4], [time * 0.3, 1, 'backOut'], [time, 0.9], [time + 0.01, 1, 'step']),
      track(bone, 'alpha', [0, 0], [time * 0.2, 1], [time * 0.65, 1], [time, 0]),
    ]),
});
/** Hops at the given times, in seconds. `lasts` is the length of the loop. */
export const hops = (lasts, ...times) => ({
  lasts,
  moves: (bone) => times.map((time) => at(time, hop(bone, { height: 16 }))),
});
/** Moves sideways by `way` and back. Turns around at both ends, unless `turns` is false. */
export const strolls = (lasts, way, { rise = 0, turns = true } = {}) => ({
  lasts,
  moves: (bone) => [
    track(bone, 'x', [0, 0], [lasts * 0.46, way, 'sineInOut'], [lasts * 0.52, way], [lasts * 0.98, 0, 'sineInOut']),
    turns
      ? track(
          bone,
          'scalex',
          [lasts * 0.46, 1],
          [lasts * 0.52, -1, 'sineInOut'],
          [lasts * 0.95, -1],
          [lasts, 1, 'sineInOut'],
        )
      : [],
    rise
      ? track(
          bone,
          'y',
          [0, 0],
          ...Array.from({ length: 8 }, (_, i) => [(lasts * (i + 1)) / 8, i % 2 ? 0 : rise, 'sineInOut']),
        )
      : [],
  ],
});
