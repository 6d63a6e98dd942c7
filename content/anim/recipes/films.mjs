// Short films of the story, on the whole screen. Each has only the animation "End".

import { appear, fade, grow, pulse, shake, show, squeeze, swarm, sway } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { confetti, drawing, emoji, glow, kit, path, puff } from '#content/art/pictures';
import {
  cake,
  chimney,
  door,
  exclaim,
  home,
  house,
  lantern,
  loopTime,
  outside,
  pane1,
  screen,
  standing,
  welcomeSign,
} from './outdoors.mjs';
import { dancers, person } from './people.mjs';

const river = drawing(
  'river',
  [-400, -90, 800, 190],
  '<linearGradient id="water" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8F8BE0"/><stop offset="1" stop-color="#4D6FC4"/></linearGradient><path d="M-400 -66Q-200 -92 0 -68T400 -74V72Q200 96 0 74T-400 80z" fill="url(#water)"/><path d="M-330 -20h110M-150 26h150M60 -30h120M190 34h130M-300 50h80" stroke="#fff" stroke-opacity=".45" stroke-width="7" stroke-linecap="round"/>',
  { scale: 1.2, whole: true },
);
const lilyLeaf = drawing(
  'leaf',
  [-60, -20, 120, 40],
  path('M-50 0A50 15 0 1 0 50 0L8 -2L34 -12A50 15 0 0 0 -50 0z', 'leaf', 'c1'),
);
const lights = (count, x0, step, y) =>
  Array.from({ length: count }, (_, i) => ({
    name: `lantern${i + 1}`,
    x: x0 + i * step,
    y: y - (1 - ((i * 2) / (count - 1) - 1) ** 2) * 22,
  }));
const lit = (all) => all.map(({ name }) => [track(name, 'alpha', [0, 1]), track(`${name}glow`, 'alpha', [0, 0.8])]);

/** The friends exchange light signals with a house on the other side of the river. Then a water lily floats across. */
export function answer({ looks, friends }) {
  const me = person({ ...looks, place: [-90, -440], size: 1.3 });
  const others = friends.map((each, i) =>
    person({
      ...each,
      name: `${i + 1}.`,
      place: [
        // Positions of the friends. They are not at the edge, because tall phones show less of the sides.
        [-228, -390],
        [108, -400],
        [230, -440],
      ][i],
      size: 1.1,
    }),
  );
  const { behind, petals, weather } = outside('evening', 5);
  const far = [170, -40];
  const pane = [far[0] + 92 * 0.5, far[1] + 134 * 0.5];
  const [lx, ly] = [-30, -330];
  const splash = swarm('drop', [emoji('1f4a7', 34)], { count: 8, at: [far[0] - 110, -130], seed: 211 });
  const hearts = swarm('heart', [emoji('2764-fe0f', 46)], { count: 6, at: [-90, -200], seed: 223 });
  const blink = (from) => track('window', 'alpha', [from, 0], [from + 0.1, 1], [from + 0.34, 1], [from + 0.46, 0]);
  const drift = 3.9;
  return {
    view: screen,
    hero: 'End',
    parts: [
      behind.slice(0, -1),
      piece('house', house, { at: far, scale: 0.5 }),
      piece('door', door, { at: [far[0] - 52, far[1]], scale: 0.5 }),
      piece('window', glow('#FFD95A', 'warm'), { at: pane, alpha: 0, scale: 0.9 }),
      piece('eyes', emoji('1f438', 66), { at: [far[0] - 110, -120], alpha: 0 }),
      piece('river', river, { at: [0, -190] }),
      splash,
      piece('pad', lilyLeaf, { at: [-178, -276], alpha: 0 }),
      piece('lily', standing('1fab7', 84), { at: [-178, -276], alpha: 0 }),
      others,
      piece('table', kit('table', {}, { name: 'table' }), { at: [30, -500], scale: 0.86 }),
      piece('cake', cake, { at: [30, -426], scale: 0.9 }),
      me,
      piece('lampglow', glow('#FFD95A', 'warm'), { at: [lx, ly], alpha: 0.5, scale: 0.8 }),
      piece('lamp', emoji('1f3ee', 70), { at: [lx, ly] }),
      piece('ask', emoji('2753', 76), { at: [-90, -96], alpha: 0 }),
      hearts,
      petals,
    ],
    animations: {
      End: [
        weather(5),
        [0, 1, 2, 3, 4].map((i) => at(i * loopTime, [me.idle(loopTime), others.map((each) => each.idle(loopTime))])),
        others.map((each, i) => at(0.2 + i * 0.25, each.hop({ height: 22 }))),
        // The window of the house on the other side lights up three times.
        [1, 1.6, 2.2].map(blink),
        at(1.5, [me.tilt(9, { hold: 0.7 }), appear('ask', 0.24), track('ask', 'alpha', [0, 1], [0.9, 1], [1.1, 0])]),
        // The lamp of the friends lights up three times.
        [2.9, 3.4, 3.9].map((from) =>
          at(from, [pulse('lamp', 1.35, { length: 0.4 }), track('lampglow', 'alpha', [0, 0.5], [0.12, 1], [0.4, 0.5])]),
        ),
        at(2.8, me.cheer(120, { time: 0.2, hold: 1.2 })),
        at(4.5, [track('window', 'alpha', [0, 0], [0.3, 1])]),
        // Eyes appear in the water for a moment, then sink with a splash.
        at(drift, [
          track('eyes', 'alpha', [0, 1], [1.1, 1], [1.2, 0]),
          track('eyes', 'y', [0, -50], [0.3, 14, 'backOut'], [0.9, 14], [1.15, -70, 'quadIn']),
          at(1.1, splash.burst({ radius: [50, 110], time: 0.7, fall: 80, arc: [30, 150], size: [0.7, 1.2], turn: 0 })),
        ]),
        ['pad', 'lily'].map((name) =>
          at(drift + 1.2, [
            track(name, 'alpha', [0, 0], [0.3, 1]),
            track(name, 'x', [0, 260], [2.2, 0, 'sineInOut']),
            track(name, 'y', [0, 120], [2.2, 0, 'sineInOut']),
            grow(name, 0.4, 1, 2.2, 'sineInOut'),
          ]),
        ),
        at(7.1, [
          others.map((each, i) => at(i * 0.1, [each.hop({ height: 36 }), each.cheer(120, { hold: 0.8 })])),
          me.hop({ height: 40 }),
          hearts.burst({ radius: [60, 180], time: 1.1, arc: [20, 160], size: [0.8, 1.2], turn: 20, late: 0.2 }),
        ]),
        length(9),
      ],
    },
  };
}

