// Characters: an emoji as the head on a drawn body.

import { appear, breathe, hop, land, settle, shake, squeeze, swarm, sway, tilt } from '#content/anim/moves';
import { at, joint, length, piece, track } from '#content/anim/skeleton';
import { drawing, emoji, oval, path, rect, star } from '#content/art/pictures';

/** Heads of several characters in one figure. Each skin shows one head. */
export const headsOf = (crew, size, place) =>
  Object.entries(crew).map(([skin, { head }]) =>
    piece(`head${skin}`, emoji(head, size, { whole: true }), {
      ...place,
      parent: 'head',
      mesh: headNet(faces[head], 'ears'),
      skin,
    }),
  );

/** Closes the eyes of all heads for a moment. */
export const blinks = (crew, ...times) =>
  Object.keys(crew).flatMap((skin) =>
    times.map((time) => at(time, track(`head${skin}`, 'bend', [0, 0], [0.06, 1], [0.1, 1], [0.18, 0]))),
  );

/**
 * Shapes of the heads, by emoji code.
 * - `marks`: positions in the head picture, which is 256 pixels wide: [x of the left eye, x of the right eye, y of the
 * eyes, y of the lower end of the ears].
 * - `big`: factor for the size of the eyes.
 * - `floppy`: factor for the swing of the ears.
 * - `shut`: how far the eyes close, from 0 to 1.
 * - `rim`: when the eyes close, the face above and below them is stretched. This is the distance from the middle of the
 * eyes to the end of the stretched area, as a share of the picture.
 */
export const faces = {
  '1f430': { marks: [104, 152, 148, 90], floppy: 2.2 }, // rabbit
  '1f98a': { marks: [96, 160, 148, 70] }, // fox
  '1f43b': { marks: [96, 160, 131, 80] }, // bear
  '1f43c': { marks: [96, 160, 131, 80] }, // panda
  '1f431': { marks: [96, 160, 148, 84] }, // cat
  '1f436': { marks: [104, 152, 108, 70] }, // dog
  '1f437': { marks: [92, 164, 130, 70] }, // pig
  '1f428': { marks: [80, 176, 148, 80] }, // koala
  '1f981': { marks: [96, 160, 116, 60] }, // lion
  '1f438': { marks: [76, 180, 76, 24], big: 1.5, shut: 0.7, rim: 0.122 }, // frog
  '1f439': { marks: [96, 160, 156, 100] }, // hamster
  '1f42f': { marks: [96, 160, 124, 70] }, // tiger
  '1f99d': { marks: [96, 160, 158, 90] }, // raccoon
  '1f42d': { marks: [96, 160, 180, 90] }, // mouse
  '1f42e': { marks: [96, 160, 116, 60] }, // cow
  '1f43a': { marks: [96, 160, 124, 80] }, // wolf
  '1f43b-200d-2744-fe0f': { marks: [96, 160, 131, 80] }, // polar bear
};

/** Returns a mesh for a head picture. It lets the eyes close and the ears move. */
export function headNet({ marks, big = 1, shut = 0.86, rim }, ears) {
  const [left, right, high, top] = marks.map((value) => value / 256);
  const [wide, tall] = [big * 0.036, big * 0.058];
  const inner = Math.min(wide * 2.6, (right - left) * 0.3);
  const around = rim ?? tall * 2.4;
  const lids = [left - wide, left + wide, right - wide, right + wide];
  return {
    columns: [
      0,
      left - wide * 2.4,
      lids[0],
      lids[1],
      left + inner,
      right - inner,
      lids[2],
      lids[3],
      right + wide * 2.4,
      1,
    ],
    rows: [0, top / 2, top, high - around, high - tall, high, high + tall, high + around, 1]
      .filter((row) => row >= 0)
      .sort((a, b) => a - b),
    second: ears,
    up: (row) => Math.max(0, 1 - row / top),
    // Moves the upper and lower edge of the eyes towards each other.
    move: (column, row) =>
      lids.includes(column) && Math.abs(row - high) < tall + 1e-6 ? [0, (high - row) * shut + tall * 0.25] : [0, 0],
  };
}

const torso = (coat, apron) =>
  drawing(
    'torso',
    [-56, -98, 112, 96],
    path('M-26 -92C-44 -66 -50 -36 -50 -20Q-50 -10 -38 -10H38Q50 -10 50 -20C50 -36 44 -66 26 -92Z', coat) +
      path('M-24 -66H24Q30 -40 30 -24Q30 -18 24 -18H-24Q-30 -18 -30 -24Q-30 -40 -24 -66Z', apron, 'c1'),
  );
