// All figures (skeletal animations) by asset path. Each entry is a function that returns the figure.
import { bingoCoin, symbols } from '#content/art/bingo';
import { parcels } from '#content/art/cups';
import { die } from '#content/art/diceTrip';
import { fullBowl } from '#content/art/dumplings';
import { gemAndPickaxe } from '#content/art/gemMine';
import { pigFace } from '#content/art/goldenPig';
import { packs, weeks } from '#content/art/goods';
import { universalPiece } from '#content/art/jigsaw';
import { cloche } from '#content/art/kitchen';
import { goldCard, podium } from '#content/art/passes';
import { emoji, kit, word } from '#content/art/pictures';
import { foils, partyHat, scratchSigns } from '#content/art/scratchCards';
import { scallop, shellAndPearl } from '#content/art/seaWheel';
import { candyTownFigures } from './candyTown.mjs';
import { chefFigures } from './chef.mjs';
import { collectingFigures } from './collecting.mjs';
import { cupFigures } from './cups.mjs';
import { diceTripFigures } from './diceTrip.mjs';
import { fansWarFigures } from './fansWar.mjs';
import { fireflyFigures } from './fireflies.mjs';
import { fortunateCatFigures } from './fortunateCat.mjs';
import { hungryCatFigures } from './hungryCat.mjs';
import { loverFigures } from './lovers.mjs';
import { partyPotFigures } from './partyPot.mjs';
import {
  bedQuilt,
  hiddenGuest,
  mark,
  messyRoom,
  sleeper,
  slidingSofa,
  windowCat,
  windowCurtain,
} from './recipes/bedroom.mjs';
import { fullRow, scratchFoil, symbolHit, symbolLight } from './recipes/bingo.mjs';
import { chest, giftBox, rewardLight } from './recipes/boxes.mjs';
import {
  cardGlow,
  cardIcon,
  cardStall,
  closedStall,
  groupUnlock,
  orderRing,
  pageTurn,
  pointer,
  wishBall,
  wishCurtain,
} from './recipes/cards.mjs';
import { dreamHorse, shootingStar } from './recipes/dream.mjs';
import { cookingPot, enlarged, rewardRays, rungFlash } from './recipes/dumplings.mjs';
import { buildCloud, cover, finger, hitBurst, objectBurst, padlock, roomOpens } from './recipes/effects.mjs';
import { answer, dance, lilyNight, reunion } from './recipes/films.mjs';
import { chosenCell, goldPig, growLight, multiplierWay, pigOfOrders } from './recipes/goldenpig.mjs';
import { jigsawLight } from './recipes/jigsaw.mjs';
import { juicerTool, machine } from './recipes/kitchen.mjs';
import { burstOfGifts, spittingCat } from './recipes/lights.mjs';
import { breakingIce, gemLight, pickaxe, shine } from './recipes/mine.mjs';
import { arrival, journey, welcome } from './recipes/outdoors.mjs';
import {
  banner,
  curtains,
  fireworks,
  honours,
  levelBadge,
  paperRibbons,
  starlight,
  titleBrush,
} from './recipes/party.mjs';
import { boxCat, character, dancers } from './recipes/people.mjs';
import { portrait } from './recipes/portraits.mjs';
import { award, entrance, greeter, offer, prizeBox, seller, treat, winnersStage } from './recipes/prizes.mjs';
import { roomObject } from './recipes/rooms.mjs';
import { bankLight, calling, littlePig, moneyTree, piggyBank, small, stall } from './recipes/savings.mjs';
import { ball, guest, newCard, prize, scratching } from './recipes/scratchCards.mjs';
import { keeper, sea, seaChange, turntableLight } from './recipes/seaWheel.mjs';
import { trouble } from './recipes/troubles.mjs';
import { rooms } from './rooms.mjs';
import { skyRaceFigures } from './skyRace.mjs';
import { spaceRaceFigures } from './spaceRace.mjs';
import { troubles } from './troubles.mjs';
import { workshopFigures } from './workshop.mjs';
import { yearsEveFigures } from './yearsEve.mjs';

