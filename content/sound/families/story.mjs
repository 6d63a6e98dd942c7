import { act, at, gain, move, repeat, role, speak, steps, tune } from '../phrases.mjs';
import { glide, kalimba, knock, musicBox, puff, rustle, shape, slide, snap, swish, thud, voice } from '../synth.mjs';

export default {
  DOOR_OPEN: act(() => [
    [0, knock(700), 0.6],
    [0.12, shape(slide(0.7, glide(300, 420, 340, 520), 0.3), (x) => 0.6 + 0.4 * Math.sin(x * 240)), 0.25],
    [0.75, thud(120), 0.5],
  ]),
  CURTAIN_PULL: move(() => [
    [0, swish(0.6, [900, 2600, 1500])],
    [0, rustle(0.55, 3600, 60), 0.6],
  ]),
  QUILT_PULL: move(() => [
    [0, swish(0.55, [300, 900, 500], 0.7)],
    [0.05, rustle(0.45, 1300, 70), 0.7],
  ]),
  SOFA_MOVE: move(() => [
    [0, rustle(0.7, 700, 90)],
    [0, shape(slide(0.7, glide(150, 190, 160), 0.2), (x) => 0.5 + 0.5 * Math.sin(x * 180)), 0.3],
    [0.7, thud(120), 0.8],
  ]),
  FISH_WAVE: speak(() => [
    [0, voice(0.22, [620, 950, 820], 'mie')],
    [0.1, swish(0.35, [500, 1800, 700]), 0.5],
    [0.42, thud(190), 0.5],
  ]),
  PLAYBOY_SLAPPED: act(() => [
    [0, swish(0.14, [800, 2600]), 0.5],
    [0.12, snap()],
    [0.12, puff(0.14, 3000)],
    [0.2, slide(0.5, (x) => 300 + 90 * Math.sin(x * 50) * (1 - x), 1), 0.35],
  ]),
  MISTRESS_SURPRISED: speak(() => [[0, voice(0.32, [560, 980, 880], 'ea', { breath: 0.12 })]]),
  // A girl walks in and hums, something bursts in the house, and her suitcase falls over.
  GIRL_WALK_IN: act(() => [
    ...steps(5, 0.26),
    ...at(0.2, tune(kalimba, 'F5 A5 C6 A5', 0.26, 0.35)),
    [1.42, voice(0.26, [620, 860, 780], 'mia'), 0.7],
    ...at(2.05, [
      [0, thud(92)],
      [0, puff(0.5, 1500), 0.9],
      [0.03, rustle(0.5, 2400, 160), 0.5],
      [0.16, voice(0.3, [560, 980, 860], 'ea'), 0.7],
      [0.55, knock(820), 0.8],
      [0.66, knock(900), 0.4],
      [0.62, thud(170), 0.5],
    ]),
  ]),
  GIRL_WALK_OUT: move(() => [...steps(5, 0.23), [0.72, knock(640), 0.7], [1.6, thud(130)]]),
  GIRL_SHIVER: speak(() => [
    [0, voice(0.75, [400, 440, 390], 'uu', { rough: 0.9 })],
    ...repeat(8, 0.08, () => [[0.05, knock(1300), 0.12]]),
  ]),
  GIRL_CONFUSE: speak(() => [[0, voice(0.5, [430, 400, 640], 'mme')]]),
  GIRL_ANGRY: speak(() => [
    [0, voice(0.2, [480, 560], 'mu', { rough: 0.5 })],
    [0.22, voice(0.4, [700, 620, 430], 'eao', { rough: 0.35 })],
  ]),
  GIRL_CRY: speak(() =>
    [0, 0.36, 0.72].map((time, i) => [
      time,
      voice(0.34, [700 - i * 50, 760 - i * 50, 520 - i * 50], 'uau', { breath: 0.1 }),
      1 - i * 0.2,
    ]),
  ),
  /** A sigh that ends on a higher tone. */
  GIRL_SAD: speak(() => [[0, voice(0.95, [470, 420, 400, 440, 560], 'mouu', { breath: 0.12 })]]),
  // The sound of the surprise party in the opening story. There is no snow, despite the name.
  SNOW_LOOP: role(
    -23,
    0.12,
    6,
  )(() => [
    [0, swish(3, [500, 900, 600], 0.6), 0.35],
    ...repeat(4, 0.45, () => [[0.1, rustle(0.16, 1900, 160), 0.3]]),
    ...at(1.7, tune(musicBox, 'F5 G5 A5 C6 D6', 0.14, 0.6)),
    ...at(2.5, [
      [0, snap(), 0.8],
      [0, puff(0.2, 2600), 0.6],
      ...tune(kalimba, 'F5+A5 C6 F6', 0.1),
      [0.06, voice(0.3, [520, 760, 700], 'ea'), 0.5],
      [0.14, voice(0.3, [300, 420, 390], 'ua'), 0.5],
      [0.22, voice(0.26, [680, 940, 860], 'ia'), 0.45],
    ]),
    ...at(4.1, tune(musicBox, 'A5 C6 F6', 0.16, 0.5)),
  ]),
  PUZZLE_DONE: gain(() => tune(kalimba, 'C5 F5 C6', 0.08)),
};
