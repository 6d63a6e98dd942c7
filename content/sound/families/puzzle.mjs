import { act, miss, move, repeat, speak, tune } from '../phrases.mjs';
import { bubble, knock, marimba, rustle, snap, swish, thud, voice } from '../synth.mjs';

export default {
  PUZZLE_SHOW: miss(() => repeat(3, 0.6, () => tune(marimba, 'D5+A5 - D5+G5', 0.12))),
  CHOOSE_GASOLINE: act(() =>
    repeat(5, 0.11, (i) => [
      [0, bubble(300 + ((i * 3) % 5) * 50)],
      [0, swish(0.2, [500, 900]), 0.3],
    ]),
  ),
  CHOOSE_HAMMER_1: act(() =>
    repeat(3, 0.3, () => [
      [0, knock(460)],
      [0, thud(160), 0.5],
    ]),
  ),
  CHOOSE_HAMMER_2: act(() => repeat(5, 0.17, (i) => [[0, knock(i % 2 ? 620 : 560)]])),
  CHOOSE_FLAMEGUN: move(() => [
    [0, swish(1.1, [400, 1300, 700], 0.6)],
    [0, rustle(1, 1500, 50), 0.3],
  ]),
  CHOOSE_PLANK_1: act(() => [
    [0, knock(430)],
    [0.14, knock(510), 0.6],
    [0.24, knock(460), 0.4],
    [0, thud(140), 0.5],
  ]),
  SNOW_FALL_S: move(() => [
    [0, swish(0.5, [1200, 500]), 0.5],
    [0.35, rustle(0.3, 1500, 140)],
  ]),
  SNOW_FALL_B: move(() => [
    [0, swish(0.9, [1000, 300], 0.7)],
    [0.6, thud(100), 0.7],
    [0.6, rustle(0.6, 1200, 160)],
  ]),
  WOMAN_CLAP: act(() => repeat(7, 0.17, (i) => [[0, snap(), 0.8 + (i % 2) * 0.2]])),
  WOMAN_SCARED: speak(() => [[0, voice(0.4, [700, 1000, 900, 760], 'eia', { breath: 0.1 })]]),
};
