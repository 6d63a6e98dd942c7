// The puzzles in rooms, by room id. Puzzle 1 of a room comes first. Each puzzle has pictures, and two objects that the
// player can choose (`wrong` and `right`).
import { drawing, emoji, group, oval, path, rect } from '#content/art/pictures';

/** An emoji whose origin is its foot. */
const prop = (code, size) => ({ ...emoji(code, size), box: [-size / 2, -size * 0.94, size, size] });
const dots = { idle: 'rise' };

const hole = drawing('hole', [-110, -40, 220, 80], oval(0, 0, 96, 30, 'dark') + oval(0, 4, 80, 21, '#4A2A3C', ''));
const door = drawing(
  'door',
  [-56, -128, 112, 140],
  rect(-44, -116, 88, 118, 40, 'wood') + rect(-33, -104, 66, 104, 30, 'coral') + oval(20, -50, 6, 6, 'gold', 'c1'),
);
const soot = drawing(
  'soot',
  [-150, -240, 300, 260],
  oval(0, -106, 124, 104, '#3B2450', 'c3') +
    oval(-74, -50, 62, 48, '#3B2450', 'c2') +
    oval(78, -52, 60, 50, '#3B2450', 'c2'),
);
const eyes = drawing(
  'eyes',
  [-44, -24, 88, 48],
  [-22, 22]
    .map(
      (x) =>
        `<ellipse cx="${x}" rx="15" ry="18" fill="#FFE79A"/><ellipse cx="${x}" cy="2" rx="6" ry="11" fill="#3B2450"/>`,
    )
    .join(''),
);
const pillow = (torn) =>
  drawing(
    torn ? 'torn' : 'pillow',
    [-104, -112, 208, 122],
    rect(-92, -98, 184, 96, 36, 'pink', 'c3') +
      (torn
        ? path('M-24 -60L-8 -46L6 -62L20 -44L34 -58L26 -26L-14 -24Z', 'milk', 'c1')
        : '<path d="M-26 -50H34M-18 -59v18M-4 -59v18M10 -59v18M24 -59v18" stroke="#fff" stroke-width="6" stroke-linecap="round"/>'),
  );
const stack = (name, turns) =>
  drawing(
    name,
    [-100, -196, 200, 206],
    turns
      .map(([x, turn, colour, width], i) =>
        group(
          `translate(${x} ${-18 - i * 32}) rotate(${turn})`,
          rect(-width / 2, -16, width, 32, 8, colour),
          `<rect x="${-width / 2 + 14}" y="8" width="${width - 20}" height="5" rx="2" fill="#fff" fill-opacity=".8"/>`,
        ),
      )
      .join(''),
  );
const leaning = stack('leaning', [
  [0, 0, 'coral', 150],
  [8, 3, 'mint', 128],
  [-6, -5, 'gold', 142],
  [14, 7, 'blue', 118],
  [2, -8, 'plum', 126],
]);
const tidy = stack('tidy', [
  [0, 0, 'coral', 150],
  [0, 0, 'gold', 142],
  [0, 0, 'mint', 130],
]);
const pot = drawing(
  'pot',
  [-62, -84, 124, 92],
  rect(-42, -62, 84, 62, 16, 'coral') + rect(-52, -76, 104, 24, 11, 'coral', 'c1'),
);
const puddle = drawing('puddle', [-160, -34, 320, 68], oval(0, 0, 146, 25, '#8ED8FF', 'c1'));
const pipe = drawing(
  'pipe',
  [-60, -160, 150, 170],
  rect(-18, -120, 36, 120, 12, 'blue') +
    rect(-18, -150, 92, 36, 16, 'blue') +
    rect(-34, -18, 68, 22, 10, 'blue', 'c1') +
    rect(-28, -146, 18, 28, 8, 'gold', 'c1'),
);

