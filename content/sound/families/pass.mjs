import { at, climb, coins, gain, move, party, repeat, same, sparkle, tap, tune } from '../phrases.mjs';
import { glock, harp, kalimba, knock, marimba, musicBox, pop, swish, voice } from '../synth.mjs';

export default {
  PB_CROSSING: move(() => [[0, swish(0.7, [900, 4200]), 0.7], ...climb(glock, 'F6', 'D7', 0.12, 0.16)]),
  PB_PROGRESS: move(() => climb(marimba, 'F4', 'C6', 0.07)),
  PB_GET_BLINK: gain(() => [...tune(musicBox, 'A5 D6', 0.06, 0.8), ...at(0.1, sparkle(0.35, 6, 0.22, 10))]),
  PB_LEVEL_UP: gain(() => [[0, pop(600), 0.5], ...tune(kalimba, 'F5 C6', 0.08)]),
  PB_LEVEL_SHOW: party(() => [
    ...tune(kalimba, 'C5+F5 - F5+A5 A5+C6', 0.1, 0.8),
    ...at(0.3, tune(musicBox, 'F6', 0, 0.5)),
    ...at(0.38, sparkle(0.5, 7, 0.2, 11)),
  ]),
  PB_CAT_FLY: move(() => [
    [0, voice(0.3, [520, 760, 640], 'mia'), 0.35],
    [0.1, swish(1.3, [500, 1900, 800]), 0.8],
    ...at(0.2, climb(harp, 'F4', 'A5', 0.14, 0.35)),
  ]),
  PB_BACK_MOVE: move(() => [[0, swish(0.9, [1200, 500, 900])], ...repeat(6, 0.13, (i) => tap(640 - i * 40, 0.2))]),
  PB_CAT_GET: gain(() => [
    [0, voice(0.36, [560, 800, 620], 'miau'), 0.5],
    ...at(0.12, tune(kalimba, 'F5 A5 C6', 0.08, 0.8)),
    ...at(0.35, coins(3, 0.05, 0.2)),
  ]),
  SP_PB_CAT_FLY: same('PB_CAT_FLY'),
  SP_PB_BACK_MOVE: same('PB_BACK_MOVE'),
  SP_PB_CAT_GET: same('PB_CAT_GET'),
  PACK_STAGE_CLAIM: move(() => at(0.1, tune(kalimba, 'A5 C6 F6', 0.08))),
  PACK_STAGE_MOVE: move(() => [
    [0, swish(0.33, [500, 1800, 900])],
    [0.3, knock(480), 0.3],
  ]),
};
