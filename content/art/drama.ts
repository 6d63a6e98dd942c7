// Pictures of the short drama: its cover, and lines of its characters.
import type { AtlasPlan } from './AtlasPlan';
import { friend } from './cards/friends';
import { fade } from './passes';
import { drawing, glow, group, inner, kit, lettered, type Picture, placed, rect, sticker, word } from './pictures';

const LINES = [
  '糯米：灯亮着，快进来',
  '糯米：今晚谁来敲门？',
  '糯米：别走，饼干刚出炉',
  '糯米：信里写了什么？',
  '糯米：一、二，开门！',
  '小枫：我只住一晚',
  '小枫：别看那封信！',
  '小枫：我才没有想家',
  '小枫：这块饼干留给你',
  '小枫：不是我……好吧，是我',
];

const [nightSky, night] = fade(['#5B4BA8', '#F0A6C0']);
const [hills, hill] = fade(['#6E5BB8', '#4C3F8E']);
const lamps = [-250, -150, -50, 50, 150, 250]
  .map((x, i) => `<circle cx="${x}" cy="${-128 + (i % 2 ? 10 : 0)}" r="9" fill="#FFE79A"/>`)
  .join('');

/** The cover: two characters in front of the cottage at night. */
const cover = drawing(
  'drama-cover',
  [-311, -186, 622, 372],
  `${nightSky}${hills}<rect x="-311" y="-186" width="622" height="372" fill="${night}"/>` +
    sticker('1f319', 236, -96, 64) +
    `<path d="M-311 60Q-160 -6 0 40T311 26V186H-311z" fill="${hill}"/>` +
    group('translate(0 -10) scale(1.5)', inner(glow())) +
    placed(kit('cottage'), 0, 108, 0.5) +
    `<path d="M-311 -150Q-150 -110 0 -142T311 -150" fill="none" stroke="#3B2F6B" stroke-width="4"/>${lamps}` +
    '<path d="M-311 120Q-120 84 60 108T311 96V186H-311z" fill="#3B2F6B"/>' +
    group('translate(-206 190) scale(.98)', friend('1f98a', { pose: 'wave' })) +
    group('translate(206 190) scale(.98)', friend('1f430', { pose: 'hug' })) +
    sticker('1f339', -112, 108, 54) +
    rect(-150, 126, 300, 48, 24, 'coral', 'c1') +
    lettered('小屋来客', 0, 161, 32, '#FFFFFF'),
  { scale: 1.5 },
);

const drama: AtlasPlan = {
  frames: Object.fromEntries(LINES.map((text, i) => [`floating_text${i + 1}`, word(text, 24, '#4A2A3C')])),
};

export const dramaAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/shortvideo/textures/short_video': drama,
};
export const dramaPictures: { readonly [path: string]: Picture } = { 'remote/shortvideo/textures/cover': cover };
