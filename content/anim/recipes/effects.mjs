// Short effects: bursts, locks, covers of board cells, the cloud while furniture is built, and the pointing finger.

import { appear, bob, fade, flyOut, grow, ping, pulse, shake, show, spin, swarm, zoom } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { leftDrape, rightDrape, valance } from '#content/art/drapes';
import {
  beam,
  confetti,
  drawing,
  emoji,
  flash,
  glint,
  glow,
  group,
  haze,
  path,
  rect,
  ring,
  star,
} from '#content/art/pictures';

/**
 * 14 rays of light around a point. After a turn of 360 / 14 degrees they look the same again.
 * @param {Omit<import('#content/anim/skeleton').Bone, 'scale'> & { alpha?: number, size?: number }} [looks]
 */
export const rays = ({ at: place, parent, alpha, size = 1.7 } = {}) => {
  const names = Array.from({ length: 14 }, (_, i) => `ray${i + 1}`);
  return {
    names,
    bones: { rays: { at: place, parent, scale: size } },
    slots: Object.fromEntries(
      names.map((name, i) => [name, { bone: 'rays', pic: beam, turn: Math.round((i * 36000) / 14) / 100, alpha }]),
    ),
    /**
     * Turns the rays by 15 degrees a second, for `time` seconds. After 12 / 7 seconds they look the same again, so a
     * loop should last a multiple of this time.
     */
    turn: (time) => spin('rays', time * 15, time),
  };
};

/** A burst of light where the icon of a resource arrives. */
export function hitBurst() {
  const sparks = swarm('spark', [glint, flash], { count: 7, seed: 9 });
  return {
    view: [-90, -90, 90, 90],
    parts: [piece('glow', glow(), { alpha: 0, scale: 0.7 }), piece('ring', ring, { alpha: 0 }), sparks],
    animations: {
      animation: [
        ping('ring', { to: 1.25, time: 0.32 }),
        ping('glow', { from: 0.5, to: 1.1 }),
        sparks.burst({ radius: [46, 74], time: 0.42, size: [0.7, 1.1] }),
      ],
    },
  };
}

/** A lock that opens at the third hit. `opens` is the name of the event that it sends at this moment. */
export function padlock({ name, opens, size = 1 }) {
  const sparks = swarm('spark', [glint, star(26), glint], { count: 9, parent: 'all', seed: 13 });
  const unlocked = emoji('1f513', 84);
  const knocks = [0.12, 0.38, 0.66];
  const broken = 0.78;
  return {
    view: [-120, -130, 120, 120].map((edge) => edge * size),
    parts: [
      joint('all', { scale: size }),
      piece('glow', glow(), { parent: 'all', alpha: 0 }),
      piece('lock', emoji('1f512', 84), { at: [0, 4], parent: 'all', alpha: 0, more: [unlocked] }),
      piece('ring', ring, { parent: 'all', alpha: 0 }),
      piece('hammer', emoji('1f528', 92), { at: [104, 30], place: [70, 62], parent: 'all', alpha: 0 }),
      sparks,
    ],
    animations: {
      [name]: [
        fade('hammer', 0, 1, 0.08),
        track(
          'hammer',
          'rotate',
          [0, -34],
          [0.06, -40, 'sineOut'],
          ...knocks.flatMap((time) => [
            [time, 14, 'quadIn'],
            [time + 0.12, -42, 'quadOut'],
          ]),
        ),
        at(broken, fade('hammer', 1, 0, 0.14)),
        appear('lock', 0.14),
        show('lock'),
        knocks.map((time, i) =>
          at(time, [
            shake('lock', { degrees: 7 + i * 4, time: 0.22 }),
            track(
              'lock',
              'scaley',
              [0, 1],
              [0.04, 0.84 - i * 0.04, 'quadOut'],
              [0.12, 1.06, 'sineInOut'],
              [0.2, 1, 'sineInOut'],
            ),
            ping('ring', { to: 0.9 + i * 0.25, time: 0.22 }),
          ]),
        ),
        track('lock', 'picture', [broken, unlocked.name]),
        opens ? event(broken, opens) : [],
        at(broken, [
          ping('glow', { from: 0.5, to: 1.4, time: 0.5 }),
          sparks.burst({ radius: [70, 115], time: 0.6, size: [0.8, 1.3] }),
        ]),
        at(broken + 0.2, flyOut('lock', [0, -60], { height: 42, turn: -70 })),
        length(1.4),
      ],
    },
  };
}

