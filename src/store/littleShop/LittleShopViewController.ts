import type { Activity } from '#activity/Activity';
import { playerLevel } from '#activity/playerLevel';
import { PlayerPayTagManager, UserPayTypeID as Tag } from '#common/pay/PlayerPayTagManager';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { postponeRewards } from '#common/rewards/postponeCounters';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { UnlimitedGiftModel, UnlimitedGiftPayLayerModel } from '#config/generated/models';
import { type PackName, packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { SpineData, SpriteAtlas } from '#engine/assets/assets';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import { SDKManager } from '#platform/SDKManager';
import {
  EnActivityType,
  type LittleShopData,
  type PayOrder,
  EnPayPointType as Point,
  type RewardItem,
} from '#schema/pb';
import { goodsSeen, orderDelivered } from '../delivery/paidMoments';
import { ArtWindowController } from '../offers/ArtWindowController';
import { drawGroup, isInGroupA, rowFor } from '../offers/playerGroups';
import type { LittleShopView } from './LittleShopView';
import { type LadderProgress, PointLadder } from './PointLadder';

const NAME = 'LittleShopViewController';
const FOLDER = 'remote/-views/-littleshop';
const GROUP_A_ROW = '9990047';
/**
 * After its last goods, the chain continues at this index. Used only if no goods have the value 1 in the column
 * `bonusLoop`.
 */
const DEFAULT_LOOP_INDEX = 10;
/** Preference key for the number of automatic openings today. */
const LittleShopOpenNumber = 'littleShopOpenNumber';

/** What opened the shop. The numbers are used in reports. */
export enum LittleShopOpening {
  Player = 1,
  Automatic = 2,
}

/**
 * Settings by pay tag: how often the shop opens automatically per day, and the seconds between two openings. For
 * players who pay more, it does not open automatically.
 */
const OPENING_SETTINGS: Readonly<Record<string, readonly [times: PackName, pause: PackName]>> = {
  [Tag.SmallPayUser]: ['littleShopSmallTimes', 'littleShopSmallPause'],
  [Tag.LittlePayUser]: ['littleShopLittleTimes', 'littleShopLittlePause'],
  [Tag.PotentialPayUser]: ['littleShopPotentialTimes', 'littleShopPotentialPause'],
  [Tag.NoPayUser]: ['littleShopNoneTimes', 'littleShopNonePause'],
};

/** True if the goods cost neither money nor a video. */
export const isFree = ({ price }: UnlimitedGiftModel): boolean => price < 1;

/**
 * The rules of the little shop. It sells an endless chain of goods, which the player can only get one after the other.
 * Players in group A also get rewards for points.
 * All changes are made in the save before they are animated.
 */
@registerClass(NAME)
export class LittleShopViewController extends ArtWindowController<LittleShopView> {
  static readonly MAX_SHOW_ITEM_COUNT = 6;
  spriteResource: SpriteAtlas | undefined;
  figure: SpineData | undefined;
  private openType = LittleShopOpening.Player;
  /** Rewards for points that were granted but not shown yet. */
  private stepRewards: readonly RewardItem[] = [];
  /** Lets the status bar count `stepRewards`, which it does not do before their animation. */
  private countStepRewards: (() => void) | undefined;

  override onInit(): void {
    orderDelivered.attach(NAME, (order) => this.littleShopBuy(order));
    goodsSeen.attach(NAME, ({ pointType, pid }) => {
      const row = pointType === Point.LITTLE_SHOPE ? UnlimitedGiftModel.getModelById(pid) : undefined;
      if (row) this.showPurchase(row);
    });
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => this.refreshObsoleteData(),
      this,
    );
  }

  override onGameStart(): void {
    this.refreshObsoleteData();
    SDKManager.Analytics.userSet('unlimited_gift_abtest', this.isUserBelongCondition() ? 'A' : 'B');
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getOnlineActivityByType(EnActivityType.ACTIVITY_TYPE_LITTLESHOP);
  }

  get shopData(): LittleShopData | undefined {
    return PlayerManager.instance?.userData.activityData.littleShopData;
  }

  get levelOk(): boolean {
    return playerLevel() >= packNumber('littleShopLevel');
  }

  private get ladder(): PointLadder {
    return new PointLadder();
  }

  isActivityOnline(): boolean {
    return this.activity !== undefined;
  }

  /**
   * True if the shop can be opened. False if some goods cost a video and this device has no videos, because the player
   * could not get past them.
   */
  canShow(): boolean {
    const goods = this.unlimitedGiftModelArray;
    const needsVideos = goods.some((row) => !isFree(row) && row.moneyType === ResourceType.Video);
    const isWhole = goods.length >= LittleShopViewController.MAX_SHOW_ITEM_COUNT;
    const isOpen = this.isActivityOnline() && this.levelOk && SDKManager.Pay.hasPay;
    return isOpen && isWhole && (!needsVideos || (getVideoManager()?.getHasVideoAd() ?? false));
  }

  /** True if the player is in group A, which gets rewards for points. */
  isUserBelongCondition(): boolean {
    return isInGroupA({ list: GROUP_A_ROW, groupId: this.shopData?.groupId ?? '' });
  }

  get unlimitedGiftPayLayerModel(): UnlimitedGiftPayLayerModel | undefined {
    const { groupId = '', payTagId } = this.shopData ?? {};
    const member = { list: GROUP_A_ROW, groupId, payTagId: payTagId || PlayerPayTagManager.userPayTag };
    return rowFor(UnlimitedGiftPayLayerModel.modelsArray, member);
  }

  get unlimitedGiftModelArray(): readonly UnlimitedGiftModel[] {
    return (this.unlimitedGiftPayLayerModel?.giftIds ?? []).flatMap((id) => UnlimitedGiftModel.getModelById(id) ?? []);
  }

  /** Position of the goods in the chain: 1 for the first goods, 0 if the goods are not in the chain. */
  getGoodsLevel(id: string): number {
    return (this.unlimitedGiftPayLayerModel?.giftIds.indexOf(id) ?? -1) + 1;
  }

  getIconSpine(): string {
    return this.unlimitedGiftPayLayerModel?.iconConf ?? '';
  }

  getIconImage(): string {
    return this.unlimitedGiftPayLayerModel?.iconImg || this.getIconSpine();
  }

  /** Ids of the six goods in the window. The first one can be taken. */
  getShowRreards(): readonly string[] {
    const { shopData } = this;
    if (!shopData) return [];
    if (shopData.littleShopRewards.length < LittleShopViewController.MAX_SHOW_ITEM_COUNT) {
      const first = this.unlimitedGiftModelArray.slice(0, LittleShopViewController.MAX_SHOW_ITEM_COUNT);
      shopData.littleShopRewards = first.map(({ id }) => id);
      PlayerManager.sync();
    }
    return shopData.littleShopRewards;
  }

  /** Removes the first offer and adds the next one of the chain at the end. */
  renewRewards(): void {
    const { shopData, unlimitedGiftModelArray: chain } = this;
    if (!shopData) return;
    const shown = this.getShowRreards();
    const last = chain.findIndex(({ id }) => id === shown.at(-1));
    const isEnd = last >= 0 && last === chain.length - 1;
    const next = isEnd
      ? (chain.find(({ bonusLoop }) => bonusLoop === 1) ?? chain[DEFAULT_LOOP_INDEX])
      : chain[last + 1];
    shopData.littleShopRewards = [...shown.slice(1), ...(next ? [next.id] : [])];
  }

  /** Grants goods that are free or cost a video. Returns false if the goods are no longer the first in the window. */
  claimGoods(row: UnlimitedGiftModel): boolean {
    if (this.getShowRreards()[0] !== row.id) return false;
    const rewards = convertConfigPropsToPbDatas(String(row.orderGift));
    this.replaceFirstGoods();
    this.refreshPoint(row);
    FunctionsUtils.takeAndShowReward(rewards, GetType.LittleShop, undefined, () => this.showPurchase(row));
    PlayerManager.sync();
    return true;
  }

  /**
   * Updates the chain and the points after a paid purchase. If the goods are no longer the first in the window, only
   * the points change.
   */
  littleShopBuy({ pointType, pid }: PayOrder): void {
    const row = pointType === Point.LITTLE_SHOPE ? UnlimitedGiftModel.getModelById(pid) : undefined;
    if (!row) return;
    if (this.getShowRreards()[0] === pid) this.replaceFirstGoods();
    this.refreshPoint(row);
    const level = this.shopData?.level ?? 0;
    trackEvent('unlimitedstore_btn', { id: pid, goods_level: level, btn_click_time: TickManager.timestamp });
  }

  /** Adds the points of the goods. If they complete a step, players in group A get its reward. */
  refreshPoint({ points }: UnlimitedGiftModel): void {
    const { shopData: data, ladder } = this;
    if (!data) return;
    data.points = (data.points ?? 0) + points;
    data.pointLevels = ladder.levelAt(data.points);
    const { pointGiftLevels: rewardedSteps = 0, pointLevels: reached } = data;
    if (reached <= rewardedSteps) return;
    data.pointGiftLevels = reached;
    if (!this.isUserBelongCondition()) return;
    const rewards = ladder.rewardsOf(rewardedSteps);
    FunctionsUtils.takePbRewards(rewards, GetType.LittleShop);
    this.countStepRewards?.();
    this.stepRewards = [...this.stepRewards, ...rewards];
    this.countStepRewards = postponeRewards(this.stepRewards);
  }

  /** Returns the player's progress within a step. `level` is the index of the step. */
  getProgressData(level: number): LadderProgress {
    return this.ladder.progressAt(level, this.shopData?.points ?? 0);
  }

  /** Reward that the player gets at the end of the current step. */
  getPointReward(): readonly RewardItem[] {
    return this.ladder.rewardsOf(this.shopData?.pointLevels ?? 0);
  }

  get hasStepReward(): boolean {
    return this.stepRewards.length > 0;
  }

  /**
   * Shows rewards that were already granted. `onClose` is called when the reward window is closed, or immediately if
   * there are no rewards.
   */
  showStepReward(onClose?: () => void): void {
    const rewards = this.stepRewards;
    this.stepRewards = [];
    this.countStepRewards?.();
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, onClose);
  }

  openView(openType: LittleShopOpening): void {
    this.openType = openType;
    this.showView();
  }

  override viewDidAppear(): void {
    trackEvent('unlimitedstore_open', { open_type: this.openType, paytag: this.shopData?.payTagId ?? '' });
  }

  getPopUpTimes(): number {
    const offer = OPENING_SETTINGS[this.shopData?.payTagId ?? ''];
    return offer ? packNumber(offer[0]) : 0;
  }

  getPopUpIntervals(): number {
    const offer = OPENING_SETTINGS[this.shopData?.payTagId ?? ''];
    return offer ? packNumber(offer[1]) : 0;
  }

  get popUpsToday(): number {
    return PrefUtils.getInt(LittleShopOpenNumber);
  }

  set popUpsToday(count: number) {
    PrefUtils.setInt(LittleShopOpenNumber, count);
  }

  resetPopUPTimes(): void {
    this.popUpsToday = 0;
  }

  /** Asset folders that the window needs at the moment. */
  get folders(): readonly string[] {
    const name = this.unlimitedGiftPayLayerModel?.animationConf ?? '';
    return ['prefab', `-spine/${name}`, `-atlas/${name}`].map((folder) => `${FOLDER}/${folder}`);
  }

  protected async loadArt(): Promise<void> {
    const name = this.unlimitedGiftPayLayerModel?.animationConf ?? '';
    [this.spriteResource, this.figure] = await Promise.all([
      this.load(`${FOLDER}/-atlas/${name}/${name}`, 'spriteAtlas'),
      this.load(`${FOLDER}/-spine/${name}/${name}`, 'spine'),
    ]);
  }

  private replaceFirstGoods(): void {
    const { shopData } = this;
    if (!shopData) return;
    this.renewRewards();
    shopData.level = (shopData.level ?? 0) + 1;
    shopData.refreshPage = true;
  }

  /** Updates the shop if it is open. Otherwise only shows the reward of a completed step. */
  private showPurchase(row: UnlimitedGiftModel): void {
    if (this.view?.isActive()) Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_LITTLE_SHOP, row);
    else this.showStepReward();
  }

  /** Resets the shop when the game first sees a new event run. */
  private refreshObsoleteData(): void {
    const { shopData, activity } = this;
    if (!shopData || !activity || shopData.activityId === String(activity.id)) return;
    Object.assign(shopData, {
      activityId: String(activity.id),
      littleShopRewards: [],
      refreshPage: false,
      level: 0,
      points: 0,
      pointLevels: 0,
      pointGiftLevels: 0,
      payTagId: PlayerPayTagManager.userPayTag,
      groupId: drawGroup(),
    });
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_LITTLE_SHOP]: UnlimitedGiftModel;
  }
}
