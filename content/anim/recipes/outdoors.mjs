// Outdoor scenes of the story, such as the arrival at the house and the move to another house. The origin is the centre
// of the screen.

import { appear, breathe, fade, grow, hide, pulse, show, squeeze, swarm, sway } from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import {
  colours,
  confetti,
  drawing,
  emoji,
  glow,
  group,
  kit,
  lettered,
  oval,
  path,
  puff,
  rect,
  sticker,
} from '#content/art/pictures';
import { person, scowl } from './people.mjs';

export const screen = [-375, -667, 375, 667];
/** Length of one loop in seconds, such as one loop of the falling petals. */
export const loopTime = 1.8;

export const standing = (code, size) => ({ ...emoji(code, size), box: [-size / 2, -size * 0.94, size, size] });
const pearTree = () => {
  const crown = [
    [-44, -8, 46],
    [44, -10, 48],
    [0, -52, 58],
    [-20, 14, 40],
    [26, 16, 40],
  ];
  return drawing(
    'pear',
    [-110, -118, 220, 228],
    rect(-11, 20, 22, 84, 9, 'dark', 'c1') +
      crown.map(([x, y, r], i) => oval(x, y, r, r * 0.92, i % 2 ? '#FFF3F6' : '#FFD6E2')).join(''),
    { scale: 1.4 },
  );
};
const petal = (name, colour) =>
  drawing(name, [-10, -8, 20, 16], `<path d="M-8 0Q-2 -8 8 -2Q4 7 -8 0z" fill="${colour}"/>`);
const seasons = {
  spring: {
    sky: ['#8FD8FF', '#EAFBFF'],
    hills: '#BDE7A0',
    ground: colours.leaf,
    lane: '#F5D9A8',
    tree: emoji('1f333', 220),
    light: '2600-fe0f',
  },
  evening: {
    sky: ['#7D78CF', '#FFC9C2'],
    hills: '#A9B7D8',
    ground: ['#93C98A', '#4E8F77'],
    lane: '#E8CDB0',
    tree: pearTree(),
    light: '1f319',
    falls: [petal('petal-a', '#FFFFFF'), petal('petal-b', '#FFD0DE')],
  },
};

const pane = (x, y, width, height) =>
  rect(x, y, width, height, 12, '#2F8C7C', '').replace('/>', ' fill-opacity=".35"/>');
export const house = drawing(
  'house',
  [-206, -420, 412, 440],
  rect(70, -396, 46, 96, 10, 'coral') +
    rect(-160, -250, 320, 250, 26, 'milk', 'c3') +
    path(
      'M-190 -232L0 -392L190 -232Q200 -216 182 -212H-182Q-200 -216 -190 -232z',
      'coral',
      'c3',
      'stroke-linejoin="round"',
    ) +
    oval(0, -292, 30, 30, 'milk') +
    oval(0, -292, 20, 20, '#8ED8FF', '') +
    rect(46, -176, 92, 84, 18, 'wood') +
    '<rect x="56" y="-166" width="72" height="64" rx="10" fill="#FFE9A0"/><path d="M92 -166v64M56 -134h72" stroke="#fff" stroke-width="7"/>' +
    rect(40, -96, 104, 18, 9, 'wood', 'c1') +
    rect(-116, -176, 112, 176, 22, 'wood') +
    '<rect x="-104" y="-164" width="88" height="164" rx="14" fill="#6A3A4E"/>' +
    rect(-130, -10, 140, 18, 9, 'milk', 'c1'),
  { scale: 1.6 },
);
export const door = drawing(
  'door',
  [-2, -168, 96, 176],
  rect(0, -164, 88, 164, 14, 'mint') +
    pane(14, -146, 60, 56) +
    pane(14, -76, 60, 58) +
    oval(74, -78, 7, 7, 'gold', 'c1'),
  { scale: 1.6 },
);