const sleeve = (coat) => drawing('sleeve', [-14, -13, 28, 60], rect(-11, -10, 22, 52, 11, coat, 'c1'));
const shoe = drawing('shoe', [-23, -14, 46, 28], oval(0, 0, 20, 11, 'dark', 'c1'));
const arms = [
  ['armL', -1],
  ['armR', 1],
];

/**
 * A character who stands at `place`, with the bones "all", "legL", "legR", "body", "armL", "armR", "head" and "ears".
 * `name` is put in front of these names, so that several characters in one figure have different bones. `armsInFront`
 * draws the hands in front of the face.
 */
export function person({ head, coat, apron, place: [x, y] = [0, 0], size = 1, name = '', armsInFront = false }) {
  const face = faces[head];
  const { floppy = 1 } = face;
  const bone = (each) => `${name}${each}`;
  const own = (pic) => ({ ...pic, name: `${name}${pic.name}` });
  const on = (dx, dy) => [x + dx, y + dy];
  const move = (each, prop, ...keys) => track(bone(each), prop, ...keys);
  const sleeves = arms.map(([arm, way]) =>
    piece(bone(arm), own(sleeve(coat)), { at: on(way * 35, 74), parent: bone('body'), turn: way * 24 }),
  );
  const body = [
    joint(bone('all'), { at: on(0, 0), scale: size }),
    piece(bone('legL'), shoe, { at: on(-22, 8), parent: bone('all') }),
    piece(bone('legR'), shoe, { at: on(22, 8), parent: bone('all') }),
    piece(bone('body'), own(torso(coat, apron)), { at: on(0, 12), place: on(0, 0), parent: bone('all') }),
    armsInFront ? [] : sleeves,
    joint(bone('ears'), { at: on(0, 195 - (face.marks[3] / 256) * 136), parent: bone('head') }),
    piece(bone('head'), emoji(head, 136, { whole: true }), {
      at: on(0, 76),
      place: on(0, 127),
      parent: bone('body'),
      mesh: headNet(face, bone('ears')),
    }),
    armsInFront ? sleeves : [],
  ].flat(2);
  return {
    bones: Object.assign({}, ...body.map((part) => part.bones)),
    slots: Object.assign({}, ...body.map((part) => part.slots)),
    pictures: body.flatMap((part) => Object.keys(part.slots)),
    bone,
    move,
    blink: (...times) => times.map((time) => at(time, move('head', 'bend', [0, 0], [0.06, 1], [0.1, 1], [0.18, 0]))),
    /** Lets the character breathe, and moves the head, ears and arms slightly. */
    idle: (time = 2.4, degrees = 2) => [
      breathe(bone('body'), { length: time }),
      sway(bone('head'), degrees, { length: time }),
      move(
        'ears',
        'rotate',
        [0, -0.8 * floppy],
        [time * 0.1, -1.3 * floppy, 'sineOut'],
        [time * 0.6, 1.3 * floppy, 'sineInOut'],
        [time, -0.8 * floppy, 'sineIn'],
      ),
      arms.map(([arm, way]) => move(arm, 'rotate', [0, 0], [time / 2, way * 3, 'sineInOut'], [time, 0, 'sineInOut'])),
    ],
    /** Raises both arms and lowers them again. */
    cheer: (degrees, { time = 0.18, hold = 0.3, ease = 'backOut' } = {}) =>
      arms.map(([arm, way]) => [
        move(
          arm,
          'rotate',
          [0, 0],
          [time, way * degrees, ease],
          [time + hold, way * degrees],
          [time * 2 + hold, 0, 'sineInOut'],
        ),
        move(
          arm,
          'x',
          [0, 0],
          [time, way * degrees * 0.1, 'sineOut'],
          [time + hold, way * degrees * 0.1],
          [time * 2 + hold, 0, 'sineInOut'],
        ),
      ]),
    /** Raises both arms. With `time` 0 they are up from the start. */
    raise: (degrees, time = 0.16) =>
      arms.map(([arm, way]) =>
        [
          ['rotate', way * degrees, 'backOut'],
          ['x', way * degrees * 0.1, 'sineOut'],
        ].map(([prop, value, ease]) =>
          time ? move(arm, prop, [0, 0], [time, value, ease]) : move(arm, prop, [0, value]),
        ),
      ),
    wave: (side = 'R') => {
      const way = side === 'R' ? 1 : -1;
      const swings = [0, 0.26, 0.52].flatMap((from) => [
        [from + 0.33, way * 128, 'sineInOut'],
        [from + 0.46, way * 96, 'sineInOut'],
      ]);
      return [
        move(`arm${side}`, 'rotate', [0, 0], [0.2, way * 104, 'backOut'], ...swings, [1.22, 0, 'sineInOut']),
        move(`arm${side}`, 'x', [0, 0], [0.2, way * 14, 'sineOut'], [0.98, way * 14], [1.22, 0, 'sineInOut']),
      ];
    },
    /** Makes the character jump. The head and ears stop moving a little later than the body. */
    hop: ({ height = 24, air = 0.26, soft = 1 } = {}) => [
      hop(bone('all'), { height, air, soft }),
      move(
        'head',
        'y',
        [0, 0],
        [0.09, -4, 'sineOut'],
        [0.09 + air * 0.4, 2, 'sineInOut'],
        [0.09 + air, 0],
        [0.15 + air, -6, 'quadOut'],
        [0.29 + air, 0, 'sineInOut'],
      ),
      move(
        'ears',
        'scaley',
        [0, 1],
        [0.09, 1.03],
        [0.09 + air * 0.4, 1 - 0.04 * floppy, 'sineOut'],
        [0.09 + air, 1 + 0.02 * floppy, 'sineInOut'],
        [0.16 + air, 1 - 0.035 * floppy],
        [0.29 + air, 1, 'sineInOut'],
      ),
    ],
    /**
     * Makes the character walk in small hops. `from` is the offset at the start, `way` the offset from there to the
     * end.
     */
    walk: (way, { time = 1.8, steps = 6, from = [0, 0] } = {}) => {
      const step = time / steps;
      return [
        ['x', 'y'].map((prop, i) => move('all', prop, [0, from[i]], [time, from[i] + way[i]])),
        Array.from({ length: steps }, (_, i) => (i % 2 ? 1 : -1)).map((side, i) =>
          at(i * step, [
            move('body', 'y', [0, 0], [step * 0.45, 11, 'quadOut'], [step * 0.9, 0, 'quadIn']),
            move('body', 'rotate', [0, 0], [step * 0.45, side * 4, 'sineOut'], [step, 0, 'sineIn']),
            move(side > 0 ? 'legL' : 'legR', 'y', [0, 0], [step * 0.45, 14, 'quadOut'], [step * 0.85, 0, 'quadIn']),
            move('ears', 'rotate', [0, 0], [step * 0.5, side * -3 * floppy, 'sineInOut'], [step, 0, 'sineInOut']),
            arms.map(([arm, hand]) =>
              move(
                arm,
                'rotate',
                [0, 0],
                [step / 2, hand * (side === hand ? 22 : -16), 'sineInOut'],
                [step, 0, 'sineInOut'],
              ),
            ),
          ]),
        ),
      ];
    },
    /** @param {Parameters<typeof shake>[1]} [how] */
    shake: ({ degrees = 5, ...more } = {}) => [
      shake(bone('head'), { degrees, ...more }),
      at(0.04, shake(bone('ears'), { degrees: degrees * 0.5 * floppy, ...more })),
    ],
    tilt: (degrees = 8, options) => [
      tilt(bone('head'), degrees, options),
      at(0.08, settle(bone('ears'), degrees * -0.35 * floppy, 0.7)),
    ],
  };
}

