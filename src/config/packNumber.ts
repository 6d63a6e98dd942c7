import { PackModel } from './generated/models';

/**
 * Number settings: for each name, the id of its row in packs.tsv, and the default if the table has no such row. Read
 * them with `packNumber('cardLevel')`.
 * Times are in seconds and chances in percent, unless the name or a comment says otherwise. Levels are player levels,
 * except for butterflies and balloons, where they are item levels. If two names have the same row, a change of the row
 * affects both.
 */
export const packs = {
  // Settings of the board
  /** Items with at most this price in diamonds can also be unlocked by watching a video. */
  videoUnlockPrice: ['30002', 25],
  /** Seconds by which a video shortens a producer's waiting time. */
  videoSpeedup: ['30003', 1800],
  minutesPerDiamond: ['30012', 3],
  freeBubbles: ['30039', 3],
  /** Not used in this game. It would be the chance that a merge creates its new item twice. */
  blastChance: ['30028', 0],
  /** Chance that a merge offers a bubble with an item that an order needs. */
  bubbleOrderChance: ['30038', 0],
  /**
   * Added to the chance of a bubble if the new item has a higher level than all usable items of its line on the board.
   */
  bubbleForLarger: ['30087', 10],
  /**
   * Added to the chance of a bubble if an order needs an item of the same line that is one level higher than the new
   * item.
   */
  bubbleForNext: ['30088', 20],
  /** Added to the chance of a bubble for each level of the new item. */
  bubbleForLevel: ['30089', 2],
  /** Added to the chance of a bubble for each item that orders need from the line of the new item. */
  bubbleForLine: ['30090', 2],
  /**
   * Added to the chance of a bubble if the board already has a usable item with the same id as the new one. A negative
   * value lowers the chance.
   */
  bubbleForTwin: ['30091', -30],
  doubleBetLevel: ['30202', 10],
  /** Only players above this level can sell items of a line that contains producers. */
  sellProducersAbove: ['30187', 5],
  sandClockLevel: ['30352', 10],
  colouredButterflyLife: ['30121', 900],
  naughtyBalloonLife: ['30220', 900],

  // Settings of orders
  maxMainOrders: ['30044', 0],
  /**
   * Id of an order in group 1 of the main orders. When the whole group is completed, the orders after this id are
   * offered again. The next settings are for groups 2 to 7.
   */
  mainRound1: ['30045', 0],
  mainRound2: ['30046', 0],
  mainRound3: ['30047', 0],
  mainRound4: ['30048', 0],
  mainRound5: ['30049', 0],
  mainRound6: ['30050', 0],
  mainRound7: ['30108', 0],
  smallOrderPause: ['30013', 0],
  smartOrderPause: ['30093', 300],
  /** Uses the same row of packs.tsv as `outerRingShells`, so a change of the row affects both settings. */
  smartOrderLife: ['30366', 120],
  workshopStarsPerPoint: ['30255', 9],
  workshopCardStarsPerPoint: ['30256', 9],
  chefStarsPerPoint: ['30301', 9],
  diceStarsPerPoint: ['30277', 9],
  diceCardStarsPerPoint: ['30278', 9],

  // Player levels, diamonds and daily limits
  /** Lowest player level for the packs of live events, for some events, and for passes without their own setting. */
  eventLevel: ['30031', 10],
  storeLevel: ['30016', 5],
  /** Above this player level, the game shows some offers, such as the weekly pass. */
  afterFirstSteps: ['30024', 0],
  bookLevel: ['30029', 10],
  noticeLevel: ['30032', 8],
  startingDiamonds: ['30071', 10],
  /** Diamonds for each new item in the collection book. */
  newItemDiamonds: ['30018', 1],
  /** Not used. Diamonds for each new building in the collection book. */
  newBuildingDiamonds: ['30019', 1],
  videosADay: ['30022', 25],
  returningAfterDays: ['30155', 7],
  returningLevel: ['30156', 6],

  // Sharing and reminders
  /** Uses the same row of packs.tsv as `growthFundLevel`, so a change of the row affects both settings. */
  inviteLevel: ['30064', 4],
  roomShareDiamonds: ['30074', 0],
  /** The first attempt to share counts only if the player was outside the game for at least this many seconds. */
  firstShareTime: ['30075', 4],
  secondShareTime: ['30076', 3],
  remindersADay: ['30094', 3],

  // Settings of cards
  cardLevel: ['30099', 18],
  /** Seconds until the player can watch another video to replace a card order. */
  mainCardVideoPause: ['30104', 60],
  cardOrdersBetween: ['30101', 4],
  cardOrders: ['30102', 1],
  cardOrderLife: ['30103', 600],
  cardGiftsADay: ['30109', 5],
  cardsTakenADay: ['30149', 10],
  /** The card market opens this many days before the end of the season. */
  cardMarketDays: ['30111', 3],

  // Passes and rankings
  /**
   * Lowest pass level at which the reminder to buy the pass can appear. Default for passes without their own setting.
   */
  passReminderFrom: ['30128', 10],
  /**
   * When the player has skipped this many rewarded videos on one day, orders of the rose pass can no longer be
   * replaced.
   */
  stoneExchanges: ['30073', 0],
  dailyPassLevel: ['30888', 13],
  leagueLevel: ['30254', 16],

  // The store
  refreshDiamonds: ['30014', 20],
  /** Uses the same row of packs.tsv as `inviteLevel`, so a change of the row affects both settings. */
  growthFundLevel: ['30064', 10],
  lifelongFundLevel: ['30130', 46],
  /** Money in yuan that players must have spent to see the lifelong fund, if they have not bought the growth fund. */
  lifelongFundSpent: ['30131', 300],
  littleShopLevel: ['30065', 4],
  /**
   * The little shop opens automatically at most this many times a day. The next setting is the pause between two
   * openings, in seconds. Each pair of settings is for the players with one pay tag.
   */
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
  /** The piggy bank of the week starts this many seconds after Monday, 0:00. */
  bankOpens: ['30083', 28_800],
  bankLevel: ['30084', 8],
  /**
   * While the piggy bank is full, each of its views animates the diamonds of an order at most once in this many
   * seconds.
   */
  bankFullPause: ['30085', 0],
  bankWindowsADay: ['30086', 5],
  newcomerAfterOnline: ['30096', 570],
  newcomerBelowLevel: ['30097', 15],
  /** Seconds until the box with rewards for videos appears for paying players. Others don't have to wait. */
  videoBoxDelay: ['30192', 600],
  videoBoxLevel: ['30193', 5],
  videoBoxPause: ['30194', 300],
  /** The box with rewards for videos can open automatically if the player has at most this much energy. */
  videoBoxEnergy: ['30195', 5],
  dramaLevel: ['30308', 10],
  dramaTime: ['30309', 300],
  /**
   * When the player has spent this much energy, the window that sells a short drama can open automatically. If 0,
   * spending energy never opens it.
   */
  dramaEnergy: ['30310', 0],

  // Packs of live events
  /**
   * Seconds until the packs of some live events open automatically. `gamePacksAfter` and `eventPacksAfter` are for
   * other packs.
   */
  pagePacksAfter: ['30081', 10],
  pagePacksADay: ['30082', 3],
  gamePacksAfter: ['30189', 120],
  gamePacksADay: ['30190', 3],
  eventPacksAfter: ['30232', 540],
  eventPacksADay: ['30233', 3],

  // Live events: mini board and pots
  /** Lowest player level at which the mini board and the pots are visible. Playing them needs `festivalLevel`. */
  festivalShowLevel: ['30184', 4],
  festivalLevel: ['30185', 10],

  // Live events: races
  raceShowLevel: ['30154', 4],
  raceLevel: ['30153', 10],

  // Live event: jigsaw
  /** The player gets a universal piece at least once in this many boxes. */
  jigsawAnyPieceFrom: ['30080', 100],

  // Live event: butterflies
  /**
   * Energy that the player must spend to add one point to the event's pool. More points raise the chance of
   * butterflies.
   */
  butterflyEnergy: ['30118', 4],
  /**
   * Base chance that a merge brings a butterfly. It can be negative, because values for points, item level and orders
   * are added to it.
   */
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

  // Live event: cups
  cupLevel: ['30140', 12],
  cupRound1: ['30135', 0],
  cupRound2: ['30136', 0],
  cupRound3: ['30137', 0],
  cupRound4: ['30138', 0],
  cupStarsPerSnow: ['30279', 3],

  // Live event: kitchen
  chefShowLevel: ['30289', 6],
  chefLevel: ['30290', 10],
  chefRound1: ['30142', 0],
  chefRound2: ['30143', 0],
  chefRound3: ['30144', 0],
  chefRound4: ['30145', 0],
  /** At the end of the event, the player gets one star for this much remaining kitchen energy. */
  chefEnergyPerStar: ['30300', 5],
  chefFreeBubbles: ['30302', 5],
  chefHintAfter: ['30303', 5],

  // Live event: hungry cat
  catLevel: ['30158', 10],
  catDailyPoints: ['30159', 10],
  /** Energy that the player must spend to add one point to the event's pool. More points raise the chance of fish. */
  catEnergy: ['30160', 3],
  fishChance: ['30161', 20],
  fishPointsPerPercent: ['30162', 50],
  /** Points that each fish subtracts from the pool. The first fish of an event run is free. */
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

  // Live event: scratch cards
  scratchLevel: ['30181', 10],
  scratchShowLevel: ['30182', 4],
  /**
   * Energy that the player spends until a producer drops a coin. The exact number is random, and differs from this by
   * at most `scratchEnergySpread`.
   */
  scratchEnergy: ['30196', 10],
  scratchEnergySpread: ['30197', 3],
  scratchHeapChance: ['30198', 1],
  scratchPrizesKept: ['30199', 40],
  /** The higher this value, the more cells the player usually opens before the big prize of a scratch card appears. */
  scratchFirstLimit: ['30200', 12],
  /** If the player opens cells one by one: chance that a normal reward has the animation of the big prize. */
  scratchLuck: ['30201', 10],

  // Live event: balloons
  /**
   * Energy that the player must spend to add one point to the event's pool. More points raise the chance of balloons.
   */
  balloonEnergy: ['30216', 4],
  /**
   * Base chance that a merge brings a balloon. It can be negative, because values for points, item level and orders are
   * added to it.
   */
  balloonChance: ['30211', -30],
  balloonForOrder: ['30212', 20],
  balloonPointsPerPercent: ['30213', 4],
  balloonLevelSix: ['30214', 30],
  balloonPerLevel: ['30215', 4],
  naughtyBalloonPool: ['30218', 100],
  naughtyBalloonPause: ['30219', 600],
  naughtyBalloonLevel: ['30221', 6],
  naughtyBalloonEscapePool: ['30222', 50],
  /**
   * Factor for the points of a caught naughty balloon, if there were fewer than two escapes since the last catch.
   * Otherwise, `naughtyBalloonLateFactor` is used.
   */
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

  // Live event: pots
  stickMerges: ['30235', 20],
  maxSticks: ['30236', 50],
  /** With this many broken pots, the game says that the player is better than 99 % of all players. */
  potRecord: ['30237', 50],
  /** Uses the same row of packs.tsv as `fireflyLevel`, so a change of the row affects both settings. */
  potHintAfter: ['30238', 5],

  // Live event: fireflies
  /** Uses the same row of packs.tsv as `potHintAfter`, so a change of the row affects both settings. */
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

  // Live event: workshop
  /**
   * The pause before the next round ends this many seconds after the start of the last round. Each round of the day
   * adds `workshopMorePause`, at most `workshopLongerPauses` times.
   */
  workshopPause: ['30257', 300],
  workshopMorePause: ['30259', 300],
  workshopLongerPauses: ['30265', 4],
  workshopFirstPause: ['30264', 120],
  workshopCountDown: ['30258', 5],
  workshopDiamondsPerMinute: ['30260', 1],
  /** Id of the reward bundle that the player gets once a day for sharing a result. */
  workshopShareReward: ['30261', 0],
  workshopLastSeconds: ['30262', 30],
  workshopTime: ['30263', 900],

  // Live event: candy town
  candyLevel: ['30269', 10],
  /** One in this many actions gives candies. An action is, for example, a merge. */
  candyBlock: ['30270', 2],
  /** After getting a single candy this many times, the player gets `candyStrike` candies the next time. */
  candyStrikeAfter: ['30272', 10],
  candyStrike: ['30273', 2],
  candyJar: ['30276', 100],

  // Live event: gem mine
  pickaxeEnergy: ['30306', 12],
  firstPickaxes: ['30307', 5],

  // Live event: balloon race
  /** The event's pack is offered when at most this many days are left until the end of the event. */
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

  // Live event: lucky cat
  luckyCatFreeMinutes: ['30331', 10],
  luckyCatPaidMinutes: ['30332', 30],
  /** Number of completed orders after which the window of the lucky cat can open automatically. */
  luckyCatOffersAfter: ['30333', 5],
  luckyCatOffersADay: ['30334', 1],

  // Live event: prayer
  prayerEnergy: ['30329', 11],
  prayerEnergySpread: ['30328', 2],

  // Live event: golden pig
  beansPerDraw: ['30335', 400],
  pigEnergy: ['30336', 15],
  pigStars: ['30337', 50],
  beansPerStar: ['30338', 1],
  beansPerCardStar: ['30339', 1],
  beansPerCupStar: ['30340', 1],
  pigShowLevel: ['30341', 4],
  pigLevel: ['30342', 10],

  // Live event: river date
  loverShowLevel: ['30348', 4],
  loverLevel: ['30349', 14],
  heartsPerStar: ['30350', 1],
  heartsPerCardStar: ['30351', 1],
  /** At the end of the event, the player gets one star for this many remaining hearts. */
  heartsForStar: ['30353', 2],

  // Live event: dumplings
  doughEnergy: ['30354', 11],
  doughEnergySpread: ['30355', 3],
  dumplingDough: ['30356', 3],
  dumplingPackAfter: ['30357', 300],
  dumplingPacksADay: ['30358', 3],

  // Live event: fans
  fansPerMerge: ['30359', 20],
  /** After the last title of the table, each further title needs this many more fans. */
  fansPerExtraTitle: ['30360', 1000],
  /** Id of the reward for each title after the last one of the table. */
  extraTitleReward: ['30361', 231_653],

  // Live event: wheel
  shellEnergy: ['30362', 10],
  shellEnergySpread: ['30363', 2],
  /** Uses the same row of packs.tsv as `smartOrderLife`, so a change of the row affects both settings. */
  outerRingShells: ['30366', 5],
  middleRingShells: ['30367', 15],
  innerRingShells: ['30368', 37],
  shellsForVideo: ['30369', 20],
  maxShells: ['30370', 200],
  /** At the end of the event, the player gets this much energy for each remaining shell that was not bought. */
  energyPerShell: ['30371', 1],

  // Live event: mini board
  lightMerges: ['30175', 10],
  /**
   * Weight of a level 1 item when the next item for the bag is drawn. `lightSecond` is for level 2. After the first
   * reward of the board, `lightFirstLater` and `lightSecondLater` are used instead.
   */
  lightFirst: ['30176', 10],
  lightSecond: ['30177', 10],
  lightFirstLater: ['30178', 10],
  lightSecondLater: ['30179', 10],
  /** The event's page opens automatically each time the number of items in the bag is a multiple of this. */
  miniBoardItemsPerOpen: ['30191', 32],
  crackerEmptyCells: ['30343', 8],
  crackerHintAfter: ['30344', 10],
  crackerMerges: ['30345', 10],
  crackerMergesSpread: ['30346', 4],
  crackerSecondsPerMerge: ['30347', 30],

  // Live event: bingo
  bingoEnergy: ['30381', 10],
  bingoEnergySpread: ['30382', 3],

  // Live event: path of gifts
  dreamHours: ['30251', 48],
  dreamPauseMinutes: ['30252', 10],
  dreamLevel: ['30253', 6],
} as const satisfies Readonly<Record<string, readonly [row: string, usual: number]>>;

const rowsFrom = (first: number, count: number): readonly string[] =>
  Array.from({ length: count }, (_, index) => String(first + index));

/**
 * Ids of the rows in packs.tsv with the prices of energy in diamonds: for the first, second and later purchases of a
 * day.
 */
export const energyPrices = { board: rowsFrom(30005, 6), kitchen: rowsFrom(30293, 7) } as const;

export type PackName = keyof typeof packs;

export function packNumber(name: PackName): number {
  const [row, defaultNumber] = packs[name];
  return PackModel.getModelById(row)?.unlockprice ?? defaultNumber;
}
