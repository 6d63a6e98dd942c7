// Figures of kitchen machines: an oven and juicers.

import { appear, breathe, fade, grow, hop, land, pulse, shake, show, squeeze, swarm } from '#content/anim/moves';
import { at, joint, length, piece, track } from '#content/anim/skeleton';
import { drawing, emoji, glint, glow, oval, path, rect, star, steam } from '#content/art/pictures';

const drop = (colour) =>
  drawing(
    `drop-${colour}`,
    [-14, -17, 28, 34],
    path('M0 -11C5 -3 9 1 9 5A9 9 0 0 1 -9 5C-9 1 -5 -3 0 -11z', colour, 'c1'),
  );
const jug = drawing(
  'jug',
  [-50, -64, 100, 128],
  '<rect x="-34" y="-44" width="68" height="66" rx="18" fill="#D8F2F0"/><path d="M-28 -16H28V6Q28 16 18 16H-18Q-28 16 -28 6z" fill="#FFB23E"/><rect x="-24" y="-36" width="9" height="44" rx="4.500" fill="#fff" fill-opacity=".75"/>' +
    rect(-38, -54, 76, 18, 9, 'coral', 'c1') +
    rect(-36, 18, 72, 40, 14, 'coral') +
    oval(0, 38, 10, 10, 'gold', 'c1'),
);

/** The juicer presses the item on a board cell, then disappears. The origin is the centre of the cell. */
export function juicerTool() {
  const drops = swarm('drop', [drop('gold'), drop('coral')], { count: 10, at: [0, -6], seed: 19 });
  const glints = swarm('glint', [glint], { count: 5, seed: 4 });
  return {
    view: [-110, -150, 110, 90],
    parts: [drops, piece('jug', jug, { at: [0, -40], place: [0, 14], alpha: 0 }), glints],
    animations: {
      animation: [
        fade('jug', 0, 1, 0.08),
        land('jug', { height: 110, time: 0.24 }),
        at(0.62, [
          shake('jug', { degrees: 6, times: 7, time: 0.62 }),
          squeeze('jug', [0.12, 1.08, 0.9], [0.24, 0.96, 1.05], [0.36, 1.08, 0.9], [0.48, 0.96, 1.05], [0.6, 1, 1]),
        ]),
        at(0.7, drops.burst({ radius: [50, 86], time: 0.6, fall: 80, arc: [20, 160] })),
        at(1.24, [
          track('jug', 'y', [0, 0], [0.3, 70, 'backIn']),
          track('jug', 'alpha', [0, 1], [0.18, 1], [0.3, 0]),
          glints.burst({ radius: [40, 76], time: 0.45 }),
        ]),
      ],
    },
  };
}

const machines = {
  oven: {
    pane: [-52, -28, 104, 62],
    inner: '#5A2746',
    light: '#FF9A3D',
    food: [['1f35e', 62, 0, 0]],
    hum: 3,
    body:
      rect(-84, -74, 168, 154, 30, 'coral', 'c3') +
      rect(-68, -42, 136, 92, 22, 'milk') +
      rect(-76, 66, 30, 20, 8, 'dark', 'c1') +
      rect(46, 66, 30, 20, 8, 'dark', 'c1') +
      rect(-40, 52, 80, 11, 5.5, 'gold', 'c1'),
    knobs: [
      [-44, 58],
      [-16, 58],
    ],
    lamp: [48, 58],
  },
  juicer: {
    pane: [-50, -78, 100, 92],
    inner: '#D8F2F0',
    light: '#FFB23E',
    food: [
      ['1f34a', 40, -30, -8],
      ['1f353', 40, 0, 8],
      ['1f34b', 40, 30, -8],
    ],
    hum: 5,
    body:
      rect(-62, -88, 124, 116, 26, 'milk') +
      rect(-70, 16, 140, 68, 24, 'mint', 'c3') +
      rect(-68, -96, 136, 24, 12, 'mint'),
    knobs: [
      [-30, -50],
      [0, -50],
    ],
    lamp: [38, -50],
  },
};
const knob = drawing(
  'knob',
  [-14, -14, 28, 28],
  `${oval(0, 0, 10, 10, 'gold', 'c1')}<rect x="-1.500" y="-8" width="3" height="8" rx="1.500" fill="#9A4E12"/>`,
);
const bulb = (colour) => drawing(`bulb-${colour}`, [-12, -12, 24, 24], oval(0, 0, 8, 8, colour, 'c1'));
const bulbs = { ready: bulb('leaf'), busy: bulb('coral'), done: bulb('gold') };

