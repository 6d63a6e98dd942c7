// Figures of the messy bedroom in the opening story. From back to front: room, friend, quilt, curtain, guest, sofa,
// cat, and the marks for right and wrong guesses.
// The origin is the centre of the screen. For the marks, it is the centre of the mark.

import {
  appear,
  bob,
  breathe,
  hop,
  settle,
  shake,
  show,
  squeeze,
  swarm,
  sway,
  vanish,
  zoom,
} from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import { drawing, emoji, glint, glow, group, kit, oval, path, placed, puff, rect, star } from '#content/art/pictures';
import { right, wrong } from './party.mjs';
import { person } from './people.mjs';

const spots = { door: [-225, -93], window: [190, 110], bed: [85, -262], sofa: [-165, -520], lamp: [-40, 400] };
const bedSize = 1.15;
const standing = (code, size) => ({ ...emoji(code, size), box: [-size / 2, -size * 0.94, size, size] });

/** Outline of a footprint of a webbed foot. The wet footprints are a clue for a later part of the story. */
const foot =
  'M0 13C-7 13 -7 5 -5 0L-16 -12Q-19 -20 -11 -18Q-6 -14 -4 -15Q-4 -25 0 -25Q4 -25 4 -15Q6 -14 11 -18Q19 -20 16 -12L5 0C7 5 7 13 0 13z';
const prints = [
  [-196, -150, 150],
  [-140, -176, 120],
  [-140, -236, 130],
  [-78, -262, 110],
  [-72, -322, 112],
  [-6, -336, 92],
  [14, -392, 96],
  [80, -388, 80],
  [112, -436, 84],
  [176, -418, 60],
].map(
  ([x, y, turn]) =>
    `<g transform="translate(${x} ${-y}) rotate(${turn}) scale(1.2)"><path d="${foot}" fill="#6BBDF5" fill-opacity=".85" stroke="#E6F7FF" stroke-width="2" stroke-linejoin="round"/></g>`,
);
const flour = [
  [-60, -330, 46, 13],
  [20, -430, 60, 15],
  [220, -520, 70, 17],
  [-250, -240, 40, 11],
].map(([x, y, rx, ry]) => `<ellipse cx="${x}" cy="${-y}" rx="${rx}" ry="${ry}" fill="#fff" fill-opacity=".85"/>`);
const doorway = group(
  `translate(${spots.door[0]} ${-spots.door[1]})`,
  rect(-82, -318, 164, 322, 18, 'milk'),
  '<rect x="-66" y="-302" width="132" height="302" rx="10" fill="#FFE9A0"/>',
);
const bed = group(
  `translate(${spots.bed[0]} ${-spots.bed[1]}) scale(${bedSize})`,
  rect(-170, -230, 340, 190, 50, 'wood', 'c3'),
  rect(-156, -120, 312, 92, 30, 'milk'),
  rect(-130, -176, 110, 60, 24, 'milk'),
  rect(20, -176, 110, 60, 24, 'milk'),
  rect(-162, -62, 324, 46, 18, 'wood'),
  rect(-150, -22, 26, 24, 8, 'dark', 'c1'),
  rect(124, -22, 26, 24, 8, 'dark', 'c1'),
);
const pendant = drawing(
  'pendant',
  [-66, -300, 132, 320],
  rect(-3, -296, 6, 220, 3, 'wood', '') +
    path('M-30 -92H30Q38 -92 42 -82L58 -30Q60 -18 48 -18H-48Q-60 -18 -58 -30L-42 -82Q-38 -92 -30 -92Z', 'coral') +
    oval(0, -14, 20, 16, '#FFF0A8', ''),
);
const leaf = drawing(
  'leaf',
  [-2, -304, 136, 310],
  rect(0, -302, 132, 302, 10, 'wood') +
    rect(18, -280, 96, 110, 14, 'dark', 'c1') +
    rect(18, -148, 96, 120, 14, 'dark', 'c1') +
    oval(114, -152, 8, 8, 'gold', 'c1'),
);
const dark = drawing('dark', [-4, -4, 8, 8], '<rect x="-4" y="-4" width="8" height="8" fill="#2B1638"/>', {
  scale: 1,
  whole: true,
});