const INK = '#3B2A38';
const brow = drawing('brow', [-11, -4, 22, 8], `<rect x="-9" y="-2" width="18" height="4.6" rx="2.3" fill="${INK}"/>`);
/** A sad mouth on a patch of fur, which covers the smile of the emoji. */
const frown = drawing(
  'frown',
  [-24, -12, 48, 24],
  `<defs><radialGradient id="fur"><stop offset=".75" stop-color="#D3CBE2"/><stop offset="1" stop-color="#D3CBE2" stop-opacity="0"/></radialGradient></defs>` +
    `<ellipse cy="1" rx="22" ry="10" fill="url(#fur)"/><path d="M-8 4Q0 -5 8 4" fill="none" stroke="${INK}" stroke-width="3" stroke-linecap="round"/>`,
);

/** Eyebrows and a mouth that make a rabbit look angry. [x, y] is the position of the rabbit. */
export const scowl = ([x, y], alpha = 1) => [
  piece('browL', brow, { at: [x - 13, y + 128], parent: 'head', turn: -20, alpha }),
  piece('browR', { ...brow, name: 'browR' }, { at: [x + 13, y + 128], parent: 'head', turn: 20, alpha }),
  piece('frown', frown, { at: [x, y + 93], parent: 'head', alpha }),
];

