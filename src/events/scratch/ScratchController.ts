import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { playerLevel } from '#activity/playerLevel';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ScratchModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { canWatchAd } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnActivityType, type RewardItem, type ScratchGrid } from '#schema/pb';
import { CoinDrop } from './CoinDrop';
import { drawCard, initialPrizeLimit, openCell, openRest } from './cardRules';
import { foundRewards } from './foundRewards';
import { isBig, ScratchData } from './ScratchData';
import { BETTER_CARD_LEVEL } from './ScratchDefine';

const FIRST_COINS = 4;
/** Opening all remaining cells at once costs this share of the normal price, rounded up. */
const OPEN_ALL_DISCOUNT_FACTOR = 0.8;
/** Price of a new card in diamonds, from `step` to `max`. It increases with the number of paid cards of the day. */
const DIAMOND_PRICE = { step: 5, max: 50 } as const;

/** Price of a new card: free, a rewarded video, or a number of diamonds. */
export type CardPrice = 'free' | 'video' | number;

export const rewardsOfRow = (id: string): RewardItem[] =>
  FunctionsUtils.convertConfigPropsToPbDatas(ScratchModel.getModelById(id)?.propId ?? '');

/**
 * Rules of the scratch card event. Producers on the main board sometimes drop coins, which open the 16 cells of a card.
 * One cell has the big prize. A new card is free if all cells are open or the big prize is found.
 */
@controller('ScratchController')
export class ScratchController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_SCRATCH;
  private readonly coinDrop = new CoinDrop();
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

  /** True if the card still has covered rewards. */
  get canReward(): boolean {
    return (this.scratchData?.rewardConfigs.length ?? 0) > 0;
  }

  /** Number of coins to open all remaining cells at once. */
  get allTakeConsume(): number {
    return Math.ceil(OPEN_ALL_DISCOUNT_FACTOR * (this.scratchData?.coveredIndexes.length ?? 0));
  }

  get cardPrice(): CardPrice {
    const data = this.scratchData;
    if (!data || data.hadGotPrize || !this.canReward) return 'free';
    const price = Math.min(DIAMOND_PRICE.step * data.paidCardsToday, DIAMOND_PRICE.max);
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

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.ScratchCoin];
  }

  /** Resets the record for a new event run and gives the player some coins. */
  override clearOldActivityData(): void {
    const { lastRefreshTime = 0, todayRefreshTimes = 0 } = this.scratchData ?? {};
    const activityId = String(this.activity?.id);
    this.scratchData?.startAfresh({ activityId, prizeLimit: initialPrizeLimit(), lastRefreshTime, todayRefreshTimes });
    const gain = { getType: GetType.ScratchInit, price: -1, isNotShowAnimation: true };
    this.resources?.addResource(ResourceType.ScratchCoin, FIRST_COINS, gain);
  }

  /** Called when a producer that uses energy drops an item. Returns the coins that it drops in addition, if any. */
  tryExtraBornItem(board: BoardType | undefined): ExtraBornInfo | undefined {
    return board === BoardType.MAIN && this.isPlayable ? this.coinDrop.count() : undefined;
  }

  /** Draws a new card if the current one has no rewards left, or if there is none yet. */
  checkRefreshData(): void {
    if (!this.canReward) this.refreshScratchData();
  }

  /** Draws a new card. The caller has checked that it is free or paid. */
  refreshScratchData(): void {
    const data = this.scratchData;
    if (!data || !this.isActivityOnline) return;
    const hadRewards = this.canReward;
    const isFree = !hadRewards || data.hadGotPrize;
    const todayRefreshTimes = data.paidCardsToday + (isFree ? 0 : 1);
    drawCard(data, playerLevel() >= BETTER_CARD_LEVEL);
    data.todayRefreshTimes = todayRefreshTimes;
    PlayerManager.sync();
    trackEvent('scratch_refresh', { refresh_type: hadRewards ? 1 : 2, refresh_expend: isFree ? 1 : 2 });
  }

  /** Pays diamonds for a new card. Returns false if the player does not have enough. */
  buyCard(diamonds: number): boolean {
    if (!this.resources?.minusResource(ResourceType.Diamond, diamonds, UseType.ScratchRefresh)) return false;
    this.refreshScratchData();
    return true;
  }

  /** Opens a covered cell for one coin. Returns the ID of its reward, or '' if that is not possible. */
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

  /** Opens all remaining cells for coins. Returns these cells, or an empty list if that is not possible. */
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

  /** The record is kept until the event disappears, because remaining coins can still be used after play has ended. */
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
