import { act, at, bark, climb, gain, merge, move, press, repeat, sparkle, speak, tap, tune } from '../phrases.mjs';
import {
  bell,
  bubble,
  glide,
  harp,
  kalimba,
  knock,
  musicBox,
  pop,
  puff,
  rustle,
  slide,
  swish,
  thud,
  voice,
} from '../synth.mjs';

export default {
  ...Object.fromEntries([1, 2, 3, 4, 5, 6, 7, 8].map((level) => [`SFX_COLLECTITEM${level}`, merge(level)])),
  ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((level) => [`DOGCLICK_0${level}`, bark(720 - level * 60)])),
  // A creaking basket, and an item that jumps out.
  SFX_BASKET: press(() => [
    [0, rustle(0.06, 2600, 240), 0.5],
    [0.01, slide(0.1, glide(470, 830), 2), 0.9],
    [0, knock(980), 0.12],
  ]),
  SFX_SPEECHBUBBLE: move(() => [
    [0, bubble(620)],
    [0.05, pop(900), 0.5],
  ]),
  SFX_EXTRATIME: act(() => [
    ...repeat(6, 0.07, (i) => tap(620 + i * 60, 0.5)),
    ...at(0.42, tune(musicBox, 'C6 F6', 0.07, 0.8)),
  ]),
  SFX_OPEN: act(() => [[0, knock(900), 0.6], [0.09, knock(640)], ...at(0.16, tune(kalimba, 'F5 C6', 0.07))]),
  // Played, for example, when a merge uncovers a hidden item.
  SFX_BLOCKERTREATBOX: move(() => [
    [0, knock(480), 0.4],
    [0.05, knock(720), 0.3],
    [0, swish(0.25, [600, 1800]), 0.6],
    [0.08, rustle(0.16, 2200, 120), 0.4],
  ]),
  // Played when an order can be handed in: a counter bell. It starts late, so that the sound of a merge is heard first.
  SFX_CANDO: act(() => [...at(0.1, tune(bell, 'F6', 0)), ...at(0.26, tune(bell, 'F6+C6', 0, 0.7))]),
  OPEN_BOX: gain(() => [
    [0, knock(300)],
    [0.08, knock(460), 0.6],
    [0.1, swish(0.4, [500, 2600]), 0.3],
    ...at(0.2, climb(harp, 'F4', 'F6', 0.05, 0.7)),
    ...at(0.6, sparkle(0.5, 7)),
  ]),
  ITEM_PUT: press(() => [
    [0, slide(0.11, glide(740, 440), 1.6), 0.8],
    [0, knock(880), 0.2],
  ]),
  ITEM_STORED: act(() => [
    [0, swish(0.14, [1100, 500]), 0.3],
    [0.1, knock(430)],
    [0.17, knock(610), 0.6],
  ]),
  ITEM_GONE: move(() => [
    [0, puff(0.3, 2600)],
    [0.04, slide(0.2, glide(900, 420), 2), 0.3],
  ]),
  BLAST: gain(() => [
    [0, puff(0.4, 1400), 0.9],
    [0, thud(120), 0.6],
    ...at(0.05, tune(kalimba, 'F5 C6 F6', 0.06)),
    ...at(0.2, sparkle(0.4, 6, 0.25)),
  ]),
  BUFF_CLAIM: gain(() => [...climb(harp, 'F5', 'F6', 0.045, 0.8), ...at(0.25, sparkle(0.5, 8, 0.25))]),
  BALL_ESCAPE: speak(() => [
    [0, slide(0.5, glide(620, 980, 760, 1500), 0.8), 0.7],
    [0, swish(0.5, [1500, 4000]), 0.4],
  ]),
  EAT: speak(() => [
    [0, voice(0.13, [430, 380], 'am'), 0.8],
    ...at(
      0.15,
      repeat(3, 0.13, (i) => [[0, rustle(0.07, 1700 - i * 200, 250), 1 - i * 0.2]]),
    ),
  ]),
  DING: act(() => [...tune(bell, 'C6', 0), [0, knock(1500), 0.2]]),
};