/** The opening of the next room: the lock opens, then the drapes, and light comes out. The origin is the lock. */
export function roomOpens() {
  const { parts, animations } = padlock({ name: 'Unlock', size: 1.4 });
  const middle = [0, 100];
  const [left, right] = [-264, 264].map((x) => [x, middle[1] + 190]);
  const drawn = 0.86;
  const stars = swarm('star', [star(44), glint, emoji('2764-fe0f', 40)], { count: 14, at: middle, seed: 197 });
  return {
    view: [-290, -310, 290, 110],
    parts: [
      piece('light', glow('#FFE79A', 'light'), { at: middle, alpha: 0, scale: 2.6 }),
      piece('leftDrape', leftDrape, { at: left, place: middle }),
      piece('rightDrape', rightDrape, { at: right, place: middle }),
      piece('valance', valance, { at: [0, middle[1] + 190], place: middle }),
      parts,
      stars,
    ],
    animations: {
      Unlock: [
        animations.Unlock,
        ['leftDrape', 'rightDrape'].map((name) =>
          at(drawn, [
            track(name, 'scalex', [0, 1], [0.12, 1.05, 'sineOut'], [0.55, 0.12, 'quadIn'], [0.7, 0, 'sineOut']),
            track(name, 'alpha', [0, 1], [0.6, 1], [0.72, 0]),
          ]),
        ),
        at(drawn, [
          track('light', 'alpha', [0, 0], [0.4, 0.9], [1, 0]),
          grow('light', 0.5, 1.1, 0.9),
          at(0.3, stars.burst({ radius: [120, 300], time: 0.9, size: [0.8, 1.4], turn: 60, late: 0.15 })),
        ]),
        at(drawn + 0.5, [track('valance', 'y', [0, 0], [0.3, 30, 'quadIn']), fade('valance', 1, 0, 0.3)]),
        length(2.1),
      ],
    },
  };
}

const SHARDS = ['M-14 -8L4 -15L15 2L-2 14z', 'M-12 -12L13 -6L4 13z', 'M-10 -4L6 -11L11 8L-7 10z'];

/**
 * The cover of a hidden item, which breaks. The origin is the centre of the cell. `pictures` has the cover for each
 * skin, and `colours` are for its pieces.
 */
export function cover({ name, pictures, colours }) {
  const skins = Object.entries(pictures);
  const slots = skins.map(([skin, pic]) => {
    const [left, top, width, height] = pic.box;
    return [`cover-${skin}`, { bone: 'cover', pic, skin, place: [-left - width / 2, top + height / 2] }];
  });
  const chips = swarm(
    'chip',
    SHARDS.map((d, i) =>
      drawing(`${name}-chip${i}`, [-20, -20, 40, 40], path(d, colours[i], 'c1', 'stroke-linejoin="round"')),
    ),
    { count: 12, seed: 17 },
  );
  const glints = swarm('glint', [flash, glint], { count: 5, seed: 4 });
  return {
    view: [-110, -100, 110, 110],
    skin: skins[0][0],
    parts: [
      { bones: { cover: {} }, slots: Object.fromEntries(slots) },
      piece('dust', glow(colours[0], 'dust'), { alpha: 0 }),
      chips,
      glints,
    ],
    animations: {
      [name]: [
        shake('cover', { time: 0.24 }),
        zoom('cover', [0, 1], [0.16, 0.95, 'sineInOut'], [0.25, 1.08, 'quadOut']),
        slots.map(([slot]) => track(slot, 'alpha', [0.25, 0])),
        at(0.25, [
          chips.burst({ radius: [40, 84], time: 0.6, fall: 90, size: [0.8, 1.4], turn: 260 }),
          ping('dust', { from: 0.4, to: 1, time: 0.4 }),
        ]),
        at(0.3, glints.burst({ radius: [30, 70], time: 0.45 })),
      ],
    },
  };
}

const CLOUD_OPENING_SECONDS = 0.2;

/** A cloud that hides a piece of furniture while it is built. */
export function buildCloud() {
  const puffs = [
    [-104, -34, 1.9],
    [98, -40, 2],
    [-6, -54, 2.2],
    [-66, 40, 2.2],
    [62, 44, 2.3],
    [-2, 6, 2.6],
  ].map(([x, y, scale], i) => ({ name: `puff${i + 1}`, x, y, scale }));
  const tools = [
    ['1f528', -92, 54],
    ['1fa9a', 92, 50],
    ['1f58c-fe0f', 2, 100],
  ].map(([code, x, y], i) => ({ name: `tool${i + 1}`, x, y, code, way: i % 2 ? 1 : -1 }));
  const stars = swarm('star', [star(34), glint, star(26), flash], { count: 10, seed: 37 });
  const loopTime = 1.6;
  const knock = (name, way) =>
    track(name, 'rotate', [0, 0], [0.16, way * 26, 'quadOut'], [0.27, way * -10, 'quadIn'], [0.4, 0, 'sineOut']);
  return {
    view: [-210, -200, 210, 150],
    parts: [
      puffs.map(({ name, x, y, scale }) => piece(name, haze, { at: [x, y], scale })),
      tools.map(({ name, x, y, code }) => piece(name, emoji(code, 94), { at: [x, y] })),
      stars,
    ],
    chains: ['Enter > Idle* > Exit'],
    animations: {
      Enter: [
        puffs.map(({ name }, i) =>
          at(((i * 5) % 6) * 0.01, [grow(name, 0.3, 1, 0.18, 'quadOut'), fade(name, 0, 1, 0.1)]),
        ),
        tools.map(({ name }, i) => at(0.02 + i * 0.03, appear(name, 0.16))),
        length(0.24),
      ],
      Idle: [
        puffs.map(({ name }, i) =>
          [0, loopTime / 2].map((from) => at(from, pulse(name, i % 2 ? 1.1 : 0.92, { length: loopTime / 2 }))),
        ),
        tools.map(({ name, way }) => [
          [0, 0.4, 0.8, 1.2].map((from) => at(from, knock(name, way))),
          bob(name, way * 10, { length: loopTime }),
        ]),
      ],
      // This animation is short, because the furniture appears only after it.
      Exit: [
        tools.map(({ name }) => grow(name, 1, 0, 0.12, 'backIn')),
        puffs.map(({ name, x, y }) => [
          track(name, 'x', [0, 0], [CLOUD_OPENING_SECONDS, x * 0.7, 'quadOut']),
          track(name, 'y', [0, 0], [CLOUD_OPENING_SECONDS, y * 0.5 + 24, 'quadOut']),
          fade(name, 1, 0, CLOUD_OPENING_SECONDS),
          grow(name, 1, 0.6, CLOUD_OPENING_SECONDS, 'quadIn'),
        ]),
        stars.burst({ radius: [80, 140], time: CLOUD_OPENING_SECONDS, size: [0.8, 1.3] }),
      ],
    },
  };
}

