// Atlases with their pictures, by the frame names that the game uses. Also pictures that are not in an atlas.

import { answers } from '../anim/troubles.mjs';
import type { AtlasPlan } from './AtlasPlan';
import { bingoAtlases, bingoCoin } from './bingo';
import { plainTray, shine, soap, tray, wanted, wantedAtChristmas } from './board';
import { candyTownAtlases } from './candyTown';
import { cardAtlases } from './cards/atlases';
import { chapterAtlases, chapterCards, mapParts } from './chapters';
import { chefAtlases } from './chef';
import { collectingAtlases, collectingPictures } from './collecting';
import { cupAtlases } from './cups';
import { decorations } from './decorations';
import { diceTripAtlases, die } from './diceTrip';
import { dramaAtlases, dramaPictures } from './drama';
import { dreamAtlases } from './dream';
import { dough, dumplingAtlases } from './dumplings';
import { fansWarAtlases } from './fansWar';
import { fireflyAtlases, fireflyPictures } from './fireflies';
import { flatEntrances } from './flatEntrances';
import { fortunateCatAtlases } from './fortunateCat';
import { gemMineAtlases } from './gemMine';
import { bean, goldenPigAtlases } from './goldenPig';
import { hungryCatAtlases, hungryCatPictures } from './hungryCat';
import { jigsawAtlases } from './jigsaw';
import { cloche, kitchenAtlases, machineIcons } from './kitchen';
import { lightAtlases } from './lights';
import { loverAtlases, loveTicket } from './lovers';
import { offerAtlases, offerSingles } from './offerAtlases';
import { partyPotAtlases, stickIcons } from './partyPot';
import { passAtlases } from './passes';
import {
  COMMON,
  drawing,
  emoji,
  group,
  kit,
  kitParts,
  lettered,
  type Picture,
  placed,
  sticker,
  word,
} from './pictures';
import { posters } from './posters';
import { presentPictures } from './presents';
import { scratchAtlases, scratchRewards } from './scratchCards';
import { scallop, seaWheelAtlases } from './seaWheel';
import { shopWall } from './shopWall';
import { levelRing, onward, paper, signs, stitch } from './signs';
import { skyRaceAtlases, skyRacePictures } from './skyRace';
import { socialAtlases, socialPictures } from './social';
import { spaceRaceAtlases } from './spaceRace';
import { ageBadges, clothThings, startScene } from './start';
import { storeAtlases, storeSingles } from './storeAtlases';
import { groundPictures, npcIcons, themeIcons } from './themes';
import { workshopAtlases } from './workshop';
import { freeSign, yearsEveAtlases } from './yearsEve';

/** Parts of kit.html that are not in the shared atlas, such as furniture and large pictures. */
const NOT_IN_ATLAS = new Set(
  'rays person sofa armchair table lamp shelf bed nightstand kitchen-counter fridge wall-plank cake-stand window curtains garland rug ghost-table room-base word-mark cottage kiosk lane'.split(
    ' ',
  ),
);
/** Parts of kit.html that are repeated side by side, so their transparent edges are not cut off. */
const SEAMLESS = new Set('gingham gingham-white awning roof counter tabbar'.split(' '));

/** True for parts of kit.html that only the chapter map uses. */
const onMap = (part: string) => part.startsWith('chapter-');

/** Parts of kit.html that few windows use. They are on separate texture pages. */
const RARE_PARTS = new Set(
  (
    'slot slot-vip slot-shut offer age-8 star-slot step-over step-under step-next box-off box-on ' +
    'medal-blue medal-pink medal-plum medal-coral btn-gold-l btn-ink-m btn-gold-s'
  ).split(' '),
);

/** Parts of kit.html that are on the first texture page of the shared atlas. */
const FIRST_PARTS = new Set(
  (
    'bubble tail tag level pill plus card tabbar bar-track bar-fill btn-blue-l round-blue round-gold dot chip ' +
    'awning gingham panel inset ribbon btn-green-l btn-red-l round-red toast'
  ).split(' '),
);

const framesOf = (parts: readonly string[]) =>
  Object.fromEntries(parts.map((part) => [part, kit(part, {}, { whole: SEAMLESS.has(part) })]));
