import { at, bed, coins, crack, gain, party, repeat, same, speak, tap, tune } from '../phrases.mjs';
import { coin, glide, kalimba, knock, puff, rustle, slide, swish, thud, voice } from '../synth.mjs';

export default {
  GOLDENPIG_JUMP_OUT: speak(() => [
    [0, slide(0.25, glide(300, 700), 0.7), 0.4],
    [0.24, thud(140), 0.8],
    [0.34, voice(0.12, [420, 520], 'ue', { rough: 0.7 })],
    [0.5, voice(0.16, [460, 380], 'ue', { rough: 0.7 })],
  ]),
  GOLDENPIG_CRACK_TAP_1: crack(1),
  GOLDENPIG_CRACK_TAP_2: crack(2),
  GOLDENPIG_CRACK_TAP_3: party(() => [
    [0, puff(0.35, 2600), 0.5],
    [0, knock(300)],
    [0, rustle(0.35, 3400, 120), 0.5],
    ...at(0.08, coins(12, 0.055, 0.3)),
    ...at(0.15, tune(kalimba, 'F5 A5 C6 F6', 0.09)),
  ]),
  GOLDENPIG_CRACK_LOOP: bed(1.2, () => [
    [0.1, coin(2300), 0.3],
    [0.22, coin(2700), 0.24],
    [0.34, coin(2450), 0.16],
    [0.1, knock(340), 0.4],
    [0.34, knock(300), 0.3],
  ]),
  PIG_LEVELUP: gain(() => [...tune(kalimba, 'F5 C6', 0.08), ...at(0.1, coins(4, 0.05, 0.2))]),
  PACK_PIGGY_SPIN_CRASH: gain(() => [
    [0, swish(0.35, [600, 2200]), 0.4],
    ...repeat(5, 0.07, (i) => tap(420 + i * 70, 0.4)),
    [0.38, thud(150)],
    ...at(0.4, coins(7, 0.05, 0.35)),
  ]),
  ...Object.fromEntries(
    ['JUMP_OUT', 'CRACK_TAP_1', 'CRACK_TAP_2', 'CRACK_TAP_3', 'CRACK_LOOP'].map((name) => [
      `PACK_PIGGY_${name}`,
      same(`GOLDENPIG_${name}`),
    ]),
  ),
};
