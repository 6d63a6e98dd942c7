// Figures of the card albums, such as the arm of the record player, the market stall and the wishing ball.

import {
  bob,
  breathe,
  grow,
  hop,
  land,
  ping,
  pulse,
  settle,
  shake,
  show,
  spin,
  squeeze,
  swarm,
  sway,
  twinkle,
  zoom,
} from '#content/anim/moves';
import { at, joint, length, piece, track } from '#content/anim/skeleton';
import {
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
} from '#content/art/pictures';
import { rays } from './effects.mjs';
import { curtains } from './party.mjs';
import { person } from './people.mjs';

const cards = kit('cards');

// ---- the album

const arm = drawing(
  'arm',
  [-34, -34, 68, 236],
  rect(-7, 0, 14, 150, 7, 'milk', 'c1') +
    group(
      'translate(0 146) rotate(24)',
      rect(-7, -6, 14, 46, 7, 'milk', 'c1'),
      rect(-13, 30, 26, 30, 8, 'coral', 'c1'),
    ) +
    oval(0, 0, 27, 27, 'gold') +
    oval(0, 0, 12, 12, 'milk', 'c1'),
);

/** The arm of the record player. "pointer" lifts it while the records change. The origin is its joint. */
export const pointer = () => ({
  view: [-130, -60, 90, 220],
  parts: [piece('arm', arm)],
  chains: ['pointer > idle*'],
  animations: {
    pointer: [
      track('arm', 'rotate', [0, 0], [0.3, 34, 'backOut'], [0.95, 34], [1.25, -3, 'sineInOut'], [1.4, 0, 'sineInOut']),
      zoom('arm', [0, 1], [0.2, 1.05, 'sineOut'], [1.05, 1.05], [1.3, 1, 'sineIn']),
    ],
    idle: [track('arm', 'rotate', [0, 0], [0.9, -1.6, 'sineInOut'], [1.8, 0, 'sineInOut'])],
  },
});

/** Light for a card group that opens. The page itself moves the lock away. */
export function groupUnlock() {
  const sparks = swarm('spark', [glint, star(28), flash], { count: 12, seed: 21 });
  return {
    view: [-150, -150, 150, 150],
    parts: [piece('glow', glow(), { alpha: 0, scale: 1.2 }), piece('ring', ring, { alpha: 0, scale: 1.3 }), sparks],
    animations: {
      an: [
        ping('glow', { from: 0.3, to: 1.3, time: 0.6 }),
        ping('ring', { to: 1.5, time: 0.4 }),
        sparks.burst({ radius: [80, 140], time: 0.75, size: [0.8, 1.3], fall: 40 }),
      ],
    },
  };
}

const paper = (name, [light, deep], line) =>
  drawing(
    name,
    [0, -380, 702, 760],
    `<linearGradient id="p" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="${deep}"/><stop offset=".12" stop-color="${light}"/><stop offset=".8" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><rect y="-380" width="702" height="760" rx="34" fill="url(#p)"/><rect x="18" y="-362" width="666" height="724" rx="24" fill="none" stroke="${line}" stroke-width="4" stroke-dasharray="14 10" stroke-linecap="round"/>`,
    { scale: 0.6, whole: true },
  );
const shadow = drawing(
  'shadow',
  [0, -380, 702, 760],
  '<linearGradient id="s"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".45"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></linearGradient><rect y="-380" width="702" height="760" rx="34" fill="url(#s)"/>',
  { scale: 0.2, whole: true },
);

/** A page that turns to the left. "idle2" is a yellowed page for old seasons. The origin is its centre. */
export function pageTurn() {
  const fresh = paper('page', ['#FFFDF7', '#F6E3C8'], '#F8DAAE');
  const old = paper('old', ['#F7E2B8', '#DDB67C'], '#C9975A');
  const turn = (name) => [
    show(name),
    track(name, 'scalex', [0, 1], [0.5, 0.02, 'quadIn']),
    track(name, 'scaley', [0, 1], [0.5, 1.05, 'quadIn']),
    track(name, 'alpha', [0, 1], [0.48, 1], [0.5, 0]),
    track('shadow', 'alpha', [0, 0], [0.1, 1], [0.4, 0.8], [0.62, 0]),
    track('shadow', 'scalex', [0, 1], [0.55, 0.2, 'quadIn']),
    length(0.64),
  ];
  return {
    view: [-370, -400, 370, 400],
    parts: [
      piece('shadow', shadow, { at: [-351, 0], alpha: 0 }),
      piece('page', fresh, { at: [-351, 0], alpha: 0 }),
      piece('old', old, { at: [-351, 0], alpha: 0 }),
    ],
    animations: { idle: turn('page'), idle2: turn('old') },
  };
}

