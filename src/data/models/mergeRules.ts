/** Names of fields, separated by spaces. */
interface MergeRules {
  /** Fields that identify an item of a list. */
  readonly key?: string;
  /** Amounts that rise and fall, such as coins. The changes of both count. */
  readonly sum?: string;
  /** Other numbers. The higher one is used, because times, levels and counters normally only increase. */
  readonly max?: string;
  /** Text with the states and the numbers of several cards. They are merged card by card. */
  readonly cards?: string;
}

/**
 * The union 'key' | 'sum' | 'max' | 'cards', derived from the members of MergeRules. A member
 * added there becomes a valid rule name here and can be used in RULES at once, because the
 * flattening below copies the member names without knowing them. A rule belongs to one field, not
 * to a message: BankData has 'sum' for `value` but 'max' for `joinTime`. If several fields are
 * marked 'key', as `x` and `y` of UserBoardGrid are, each lookup tells only that this field is a
 * part of the key.
 */
export type MergeRule = keyof MergeRules;

/** How the fields of each message in the save are merged if both the player and the server have changed them. */
const RULES: Readonly<Record<string, MergeRules>> = {
  UserPlayerData: {
    max: `level userType version lastLoginTs eventTag dailyShareTime freeBubbleTimes totalBornStar userRechargeAmount
      firstLoginTime ttRecordRewardTime`,
  },
  VipUserData: { max: 'autoPopupTimestamp' },
  NoCdData: { max: 'cdTime consumeTime consumePower' },
  UserBoardGrid: { key: 'x y' },
  BoardItem: {
    key: 'id',
    max: 'state customValue produceState endCoolDownTs produceCount recoverCount produceSeed unlockState',
  },
  BoardButterFly: { max: 'type appearTime' },
  BoardFirefly: { max: 'eventEndTime' },
  UserBoardBubble: { key: 'id itemId x y', max: 'timestamp' },
  UserResourceData: {
    max: `powerBeginResetTimeS buyPowerCount loginTime infinitePowerEndTime onlineDay freeGashapon maxGashapon
      gashaponNumber dailyTaskMaxSkipAd`,
  },
  ResMap: { key: 'type', sum: 'value' },
  PowerRecoverData: { key: 'type', max: 'refreshTime' },
  DecorateData: { key: 'id type', max: 'endTime' },
  UnclaimedData: { key: 'itemId', sum: 'count' },
  UserWareHouseGrid: { key: 'id' },
  TypeTaskData: { key: 'type', max: 'lastAcceptTime' },
  LimitedTimeData: { key: 'taskId', max: 'timestamp' },
  BoardTaskData: { key: 'boardType' },
  TimeMap: { key: 'id', max: 'time' },
  GoodsBuyData: { key: 'id', max: 'buyNumber' },
  ShopShowData: { key: 'type' },
  GoodId: { key: 'id' },
  GiftItem: { key: 'id', max: 'triggerTime' },
  UserStatisticData: { max: 'dayCompleteMainTaskCount' },
  AtlasData: { key: 'type' },
  AtlasAreaData: { key: 'areaId', max: 'state' },
  LittleShopData: { max: 'level points pointLevels pointGiftLevels' },
  JigsawData: { max: 'boxGetCount' },
  JigsawBlock: { key: 'point', sum: 'value' },
  BankData: { sum: 'value', max: 'joinTime lastPayLevel' },
  Bank: { max: 'type level buyScore limitScore rate defaultScore tag price switch' },
  RewardItem: { key: 'type itemId', sum: 'amount' },
  ButterFlyData: { max: 'scorePool lastBingeTs lastColorTs runAwayTimes' },
  PetActivityData: { max: 'scorePool lastSendTs' },
  ScratchData: { max: 'prizeLimit lastRefreshTime todayRefreshTimes smallRewardTimes normalRefreshTimes' },
  ScratchGrid: { key: 'x y configId' },
  FireflyData: {
    max: `scorePool matchValue lastSendTs lastEventTimes eventProduceCount matchStatus ranking catchCount
      eventCatchCount rewardCnt`,
  },
  RankData: { key: 'activityId' },
  HalloweenData: { max: 'joinCnt score status nextMergeCount' },
  WorkshopData: { max: 'state taskLoadTime taskStartTime taskCompleteTimes dayShareCount dayTaskOpenCount' },
  WorkshopTaskRewardData: { key: 'type', sum: 'count' },
  CandyMatchData: { sum: 'candyNum', max: 'matchState currentBuild rewardCnt rankId' },
  ChristmasData: {
    sum: 'value',
    max: `matchScore rewardCnt doubleDice matchStatus rankId buyedTimelimitPackageTime giftNum
      matchUseDiceNumber`,
  },
  LimitedTimeEvent: { key: 'eventId gridId', max: 'triggerTime' },
  MonopolyAwardRecordData: { key: 'propId cupType', max: 'score timestamp' },
  FortunateCatData: { max: 'finishTasksInRighting finshPrimaryTasks finshMiddleTasks finshAdvanceTasks' },
  SkyActivityData: {
    max: `status currentScore rank stageGift biStage matchStartTime rainbowEndTime rainbowTriggerTimes
      rainbowRewardCount rainbowType meteorPieceGet`,
  },
  RaffleData: { max: 'result requestTime rate' },
  UserSceneData: { max: 'puzzleId puzzleStep' },
  PassCardData: { key: 'activityId cupId', sum: 'exp', max: 'levels buyScore' },
  AdMap: { key: 'type', sum: 'value' },
  UserCardData: {
    max: `cardCollect videoChestBuyNumber videoChestByDiamondNumber cardBoxSeed shareNumber receiveNumber
      luckNum`,
  },
  CardMatchData: { key: 'matchId' },
  CardGroupData: { key: 'groupId', cards: 'data' },
  CupData: { key: 'cupId', max: 'endTime' },
  CupAchieveData: { key: 'id', sum: 'value' },
  UserChefData: { max: 'powerConsume bubbleTimes' },
  UserBoardMachine: { key: 'machineType', max: 'state timestamp' },
  LimitedTaskData: { max: 'taskLoadTime taskStartTime taskCompleteTimes dayShareCount dayTaskOpenCount state' },
  UserSpaceTravelData: { max: 'status currentScore rank stageGift biStage' },
  UserReturningData: { max: 'signinDays signinTime' },
  OnceCircleTask: { key: 'taskId' },
  UserMiniBoardData: { max: 'nextMergeCount getRewardCount bangerBoomOverTime' },
  UserAdGiftBoxData: { max: 'refreshTime refreshCount endShowTime' },
  AdGiftBoxData: { key: 'id' },
  UserMainBpTaskData: { max: 'lastRefreshTime endTime' },
  MainBpTask: { key: 'id', sum: 'count' },
  UserDreamActivityData: { sum: 'value', max: 'joinTimes todayShowViewTimes' },
  ActivityGiftPack: { key: 'activitId payTagId groupId' },
  GiftPackModel: { key: 'id', max: 'coutn time' },
  GameStoneData: { max: 'level pickaxeScore stoneCount' },
  YearsEveData: { sum: 'banger', max: 'finishCount bangerScore tragetScroe bangerFinishCount' },
  ZodiacData: { key: 'id', sum: 'count' },
  UserGoldenPigData: { max: 'loop times rate lotteryArrIndex' },
  SceneData: { key: 'roomId' },
  LoverData: { max: 'rate' },
  YuanXiaoData: { max: 'dumplingMadeScore stuffTragetScore stuffOutputScore accumulateStuffOutputScore' },
  EntrustData: { key: 'id' },
  FansWarData: {
    max: `accumScore curAiAccumScore curRoundPlayerScore curRoundAiScore accumRounds winRounds rewardLevel
      aiLastTime`,
  },
  GoddessDayData: { sum: 'conch coral', max: 'shellScore shellTragetScore curTier videoAdNumber' },
  GoddessDayItem: { key: 'id', max: 'time' },
  GoddessRewardList: { key: 'id', max: 'time' },
  BingoGame: { max: 'curCycleNum outPutScore tragetScore' },
  // One card of `CardGroupData`. The save has no such message.
  Card: { key: 'id', sum: 'count', max: 'state' },
};

/**
 * Turns the table around once, when the module loads, so that a lookup needs one string: the entry
 * ResMap gives "ResMap.type" with 'key' and "ResMap.value" with 'sum'. Splitting at any run of
 * whitespace lets long lists continue on the next line of a template text. A list must not begin
 * or end with whitespace, or an empty field name gets a rule. If a field stands under two rules of
 * one message, the later one wins without an error. The names must be the type name and the local
 * name of the schema, since the test looks them up in that form; a misspelt name just never
 * matches.
 */
const ruleByField = new Map(
  Object.entries(RULES).flatMap(([message, rules]) =>
    Object.entries(rules).flatMap(([rule, fields]: [string, string]) =>
      fields.split(/\s+/).map((field): [string, MergeRule] => [`${message}.${field}`, rule as MergeRule]),
    ),
  ),
);

/** Returns the rule for a field. undefined if the field has none, such as a list or an ordinary text. */
export const mergeRuleOf = (message: string, field: string): MergeRule | undefined =>
  ruleByField.get(`${message}.${field}`);
