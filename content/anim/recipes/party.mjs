// Figures for special moments: curtains, titles, confetti, fireworks, and a new level.

import {
  appear,
  bob,
  draw,
  fade,
  grow,
  hop,
  ping,
  pulse,
  rainfall,
  settle,
  shake,
  show,
  squeeze,
  swarm,
  sway,
  twinkle,
  vanish,
} from '#content/anim/moves';
import { at, length, piece, track } from '#content/anim/skeleton';
import {
  confetti,
  drawing,
  emoji,
  flash,
  glint,
  glow,
  group,
  kit,
  oval,
  path,
  rect,
  ring,
  star,
  sticker,
  word,
} from '#content/art/pictures';
import { rays } from './effects.mjs';

const night = '#5B4557';
const screen = [-375, -667, 375, 667];

// ---- curtains

/** Height of the curtains. Their pictures are drawn 32 high and stretched. */
const high = 1800;
const band = (name, wide, svg) => drawing(name, [-wide / 2, -16, wide, 32], svg, { scale: 1, whole: true });
const fold = (name, [light, deep]) =>
  band(
    name,
    124,
    `<linearGradient id="fold"><stop offset="0" stop-color="${deep}"/><stop offset=".22" stop-color="${light}"/><stop offset=".7" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><rect x="-62" y="-16" width="124" height="32" fill="url(#fold)"/><rect x="-34" y="-16" width="9" height="32" fill="#fff" fill-opacity=".3"/>`,
  );
const hem = band(
  'hem',
  26,
  '<rect x="-13" y="-16" width="26" height="32" fill="#D97B18"/><rect x="-11" y="-16" width="18" height="32" fill="#FFC547"/><rect x="-7" y="-16" width="5" height="32" fill="#FFF0A8"/>',
);
const cord = band(
  'cord',
  6,
  '<rect x="-3" y="-16" width="6" height="32" fill="#B0683A"/><rect x="-1.500" y="-16" width="3" height="32" fill="#FFF0A8"/>',
);

/**
 * Two curtains that close over the screen, with a medal in the middle. `hanging` lists the objects that hang in front
 * of the curtains, as [emoji code, x, y, size].
 * The origin is the centre of the screen.
 */
export function curtains({ cloth, second, medal, emblem, hanging, falling }) {
  const wide = 116;
  const folds = [-1, 1].flatMap((side) =>
    [4, 3, 2, 1, 0].map((i) => {
      const x = side * wide * (i + 0.5);
      return { name: `fold${side < 0 ? 'L' : 'R'}${i + 1}`, side, i, x, way: side * (620 + i * 16) - x };
    }),
  );
  const cloths = [fold('fold', cloth), fold('fold2', second)];
  const tall = [1, high / 32];
  const hooks = hanging.map(([code, x, y, size], i) => ({
    name: `hook${i + 1}`,
    pic: emoji(code, size),
    x,
    y: y + size * 0.4,
    spot: [x, y],
  }));
  const top = 960;
  const rain = falling
    ? rainfall(
        'flake',
        falling.map((code) => emoji(code, 44)),
        { columns: 9, height: 1700, speed: 190, length: 2.4, seed: 51 },
      )
    : { bones: {}, slots: {}, fall: () => [], begin: () => [] };
  const stars = swarm('star', [star(40), glint, star(28)], { count: 9, seed: 53 });
  return {
    paper: '#DDF5EA',
    view: screen,
    hero: 'idle',
    parts: [
      folds.map(({ name, i, x }) => piece(name, cloths[i % 2], { at: [x, 0], scale: tall })),
      folds
        .filter(({ i }) => !i)
        .map(({ name, side }) => ({
          bones: {},
          slots: { [`${name}hem`]: { bone: name, pic: hem, place: [side * 13, 0], scale: tall } },
        })),
      rain,
      hooks.map(({ name, pic, x, y, spot }) => [
        {
          bones: {},
          slots: { [`${name}cord`]: { bone: name, pic: cord, place: [x, (top + y) / 2], scale: [1, (top - y) / 32] } },
        },
        piece(name, pic, { at: [x, top], place: spot }),
      ]),
      piece('medal', kit(`medal-${medal}`, {}, { scale: 5 }), { at: [0, 40], scale: 2.9 }),
      { bones: {}, slots: { emblem: { bone: 'medal', pic: emoji(emblem, 176), place: [0, 48] } } },
      stars,
    ],
    chains: falling ? ['in > idle*'] : ['in > idle* > out'],
    animations: {
      in: [
        draw(folds),
        hooks.map(({ name }, i) =>
          at(0.16 + i * 0.03, [track(name, 'y', [0, 1000], [0.3, 0, 'backOut']), settle(name, 3, 0.5)]),
        ),
        at(0.28, [appear('medal', 0.32), track('medal', 'rotate', [0, -50], [0.32, 0, 'backOut'])]),
        at(0.4, [stars.burst({ radius: [170, 260], time: 0.4, size: [0.9, 1.4] }), rain.begin(0.4)]),
      ],
      idle: [
        folds.map(({ name, i }) =>
          track(name, 'scalex', [0, 1], [1.2, i % 2 ? 0.975 : 1.03, 'sineInOut'], [2.4, 1, 'sineInOut']),
        ),
        hooks.map(({ name }, i) => sway(name, i % 2 ? 1.3 : -1.3)),
        pulse('medal', 1.03, { length: 2.4 }),
        sway('medal', 2),
        rain.fall(),
      ],
      out: [
        vanish('medal'),
        hooks.map(({ name }) => track(name, 'y', [0, 0], [0.3, 1000, 'backIn'])),
        at(0.14, draw(folds, { time: 0.42, away: true })),
      ],
    },
  };
}

