import { PackModel } from './generated/models';

/**
 * What each row of packs.tsv does, and what holds as long as the row is missing. The game reads them by name:
 * `packNumber('cardLevel')`. Times are seconds, chances percent, unless the name or the words beside it say otherwise.
 * A row that stands here twice tunes both; the check of the tables tells it to whoever writes one.
 */
export const packs = {
  // The board
  /** A video opens whatever costs up to so many diamonds. */
  videoUnlockPrice: ['30002', 25],
  /** Seconds of waiting that a video takes away. */
  videoSpeedup: ['30003', 1800],
  minutesPerDiamond: ['30012', 3],
  freeBubbles: ['30039', 3],
  /** Chance of two in place of one, in half percent. */
  blastChance: ['30028', 0],
  /** Percent: a bubble holds what an order wants. */
  bubbleOrderChance: ['30038', 0],
  /** Percent more when nothing as large of its line lies on the board. */
  bubbleForLarger: ['30087', 10],
  /** Percent more when an order wants the next one of its line. */
  bubbleForNext: ['30088', 20],
  /** Percent more for each level of the thing. */
  bubbleForLevel: ['30089', 2],
  /** Percent more for each thing of its line that orders want. */
  bubbleForLine: ['30090', 2],
  /** Percent more, or fewer, when the same thing lies there already. */
  bubbleForTwin: ['30091', -30],
  doubleBetLevel: ['30202', 10],
  /** Up to this level nobody can sell his producers. */
  sellProducersAbove: ['30187', 5],
  sandClockLevel: ['30352', 10],
  colouredButterflyLife: ['30121', 900],
  naughtyBalloonLife: ['30220', 900],

  // Orders
  /** So many at a time. */
  maxMainOrders: ['30044', 0],
  /** A group of orders begins again behind this one. */
  mainRound1: ['30045', 0],
  mainRound2: ['30046', 0],
  mainRound3: ['30047', 0],
  mainRound4: ['30048', 0],
  mainRound5: ['30049', 0],
  mainRound6: ['30050', 0],
  mainRound7: ['30108', 0],
  smallOrderPause: ['30013', 0],
  smartOrderPause: ['30093', 300],
  /** The same row as `outerRingShells`. */
  smartOrderLife: ['30366', 120],
  /** Stars of an order for one point. */
  workshopStarsPerPoint: ['30255', 9],
  workshopCardStarsPerPoint: ['30256', 9],
  chefStarsPerPoint: ['30301', 9],
  diceStarsPerPoint: ['30277', 9],
  diceCardStarsPerPoint: ['30278', 9],

  // The player and what he meets when
  /** Most live events. */
  eventLevel: ['30031', 10],
  storeLevel: ['30016', 5],
  /** Above it: the desktop's icon, weekly gifts, the offer beside the energy. */
  afterFirstSteps: ['30024', 0],
  bookLevel: ['30029', 10],
  noticeLevel: ['30032', 8],
  startingDiamonds: ['30071', 10],
  /** For the first look at a thing in the book. */
  newItemDiamonds: ['30018', 1],
  newBuildingDiamonds: ['30019', 1],
  videosADay: ['30022', 25],
  returningAfterDays: ['30155', 7],
  returningLevel: ['30156', 6],

  // Sharing
  /** The same row as `growthFundLevel`. */
  inviteLevel: ['30064', 4],
  roomShareDiamonds: ['30074', 0],
  /** Seconds away until it counts as shared. */
  firstShareTime: ['30075', 4],
  secondShareTime: ['30076', 3],
  remindersADay: ['30094', 3],

  // Cards
  cardLevel: ['30099', 18],
  /** From one exchange by video to the next. */
  mainCardVideoPause: ['30104', 60],
  cardOrdersBetween: ['30101', 4],
  cardOrders: ['30102', 1],
  cardOrderLife: ['30103', 600],
  cardGiftsADay: ['30109', 5],
  cardsTakenADay: ['30149', 10],
  /** It opens so many days before the season ends. */
  cardMarketDays: ['30111', 3],

  // Passes and rankings
  /** Levels that somebody must have reached. */
  passReminderFrom: ['30128', 10],
  /** Orders of the garden pass that a video exchanges, a day. */
  stoneExchanges: ['30073', 0],
  dailyPassLevel: ['30888', 13],
  leagueLevel: ['30254', 16],

  // The store
  refreshDiamonds: ['30014', 20],
  /** The same row as `inviteLevel`. */
  growthFundLevel: ['30064', 10],
  lifelongFundLevel: ['30130', 46],
  /** Or for whoever has spent so much. */
  lifelongFundSpent: ['30131', 300],
  littleShopLevel: ['30065', 4],
  /** How often a day it opens by itself, and after how many seconds again, by what somebody pays. */
  littleShopSmallTimes: ['30377', 2],
  littleShopSmallPause: ['30373', 2400],
  littleShopLittleTimes: ['30378', 2],
  littleShopLittlePause: ['30374', 1800],
  littleShopPotentialTimes: ['30379', 2],
  littleShopPotentialPause: ['30375', 1800],
  littleShopNoneTimes: ['30380', 2],
  littleShopNonePause: ['30376', 1800],
  packsAfterOnline: ['30066', 360],
  packsPause: ['30067', 60],
  videoCardLevel: ['30077', 5],
  videoCardPause: ['30078', 300],
  videoCardsADay: ['30079', 3],
  /** Seconds after Monday has begun. */
  bankOpens: ['30083', 28_800],
  bankLevel: ['30084', 8],
  bankFullPause: ['30085', 0],
  bankWindowsADay: ['30086', 5],
  newcomerAfterOnline: ['30096', 570],
  newcomerBelowLevel: ['30097', 15],
  /** For whoever has paid before. */
  videoBoxDelay: ['30192', 600],
  videoBoxLevel: ['30193', 5],
  videoBoxPause: ['30194', 300],
  /** It offers itself to who has no more than this. */
  videoBoxEnergy: ['30195', 5],
  dramaLevel: ['30308', 10],
  dramaTime: ['30309', 300],
  /** Of a day, that brings the window once. */
  dramaEnergy: ['30310', 0],

  // Packs of events
  /** Seconds until they open by themselves. */
  pagePacksAfter: ['30081', 10],
  pagePacksADay: ['30082', 3],
  gamePacksAfter: ['30189', 120],
  gamePacksADay: ['30190', 3],
  eventPacksAfter: ['30232', 540],
  eventPacksADay: ['30233', 3],

  // Festivals that begin small
  /** Mini board and pots; the prayer, too. */
  festivalShowLevel: ['30184', 4],
  festivalLevel: ['30185', 10],

  // 32 and 46, the races
  raceShowLevel: ['30154', 4],
  raceLevel: ['30153', 10],

  // 21, the jigsaw
  /** From so many boxes on they hold any piece. */
  jigsawAnyPieceFrom: ['30080', 100],

  // 29, the butterflies
  /** For a point of the pool that pays for all of them. */
  butterflyEnergy: ['30118', 4],
  /** Percent of a merge. */
  butterflyChance: ['30113', -30],
  butterflyForOrder: ['30114', 20],
  butterflyPointsPerPercent: ['30115', 4],
  butterflyLevelSix: ['30116', 30],
  butterflyPerLevel: ['30117', 4],
  colouredButterflyPool: ['30119', 100],
  colouredButterflyPause: ['30120', 600],
  colouredButterflyLevel: ['30127', 6],
  butterflyFrenzyFirst: ['30122', 900],
  butterflyFrenzyPause: ['30123', 600],
  butterflyFrenzyItems: ['30124', 10],
  butterflyFrenzyPool: ['30125', 180],
  butterflyFrenzyTime: ['30126', 300],

  // 30, the cups
  cupLevel: ['30140', 12],
  cupRound1: ['30135', 0],
  cupRound2: ['30136', 0],
  cupRound3: ['30137', 0],
  cupRound4: ['30138', 0],
  cupStarsPerSnow: ['30279', 3],

  // 31, the kitchen
  chefShowLevel: ['30289', 6],
  chefLevel: ['30290', 10],
  chefRound1: ['30142', 0],
  chefRound2: ['30143', 0],
  chefRound3: ['30144', 0],
  chefRound4: ['30145', 0],
  /** For what is left at the end. */
  chefEnergyPerStar: ['30300', 5],
  chefFreeBubbles: ['30302', 5],
  chefHintAfter: ['30303', 5],

  // 33, the hungry cat
  catLevel: ['30158', 10],
  catDailyPoints: ['30159', 10],
  /** For a point of its pool. */
  catEnergy: ['30160', 3],
  fishChance: ['30161', 20],
  fishPointsPerPercent: ['30162', 50],
  /** Points of the pool. */
  fishCost: ['30172', 6],
  catOrderPool: ['30163', 0],
  catOrderPause: ['30164', 0],
  vanPool: ['30165', 50],
  splendidVanPool: ['30166', 80],
  vanPause: ['30167', 300],
  vanTime: ['30168', 8],
  splendidVanTime: ['30169', 5],
  vanScore: ['30170', 1],
  splendidVanScore: ['30171', 3],

  // 36, the scratch cards
  scratchLevel: ['30181', 10],
  scratchShowLevel: ['30182', 4],
  /** For a coin, give or take the spread. */
  scratchEnergy: ['30196', 10],
  scratchEnergySpread: ['30197', 3],
  scratchHeapChance: ['30198', 1],
  scratchPrizesKept: ['30199', 40],
  /** Cells until the first big prize. */
  scratchFirstLimit: ['30200', 12],
  scratchLuck: ['30201', 10],

  // 37, the balloons
  /** For a point of the pool that pays for all of them. */
  balloonEnergy: ['30216', 4],
  /** Percent of a merge. */
  balloonChance: ['30211', -30],
  balloonForOrder: ['30212', 20],
  balloonPointsPerPercent: ['30213', 4],
  balloonLevelSix: ['30214', 30],
  balloonPerLevel: ['30215', 4],
  naughtyBalloonPool: ['30218', 100],
  naughtyBalloonPause: ['30219', 600],
  naughtyBalloonLevel: ['30221', 6],
  naughtyBalloonEscapePool: ['30222', 50],
  /** Times its thing's points. */
  naughtyBalloonEarlyFactor: ['30223', 2],
  naughtyBalloonLateFactor: ['30224', 2],
  naughtyBalloonMaxPoints: ['30225', 100],
  naughtyBalloonRefugeLevel: ['30234', 5],
  balloonFrenzyFirst: ['30226', 900],
  balloonFrenzyPause: ['30227', 600],
  balloonFrenzyItems: ['30228', 10],
  balloonFrenzyPool: ['30229', 180],
  balloonFrenzyTime: ['30230', 300],
  balloonBubblePriceShare: ['30305', 0.33],

  // 38, the pots
  stickMerges: ['30235', 20],
  maxSticks: ['30236', 50],
  /** Who beats so many has beaten everybody. */
  potRecord: ['30237', 50],
  /** The same row as `fireflyLevel`. */
  potHintAfter: ['30238', 5],

  // 39, the fireflies
  /** The same row as `potHintAfter`. */
  fireflyLevel: ['30238', 10],
  fireflyFirstPoints: ['30239', 10],
  fireflyEnergy: ['30240', 3],
  fireflyChance: ['30241', 20],
  fireflyPointsPerPercent: ['30242', 50],
  fireflyFirstDelay: ['30244', 180],
  fireflyPause: ['30245', 180],
  fireflyLightPool: ['30246', 60],
  fireflyLowChance: ['30247', 50],
  fireflyLowStore: ['30248', 10],
  fireflyLightTime: ['30249', 180],
  fireflyLightMost: ['30250', 100],

  // 41, the workshop
  /** Until the next run; longer with each run of the day, up to so many. */
  workshopPause: ['30257', 300],
  workshopMorePause: ['30259', 300],
  workshopLongerPauses: ['30265', 4],
  workshopFirstPause: ['30264', 120],
  workshopCountDown: ['30258', 5],
  workshopDiamondsPerMinute: ['30260', 1],
  /** A bundle. */
  workshopShareReward: ['30261', 0],
  workshopLastSeconds: ['30262', 30],
  workshopTime: ['30263', 900],

  // 42, the candy town
  candyLevel: ['30269', 10],
  /** Of so many merges one pays. */
  candyBlock: ['30270', 2],
  candyStrikeAfter: ['30272', 10],
  candyStrike: ['30273', 2],
  candyJar: ['30276', 100],

  // 45, the gem mine
  pickaxeEnergy: ['30306', 12],
  firstPickaxes: ['30307', 5],

  // 46, the balloon race
  /** Before the end. */
  skyPackDays: ['30311', 1],
  rainbowPause: ['30312', 120],
  firstRainbowTime: ['30313', 1200],
  rainbowChance: ['30314', 20],
  rainbowPerPlace: ['30315', 2],
  rainbowPerTime: ['30316', 2],
  rainbowPointsPerSecond: ['30317', 2],
  paidRainbowChance: ['30318', 20],
  paidRainbowPerPoint: ['30319', 2],
  paidRainbowPerTime: ['30320', 2],
  paidRainbowPerPlace: ['30321', 2],
  paidRainbowPointsPerSecond: ['30322', 2],
  meteorPieces: ['30323', 90],

  // 47, the lucky cat
  luckyCatFreeMinutes: ['30331', 10],
  luckyCatPaidMinutes: ['30332', 30],
  /** Orders. */
  luckyCatOffersAfter: ['30333', 5],
  luckyCatOffersADay: ['30334', 1],

  // 48, the prayer
  prayerEnergy: ['30329', 11],
  prayerEnergySpread: ['30328', 2],

  // 49, the golden pig
  /** Beans. */
  beansPerDraw: ['30335', 400],
  pigEnergy: ['30336', 15],
  pigStars: ['30337', 50],
  beansPerStar: ['30338', 1],
  beansPerCardStar: ['30339', 1],
  beansPerCupStar: ['30340', 1],
  pigShowLevel: ['30341', 4],
  pigLevel: ['30342', 10],

  // 50, the river date
  loverShowLevel: ['30348', 4],
  loverLevel: ['30349', 14],
  heartsPerStar: ['30350', 1],
  heartsPerCardStar: ['30351', 1],
  /** For what is left at the end. */
  heartsForStar: ['30353', 2],

  // 53, the dumplings
  doughEnergy: ['30354', 11],
  doughEnergySpread: ['30355', 3],
  dumplingDough: ['30356', 3],
  dumplingPackAfter: ['30357', 300],
  dumplingPacksADay: ['30358', 3],

  // 54, the fans
  fansPerMerge: ['30359', 20],
  /** For each title after the last one, and what it pays. */
  fansPerExtraTitle: ['30360', 1000],
  extraTitleReward: ['30361', 231_653],

  // 55, the wheel
  shellEnergy: ['30362', 10],
  shellEnergySpread: ['30363', 2],
  /** The same row as `smartOrderLife`. */
  outerRingShells: ['30366', 5],
  middleRingShells: ['30367', 15],
  innerRingShells: ['30368', 37],
  shellsForVideo: ['30369', 20],
  maxShells: ['30370', 200],
  /** For what is left at the end. */
  energyPerShell: ['30371', 1],

  // 56, the mini board
  lightMerges: ['30175', 10],
  /** Weights of the two kinds, in the first half of the chain and after it. */
  lightFirst: ['30176', 10],
  lightSecond: ['30177', 10],
  lightFirstLater: ['30178', 10],
  lightSecondLater: ['30179', 10],
  /** Lights. */
  miniBoardItemsPerOpen: ['30191', 32],
  crackerEmptyCells: ['30343', 8],
  crackerHintAfter: ['30344', 10],
  crackerMerges: ['30345', 10],
  crackerMergesSpread: ['30346', 4],
  crackerSecondsPerMerge: ['30347', 30],

  // 58, bingo
  bingoEnergy: ['30381', 10],
  bingoEnergySpread: ['30382', 3],

  // The path of gifts
  dreamHours: ['30251', 48],
  /** Minutes. */
  dreamPauseMinutes: ['30252', 10],
  dreamLevel: ['30253', 6],
} as const satisfies Readonly<Record<string, readonly [row: string, usual: number]>>;

const rowsFrom = (first: number, count: number): readonly string[] =>
  Array.from({ length: count }, (_, index) => String(first + index));

/** Rows with what energy costs, in diamonds: dearer with every purchase of a day. */
export const energyPrices = { board: rowsFrom(30005, 6), kitchen: rowsFrom(30293, 7) } as const;

export type PackName = keyof typeof packs;

export function packNumber(name: PackName): number {
  const [row, usual] = packs[name];
  return PackModel.getModelById(row)?.unlockprice ?? usual;
}
