import { at, climb, gain, LADDER, move, party, repeat, sparkle, tune } from '../phrases.mjs';
import { harp, kalimba, knock, marimba, rustle, swish } from '../synth.mjs';

export default {
  CARD_COVER_FLIP: move(() => [
    [0, swish(0.3, [700, 2600, 1200])],
    [0.05, rustle(0.25, 2800, 110), 0.6],
  ]),
  WILD_CARD_SHOW: party(() => [
    [0, swish(0.35, [500, 2800]), 0.3],
    ...climb(harp, 'C5', 'F6', 0.04, 0.5),
    ...at(0.32, tune(kalimba, 'C6+F6', 0)),
    ...at(0.4, sparkle(1, 12, 0.25, 12)),
  ]),
  WILD_CARD_CLAIM: gain(() => [[0, swish(0.25, [1600, 700]), 0.3], ...at(0.08, tune(kalimba, 'D6 C6 F6', 0.08))]),
  SHAKE: move(() =>
    repeat(10, 0.05, (i) => [
      [0, rustle(0.06, i % 2 ? 2200 : 3000, 150), 0.8],
      [0, knock(i % 2 ? 380 : 440), 0.2],
    ]),
  ),
  FLY_INTO: move(() => [[0, swish(0.32, [500, 3400])], ...at(0.26, tune(kalimba, 'F5', 0, 0.5))]),
  MERGE: party(() => [
    ...repeat(14, 0.1, (i) => tune(marimba, `${LADDER[2 + Math.floor(i / 2)]}`, 0, 0.25 + i * 0.03)),
    [0.2, swish(1.3, [400, 3000]), 0.3],
    ...at(1.5, tune(kalimba, 'F5+C6+F6', 0)),
    ...at(1.55, sparkle(0.8, 10, 0.25, 13)),
  ]),
  FLY_DOWN: move(() => [
    [0, swish(0.45, [2200, 700])],
    ...repeat(3, 0.1, () => [[0.15, rustle(0.06, 2600, 150), 0.6]]),
  ]),
  FLIP: move(() => [
    [0, rustle(0.07, 3000, 220)],
    [0.05, knock(620), 0.5],
  ]),
};