// ---- titles and celebrations

const ribbonEnd = drawing(
  'end',
  [-60, -46, 96, 100],
  '<linearGradient id="t" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FB7263"/><stop offset="1" stop-color="#D64A4A"/></linearGradient><path d="M-48 -38h72v76h-72l20 -38z" fill="url(#t)" stroke="url(#t)" stroke-width="8" stroke-linejoin="round"/><path d="M-8 30h36v16z" fill="#96283A" stroke="#96283A" stroke-width="3" stroke-linejoin="round"/>',
);
const ribbonMiddle = (width) => {
  const [left, edge] = [-width / 2, width / 2 - 26];
  return drawing(
    'middle',
    [left - 4, -58, width + 8, 120],
    `<linearGradient id="r" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFA08C"/><stop offset="1" stop-color="#FB7263"/></linearGradient><rect x="${left}" y="-52" width="${width}" height="108" rx="30" fill="#D64A4A"/><rect x="${left}" y="-52" width="${width}" height="98" rx="30" fill="url(#r)"/>
<rect x="${left + 3}" y="-49" width="${width - 6}" height="92" rx="27" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="3"/><path d="M${-edge} -34H${edge}M${-edge} 28H${edge}" stroke="#fff" stroke-opacity=".55" stroke-width="3" stroke-dasharray="10 8" stroke-linecap="round"/>`,
  );
};

/**
 * A ribbon that unrolls. Then the letters of a title fall onto it one by one.
 * `titles` has the title for each animation. If `loop` is set, "Enter" unrolls the ribbon, and the animation named in
 * `loop` repeats afterwards.
 * The origin is the centre of the ribbon.
 * @param {{ readonly [animation: string]: string }} titles
 * @param {{ crown?: string, loop?: string }} [looks]
 */
