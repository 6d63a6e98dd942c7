import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { playerLevel } from '#activity/playerLevel';
import { canWatchAd } from '#board/info/videos';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ScratchModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import { BoardType } from '#framework/BoardType';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnActivityType, type RewardItem, type ScratchGrid } from '#schema/pb';
import { CoinDrop } from './CoinDrop';
import { drawCard, initialPrizeLimit, openCell, openRest } from './cardRules';
import { foundRewards } from './foundRewards';
import { isBig, ScratchData } from './ScratchData';

const FIRST_COINS = 4;
/** Opening all cells that are left costs less than one by one. */
const OPEN_ALL_DISCOUNT_FACTOR = 0.8;
/** The player's level for better cards. */
const BETTER_CARD_LEVEL = 15;
/** Diamonds for a new card: one step more for each that was paid for today. */
const DIAMOND_PRICE = { step: 5, max: 50 } as const;

/** What a new card costs now: nothing, a video, or so many diamonds. */
export type CardPrice = 'free' | 'video' | number;

export const rewardsOfRow = (id: string): RewardItem[] =>
  FunctionsUtils.convertConfigPropsToPbDatas(ScratchModel.getModelById(id)?.propId ?? '');

/**
 * The rules of the scratch cards: coins fall beside producers of the main board, each opens one cell of the card, and one
 * of sixteen cells hides the big prize. Whoever opens the last cell, or has found the prize, gets a new card for nothing.
 */
@controller('ScratchController')
export class ScratchController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_SCRATCH;
  private readonly drop = new CoinDrop();
  private dropHandle = 0;

  get scratchData(): ScratchData | undefined {
    return PlayerManager.instance?.userData.activityData.scratchData;
  }

  get record(): ScratchData | undefined {
    return this.scratchData;
  }

  override get playLevel(): number {
    return packNumber('scratchLevel');
  }

  override get displayLevel(): number {
    return packNumber('scratchShowLevel');
  }

  get scratchCoinCount(): number {
    return this.resources?.getResourceByType(ResourceType.ScratchCoin) ?? 0;
  }

  /** The card still hides something. */
  get canReward(): boolean {
    return (this.scratchData?.rewardConfigs.length ?? 0) > 0;
  }

  /** Coins for all cells that are left. */
  get allTakeConsume(): number {
    return Math.ceil(OPEN_ALL_DISCOUNT_FACTOR * (this.scratchData?.covered.length ?? 0));
  }

  get cardPrice(): CardPrice {
    const data = this.scratchData;
    if (!data || data.hadGotPrize || !this.canReward) return 'free';
    const price = Math.min(DIAMOND_PRICE.step * data.paidToday, DIAMOND_PRICE.max);
    return price || (canWatchAd(RewardAdSpot.ScratchRefresh) ? 'video' : DIAMOND_PRICE.step);
  }

  override onGameStart(): void {
    const drops = Entry.getController('BoardExtraBornController');
    this.dropHandle = drops?.registerExtraBornEvent((board) => this.tryExtraBornItem(board)) ?? 0;
    this.eventManager?.addListener(
      EventName.UP_RES,
      ({ resourceType }) => resourceType === ResourceType.ScratchCoin && refreshRedDots(RedDotType.Scratch),
      this,
    );
  }

  override onDestroy(): void {
    Entry.getController('BoardExtraBornController')?.unregisterExtraBornEvent(this.dropHandle);
  }

  protected override get purses(): readonly ResourceType[] {
    return [ResourceType.ScratchCoin];
  }

  /** A new run begins with some coins. */
  override clearOldActivityData(): void {
    const { lastRefreshTime = 0, todayRefreshTimes = 0 } = this.scratchData ?? {};
    const activityId = String(this.activity?.id);
    this.scratchData?.startAfresh({ activityId, prizeLimit: initialPrizeLimit(), lastRefreshTime, todayRefreshTimes });
    const gain = { getType: GetType.ScratchInit, price: -1, isNotShowAnimation: true };
    this.resources?.addResource(ResourceType.ScratchCoin, FIRST_COINS, gain);
  }

  /** Something was produced; what the event adds to it. */
  tryExtraBornItem(board: BoardType | undefined): ExtraBornInfo | undefined {
    return board === BoardType.MAIN && this.isPlayable ? this.drop.count() : undefined;
  }

  /** A card that hides nothing any more, or was never drawn, makes place for a new one. */
  checkRefreshData(): void {
    if (!this.canReward) this.refreshScratchData();
  }

  /** A new card, for whoever has a right to it. */
  refreshScratchData(): void {
    const data = this.scratchData;
    if (!data || !this.isActivityOnline) return;
    const hadRewards = this.canReward;
    const isFree = !hadRewards || data.hadGotPrize;
    const todayRefreshTimes = data.paidToday + (isFree ? 0 : 1);
    drawCard(data, playerLevel() >= BETTER_CARD_LEVEL);
    data.todayRefreshTimes = todayRefreshTimes;
    PlayerManager.sync();
    trackEvent('scratch_refresh', { refresh_type: hadRewards ? 1 : 2, refresh_expend: isFree ? 1 : 2 });
  }

  /** Takes the diamonds and draws the card; false when the player is short of them. */
  buyCard(diamonds: number): boolean {
    if (!this.resources?.minusResource(ResourceType.Diamond, diamonds, UseType.ScratchRefresh)) return false;
    this.refreshScratchData();
    return true;
  }

  /** Opens a covered cell for a coin; what was found, or "" when there is no coin or nothing to find. */
  takeReward(x: number, y: number): string {
    const data = this.scratchData;
    if (!data || !this.canReward || data.getGridConfigId(x, y) || !this.spend(1)) return '';
    const id = openCell(data, x, y);
    FunctionsUtils.takePbRewards(rewardsOfRow(id), GetType.Scratch);
    this.recordRewards([id]);
    this.report({
      scratch_type: 1,
      residue_type: data.rewardConfigs.length,
      reward_type: isBig(id) ? 1 : 0,
      prop_id: ScratchModel.getModelById(id)?.propId ?? '',
      coin_consume: 1,
    });
    return id;
  }

  /** Opens all cells that are left; what was found, or nothing when there are too few coins. */
  takeAllReward(): readonly ScratchGrid[] {
    const data = this.scratchData;
    const price = this.allTakeConsume;
    if (!data || !this.canReward || !this.spend(price)) return [];
    const before = data.grids.length;
    const found = openRest(data);
    FunctionsUtils.takePbRewards(found.flatMap(rewardsOfRow), GetType.Scratch);
    this.recordRewards(found);
    this.report({ scratch_type: 2, residue_type: 0, reward_type: 1, prop_id: '', coin_consume: price });
    return data.grids.slice(before);
  }

  /** What is left is spent on the day after. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  protected override get themeKey(): string {
    return `scratch_theme_changed${this.activity?.id}`;
  }

  private get resources(): UserResDataModel | undefined {
    return PlayerManager.instance?.userResData;
  }

  private spend(coins: number): boolean {
    return this.resources?.minusResource(ResourceType.ScratchCoin, coins) ?? false;
  }

  private recordRewards(found: readonly string[]): void {
    foundRewards.add(...found.map((rewardId) => ({ rewardId, getTime: TickManager.timestamp })));
    PlayerManager.sync();
  }

  private report(more: EventParameters): void {
    const { type = 0 } = this.scratchData ?? {};
    trackEvent('scratch_award_gain', { pool_type: type, current_resource_num: this.scratchCoinCount, ...more });
  }
}

activityRecord('scratchData', () => new ScratchData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    scratchData: ScratchData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ScratchController: ScratchController;
  }
}
