import { act, at, climb, gain, party, repeat, sparkle, speak, tada, tune } from '../phrases.mjs';
import {
  glide,
  harp,
  kalimba,
  kick,
  knock,
  marimba,
  pop,
  puff,
  rustle,
  slide,
  snap,
  swish,
  thud,
  voice,
} from '../synth.mjs';

export default {
  ITEM_BUILD_LOOP: act(() => [
    ...repeat(6, 0.19, (i) => [
      [0, knock([420, 420, 560][i % 3])],
      [0, thud(170), 0.3],
    ]),
    [0.4, rustle(0.6, 2300, 60), 0.4],
    ...at(1.25, tune(marimba, 'C5 F5', 0.09, 0.6)),
  ]),
  MAGICBUILD: act(() => [
    [0, swish(1.2, [500, 2800]), 0.4],
    ...climb(harp, 'F4', 'F6', 0.1, 0.6),
    ...at(0.3, sparkle(1, 12, 0.25, 14)),
  ]),
  ITEM_SHOWUP: gain(() => [
    [0, pop(380), 0.7],
    [0.1, thud(150), 0.6],
    ...at(0.12, tune(kalimba, 'F5 A5 C6', 0.08, 0.8)),
  ]),
  POINT_RACING_SHOW: party(() => [
    [0, puff(0.3, 2200), 0.25],
    ...tune(kalimba, 'C6 A5 C6 F6', 0.09),
    ...tune(harp, 'F4+C5 - - F5+A5', 0.09, 0.6),
    ...at(0.3, sparkle(0.8, 11, 0.24, 15)),
  ]),
  // Played together with EPISODE_DONE.
  EPISODE_FIREWORK_HAPPY: act(() =>
    repeat(4, 0.42, (i) => [
      [0, slide(0.3, glide(500, 1500 + i * 100), 0.6), 0.15],
      [0.3, puff(0.5, 1500), 0.8],
      ...at(0.32, sparkle(0.5, 8, 0.3, 16 + i)),
    ]),
  ),
  EPISODE_DONE: party(() => [
    ...tune(marimba, 'F5 F5 F5 A5 C6 - A5 C6 F6', 0.11),
    ...tune(harp, 'F4+C5 - - C5 A4+F5 - - C5 F4+C5+A5', 0.11, 0.7),
    ...repeat(4, 0.22, (i) => [[0, i % 2 ? snap() : kick(), i % 2 ? 0.2 : 0.5]]),
    ...tada(0.88),
    ...at(0.9, sparkle(1, 12, 0.2, 20)),
  ]),
  EPISODE_COMPLETED_CAT: speak(() => [
    [0, voice(0.42, [520, 820, 700, 560], 'miau')],
    [0.5, voice(0.3, [640, 900, 760], 'mia'), 0.8],
  ]),
  EPISODE_UNLOCK: gain(() => [
    [0, knock(900), 0.5],
    [0.1, knock(620), 0.8],
    [0.14, swish(0.4, [600, 2600]), 0.3],
    ...at(0.2, tune(kalimba, 'C5 F5 C6', 0.09)),
    ...at(0.45, sparkle(0.5, 6, 0.2, 21)),
  ]),
};