export function banner(titles, { crown = '2b50', loop } = {}) {
  const step = 84;
  const longest = Math.max(...Object.values(titles).map((text) => text.length));
  const width = longest * step + 90;
  const letters = Object.entries(titles).flatMap(([title, text]) =>
    [...text].map((char, i) => ({ name: `${title}${i + 1}`, title, i, x: (i - (text.length - 1) / 2) * step, char })),
  );
  const of = (title) => letters.filter((each) => each.title === title);
  const ends = [
    ['endL', -1],
    ['endR', 1],
  ];
  const tops = [-1, 0, 1].map((side) => ({ name: `top${side + 2}`, side }));
  const sparks = swarm('spark', [glint, star(30), ...confetti.slice(0, 4)], { count: 14, at: [0, 20], seed: 61 });
  const enter = (title) => [
    track('middle', 'scalex', [0, 0.1], [0.26, 1, 'backOut']),
    track('middle', 'scaley', [0, 0.5], [0.2, 1, 'backOut']),
    fade('middle', 0, 1, 0.06),
    at(
      0.1,
      ends.map(([end, side]) => [
        track(end, 'x', [0, side * width * -0.45], [0.32, 0, 'backOut']),
        fade(end, 0, 1, 0.05),
      ]),
    ),
    of(title).map(({ name, i }) =>
      at(0.3 + i * 0.07, [
        fade(name, 0, 1, 0.06),
        track(name, 'y', [0, 130], [0.2, 0, 'quadIn']),
        at(0.2, squeeze(name, [0.06, 1.2, 0.74], [0.16, 0.94, 1.1], [0.26, 1, 1])),
      ]),
    ),
    tops.map(({ name, side }) =>
      at(0.62 + Math.abs(side) * 0.1, [
        appear(name, 0.34),
        track(name, 'alpha', [0, 0], [0.01, 1]),
        track(name, 'rotate', [0, 90], [0.34, side * -12, 'backOut']),
      ]),
    ),
    at(0.66, sparks.burst({ radius: [190, 330], time: 0.9, fall: 120, size: [0.9, 1.5], turn: 300 })),
    length(1.6),
  ];
  const stay = () => [
    show(['middle', 'endL', 'endR', ...tops.map(({ name }) => name), ...of(loop).map(({ name }) => name)]),
    tops.map(({ name, side }) => track(name, 'rotate', [0, side * -12])),
    of(loop).map(({ name, i }) => at(0.2 + i * 0.09, hop(name, { height: 16, air: 0.24, soft: 0.8 }))),
    tops.map(({ name }, i) => at(1.1 + i * 0.12, pulse(name, 1.15, { length: 0.5 }))),
    length(2.4),
  ];
  return {
    paper: night,
    view: [-375, -230, 375, 130],
    parts: [
      ends.map(([end, side]) =>
        piece(end, ribbonEnd, { at: [side * (width / 2 + 4), -18], scale: [-side, 1], alpha: 0 }),
      ),
      tops.map(({ name, side }) =>
        piece(name, emoji(crown, side ? 72 : 96), { at: [side * 92, 86 - Math.abs(side) * 16], alpha: 0 }),
      ),
      piece('middle', ribbonMiddle(width), { alpha: 0 }),
      letters.map(({ name, x, char }) => piece(name, word(char, 76, '#96283A'), { at: [x, 4], alpha: 0 })),
      sparks,
    ],
    chains: loop ? [`Enter > ${loop}*`] : [],
    animations: loop
      ? { Enter: enter(loop), [loop]: stay() }
      : Object.fromEntries(Object.keys(titles).map((title) => [title, enter(title)])),
  };
}

const streamer = (colour) =>
  drawing(
    `streamer-${colour}`,
    [-64, -26, 128, 52],
    `<path d="M-52 4q13 -22 26 0t26 0t26 0t26 0" fill="none" stroke="url(#${colour})" stroke-width="11" stroke-linecap="round" filter="url(#c1)"/>`,
  );