/** The room. The heroine opens the door and looks in, and the lamp swings. */
export function messyRoom(looks) {
  const [x, y] = spots.door;
  const me = person({ ...looks, place: [x + 4, y + 2], size: 0.92 });
  const room = drawing(
    'bedroom',
    [-375, -667, 750, 1334],
    [
      kit('room-base', { peach: 'lilac' }).art.svg,
      placed(kit('window'), spots.window[0], -spots.window[1], 0.8),
      placed(kit('garland'), 0, -560),
      ...prints,
      ...flour,
      doorway,
      bed,
    ].join(''),
    { scale: 1, whole: true },
  );
  const opened = [track('leaf', 'scalex', [0, 0.2]), track('dark', 'alpha', [0, 0]), track('beam', 'alpha', [0, 0.7])];
  return {
    view: [-375, -667, 375, 667],
    hero: 'diaodeng',
    parts: [
      piece('room', room),
      me,
      piece('leaf', leaf, { at: [x - 66, y] }),
      piece('beam', glow('#FFE9A0', 'beam'), { at: [x, y - 60], scale: [2, 1.1], alpha: 0 }),
      piece('lamp', pendant, { at: [spots.lamp[0], spots.lamp[1] + 300], place: spots.lamp }),
      {
        bones: {},
        slots: {
          lit: {
            bone: 'lamp',
            pic: glow('#FFE79A', 'lit'),
            place: [spots.lamp[0], spots.lamp[1] + 6],
            scale: 1.8,
            alpha: 0.55,
          },
        },
      },
      piece('dark', dark, { scale: [130, 230], alpha: 0.5 }),
    ],
    chains: ['OpenTheDoor > diaodeng*', 'idle*'],
    animations: {
      OpenTheDoor: [
        track('leaf', 'scalex', [0.15, 1], [0.5, 0.2, 'quadOut']),
        track('dark', 'alpha', [0, 0.5], [0.2, 0.5], [0.7, 0]),
        track('beam', 'alpha', [0, 0], [0.15, 0], [0.6, 0.7]),
        at(0.4, [me.hop({ height: 26 }), settle('lamp', 7, 1.2)]),
      ],
      diaodeng: [opened, me.idle(), sway('lamp', 4), at(0.3, me.tilt(-7, { hold: 0.6 })), me.blink(1.7)],
      idle: [opened, me.idle(), sway('lamp', 2), me.blink(1.1)],
    },
  };
}

