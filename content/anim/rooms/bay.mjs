// 月牙湾, the room of the summer cup: a bay at noon. In the finished room it is night, with fireworks.

import { fade } from '#content/anim/moves';
import { track } from '#content/anim/skeleton';
import { drawing, emoji, glow, group, oval, path, rect, sticker } from '#content/art/pictures';
import { bloom, blooms, bulbs, cloud, EXTRA_HEIGHT, EXTRA_WIDTH, waves } from './outdoors.mjs';
import { alive, dawns, hangs, prop, strolls } from './parts.mjs';

const SHORE = 'M-560 210Q-360 96 -120 118T220 214Q400 262 560 190V900H-560z';
const bayAtNoon = drawing(
  'bay',
  [-EXTRA_WIDTH, -EXTRA_HEIGHT, 750 + 2 * EXTRA_WIDTH, 1334 + 2 * EXTRA_HEIGHT],
  group(
    'translate(375 667)',
    `<linearGradient id="noon" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#5CC4F5"/><stop offset=".55" stop-color="#B8ECFF"/><stop offset="1" stop-color="#F2FCFF"/></linearGradient><rect x="-525" y="-827" width="1050" height="760" fill="url(#noon)"/>
<linearGradient id="sea" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#2F9FE0"/><stop offset=".45" stop-color="#4CC8E4"/><stop offset="1" stop-color="#A5F0E4"/></linearGradient>
<linearGradient id="sand" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFE9B8"/><stop offset=".5" stop-color="#FBD596"/><stop offset="1" stop-color="#EDB977"/></linearGradient>`,
    cloud(-230, -420, 1),
    cloud(210, -500, 1.15),
    cloud(30, -300, 0.7),
    cloud(-470, -300, 1),
    cloud(480, -330, 1),
    '<path d="M-525 -96Q-420 -150 -330 -116T-190 -92V-70H-525z" fill="#8CCDB4"/><path d="M250 -86Q330 -128 420 -104T525 -112V-70H250z" fill="#9BD6C4"/>',
    '<rect x="-525" y="-84" width="1050" height="420" fill="url(#sea)"/>',
    waves('M-470 -40h80M-300 -52h60M-90 -36h110M120 -54h70M300 -30h100M-420 10h60M-210 22h90M40 6h70M230 30h120', 0.6),
    waves('M-480 70h110M-150 62h80M90 84h130M360 96h90', 0.45),
    `<path d="M-560 186Q-360 72 -120 94T220 190Q400 238 560 166V400H-560z" fill="#fff" fill-opacity=".8"/><path d="${SHORE}" fill="#E9C58B"/>`,
    `<g transform="translate(0 18)"><path d="${SHORE}" fill="url(#sand)"/></g>`,
    '<g fill="#D9A566" fill-opacity=".45"><circle cx="-300" cy="300" r="4"/><circle cx="-90" cy="360" r="5"/><circle cx="130" cy="330" r="4"/><circle cx="310" cy="420" r="5"/><circle cx="-210" cy="520" r="5"/><circle cx="40" cy="560" r="4"/><circle cx="240" cy="600" r="5"/><circle cx="-330" cy="640" r="5"/></g>',
    '<path d="M-360 470q40 -14 80 0t80 0M140 690q40 -14 80 0t80 0M-250 760q40 -14 80 0t80 0" fill="none" stroke="#D9A566" stroke-opacity=".4" stroke-width="6" stroke-linecap="round"/>',
    sticker('1f41a', -318, 240, 44),
    sticker('1f980', 300, 560, 56),
    sticker('1f31e', -96, -452, 130),
  ),
  { scale: 1.2, whole: true },
);

// ---- on the water

const raft = drawing(
  'raft',
  [-150, -70, 300, 90],
  '<ellipse cx="0" cy="2" rx="146" ry="14" fill="#1D7FC0" fill-opacity=".35"/>' +
    [-120, 108].map((x) => rect(x, -62, 14, 60, 7, 'wood', 'c1')).join('') +
    rect(-140, -26, 280, 28, 12, 'wood') +
    '<path d="M-84 -24v22M-28 -24v22M28 -24v22M84 -24v22" stroke="#7C4330" stroke-opacity=".45" stroke-width="4"/>' +
    [-30, 0, 30].map((x) => rect(x - 11, -56, 22, 34, 6, x ? 'coral' : 'gold', 'c1')).join(''),
);
/** The night sky and sea, behind all furniture. */
const night = drawing(
  'bay-night',
  [-560, -940, 1120, 1130],
  `<filter id="far" x="-10%" y="-10%" width="120%" height="120%"><feGaussianBlur stdDeviation="14"/></filter><linearGradient id="midnight" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#1B1E5E" stop-opacity=".96"/><stop offset=".7" stop-color="#4A4FA8" stop-opacity=".86"/><stop offset="1" stop-color="#5E8FCB" stop-opacity="0"/></linearGradient><rect x="-560" y="-940" width="1120" height="1080" fill="url(#midnight)" filter="url(#far)"/>` +
    [-420, -330, -240, -110, -30, 70, 190, 300, 410, -180, 130, 370]
      .map(
        (x, i) =>
          `<circle cx="${x}" cy="${-860 + ((i * 97) % 420)}" r="${3 + (i % 3)}" fill="#FFF6CF" fill-opacity=".9"/>`,
      )
      .join(''),
  { scale: 0.5, whole: true },
);