const cast = {
  NPC1: { head: '1f430', coat: 'coral', apron: 'milk', habit: 'wave' },
  NPC2: { head: '1f98a', coat: 'leaf', apron: 'gold', habit: 'doubt' },
  NPC3: { head: '1f43b', coat: 'blue', apron: 'dark', habit: 'stretch' },
  NPC4: { head: '1f43c', coat: 'plum', apron: 'pink', habit: 'nod' },
  NPC5: { head: '1f431', coat: 'mint', apron: 'milk', habit: 'wave' },
  NPC6: { head: '1f436', coat: 'gold', apron: 'coral', habit: 'shake' },
  NPC7: { head: '1f437', coat: 'blue', apron: 'milk', habit: 'nod' },
  NPC8: { head: '1f428', coat: 'pink', apron: 'milk', habit: 'doze' },
  NPC9: { head: '1f981', coat: 'coral', apron: 'gold', habit: 'shake' },
  NPC10: { head: '1f438', coat: 'plum', apron: 'gold', habit: 'doubt' },
  NPC11: { head: '1f439', coat: 'mint', apron: 'gold', habit: 'nod' },
  NPC12: { head: '1f42f', coat: 'blue', apron: 'gold', habit: 'stretch' },
  NPC13: { head: '1f99d', coat: 'leaf', apron: 'milk', habit: 'doubt' },
};
const characterPath = (name) => (name === 'NPC1' ? 'gameassets/tasknpcspine-4/NPC1' : `remote/tasknpcspine-j/${name}`);
const roomFolder = (room) => `${rooms[room].folder ?? 'remote/-rooms'}/-room${room}`;
const objectPath = (room, name) => `${roomFolder(room)}/-spines/${name}/${name}`;
const wallsPath = (room) => `${roomFolder(room)}/bg/walls`;
const under = (folder, entries) =>
  Object.fromEntries(Object.entries(entries).map(([name, recipe]) => [`${folder}/${name}`, recipe]));

const cards = kit('cards');
const bow = emoji('1f380', 120);
const boardChest = (looks) => () =>
  chest({ ...looks, size: 0.36, shift: [0, -34], detail: 0.9, beams: true, paper: '#FFF1DB' });