const scenery = (season) => {
  const { sky, hills, ground, lane } = seasons[season];
  const [light, deep] = ground;
  return {
    air: drawing(
      'air',
      [-8, -32, 16, 64],
      `<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset=".1" stop-color="${sky[0]}"/><stop offset=".62" stop-color="${sky[1]}"/></linearGradient><rect x="-8" y="-32" width="16" height="64" fill="url(#air)"/>`,
      { scale: 1, whole: true },
    ),
    hill: drawing(
      'hill',
      [-134, -46, 268, 120],
      `<clipPath id="hill"><rect x="-140" y="-60" width="280" height="134"/></clipPath><g clip-path="url(#hill)">${oval(0, 50, 124, 86, hills, 'c3')}</g>`,
      { scale: 1.6, whole: true },
    ),
    ground: drawing(
      'ground',
      [-60, -10, 120, 100],
      `<linearGradient id="grass" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><path d="M-60 4Q0 -16 60 4V90H-60z" fill="url(#grass)"/>`,
      { whole: true },
    ),
    path: drawing(
      'path',
      [-260, -4, 460, 560],
      `<path d="M-44 0Q-40 90 -90 190T-250 556H150Q110 330 70 220T44 0z" fill="${lane}"/>`,
      {
        scale: 1,
        whole: true,
      },
    ),
  };
};
const sky = (air) => piece('air', air, { scale: [70, 28] });
const land = (ground) => piece('ground', ground, { at: [0, -150], scale: [10, 7.4] });

/** Petals that fall in a loop. All petals of a column share one bone. */
function sinking(pictures, { columns = 12, step = 260, height = 1600 } = {}) {
  const rows = Math.ceil(height / step) + 1;
  const names = Array.from({ length: columns }, (_, i) => `fall${i + 1}`);
  const x = (i) => ((i + 0.5) / columns - 0.5) * 780 + ((i * 37) % 23);
  return {
    bones: Object.fromEntries(names.map((name, i) => [name, { at: [x(i), 0] }])),
    slots: Object.fromEntries(
      names.flatMap((bone, i) =>
        Array.from({ length: rows }, (_, row) => [
          `petal${i + 1}-${row + 1}`,
          {
            bone,
            pic: pictures[i % pictures.length],
            // All rows of a column look the same. Otherwise the start of a new loop would be visible.
            place: [x(i) + ((i * 53) % 40), height / 2 - step * (row - ((i * 0.37) % 1))],
            turn: (i * 77) % 360,
            scale: 0.8 + ((i * 31) % 7) / 10,
          },
        ]),
      ),
    ),
    /** Lets the petals fall. `rounds` is the number of loops. */
    fall: (rounds = 1) =>
      names.map((name, i) => [
        track(
          name,
          'y',
          ...Array.from({ length: rounds }, (_, k) => [
            [k * loopTime + (k ? 0.0005 : 0), step, ...(k ? ['step'] : [])],
            [(k + 1) * loopTime, 0],
          ]).flat(),
        ),
        Array.from({ length: rounds }, (_, k) =>
          at(
            k * loopTime,
            track(name, 'x', [0, 0], [loopTime / 2, i % 2 ? 34 : -34, 'sineInOut'], [loopTime, 0, 'sineInOut']),
          ),
        ),
      ]),
  };
}