// ---- orders

const edge = 18;
/** Returns points along the edge of an order cell, clockwise from the middle of its upper edge. */
const around = ([width, height], count) => {
  const [w, h] = [width / 2, height / 2];
  const corner = (Math.PI / 2) * edge;
  const sides = [
    w - edge,
    corner,
    height - 2 * edge,
    corner,
    width - 2 * edge,
    corner,
    height - 2 * edge,
    corner,
    w - edge,
  ];
  const whole = sides.reduce((sum, side) => sum + side, 0);
  const arc = (x, y, from, share) => {
    const angle = ((from - share * 90) * Math.PI) / 180;
    return [x + Math.cos(angle) * edge, y + Math.sin(angle) * edge];
  };
  const place = [
    (s) => [s * (w - edge), h],
    (s) => arc(w - edge, h - edge, 90, s),
    (s) => [w, h - edge - s * (height - 2 * edge)],
    (s) => arc(w - edge, edge - h, 0, s),
    (s) => [w - edge - s * (width - 2 * edge), -h],
    (s) => arc(edge - w, edge - h, -90, s),
    (s) => [-w, edge - h + s * (height - 2 * edge)],
    (s) => arc(edge - w, h - edge, 180, s),
    (s) => [edge - w + s * (w - edge), h],
  ];
  return Array.from({ length: count }, (_, i) => {
    let far = (whole * i) / count;
    const side = sides.findIndex((long) => {
      if (far <= long) return true;
      far -= long;
      return false;
    });
    return place[side](far / sides[side]);
  });
};
const bead = drawing('bead', [-9, -9, 18, 18], `${oval(0, 0, 7, 7, '#FFFFFF', '')}${oval(0, 0, 5.5, 5.5, 'plum', '')}`);

/**
 * Beads around an order cell. They disappear one by one in ten seconds. The game changes the speed to fit the time
 * limit of the order.
 * The bone "ctrol_node" moves from bead to bead.
 */
export function orderRing(size) {
  const count = 44;
  const spots = around(size, count);
  const time = 10;
  const step = time / count;
  const names = spots.map((_, i) => `bead${i + 1}`);
  const along = (axis) => [...spots, spots[0]].map((spot, i) => [i * step, spot[axis]]);
  return {
    view: [-size[0] / 2 - 20, -size[1] / 2 - 20, size[0] / 2 + 20, size[1] / 2 + 20],
    parts: [joint('ctrol_node'), spots.map((spot, i) => piece(names[i], bead, { at: spot }))],
    animations: {
      an: [
        track('ctrol_node', 'x', ...along(0)),
        track('ctrol_node', 'y', ...along(1)),
        names.map((name, i) => track(name, 'alpha', [0, 1], [Math.max(0.01, i * step), 1], [i * step + step * 0.9, 0])),
        length(time),
      ],
    },
  };
}

// ---- the market

const roof = drawing(
  'roof',
  [-236, -64, 472, 140],
  `${rect(-226, -54, 452, 26, 13, 'wood')}<g filter="url(#c2)">${Array.from({ length: 8 }, (_, i) => {
    const x = -224 + i * 56;
    return `<path d="M${x + 8} -40h${i === 7 ? 40 : 56}l${i > 3 ? 6 : -2} 84a28 20 0 0 1 -56 0z" fill="${i % 2 ? '#FFF9EE' : '#F5786E'}"/>`;
  }).join('')}</g>`,
);
const desk = drawing(
  'desk',
  [-222, -96, 444, 196],
  rect(-206, -70, 412, 164, 24, 'wood', 'c3') +
    rect(-216, -90, 432, 34, 15, 'gold') +
    Array.from({ length: 7 }, (_, i) => oval(-162 + i * 54, -48, 26, 22, i % 2 ? 'milk' : 'coral', 'c1')).join('') +
    group('translate(0 34) scale(.9)', cards.art.svg),
);
const pole = drawing('pole', [-13, -150, 26, 300], rect(-10, -146, 20, 292, 10, 'wood', 'c1'));
const shutter = drawing(
  'shutter',
  [-200, -6, 400, 250],
  rect(-194, 0, 388, 236, 18, 'mint', 'c2') +
    Array.from(
      { length: 6 },
      (_, i) =>
        `<path d="M-180 ${34 + i * 34}H180" stroke="#fff" stroke-opacity=".4" stroke-width="5" stroke-linecap="round"/>`,
    ).join(''),
);
const board = drawing(
  'board',
  [-92, -26, 184, 112],
  `<path d="M-50 -20L0 -24L50 -20" fill="none" stroke="#7C4330" stroke-width="5"/>${rect(-84, -12, 168, 82, 20, 'milk')}<path data-text="打烊啦" data-size="36" transform="translate(0 42)" fill="#B0683A"/>`,
);
const poles = [
  ['poleL', -196],
  ['poleR', 196],
];