// ---- the lighthouse on its rock

const rock = drawing(
  'rock',
  [-130, -74, 260, 90],
  '<ellipse cx="0" cy="4" rx="126" ry="12" fill="#1D7FC0" fill-opacity=".35"/>' +
    path('M-112 0Q-118 -36 -76 -40Q-56 -68 -10 -60Q40 -72 66 -44Q112 -40 114 0z', '#B7A9BE', 'c2') +
    path('M-70 0Q-66 -24 -36 -22Q-10 -34 10 0z', '#D5CADA', 'c1'),
);
const tower = drawing(
  'tower',
  [-64, -266, 128, 274],
  path('M-46 0L-34 -256H34L46 0Q0 12 -46 0z', 'milk', 'c3') +
    '<clipPath id="tower"><path d="M-46 0L-34 -256H34L46 0Q0 12 -46 0z"/></clipPath><g clip-path="url(#tower)" fill="#F2605C" fill-opacity=".92"><path d="M-60 -60Q0 -44 60 -60V-112Q0 -96 -60 -112z"/><path d="M-60 -166Q0 -152 60 -166V-216Q0 -202 -60 -216z"/></g>' +
    rect(-14, -44, 28, 46, 13, 'wood', 'c1') +
    oval(0, -138, 10, 12, '#7CC9FF', 'c1'),
);
const lantern = drawing(
  'lantern-house',
  [-58, -104, 116, 112],
  rect(-50, -16, 100, 16, 8, 'dark', 'c1') +
    rect(-28, -60, 56, 46, 8, '#FFF3B0', 'c1') +
    '<path d="M-10 -58v42M10 -58v42" stroke="#6E3C3A" stroke-width="4"/>' +
    path('M-42 -58Q-34 -92 0 -96Q34 -92 42 -58z', 'coral', 'c1') +
    oval(0, -98, 7, 7, 'gold', 'c1'),
);
const beam = drawing(
  'beam',
  [-330, -80, 660, 160],
  '<filter id="mist" x="-10%" y="-30%" width="120%" height="160%"><feGaussianBlur stdDeviation="7"/></filter><linearGradient id="left" x1="1" x2="0"><stop offset="0" stop-color="#FFF6B8" stop-opacity=".95"/><stop offset="1" stop-color="#FFF6B8" stop-opacity="0"/></linearGradient><linearGradient id="right"><stop offset="0" stop-color="#FFF6B8" stop-opacity=".95"/><stop offset="1" stop-color="#FFF6B8" stop-opacity="0"/></linearGradient><g filter="url(#mist)"><path d="M0 -10L-320 -62V62L0 10z" fill="url(#left)"/><path d="M0 -10L320 -62V62L0 10z" fill="url(#right)"/></g>',
  { scale: 0.6, whole: true },
);
/** The loop that turns the beam of the lighthouse. */
const sweeps = {
  lasts: 4.8,
  moves: (bone) =>
    track(
      bone,
      'scalex',
      [0, 1],
      [1.2, 0.08, 'sineInOut'],
      [2.4, 1, 'sineInOut'],
      [3.6, 0.08, 'sineInOut'],
      [4.8, 1, 'sineInOut'],
    ),
};

// ---- on the sand

const hammock = drawing(
  'hammock',
  [-132, -96, 264, 106],
  '<path d="M-126 -88L-84 -52M126 -88L84 -52" stroke="#B66F42" stroke-width="6" stroke-linecap="round"/>' +
    path('M-92 -60Q0 -14 92 -60Q78 4 0 6T-92 -60z', 'blue', 'c2') +
    '<path d="M-62 -42Q-52 -8 -36 0M-22 -32Q-18 -4 -10 4M22 -32Q18 -4 10 4M62 -42Q52 -8 36 0" stroke="#fff" stroke-opacity=".8" stroke-width="8" fill="none" stroke-linecap="round"/>' +
    path('M-88 -62Q0 -22 88 -62Q80 -44 0 -26T-88 -62z', '#2E77C4', 'c1'),
);
const straw = (x, y, width, height) =>
  path(
    `M${x} ${y}H${x + width}L${x + width + 8} ${y + height - 12}${Array.from({ length: 12 }, (_, i) => {
      const step = (width + 16) / 12;
      const right = x + width + 8 - i * step;
      return `L${right - step / 2} ${y + height}L${right - step} ${y + height - 12}`;
    }).join('')}z`,
    '#F0C46A',
    'c1',
  );