/** The landscape around the house: sky, trees, and clouds or falling petals. */
export function outside(season, rounds) {
  const { tree, light, falls } = seasons[season];
  const { air, hill, ground, path: lane } = scenery(season);
  const clouds = falls
    ? []
    : [
        ['cloud1', 130, 470, 230, 16],
        ['cloud2', -120, 330, 150, -12],
      ];
  const petals = falls ? sinking(falls) : { bones: {}, slots: {}, fall: () => [] };
  return {
    behind: [
      sky(air),
      piece('light', emoji(light, 170), { at: [-230, 470] }),
      clouds.map(([name, x, y, size]) => piece(name, emoji('2601-fe0f', size), { at: [x, y] })),
      piece('hill1', hill, { at: [-220, -60], scale: 2.2 }),
      piece('hill2', hill, { at: [260, -90], scale: 2.5 }),
      piece('tree1', tree, { at: [-290, 10] }),
      piece('tree2', tree, { at: [-170, -20], scale: 0.78 }),
      land(ground),
      piece('path', lane, { at: [home[0] - 60, home[1] + 4] }),
    ],
    beside: piece('tree3', tree, { at: [home[0] + 216, home[1] + 60], scale: 0.95 }),
    petals,
    weather: (times = rounds) => [
      clouds.map(([name, , , , way]) =>
        track(name, 'x', [0, 0], [(times * loopTime) / 2, way, 'sineInOut'], [times * loopTime, 0, 'sineInOut']),
      ),
      petals.fall(times),
      sway('light', 2, { length: times * loopTime }),
    ],
  };
}
export const home = [150, -150];
export const pane1 = [home[0] + 92, home[1] + 134];
export const chimney = [home[0] + 93, home[1] + 396];
export const exclaim = (name, place) => piece(name, emoji('2757', 88), { at: place, alpha: 0 });

/** The frame and bars of the window, in front of everything that moves behind it. */
const bars = drawing(
  'bars',
  [-48, -44, 96, 88],
  '<path d="M0 -32V32M-36 0H36" stroke="#fff" stroke-width="7"/><rect x="-41" y="-37" width="82" height="74" rx="14" fill="none" stroke="#C98450" stroke-width="10"/>',
);
const peek = drawing(
  'peek',
  [-34, -58, 68, 60],
  '<path d="M-30 0V-20Q-30 -26 -28 -34L-24 -54L-8 -38H8L24 -54L28 -34Q30 -26 30 -20V0z" fill="#6A3A4E" fill-opacity=".72"/>',
);