/** The card stall with the seller behind the counter. The origin is the foot of the counter. */
export function cardStall(looks) {
  const keeper = person({ ...looks, place: [0, 112], size: 1.16 });
  const goods = [
    ['goodL', -140, -8],
    ['goodR', 142, 10],
  ];
  return {
    view: [-260, -460, 260, 30],
    parts: [
      poles.map(([name, x]) => piece(name, pole, { at: [x, 190], place: [x, 230] })),
      keeper,
      piece('desk', desk, { at: [0, 0], place: [0, 96] }),
      goods.map(([name, x, turn]) => piece(name, cards, { at: [x, 186], place: [x, 224], turn })),
      piece('roof', roof, { at: [0, 360], place: [0, 384] }),
    ],
    chains: ['show > wait*'],
    animations: {
      show: [
        land('desk', { height: 620, time: 0.3, heavy: 0.7 }),
        poles.map(([name]) => at(0.12, land(name, { height: 700, time: 0.28, heavy: 0.2 }))),
        at(0.22, [land('roof', { height: 700, time: 0.3 }), settle('roof', 3, 0.5)]),
        track('all', 'y', [0, -80], [0.56, -80], [0.84, 0, 'backOut']),
        zoom('all', [0, 0], [0.56, 0], [0.62, 1]),
        goods.map(([name], i) =>
          at(0.62 + i * 0.1, [
            track(name, 'scaley', [0, 0], [0.26, 1, 'backOut']),
            track(name, 'scalex', [0, 0], [0.26, 1, 'backOut']),
          ]),
        ),
        at(0.86, keeper.wave()),
        length(2.1),
      ],
      wait: [
        keeper.idle(),
        keeper.blink(1.2),
        goods.map(([name], i) => at(i * 0.3, bob(name, 6, { length: 2.1 }))),
        length(2.4),
      ],
    },
  };
}

/** The closed stall: the shutter is down, the sign swings, and the seller sleeps beside it. */
export function closedStall(looks) {
  const keeper = person({ ...looks, place: [-236, 0], size: 0.92 });
  const signs = ['z1', 'z2', 'z3'].map((name, i) =>
    piece(name, emoji('1f4a4', 44 + i * 10), { at: [-170 + i * 30, 196 + i * 44], alpha: 0 }),
  );
  return {
    view: [-330, -460, 260, 30],
    parts: [
      poles.map(([name, x]) => piece(name, pole, { at: [x, 190], place: [x, 230] })),
      piece('shutter', shutter, { at: [0, 352] }),
      piece('desk', desk, { at: [0, 0], place: [0, 96] }),
      piece('board', board, { at: [0, 296] }),
      piece('roof', roof, { at: [0, 360], place: [0, 384] }),
      keeper,
      signs,
    ],
    chains: ['Close1 > Close2*'],
    animations: {
      Close1: [
        track('shutter', 'scaley', [0, 0.04], [0.5, 1.04, 'quadIn'], [0.62, 0.98, 'sineInOut'], [0.72, 1, 'sineInOut']),
        at(0.5, shake('roof', { degrees: 1.4, time: 0.3 })),
        track('board', 'scaley', [0, 0], [0.7, 0], [0.95, 1, 'backOut']),
        at(0.8, settle('board', 12, 0.9)),
        keeper.tilt(10, { hold: 0.5 }),
        length(1.8),
      ],
      Close2: [
        sway('board', 2.5),
        keeper.idle(2.4, 4),
        track('head', 'bend', [0, 0], [0.2, 1], [2.2, 1], [2.4, 0]),
        ['z1', 'z2', 'z3'].map((name, i) => twinkle(name, { from: 0.2 + i * 0.4, length: 1.2 })),
        length(2.4),
      ],
    },
  };
}

