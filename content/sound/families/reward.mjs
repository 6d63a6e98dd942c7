import { act, at, climb, coins, gain, move, party, pip, repeat, sparkle, speak, tick, tune } from '../phrases.mjs';
import {
  bell,
  glide,
  glock,
  guitar,
  harp,
  hz,
  kalimba,
  knock,
  marimba,
  musicBox,
  pop,
  rustle,
  slide,
  swish,
  thud,
  voice,
} from '../synth.mjs';

export default {
  WHEEL_CUP_SHOW: move(() => [
    [0, swish(0.7, [500, 2400, 1400]), 0.8],
    ...repeat(5, 0.06, (i) => [[0, pop(420 + i * 70), 0.3]]),
    ...climb(harp, 'C5', 'C6', 0.07, 0.35),
  ]),
  SFX_BINGO: tick(() => tune(pip, 'C6 F6', 0.035)),
  SFX_DINGDONG: tick(() => tune(pip, 'C6 F5', 0.06)),
  COLLECT_COIN: tick(() => coins(3, 0.045)),
  BUTTERFLY_ADD: tick(() => [[0, rustle(0.12, 4200, 80), 0.5], ...tune(pip, 'A5 D6', 0.05)]),
  SET_COMPLETED: gain(() => [...tune(kalimba, 'C5 F5 A5 C6', 0.085), ...at(0.25, tune(musicBox, 'F5+C6', 0, 0.4))]),
  SET_OPENED: move(() => [
    [0, rustle(0.25, 2600, 120), 0.7],
    [0, swish(0.4, [600, 2600]), 0.6],
    [0.22, knock(420), 0.5],
  ]),
  MINI_HAMMER_COME: gain(() => [
    [0, slide(0.35, glide(hz('F5'), hz('F6')), 0.6), 0.4],
    ...at(
      0.32,
      repeat(3, 0.09, (i) => [[0, knock([520, 620, 780][i])]]),
    ),
    ...at(0.6, tune(kalimba, 'C6 F6', 0.07, 0.8)),
  ]),
  ITEM_FLY: move(() => [[0, swish(0.9, [400, 2200, 700])], ...at(0.1, climb(musicBox, 'F5', 'D6', 0.1, 0.25))]),
  CHEST_APPEAR: act(() => [
    [0, swish(0.3, [1800, 500]), 0.5],
    [0.28, thud(130)],
    [0.44, thud(150), 0.4],
  ]),
  CHEST_CAT_SCARED: speak(() => [[0.34, voice(0.3, [620, 900, 780], 'iea'), 0.9]]),
  CHEST_OPEN: gain(() => [
    [0, knock(320), 0.8],
    [0.05, swish(0.4, [500, 3000]), 0.3],
    ...at(0.08, climb(harp, 'A4', 'F6', 0.04, 0.6)),
    ...at(0.42, tune(kalimba, 'A5+C6+F6', 0, 0.7)),
    ...at(0.5, sparkle(0.6, 8)),
  ]),
  REWARD_OPEN: gain(() => [
    [0, knock(360), 0.6],
    ...at(0.05, tune(kalimba, 'C5 F5 A5 D6 C6', 0.09)),
    ...at(0.45, sparkle(0.6, 8, 0.22, 2)),
  ]),
  REWARD_SHOW: gain(() => [
    ...tune(kalimba, 'F5 A5 C6', 0.1),
    ...at(0.3, tune(musicBox, 'D6+F6', 0, 0.6)),
    ...at(0.35, sparkle(0.4, 5, 0.2, 3)),
  ]),
  SFX_WINNING: party(() => [
    ...tune(kalimba, 'A5 C6 D6 F6', 0.11),
    ...tune(harp, 'F4+C5 - A4 C5+F5', 0.11, 0.6),
    ...at(0.33, tune(musicBox, 'A6', 0, 0.35)),
    ...at(0.45, sparkle(0.8, 10, 0.22, 4)),
  ]),
  SFX_LEVELUP: party(() => [
    ...tune(marimba, 'C5 F5 A5 C6 - A5 C6 F6', 0.1),
    ...tune(harp, 'F4 - - C5 - F4+C5 - F4+C5+A5', 0.1, 0.7),
    ...at(0.7, tune(musicBox, 'C6+F6+A6', 0, 0.35)),
    ...at(0.8, sparkle(0.9, 12, 0.2, 5)),
  ]),
  STAR_WIN: gain(() => [
    ...tune(musicBox, 'C6 A5 C6 F6', 0.1, 0.8),
    ...tune(harp, 'F4 - A4 C5', 0.1, 0.5),
    ...at(0.4, sparkle(0.6, 8, 0.2, 6)),
  ]),
  // an order is served: a strum, and the guest is happy
  RECEIVE: gain(() => [
    ...tune(guitar, 'F4 C5 F5 A5', 0.022, 0.8).map((layer) => [...layer, 0.15]),
    ...at(0.16, tune(guitar, 'A4 F5 A5 C6', 0.022, 0.8)).map((layer) => [...layer, 0.4]),
    ...at(0.32, tune(kalimba, 'C6+F6', 0, 0.8)),
  ]),
  RECEIVE_HONOR: party(() => [
    ...tune(bell, 'F5 - C6 - A5+C6+F6', 0.12, 0.6),
    ...tune(harp, 'F4 A4 C5 F5 A5', 0.12, 0.7),
    ...at(0.6, sparkle(0.8, 10, 0.2, 7)),
  ]),
  FINAL_RECEIVE: party(() => [
    ...tune(kalimba, 'F5 F5 C6 A5 C6 F6', 0.1),
    ...tune(harp, 'F4 - A4 - C5 F5', 0.1, 0.7),
    ...at(0.5, sparkle(0.9, 12, 0.22, 8)),
  ]),
  CONFIRM_REWARD: gain(() => tune(kalimba, 'C6 F6', 0.09).concat(tune(harp, 'F5+A5', 0, 0.4))),
  GET_FRIENDGIFTS: gain(() => [...climb(glock, 'C6', 'F7', 0.05, 0.3), ...tune(kalimba, 'F5+C6', 0, 0.6)]),
  CUP_UP: party(() => [
    ...at(0.3, tune(bell, 'C5+F5 - F5+A5 - A5+C6', 0.11, 0.6)),
    ...at(0.75, sparkle(0.8, 10, 0.2, 9)),
  ]),
  HID_TAI: act(() => [[0, thud(170)], [0.02, knock(420), 0.5], ...at(0.03, tune(bell, 'F5', 0, 0.3))]),
};