/** Gestures of characters, by the name used in the option `habit`. */
const habits = {
  wave: (me) => [me.wave(), me.tilt(-6, { hold: 0.75 }), me.blink(0.5)],
  doubt: (me) => [me.tilt(8, { hold: 0.9 }), me.blink(0.45, 0.72)],
  shake: (me) => [me.shake({ degrees: 7, times: 4, time: 0.7 }), me.cheer(25, { hold: 0.4 }), me.blink(0.95)],
  stretch: (me) => [
    me.cheer(128, { time: 0.4, hold: 0.5, ease: 'sineInOut' }),
    me.move(
      'body',
      'scaley',
      [0, 1],
      [0.4, 1.07, 'sineInOut'],
      [0.9, 1.07],
      [1.2, 0.98, 'sineInOut'],
      [1.35, 1, 'sineInOut'],
    ),
    me.blink(0.5, 0.7),
  ],
  nod: (me) => [
    me.move(
      'head',
      'y',
      [0, 0],
      [0.14, -7, 'sineInOut'],
      [0.32, 1, 'sineInOut'],
      [0.46, -7, 'sineInOut'],
      [0.7, 0, 'sineInOut'],
    ),
    at(0.75, me.tilt(6, { hold: 0.35 })),
    me.blink(0.2, 1),
  ],
  doze: (me) => [
    me.move('head', 'rotate', [0, 0], [0.7, -12, 'sineInOut'], [0.86, 5, 'backOut'], [1.15, 0, 'sineInOut']),
    me.move('head', 'y', [0, 0], [0.7, -8, 'sineInOut'], [0.86, 3, 'backOut'], [1.15, 0, 'sineInOut']),
    me.move('head', 'bend', [0.1, 0], [0.45, 1], [0.74, 1], [0.82, 0]),
    me.blink(1.3),
  ],
};

/**
 * A character in orders, dialogs and tutorials. "NormalIdle1" stands and blinks, "NormalIdle2" makes a gesture,
 * "NormalIdle3" is happy.
 */
export function character({ habit, ...looks }) {
  const me = person(looks);
  const stars = swarm('star', [star(), emoji('2764-fe0f', 28), star()], { count: 6, at: [0, 150] });
  return {
    parts: [stars, me],
    chains: ['NormalIdle1*', 'NormalIdle2 > NormalIdle1', 'NormalIdle3 > NormalIdle1'],
    animations: {
      NormalIdle1: [me.idle(), me.blink(1.1)],
      NormalIdle2: [habits[habit](me), length(1.8)],
      NormalIdle3: [
        me.hop(),
        at(0.38, me.hop({ height: 28 })),
        me.cheer(118, { time: 0.16, hold: 0.55 }),
        at(0.14, stars.burst({ radius: [70, 105], time: 0.7, fall: 60, arc: [20, 160], size: [0.8, 1.1] })),
        length(1),
      ],
    },
  };
}

/** The cat that arrives with the reward box and stands beside it. Both figures have the same origin. */
export function boxCat(looks) {
  const place = [-196, 10];
  const me = person({ ...looks, place, size: 1.2 });
  return {
    paper: '#5B4557',
    view: [-360, -480, 360, 72],
    hero: 'HappyIdle',
    parts: [me, piece('sign', emoji('2757', 84), { at: [place[0], place[1] + 250], alpha: 0 })],
    chains: ['FallSurprised > OpenHappy > HappyIdle* > disappear'],
    animations: {
      FallSurprised: [
        land('all', { height: 980, time: 0.47, heavy: 1.2 }),
        arms.map(([arm, way]) =>
          track(
            arm,
            'rotate',
            [0, way * 140],
            [0.47, way * 150],
            [0.55, way * 40, 'quadOut'],
            [0.72, way * 66, 'sineInOut'],
            [0.95, 0, 'sineInOut'],
          ),
        ),
        track(
          'ears',
          'scaley',
          [0, 1.12],
          [0.47, 1.14],
          [0.54, 0.9, 'quadOut'],
          [0.7, 1.03, 'sineInOut'],
          [0.85, 1, 'sineInOut'],
        ),
        at(0.5, [appear('sign', 0.2), track('sign', 'alpha', [0, 1], [0.34, 1], [0.44, 0])]),
        at(0.56, me.shake({ degrees: 8, time: 0.38 })),
        me.blink(0.55),
        length(0.95),
      ],
      OpenHappy: [
        track('head', 'rotate', [0, 0], [0.2, -9, 'backOut'], [0.48, -9], [0.6, 0, 'sineInOut']),
        track('all', 'x', [0, 0], [0.2, 12, 'sineOut'], [0.5, 12], [0.62, 0, 'sineInOut']),
        me.blink(0.28),
        at(0.5, [me.hop({ height: 70, air: 0.34 }), me.raise(122)]),
        at(1, me.hop({ height: 34 })),
        length(1.45),
      ],
      HappyIdle: [
        me.raise(122, 0),
        [0.2, 1.4].map((from) => at(from, me.hop({ height: 16, soft: 0.7 }))),
        sway('head', 4),
        me.blink(1.05, 2),
      ],
      disappear: [
        me.raise(122, 0),
        squeeze('all', [0.12, 1.1, 0.84], [0.22, 0.92, 1.14], [0.4, 0, 0]),
        track('all', 'y', [0.1, 0], [0.4, 60, 'quadOut']),
      ],
    },
  };
}