// ---- wishes

/**
 * A curtain with violet and blue folds, a moon and stars. "Enter" closes it, "Opening" opens it. The origin is the
 * centre of the screen.
 */
export function wishCurtain() {
  const made = curtains({
    cloth: ['#8C6FE0', '#4A2F9A'],
    second: ['#6B7FE8', '#2F3F9E'],
    medal: 'plum',
    emblem: '1f52e',
    hanging: [
      ['2b50', -250, 320, 110],
      ['1f319', -125, 430, 100],
      ['1f31f', 125, 410, 96],
      ['2b50', 250, 300, 90],
    ],
  });
  return {
    ...made,
    hero: 'Enter',
    chains: ['Enter > Opening'],
    animations: { Enter: made.animations.in, Opening: made.animations.out },
  };
}

const ball = drawing(
  'ball',
  [-136, -136, 272, 272],
  `<radialGradient id="ball" cx=".38" cy=".3" r=".8"><stop offset="0" stop-color="#F3E8FF"/><stop offset=".4" stop-color="#B79CF5"/><stop offset=".8" stop-color="#6B4FC8"/><stop offset="1" stop-color="#4A2F9A"/></radialGradient><circle r="124" fill="url(#ball)"/><circle r="121" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="5"/>`,
);
const glass = drawing(
  'glass',
  [-136, -136, 272, 272],
  '<path d="M-92 -30A98 98 0 0 1 -30 -92" fill="none" stroke="#fff" stroke-opacity=".9" stroke-width="17" stroke-linecap="round"/><circle cx="-98" cy="6" r="8" fill="#fff" fill-opacity=".85"/><path d="M40 104A112 112 0 0 0 104 40" fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="10" stroke-linecap="round"/>',
);
const stand = drawing(
  'stand',
  [-130, -30, 260, 92],
  path('M-84 -22H84L112 40Q112 54 96 54H-96Q-112 54 -112 40z', 'gold', 'c2') +
    rect(-92, -26, 184, 22, 11, 'wood', 'c1') +
    sticker('2b50', 0, 22, 40),
);

/**
 * The wishing ball with a card in it. In "Synthesis" the card spins, disappears and comes back. The origin is the
 * centre of the ball.
 */
export function wishBall() {
  const stars = swarm('star', [star(40), glint, flash, star(30)], { count: 16, seed: 33 });
  const inside = ['in1', 'in2', 'in3', 'in4', 'in5'].map((name, i) => ({
    name,
    angle: (i * 72 * Math.PI) / 180,
    size: 26,
  }));
  const float = [
    bob('card', 12),
    sway('card', 5),
    show('card'),
    spin('sky', 72, 2.4),
    inside.map(({ name }) => pulse(name, 1.25, { length: 2.4 })),
  ];
  return {
    paper: '#5B4557',
    view: [-240, -230, 240, 230],
    parts: [
      piece('halo', glow('#C9A2FF', 'halo'), { scale: 1.9, alpha: 0.8 }),
      piece('stand', stand, { at: [0, -128] }),
      piece('ball', ball),
      joint('sky'),
      inside.map(({ name, angle, size }) =>
        piece(name, star(size), { at: [Math.cos(angle) * 82, Math.sin(angle) * 82], parent: 'sky' }),
      ),
      piece('card', cards, { scale: 1.15, alpha: 0 }),
      piece('light', glow('#FFF3B0', 'light'), { alpha: 0, scale: 1.5 }),
      piece('glass', glass),
      piece('ring', ring, { alpha: 0, scale: 3 }),
      stars,
    ],
    chains: ['CardIn*'],
    animations: {
      CardIn: float,
      Synthesis: [
        show('card'),
        track('sky', 'rotate', [0, 0], [1.5, 1080, 'quadIn'], [2.2, 1440, 'quadOut']),
        track('card', 'rotate', [0, 0], [1.4, 720, 'quadIn']),
        zoom(
          'card',
          [0, 1],
          [1.2, 0.7, 'sineIn'],
          [1.4, 0, 'quadIn'],
          [1.62, 0],
          [1.86, 1.35, 'backOut'],
          [2.2, 1, 'sineInOut'],
        ),
        squeeze(
          'ball',
          [0.5, 1.03, 0.97],
          [1, 0.96, 1.04],
          [1.4, 0.9, 0.9],
          [1.56, 1.14, 1.14],
          [1.8, 0.98, 0.98],
          [2, 1, 1],
        ),
        track('glass', 'scalex', [0, 1], [1.4, 0.9, 'sineIn'], [1.56, 1.14, 'quadOut'], [1.9, 1, 'sineInOut']),
        track('glass', 'scaley', [0, 1], [1.4, 0.9, 'sineIn'], [1.56, 1.14, 'quadOut'], [1.9, 1, 'sineInOut']),
        track('light', 'alpha', [0, 0], [1.3, 0.7, 'quadIn'], [1.5, 1], [2.1, 0]),
        grow('light', 0.4, 1.4, 1.5, 'quadIn'),
        at(1.5, [
          ping('ring', { from: 0.3, to: 1.3, time: 0.5 }),
          stars.burst({ radius: [170, 250], time: 0.9, size: [0.9, 1.5], turn: 260 }),
        ]),
        length(2.4),
      ],
    },
  };
}

