// Figures of the candy town event: houses, cars, flags on houses, and clouds for the transition.

import { appear, bob, breathe, hide, show, spin, squeeze, swarm, sway, twinkle } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { cloudBank, donutWheel, cars as drawnCars, flagPole, flags, houses, tops } from '#content/art/candyTown';
import { emoji, flash, glint, steam } from '#content/art/pictures';

const MILL = 4;
const CHOCOLATE = 5;

/** A house that pops up. Then the decoration on its roof moves, and steam rises from the chocolate house. */
export function sweetHouse(i) {
  const [code, size, x, y] = tops[i];
  const sparks = swarm('spark', [glint, flash], { count: 6, at: [0, 90], seed: i + 2 });
  const turns = i === MILL ? spin('top', -360, 4.8) : sway('top', 4);
  return {
    view: [-150, -290, 150, 30],
    parts: [
      sparks,
      joint('all'),
      piece('house', houses[i], { at: [0, 0], parent: 'all' }),
      i === CHOCOLATE ? piece('steam', steam, { at: [71, 236], parent: 'all', alpha: 0 }) : [],
      piece('top', emoji(code, size), { at: [x, i === MILL ? y : y - size * 0.36], place: [x, y], parent: 'all' }),
      piece('glint', glint, { at: [-64, 150], alpha: 0 }),
    ],
    chains: ['kaichang > idle*'],
    animations: {
      kaichang: [
        squeeze('all', [0, 0.2, 0], [0.16, 0.86, 1.16, 'quadOut'], [0.3, 1.08, 0.93, 'sineInOut'], [0.42, 1, 1]),
        at(0.2, appear('top')),
        at(0.14, sparks.burst({ radius: [70, 140], time: 0.5, arc: [20, 160] })),
        length(0.6),
      ],
      idle: [
        breathe('house', { by: 0.012 }),
        turns,
        i === CHOCOLATE
          ? [track('steam', 'alpha', [0, 0], [0.5, 0.8], [1.9, 0]), track('steam', 'y', [0, 0], [1.9, 56])]
          : [],
        twinkle('glint', { from: 0.9, length: 0.8 }),
        length(i === MILL ? 4.8 : 2.4),
      ],
    },
  };
}

/** A car with turning wheels. The skin selects its colour and its driver. */
export function candyCar() {
  const wheels = [
    ['rear', -54],
    ['front', 56],
  ];
  const dust = swarm('dust', [flash, glint], { count: 4, at: [-96, 14], seed: 4 });
  return {
    view: [-130, -170, 130, 20],
    skin: 'huang',
    parts: [
      dust,
      joint('car'),
      drawnCars.map(({ skin, picture }) => piece(`body_${skin}`, picture, { at: [0, 12], parent: 'car', skin })),
      wheels.map(([name, x]) => piece(name, donutWheel, { at: [x, 20] })),
    ],
    chains: ['idle*'],
    animations: {
      idle: [
        bob('car', 5, { length: 0.4 }),
        sway('car', 1.5, { length: 0.8 }),
        at(0.4, bob('car', 5, { length: 0.4 })),
        wheels.map(([name]) => spin(name, -360, 0.8)),
        length(0.8),
      ],
    },
  };
}

/** Four flags on one pole. Each animation shows one of them. */
export function houseFlag() {
  const names = flags.map(({ animation }) => `flag_${animation}`);
  const waves = (name) => [
    hide(names),
    show(name),
    track(name, 'scalex', [0, 1], [0.6, 0.9, 'sineInOut'], [1.2, 1, 'sineInOut']),
    track(name, 'rotate', [0, 0], [0.3, 4, 'sineInOut'], [0.9, -4, 'sineInOut'], [1.2, 0, 'sineInOut']),
    length(1.2),
  ];
  return {
    view: [-30, -130, 90, 20],
    parts: [
      piece('pole', flagPole, { at: [0, 0] }),
      flags.map(({ picture }, i) => piece(names[i], picture, { at: [4, 82], alpha: 0 })),
    ],
    chains: flags.map(({ animation }) => `${animation}*`),
    animations: Object.fromEntries(flags.map(({ animation }, i) => [animation, waves(names[i])])),
  };
}

/** Seconds until the clouds cover the screen, until they start to open, and until they are gone. */
const [CLOSED_TIME, OPENING_TIME, END_TIME] = [0.8, 1.1, 1.9];
export function townClouds() {
  const rows = [-880, -590, -300, 0, 290, 580, 870];
  const banks = rows.flatMap((y, i) =>
    [-1, 1].map((way) => ({ name: `bank${i}${way < 0 ? 'L' : 'R'}`, y, way, late: (i % 3) * 0.05 })),
  );
  return {
    view: [-375, -667, 375, 667],
    parts: banks.map(({ name, y, way }) => piece(name, cloudBank, { at: [way * 1500, y], scale: 1.75 })),
    chains: ['kaichang'],
    animations: {
      kaichang: [
        banks.map(({ name, way, late }) =>
          track(
            name,
            'x',
            [0, 0],
            [CLOSED_TIME - 0.1 + late, -way * 1230, 'sineOut'],
            [OPENING_TIME + late, -way * 1210, 'sineInOut'],
            [END_TIME - 0.1 + late, 0, 'sineIn'],
          ),
        ),
        event(CLOSED_TIME + 0.1, 'closed'),
        length(END_TIME + 0.1),
      ],
    },
  };
}