/** The friends dance in front of the house. */
export function dance({ friends }) {
  const { behind, beside, petals, weather } = outside('evening', 5);
  const all = lights(5, home[0] - 168, 84, home[1] + 196);
  const { parts, animations } = dancers(friends, [-20, -420], 1.15);
  const papers = swarm('paper', confetti, { count: 18, at: [0, -200], seed: 227 });
  return {
    view: screen,
    hero: 'End',
    parts: [
      behind,
      piece('house', house, { at: home }),
      piece('window', glow('#FFD95A', 'warm'), { at: pane1, alpha: 0.9, scale: 1.1 }),
      piece('door', door, { at: [home[0] - 104, home[1]] }),
      all.map(({ name, x, y }) => lantern(name, x, y)),
      beside,
      parts,
      papers,
      petals,
    ],
    animations: {
      End: [
        weather(5),
        lit(all),
        all.map(({ name }) => [0, 1, 2, 3, 4].map((i) => at(i * loopTime, sway(name, 7, { length: loopTime })))),
        [0, 4].map((from) => at(from, animations.NormalIdle5)),
        [2, 6.4].map((from) =>
          at(
            from,
            papers.burst({ radius: [220, 380], time: 1.6, fall: 300, arc: [20, 160], size: [1.2, 2], turn: 600 }),
          ),
        ),
        length(9),
      ],
    },
  };
}