export const figures = {
  ...Object.fromEntries(Object.entries(cast).map(([name, looks]) => [characterPath(name), () => character(looks)])),
  'gameassets/loading/BallDancePeople': () => dancers([cast.NPC1, cast.NPC2, cast.NPC3]),

  ...under('remote/reward/spine', {
    BG: rewardLight,
    BoxCat: () => boxCat(cast.NPC5),
    Boxputong01: () => chest({ coat: 'coral', trim: 'gold', emblem: emoji('2b50', 92), size: 1.2 }),
    Boxpintu01: () => chest({ coat: 'blue', trim: 'gold', emblem: emoji('1f9e9', 92), size: 1.2 }),
    Boxkapai04: () => chest({ coat: 'plum', trim: 'gold', emblem: cards, size: 1.2 }),
    Boxkapai03: () => chest({ coat: 'pink', trim: 'gold', emblem: cards, size: 1.2 }),
    Boxkapai: () => chest({ coat: 'wood', trim: 'milk', emblem: cards, size: 1.2 }),
    BX: () => chest({ coat: 'milk', trim: 'blue', emblem: emoji('1f9ca', 84), size: 1.2 }),
    'SDQMY-BOX': () => chest({ coat: 'blue', trim: 'coral', bow, size: 1.2 }),
  }),
  ...under('remote/adgift/spine', {
    GoodGifts: () => banner({ GoodGifts: '好礼相送' }, { crown: '1f381', loop: 'GoodGifts' }),
    GiftBox: () => giftBox({ coat: 'coral', trim: 'gold', bow, size: 0.55 }),
  }),

  ...under('remote/-bank/bankview/spine', { pig: piggyBank, light: bankLight }),
  'remote/-views/-littleshop/-spine/stall/stall': () => stall(cast.NPC6),
  'remote/-views/-littleshop/-spine/unlock/unlock': () => padlock({ name: 'an', opens: 'open' }),
  'remote/-views/growthfund/spine/tree': moneyTree,
  ...under('remote/-activity/entrybuttons-j/spine', {
    PiggyBankIcon: littlePig,
    cion: () => calling('iconx', emoji('1f3ac', 96), 'shake', [['2764-fe0f', 34, 32, 44]]),
    littlestall: () => calling('idle', small(weeks.stall), 'hop'),
    weekbike: () => calling('idle', small(weeks.weekbike), 'roll'),
    weekboat: () => calling('idle', small(weeks.weekboat), 'sway'),
    weekballoon: () => calling('idle', small(weeks.weekballoon), 'float'),
    icon_three_26: () => calling('idle', small(packs[180102]), 'sway'),
    icon_three_45: () => calling('idle', small(packs[180112]), 'sway'),
    icon_three_55: () => calling('idle', small(packs[180156]), 'sway'),
    renyubaozang_icon: () => calling('animation', shellAndPearl, 'shake'),
    goddessPass: () => calling('animation', emoji('1f4d4', 92), 'sway', [['1f41a', 34, -30, 46]]),
    goddessDayRank: () => calling('animation', emoji('1f3c6', 94), 'hop', [['1f41a', 34, -30, 46]]),
    icon_three_53: () => calling('idle', small(packs[180532]), 'sway'),
    yyh: () => calling('idle', emoji('1f3ee', 100), 'sway'),
    PassportIcon: () => calling('idle', emoji('1f4d8', 92), 'sway', [['1f3ee', 34, -30, 46]]),
    phb: () => calling('idle', emoji('1f3c6', 94), 'sway', [['1f3ee', 34, -30, 46]]),
    RuvidIruzeRove: () => calling('idle', fullBowl, 'hop'),
    DumplingPassportIcon: () => calling('idle', emoji('1f4d5', 92), 'sway', [['1f361', 34, -30, 46]]),
    DumplingChartsIcon: () => calling('idle', emoji('1f3c6', 94), 'sway', [['1f361', 34, -30, 46]]),
    icon_three_58: () => calling('idle', small(packs[180582]), 'sway'),
    ViewGifts: () => calling('ViewGifts', emoji('1f381', 96), 'shake', [['1f3ac', 32, -30, 50]]),
    'DiscoBall-icon': () => calling('appear', scratchSigns.event, 'sway'),
    GuaguaIcon: () => calling('GuaguaIcon', scratchSigns.pass, 'hop'),
    PartyIcon: () => calling('PartyIcon', scratchSigns.packs, 'shake'),
    milu: () => calling('idle', emoji('1f98c', 100), 'hop', [['1f4c5', 34, -28, 48]]),
    Returning_icon: () => calling('7Days', emoji('1f3e1', 100), 'sway', [['2764-fe0f', 34, 32, 40]]),
    bwdyj: () => calling('idle', small(symbols[1]), 'shake'),
    jbtxz: () => calling('idle', small(bingoCoin), 'hop'),
    jbphb: () => calling('animation', emoji('1f3c6', 96), 'sway'),
    GoldenPigHomepageIcon: () => calling('Idle', pigFace, 'hop'),
    Puzzle: () => calling('Idle2', universalPiece, 'sway'),
    'XYCJ-icon': () => calling('idle', emoji('1f984', 98), 'hop', [['2b50', 34, 32, 46]]),
    zhaocaimao: () => calling('zhaocaimaoicon', emoji('1f431', 96), 'shake', [['1fa99', 34, -28, 46]]),
  }),
  'remote/-activity/-activity_three_gift_pack/-all/-activity26/common/spine/spine': () =>
    calling('idle', emoji('1f98b', 84), 'float'),
  'remote/-activity/-activity_three_gift_pack/-all/-activity45/common/spine/spine': () =>
    calling('idle', emoji('1f987', 96), 'float'),
  'remote/-activity/-activity_three_gift_pack/-all/-activity55/common/spine/spine': () =>
    calling('idle', emoji('1f419', 96), 'float'),
  'remote/-activity/-activity_three_gift_pack/-all/-activity53/common/spine/spine': () => seller(cast.NPC4),
  'remote/-activity/-activity_three_gift_pack/-all/-activity58/common/spine/spine': () =>
    calling('idle', emoji('1f340', 90), 'float'),
  ...under('remote/-activity/entrybuttons-j/center', {
    EventIcon30: () => calling('EventIcon', emoji('1f3c6', 124), 'sway', [['1f380', 0, -34, 50]]),
    EventIcon31: () => calling('EventIcon', emoji('1f372', 124), 'shake', [['1f336-fe0f', 44, 30, 48]]),
    EventIcon43: () => calling('EventIcon', die('blue', 5, 112), 'hop', [['2744-fe0f', 42, -32, 52]]),
    EventIcon48: () => calling('EventIcon', emoji('1f3ee', 124), 'sway', [['1f9e8', 44, -28, 50]]),
    EventIcon50: () => calling('EventIcon', emoji('1f48c', 120), 'sway', [['1f339', 44, 26, 54]]),
  }),

  ...yearsEveFigures,
  ...fortunateCatFigures,
  ...collectingFigures,
  ...workshopFigures,
  ...cupFigures,
  ...chefFigures,
  ...candyTownFigures,
  ...hungryCatFigures,
  ...partyPotFigures,
  ...loverFigures,
  ...fansWarFigures,
  ...spaceRaceFigures,
  ...skyRaceFigures,
  ...fireflyFigures,
  ...diceTripFigures,

  'remote/-jigsaw/mainview/spine/PuzzleFX': jigsawLight,
  'remote/-activity/-dream/main/spine/horse': dreamHorse,
  'remote/-activity/-dream/entrance/xingyuan': shootingStar,

  'remote/-activity/-gamestone/iconspine/sl': () => calling('idle', gemAndPickaxe, 'shake'),
  ...under('remote/-activity/-gamestone/main/spine', {
    CZ: pickaxe,
    ss: breakingIce,
    shine,
    light: gemLight,
  }),
  ...under('remote/-activity/-goldenpig/activity/spine', {
    pig: goldPig,
    progress: multiplierWay,
    light: growLight,
    select: chosenCell,
  }),
  'remote/-activity/-goldenpig/entrance/spine/pig': pigOfOrders,
  ...under('remote/-activity/-midautumn/activity/spine', {
    cat: () => spittingCat(cast.NPC5),
    boom: burstOfGifts,
    light: () => rewardRays('an'),
    banger: () => calling('idle', emoji('1f9e8', 104), 'sway'),
  }),
  ...under('remote/-activity/-yuanxiao/board/spine', {
    pot: cookingPot,
    light: () => rewardRays('Hit3'),
    flash: rungFlash,
  }),
  ...under('remote/-activity/-bingo/main/spine', {
    guaguale: scratchFoil,
    light: symbolLight,
    hit: symbolHit,
    row: fullRow,
  }),

  ...under('remote/-activity/-scratch', {
    'coin/SilverCoin': () => scratching({ foil: foils.silver, crumbs: '#B4C0DE' }),
    'coin/SilverCoin-card': () => scratching({ foil: foils.gold, crumbs: '#FFCF66' }),
    'transition/transitions': newCard,
    'prize/prize': prize,
    'main/spine/ball': ball,
    'main/spine/cat': () => guest({ ...cast.NPC5, hat: partyHat('coral', 'milk') }),
    'main/spine/pig': () => guest({ ...cast.NPC7, hat: partyHat('gold', 'coral') }),
  }),

  ...under('remote/-activity/-goddessday/main/spine', {
    sea,
    keeper,
    TurntableLight: turntableLight,
    MermaidTransition: seaChange,
  }),

  ...under('remote/curtainspine', {
    'SDQMY-switch': () =>
      curtains({
        cloth: ['#6CBEF0', '#2F78B4'],
        second: ['#F7FCFF', '#BCD8EA'],
        medal: 'coral',
        emblem: '1f3b2',
        falling: ['2744-fe0f'],
        hanging: [
          ['2744-fe0f', -250, 330, 110],
          ['2b50', -120, 430, 84],
          ['2744-fe0f', 130, 400, 96],
          ['2b50', 255, 300, 90],
        ],
      }),
    KitchenGodSwitch: () =>
      curtains({
        cloth: ['#FFC547', '#DE8A22'],
        second: ['#FFF9EE', '#EBCDA2'],
        medal: 'coral',
        emblem: '1f372',
        hanging: [
          ['1f373', -250, 320, 130],
          ['1f9c4', -130, 420, 96],
          ['1f336-fe0f', 125, 430, 96],
          ['1f33d', 250, 310, 110],
        ],
      }),
    NewYearSwitch: () =>
      curtains({
        cloth: ['#F0483E', '#A51F2E'],
        second: ['#D93438', '#8F1A2B'],
        medal: 'gold',
        emblem: '1f9e7',
        hanging: [
          ['1f3ee', -250, 310, 140],
          ['1f9e8', -120, 430, 90],
          ['1f9e8', 125, 420, 90],
          ['1f3ee', 250, 300, 140],
        ],
      }),
  }),
  'gameassets/-views/main/spine/BurstFX': hitBurst,
  'gameassets/-views/main/spine/Hit3': () => padlock({ name: 'Hit3', opens: 'CardNew' }),
  'remote/-views/roomroadmap/spine/Unlock': roomOpens,
  'gameassets/-views/tutorial/spine/finger': finger,
  'gameassets/-views/story/spine/finger': finger,

  ...under('gameassets/-views/uplevel/spine', { ribbon: paperRibbons, digitFX: levelBadge, starlight }),
  ...under('gameassets/room/spines/pass', {
    Ribbon: paperRibbons,
    GreatBanner: () => banner({ ChapterCompleted: '布置完成', WellDone: '太棒了' }),
    Fireworks: fireworks,
    EpisodeCompleted: honours,
    Brush: titleBrush,
  }),

  ...under('gameassets/-views/board-2/game_board', {
    // The covers of the chef's board and of the cups.
    'animations/ice_status/ice': () =>
      cover({ name: 'animation', pictures: { default: cloche }, colours: ['#EAF2F7', '#A9BFCE', '#F2CB98'] }),
    'animations/sand_status/Sand': () =>
      cover({ name: 'an', pictures: parcels, colours: ['#FCE6C2', '#EDBE86', '#F8D7A8'] }),
    'spine/NormalChest': boardChest({ coat: 'wood', trim: 'gold', emblem: emoji('2b50', 100) }),
    'spine/RareChest': boardChest({ coat: 'plum', trim: 'gold', emblem: emoji('1f48e', 104) }),
  }),
  'remote/-cup/board/spine/Juicer': juicerTool,
  'remote/-activity/-chef/board/spine/oven': () => machine({ kind: 'oven' }),
  'remote/-activity/-chef/board/spine/juicer': () => machine({ kind: 'juicer' }),

  ...under('remote/-card/cardmain/spine', { pointer, unclok_sp: groupUnlock }),
  'remote/-card/groupdetail/spine/page_spine': pageTurn,
  'remote/-card/task/spine/progress_spine': () => orderRing([178, 110]),
  ...under('remote/-card/market/spine', {
    shop_spine: () => cardStall(cast.NPC9),
    CardMarket: () => closedStall(cast.NPC9),
  }),
  ...under('remote/-card/divination/main/spine', { curtain: wishCurtain, circle_spine: wishBall, glow: cardGlow }),
  // Buttons on the card page.
  ...under('remote/-activity/entrybuttons-j/spine', {
    BallIcon: () => cardIcon('Icon', 'ball', 'float'),
    Pass: () => cardIcon('animation', 'pass', 'hop'),
    Advertisement: () => cardIcon('icon1', 'video', 'shake'),
    Box: () => cardIcon('animation', 'box', 'shake'),
    card_market: () => cardIcon('an', 'market', 'float'),
  }),

  'remote/-roombuildanim/normal/spine/build': buildCloud,
  'gameassets/roomshared-2/spine/complete': objectBurst,
  ...Object.fromEntries(
    Object.entries(rooms).flatMap(([room, { objects }]) =>
      Object.entries(objects).map(([name, { levels, works }]) => [
        objectPath(room, name),
        () => roomObject(levels, works),
      ]),
    ),
  ),

  // ---- passes, rankings, puzzles and the story
  ...Object.fromEntries(
    [
      ['gold', 'coral', '1f451'],
      ['plum', 'gold', '1f48e'],
      ['blue', 'gold', '2b50'],
      ['mint', 'milk', '2b50'],
      ['wood', 'milk', '1f340'],
    ].map(([coat, trim, emblem], i) => [
      `remote/-tabrank/main/spine/box${i + 1}/PHBgiftBox`,
      () => prizeBox({ coat, trim, emblem: emoji(emblem, 84) }),
    ]),
  ),
  ...under('remote/-tabrank/main/spine', {
    star: () => award({ thing: emoji('1f31f', 150) }),
    cat: () => greeter(cast.NPC5),
    honor: () => award({ thing: emoji('1f3c5', 150), waits: 'idle' }),
  }),
  'remote/-tabrank/pastrank/spine/top': () => winnersStage({ steps: podium }),
  ...under('remote/-activity/entrybuttons-j/spine', {
    Ranking: () => entrance({ name: 'Ranking', thing: emoji('1f3c6', 84), gesture: 'tilt' }),
    CrownPopUp3: () => entrance({ name: 'CrownPopUp3', thing: emoji('1f3f5-fe0f', 84), gesture: 'turn' }),
    mainLineBpIcon: () => entrance({ name: 'RightIcon', thing: emoji('1f361', 88) }),
  }),
  'remote/-activity/-mainLineBp/mainboard/spine/LittleCake': () =>
    treat({ name: 'LittleCake', thing: emoji('1f361', 76) }),
  'remote/-passCard/-mainPassCard/entrance/spine/flower': () =>
    entrance({ name: 'idle', thing: emoji('1f3f5-fe0f', 84), gesture: 'turn' }),
  ...under('remote/-passCard/remind/spine', {
    CrownPopUp: () => offer({ looks: cast.NPC1, thing: goldCard }),
    Snack: () => offer({ looks: cast.NPC4, thing: emoji('1f361', 120) }),
    Scratch: () => offer({ looks: cast.NPC7, thing: scratchSigns.pass }),
    phbjl: () => offer({ looks: cast.NPC5, thing: emoji('1f3ee', 130) }),
    tuiche: () => offer({ looks: cast.NPC4, thing: enlarged(fullBowl, 1.4) }),
    Shells: () => offer({ looks: cast.NPC10, thing: scallop }),
  }),

  ...Object.fromEntries(
    Object.entries(troubles).flatMap(([room, each]) =>
      each.map((plan, i) => [objectPath(room, `puzzle${i + 1}`), () => trouble(plan)]),
    ),
  ),

  'remote/-story/scene1/spine/heroine': () => arrival({ looks: cast.NPC1 }),
  ...under('remote/-story/scene2/spine', {
    bg: () => messyRoom(cast.NPC1),
    friend: () => sleeper(cast.NPC6),
    quilt: bedQuilt,
    cat: windowCat,
    curtain: windowCurtain,
    guest: () => hiddenGuest(cast.NPC2),
    sofa: slidingSofa,
    wrong: () => mark(false),
    right: () => mark(true),
  }),
  'remote/-story/scene3/spine/heroine': () => welcome({ looks: cast.NPC1, friends: [cast.NPC3, cast.NPC6, cast.NPC2] }),
  'remote/-story/chapter2/spine/story': () => answer({ looks: cast.NPC1, friends: [cast.NPC2, cast.NPC3, cast.NPC6] }),
  ...under('remote/-views/special/spine', {
    film1: () => dance({ friends: [cast.NPC3, cast.NPC5, cast.NPC7] }),
    film2: () => journey({ friends: [cast.NPC4, cast.NPC8, cast.NPC9] }),
    film3: () => lilyNight({ looks: cast.NPC1, guest: cast.NPC10 }),
    film4: () => reunion({ looks: cast.NPC1, friends: [cast.NPC2, cast.NPC3, cast.NPC6], guest: cast.NPC10 }),
  }),
  ...Object.fromEntries(
    ['Doubt', 'Angry', 'Cry'].map((mood) => [
      `remote/-drawing/Amy/${mood}`,
      () => portrait({ looks: cast.NPC1, mood }),
    ]),
  ),
};

