// Pictures of offers, such as special cards, offers in the energy window, and double energy.
import type { AtlasPlan } from './AtlasPlan';
import { packs } from './goods';
import { drawing, emoji, group, inner, kit, oval, type Picture, path, placed, rect, sticker } from './pictures';

const shade = (y: number, width: number) =>
  `<radialGradient id="ground"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".3"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></radialGradient><ellipse cy="${y}" rx="${width / 2}" ry="${width / 13}" fill="url(#ground)"/>`;
const turned = (angle: number, x: number, y: number, svg: string) =>
  group(`translate(${x} ${y}) rotate(${angle})`, svg);
const bolt = (x: number, y: number, size: number) => placed(kit('bolt'), x, y, size);

// ---- special cards

const CARD = [-170, -130, 340, 260] as const;
const scene = (name: string, ...drawn: readonly string[]): Picture =>
  drawing(`card-${name}`, CARD, shade(112, 270) + drawn.join(''));

/** A cushion with a golden ball at each corner. */
const cushion =
  path(
    'M-120 52Q-132 34 -112 32Q0 12 112 32Q132 34 120 52Q112 74 120 96Q130 114 110 114Q0 124 -110 114Q-130 114 -120 96Q-112 74 -120 52z',
    'plum',
    'c3',
  ) +
  oval(-118, 36, 13, 13, 'gold', 'c1') +
  oval(118, 36, 13, 13, 'gold', 'c1') +
  oval(-116, 110, 13, 13, 'gold', 'c1') +
  oval(116, 110, 13, 13, 'gold', 'c1');

/** A tilted sheet of paper with a sign. */
const slip = (angle: number, x: number, colour: string, sign: string) =>
  turned(angle, x, 6, rect(-58, -84, 116, 172, 24, colour, 'c3') + oval(0, -10, 42, 42, 'milk', 'c1') + sign);

const cards = {
  card_try: scene(
    'try',
    slip(-13, -62, 'coral', sticker('1f451', 0, -12, 64)),
    slip(13, 64, 'blue', sticker('1f3ac', 0, -10, 58)),
    sticker('1f39f-fe0f', 0, 46, 148),
    sticker('2728', 128, -78, 56),
  ),
  card_vip: scene('vip', cushion, sticker('1f451', 0, -28, 206), sticker('2728', -122, -74, 56)),
  /** An empty cushion, on which the store shows another picture. */
  cushion: scene('cushion', cushion, sticker('2728', -128, -84, 52), sticker('2728', 128, -44, 40)),
  card_ad: scene(
    'no-ads',
    sticker('1f37f', -84, 12, 164),
    turned(6, 58, -6, sticker('1f3ac', 0, 0, 176)),
    sticker('2705', 120, 76, 72),
  ),
  card_week: scene('week', sticker('1f5d3-fe0f', -8, -6, 204), bolt(94, 44, 1.5), bolt(126, -46, 0.85)),
};

// ---- offers in the energy window

const STRIP = [0, 0, 560, 190] as const;
const strip = (name: string, [light, deep]: readonly [string, string], svg: string): Picture =>
  drawing(
    `strip-${name}`,
    STRIP,
    `<linearGradient id="paper" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><clipPath id="edge"><rect width="560" height="184" rx="34"/></clipPath><rect y="6" width="560" height="184" rx="34" fill="#4A2A3C" fill-opacity=".24"/><rect width="560" height="184" rx="34" fill="url(#paper)"/><g clip-path="url(#edge)"><circle cx="98" cy="92" r="112" fill="#fff" fill-opacity=".26"/>${svg}</g><rect x="3" y="3" width="554" height="178" rx="31" fill="none" stroke="#fff" stroke-opacity=".65" stroke-width="4"/>`,
    { whole: true },
  );
const small = (picture: Picture, scale: number) => group(`translate(100 96) scale(${scale})`, inner(picture));

// ---- double energy