/** The heroine arrives with her suitcase. Something explodes in the house, and she runs in. */
export function arrival({ looks }) {
  const stop = [-130, -330];
  const me = person({ ...looks, place: stop, size: 1.5 });
  const [x, y] = stop;
  const cross = scowl(stop, 0);
  const face = cross.flatMap(({ slots }) => Object.keys(slots));
  const { behind, beside, weather } = outside('spring', 1);
  const bag = [x + 88, y + 2];
  const steam = swarm('steam', [puff], { count: 6, at: [x, y + 205], parent: 'head', seed: 103 });
  const flour = swarm('flour', [puff], { count: 18, at: pane1, seed: 151 });
  const smoke = swarm('smoke', [puff], { count: 7, at: chimney, seed: 157 });
  const notes = swarm('note', [emoji('2764-fe0f', 40), emoji('1f3b5', 40)], { count: 4, at: [x, y + 250], seed: 163 });
  const birds = [
    ['bird1', -270, 110, 420, 520],
    ['bird2', -190, 70, 300, 600],
  ];
  const pan = [70, -452];
  const bang = 2.05;
  const away = [-440, -120];
  const thirds = (move) => [0, 0.6, 1.2].map((from) => at(from, move));
  const lying = [track('bag', 'rotate', [0, -90]), track('bag', 'x', [0, 34]), track('bag', 'y', [0, 26])];
  const fallen = [show('pan'), lying];
  const jolt = (by) => squeeze('house', [0.06, 1 + by, 1 - by * 1.3], [0.16, 1 - by * 0.6, 1 + by], [0.34, 1, 1]);
  return {
    view: screen,
    hero: 'Idle',
    parts: [
      behind,
      piece('house', house, { at: home }),
      piece('peek', peek, { at: [pane1[0], pane1[1] - 34] }),
      piece('bars', bars, { at: pane1, parent: 'house' }),
      piece('door', door, { at: [home[0] - 104, home[1]], parent: 'house' }),
      smoke,
      beside,
      birds.map(([name, bx, by]) => piece(name, emoji('1f426', 54), { at: [bx, by], alpha: 0 })),
      flour,
      piece('pan', emoji('1f373', 128), { at: pan, alpha: 0 }),
      piece('bag', standing('1f9f3', 84), { at: bag }),
      me,
      cross,
      piece('cross', emoji('1f4a2', 46), { at: [x + 62, y + 182], parent: 'head', alpha: 0 }),
      exclaim('sign', [x + 6, y + 366]),
      steam,
      notes,
    ],
    chains: ['Start > Idle* > End'],
    animations: {
      Start: [
        weather(2),
        track('peek', 'scaley', [0, 0]),
        me.walk([-away[0], -away[1]], { from: away, time: 1.3, steps: 5 }),
        track('bag', 'x', [0, away[0]], [1.3, 0]),
        track('bag', 'y', [0, away[1]], [1.3, 0]),
        track('bag', 'rotate', ...[0, 1, 2, 3, 4, 5].map((i) => [i * 0.26, i % 5 ? (i % 2 ? 9 : -9) : 0, 'sineInOut'])),
        at(1.36, [me.hop({ height: 44 }), me.cheer(120, { time: 0.14, hold: 0.34 })]),
        at(1.45, notes.burst({ radius: [80, 150], time: 0.7, arc: [20, 160], size: [0.9, 1.3], turn: 30 })),
        // The explosion: the house jumps, and flour and a pan fly out of the window.
        at(bang, [
          jolt(0.08),
          flour.burst({ radius: [30, 230], time: 1, fall: 70, arc: [10, 230], size: [0.6, 1.5], turn: 30, late: 0.16 }),
          smoke.burst({ radius: [30, 190], time: 1, arc: [66, 108], size: [0.5, 1.1], turn: 30, late: 0.24 }),
          track('pan', 'alpha', [0, 1]),
          track('pan', 'x', [0, pane1[0] - pan[0]], [0.55, 8], [0.75, 0, 'sineOut']),
          track(
            'pan',
            'y',
            [0, pane1[1] - pan[1]],
            [0.18, pane1[1] - pan[1] + 60, 'quadOut'],
            [0.55, 0, 'quadIn'],
            [0.65, 22, 'quadOut'],
            [0.75, 0, 'quadIn'],
          ),
          track('pan', 'rotate', [0, 540], [0.55, 0], [0.65, 14, 'sineOut'], [0.75, 0, 'sineIn']),
          birds.map(([name, , , tx, ty], i) =>
            at(i * 0.08, [
              track(name, 'alpha', [0, 1], [0.9, 1], [1.1, 0]),
              track(name, 'x', [0, 0], [1.1, tx, 'quadIn']),
              track(name, 'y', [0, 0], [1.1, ty, 'quadOut']),
              track(name, 'scaley', ...Array.from({ length: 12 }, (_, k) => [k * 0.1, k % 2 ? 0.72 : 1, 'sineInOut'])),
            ]),
          ),
        ]),
        // The heroine jumps, and her suitcase falls over.
        at(bang + 0.1, [
          me.hop({ height: 60, air: 0.32 }),
          me.cheer(140, { time: 0.1, hold: 0.5 }),
          appear('sign', 0.22),
          track('sign', 'alpha', [0, 0], [0.02, 1], [0.8, 1], [0.92, 0]),
          me.blink(0.62),
        ]),
        at(bang + 0.25, [
          track(
            'bag',
            'rotate',
            [0, 0],
            [0.1, 8, 'sineOut'],
            [0.4, -90, 'quadIn'],
            [0.48, -82, 'sineOut'],
            [0.56, -90],
          ),
          track('bag', 'x', [0, 0], [0.4, 34, 'quadIn']),
          track('bag', 'y', [0, 0], [0.4, 26, 'quadIn']),
        ]),
        at(3.2, fade(face, 0, 1, 0.15)),
        length(3.6),
      ],
      Idle: [
        weather(1),
        fallen,
        face.map(show),
        thirds([breathe('body', { length: 0.6, by: 0.03 }), pulse('cross', 1.25, { length: 0.6 })]),
        track('cross', 'alpha', [0, 0], [0.12, 1], [1.68, 1], [1.8, 0]),
        me.shake({ degrees: 4, times: 6, time: 0.9 }),
        me.cheer(40, { time: 0.2, hold: 1.2 }),
        at(0.15, steam.burst({ radius: [70, 110], time: 0.8, arc: [40, 140], size: [0.25, 0.45], turn: 30 })),
        // A head appears in the window and hides again.
        track('peek', 'scaley', [0, 0], [0.3, 0], [0.5, 1, 'backOut'], [1.2, 1], [1.32, 0, 'quadIn']),
        track('peek', 'x', [0.5, -6], [0.85, 8, 'sineInOut'], [1.2, -4, 'sineInOut']),
        at(1.3, [
          jolt(0.03),
          smoke.burst({ radius: [20, 100], time: 0.42, arc: [66, 108], size: [0.3, 0.6], turn: 20, late: 0.06 }),
        ]),
      ],
      // The screen fades out while this animation plays.
      End: [
        weather(1),
        fallen,
        track('peek', 'scaley', [0, 0]),
        me.walk([home[0] - 60 - x, home[1] + 6 - y], { time: 1.15, steps: 5 }),
        grow('all', 1, 0.56, 1.15, 'linear'),
        track('door', 'scalex', [0.7, 1], [0.86, 0.2, 'quadOut'], [1.5, 0.2], [1.62, 1, 'quadIn']),
        at(1.18, fade(me.pictures, 1, 0, 0.12)),
        face.map((each) => track(each, 'alpha', [0, 1], [1.18, 1], [1.3, 0])),
        at(1.62, jolt(0.05)),
        length(1.8),
      ],
    },
  };
}