/** The friend in the bed: first nervous, then with a book, and finally hit by a pillow. */
export function sleeper(looks) {
  const place = [spots.bed[0] + 4, spots.bed[1] + 52];
  const above = (x, y) => [place[0] + x, place[1] + y];
  const me = person({ ...looks, place, size: 1.12 });
  const loopTime = 1.6;
  const sweat = swarm('sweat', [emoji('1f4a7', 24)], { count: 5, at: above(0, 170), parent: 'head', seed: 109 });
  const feathers = swarm('feather', [puff], { count: 9, at: above(0, 130), seed: 113 });
  const stars = [0, 1, 2].map((i) => ({ name: `dizzy${i + 1}`, begin: i / 3 }));
  const circle = (share) => [Math.cos(share * 2 * Math.PI) * 62, Math.sin(share * 2 * Math.PI) * 15];
  const orbit = stars.map(({ name, begin }) => {
    const keys = (axis) => Array.from({ length: 9 }, (_, k) => [(loopTime * k) / 8, circle(k / 8 + begin)[axis]]);
    return [track(name, 'x', ...keys(0)), track(name, 'y', ...keys(1)), track(name, 'rotate', [0, 0], [loopTime, 360])];
  });
  return {
    view: [-200, -80, 340, 260],
    hero: 'Book',
    parts: [
      me,
      sweat,
      piece('book', emoji('1f4d6', 112), { at: above(0, 62), alpha: 0 }),
      piece('note', emoji('1f3b5', 40), { at: above(96, 168), alpha: 0 }),
      stars.map(({ name }) => piece(name, star(30), { at: above(0, 200), alpha: 0 })),
      piece('pillow', drawing('pillow', [-64, -42, 128, 84], rect(-55, -32, 110, 62, 24, 'milk')), {
        at: above(-20, 140),
        alpha: 0,
      }),
      feathers,
    ],
    chains: ['StartUneasy > StartIdle*', 'Book*', 'hit > HitIdle*'],
    animations: {
      StartUneasy: [
        track('all', 'y', [0, -20], [0.22, 26, 'quadOut'], [0.4, 0, 'quadIn']),
        track(
          'all',
          'scaley',
          [0, 0.35],
          [0.2, 1.08, 'quadOut'],
          [0.4, 1, 'sineIn'],
          [0.47, 0.9, 'quadOut'],
          [0.6, 1.03, 'sineInOut'],
          [0.7, 1, 'sineInOut'],
        ),
        at(0.7, me.shake({ degrees: 9, times: 4, time: 0.7 })),
        me.blink(0.8),
      ],
      StartIdle: [
        [0, 0.8].map((from) => at(from, breathe('body', { length: 0.8 }))),
        sway('head', 3, { length: loopTime }),
        me.blink(0.3, 0.62, 1.3),
        at(0.3, sweat.burst({ radius: [66, 90], time: 0.8, fall: 50, arc: [20, 160], size: [0.8, 1.1], turn: 0 })),
      ],
      Book: [
        show('book'),
        bob('book', 5, { length: loopTime }),
        me.raise(62, 0),
        sway('head', 4, { length: loopTime }),
        breathe('body', { length: loopTime }),
        me.blink(0.9),
        at(0.2, [
          track('note', 'alpha', [0, 0], [0.2, 1], [0.9, 1], [1.2, 0]),
          track('note', 'y', [0, 0], [1.2, 60, 'sineOut']),
          track('note', 'rotate', [0, -14], [0.6, 14, 'sineInOut'], [1.2, -10, 'sineInOut']),
        ]),
      ],
      hit: [
        track('pillow', 'alpha', [0, 1], [0.5, 1], [0.62, 0]),
        track('pillow', 'x', [0, -520], [0.24, -34], [0.6, -120, 'quadOut']),
        track('pillow', 'y', [0, 190], [0.24, 0, 'quadIn'], [0.6, -150, 'quadIn']),
        track('pillow', 'rotate', [0, 0], [0.24, -300], [0.6, -200]),
        at(0.24, [
          track(
            'head',
            'rotate',
            [0, 0],
            [0.07, -34, 'quadOut'],
            [0.3, 16, 'sineInOut'],
            [0.5, -8, 'sineInOut'],
            [0.7, 0, 'sineInOut'],
          ),
          track('all', 'x', [0, 0], [0.08, 34, 'quadOut'], [0.4, 0, 'backOut']),
          squeeze('head', [0.05, 0.84, 1.1], [0.2, 1.06, 0.96], [0.34, 1, 1]),
          feathers.burst({ radius: [80, 170], time: 0.8, fall: 90, arc: [20, 200], size: [0.2, 0.42] }),
          me.blink(0.02),
        ]),
        stars.map(({ name, begin }) => [
          at(0.7, [zoom(name, [0, 0], [0.2, 1, 'backOut']), track(name, 'alpha', [0, 1])]),
          track(name, 'x', [0, circle(begin)[0]]),
          track(name, 'y', [0, circle(begin)[1]]),
        ]),
        length(1.1),
      ],
      HitIdle: [
        show(stars.map(({ name }) => name)),
        orbit,
        sway('head', 7, { length: loopTime }),
        breathe('body', { length: loopTime }),
        track('head', 'bend', [0, 0], [0.2, 0.7], [1.4, 0.7], [1.6, 0]),
      ],
    },
  };
}