/** White light behind a card. The page gives it a colour. */
export function cardGlow() {
  const light = rays({ size: 0.72 });
  const white = (picture) => ({
    ...picture,
    name: `white-${picture.name}`,
    art: { svg: picture.art.svg.replaceAll(/#FFE79A/g, '#FFFFFF') },
  });
  const pale = Object.fromEntries(
    Object.entries(light.slots).map(([name, slot]) => [name, { ...slot, pic: white(slot.pic) }]),
  );
  return {
    paper: '#5B4557',
    view: [-280, -280, 280, 280],
    parts: [{ ...light, slots: pale }, piece('glow', glow('#FFFFFF', 'white-glow'), { scale: 1.7 })],
    chains: ['animation*'],
    animations: { animation: [spin('rays', 360 / 14, 24 / 14), pulse('glow', 1.08, { length: 24 / 14 })] },
  };
}

// ---- icons of buttons

const deck = (shift, turn, colour) =>
  group(
    `translate(${shift} 0) rotate(${turn})`,
    rect(-25, -35, 50, 70, 11, 'milk', 'c1'),
    rect(-20, -30, 40, 60, 8, colour, ''),
  );
const pictures = {
  ball: drawing(
    'icon-ball',
    [-54, -56, 108, 112],
    group('translate(0 -6) scale(.36)', `${ball.art.svg}${glass.art.svg}`) +
      group('translate(0 42) scale(.36)', stand.art.svg) +
      sticker('2b50', 0, -8, 36),
  ),
  pass: drawing(
    'icon-pass',
    [-54, -54, 108, 108],
    deck(-16, -12, 'plum') + deck(14, 9, 'coral') + sticker('1f451', 14, -2, 36),
  ),
  video: drawing(
    'icon-video',
    [-54, -54, 108, 108],
    group('translate(-6 4)', deck(0, -8, 'blue')) + sticker('1f3ac', 14, 14, 56),
  ),
  box: drawing(
    'icon-box',
    [-54, -54, 108, 108],
    deck(-12, -16, 'mint') + deck(16, 12, 'gold') + sticker('1f381', 0, 16, 66),
  ),
  market: drawing(
    'icon-market',
    [-56, -56, 112, 112],
    group(
      'translate(0 44) scale(.25)',
      group('translate(0 -96)', desk.art.svg),
      group('translate(0 -250)', roof.art.svg),
    ) + group('translate(0 -8) scale(.52)', deck(-20, -12, 'plum'), deck(20, 10, 'gold')),
  ),
};
const ways = {
  float: (name) => [bob(name, 7), sway(name, 3)],
  hop: (name) => [at(0.4, hop(name, { height: 12 })), at(1, hop(name, { height: 7 })), length(2.4)],
  shake: (name) => [at(0.3, shake(name, { degrees: 9, times: 4, time: 0.7 })), breathe(name), length(2.4)],
};
/** The icon of a button on the card page. `way` is its movement, such as "hop". */
export function cardIcon(animation, picture, way) {
  return {
    view: [-66, -66, 66, 66],
    parts: [piece('icon', pictures[picture]), piece('glint', glint, { at: [32, 30], alpha: 0 })],
    chains: [`${animation}*`],
    animations: {
      [animation]: [ways[way]('icon'), twinkle('glint', { from: 1.4, length: 0.8, size: 1.2 }), length(2.4)],
    },
  };
}