export const lantern = (name, x, y) => [
  piece(`${name}glow`, glow('#FFD95A', 'warm'), { at: [x, y], alpha: 0, scale: 0.62 }),
  piece(name, emoji('1f3ee', 56), { at: [x, y + 24], place: [x, y], alpha: 0.55 }),
];
export const welcomeSign = drawing(
  'welcome',
  [-176, -8, 352, 96],
  path(
    'M-166 2H166V66Q152 82 138 66Q124 82 110 66Q96 82 82 66Q68 82 54 66Q40 82 26 66Q12 82 0 66Q-12 82 -26 66Q-40 82 -54 66Q-68 82 -82 66Q-96 82 -110 66Q-124 82 -138 66Q-152 82 -166 66Z',
    'milk',
  ) + lettered('欢迎回家', 0, 54, 50, '#D64A4A'),
  { scale: 1.4 },
);
export const cake = drawing(
  'cake',
  [-70, -132, 140, 140],
  oval(0, -6, 60, 12, 'milk', 'c1') +
    group('rotate(-4)', rect(-48, -54, 96, 46, 14, 'gold'), rect(-50, -62, 100, 22, 11, 'milk')) +
    group('rotate(7 0 -60)', rect(-32, -94, 66, 36, 12, 'pink'), rect(-34, -100, 70, 18, 9, 'milk')) +
    sticker('1f353', 10, -112, 36) +
    sticker('1f353', -40, -66, 24) +
    sticker('1f353', 40, -62, 24),
  { scale: 1.6 },
);

/**
 * In the evening, the heroine brings her tools to the dark house and finds the surprise party that her friends have
 * prepared.
 */