/** Single pictures that are used together with figures, by asset path. */
export const pictures = {
  'remote/-drawing/Amy/name': word('糯米', 52, '#96283A'),
  ...Object.fromEntries(Object.entries(rooms).map(([room, { walls }]) => [wallsPath(room), walls])),
};

/**
 * Example screens of 750 x 1334 for the overview that `npm run figures` saves.
 * `figures` lists the figures from back to front, as [path, animations, x, y, size]. x and y are measured from the
 * centre of the screen, with y up. `walls` is the picture behind the figures.
 */
export const scenes = [
  ...Object.entries(rooms).map(([room, { objects }]) => ({
    walls: wallsPath(room),
    figures: Object.entries(objects).map(([name, { spot, levels }]) => [
      objectPath(room, name),
      `NormalIdle${levels.length}*`,
      ...spot,
    ]),
  })),
  {
    figures: [
      ['bg', 'diaodeng*'],
      ['friend', 'Book*'],
      ['quilt', 'idle2*'],
      ['curtain', 'idle2*'],
      ['guest', 'fear*'],
      ['sofa', 'Show'],
      ['cat', 'idle*'],
    ].map(([name, plays]) => [`remote/-story/scene2/spine/${name}`, plays, 0, 0]),
  },
  {
    figures: [
      ['BG', 'Enter > idle*', 0, 220],
      ['BoxCat', 'FallSurprised > OpenHappy > HappyIdle*', 0, 80],
      ['Boxputong01', 'drop_down > open > idle_open*', 0, 80],
    ].map(([name, ...more]) => [`remote/reward/spine/${name}`, ...more]),
  },
  {
    figures: [
      ['Fireworks', 'animation*', 0, 0],
      ['Ribbon', 'an', 0, 0],
      ['GreatBanner', 'ChapterCompleted', 0, 300],
      ['EpisodeCompleted', 'animation', 0, -330],
    ].map(([name, ...more]) => [`gameassets/room/spines/pass/${name}`, ...more]),
  },
  {
    figures: [
      ['gameassets/-views/uplevel/spine/starlight', 'animation*', 0, 170],
      [characterPath('NPC1'), 'NormalIdle3 > NormalIdle1*', 0, 60, 1.3],
      ['gameassets/-views/uplevel/spine/digitFX', 'an', 0, -60],
    ],
  },
];

/** The furniture of each room. Each key is the path of the atlas that contains the icons of this furniture. */
export const furniture = Object.fromEntries(
  Object.entries(rooms).map(([room, { objects }]) => [`${roomFolder(room)}/icons/icons`, objects]),
);
