// Pictures of the loading screen, and of the picnic cloth that surrounds the game on wide screens.
import { drawing, group, kit, lettered, type Picture, placed, rect, sticker } from './pictures';

/** White rays in the sky. */
const beams = Array.from({ length: 16 }, (_, i) => {
  const [from, to] = [i, i + 0.42].map((turn) => (turn * Math.PI) / 8);
  const far = 1400;
  const corner = (angle = 0) => `${Math.round(Math.cos(angle) * far)} ${Math.round(Math.sin(angle) * far)}`;
  return `<path d="M0 0L${corner(from)}L${corner(to)}z" fill="#fff" fill-opacity=".13"/>`;
});

const cloud = (x: number, y: number, size: number, alpha = 0.94) =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="#fff" fill-opacity="${alpha}"><path d="M-58 24A24 24 0 0 1 -52 -22A32 32 0 0 1 4 -38A27 27 0 0 1 42 -18A22 22 0 0 1 54 24z"/></g>`;

const flowers: readonly (readonly [code: string, x: number, y: number, size: number])[] = [
  ['1f33c', 40, 874, 56],
  ['1f337', 92, 898, 56],
  ['1f33b', 18, 972, 66],
  ['1f340', 120, 1000, 36],
  ['1f337', 30, 1118, 60],
  ['1f340', 80, 1216, 40],
  ['1f33c', 660, 908, 58],
  ['1f337', 706, 876, 56],
  ['1f340', 620, 988, 36],
  ['1f33c', 690, 1020, 58],
  ['1f33c', 676, 1158, 60],
  ['1f337', 706, 1270, 56],
  ['1f33c', 50, 1330, 60],
  ['1f33b', -76, 1180, 60],
  ['1f337', 826, 1090, 56],
  ['1f340', -60, 930, 40],
  ['1f340', 640, 1400, 40],
  ['1f337', 90, 1450, 56],
];

/** The cottage and the kiosk. */
export const startScene: Picture = drawing(
  'start-scene',
  [-504, -850, 1008, 1700],
  group(
    'translate(-375 -667)',
    `<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#63C2FF"/><stop offset="1" stop-color="#E4FAFF"/></linearGradient>
<linearGradient id="grass" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#B5E86E"/><stop offset=".6" stop-color="#4FB04A"/></linearGradient>
<linearGradient id="sand" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#F9E3B6"/><stop offset="1" stop-color="#EBBE82"/></linearGradient>
<rect x="-130" y="-190" width="1010" height="1000" fill="url(#sky)"/>`,
    group('translate(373 386)', ...beams),
    cloud(90, 450, 1.05),
    cloud(654, 496, 1.22),
    cloud(628, 72, 0.95, 0.6),
    cloud(112, 56, 0.8, 0.5),
    '<path d="M-130 808Q180 700 420 760T880 730V900H-130z" fill="#CFEFA4"/>',
    sticker('1f333', 58, 664, 196),
    sticker('1f333', 706, 668, 184),
    '<path d="M-130 818Q200 764 375 782T880 786V1530H-130z" fill="url(#grass)"/>',
    '<path d="M196 826C250 860 320 900 305 960C290 1040 170 1200 90 1334L0 1530H790L691 1334C620 1200 540 1090 483 960C450 880 340 850 262 826z" fill="url(#sand)"/>',
    placed(kit('cottage'), 277, 830),
    placed(kit('kiosk'), 560, 846),
    ...flowers.map(([code, x, y, size]) => sticker(code, x, y, size)),
  ),
  { scale: 1.2, whole: true },
);

const BADGE = [0, 0, 88, 112] as const;
const badgeText = lettered('适龄提示', 44, 98, 17, '#6E4A5B');

/** Badges with the minimum age of players. */
export const ageBadges = {
  age_prompt_8: drawing('age_prompt_8', BADGE, group('', placed(kit('age-8'), 44, 56), badgeText)),
  age_prompt_12: drawing(
    'age_prompt_12',
    BADGE,
    group(
      '',
      `<rect y="4" width="88" height="108" rx="20" fill="#4A2A3C" fill-opacity=".2"/>`,
      rect(0, 0, 88, 108, 20, '#fff', ''),
      '<linearGradient id="twelve" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#84D6FF"/><stop offset="1" stop-color="#35A2F2"/></linearGradient>',
      rect(6, 6, 76, 64, 15, 'url(#twelve)', ''),
      lettered('12+', 44, 51, 36, '#fff'),
      badgeText,
    ),
  ),
} satisfies { [name: string]: Picture };

const things: readonly (readonly [code: string, x: number, y: number, size: number])[] = [
  ['1f9fa', 120, 150, 168],
  ['1f353', 316, 80, 62],
  ['1f33c', 420, 236, 72],
  ['1f96a', 250, 372, 116],
  ['1f41e', 70, 366, 44],
  ['1f338', 96, 560, 64],
  ['1f452', 372, 590, 150],
  ['1f342', 236, 690, 62],
  ['1f36a', 84, 800, 92],
  ['1f375', 330, 846, 104],
  ['1f33c', 196, 912, 52],
];

/** Things on the picnic cloth around the game, for wide screens. The web page repeats the picture. */
export const clothThings: Picture = drawing(
  'cloth-things',
  [0, 0, 480, 960],
  things.map(([code, x, y, size]) => sticker(code, x, y, size)).join(''),
  { scale: 1, whole: true },
);