const shared = kitParts().filter((part) => !NOT_IN_ATLAS.has(part) && !onMap(part));
const firstParts = framesOf(shared.filter((part) => FIRST_PARTS.has(part)));
const soonParts = framesOf(shared.filter((part) => !FIRST_PARTS.has(part) && !RARE_PARTS.has(part)));
const rareParts = framesOf(shared.filter((part) => RARE_PARTS.has(part)));

/** The ribbon without its seam. The seam is a separate picture (`stitch`), which is repeated instead of stretched. */
const ribbon = kit('ribbon', {}, { wrap: (svg) => svg.replace(/<path d="M66 20[^>]*>/, '') });

const level = kit('level', {}, { wrap: (svg) => svg.replace(/<circle[^>]*stroke-dasharray[^>]*>/, '') });

/** Returns a part of kit.html, scaled to fit into a square of `size` pixels. */
const sized = (part: string, size: number): Picture => {
  const whole = kit(part);
  const scale = size / Math.max(whole.box[2], whole.box[3]);
  const svg = 'svg' in whole.art ? whole.art.svg : '';
  return drawing(`${part}-${size}`, [-size / 2, -size / 2, size, size], group(`scale(${scale})`, svg));
};

/** White shapes that get a colour in the game, and soft shapes for shadows and light. */
const { round, ring, ...firstShapes } = {
  white: drawing('white', [0, 0, 24, 24], '<rect width="24" height="24" fill="#fff"/>', { whole: true }),
  line: drawing('line', [0, 0, 4, 4], '<rect width="4" height="4" fill="#fff"/>', { whole: true }),
  round: {
    ...drawing('round', [0, 0, 64, 64], '<rect width="64" height="64" rx="28" fill="#fff"/>', { whole: true }),
    slice: [30, 30, 30, 30] as const,
  },
  disc: drawing('disc', [-32, -32, 64, 64], '<circle r="31" fill="#fff"/>'),
  ring: drawing('ring', [-40, -40, 80, 80], '<circle r="34" fill="none" stroke="#fff" stroke-width="7"/>'),
  spark: drawing(
    'spark',
    [-16, -16, 32, 32],
    '<path d="M0 -15C1.6 -4.500 4.500 -1.600 15 0C4.500 1.600 1.600 4.500 0 15C-1.600 4.500 -4.500 1.600 -15 0C-4.500 -1.600 -1.600 -4.500 0 -15z" fill="#fff"/>',
  ),
  glow: drawing(
    'soft-light',
    [-64, -64, 128, 128],
    '<radialGradient id="g"><stop offset="0" stop-color="#fff"/><stop offset=".35" stop-color="#fff" stop-opacity=".55"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient><circle r="64" fill="url(#g)"/>',
    { whole: true },
  ),
  shade: drawing(
    'soft-shade',
    [-64, -24, 128, 48],
    '<radialGradient id="s"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".3"/><stop offset=".6" stop-color="#4A2A3C" stop-opacity=".16"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></radialGradient><ellipse rx="64" ry="24" fill="url(#s)"/>',
    { whole: true },
  ),
};

const ICON = 96;
/** An emoji with a shadow, in the style of an item on the board. */
const icon = (code: string): Picture => ({
  name: `icon-${code}`,
  box: [-ICON / 2, -ICON / 2, ICON, ICON],
  scale: 2,
  art: { item: { emoji: code, fit: 86, at: [48, 46], three: false, glint: false } },
});
const energy = sized('bolt', ICON);
/** The icon of double energy: two bolts. */
const energies = drawing(
  'double-energy',
  [-ICON / 2, -ICON / 2, ICON, ICON],
  placed(sized('bolt', ICON * 0.8), -19, -5) + placed(sized('bolt', ICON * 0.8), 17, 5),
);
const star = icon('2b50');
const diamond = icon('1f48e');
const coin = icon('1fa99');
const video = icon('1f3ac');

/** Icons of resources: "res_" with the number of the resource. Rewards use these names, too. */
const firstResources = { res_0: star, res_1: energy, res_2: diamond };
const resources = {
  res_3: coin,
  res_18: icon('1f31f'),
  coin,
  icon_coins_6: coin,
  icon_tili_5: energy,
  award_tili: energy,
  icon_diamond_5: diamond,
  award_diamond: diamond,
  icon_video: video,
  icon_video_tt: video,
};

const rareResources = {
  res_4: sized('medal-blue', ICON),
  res_6: icon('1f39f-fe0f'),
  res_15: icon('1f3f5-fe0f'),
  res_16: icon('1f9e9'),
  res_17: icon('1f9e9'),
  res_19: icon('1f43e'),
  res_20: icon('1f96e'),
  ...scratchRewards,
  ...stickIcons,
  res_23: stickIcons.icon_stick01,
  res_25: die('blue', 5, 58),
  res_26: die('gold', 6, 58),
  res_28: icon('1f525'),
  res_29: icon('26cf-fe0f'),
  res_31: icon('2604-fe0f'),
  res_35: bean,
  res_lover_ticktet: loveTicket,
  res_36: icon('1f3ee'),
  res_39: dough,
  zodiac_free: freeSign,
  res_40: scallop,
  res_41: bingoCoin,
  chef_power: icon('1f525'),
  chef_power_box: icon('1f525'),
  reward_dice: icon('1f3b2'),
  icon_vip: icon('1f451'),
  icon_month: icon('1f4c5'),
  icon_week_1: icon('1f5d3-fe0f'),
  icon_ad: icon('1f39f-fe0f'),
  icon_mgg01: icon('1f39f-fe0f'),
  icon_shortvideo: icon('1f4f1'),
  item_shadow: kit('slot'),
  storage_bg03: kit('slot-vip'),
};

const cast = {
  rabbit: '1f430',
  fox: '1f98a',
  bear: '1f43b',
  panda: '1f43c',
  cat: '1f431',
  dog: '1f436',
  pig: '1f437',
  koala: '1f428',
  lion: '1f981',
  frog: '1f438',
};

/** Icons on the first texture page of the shared atlas. */
const firstThings = {
  home: icon('1f3e1'),
  lock: icon('1f512'),
  shop: icon('1f6cd-fe0f'),
  /** Without a shadow, because it turns. */
  loading: emoji('1f369', 128),
};

const things = {
  suitcase: icon('1f9f3'),
  book: icon('1f4d6'),
  gift: icon('1f381'),
  clock: icon('23f0'),
  like_icon: icon('1f44d'),
  calendar: icon('1f4c5'),
  default_avatar: emoji('1f430', 96),
  // Icons for the settings. They are needed soon, because new players may open the settings first, to turn the sound
  // off.
  guitar: icon('1f3b8'),
  speaker: icon('1f50a'),
  vibration: icon('1f4f3'),
  hammer: icon('1f528'),
};

const rareThings = {
  gear: icon('2699-fe0f'),
  mail: icon('1f4e8'),
  trash: icon('1f5d1-fe0f'),
  key: icon('1f511'),
  map: icon('1f5fa-fe0f'),
  music: icon('1f3b5'),
  sound: icon('1f50a'),
  megaphone: icon('1f4e3'),
  chat: icon('1f4ac'),
  ticket: icon('1f3ab'),
  headset: icon('1f3a7'),
  bell: icon('1f514'),
  palette: icon('1f3a8'),
  gamepad: icon('1f3ae'),
  energies,
  heart: icon('2764-fe0f'),
  trophy: icon('1f3c6'),
  place_1: icon('1f947'),
  place_2: icon('1f948'),
  place_3: icon('1f949'),
  envelope: icon('1f9e7'),
  toolbox: icon('1f9f0'),
  ...Object.fromEntries(Object.entries(cast).map(([name, code]) => [`head/${name}`, emoji(code, 96)])),
};

const GREEN = '#24701F';
const BLUE = '#1A5AA0';
const GREY = '#6F6168';

/** The button that switches double energy on and off. It is grey while double energy is off. */
const bet = (part: string, colour: string): Picture =>
  drawing(`bet-${part}`, [-24, -27, 48, 54], placed(kit(part), 0, 0, 0.62) + lettered('×2', 0, 6, 24, colour));

const ownAtlases: { readonly [path: string]: AtlasPlan } = {
  [COMMON]: {
    frames: {
      ...firstParts,
      ribbon,
      stitch,
      level,
      'level-ring': levelRing,
      ...signs,
      ...firstShapes,
      ...firstResources,
      ...firstThings,
    },
    soon: { ...soonParts, paper, round, ring, ...resources, ...things },
    rare: { ...rareParts, ...rareResources, ...rareThings, onward },
  },

  /** Copies of shared parts, because the loading screen is visible before the shared atlas is loaded. */
  'gameassets/loading/start': {
    frames: framesOf('pill bar-track bar-fill btn-green-l btn-ink-m btn-blue-m box-off box-on'.split(' ')),
  },

  'remote/-views/roomroadmap/textures/map': { frames: { ...chapterCards, ...mapParts } },
  ...chapterAtlases,

  ...Object.fromEntries(Object.entries(answers).map(([path, frames]) => [path, { frames }])),

  'gameassets/-views/Activitybuildroom/textures/build': { frames: { res_0: star, res_38: icon('1f496') } },
  'remote/-views/special/textures/posters': { frames: posters },

  'remote/-views/atlas/textures/book': {
    frames: {
      label_sel: kit('tab-on'),
      label_nor: kit('tab-off'),
      band: kit('tag'),
      /** In the collection book: the reward for finding an item for the first time. */
      handbook_02: drawing(
        'prize',
        [-48, -48, 96, 96],
        placed(kit('medal-gold'), 0, 2, 0.62) + sticker('1f48e', 0, -2, 62),
      ),
      icon_item: icon('1f950'),
      icon_cup: rareThings.trophy,
      icon_chef: icon('1f373'),
    },
  },

  'remote/-theme/board/texture': { frames: themeIcons },
  'remote/-theme/npc/texture': { frames: npcIcons },
  ...Object.fromEntries(Object.entries(decorations).map(([path, frames]) => [path, { frames }])),

  /**
   * Decorations on the cloth beside the board. None of them is an item of the main board, so that players do not try to
   * merge them.
   */
  'remote/-theme/picnic/textures/things': {
    frames: {
      hat: icon('1f452'),
      sandwich: icon('1f96a'),
      leaf: icon('1f342'),
      beetle: icon('1f41e'),
      blossom: icon('1f338'),
    },
  },
  'remote/-theme/picnic/textures/wall': { frames: { wall: shopWall } },

  'gameassets/-views/board-2/textures/board_textures': {
    on: COMMON,
    frames: {},
    soon: {
      tray,
      tray_plain: plainTray,
      grid_white: kit('tile-a'),
      grid_pink: kit('tile-a'),
      grid_yuanxiao: kit('tile-a'),
      produce_bg: kit('tile-make'),
      task_bg: wanted,
      invisible: kit('tile-box'),
      sealed: kit('over-ice'),
      chef_sealed: kit('over-ice'),
      autumn_cover: kit('over-ice'),
      res_0: star,
      res_2: diamond,
      res_18: resources.res_18,
      clock: things.clock,
      icon_video: video,
      tt_icon_video: video,
      power_1_1: kit('mark-bolt'),
      power_1_2: kit('mark-bolts'),
      power_28_1: emoji('1f525', 34),
      power_28_2: emoji('1f525', 34),
      icon_01: kit('btn-blue-m'),
      icon_02: kit('btn-green-m'),
      icon_03: kit('btn-grey-m'),
      icon_time01: emoji('23f0', 44),
      icon_trash: emoji('1f5d1-fe0f', 44),
      text_sale: word('出售', 28, GREEN),
      text_unlock: word('解锁', 28, BLUE),
      text_speed: word('加速', 28, BLUE),
      text_speed_30: word('加速半小时', 24, BLUE),
      text_drop: word('丢弃', 28, GREY),
      task_use: word('使用', 28, GREEN),
    },
    rare: {
      soap,
      shine,
      christmas_task_bg: wantedAtChristmas,
      ...machineIcons,
      chef_invisible: cloche,
    },
  },

  'gameassets/-views/main/textures/main': {
    on: COMMON,
    frames: {
      icon_build: firstThings.home,
      icon_board: icon('1f9fa'),
      icon_card: kit('cards'),
      icon_cup: rareThings.trophy,
      icon_rank: icon('1f3c5'),
      home_build: star,
    },
    rare: {
      icon_build01: icon('26fa'),
      icon_cup_room: icon('1f9f3'),
      home_cup: resources.res_18,
      home_build01: star,
      home_act: rareThings.map,
    },
  },

  'gameassets/roomshared-2/textures/signs': {
    on: COMMON,
    // The magnifier is in `frames` and not in `soon`, because the opening story needs it at once.
    frames: { icon_levelup01: star, pic_magnifier: icon('1f50d') },
    soon: { icon_levelup03: things.hammer },
    rare: {
      icon_levelup18: resources.res_18,
      icon_huihua: rareThings.chat,
    },
  },

  'gameassets/-views/status/textures/status': {
    on: COMMON,
    frames: {
      power_1: energy,
      power_2: energies,
      power_bet_1: bet('round-grey', '#6F6168'),
      power_bet_2: bet('round-gold', '#9A4E12'),
    },
    rare: {
      chef_power_1: icon('1f525'),
      chef_power_2: icon('1f525'),
      chef_power_bet_1: bet('round-grey', '#6F6168'),
      chef_power_bet_2: bet('round-gold', '#9A4E12'),
      checker_shop_app: icon('1f6cd-fe0f'),
    },
  },

  'gameassets/-views/task-3/textures/task_texture': {
    on: COMMON,
    frames: {},
    soon: {
      normal_bg: kit('card'),
      complete_bg: kit('card-ready'),
      entrust_normal: kit('card'),
      entrust_complete: kit('card-ready'),
      chef_normal_bg: kit('card'),
      chef_complete_bg: kit('card-ready'),
      res_0: star,
      res_2: diamond,
      res_18: resources.res_18,
    },
    rare: {
      res_15: rareResources.res_15,
      res_31: rareResources.res_35,
      res_puzzle: rareResources.res_17,
      icon_stone_1: rareResources.res_15,
      icon_snowflake: icon('2744-fe0f'),
      icon_aixin: rareThings.heart,
    },
  },
};

/** Combines the atlases of several files. Two files may add frames to the same atlas. */
function mergePlans(...files: readonly { readonly [path: string]: AtlasPlan }[]): {
  readonly [path: string]: AtlasPlan;
} {
  const sheets: { [path: string]: AtlasPlan } = {};
  for (const [path, plan] of files.flatMap((file) => Object.entries(file))) {
    const former = sheets[path] ?? { frames: {} };
    const twice = Object.keys(plan.frames).filter((name) => name in former.frames);
    if (twice.length) throw new Error(`The atlas "${path}" gets these frames twice: ${twice.join(', ')}.`);
    sheets[path] = {
      ...former,
      ...plan,
      frames: { ...former.frames, ...plan.frames },
      ...((former.soon || plan.soon) && { soon: { ...former.soon, ...plan.soon } }),
      ...((former.rare || plan.rare) && { rare: { ...former.rare, ...plan.rare } }),
    };
  }
  return sheets;
}

export const atlases = mergePlans(
  ownAtlases,
  storeAtlases,
  offerAtlases,
  passAtlases,
  cardAtlases,
  flatEntrances,
  socialAtlases,
  dramaAtlases,
  dreamAtlases,
  gemMineAtlases,
  goldenPigAtlases,
  jigsawAtlases,
  scratchAtlases,
  partyPotAtlases,
  seaWheelAtlases,
  loverAtlases,
  collectingAtlases,
  hungryCatAtlases,
  bingoAtlases,
  dumplingAtlases,
  workshopAtlases,
  cupAtlases,
  chefAtlases,
  candyTownAtlases,
  yearsEveAtlases,
  fortunateCatAtlases,
  fansWarAtlases,
  spaceRaceAtlases,
  skyRaceAtlases,
  fireflyAtlases,
  diceTripAtlases,
  lightAtlases,
  kitchenAtlases,
);

/** Pictures that are not in an atlas, by asset path. */
export const singles: { readonly [path: string]: Picture } = {
  ...storeSingles,
  ...groundPictures,
  ...offerSingles,
  'gameassets/common-5/rays': kit('rays', {}, { scale: 1 }),
  'gameassets/loading/scene_bg': startScene,
  'gameassets/loading/word_mark': kit('word-mark'),
  'gameassets/loading/cloth_things': clothThings,
  'resources/textures/age_prompt_8': ageBadges.age_prompt_8,
  'resources/textures/age_prompt_12': ageBadges.age_prompt_12,
  ...socialPictures,
  ...presentPictures,
  ...dramaPictures,
  ...collectingPictures,
  ...skyRacePictures,
  ...fireflyPictures,
  ...hungryCatPictures,
};
