// 河边小亭, a pavilion by the river, which the player furnishes in an event.
import { drawing, emoji, group, kit, oval, path, rect, sticker } from '#content/art/pictures';
import { hangs, prop } from './parts.mjs';

/**
 * Extra width and height of the background on each side, beyond 750 x 1334. Tablets show more at the sides, tall phones
 * more above and below.
 */
const [EXTRA_WIDTH, EXTRA_HEIGHT] = [150, 160];
/**
 * The background. It is drawn around the centre of the screen, then moved so that the origin is the upper left corner
 * of the screen.
 */
const meadow = drawing(
  'riverside',
  [-EXTRA_WIDTH, -EXTRA_HEIGHT, 750 + 2 * EXTRA_WIDTH, 1334 + 2 * EXTRA_HEIGHT],
  group(
    'translate(375 667)',
    `<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8FD8FF"/><stop offset=".5" stop-color="#EAFBFF"/></linearGradient><rect x="-525" y="-827" width="1050" height="1494" fill="url(#air)"/>
<linearGradient id="river" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8ED8FF"/><stop offset="1" stop-color="#4FA9EE"/></linearGradient>`,
    oval(-270, 130, 360, 170, '#BDE7A0', 'c3'),
    oval(290, 140, 390, 190, '#A4DE8C', 'c3'),
    '<rect x="-525" y="110" width="1050" height="260" fill="url(#river)"/><path d="M-480 190h70M-330 170h90M-120 220h120M120 160h100M220 260h110M-260 290h70M410 200h80" stroke="#fff" stroke-opacity=".6" stroke-width="7" stroke-linecap="round"/>',
    path('M-560 366Q-420 352 -340 318Q-170 250 20 300T420 270Q500 262 560 280V900H-560z', 'leaf', ''),
    '<path d="M-560 374Q-420 360 -340 326Q-170 258 20 308T420 278Q500 270 560 288" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="9"/>',
    sticker('2600-fe0f', 230, -500, 150),
    sticker('2601-fe0f', -210, -470, 200),
    sticker('1f333', -300, 40, 210),
    sticker('1f333', 320, 50, 180),
  ),
  { scale: 1.2, whole: true },
);
const pavilion = drawing(
  'pavilion',
  [-190, -372, 380, 384],
  rect(-150, -34, 300, 34, 14, 'milk') +
    [-128, -46, 30, 112].map((x) => rect(x, -232, 18, 204, 8, 'wood', 'c1')).join('') +
    rect(-128, -92, 258, 16, 8, 'wood', 'c1') +
    path(
      'M-176 -214L-40 -318H40L176 -214Q184 -198 166 -196H-166Q-184 -198 -176 -214z',
      'coral',
      'c3',
      'stroke-linejoin="round"',
    ) +
    oval(0, -336, 18, 22, 'gold'),
);

export const riverside = {
  folder: 'remote/-activityroom',
  walls: meadow,
  objects: {
    boat: { spot: [-150, -10], levels: [[[prop('26f5', 190), [0, 0], { entry: 'pop', idle: 'sway' }]]] },
    pavilion: {
      spot: [90, -190],
      levels: [[[pavilion, [0, 0]]], [-96, 96].map((x) => [emoji('1f3ee', 74), [x, 164], hangs])],
    },
    prints: {
      spot: [-210, -270],
      levels: [
        [
          [-60, 0, 20],
          [0, 34, -10],
          [58, 14, 24],
        ].map(([x, y, turn]) => [emoji('1f43e', 64), [x, y], { entry: 'pop', turn }]),
      ],
    },
    picnic: {
      spot: [60, -420],
      levels: [
        [
          [
            kit('rug', {}, { name: 'cloth', wrap: (svg) => svg.replaceAll('#8FDCC8', '#FFA08C') }),
            [0, 0],
            { entry: 'unroll', scale: 0.7 },
          ],
          [prop('1f9fa', 108), [-40, 0]],
          [prop('1f349', 70), [56, -6]],
        ],
      ],
    },
  },
};