export const troubles = {
  1060001: [
    {
      // A hamster in a hole.
      things: {
        hole: [hole, [0, 0]],
        cousin1: [prop('1f439', 96), [-92, 2], { idle: 'dance' }],
        cousin2: [prop('1f439', 96), [92, 2], { idle: 'dance' }],
        hamster: [prop('1f439', 112), [0, 8], { idle: 'peek' }],
        carrot: [prop('1f955', 74), [6, 118], { idle: 'sway' }],
        door: [door, [0, 0]],
        note: [emoji('2764-fe0f', 50), [0, 150], dots],
      },
      before: ['hole', 'hamster'],
      oops: ['hole', 'cousin1', 'cousin2', 'hamster', 'carrot'],
      after: ['door', 'note'],
      wrong: ['1f955', 'offer'],
      right: ['1f6aa', 'drop'],
    },
    {
      // A radio that needs a battery.
      things: {
        radio: [prop('1f4fb', 170), [0, 0], { idle: 'tremble' }],
        noise: [emoji('26a1', 66), [-70, 160], dots],
        dizzy: [prop('1f4fb', 170), [0, 0], { idle: 'dance' }],
        bang1: [emoji('1f4a5', 84), [-96, 120], { idle: 'pulse' }],
        bang2: [emoji('1f4a5', 70), [100, 150], { idle: 'pulse' }],
        singing: [prop('1f4fb', 170), [0, 0], { idle: 'breathe' }],
        song1: [emoji('1f3b5', 58), [-76, 150], dots],
        song2: [emoji('1f3b6', 62), [80, 170], dots],
        bird: [prop('1f426', 80), [30, 128], { idle: 'hop' }],
      },
      before: ['radio', 'noise'],
      oops: ['dizzy', 'bang1', 'bang2'],
      after: ['singing', 'song1', 'song2', 'bird'],
      wrong: ['1f528', 'knock'],
      right: ['1f50b', 'drop'],
    },
  ],
  1060002: [
    {
      // A burning pan. Corn (wrong) makes popcorn, the fire extinguisher (right) puts the fire out.
      things: {
        pan: [prop('1f373', 150), [0, 0]],
        fire: [prop('1f525', 150), [0, 62], { idle: 'flicker' }],
        pop1: [emoji('1f37f', 96), [-104, 60], { idle: 'dance' }],
        pop2: [emoji('1f37f', 84), [106, 84], { idle: 'dance' }],
        pop3: [emoji('1f37f', 76), [-10, 210], { idle: 'float' }],
        chick: [prop('1f423', 104), [0, 54], { idle: 'hop' }],
        steam: [emoji('2764-fe0f', 48), [50, 150], dots],
      },
      before: ['pan', 'fire'],
      oops: ['pan', 'fire', 'pop1', 'pop2', 'pop3'],
      after: ['pan', 'chick', 'steam'],
      wrong: ['1f33d', 'drop'],
      right: ['1f9ef', 'ring'],
    },
    {
      // A mouse with a spoon.
      things: {
        mouse: [prop('1f401', 130), [0, 0], { idle: 'tremble' }],
        broom: [emoji('1f9f9', 190), [0, 70], { idle: 'sway', turn: -42 }],
        rider: [prop('1f401', 116), [14, 78], { idle: 'hop' }],
        spoon: [emoji('1f944', 92), [66, 110], { idle: 'sway' }],
        glad: [prop('1f401', 130), [-40, 0], { idle: 'breathe' }],
        cheese: [prop('1f9c0', 96), [54, 0]],
        gift: [emoji('1f944', 92), [-96, 96], { idle: 'pulse' }],
        heart: [emoji('2764-fe0f', 48), [-20, 130], dots],
      },
      before: ['mouse', 'spoon'],
      oops: ['broom', 'rider', 'spoon'],
      after: ['glad', 'cheese', 'gift', 'heart'],
      wrong: ['1f9f9', 'ring'],
      right: ['1f9c0', 'offer'],
    },
  ],
  1060003: [
    {
      // Eyes in the dark.
      things: {
        dark: [soot, [0, 0], { idle: 'breathe' }],
        eyes1: [eyes, [0, 120], { idle: 'blink' }],
        eyes2: [eyes, [-74, 62], { idle: 'blink', scale: 0.7 }],
        eyes3: [eyes, [76, 56], { idle: 'blink', scale: 0.8 }],
        eyes4: [eyes, [10, 188], { idle: 'blink', scale: 0.6 }],
        bear: [prop('1f9f8', 150), [-30, 0], { idle: 'breathe' }],
        owl: [prop('1f989', 104), [82, 0], { idle: 'hop' }],
        candle: [prop('1f56f-fe0f', 84), [-124, 0], { idle: 'flicker' }],
      },
      before: ['dark', 'eyes1'],
      oops: ['dark', 'eyes1', 'eyes2', 'eyes3', 'eyes4'],
      after: ['candle', 'bear', 'owl'],
      wrong: ['1f514', 'ring'],
      right: ['1f56f-fe0f', 'offer'],
    },
    {
      // A torn pillow and feathers.
      things: {
        torn: [pillow(true), [0, 0], { idle: 'breathe' }],
        feather1: [emoji('1fab6', 62), [-70, 130], { idle: 'whirl' }],
        feather2: [emoji('1fab6', 54), [66, 150], { idle: 'whirl' }],
        feather3: [emoji('1fab6', 48), [0, 190], { idle: 'float' }],
        hen: [prop('1f414', 140), [0, 62], { idle: 'hop' }],
        egg: [prop('1f95a', 62), [110, 0], { idle: 'tremble' }],
        whole: [pillow(false), [0, 0]],
        chick: [prop('1f425', 84), [0, 76], { idle: 'breathe' }],
        sleep: [emoji('1f4a4', 58), [70, 160], dots],
      },
      before: ['torn', 'feather1', 'feather2'],
      oops: ['torn', 'feather1', 'feather2', 'feather3', 'hen', 'egg'],
      after: ['whole', 'chick', 'sleep'],
      wrong: ['1f414', 'drop'],
      right: ['1faa1', 'sew'],
    },
  ],
  1060004: [
    {
      // A cat on a leaning pile of books.
      things: {
        leaning: [leaning, [0, 0], { idle: 'lean' }],
        cat: [prop('1f408', 116), [0, 164], { idle: 'lean' }],
        heap: [leaning, [-20, 8], { turn: 74, scale: 0.9 }],
        up: [prop('1f408', 120), [80, 126], { idle: 'tremble', turn: 14 }],
        shock: [emoji('1f4a2', 62), [130, 250], { idle: 'pulse' }],
        tidy: [tidy, [-50, 0]],
        glad: [prop('1f408', 122), [72, 0], { idle: 'breathe' }],
        fish: [prop('1f41f', 70), [134, 0]],
        heart: [emoji('2764-fe0f', 48), [80, 140], dots],
      },
      before: ['leaning', 'cat'],
      oops: ['heap', 'up', 'shock'],
      after: ['tidy', 'glad', 'fish', 'heart'],
      wrong: ['1f941', 'ring'],
      right: ['1f41f', 'offer'],
    },
    {
      // A stopped clock.
      things: {
        clock: [prop('1f570-fe0f', 170), [0, 0]],
        sleep: [emoji('1f4a4', 60), [70, 160], dots],
        mad: [prop('1f570-fe0f', 170), [0, 0], { idle: 'dance' }],
        star1: [emoji('1f4ab', 66), [-90, 160], { idle: 'whirl' }],
        star2: [emoji('1f4ab', 56), [90, 190], { idle: 'whirl' }],
        ticking: [prop('1f570-fe0f', 170), [0, 0], { idle: 'sway' }],
        cuckoo: [prop('1f426', 78), [0, 148], { idle: 'peek' }],
        song: [emoji('1f3b6', 58), [74, 190], dots],
      },
      before: ['clock', 'sleep'],
      oops: ['mad', 'star1', 'star2'],
      after: ['ticking', 'cuckoo', 'song'],
      wrong: ['1f528', 'knock'],
      right: ['1f5dd-fe0f', 'ring'],
    },
  ],
  1060005: [
    {
      // A wilted flower.
      things: {
        sad: [prop('1f940', 150), [0, 56], { idle: 'lean' }],
        awake: [prop('1f940', 190), [0, 50], { idle: 'dance' }],
        dizzy: [emoji('1f4ab', 64), [0, 236], { idle: 'whirl' }],
        cup: [prop('2615', 72), [100, 0]],
        buzz1: [emoji('26a1', 60), [-90, 180], { idle: 'pulse' }],
        buzz2: [emoji('26a1', 50), [92, 200], { idle: 'pulse' }],
        rose: [prop('1f339', 160), [0, 56], { idle: 'sway' }],
        pot: [pot, [0, 0]],
        butterfly: [emoji('1f98b', 74), [74, 190], { idle: 'float' }],
      },
      before: ['sad', 'pot'],
      oops: ['awake', 'pot', 'cup', 'buzz1', 'buzz2', 'dizzy'],
      after: ['rose', 'pot', 'butterfly'],
      wrong: ['2615', 'pour'],
      right: ['1faa3', 'pour'],
    },
    {
      // A leaking pipe.
      things: {
        puddle: [puddle, [0, -2], { alpha: 0.9 }],
        pipe: [pipe, [-30, 0], { idle: 'tremble' }],
        spray: [emoji('1f4a6', 96), [70, 96], { idle: 'flicker' }],
        foam1: [emoji('1fae7', 120), [-100, 50], { idle: 'float' }],
        foam2: [emoji('1fae7', 140), [84, 70], { idle: 'float' }],
        foam3: [emoji('1fae7', 110), [0, 190], { idle: 'float' }],
        duck: [prop('1f986', 104), [20, 6], { idle: 'dance' }],
        fountain: [prop('26f2', 190), [0, 0], { idle: 'breathe' }],
        rainbow: [emoji('1f308', 110), [60, 210], { idle: 'pulse' }],
      },
      before: ['puddle', 'pipe', 'spray'],
      oops: ['puddle', 'pipe', 'foam1', 'foam2', 'foam3', 'duck'],
      after: ['fountain', 'rainbow'],
      wrong: ['1f9fc', 'drop'],
      right: ['1f527', 'knock'],
    },
  ],
};

/** The frame that blinks around a puzzle. */
const border = drawing(
  'puzzle-border',
  [-176, -150, 352, 300],
  '<rect x="-164" y="-138" width="328" height="276" rx="52" fill="#FFE79A" fill-opacity=".16"/><rect x="-164" y="-138" width="328" height="276" rx="52" fill="none" stroke="#fff" stroke-width="16"/><rect x="-164" y="-138" width="328" height="276" rx="52" fill="none" stroke="#FB7263" stroke-width="9" stroke-dasharray="34 20" stroke-linecap="round"/>',
);
export const answers = Object.fromEntries(
  Object.entries(troubles).map(([room, plans]) => [
    `remote/-rooms/-room${room}/textures/puzzle`,
    {
      puzzle_border: border,
      ...Object.fromEntries(
        plans.flatMap(({ wrong, right }, i) => [
          [`puzzle_${i + 1}_right`, emoji(right[0], 128)],
          [`puzzle_${i + 1}_wrong`, emoji(wrong[0], 128)],
        ]),
      ),
    },
  ]),
);
