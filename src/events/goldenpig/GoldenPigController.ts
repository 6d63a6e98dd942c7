import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { Deck } from '#activity/kit/rules/Deck';
import { rateByProgress } from '#activity/kit/rules/rateByProgress';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type PackName, packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { pick } from '#framework/utils/lists';
import { EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import { GoldenPigData, GridItemId } from './GoldenPigData';
import { MULTIPLE, winningDrawLists } from './winningDraws';

/** Size of the pig, by the number of found cards. */
const SCALE = [0.7, 0.8, 0.9, 1, 1.1, 1.2, 1.3, 1.4, 1.5] as const;
const CENTRE = 4;
/** Number of beans that players get at the start of their first event run. */
const FIRST_BEANS = 400;
const PAY_TAG = 'golden_pig_activity_user_tag';

/**
 * Names of the settings with the factor for an order's beans, by the kind of order. For all other kinds, the factor is
 * 1.
 */
const BEANS_PER_STAR: Readonly<Partial<Record<TaskType, PackName>>> = {
  [TaskType.MainTask]: 'beansPerStar',
  [TaskType.SmartTask]: 'beansPerStar',
  [TaskType.SublineTask]: 'beansPerStar',
  [TaskType.MainCardTask]: 'beansPerCardStar',
  [TaskType.MatchCardTask]: 'beansPerCardStar',
  [TaskType.CupTask]: 'beansPerCupStar',
  [TaskType.CupSmartTask]: 'beansPerCupStar',
};
/** Row of the table "packArrays" with a factor for the beans, by the player's progress. */
const PROGRESS_ROW = '9990034';

/**
 * The rules of the golden pig. Orders give beans. Each draw costs beans and opens one of nine cells.
 * A card makes the pig grow and raises the multiplier of its reward. After the hammer is found, the player can break
 * the pig. The save determines which draw finds the hammer.
 */
@controller('GoldenPigController')
export class GoldenPigController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_GOLDEN_PIG;
  private readonly winningDraws = new Deck(() => this.activityData, {
    listField: 'lotteryArr',
    indexField: 'lotteryArrIndex',
    drawList: () => [...(pick(winningDrawLists(Boolean(this.activityData?.loop)))[0] ?? [])],
    resultsOf: (draws) => draws,
  });

  get activityData(): GoldenPigData | undefined {
    return PlayerManager.instance?.userData.goldenPigData;
  }

  get record(): GoldenPigData | undefined {
    return this.activityData;
  }

  override get displayLevel(): number {
    return packNumber('pigShowLevel');
  }

  override get playLevel(): number {
    return packNumber('pigLevel');
  }

  override get isParticipated(): boolean {
    return this.activityData?.isParticipated ?? false;
  }

  /** Number of beans for one draw. */
  get lotteryCost(): number {
    return packNumber('beansPerDraw');
  }

  get beans(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.GoldenPig) ?? 0;
  }

  /** Number of draws that the player can pay for. */
  get draws(): number {
    return Math.floor(this.beans / this.lotteryCost);
  }

  get currentMultiple(): number {
    return MULTIPLE[this.activityData?.times ?? 0] ?? 1;
  }

  get currentScale(): number {
    return SCALE[this.activityData?.times ?? 0] ?? 1;
  }

  rewardsAt(multiple = this.currentMultiple): RewardItem[] {
    return [
      createReward(EnRewardType.REWARD_TYPE_POWER, '', multiple * packNumber('pigEnergy')),
      createReward(EnRewardType.REWARD_TYPE_STAR, '', multiple * packNumber('pigStars')),
    ];
  }

  /**
   * True if the player has made a draw in this event run. Such players can still use their remaining beans after the
   * end of play.
   */
  readonly canDrawAfterPlay = (): boolean => {
    const { times = 0, loop = 0, hasReward = false } = this.activityData ?? {};
    return this.isRecordOfRun && (times > 0 || loop > 0 || hasReward);
  };

  get hasRedDot(): boolean {
    return this.isPlayable && this.draws > 0;
  }

  /**
   * Pay tag that decides which pack is offered. It is stored on the device at the start of the event run, or when it is
   * first needed.
   */
  get userTag(): string {
    const tag = PrefUtils.getString(PAY_TAG);
    if (tag) return tag;
    PrefUtils.setString(PAY_TAG, PlayerPayTagManager.userPayTag);
    return PlayerPayTagManager.userPayTag;
  }

  participateActivity(): void {
    const data = this.activityData;
    if (data) data.isParticipated = true;
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.GoldenPig];
  }

  /**
   * Starts a new event run. The list of winning draws is created before the data is reset, because it depends on the
   * previous event run.
   */
  override clearOldActivityData(): void {
    const data = this.activityData;
    if (!data) return;
    const isFirst = !data.activityId;
    this.winningDraws.renew();
    const { lotteryArr, isParticipated } = data;
    data.startAfresh({
      activityId: String(this.activity?.id),
      rate: rateByProgress(PROGRESS_ROW),
      lotteryArr,
      isParticipated,
    });
    PrefUtils.setString(PAY_TAG, PlayerPayTagManager.userPayTag);
    if (isFirst) this.addResourceCount(FIRST_BEANS);
  }

  /** Returns how many beans an order gives. This depends on its stars, its kind and the saved `rate`. */
  getRewardBeanCount(stars: number, taskType: number): number {
    const row = BEANS_PER_STAR[taskType as TaskType];
    return Math.ceil(stars * (row ? packNumber(row) : 1) * (this.activityData?.rate ?? 0));
  }

  addResourceCount(beans: number): void {
    const gain = { getType: GetType.BeanTask, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.GoldenPig, beans, gain);
    refreshRedDots(RedDotType.GoldenPig);
  }

  /**
   * Pays for a draw and returns the index of the opened cell. Returns undefined if no draw is possible, for example
   * because the player has too few beans.
   */
  lotteryReward(): number | undefined {
    const data = this.activityData;
    if (!data || data.hasReward || !this.canVisit(this.canDrawAfterPlay)) return undefined;
    if (!PlayerManager.instance?.userResData.minusResource(ResourceType.GoldenPig, this.lotteryCost)) return undefined;
    const isHammer = this.winningDraws.currentResult === data.times + 1 || !data.map.includes(GridItemId.PIG);
    const cell = this.getRandomItemIndex(isHammer ? GridItemId.HAMMER : GridItemId.PIG);
    data.openCell(cell);
    trackEvent('goldenpig_lottery', {
      lottery_result: data.hasReward ? 'hammer' : 'pig',
      lottery_num: data.times + Number(data.hasReward),
      resources_num: this.beans,
      lottery_round: data.loop,
    });
    this.dispatchChange();
    return cell;
  }

  getRandomItemIndex(kind: GridItemId): number {
    const cells = this.activityData?.map.flatMap((item, cell) => (item === kind ? cell : [])) ?? [];
    return pick(cells)[0] ?? CENTRE;
  }

  /** If the hammer was found, grants the reward and starts with the next pig. */
  getLotteryReward(): readonly RewardItem[] {
    const data = this.activityData;
    if (!data?.hasReward) return [];
    const rewards = this.rewardsAt();
    FunctionsUtils.takePbRewards(rewards, GetType.None);
    data.startNextPig();
    this.winningDraws.drawNext();
    this.dispatchChange();
    return rewards;
  }

  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /** Grants the reward of a pig if the hammer was found, but the pig was never broken. */
  protected override leaveRun(): readonly RewardItem[] {
    return this.getLotteryReward();
  }

  private dispatchChange(): void {
    this.eventManager?.dispatchEvent(EventName.GOLDEN_PIG_CHANGE);
    refreshRedDots(RedDotType.GoldenPig);
    PlayerManager.sync();
  }
}

saveModel('goldenPigData', () => new GoldenPigData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    goldenPigData: GoldenPigData;
  }
}