/** Up to three characters who dance, such as on the loading screen. */
export function dancers(looks, [dx, dy] = [0, 0], size = 1) {
  const beat = 0.5;
  const beats = Array.from({ length: 8 }, (_, i) => i);
  const places = [
    [0, 0, 1.15],
    [-124, 34, 0.95],
    [124, 34, 0.95],
  ];
  const friends = looks.map((look, i) =>
    person({
      ...look,
      place: [dx + places[i][0] * size, dy + places[i][1] * size],
      size: places[i][2] * size,
      name: i ? `${i + 1}.` : '',
    }),
  );
  const notes = [
    ['1f3b5', -190, 150],
    ['1f3b6', 186, 170],
    ['1f3b5', -110, 250],
    ['2b50', 104, 262],
  ].map(([code, x, y], i) => piece(`note${i + 1}`, emoji(code, 50), { at: [dx + x * size, dy + y * size], alpha: 0 }));
  const dance = (me, i) => {
    const side = i % 2 ? -1 : 1;
    // One pose in each of the first seven beats, then the resting pose.
    const poses = (value, ease = 'sineInOut') => [
      [0, 0],
      ...beats.slice(0, 7).map((k) => [(k + 0.5) * beat, value(k), ease]),
      [8 * beat, 0, 'sineInOut'],
    ];
    const left = (k) => (k % 2 ? -side : side);
    return [
      me.move('body', 'x', ...poses((k) => left(k) * 9)),
      me.move('body', 'rotate', ...poses((k) => left(k) * -6)),
      me.move('head', 'rotate', ...poses((k) => left(k) * 9)),
      me.move('ears', 'rotate', ...poses((k) => left(k) * -4)),
      me.move('armL', 'rotate', ...poses((k) => (k < 4 ? [-28, -128][k % 2] : [-136, -114][k % 2]), 'backOut')),
      me.move('armR', 'rotate', ...poses((k) => (k < 4 ? [128, 28][k % 2] : [114, 136][k % 2]), 'backOut')),
      beats.map((k) =>
        at(k * beat, [
          me.move('body', 'scaley', [0, 1], [0.15, 0.94, 'sineOut'], [0.38, 1.03, 'sineInOut'], [beat, 1, 'sineInOut']),
          me.move(k % 2 ? 'legL' : 'legR', 'y', [0, 0], [0.25, 9, 'quadOut'], [0.45, 0, 'quadIn']),
        ]),
      ),
      [5, 6].map((k) => at(k * beat, me.hop({ height: 30 }))),
      me.blink(0.9, 2.3),
    ];
  };
  const float = (name) => [
    track(name, 'alpha', [0, 0], [0.2, 1], [0.9, 1], [1.2, 0]),
    track(name, 'y', [0, -24], [1.2, 36, 'sineOut']),
    track(name, 'rotate', [0, -16], [0.4, 14, 'sineInOut'], [0.8, -12, 'sineInOut'], [1.2, 10, 'sineInOut']),
  ];
  return {
    view: [-230, -330, 230, 20],
    parts: [notes, [...friends].reverse()],
    chains: ['NormalIdle5*'],
    animations: { NormalIdle5: [friends.map(dance), notes.map((_, i) => at(i * 0.9, float(`note${i + 1}`)))] },
  };
}