/** Two party poppers that shoot confetti. The origin is the centre of the screen. */
export function paperRibbons() {
  const sides = [
    ['popperL', -1],
    ['popperR', 1],
  ].map(([name, side]) => {
    const place = [side * 290, -400];
    return {
      name,
      side,
      place,
      papers: swarm(`${name}paper`, confetti, { count: 16, at: place, seed: 67 + side }),
      streamers: swarm(`${name}streamer`, ['coral', 'gold', 'mint', 'plum'].map(streamer), {
        count: 6,
        at: place,
        seed: 71 + side,
      }),
      arc: side < 0 ? [49, 88] : [92, 131],
    };
  });
  return {
    paper: night,
    view: screen,
    parts: [
      sides.map(({ papers, streamers }) => [papers, streamers]),
      sides.map(({ name, side, place }) =>
        piece(name, emoji('1f389', 130), { at: place, scale: [-side, 1], alpha: 0 }),
      ),
    ],
    animations: {
      an: sides.map(({ name, side, papers, streamers, arc }) =>
        at(side > 0 ? 0.08 : 0, [
          appear(name, 0.22),
          track(name, 'alpha', [0, 1], [1.1, 1], [1.35, 0]),
          at(0.16, squeeze(name, [0.08, 0.86, 0.86], [0.16, 1.24, 1.24], [0.3, 0.96, 0.96], [0.4, 1, 1])),
          at(0.24, settle(name, side * 16)),
          at(0.26, [
            papers.burst({ radius: [480, 900], time: 1.9, fall: 420, arc, size: [1.2, 2], turn: 900, late: 0.12 }),
            streamers.burst({ radius: [420, 780], time: 1.9, fall: 380, arc, size: [1, 1.4], turn: 240, late: 0.1 }),
          ]),
        ]),
      ),
    },
  };
}

const petal = (i) => {
  const [far, wide] = i % 2 ? [86, 7] : [106, 9];
  return group(
    `rotate(${(i * 360) / 14})`,
    `<path d="M0 -34C${wide - 2} -62 ${wide} -82 0 ${-far}C${-wide} -82 ${2 - wide} -62 0 -34z" fill="url(#COLOUR)"/><circle cy="${4 - far}" r="4.500" fill="#fff" fill-opacity=".9"/>`,
  );
};
const bloom = (colour) =>
  drawing(
    `bloom-${colour}`,
    [-114, -114, 228, 228],
    Array.from({ length: 14 }, (_, i) => petal(i))
      .join('')
      .replaceAll('COLOUR', colour),
    { scale: 1.3 },
  );
const trail = drawing(
  'trail',
  [-8, -8, 16, 120],
  '<linearGradient id="trail" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff"/><stop offset=".25" stop-color="#FFE79A"/><stop offset="1" stop-color="#FFE79A" stop-opacity="0"/></linearGradient><path d="M-5 0a5 5 0 0 1 10 0L1 108h-2z" fill="url(#trail)"/>',
  { scale: 1.4, whole: true },
);

const podium = drawing(
  'podium',
  [-150, -34, 300, 112],
  `<ellipse cx="0" cy="62" rx="146" ry="14" fill="#4A2A3C" fill-opacity=".3"/>${path(
    'M-136 0V40Q-136 66 0 66T136 40V0z',
    'coral',
  )}${oval(0, 0, 136, 30, 'milk')}${sticker('2b50', 0, 42, 40)}`,
);

