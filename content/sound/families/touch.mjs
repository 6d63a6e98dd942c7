import { act, at, miss, move, press, role, tap, tune } from '../phrases.mjs';
import { kalimba, marimba, rustle, swish } from '../synth.mjs';

export default {
  SFX_BUTTONPRESS: press(() => tap(560)),
  CHOOSE: press(() => tap(700)),
  LOTO: role(-36, 0, 0.04)(() => tap(880)), // up to one a frame
  SFX_TISHI: move(() => tune(marimba, 'A5 G5', 0.07)),
  POPUP_SHOW: move(() => [[0, swish(0.22, [500, 1600])], ...at(0.12, tune(marimba, 'C5', 0, 0.5))]),
  TITLE_SHOW: move(() => [[0, swish(0.35, [400, 1500, 900])]]),
  TARGET_SHOW: act(() => [
    [0, rustle(0.5, 1800, 130), 0.5],
    [0, swish(0.5, [700, 2200]), 0.5],
    ...at(0.55, tune(kalimba, 'F5 C6', 0.09)),
  ]),
  ANSWER_WRONG: miss(() => tune(marimba, 'A4+D5 - F4+A4', 0.09)),
};
