// Building blocks for sound recipes: roles, which set the loudness, and short phrases.
import {
  bubble,
  coin,
  glide,
  glock,
  hz,
  kalimba,
  kick,
  knock,
  marimba,
  musicBox,
  pop,
  randomFrom,
  reed,
  ring,
  rustle,
  slide,
  snap,
  song,
  swish,
  voice,
} from './synth.mjs';

// Creates a role for sounds. `loud` is the loudness in LUFS of the loudest 0.4 s, `wet` the share of reverb from 0 to
// 1, and `most` the maximum length in seconds.

export const role =
  (loud, wet, most = 4) =>
  (build) => ({ build, loud, wet, most });
export const press = role(-23, 0, 0.12); // For touches. Very short, because these sounds play often.
export const tick = role(-26, 0, 0.22); // Quiet, because several of these sounds can play at the same time.
export const move = role(-22, 0.08); // Quiet sounds, such as movements, cloth and paper.
export const act = role(-18, 0.08); // Sounds of medium loudness, such as merges and knocks.
export const speak = role(-18, 0.08); // Voices of animals and people, and similar sounds.
export const miss = role(-18, 0.1); // Failures and warnings.
export const gain = role(-16, 0.16); // Loud sounds, for example for rewards.
export const party = role(-15, 0.2); // The loudest sounds, for example for great successes.
// Noises that loop under the music. `loop` is the length in seconds.
export const bed = (loop, build) => ({ build, loud: -33, loop });
export const piece = (score) => ({ build: () => song(score), loud: -27, loop: true });
export const same = (as) => ({ as });

// The notes F, G, A, C and D from low to high. They fit the music.

export const LADDER = 'F4 G4 A4 C5 D5 F5 G5 A5 C6 D6 F6 G6 A6 C7 D7 F7'.split(' ');
export const tune = (play, notes, step = 0.08, volume = 1) =>
  notes
    .split(' ')
    .flatMap((chord, i) => (chord === '-' ? [] : chord.split('+').map((note) => [i * step, play(note), volume])));
export const climb = (play, from, to, step = 0.045, volume = 1) => {
  const [first, last] = [LADDER.indexOf(from), LADDER.indexOf(to)];
  const run = LADDER.slice(Math.min(first, last), Math.max(first, last) + 1);
  // Each note is damped after 0.35 s, because a long series would blur.
  return tune(play, (first < last ? run : run.reverse()).join(' '), step, volume).map((layer) => [...layer, 0.35]);
};
export const at = (start, layers) => layers.map(([time, ...rest]) => [time + start, ...rest]);
export const repeat = (count, step, make) => Array.from({ length: count }, (_, i) => at(i * step, make(i))).flat();
export const tap = (pitch, volume = 1) => [
  [0, slide(0.1, glide(pitch * 1.3, pitch), 1.6), volume],
  [0, knock(pitch * 2), volume * 0.15],
];
export const pip = (note) =>
  ring([
    [hz(note), 1, 0.28],
    [hz(note) * 2, 0.25, 0.2],
    [hz(note) * 4.1, 0.12, 0.07],
  ]);
export const sparkle = (length, count = 8, volume = 0.3, seed = 1) => {
  const random = randomFrom(seed);
  return Array.from({ length: count }, (_, i) => [
    (length * (i + random() * 0.7)) / count,
    glock(LADDER[10 + Math.floor(random() * 6)]),
    volume * (1 - (0.6 * i) / count),
  ]);
};
export const coins = (count, step = 0.05, volume = 0.5) =>
  repeat(count, step, (i) => [[0, coin(1750 * [1, 1.19, 1.06, 1.33, 1.12][i % 5]), volume]]);
export const motor = (count, step) =>
  repeat(count, step, (i) => [
    [0, pop(290 + (i % 2) * 40), 0.6],
    [0, knock(560), 0.25],
    [0.01, rustle(0.06, 900, 200), 0.25],
  ]);
export const splash = () => [
  [0, swish(0.5, [2800, 900]), 0.8],
  [0.04, rustle(0.3, 3000, 120)],
  [0.14, bubble(520), 0.6],
  [0.27, bubble(720), 0.4],
];
export const steps = (count, step) =>
  repeat(count, step, (i) => [
    [0, knock(i % 2 ? 520 : 460), i % 2 ? 0.8 : 1],
    [0.01, rustle(0.07, 1300, 150), 0.3],
  ]);

/** A drum, a snap and a chord for the last beat of a fanfare. */
export const tada = (start) => [
  [start, kick(), 0.7],
  [start, snap(), 0.25],
  ...['F4', 'C5', 'F5', 'A5'].map((note, i) => [start + i * 0.008, reed(note, 0.55), 0.13]),
];

export const merge = (level) =>
  act(() => [
    [0, pop(hz(LADDER[level]) * 0.7), 0.35],
    [0, knock(1250), 0.12], // The sound of two items that touch.
    ...tune(marimba, `${LADDER[level]} ${LADDER[level + 2]}`, 0.065),
    ...at(0.065, tune(musicBox, LADDER[level + 7], 0, 0.4 - level * 0.03)), // The second note again, one octave higher.
    ...(level > 3 ? at(0.13, tune(kalimba, LADDER[level + 4], 0, 0.5)) : []),
    ...(level > 5 ? at(0.2, sparkle(0.35, level - 3, 0.2, level)) : []),
  ]);
export const bark = (pitch) =>
  speak(() => [[0, voice(0.15, [pitch * 0.75, pitch * 1.25, pitch * 0.7], 'uao', { rough: 0.3, breath: 0.2 })]]);
export const crack = (strength) =>
  act(() => [
    [0, knock(520 - strength * 60)],
    [0, rustle(0.08 + strength * 0.04, 3200, 160), 0.5],
    ...coins(strength * 2, 0.05, 0.25),
  ]);