/** In the evening, a stranger puts a water lily on the doorstep and is almost seen. */
export function lilyNight({ looks, guest }) {
  const { behind, beside, petals, weather } = outside('evening', 5);
  const step = [home[0] - 60, home[1] - 20];
  const him = person({ ...guest, name: 'g.', place: [40, -330], size: 1.15 });
  const me = person({ ...looks, place: [step[0], step[1] + 14], size: 0.78 });
  const prints = [
    [60, -250],
    [20, -300],
    [70, -350],
    [20, -410],
    [74, -470],
  ].map(([x, y], i) =>
    piece(
      `print${i + 1}`,
      drawing(
        'print',
        [-18, -26, 36, 42],
        '<path d="M0 13C-7 13 -7 5 -5 0L-16 -12Q-19 -20 -11 -18Q-6 -14 -4 -15Q-4 -25 0 -25Q4 -25 4 -15Q6 -14 11 -18Q19 -20 16 -12L5 0C7 5 7 13 0 13z" fill="#8FD0FF" fill-opacity=".85"/>',
      ),
      { at: [x, y], turn: i % 2 ? 24 : -24, alpha: 0, scale: 1.3 },
    ),
  );
  const hearts = swarm('heart', [emoji('2764-fe0f', 40)], { count: 5, at: [step[0], step[1] + 170], seed: 229 });
  const [comes, lays, light, out] = [0.2, 2.4, 3.5, 5];
  return {
    view: screen,
    hero: 'End',
    parts: [
      behind,
      prints,
      piece('house', house, { at: home }),
      piece('window', glow('#FFD95A', 'warm'), { at: pane1, alpha: 0, scale: 1.1 }),
      me,
      piece('door', door, { at: [home[0] - 104, home[1]] }),
      beside,
      piece('lily', standing('1fab7', 76), { at: [step[0] + 20, step[1] - 26] }),
      him,
      exclaim('sign', [46, -70]),
      hearts,
      petals,
    ],
    animations: {
      End: [
        weather(5),
        fade(me.pictures, 0, 0, 0.01),
        at(comes, him.walk([40, 110], { from: [-40, -240], time: 2, steps: 5 })),
        track('lily', 'x', [comes, -170], [comes + 2, -40]),
        track('lily', 'y', [comes, -240], [comes + 2, 30], [lays + 0.1, 60, 'quadOut'], [lays + 0.5, 0, 'quadIn']),
        at(lays, [track('lily', 'x', [0, 0], [0.5, 40, 'sineInOut']), him.tilt(8, { hold: 0.4 })]),
        at(lays + 0.5, squeeze('lily', [0.08, 1.14, 0.84], [0.24, 1, 1])),
        // The window lights up. The stranger is frightened, then runs away.
        at(light, [
          track('window', 'alpha', [0, 0], [0.08, 1]),
          appear('sign', 0.2),
          track('sign', 'alpha', [0, 1], [0.5, 1], [0.6, 0]),
        ]),
        at(light + 0.05, him.shake({ degrees: 6, times: 5, time: 0.5 })),
        at(light + 0.65, him.walk([0, -560], { from: [40, 110], time: 0.9, steps: 4 })),
        prints.map((_, i) => at(light + 0.75 + i * 0.14, track(`print${i + 1}`, 'alpha', [0, 0], [0.1, 1]))),
        // The heroine opens the door and finds the lily.
        track('door', 'scalex', [out, 1], [out + 0.3, 0.2, 'backOut']),
        at(out + 0.15, [
          show(me.pictures),
          me.move('all', 'scaley', [0, 0.8], [0.2, 1.05, 'sineOut'], [0.32, 1, 'sineInOut']),
        ]),
        at(out + 0.7, [me.tilt(-10, { hold: 0.35 }), at(1, me.tilt(10, { hold: 0.35 }))]),
        at(out + 2.6, [
          me.hop({ height: 22 }),
          hearts.burst({ radius: [50, 130], time: 1, arc: [20, 160], size: [0.7, 1.1], turn: 20, late: 0.15 }),
          track('lily', 'y', [0, 0], [0.3, 60, 'backOut']),
        ]),
        length(9),
      ],
    },
  };
}

