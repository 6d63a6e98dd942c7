// 月下小亭, a pavilion by the river at night, with fireworks. The player furnishes it in an event.
import { drawing, emoji, glow, group, kit, oval, path, rect, sticker } from '#content/art/pictures';
import { bloom, blooms, bulbs, EXTRA_HEIGHT, EXTRA_WIDTH } from './outdoors.mjs';
import { alive, dawns, hangs, prop } from './parts.mjs';

const BANK = 'M-560 330Q-430 262 -290 292T-20 322T250 272Q420 238 560 300V900H-560z';
/** Draws distant objects in the colours of the night. */
const dusky = (...pictures) =>
  `<filter id="dusk" color-interpolation-filters="sRGB"><feColorMatrix type="matrix" values=".42 .1 .1 0 .04  .08 .44 .12 0 .09  .12 .14 .62 0 .2  0 0 0 1 0"/></filter><g filter="url(#dusk)">${pictures.join('')}</g>`;
const star = (x, y, size) =>
  `<path d="M${x} ${y - size}Q${x} ${y} ${x + size} ${y}Q${x} ${y} ${x} ${y + size}Q${x} ${y} ${x - size} ${y}Q${x} ${y} ${x} ${y - size}z"/>`;

const night = drawing(
  'moonlight',
  [-EXTRA_WIDTH, -EXTRA_HEIGHT, 750 + 2 * EXTRA_WIDTH, 1334 + 2 * EXTRA_HEIGHT],
  group(
    'translate(375 667)',
    `<linearGradient id="evening" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#33307F"/><stop offset=".45" stop-color="#6A5CC4"/><stop offset=".8" stop-color="#C79AE0"/><stop offset="1" stop-color="#FFC9C4"/></linearGradient><rect x="-525" y="-827" width="1050" height="900" fill="url(#evening)"/>
<linearGradient id="stream" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#A99BE8"/><stop offset=".35" stop-color="#6C78D8"/><stop offset="1" stop-color="#3D55B4"/></linearGradient>
<linearGradient id="grass" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#6CC09A"/><stop offset="1" stop-color="#2F7F7C"/></linearGradient>
<radialGradient id="halo"><stop offset=".3" stop-color="#FFF3C4" stop-opacity=".75"/><stop offset="1" stop-color="#FFF3C4" stop-opacity="0"/></radialGradient>`,
    `<g fill="#FFF6CF">${[
      [-440, -700, 10],
      [-300, -560, 8],
      [-250, -690, 12],
      [-140, -430, 9],
      [-60, -600, 8],
      [10, -720, 11],
      [60, -470, 7],
      [300, -650, 10],
      [330, -300, 8],
      [440, -500, 12],
      [-330, -330, 9],
      [-470, -420, 8],
    ]
      .map(([x, y, size]) => star(x, y, size))
      .join('')}</g>`,
    '<circle cx="190" cy="-440" r="210" fill="url(#halo)"/>',
    oval(190, -440, 92, 92, '#FFF0B8', 'c3'),
    '<g fill="#F2D58C" fill-opacity=".7"><circle cx="160" cy="-468" r="17"/><circle cx="222" cy="-420" r="12"/><circle cx="178" cy="-398" r="9"/></g>',
    '<g fill="#fff" fill-opacity=".3"><path d="M-470 -236q8 -34 46 -30q18 -38 60 -22q40 -8 44 30q30 4 26 22z"/><path d="M268 -196q8 -26 36 -22q14 -30 48 -18q32 -6 36 24q24 4 20 16z"/></g>',
    path('M-560 74Q-430 -66 -270 -18T-20 10Q90 -44 210 -26T560 34V160H-560z', '#7C6FC6', 'c2'),
    dusky(
      sticker('1f333', -330, 14, 190),
      sticker('1f333', -214, 40, 120),
      sticker('1f333', 336, 22, 180),
      sticker('1f333', 240, 46, 110),
    ),
    '<rect x="-525" y="84" width="1050" height="330" fill="url(#stream)"/>',
    '<g stroke="#FFF0B8" stroke-linecap="round" stroke-width="9" stroke-opacity=".75"><path d="M150 108h80M164 136h64M136 164h96M172 192h44M148 220h76"/></g>',
    '<path d="M-480 120h90M-330 160h70M-120 130h110M-440 230h80M-60 200h90M-240 262h80M330 150h110M400 214h80M300 250h70" stroke="#fff" stroke-opacity=".35" stroke-width="6" stroke-linecap="round"/>',
    `<path d="${BANK}" fill="#2B6A78" transform="translate(0 -10)"/>`,
    path(BANK, 'url(#grass)', ''),
    '<path d="M-560 334Q-430 266 -290 296T-20 326T250 276Q420 242 560 304" fill="none" stroke="#C9F5D4" stroke-opacity=".5" stroke-width="8"/>',
    '<g fill="none" stroke="#BDF0C8" stroke-opacity=".4" stroke-width="6" stroke-linecap="round"><path d="M-300 430q8 -18 2 -30M-286 430q2 -16 14 -24M300 470q-6 -18 2 -30M314 470q2 -14 14 -20M-120 640q8 -18 2 -30M-106 640q2 -16 14 -24M250 690q8 -18 2 -30M264 690q2 -16 14 -24"/></g>',
    sticker('1f33e', -338, 300, 92),
    sticker('1f33e', 352, 286, 84),
    ...[
      ['1f338', -306, 560, 46],
      ['1f338', -252, 596, 34],
      ['1f338', 300, 540, 40],
      ['1f344', 330, 610, 48],
    ].map((flower) => sticker(...flower)),
  ),
  { scale: 1.2, whole: true },
);