/** A cooking machine: an oven or a juicer. */
export function machine({ kind }) {
  const {
    pane: [left, top, width, height],
    inner,
    light,
    food,
    body,
    knobs,
    lamp,
    hum,
  } = machines[kind];
  const middle = [left + width / 2, -(top + height / 2)];
  const loopTime = 1.6;
  const wisps = swarm('steam', [steam], { count: 5, at: [0, 92], parent: 'all' });
  const stars = swarm('star', [star(30), glint], { count: 8, at: [0, 40], parent: 'all', seed: 31 });
  const foods = food.map((_, i) => `food${i + 1}`);
  const dials = knobs.map((_, i) => `knob${i + 1}`);
  const lit = (state) => track('lamp', 'picture', [0, bulbs[state].name]);
  const blink = (to) => [0, loopTime / 2].map((from) => at(from, pulse('lamp', to, { length: loopTime / 2 })));
  const rising = wisps.names.map((name, i) => {
    const x = (((i * 2) % 5) - 2) * 24;
    return at(i * 0.24, [
      track(name, 'y', [0, 0], [0.58, 58, 'quadOut']),
      track(name, 'x', [0, x], [0.58, x * 1.2, 'sineOut']),
      track(name, 'alpha', [0, 0], [0.16, 0.85], [0.58, 0]),
      grow(name, 0.5, 1, 0.58),
    ]);
  });
  const cooks = foods.map((name, i) =>
    kind === 'oven'
      ? squeeze(name, [0.4, 1.08, 1.2], [0.8, 0.98, 0.96], [1.2, 1.08, 1.2], [1.6, 1, 1])
      : [
          track(name, 'rotate', [0, 0], [loopTime, i % 2 ? 360 : -360]),
          track(
            name,
            'y',
            [0, 0],
            [0.4, i % 2 ? 20 : -14, 'sineInOut'],
            [1.2, i % 2 ? -14 : 20, 'sineInOut'],
            [loopTime, 0, 'sineInOut'],
          ),
        ],
  );
  const hums = Array.from({ length: hum * 4 - 1 }, (_, i) => [
    (loopTime * (i + 1)) / (hum * 4),
    i % 2 ? -1 : 1,
    'sineInOut',
  ]);
  return {
    view: [-130, -190, 130, 96],
    parts: [
      wisps,
      joint('all', { at: [0, -84] }),
      piece('body', drawing(`machine-${kind}`, [-100, -110, 200, 204], body), { parent: 'all' }),
      piece(
        'pane',
        drawing(
          'pane',
          [left - 2, top - 2, width + 4, height + 4],
          `<rect x="${left}" y="${top}" width="${width}" height="${height}" rx="18" fill="${inner}"/>`,
        ),
        { parent: 'all' },
      ),
      piece('fire', glow(light, 'fire'), { at: middle, parent: 'all', scale: [width / 190, height / 190], alpha: 0 }),
      food.map(([code, size, x, y], i) =>
        piece(foods[i], emoji(code, size), { at: [middle[0] + x, middle[1] + y], parent: 'all', alpha: 0 }),
      ),
      piece(
        'glass',
        drawing(
          'glass',
          [left - 4, top - 4, width + 8, height + 8],
          `<rect x="${left}" y="${top}" width="${width}" height="${height}" rx="18" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="5"/><path d="M${left + 16} ${top + 30}l16 -16M${left + 16} ${top + 46}l32 -32" stroke="#fff" stroke-opacity=".65" stroke-width="6" stroke-linecap="round"/>`,
        ),
        { parent: 'all' },
      ),
      piece('lamp', bulbs.ready, { at: lamp, parent: 'all', more: [bulbs.busy, bulbs.done] }),
      knobs.map((place, i) => piece(dials[i], knob, { at: place, parent: 'all' })),
      stars,
    ],
    chains: ['wait*', 'start > work*', 'over*'],
    animations: {
      wait: [breathe('all', { by: 0.012 }), pulse('lamp', 1.12, { length: 2.4 })],
      start: [
        lit('busy'),
        dials.map((name) => track(name, 'rotate', [0, 0], [0.3, -100, 'backOut'])),
        squeeze('all', [0.12, 1.05, 0.92], [0.28, 0.96, 1.06], [0.42, 1.02, 0.98], [0.6, 1, 1]),
        at(0.1, [fade('fire', 0, 0.85, 0.4), foods.map((name) => [appear(name), track(name, 'alpha', [0, 1])])]),
      ],
      work: [
        lit('busy'),
        blink(1.25),
        dials.map((name) => track(name, 'rotate', [0, -100])),
        show(foods),
        cooks,
        rising,
        track('fire', 'alpha', [0, 0.85], [0.4, 1], [0.8, 0.8], [1.2, 1], [loopTime, 0.85]),
        track('all', 'rotate', [0, 0], ...hums, [loopTime, 0, 'sineInOut']),
      ],
      over: [
        lit('done'),
        blink(1.4),
        show(foods),
        track('fire', 'alpha', [0, 0.5]),
        hop('all', { height: 12, air: 0.22, soft: 0.6 }),
        at(0.5, hop('all', { height: 9, air: 0.2, soft: 0.5 })),
        at(0.12, stars.burst({ radius: [100, 134], time: 0.8, arc: [10, 170], size: [0.7, 1] })),
        length(loopTime),
      ],
    },
  };
}