const told = (name: string, ring: string, disc: string, more: string): Picture =>
  drawing(
    `told-${name}`,
    [-110, -110, 220, 220],
    `<circle cy="6" r="100" fill="#4A2A3C" fill-opacity=".22"/>${oval(0, 0, 100, 100, ring, 'c3')}${oval(0, 0, 80, 80, disc, 'c1')}${more}`,
  );

// ---- gift boxes for rewarded videos

const lamp = (name: string, colour: string, light: string): Picture =>
  drawing(
    `lamp-${name}`,
    [-20, -20, 40, 40],
    `<circle r="18" fill="${light}" fill-opacity=".5"/>${oval(0, 0, 12, 12, colour, 'c1')}`,
  );

// ---- payment in a browser

/** A phone with a link to a web page. */
const browser = (name: string, colour: string): Picture =>
  drawing(
    `browser-${name}`,
    [0, 0, 480, 280],
    `<rect width="480" height="276" rx="34" fill="${colour}"/><rect x="3" y="3" width="474" height="270" rx="31" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="4"/><circle cx="240" cy="140" r="118" fill="#fff" fill-opacity=".3"/>` +
      sticker('1f4f1', 118, 142, 156) +
      `<path d="M196 142H272" stroke="#FFFEFA" stroke-width="12" stroke-linecap="round" stroke-dasharray="2 22"/>` +
      sticker('1f310', 360, 138, 150) +
      sticker('1f517', 236, 204, 62),
    { whole: true },
  );

export const CARDS = 'remote/-views/store/textures/cards';
export const STRIPS = 'remote/-views/power/textures/offers';
export const BET = 'remote/-views/doublebet/textures/doublebet';
export const BOXES = 'remote/adgift/textures/adgift';

export const offerAtlases = {
  [CARDS]: { frames: cards },
  [STRIPS]: {
    frames: {
      pic_tili: strip('energy', ['#FFE9A8', '#FFC25C'], small(packs[180012] as Picture, 0.66)),
      pic_month: strip('month', ['#E4D3FF', '#B892EE'], small(cards.card_vip, 0.58)),
      pic_ad: strip('no-ads', ['#CDEBFF', '#82C6F7'], small(cards.card_ad, 0.56)),
      pic_week: strip('week', ['#FFD9CD', '#FF9F8A'], small(cards.card_week, 0.58)),
    },
  },
  [BET]: {
    frames: {
      double_bet_on: told('on', 'gold', 'milk', bolt(-22, -6, 1.5) + bolt(26, 8, 1.5)),
      double_bet_off: told('off', 'blue', 'milk', bolt(0, 0, 1.7)),
    },
  },
  'remote/-qqPopUp/iosPurchase/textures/links': {
    frames: { bg_qq: browser('qq', '#9ED4FA'), bg_dy: browser('dy', '#FFB7A6') },
  },
  [BOXES]: {
    frames: {
      bg_lamp01: lamp('bright', 'gold', '#FFE79A'),
      bg_lamp02: lamp('calm', 'coral', '#FFC2B4'),
      button01: emoji('1f3ac', 56),
      button02: kit('check'),
      button03: emoji('1f39e-fe0f', 56),
    },
  },
} as const satisfies { readonly [path: string]: AtlasPlan };

/**
 * Returns the asset path of the picture at the top of the window that sells packs for an event. `event` is the event
 * type.
 */
const behindPacks = (event: number) =>
  `remote/-activity/-activity_three_gift_pack/-all/-activity${event}/common/texture/texture`;
export const offerSingles: { readonly [path: string]: Picture } = {
  [behindPacks(26)]: packs[180104] as Picture,
  [behindPacks(45)]: packs[180114] as Picture,
  [behindPacks(50)]: packs[180164] as Picture,
  [behindPacks(54)]: packs[180544] as Picture,
  [behindPacks(55)]: packs[180158] as Picture,
  [behindPacks(53)]: packs[180534] as Picture,
  [behindPacks(58)]: packs[180584] as Picture,
};