/** Fireworks in a loop. The origin is the centre of the screen. */
export function fireworks() {
  const shots = [
    ['coral', -210, 330, 0, 1.5],
    ['gold', 190, 440, 0.5, 1.8],
    ['mint', -30, 540, 1.05, 2.1],
    ['pink', 240, 210, 1.55, 1.5],
    ['blue', -250, 120, 2.05, 1.8],
  ].map(([colour, x, y, from, size], i) => ({ name: `shot${i + 1}`, colour, place: [x, y], from, size }));
  // Confetti that falls during the fireworks. All of it is out of sight at the end of the loop.
  const papers = Array.from({ length: 16 }, (_, i) => ({
    name: `paper${i + 1}`,
    pic: confetti[i % confetti.length],
    place: [((i * 7) % 16) * 52 - 390, 760],
    from: ((i * 5) % 16) * 0.07,
    way: i % 2 ? 30 : -30,
  }));
  return {
    paper: night,
    view: [-375, -667, 375, 300],
    parts: shots
      .map(({ name, colour, place }) => [
        piece(`${name}trail`, trail, { at: place, alpha: 0 }),
        piece(`${name}core`, glow(), { at: place, alpha: 0 }),
        piece(name, bloom(colour), { at: place, alpha: 0 }),
      ])
      .concat(papers.map(({ name, pic, place }) => piece(name, pic, { at: place, scale: 1.5, alpha: 0 }))),
    chains: ['animation*'],
    animations: {
      animation: [
        shots.map(({ name, from, size }) =>
          at(from, [
            track(`${name}trail`, 'y', [0, -620], [0.4, 0, 'quadOut']),
            track(`${name}trail`, 'alpha', [0, 1], [0.36, 1], [0.42, 0]),
            at(0.38, [
              ping(`${name}core`, { from: 0.4, to: 2, time: 0.35 }),
              grow(name, 0.1, size, 0.75, 'cubicOut'),
              track(name, 'y', [0.3, 0], [0.8, -40, 'quadIn']),
              track(name, 'rotate', [0, 0], [0.8, 14, 'quadOut']),
              track(name, 'alpha', [0, 1], [0.45, 1], [0.8, 0]),
            ]),
          ]),
        ),
        papers.map(({ name, from, way }) =>
          at(from, [
            track(name, 'y', [0, 0], [2.3, -1560]),
            track(name, 'x', [0, 0], [0.6, way, 'sineInOut'], [1.2, 0, 'sineInOut'], [1.8, way, 'sineInOut']),
            track(name, 'rotate', [0, 0], [2.3, way * 18]),
            track(name, 'alpha', [0, 1], [2, 1], [2.3, 0]),
          ]),
        ),
        length(3.4),
      ],
    },
  };
}

/** A podium with light and a cup. The game shows a character on it. */
export function honours() {
  const papers = swarm('paper', confetti, { count: 12, at: [0, 240], seed: 73 });
  const light = rays({ at: [0, 150], size: 1.5, alpha: 0 });
  // After 24 / 7 seconds the turning rays look the same again.
  const loopTime = 24 / 7;
  return {
    paper: night,
    view: [-230, -470, 230, 70],
    parts: [
      light,
      piece('shine', glow(), { at: [0, 150], scale: 2.6, alpha: 0 }),
      piece('stage', podium, { at: [0, 8], alpha: 0 }),
      papers,
      piece('cup', emoji('1f3c6', 118), { at: [0, 372], alpha: 0 }),
    ],
    chains: ['animation > idle*'],
    animations: {
      animation: [
        appear('stage', 0.3),
        track('stage', 'alpha', [0, 1]),
        at(0.44, [
          light.names.map((name) => track(name, 'alpha', [0, 0], [0.3, 1])),
          fade('shine', 0, 0.8, 0.3),
          grow('shine', 0.3, 1, 0.4, 'backOut'),
        ]),
        at(0.5, [
          appear('cup', 0.34),
          track('cup', 'alpha', [0, 1]),
          track('cup', 'rotate', [0, -40], [0.34, 0, 'backOut']),
        ]),
        at(
          0.56,
          papers.burst({ radius: [150, 240], time: 1.2, fall: 240, arc: [10, 170], size: [1.2, 1.8], turn: 500 }),
        ),
        length(1.8),
      ],
      idle: [
        show(['stage', 'cup', ...light.names]),
        track('shine', 'alpha', [0, 0.8]),
        light.turn(loopTime),
        bob('cup', 12, { length: loopTime / 2 }),
        at(loopTime / 2, bob('cup', 12, { length: loopTime / 2 })),
        length(loopTime),
      ],
    },
  };
}

const badge = (name, lip, face, sign) =>
  drawing(
    name,
    [-80, -80, 160, 166],
    rect(-70, -70, 140, 146, 70, lip, '') +
      rect(-70, -70, 140, 138, 69, '#FFFFFF', '') +
      oval(0, -1, 59, 58, face) +
      sign,
  );
/** The marks for a wrong and a right answer. */
export const wrong = badge(
  'wrong',
  '#94222E',
  '#F2564A',
  [45, -45].map((turn) => group(`rotate(${turn})`, rect(-36, -10, 72, 20, 10, '#FFFFFF', ''))).join(''),
);
export const right = badge(
  'right',
  '#24701F',
  '#57C13C',
  '<path d="M-28 2L-8 22L30 -22" fill="none" stroke="#fff" stroke-width="20" stroke-linecap="round" stroke-linejoin="round"/>',
);