/** A burst of light, stars and confetti. */
export function objectBurst() {
  const stars = swarm('star', [star(46), glint, star(34), star(28), glint], { count: 12, seed: 41 });
  const papers = swarm('paper', confetti, { count: 16, seed: 43 });
  const light = rays({ alpha: 0, size: 0.8 });
  return {
    view: [-260, -280, 260, 220],
    parts: [
      light,
      piece('glow', glow(), { alpha: 0, scale: 2 }),
      piece('ring', ring, { alpha: 0, scale: 2.2 }),
      papers,
      stars,
    ],
    animations: {
      Big: [
        ping('glow', { from: 0.4, to: 1.3, time: 0.4 }),
        ping('ring', { from: 0.25, to: 1.5, time: 0.36, ease: 'cubicOut' }),
        light.names.map((name) => track(name, 'alpha', [0, 0], [0.1, 1], [0.4, 1], [0.7, 0])),
        grow('rays', 0.2, 1, 0.3, 'backOut'),
        spin('rays', 24, 0.7),
        stars.burst({ radius: [130, 220], time: 0.66, size: [0.8, 1.2], turn: 160 }),
        at(0.06, papers.burst({ radius: [150, 240], time: 0.7, fall: 110, arc: [20, 160], size: [1, 1.5], turn: 400 })),
      ],
    },
  };
}

const glove = drawing(
  'glove',
  [-40, -14, 160, 170],
  `<g filter="url(#rim)">${group(
    'rotate(-26)',
    group('rotate(-48 -20 66)', rect(-31, 52, 23, 46, 11.5, 'milk', 'c1')),
    rect(-26, 50, 76, 60, 28, 'milk'),
    rect(-13, 0, 26, 74, 13, 'milk', 'c1'),
    rect(11, 40, 21, 36, 10.5, 'milk', 'c1'),
    rect(30, 45, 20, 33, 10, 'milk', 'c1'),
    rect(-24, 102, 72, 24, 12, 'coral', 'c1'),
  )}</g>`,
);
const ripple = drawing(
  'ripple',
  [-54, -54, 108, 108],
  '<circle r="42" fill="none" stroke="#fff" stroke-width="15"/><circle r="42" fill="none" stroke="#12A594" stroke-width="8"/>',
  { scale: 1.5 },
);

/** A hand that points at the origin. "click" taps, "stay" presses. */
export function finger() {
  return {
    view: [-60, -60, 140, 190],
    parts: [piece('ripple', ripple, { alpha: 0, scale: 0.8 }), piece('hand', glove)],
    chains: ['click*', 'stay*'],
    animations: {
      click: [
        track('hand', 'x', [0, 16], [0.3, 0, 'quadIn'], [0.42, 0], [0.9, 16, 'sineInOut']),
        track('hand', 'y', [0, -22], [0.3, 0, 'quadIn'], [0.42, 0], [0.9, -22, 'sineInOut']),
        at(0.3, zoom('hand', [0, 1], [0.06, 0.9, 'quadOut'], [0.22, 1, 'backOut'])),
        at(0.32, ping('ripple', { from: 0.25, time: 0.4 })),
      ],
      stay: [
        zoom('hand', [0, 0.92], [0.4, 0.96, 'sineInOut'], [0.8, 0.92, 'sineInOut']),
        zoom('ripple', [0, 0.6], [0.4, 0.7, 'sineInOut'], [0.8, 0.6, 'sineInOut']),
        track('ripple', 'alpha', [0, 0.9]),
      ],
    },
  };
}