/** The quilt on the bed. A teddy moves below it. */
export function bedQuilt() {
  const [x, y] = spots.bed;
  const cover = drawing(
    'quilt',
    [-180, -136, 360, 130],
    rect(-166, -126, 332, 110, 34, 'plum', 'c3') + rect(-166, -126, 332, 34, 17, 'pink'),
  );
  return {
    view: [-200, 80, 340, 320],
    hero: 'idle2',
    parts: [
      piece('bear', standing('1f9f8', 104), { at: [x - 104, y + 78], alpha: 0 }),
      piece('lump', drawing('lump', [-62, -46, 124, 92], oval(0, 0, 52, 36, 'plum')), { at: [x - 96, y + 118] }),
      piece('quilt', cover, { at: [x, y + 18], place: [x, y], scale: bedSize }),
    ],
    chains: ['idle1*', 'Show > idle2*'],
    animations: {
      idle1: [
        track('lump', 'x', [0, 0], [0.5, 10, 'sineInOut'], [1, -6, 'sineInOut'], [1.6, 0, 'sineInOut']),
        track('lump', 'scaley', [0, 1], [0.4, 1.16, 'sineInOut'], [0.8, 0.96, 'sineInOut'], [1.6, 1, 'sineInOut']),
        breathe('quilt', { length: 1.6, by: 0.012 }),
      ],
      Show: [
        track(
          'quilt',
          'scaley',
          [0, 1],
          [0.12, 1.08, 'sineOut'],
          [0.4, 0.36, 'quadIn'],
          [0.52, 0.46, 'sineOut'],
          [0.64, 0.42, 'sineInOut'],
        ),
        track('quilt', 'x', [0, 0], [0.12, -8], [0.4, 12, 'quadIn'], [0.6, 0, 'sineInOut']),
        track('lump', 'alpha', [0, 1], [0.2, 1], [0.26, 0]),
        at(0.26, [
          track('bear', 'alpha', [0, 1]),
          track('bear', 'y', [0, -45], [0.2, 34, 'quadOut'], [0.36, 0, 'quadIn']),
          at(0.36, squeeze('bear', [0.07, 1.12, 0.86], [0.2, 1, 1])),
        ]),
        length(1),
      ],
      idle2: [track('quilt', 'scaley', [0, 0.42]), track('lump', 'alpha', [0, 0]), show('bear'), breathe('bear')],
    },
  };
}

/** The curtain of the window. It is closed at first. */
export function windowCurtain() {
  const [x, y] = [spots.window[0], spots.window[1] + 236];
  const creases = [28, 62, 96].map(
    (crease) =>
      `<path d="M${crease} 18Q${crease + 5} 120 ${crease} 246" fill="none" stroke="#1E7A70" stroke-opacity=".28" stroke-width="6" stroke-linecap="round"/>`,
  );
  const cloth = drawing(
    'cloth',
    [-8, -8, 144, 290],
    path('M0 0H126V262Q112 274 98 262Q84 274 70 262Q56 274 42 262Q28 274 14 262Q6 270 0 262Z', 'mint') +
      creases.join(''),
  );
  const rod = drawing(
    'rod',
    [-164, -14, 328, 28],
    rect(-148, -7, 296, 14, 7, 'wood', 'c1') + oval(-148, 0, 12, 12, 'gold', 'c1') + oval(148, 0, 12, 12, 'gold', 'c1'),
  );
  const halves = [
    ['left', -1],
    ['right', 1],
  ];
  return {
    view: [40, -400, 340, -60],
    parts: [
      halves.map(([name, side]) => piece(name, cloth, { at: [x + side * 124, y], scale: [-side, 1] })),
      piece('rod', rod, { at: [x, y] }),
    ],
    chains: ['Show > idle2*'],
    animations: {
      Show: halves.map(([name, side], i) =>
        at(i * 0.05, [
          track(
            name,
            'scalex',
            [0, 1],
            [0.14, 1.04, 'sineOut'],
            [0.46, 0.36, 'quadIn'],
            [0.6, 0.46, 'sineOut'],
            [0.76, 0.42, 'sineInOut'],
          ),
          at(0.4, settle(name, side * 2, 0.5)),
        ]),
      ),
      idle2: halves.map(([name, side]) => [
        track(name, 'scalex', [0, 0.42], [1.2, 0.45, 'sineInOut'], [2.4, 0.42, 'sineInOut']),
        sway(name, side * 0.7),
      ]),
    },
  };
}

/** The cat behind the curtain. It jumps into the room. */
export function windowCat() {
  const place = [286, -592];
  const [x, y] = [spots.window[0] - place[0], spots.window[1] + 20 - place[1]];
  return {
    view: [40, -260, 360, 470],
    hero: 'idle',
    parts: [piece('cat', standing('1f408-200d-2b1b', 132), { at: place, alpha: 0 })],
    chains: ['Show > idle*'],
    animations: {
      Show: [
        at(0.18, [
          track('cat', 'alpha', [0, 1]),
          track('cat', 'x', [0, x], [0.6, 0]),
          track('cat', 'y', [0, y], [0.2, y + 110, 'quadOut'], [0.6, 0, 'quadIn']),
          track('cat', 'rotate', [0, -12], [0.22, -20, 'sineOut'], [0.6, 8, 'sineInOut'], [0.72, 0, 'sineOut']),
        ]),
        squeeze('cat', [0.2, 0.9, 1.1], [0.78, 0.96, 1.06], [0.86, 1.18, 0.78], [1, 0.94, 1.07], [1.12, 1, 1]),
      ],
      idle: [show('cat'), breathe('cat', { by: 0.03 }), at(0.9, hop('cat', { height: 8, soft: 0.6 }))],
    },
  };
}