const swipe = (i) =>
  drawing(
    `swipe${i}`,
    [-24, -44, 668, 88],
    `<linearGradient id="paint" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FF8E7C"/><stop offset="1" stop-color="#F2605C"/></linearGradient><path d="M0 -26Q${10 + i * 6} -40 40 -36H560q38 -4 52 6q-26 4 -22 10q30 0 36 8q-24 6 -28 12q14 6 8 14q-20 4 -22 12q-10 10 -44 8H${30 + i * 8}q-34 0 -40 -12q20 -4 18 -10q-26 -2 -28 -12q12 -8 20 -8q-16 -8 -8 -18z" fill="url(#paint)"/><path d="M70 -14H${430 - i * 60}" stroke="#fff" stroke-opacity=".35" stroke-width="6" stroke-linecap="round"/>`,
    { scale: 1.5 },
  );

/** Brush strokes behind a title. The game adds the text of the title. "fail" shows a cross and a few words instead. */
export function titleBrush() {
  const strokes = [
    [1, 46, 0.06],
    [-1, 0, 0.2],
    [1, -46, 0.34],
  ].map(([way, y, from], i) => ({ name: `stroke${i + 1}`, way, place: [way * -310, y], from }));
  const drips = swarm('drip', [drawing('drip', [-11, -11, 22, 22], oval(0, 0, 8, 8, 'coral', ''))], {
    count: 8,
    at: [120, -20],
    seed: 79,
  });
  const stamp = word('再想想', 74, '#96283A');
  return {
    paper: night,
    view: [-375, -190, 375, 190],
    skin: 'en',
    hero: 'shuaqi',
    parts: [
      strokes.map(({ name, way, place }, i) => piece(name, swipe(i), { at: place, scale: [way, 1], alpha: 0 })),
      piece('brush', emoji('1f58c-fe0f', 130), { at: [-310, 54], place: [-262, 102], alpha: 0 }),
      piece('cross', wrong, { at: [0, 62], alpha: 0, skin: 'en' }),
      piece('stamp', stamp, { at: [0, -70], alpha: 0, skin: 'en' }),
      drips,
    ],
    animations: {
      shuaqi: [
        strokes.map(({ name, from }, i) => [
          at(from, [
            track(name, 'scalex', [0, 0.02], [0.16, 1.03, 'sineInOut'], [0.24, 1, 'sineOut']),
            fade(name, 0, 1, 0.02),
          ]),
          at(2.3 + i * 0.05, [track(name, 'scaley', [0, 1], [0.2, 0, 'backIn']), fade(name, 1, 0)]),
        ]),
        track(
          'brush',
          'x',
          [0, -30],
          [0.06, 0],
          [0.22, 600, 'sineInOut'],
          [0.36, 0, 'sineInOut'],
          [0.5, 600, 'sineInOut'],
          [0.74, 760, 'sineOut'],
        ),
        track(
          'brush',
          'y',
          [0.14, 0],
          [0.24, -54, 'sineInOut'],
          [0.3, -54],
          [0.4, -108, 'sineInOut'],
          [0.5, -108],
          [0.74, 40, 'sineOut'],
        ),
        track(
          'brush',
          'rotate',
          [0, 0],
          [0.14, -16, 'sineInOut'],
          [0.28, 12, 'sineInOut'],
          [0.42, -16, 'sineInOut'],
          [0.74, 30],
        ),
        track('brush', 'alpha', [0, 0], [0.05, 1], [0.56, 1], [0.74, 0]),
        at(0.44, drips.burst({ radius: [90, 200], fall: 110, arc: [-30, 60] })),
        length(2.62),
      ],
      fail: [
        // Shows the cross and the text. They are visible only with the skin "en".
        track('cross', 'picture', [0, wrong.name]),
        track('stamp', 'picture', [0, stamp.name]),
        track('cross', 'alpha', [0, 0], [0.08, 1], [1.35, 1], [1.57, 0]),
        grow('cross', 2.4, 1, 0.2, 'quadIn'),
        at(0.2, [
          squeeze('cross', [0.06, 1.14, 0.82], [0.18, 0.95, 1.07], [0.28, 1, 1]),
          shake('cross', { degrees: 9, times: 4, time: 0.5 }),
        ]),
        at(0.34, [track('stamp', 'alpha', [0, 0], [0.08, 1], [1.01, 1], [1.23, 0]), appear('stamp')]),
      ],
    },
  };
}