/** All lamps are lit, and two visitors arrive. */
export function reunion({ looks, friends, guest }) {
  const { behind, beside, petals, weather } = outside('evening', 5);
  const all = lights(5, home[0] - 168, 84, home[1] + 196);
  const meet = [-24, -400];
  const me = person({ ...looks, place: [meet[0] + 74, meet[1]], size: 1.25 });
  const gran = person({
    ...looks,
    coat: 'plum',
    apron: 'milk',
    name: 'o.',
    place: [meet[0] - 74, meet[1] - 6],
    size: 1.3,
  });
  const him = person({ ...guest, name: 'g.', place: [meet[0] - 204, meet[1] + 30], size: 1.1 });
  const others = friends.map((each, i) =>
    person({
      ...each,
      name: `${i + 1}.`,
      place: [
        // Positions of the friends. They are not at the edge, because tall phones show less of the sides.
        [236, -296],
        [150, -326],
        [234, -430],
      ][i],
      size: 1.05,
    }),
  );
  const hearts = swarm('heart', [emoji('2764-fe0f', 54), emoji('1f496', 50)], {
    count: 12,
    at: [meet[0], meet[1] + 260],
    seed: 233,
  });
  const rockets = [
    [-200, 300],
    [60, 420],
    [250, 330],
  ].map(([x, y], i) =>
    swarm(`spark${i + 1}-`, [emoji('2b50', 38), emoji('2728', 46)], { count: 12, at: [x, y], seed: 239 + i }),
  );
  const smoke = swarm('smoke', [puff], { count: 6, at: chimney, seed: 241 });
  const arrive = 2.6;
  return {
    view: screen,
    hero: 'End',
    parts: [
      behind,
      rockets,
      piece('house', house, { at: home }),
      piece('attic', glow('#FFD95A', 'warm'), { at: [home[0], home[1] + 292], alpha: 0.8, scale: 0.5 }),
      piece('window', glow('#FFD95A', 'warm'), { at: pane1, alpha: 0.95, scale: 1.1 }),
      piece('door', door, { at: [home[0] - 104, home[1]] }),
      smoke,
      all.map(({ name, x, y }) => lantern(name, x, y)),
      piece('welcomeSign', welcomeSign, { at: [home[0], home[1] + 268] }),
      beside,
      others,
      him,
      piece('pot', standing('1fad6', 74), { at: [meet[0] - 150, meet[1] + 40], parent: 'g.all' }),
      gran,
      piece('hat', emoji('1f452', 92), { at: [meet[0] - 74, meet[1] + 186], parent: 'o.head' }),
      piece('bag', standing('1f9f3', 70), { at: [meet[0] - 148, meet[1] - 4], parent: 'o.all' }),
      me,
      hearts,
      petals,
    ],
    animations: {
      End: [
        weather(5),
        lit(all),
        [0, 1, 2, 3, 4].map((i) =>
          at(
            i * loopTime,
            others.map((each) => each.idle(loopTime)),
          ),
        ),
        gran.walk([430, 40], { from: [-430, -40], time: arrive, steps: 7 }),
        at(0.5, him.walk([430, 60], { from: [-430, -60], time: arrive, steps: 7 })),
        // The heroine sees the visitors, jumps, then runs to them.
        me.move('all', 'x', [0, 150], [1.7, 150], [arrive, 0, 'quadIn']),
        me.move('all', 'y', [0, 90], [1.7, 90], [arrive, 0, 'quadIn']),
        at(1, me.hop({ height: 50 })),
        [1.75, 2.05, 2.35].map((from) => at(from, me.hop({ height: 26, air: 0.14 }))),
        at(arrive, [
          [me, gran].map((each) => [
            each.cheer(96, { time: 0.14, hold: 2.4 }),
            at(0.1, each.hop({ height: 44, air: 0.32 })),
          ]),
          me.move('head', 'rotate', [0, 0], [0.3, 12, 'backOut'], [2.6, 12], [3, 0, 'sineInOut']),
          gran.move('head', 'rotate', [0, 0], [0.3, -12, 'backOut'], [2.6, -12], [3, 0, 'sineInOut']),
          hearts.burst({ radius: [70, 240], time: 1.5, arc: [10, 170], size: [0.7, 1.3], turn: 30, late: 0.4 }),
        ]),
        others.map((each, i) =>
          [3, 4.2, 5.6, 7].map((from) =>
            at(from + i * 0.14, [each.hop({ height: 40 }), each.cheer(125, { hold: 0.5 })]),
          ),
        ),
        at(4.2, [
          him.hop({ height: 30 }),
          him.cheer(70, { hold: 1 }),
          shake('pot', { degrees: 8, times: 3, time: 0.5 }),
        ]),
        rockets.map((each, i) =>
          [4.4, 6.4].map((from) =>
            at(from + i * 0.5, each.burst({ radius: [60, 170], time: 1.1, fall: 50, size: [0.7, 1.3], turn: 90 })),
          ),
        ),
        at(3.4, smoke.burst({ radius: [40, 200], time: 1.6, arc: [70, 112], size: [0.5, 1], turn: 20, late: 0.5 })),
        length(9),
      ],
    },
  };
}
