import { act, at, miss, move, press, role, tap, tune } from '../phrases.mjs';
import { glide, kalimba, knock, marimba, pop, reed, rustle, slide, swish, thud } from '../synth.mjs';

export default {
  SFX_BUTTONPRESS: press(() => [...tap(620), [0, pop(520), 0.2]]),
  CHOOSE: press(() => [
    [0, slide(0.1, glide(1050, 1570), 1.6)],
    [0, knock(2100), 0.08],
  ]), // Played, for example, when an item is selected.
  LOTO: role(-36, 0, 0.04)(() => tap(880)), // Quiet, because it can play many times in a row.
  SFX_TISHI: move(() => tune(marimba, 'A5 G5', 0.07)),
  POPUP_SHOW: move(() => [[0, swish(0.22, [500, 1600])], ...at(0.12, tune(marimba, 'C5', 0, 0.5))]),
  TITLE_SHOW: move(() => [[0, swish(0.35, [400, 1500, 900])]]),
  TARGET_SHOW: act(() => [
    [0, rustle(0.5, 1800, 130), 0.5],
    [0, swish(0.5, [700, 2200]), 0.5],
    ...at(0.55, tune(kalimba, 'F5 C6', 0.09)),
  ]),
  ANSWER_WRONG: miss(() => [
    [0, reed('C5', 0.1)],
    [0.19, reed('A4', 0.16)],
    [0.19, thud(150), 0.3],
  ]),
};