export function welcome({ looks, friends }) {
  const stop = [-170, -410];
  const [x, y] = stop;
  const me = person({ ...looks, place: stop, size: 1.5 });
  const { behind, beside, petals, weather } = outside('evening', 2);
  const others = friends.map((each, i) =>
    person({
      ...each,
      name: `${i + 1}.`,
      place: [
        // Positions of the friends. They are not at the edge, because tall phones show less of the sides.
        [254, -306],
        [-30, -268],
        [166, -352],
      ][i],
      size: [1.15, 1.05, 1.2][i],
    }),
  );
  const table = [176, -446];
  const lanterns = [-168, -84, 0, 84, 168].map((dx, i) => ({
    name: `lantern${i + 1}`,
    x: home[0] + dx,
    y: home[1] + 196 - (1 - (dx / 168) ** 2) * 22,
  }));
  const hearts = swarm('heart', [emoji('2764-fe0f', 46), emoji('1f496', 46)], {
    count: 8,
    at: [x, y + 250],
    seed: 167,
  });
  const smoke = swarm('smoke', [emoji('2764-fe0f', 52)], { count: 5, at: chimney, seed: 173 });
  const papers = swarm('paper', confetti, { count: 18, at: [table[0], table[1] + 150], seed: 179 });
  const away = [-260, -60];
  const surprise = 2.5;
  const lit = lanterns.map(({ name }) => [track(name, 'alpha', [0, 1]), track(`${name}glow`, 'alpha', [0, 0.8])]);
  const up = [show(['table', 'cake', 'sign', ...others.flatMap((each) => each.pictures)])];
  const hidden = hide(['table', 'cake', 'sign', ...others.flatMap((each) => each.pictures)]);
  const warm = (from, to) => fade(['window', 'attic'], from, to, 0.5);
  return {
    view: screen,
    hero: 'Idle',
    parts: [
      behind,
      piece('house', house, { at: home }),
      piece('attic', glow('#FFD95A', 'warm'), { at: [home[0], home[1] + 292], alpha: 0, scale: 0.5 }),
      piece('window', glow('#FFD95A', 'warm'), { at: pane1, alpha: 0, scale: 1.1 }),
      piece('door', door, { at: [home[0] - 104, home[1]] }),
      smoke,
      lanterns.map(({ name, x: lx, y: ly }) => lantern(name, lx, ly)),
      piece('sign', welcomeSign, { at: [home[0], home[1] + 268], alpha: 0 }),
      beside,
      others[1],
      others[0],
      others[2],
      piece('table', kit('table', {}, { name: 'table' }), { at: table, scale: 0.86, alpha: 0 }),
      piece('cake', cake, { at: [table[0], table[1] + 74], alpha: 0 }),
      piece('bag', emoji('1f9f0', 78), { at: [x + 84, y + 34], parent: 'all' }),
      me,
      exclaim('mark', [x + 6, y + 366]),
      hearts,
      papers,
      petals,
    ],
    chains: ['StartIdle* > Start', 'Start > Idle* > End'],
    animations: {
      StartIdle: [
        weather(1),
        hidden,
        track('all', 'x', [0, away[0]]),
        track('all', 'y', [0, away[1]]),
        track('head', 'y', [0, -5]),
        me.idle(loopTime),
      ],
      Start: [
        weather(3),
        hidden,
        // The heroine walks slowly, with her head down.
        me.walk([-away[0], -away[1]], { from: away, time: 1.8, steps: 4 }),
        track('head', 'y', [0, -5], [1.9, -5], [2.3, 0, 'sineInOut']),
        lanterns.map(({ name }, i) =>
          at(1.7 + i * 0.14, [
            track(name, 'alpha', [0, 0.55], [0.1, 1]),
            track(`${name}glow`, 'alpha', [0, 0], [0.16, 0.8]),
            pulse(name, 1.3, { length: 0.3 }),
          ]),
        ),
        at(surprise, [
          show('sign'),
          track('sign', 'scaley', [0, 0], [0.3, 1.12, 'backOut'], [0.45, 1, 'sineInOut']),
          others.map((each, i) =>
            at(i * 0.1, [
              show(each.pictures),
              each.move('all', 'scaley', [0, 0.1], [0.16, 1.1, 'quadOut'], [0.3, 1, 'sineInOut']),
              each.move('all', 'y', [0, -50], [0.16, 40, 'quadOut'], [0.34, 0, 'quadIn']),
              at(0.1, each.cheer(125, { time: 0.14, hold: 1 })),
              at(0.6, each.hop({ height: 30 })),
            ]),
          ),
          show(['table', 'cake']),
          ['table', 'cake'].map((name, i) => at(i * 0.1, appear(name, 0.3))),
          papers.burst({ radius: [200, 330], time: 1.5, fall: 260, arc: [20, 160], size: [1.2, 1.9], turn: 500 }),
        ]),
        at(surprise + 0.2, [
          me.hop({ height: 56, air: 0.32 }),
          me.cheer(60, { time: 0.12, hold: 0.5 }),
          appear('mark', 0.22),
          track('mark', 'alpha', [0, 0], [0.02, 1], [0.7, 1], [0.82, 0]),
        ]),
        at(4.1, [
          me.tilt(-9, { hold: 0.5 }),
          me.blink(0.35, 0.6),
          hearts.burst({ radius: [50, 190], time: 1.1, arc: [20, 160], size: [0.6, 1.2], turn: 20, late: 0.2 }),
        ]),
        length(5.4),
      ],
      Idle: [
        weather(2),
        lit,
        up,
        [0, loopTime].map((from) => [at(from, me.idle(loopTime)), others.map((each) => at(from, each.idle(loopTime)))]),
        me.blink(0.8, 2.8),
        at(1.4, [me.tilt(8, { hold: 0.5 }), me.cheer(30, { hold: 0.5 })]),
        others.map((each, i) => at(0.4 + i * 0.7, [each.wave(i % 2 ? 'L' : 'R'), each.hop({ height: 20 })])),
        lanterns.map(({ name }) => [0, loopTime].map((from) => at(from, sway(name, 5, { length: loopTime })))),
        [0, loopTime].map((from) => at(from, pulse('cake', 1.04, { length: loopTime }))),
      ],
      End: [
        weather(2),
        lit,
        up,
        me.walk([home[0] - 60 - x, home[1] + 6 - y], { time: 1.5 }),
        grow('all', 1, 0.56, 1.5, 'linear'),
        track('door', 'scalex', [0.9, 1], [1.15, 0.22, 'sineInOut'], [2.1, 0.22], [2.4, 1, 'sineInOut']),
        at(1.6, fade([...me.pictures, 'bag'], 1, 0, 0.2)),
        others.map((each, i) => [0, 0.5, 1].map((from) => at(0.2 + from + i * 0.12, each.hop({ height: 30 })))),
        others.map((each) => at(0.2, each.cheer(125, { hold: 2.6 }))),
        at(1.9, [warm(0, 0.95), pulse('window', 1.2, { length: 0.5 })]),
        at(2.1, smoke.burst({ radius: [60, 240], time: 1.3, arc: [74, 112], size: [0.7, 1.2], turn: 14, late: 0.4 })),
        at(2, papers.burst({ radius: [240, 400], time: 1.5, fall: 300, arc: [20, 160], size: [1.3, 2], turn: 600 })),
      ],
    },
  };
}

