import {
  act,
  at,
  bed,
  climb,
  coins,
  gain,
  LADDER,
  miss,
  motor,
  move,
  party,
  repeat,
  sparkle,
  speak,
  splash,
  tune,
} from '../phrases.mjs';
import {
  bell,
  bubble,
  glide,
  glock,
  harp,
  hz,
  kalimba,
  knock,
  marimba,
  musicBox,
  pop,
  puff,
  ring,
  rustle,
  slide,
  swish,
  thud,
  voice,
  zither,
} from '../synth.mjs';

export default {
  // ---- butterflies, fireflies and the sky
  BUTTERFLY_SHOW: gain(() => [
    [0, rustle(0.5, 4300, 40), 0.25],
    ...climb(harp, 'F5', 'F6', 0.06, 0.7),
    ...at(0.35, sparkle(0.6, 7, 0.2, 22)),
  ]),
  BUTTERFLY_FRENZY: party(() => [
    [0, rustle(1.4, 4300, 70), 0.4],
    [0, swish(1.4, [500, 2600, 1200]), 0.4],
    ...repeat(3, 0.36, (i) => climb(harp, ['F4', 'A4', 'C5'][i], ['D5', 'F5', 'A5'][i], 0.06, 0.6)),
    ...at(1.1, tune(kalimba, 'F5+C6+F6', 0)),
    ...at(0.4, sparkle(1.2, 14, 0.2, 23)),
  ]),
  FIREFLY_FLY: move(() => [
    [0, slide(0.75, (x) => hz('C6') * (1 + 0.06 * Math.sin(x * 34)), 0.8), 0.25],
    [0, swish(0.75, [900, 2400, 1400]), 0.4],
  ]),
  FIREFLY_LIGHT: act(() => tune(musicBox, 'A5 F6', 0.05, 0.8)),
  FIREFLY_LOSE: act(() => [...tune(musicBox, 'D6 A5', 0.07, 0.6), [0, swish(0.3, [2400, 800]), 0.3]]),
  FIREFLY_EVENT_SHOW: gain(() => [...sparkle(1.2, 16, 0.35, 24), ...tune(harp, 'F4 C5 A5', 0.16, 0.6)]),
  CLOUD_MOVE_IN: move(() => [[0, swish(1.1, [250, 900], 0.7)]]),
  CLOUD_MOVE_OUT: move(() => [[0, swish(1, [1000, 300], 0.7)], ...at(0.3, climb(glock, 'F6', 'D7', 0.1, 0.12))]),
  METEOR_SHOWER: gain(() =>
    repeat(4, 0.22, (i) => [
      [0, swish(0.5, [4200, 1300]), 0.35],
      ...climb(glock, ['F7', 'D7', 'F7', 'C7'][i], ['A6', 'F6', 'G6', 'F6'][i], 0.06, 0.3),
    ]),
  ),
  // ---- races and journeys
  CARD_MOVE: move(() => [
    ...motor(12, 0.085),
    [0.1, voice(0.1, [700, 700], 'ee'), 0.4],
    [0.24, voice(0.12, [700, 700], 'ee'), 0.4],
  ]),
  CAR_GO: bed(0.96, () => motor(12, 0.08)),
  CAR_CLICK: act(() => [...coins(2, 0.05, 0.3), ...tune(kalimba, 'C6 F6', 0.05)]),
  PENGUIN_JUMP: speak(() => [
    [0, slide(0.2, glide(420, 900), 0.8), 0.7],
    [0.02, voice(0.14, [640, 820], 'ua'), 0.5],
  ]),
  PENGUIN_DIVING: act(() => [[0, slide(0.34, glide(1100, 420), 0.5), 0.3], ...at(0.62, splash())]),
  SHIP_TRANSITION: move(() => [
    [0, swish(1, [300, 2200, 500], 0.8)],
    [0, slide(1, glide(220, 660, 300), 0.5), 0.2],
  ]),
  SHIP_GET: gain(() => [
    [0, slide(0.5, (x) => (360 + 600 * x) * (1 + 0.05 * Math.sin(x * 60)), 0.5), 0.3],
    ...at(0.42, tune(kalimba, 'F5 C6', 0.07)),
  ]),
  SHIP_DOWN: act(() => [
    [0, slide(0.7, glide(800, 260), 0.5), 0.25],
    [0, swish(0.7, [1600, 400]), 0.6],
    [0.68, thud(130), 0.8],
  ]),
  // ---- dice and bubbles
  THROW_DICE: act(() =>
    [0, 0.09, 0.2, 0.29, 0.36, 0.41, 0.44].map((time, i) => [time, knock(760 + (i % 3) * 130), 1 - i * 0.1]),
  ),
  CHESS_JUMPING: act(() => [[0, pop(460), 0.6], [0, knock(520), 0.6], ...tune(marimba, 'C5', 0, 0.5)]),
  APPEAR_DISAPPEAR: act(() => [
    [0, bubble(420), 0.8],
    [0.1, bubble(560), 0.6],
    [0.19, bubble(740), 0.4],
  ]),
  BUBBLE_RUPTURE: act(() => [
    [0, pop(760)],
    [0.01, puff(0.1, 5000), 0.3],
    [0.08, bubble(1000), 0.4],
    [0.15, bubble(1250), 0.25],
  ]),
  SEAL_DROP: act(() => [
    [0.3, slide(0.58, glide(900, 500), 0.2), 0.15],
    [0.88, thud(150)],
    [0.88, knock(420), 0.6],
    ...at(0.9, tune(bell, 'F5', 0, 0.3)),
  ]),
  // ---- digging for gems
  NORMAL_HIT: act(() => [
    [0, knock(620)],
    [
      0,
      ring([
        [1900, 0.3, 0.12],
        [3300, 0.2, 0.08],
      ]),
    ],
    [0.03, rustle(0.2, 1500, 90), 0.6],
  ]),
  FINAL_HIT: act(() => [
    [0, thud(130)],
    [0, knock(480)],
    [0, puff(0.3, 1800), 0.6],
    [0.05, rustle(0.45, 1400, 110), 0.7],
  ]),
  STONE_MOVE: act(() =>
    repeat(9, 0.13, (i) => [
      [0, knock(300 + ((i * 7) % 5) * 45), 0.7],
      [0.02, rustle(0.1, 900, 90), 0.5],
    ]),
  ),
  GEM_SHINE: gain(() => [...climb(glock, 'F6', 'F7', 0.05, 0.4), ...tune(musicBox, 'C6', 0, 0.5)]),
  GEM_GET: gain(() => [...tune(musicBox, 'F5 C6 F6', 0.07, 0.8), ...at(0.2, sparkle(0.4, 5, 0.25, 25))]),
  FINISH_CROWN: party(() => [
    ...tune(bell, 'F5 A5 C6 - F6', 0.11, 0.7),
    ...tune(harp, 'F4+C5 - A4+F5 - F4+C5+A5', 0.11, 0.7),
    ...at(0.5, sparkle(0.9, 12, 0.22, 26)),
  ]),
  // ---- games of chance
  GUA_1: move(() => [
    [0, rustle(0.75, 3300, 140)],
    [0, swish(0.75, [1800, 3600, 2200]), 0.4],
  ]),
  GUA_N: move(() => [
    [0, rustle(0.27, 3500, 160)],
    [0, swish(0.27, [1800, 3800]), 0.4],
  ]),
  OPEN_FINISH: act(() => [[0, swish(0.45, [500, 2200]), 0.4], ...tune(kalimba, 'C5 F5', 0.1)]),
  BINGO_INTO: act(() => [[0, knock(520), 0.5], ...tune(kalimba, 'C6', 0)]),
  BINGO_BUTTERFLY_SHOW: gain(() => [
    [0, rustle(0.4, 4300, 50), 0.3],
    ...tune(kalimba, 'C5 F5 A5 C6 F6', 0.07),
    ...at(0.35, sparkle(0.5, 7, 0.22, 27)),
  ]),
  FANYE: move(() => [
    [0, rustle(0.4, 2700, 110), 0.7],
    [0, swish(0.6, [900, 2300, 700])],
  ]),
  SCRATCH_REFRESH: move(() => [
    [0, swish(0.5, [600, 2400, 900])],
    [0.1, rustle(0.3, 2800, 100), 0.6],
    [0.45, knock(500), 0.3],
  ]),
  SCRATCH_PRIZE_BALL: gain(() => [
    ...repeat(4, 0.09, (i) => [[0, knock(500 + i * 60), 0.5]]),
    [0.36, pop(520), 0.7],
    ...at(0.4, tune(kalimba, 'F5 A5 D6', 0.08)),
  ]),
  NORMAL_BONUS: gain(() => tune(kalimba, 'A5 C6', 0.08)),
  SUPER_BONUS: party(() => [
    ...tune(kalimba, 'F5 A5 C6 D6 F6', 0.08),
    ...tune(harp, 'F4+C5 - - - F5+A5', 0.08, 0.6),
    ...at(0.4, sparkle(0.7, 10, 0.22, 28)),
  ]),
  MAGIC_CHANGE: gain(() => [
    [0, swish(0.9, [500, 3200, 900]), 0.4],
    ...climb(harp, 'F4', 'C6', 0.06, 0.6),
    ...at(0.5, sparkle(0.6, 8, 0.24, 29)),
    ...repeat(5, 0.15, (i) => [[0.1, bubble(500 + i * 90), 0.25]]),
  ]),
  SEA_BGM: bed(14, () =>
    [0, 5.2, 9.8].flatMap((time, i) => [
      [time, swish(6.5, [300, 900 - i * 90, 350], 0.5, 30 + i)],
      [time + 2, swish(3.5, [1500, 3200, 1800], 0.6, 40 + i), 0.25],
    ]),
  ),
  // ---- pumpkins
  HIT_PUMPKIN: act(() => [
    [0, thud(170)],
    [0, knock(300), 0.8],
    [0.02, rustle(0.08, 1300, 150), 0.3],
  ]),
  HALLOWEEN_EXPLODE: gain(() => [
    [0, puff(0.5, 2000)],
    [0, thud(120), 0.8],
    [0.03, rustle(0.3, 1800, 120), 0.5],
  ]),
  PUMPKIN_DROP: act(() =>
    [0, 0.13, 0.21, 0.34, 0.4, 0.52].map((time, i) => [
      0.15 + time,
      i % 2 ? knock(360 + i * 30) : thud(190 + i * 12),
      1 - i * 0.13,
    ]),
  ),
  // ---- new year, lantern festival and others
  PLACEBANGER: act(() => [[0, knock(640)], [0.02, rustle(0.06, 2600, 150), 0.4], ...tune(zither, 'F5', 0, 0.3)]),
  BANGERWHIPBOOM: party(() => [
    ...repeat(16, 0.08, (i) => [[((i * 7) % 5) * 0.013, puff(0.16, 2600 + (i % 4) * 500), 0.6 + (i % 3) * 0.2]]),
    ...at(1.35, tune(zither, 'F5 A5 C6 F6', 0.07, 0.5)),
  ]),
  SHOOT: act(() => [
    [0, slide(0.45, glide(500, 1700), 0.4), 0.25],
    [0, swish(0.45, [900, 3600]), 0.5],
    [0.45, puff(0.4, 1700)],
    ...at(0.47, sparkle(0.4, 6, 0.25, 32)),
  ]),
  ZODIACAPPEAR: act(() => [
    [0, swish(0.25, [2400, 600]), 0.6],
    [0.2, thud(140)],
    ...at(0.2, tune(zither, 'F4+C5+F5', 0, 0.5)),
  ]),
  LARGGERZODIAC: party(() => [
    ...climb(zither, 'F4', 'F6', 0.04, 0.5),
    ...at(0.45, tune(bell, 'F5+C6', 0, 0.6)),
    ...at(0.5, sparkle(0.7, 9, 0.2, 33)),
  ]),
  GOODMERGE: gain(() => [...tune(zither, 'C5 F5 G5 C6', 0.08, 0.8), ...at(0.24, tune(musicBox, 'F6', 0, 0.3))]),
  DRAGONLIGHT: gain(() => [
    [0, swish(0.9, [300, 1800]), 0.4],
    ...climb(zither, 'F4', 'D6', 0.07, 0.6),
    ...at(0.65, sparkle(0.6, 8, 0.25, 34)),
  ]),
  DARGONFLY: party(() => [
    [0, swish(2, [300, 1700, 500, 2200], 0.7), 0.7],
    ...repeat(3, 0.45, (i) => climb(zither, ['F4', 'G4', 'A4'][i], ['F5', 'A5', 'D6'][i], 0.05, 0.5)),
    ...at(1.5, tune(bell, 'F5+C6+F6', 0, 0.6)),
    ...at(1.5, sparkle(0.8, 10, 0.2, 35)),
  ]),
  XIAOYUAN_FLY: move(() => [
    [0, slide(0.5, glide(300, 640), 0.5), 0.35],
    [0, swish(1.1, [500, 1600, 700]), 0.5],
    [1.1, pop(330), 0.6],
  ]),
  MAKE_YUANXIAO: act(() => [
    ...repeat(3, 0.12, (i) => [
      [0, pop(300 + i * 50)],
      [0.02, bubble(420 + i * 80), 0.4],
    ]),
    ...at(0.38, tune(marimba, 'C5 F5', 0.08, 0.7)),
  ]),
  YUANXIAO_REWARD: gain(() => [
    ...repeat(9, 0.1, (i) => tune(zither, LADDER[3 + i], 0, 0.4)),
    ...at(0.9, tune(kalimba, 'F5+C6+F6', 0, 0.7)),
  ]),
  CHIPFLIP: move(() => [
    [0, rustle(0.06, 3600, 250), 0.6],
    [0.03, knock(820), 0.5],
  ]),
  COIN_MANIA_SHOW: move(() => [
    [0, swish(0.33, [600, 2000]), 0.7],
    [0.42, knock(560), 0.7],
    ...at(0.42, tune(marimba, 'C5', 0, 0.4)),
  ]),
  // ---- workshop and pets
  WORKSHOP_BELL: act(() => tune(bell, 'F6 C6', 0.16, 0.8)),
  WORKSHOP_LAUGH: speak(() =>
    repeat(4, 0.13, (i) => [[0, voice(0.11, [560 - i * 25, 640 - i * 35], 'ea'), 1 - i * 0.12]]),
  ),
  WORKSHOP_TIMEOUT: miss(() =>
    repeat(4, 0.25, (i) => [[0, knock(i % 2 ? 760 : 920), 0.6], ...tune(marimba, i % 2 ? 'A5' : 'C6', 0, 0.6)]),
  ),
  CAT_HUNGER: speak(() => [[0, voice(0.6, [480, 700, 640, 460], 'miaou')]]),
  CAT_PLAY: speak(() => [
    [0, voice(0.22, [600, 860], 'mia')],
    [0.3, bubble(500), 0.6],
    [0.42, voice(0.2, [700, 940], 'mi'), 0.7],
  ]),
  CAT_EAT: speak(() =>
    repeat(4, 0.17, (i) => [
      [0, rustle(0.08, 1500 + (i % 2) * 300, 230)],
      [0.02, voice(0.08, [360, 330], 'am'), 0.3],
    ]),
  ),
};