// ---- a new level

const circle = Array.from({ length: 12 }, (_, i) => (i * Math.PI) / 6)
  .map((angle) => oval(Math.round(Math.cos(angle) * 74), Math.round(Math.sin(angle) * 74), 27, 27, '#FFC23A', ''))
  .join('');
const rosette = drawing(
  'rosette',
  [-110, -112, 220, 240],
  path(
    'M-50 40L-76 116L-44 100L-22 118L-8 52zM50 40L76 116L44 100L22 118L8 52z',
    'coral',
    'c2',
    'stroke-linejoin="round"',
  ) +
    circle +
    oval(0, 0, 82, 82, 'gold', 'c3') +
    oval(0, 0, 64, 64, '#FFFFFF', '') +
    oval(0, 0, 56, 56, 'blue'),
);

/** The badge behind the number of the new level. The game adds the number. */
export function levelBadge() {
  const leaves = [
    ['leafL', -1],
    ['leafR', 1],
  ];
  const sparks = swarm('spark', [glint, flash, star(30)], { count: 10, seed: 83 });
  return {
    paper: night,
    view: [-190, -170, 190, 170],
    parts: [
      piece('glow', glow(), { alpha: 0, scale: 1.8 }),
      leaves.map(([name, side]) =>
        piece(name, emoji('1f33f', 110), {
          at: [side * 70, -40],
          place: [side * 108, 10],
          scale: [side, 1],
          turn: side * -8,
          alpha: 0,
        }),
      ),
      piece('badge', rosette, { alpha: 0 }),
      piece('ring', ring, { alpha: 0, scale: 1.6 }),
      sparks,
    ],
    animations: {
      an: [
        show('badge'),
        track('badge', 'rotate', [0, -120], [0.4, 0, 'backOut']),
        appear('badge', 0.4),
        at(
          0.24,
          leaves.map(([name, side]) => [
            appear(name, 0.3),
            track(name, 'alpha', [0, 1]),
            track(name, 'rotate', [0, side * -70], [0.36, 0, 'backOut']),
          ]),
        ),
        at(0.2, [
          ping('ring', { from: 0.5, to: 1.7, time: 0.36 }),
          track('glow', 'alpha', [0, 0], [0.1, 1], [0.7, 0.6]),
          sparks.burst({ radius: [120, 175], time: 0.7, size: [0.9, 1.4] }),
        ]),
        length(1.1),
      ],
    },
  };
}

/** Light and stars behind the character in the level-up window. */
export function starlight() {
  const light = rays({ size: 1.25 });
  const loopTime = 24 / 7;
  const spots = [
    [-190, 130, 1.3, 0],
    [176, 168, 1.6, 0.45],
    [-120, -130, 1, 0.9],
    [214, -40, 1.2, 1.3],
    [-226, 0, 1.5, 1.75],
    [84, 230, 1.1, 2.1],
    [140, -150, 1.3, 2.5],
  ];
  return {
    paper: night,
    view: [-300, -300, 300, 300],
    parts: [
      light,
      piece('glow', glow(), { scale: 2.4, alpha: 0.7 }),
      spots.map(([x, y], i) => piece(`star${i + 1}`, i % 2 ? star(34) : glint, { at: [x, y], alpha: 0 })),
    ],
    chains: ['animation*'],
    animations: {
      animation: [
        light.turn(loopTime),
        [0, loopTime / 2].map((from) => at(from, pulse('glow', 1.1, { length: loopTime / 2 }))),
        spots.map(([, , size, from], i) => twinkle(`star${i + 1}`, { from, length: 0.85, size })),
      ],
    },
  };
}