const counter = drawing(
  'beach-counter',
  [-160, -126, 320, 136],
  [-138, 122].map((x) => rect(x, -104, 18, 104, 8, 'wood', 'c1')).join('') +
    straw(-136, -88, 272, 78) +
    rect(-152, -114, 304, 30, 14, 'wood') +
    '<path d="M-130 -100H130" stroke="#fff" stroke-opacity=".35" stroke-width="6" stroke-linecap="round"/>',
);
const thatch = drawing(
  'thatch',
  [-186, -330, 372, 336],
  [-148, 136].map((x) => rect(x, -250, 14, 250, 7, 'wood', 'c1')).join('') +
    path(
      'M-172 -222Q-120 -306 0 -316T172 -222Q150 -206 130 -222T88 -222T44 -222T0 -222T-44 -222T-88 -222T-130 -222T-172 -222z',
      '#F0C46A',
      'c3',
    ) +
    '<path d="M-120 -248Q-80 -290 -20 -300M20 -300Q84 -290 122 -248M-60 -244Q-40 -276 0 -288Q40 -276 60 -244" stroke="#C98A3C" stroke-opacity=".6" stroke-width="5" fill="none" stroke-linecap="round"/>',
);
const flags = drawing(
  'bay-flags',
  [-150, -12, 300, 70],
  '<path d="M-140 0Q0 44 140 0" fill="none" stroke="#7C4330" stroke-width="4"/>' +
    ['coral', 'gold', 'blue', 'leaf', 'pink', 'gold', 'coral']
      .map((colour, i) => {
        const x = (i - 3) * 40;
        const y = 22 * (1 - (x / 140) ** 2);
        return path(`M${x - 15} ${y}H${x + 15}L${x} ${y + 30}z`, colour, 'c1');
      })
      .join(''),
);

export const bay = {
  folder: 'remote/-cuproom',
  walls: bayAtNoon,
  objects: {
    stage: {
      spot: [-176, 66],
      levels: [
        [[raft, [0, 0], { entry: 'pop' }]],
        [-112, -40, 40, 112].map((x) => [emoji('1f3ee', 58), [x, x % 56 ? 56 : 66], hangs]),
        [
          [night, [176, -66], { ...dawns, z: 1 }],
          [bloom('gold', '#FFD45C'), [-40, 330], { ...dawns, alpha: 0, z: 2, idle: blooms(0.2) }],
          [bloom('pink', '#FF8FC0'), [120, 420], { ...dawns, alpha: 0, z: 2, idle: blooms(1.4) }],
          [bloom('mint', '#7FF0D0'), [20, 520], { ...dawns, alpha: 0, z: 2, scale: 1.2, idle: blooms(2.6) }],
          [prop('1f386', 84), [0, 44], { entry: 'pop' }],
        ],
      ],
    },
    tower: {
      spot: [196, 40],
      levels: [
        [[rock, [0, 0], { entry: 'pop' }]],
        [[tower, [0, 44]]],
        [[lantern, [0, 296]]],
        [
          [beam, [0, 334], { ...dawns, alpha: 0.9, z: 25, idle: sweeps }],
          [glow('#FFF3A0', 'bay-light'), [0, 334], { entry: 'pop', idle: 'shine', alpha: 0.9 }],
          [emoji('1f4a1', 34), [0, 334], { entry: 'pop' }],
        ],
      ],
    },
    hammock: {
      spot: [-146, -176],
      levels: [
        [
          [prop('1f334', 280), [-118, 0], { idle: 'hang' }],
          [prop('1f334', 240), [124, 10], { idle: 'hang' }],
        ],
        [[hammock, [0, 72], { entry: 'drop', idle: 'hang' }]],
        [
          [prop('1f408', 96), [0, 92], alive],
          [
            prop('1f4a4', 40),
            [64, 168],
            { entry: 'pop', idle: { lasts: 2.4, moves: (bone) => fade(bone, 1, 0.2, 2) } },
          ],
        ],
      ],
    },
    bar: {
      spot: [140, -350],
      levels: [
        [[counter, [0, 0]]],
        [
          [prop('1f9ca', 54), [-96, 112]],
          [prop('1f964', 62), [-36, 112]],
          [prop('1f379', 62), [24, 112]],
          [prop('1f965', 58), [88, 112]],
        ],
        [
          [thatch, [0, 0], { z: 5 }],
          [flags, [0, 216], { entry: 'drop', idle: 'hang' }],
        ],
        [
          [bulbs, [0, 222], { entry: 'drop', idle: 'hang' }],
          [prop('1f99c', 74), [150, 300], { entry: 'pop', idle: strolls(2.4, -10, { turns: false }) }],
        ],
      ],
    },
  },
};