export function slidingSofa() {
  const [x, y] = spots.sofa;
  const dust = swarm('dust', [puff], { count: 8, at: [x + 150, y + 6], seed: 127 });
  return {
    view: [-375, 320, 375, 560],
    parts: [piece('sofa', kit('sofa'), { at: [x, y] }), dust],
    animations: {
      Show: [
        at(0.05, shake('sofa', { degrees: 1.4, times: 4, time: 0.3 })),
        track('sofa', 'x', [0.3, 0], [0.95, 330, 'quadInOut'], [1.05, 322, 'sineOut'], [1.15, 326, 'sineInOut']),
        at(0.3, squeeze('sofa', [0.2, 0.97, 1.03], [0.65, 1, 1], [0.72, 1.04, 0.95], [0.85, 1, 1])),
        at(0.4, dust.burst({ radius: [90, 200], time: 0.7, arc: [-4, 60], size: [0.4, 0.8], turn: 20 })),
      ],
    },
  };
}

/** The guest behind the sofa, with flour on the head. */
export function hiddenGuest(looks) {
  const place = [spots.sofa[0], spots.sofa[1] + 32];
  const above = (x, y) => [place[0] + x, place[1] + y];
  const me = person({ ...looks, place, size: 0.86 });
  const cloud = swarm('flour', [puff], { count: 8, at: above(0, 186), seed: 131 });
  const cap = drawing(
    'cap',
    [-46, -26, 92, 50],
    path('M-36 10Q-40 -6 -20 -8Q-12 -22 4 -16Q24 -22 28 -6Q42 -4 36 10Q18 18 0 12Q-18 18 -36 10Z', 'milk', 'c1'),
  );
  const tremble = Array.from({ length: 15 }, (_, i) => [0.1 * (i + 1), i % 2 ? -2.2 : 2.2]);
  return {
    view: [-330, 230, 0, 560],
    hero: 'fear',
    parts: [
      me,
      piece('cap', cap, { at: above(0, 186), parent: 'ears' }),
      piece('pot', standing('1fad6', 84), { at: above(92, -8), turn: -24 }),
      piece('sign', emoji('2757', 76), { at: above(4, 262), alpha: 0 }),
      cloud,
    ],
    chains: ['fear*', 'find > fear'],
    animations: {
      fear: [
        track('all', 'x', [0, 0], ...tremble, [1.6, 0]),
        track('head', 'y', [0, 0], [0.8, -4, 'sineInOut'], [1.6, 0, 'sineInOut']),
        me.blink(0.7),
      ],
      find: [
        at(0.3, [
          me.hop({ height: 64, air: 0.36 }),
          me.cheer(140, { time: 0.14, hold: 0.6 }),
          cloud.burst({ radius: [70, 130], time: 0.9, fall: 120, arc: [10, 170], size: [0.2, 0.4] }),
        ]),
        at(0.36, [appear('sign', 0.22), track('sign', 'alpha', [0, 0], [0.01, 1], [0.6, 1], [0.75, 0])]),
        at(0.9, me.shake({ degrees: 8, times: 4, time: 0.5 })),
        length(1.5),
      ],
    },
  };
}

/** The mark for a right or wrong guess. The origin is its centre. */
export function mark(fine) {
  const sparks = swarm('spark', [glint, star(26)], { count: 8, seed: 137 });
  return {
    view: [-120, -120, 120, 120],
    parts: [piece('mark', fine ? right : wrong, { alpha: 0 }), sparks],
    animations: {
      Show: [
        show('mark'),
        appear('mark', 0.34),
        fine
          ? at(0.2, sparks.burst({ radius: [84, 118], time: 0.6, size: [0.8, 1.2] }))
          : at(0.3, shake('mark', { degrees: 12, times: 4, time: 0.5 })),
        at(1, vanish('mark')),
      ],
    },
  };
}
