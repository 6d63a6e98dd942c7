// Pictures of the dumpling event: dough, dumplings, and the kitchen.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, group, oval, type Picture, path, rect, sticker } from './pictures';
import { scenery } from './scenery';

const SHADE =
  '<filter id="fall" x="-20%" y="-20%" width="140%" height="150%" color-interpolation-filters="sRGB"><feGaussianBlur in="SourceAlpha" stdDeviation="1.4"/><feOffset dy="3.5" result="low"/><feFlood flood-color="#4A2A3C" flood-opacity=".6"/><feComposite in2="low" operator="in" result="shade"/><feMerge><feMergeNode in="shade"/><feMergeNode in="SourceGraphic"/></feMerge></filter>';
/** Draws a picture in the style of an item on the board: with a shadow, in a square of 96 pixels. */
const lying = (name: string, ...pieces: readonly string[]): Picture =>
  drawing(name, [-48, -48, 96, 96], `${SHADE}<g filter="url(#fall)">${pieces.join('')}</g>`, { whole: true });

const ball = (x: number, y: number, size: number, colour = 'milk') =>
  oval(x, y, size, size * 0.94, colour, 'c2') +
  `<ellipse cx="${x - size * 0.34}" cy="${y - size * 0.4}" rx="${size * 0.24}" ry="${size * 0.15}" fill="#fff" fill-opacity=".9"/>`;

const bowl = (colour: string) =>
  oval(0, -8, 41, 14, '#FFF3DC', '') +
  ball(-21, -12, 15) +
  ball(21, -12, 15, 'leaf') +
  ball(0, -19, 16, 'pink') +
  path('M-44 -8Q0 10 44 -8Q42 34 17 38H-17Q-42 34 -44 -8z', colour, 'c2') +
  rect(-18, 33, 36, 9, 4, colour, 'c1') +
  '<path d="M-30 9Q0 20 30 9" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="4" stroke-linecap="round" stroke-dasharray="1 11"/>';

/** Dough with sesame filling. The player makes dumplings from it. */
export const dough = lying(
  'dough',
  oval(0, 2, 42, 37, 'milk', 'c2'),
  oval(3, 0, 21, 17, 'dark', 'c1'),
  [
    [-4, -4],
    [8, 2],
    [3, -8],
    [12, -6],
  ]
    .map(([x = 0, y = 0]) => `<circle cx="${x}" cy="${y}" r="2" fill="#FFE0B5"/>`)
    .join(''),
);

const ball1 = lying('dumpling', ball(0, 0, 33));
const pair = lying('dumpling-pair', ball(-18, -9, 25), ball(17, 12, 25, 'pink'));
const three = lying('dumplings-three', ball(0, -20, 23), ball(-21, 15, 23, 'pink'), ball(22, 15, 23, 'leaf'));
export const fullBowl = lying('dumpling-bowl', group('translate(0 2)', bowl('coral')));

/** A pot with dumplings. `steam` is drawn above it. */
export const pot = drawing(
  'dumpling-pot',
  [-104, -84, 208, 168],
  `${rect(-60, 58, 120, 20, 9, 'dark', 'c1')}${rect(-102, -14, 36, 20, 10, 'dark', 'c1')}${rect(66, -14, 36, 20, 10, 'dark', 'c1')}` +
    `${oval(0, -26, 82, 26, '#FFF3DC', '')}${ball(-44, -34, 23)}${ball(46, -34, 23, 'leaf')}${ball(2, -44, 25, 'pink')}${ball(-18, -24, 21)}${ball(24, -24, 21)}` +
    path('M-84 -28Q0 8 84 -28L76 44Q72 66 48 66H-48Q-72 66 -76 44z', 'blue', 'c3') +
    '<path d="M-62 6Q0 34 62 6" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="6" stroke-linecap="round"/>',
);
export const steam = drawing(
  'dumpling-steam',
  [-34, -34, 68, 68],
  '<radialGradient id="puff"><stop offset="0" stop-color="#fff" stop-opacity=".85"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient><circle r="34" fill="url(#puff)"/>',
  { scale: 1, whole: true },
);

const steamer = drawing(
  'dumpling-steamer',
  [-74, -84, 148, 156],
  [0, 1]
    .map((i) => {
      const y = 40 - i * 46;
      return (
        rect(-66, y - 22, 132, 46, 14, 'wood', 'c2') +
        `<path d="M-58 ${y - 8}H58M-58 ${y + 8}H58" stroke="#8A5230" stroke-opacity=".4" stroke-width="4" stroke-linecap="round"/>`
      );
    })
    .join('') +
    oval(0, -30, 62, 17, '#FFE9C4', '') +
    ball(-28, -40, 20) +
    ball(28, -40, 20) +
    ball(0, -46, 21, 'pink'),
);

const counter = drawing(
  'dumpling-counter',
  [-366, -26, 732, 60],
  `${rect(-356, -8, 712, 38, 14, '#A5532F', '')}${rect(-362, -24, 724, 38, 16, 'wood', 'c2')}`,
);
const lantern = drawing('dumpling-lantern', [-40, -44, 80, 88], sticker('1f3ee', 0, 0, 80));

export const dumplingAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-merge/yuanxiao/icon_merge_items': {
    frames: {
      'yuanxiao/item_yuanxiao_ball': ball1,
      'yuanxiao/item_yuanxiao_pair': pair,
      'yuanxiao/item_yuanxiao_three': three,
      'yuanxiao/item_yuanxiao_bowl': fullBowl,
    },
  },
  'remote/-activity/-yuanxiao/board/textures/texture': {
    frames: {
      ball: ball1,
      pair,
      three,
      bowl: fullBowl,
      steamer,
      counter,
      lantern,
      ground: ground('dumplings', ['#FFD9C2', '#F58E78']),
      ...scenery.kitchen,
    },
  },
};
