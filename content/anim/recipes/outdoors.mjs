// Stories out of doors: a friend comes to the little house, friends move to a new one. Every figure's origin is the middle of the screen.

import { colours, confetti, drawing, emoji, glow, oval, path, puff, rect } from '#content/art/pictures';
import { breathe, fade, grow, pulse, rainfall, show, swarm, sway } from '../moves.mjs';
import { at, length, piece, track } from '../skeleton.mjs';
import { person } from './people.mjs';

const screen = [-375, -667, 375, 667];
/** Every animation here lasts one or more of these, so that clouds and snow go on from one to the next. */
const round = 1.8;

const seasons = {
  spring: {
    sky: ['#8FD8FF', '#EAFBFF'],
    hills: '#BDE7A0',
    ground: 'leaf',
    lane: '#F5D9A8',
    tree: '1f333',
    light: '2600-fe0f',
  },
  snow: {
    sky: ['#8C86D8', '#FFD3DC'],
    hills: '#E9E4FA',
    ground: 'milk',
    lane: '#E6DDF2',
    tree: '1f332',
    light: '1f319',
  },
};

const pane = (x, y, width, height) =>
  rect(x, y, width, height, 12, '#2F8C7C', '').replace('/>', ' fill-opacity=".35"/>');
const house = drawing(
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
const door = drawing(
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
  const [light, deep] = colours[ground];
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

/** A friend comes along the path to the little house, waits for a tap and goes in. `before` is an animation of waiting further off. */
export function arrival({ season, looks, carries, angry = false, names: { before, comes, waits, goes } }) {
  const { tree, light } = seasons[season];
  const { air, hill, ground, path: lane } = scenery(season);
  const home = [150, -150];
  const stop = [-130, -330];
  const me = person({ ...looks, place: stop, size: 1.5 });
  const steam = swarm('steam', [puff], { count: 6, at: [stop[0], stop[1] + 205], parent: 'head', seed: 103 });
  const snow =
    season === 'snow'
      ? rainfall('flake', [drawing('flake', [-9, -9, 18, 18], '<circle r="7" fill="#fff"/>')], {
          columns: 9,
          speed: 190,
          length: round,
          seed: 101,
        })
      : { bones: {}, slots: {}, fall: () => [] };
  const clouds =
    season === 'snow'
      ? []
      : [
          ['cloud1', 130, 470, 230, 16],
          ['cloud2', -120, 330, 150, -12],
        ];
  const weather = (rounds) => [
    clouds.map(([name, , , , way]) =>
      track(name, 'x', [0, 0], [(rounds * round) / 2, way, 'sineInOut'], [rounds * round, 0, 'sineInOut']),
    ),
    snow.fall(rounds),
    sway('light', 2, { length: rounds * round }),
  ];
  const thirds = (move) => [0, 0.6, 1.2].map((from) => at(from, move));
  const away = before ? [-150, -60] : [-440, -120];
  return {
    view: screen,
    hero: waits,
    parts: [
      sky(air),
      piece('light', emoji(light, 170), { at: [-230, 470] }),
      clouds.map(([name, x, y, size]) => piece(name, emoji('2601-fe0f', size), { at: [x, y] })),
      piece('hill1', hill, { at: [-220, -60], scale: 2.2 }),
      piece('hill2', hill, { at: [260, -90], scale: 2.5 }),
      piece('tree1', emoji(tree, 220), { at: [-290, 10] }),
      piece('tree2', emoji(tree, 170), { at: [-170, -20] }),
      land(ground),
      piece('path', lane, { at: [home[0] - 60, home[1] + 4] }),
      piece('house', house, { at: home }),
      piece('window', glow('#FFD95A', 'warm'), { at: [home[0] + 92, home[1] + 134], alpha: 0, scale: 1.1 }),
      piece('door', door, { at: [home[0] - 104, home[1]] }),
      piece('tree3', emoji(tree, 210), { at: [home[0] + 216, home[1] + 60] }),
      me,
      piece('bag', emoji(carries, 78), { at: [stop[0] + 84, stop[1] + 34], parent: 'all' }),
      piece('cross', emoji('1f4a2', 46), { at: [stop[0] + 62, stop[1] + 182], parent: 'head', alpha: 0 }),
      steam,
      snow,
    ],
    chains: [...(before ? [`${before}* > ${comes}`] : []), `${comes} > ${waits}* > ${goes}`],
    animations: {
      ...(before && {
        [before]: [
          weather(2),
          track('all', 'x', [0, away[0]]),
          track('all', 'y', [0, away[1]]),
          [0, round].map((from) => at(from, me.idle(round))),
          me.blink(1, 3.1),
        ],
      }),
      [comes]: [
        weather(1),
        me.walk([-away[0], -away[1]], { from: away }),
        track(
          'bag',
          'rotate',
          [0, 0],
          [0.45, 10, 'sineInOut'],
          [0.9, -8, 'sineInOut'],
          [1.35, 8, 'sineInOut'],
          [1.8, 0, 'sineInOut'],
        ),
      ],
      [waits]: angry
        ? [
            weather(1),
            thirds([breathe('body', { length: 0.6, by: 0.03 }), pulse('cross', 1.25, { length: 0.6 })]),
            show('cross'),
            me.shake({ degrees: 4, times: 6, time: 0.9 }),
            me.cheer(40, { time: 0.2, hold: 1.2 }),
            at(0.15, steam.burst({ radius: [70, 110], time: 0.8, arc: [40, 140], size: [0.25, 0.45], turn: 30 })),
          ]
        : [
            weather(2),
            [0, round].map((from) => at(from, me.idle(round))),
            me.blink(0.8, 2.8),
            track('head', 'rotate', [0, 0], [1, -7, 'sineInOut'], [2.6, -7], [3.6, 0, 'sineInOut']),
          ],
      [goes]: [
        weather(2),
        me.walk([home[0] - 60 - stop[0], home[1] + 6 - stop[1]], { time: 1.7 }),
        grow('all', 1, 0.56, 1.7, 'linear'),
        track('door', 'scalex', [1, 1], [1.28, 0.22, 'sineInOut'], [2.3, 0.22], [2.6, 1, 'sineInOut']),
        at(1.8, fade([...me.pictures, 'bag'], 1, 0, 0.22)),
        at(2.05, [fade('window', 0, 0.9, 0.4), pulse('window', 1.2, { length: 0.5 })]),
      ],
    },
  };
}

/** A chapter begins: friends load a van, drive through the country and come to a new house. */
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
  // Near and far things hang on two bones that move past at different speeds.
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
          // At the new house they hop out onto the grass and cheer.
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