/** Friends load a van, drive through the country, and arrive at a new house. */
export function journey({ friends }) {
  const { air, hill, ground } = scenery('spring');
  const far = 2500;
  const van = [10, -330];
  const [go, there] = [2.4, 6.6];
  const lane = drawing(
    'lane',
    [-40, -32, 80, 64],
    '<rect x="-40" y="-32" width="80" height="64" fill="#F5D9A8"/><rect x="-40" y="-32" width="80" height="5" fill="#E4BE84"/><rect x="-24" y="-2" width="44" height="7" rx="3.500" fill="#FFF7E8"/>',
    { scale: 1, whole: true },
  );
  const riders = friends.map((looks, i) =>
    person({ ...looks, name: `${i + 1}.`, place: [van[0] + 2 + i * 56, van[1] + 12], size: 0.92 }),
  );
  const boxes = [150, 205].map((x, i) => ({ name: `box${i + 1}`, x }));
  const papers = swarm('paper', confetti, { count: 18, at: [0, -60], seed: 107 });
  const row = (count, make) => Array.from({ length: count }, (_, i) => make(i));
  // Returns a picture that belongs to the bone "world" (near objects) or "farther" (distant objects). The two bones
  // move at different speeds.
  const beside = (bone, name, pic, place, scale = 1) => ({ bones: {}, slots: { [name]: { bone, pic, place, scale } } });
  const jolts = row(14, (i) => go + i * 0.3);
  return {
    view: screen,
    parts: [
      { bones: { farther: {}, world: {} }, slots: {} },
      sky(air),
      piece('sun', emoji('2600-fe0f', 170), { at: [-230, 470] }),
      row(4, (i) => beside('farther', `cloud${i + 1}`, emoji('2601-fe0f', 200), [200 - i * 330, 440 - (i % 2) * 110])),
      row(5, (i) => beside('farther', `hill${i + 1}`, hill, [260 - i * 360, -70 - (i % 2) * 26], 2.3 + (i % 2) * 0.4)),
      land(ground),
      row(9, (i) =>
        beside('world', `tree${i + 1}`, emoji('1f333', 190 + (i % 3) * 34), [
          -260 - i * 290 - (i % 3) * 60,
          -40 - (i % 2) * 34,
        ]),
      ),
      row(17, (i) => beside('world', `lane${i + 1}`, lane, [520 - i * 238, -420], [3, 1.5])),
      beside('world', 'house', house, [-far - 120, -190]),
      beside('world', 'door', door, [-far - 224, -190]),
      boxes.map(({ name, x }) => piece(name, emoji('1f4e6', 84), { at: [x, -360] })),
      riders,
      piece('van', emoji('1f69a', 240), { at: [van[0], van[1] - 84], place: van }),
      papers,
    ],
    animations: {
      End: [
        track('world', 'x', [go, 0], [there, far, 'sineInOut']),
        track('farther', 'x', [go, 0], [there, 560, 'sineInOut']),
        track('van', 'x', [there, 0], [there + 0.7, 110, 'sineInOut']),
        boxes.map(({ name, x }, i) =>
          at(0.5 + i * 0.45, [
            track(name, 'x', [0, 0], [0.5, van[0] + 70 - x]),
            track(name, 'y', [0, 0], [0.25, 210, 'quadOut'], [0.5, 120, 'quadIn']),
            track(name, 'rotate', [0, 0], [0.5, 90]),
            track(name, 'alpha', [0, 1], [0.44, 1], [0.5, 0]),
          ]),
        ),
        jolts.map((from, i) =>
          at(from, [
            track('van', 'y', [0, 0], [0.12, i % 3 ? 7 : 13, 'quadOut'], [0.28, 0, 'quadIn']),
            track('van', 'rotate', [0, 0], [0.14, i % 2 ? 1.4 : -1.4, 'sineInOut'], [0.28, 0, 'sineInOut']),
          ]),
        ),
        riders.map((me, i) => [
          at(0.1 + i * 0.2, me.wave(i % 2 ? 'L' : 'R')),
          me.blink(1.7 + i * 0.1, 3.4 + i * 0.2, 5 + i * 0.1),
          jolts.map((from, k) =>
            at(from + i * 0.05, me.move('all', 'y', [0, 0], [0.12, k % 3 ? 9 : 17, 'quadOut'], [0.28, 0, 'quadIn'])),
          ),
          // At the new house, the friends jump out of the van and cheer.
          at(there + 0.2 + i * 0.18, [
            me.move('all', 'x', [0, 0], [0.5, i * 40 - 322]),
            me.move('all', 'y', [0, 0], [0.24, 130, 'quadOut'], [0.5, -34, 'quadIn']),
          ]),
          at(there + 1 + i * 0.12, [
            [0, 0.42].map((from) => at(from, me.hop({ height: 34 }))),
            me.cheer(130, { hold: 0.9 }),
          ]),
        ]),
        at(
          there + 1.1,
          papers.burst({ radius: [240, 420], time: 1.5, fall: 300, arc: [20, 160], size: [1.3, 2], turn: 600 }),
        ),
        length(9.2),
      ],
    },
  };
}