// ---- the pavilion

const posts = [-132, -58, 40, 114];
const pavilion = drawing(
  'moon-pavilion',
  [-200, -398, 400, 412],
  path('M-164 -6H164Q172 14 150 14H-150Q-172 14 -164 -6z', '#5E4A9C', 'c1') +
    rect(-160, -36, 320, 34, 15, 'milk') +
    posts.map((x) => rect(x, -232, 20, 202, 9, 'milk', 'c1')).join('') +
    rect(-132, -98, 266, 14, 7, 'mint', 'c1') +
    [-104, -84, -28, -8, 12, 70, 90].map((x) => rect(x, -88, 9, 52, 4, 'mint', 'c1')).join('') +
    path(
      'M-186 -212Q-150 -236 -122 -272Q-70 -330 0 -336Q70 -330 122 -272Q150 -236 186 -212Q176 -196 158 -206Q132 -190 106 -206Q80 -190 54 -206Q27 -190 0 -206Q-27 -190 -54 -206Q-80 -190 -106 -206Q-132 -190 -158 -206Q-176 -196 -186 -212z',
      'plum',
      'c3',
    ) +
    '<path d="M-96 -222Q-70 -296 -14 -326M96 -222Q70 -296 14 -326M0 -222V-326" stroke="#fff" stroke-opacity=".35" stroke-width="6" fill="none" stroke-linecap="round"/>' +
    oval(0, -342, 15, 13, 'gold', 'c1') +
    path('M10 -392A24 24 0 1 0 20 -356A19 19 0 1 1 10 -392z', 'gold', 'c1'),
);

// ---- on the water

const lily = drawing(
  'lily-leaf',
  [-70, -26, 140, 52],
  oval(0, 4, 64, 18, '#2B3E92', '') + path('M0 0L54 -13A62 20 0 1 0 62 2z', 'leaf', 'c1'),
);
const raft = drawing(
  'rocket-raft',
  [-112, -74, 224, 92],
  '<ellipse cx="0" cy="4" rx="106" ry="12" fill="#2B3E92" fill-opacity=".6"/>' +
    rect(-98, -22, 196, 24, 11, 'wood') +
    [
      [-56, 'coral'],
      [0, 'gold'],
      [56, 'mint'],
    ]
      .map(([x, colour]) => rect(x - 17, -66, 34, 48, 9, colour, 'c1') + rect(x - 17, -46, 34, 9, 2, '#fff', ''))
      .join(''),
);

export const moonlight = {
  folder: 'remote/-activityroom',
  walls: night,
  objects: {
    rockets: {
      spot: [-150, -106],
      levels: [
        [
          [raft, [0, 0], { entry: 'pop', idle: 'sway' }],
          [bloom('gold', '#FFD45C'), [-40, 350], { ...dawns, alpha: 0, z: 2, idle: blooms(0.2) }],
          [bloom('pink', '#FF8FC0'), [110, 470], { ...dawns, alpha: 0, z: 2, idle: blooms(1.4) }],
          [bloom('mint', '#7FF0D0'), [-70, 580], { ...dawns, alpha: 0, z: 2, scale: 1.2, idle: blooms(2.6) }],
        ],
      ],
    },
    pavilion: {
      spot: [104, -190],
      levels: [
        [[pavilion, [0, 0]]],
        [
          [bulbs, [0, 206], hangs],
          [emoji('1f3ee', 72), [-150, 168], hangs],
          [emoji('1f3ee', 72), [150, 168], hangs],
        ],
      ],
    },
    lilies: {
      spot: [-226, -236],
      levels: [
        [
          [lily, [-70, 46], { entry: 'pop', scale: 0.9 }],
          [prop('1fab7', 84), [-70, 40], alive],
          [lily, [66, 30], { entry: 'pop' }],
          [prop('1fab7', 104), [66, 22], alive],
          [
            glow('#FFE9A0', 'lily-light'),
            [66, 70],
            { entry: 'pop', idle: 'shine', alpha: 0.7, scale: 0.8, z: 1, secret: true },
          ],
        ],
      ],
    },
    tea: {
      spot: [60, -430],
      levels: [
        [
          [
            kit('rug', {}, { name: 'moon-cloth', wrap: (svg) => svg.replaceAll('#8FDCC8', '#B79BEA') }),
            [0, 0],
            { entry: 'unroll', scale: 0.7 },
          ],
          [prop('1fad6', 100), [-48, 4]],
          [prop('1f96e', 66), [40, 14]],
          [prop('1f375', 58), [92, -10]],
        ],
      ],
    },
  },
};
