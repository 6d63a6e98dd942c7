import type { Activity } from '#activity/Activity';
import { playerLevel } from '#activity/playerLevel';
import { isBuilding, isInBoard, isInRoom, isMasked } from '#activity/playerLocation';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { PayTagModel, WeekCycleGiftModel } from '#config/generated/models';
import { GiftBoxTriggerType } from '#data/enums/GiftBoxTriggerType';
import { PlayerManager } from '#data/PlayerManager';
import type { SpineData, SpriteFrame } from '#engine/assets/assets';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { GameDate } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType, EnPayPointType, type LimitGiftData, type PayOrder, type RewardItem } from '#schema/pb';
import { orderDelivered } from '../delivery/paidMoments';
import { ArtWindowController } from '../offers/ArtWindowController';
import type { LimitGiftView } from './LimitGiftView';

const NAME = 'LimitGiftViewController';
const FOLDER = 'remote/-views/-limitgift';
/** After a purchase, the next pack is chosen from this hour of the day on. */
const RENEWAL_HOUR = 6;

/** What opened the window. The numbers are used in reports. */
export enum LimitGiftOpening {
  Player = 1,
  Automatic = 2,
}

const payTag = () => PlayerPayTagManager.userPayTag;
const isAfterRenewalHour = (): boolean => new GameDate(TickManager.timestamp).hours >= RENEWAL_HOUR;

/**
 * Offers one pack at a time during an event run. The pack depends on the player's earlier payments, and changes only
 * after a purchase.
 */
@registerClass(NAME)
export class LimitGiftViewController extends ArtWindowController<LimitGiftView> {
  giftModel: WeekCycleGiftModel | undefined;
  triggerType = LimitGiftOpening.Player;
  figure: SpineData | undefined;
  picture: SpriteFrame | undefined;
  private loginTime = 0;
  private onlineTime = 0;
  /** True if `triggerShowView` has already opened the window. */
  private isShowed = false;

  override onInit(): void {
    this.setGiftModel();
    orderDelivered.attach(NAME, (order) => this.countOrder(order));
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => this.refreshObsoleteData(),
      this,
    );
    Entry.getManager(EventManager)?.addListener(EventName.CONFIG_DATA_UPDATE, () => this.setGiftModel(), this);
  }

  override onGameStart(): void {
    this.loginTime = TickManager.timestamp;
    this.refreshObsoleteData();
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(EnActivityType.ACTIVITY_TYPE_WEEK_LOOP_GIFT);
  }

  get limitGiftData(): LimitGiftData | undefined {
    return PlayerManager.instance?.userData.activityData.limitGiftData;
  }

  get rewards(): readonly RewardItem[] {
    return convertConfigPropsToPbDatas(this.giftModel?.props ?? '');
  }

  get giftLevel(): string {
    return this.giftModel?.id.at(-1) ?? '';
  }

  getIconSpine(): string {
    return this.giftModel?.iconConf ?? '';
  }

  getIconImage(): string {
    return this.giftModel?.iconImg || this.getIconSpine();
  }

  getOninleTime(): number {
    return this.onlineTime;
  }

  canShowBtn(): boolean {
    const { giftModel, activity } = this;
    return Boolean(giftModel && SDKManager.Pay.hasPay && activity?.isOnline() && playerLevel() >= giftModel.showLevel);
  }

  showLimintGiftView(): void {
    if (this.canShowBtn()) this.showViewWithResource(LimitGiftOpening.Player);
  }

  canAutoPopup(): boolean {
    return (isInBoard() || isInRoom()) && !isBuilding() && this.isOfferDue();
  }

  /**
   * Opens the window automatically, at most once until the game is restarted. Returns false if the window must not open
   * now.
   */
  triggerShowView(): boolean {
    if (!this.isOfferDue() || this.giftModel?.popType !== GiftBoxTriggerType.OnlineTime) return false;
    this.isShowed = true;
    this.showViewWithResource(LimitGiftOpening.Automatic);
    return true;
  }

  showViewWithResource(openType: LimitGiftOpening): void {
    this.triggerType = openType;
    trackEvent('one_level_gift_show', { gift_level: this.giftLevel, open_type: openType });
    this.dailyRefreshGift();
    if (this.giftModel?.animationConf || this.giftModel?.giftImg) this.showView();
  }

  /**
   * Records that the pack was bought. If this happens before 6:00, the next pack can be offered on the same day,
   * otherwise only on the next day.
   */
  setHasDailyBuy(): void {
    const data = this.limitGiftData;
    if (data) Object.assign(data, { hasBuyGift: true, canUpdateGiftDaily: !isAfterRenewalHour() });
  }

  /** Called at the daily reset. Allows one change of the pack on the new day. */
  resetGiftDailyUpdate(): void {
    const data = this.limitGiftData;
    if (data) Object.assign(data, { hasUpdateGiftDaily: false, canUpdateGiftDaily: true });
  }

  /** Returns a duration such as "23:59:59". From one day on, returns only the days, such as "1天". */
  formatTime(seconds: number): string {
    const hours = Math.floor(seconds / 3600);
    if (hours >= 24) return `${Math.floor(hours / 24)}${TickManager.dayString}`;
    return `${String(hours).padStart(2, '0')}:${TickManager.formatTimeToMinAndSec(seconds % 3600)}`;
  }

  protected async loadArt(): Promise<void> {
    const { animationConf = '', giftImg = '' } = this.giftModel ?? {};
    [this.figure, this.picture] = [undefined, undefined];
    if (animationConf) this.figure = await this.load(`${FOLDER}/-spine/${animationConf}/${animationConf}`, 'spine');
    else this.picture = await this.load(`${FOLDER}/-bg/${giftImg}/${giftImg}${SPRITE_FRAME_SUFFIX}`, 'spriteFrame');
  }

  /** Asset folders that the window needs for the current pack. */
  get folders(): readonly string[] {
    const { animationConf, giftImg = '' } = this.giftModel ?? {};
    return [`${FOLDER}/prefab`, animationConf ? `${FOLDER}/-spine/${animationConf}` : `${FOLDER}/-bg/${giftImg}`];
  }

  /** Chooses the pack when the game first sees a new event run. */
  private refreshObsoleteData(): void {
    const { limitGiftData: data, activity } = this;
    if (!data || !activity?.isOnline()) return;
    if (data.activityId !== String(activity.id) || !data.payTagId) {
      Object.assign(data, { hasBuyGift: false, hasUpdateGiftDaily: false });
      this.choosePack(data, activity);
    }
    this.setGiftModel();
  }

  private dailyRefreshGift(): void {
    const { limitGiftData: data, activity } = this;
    if (!data?.hasBuyGift || !data.canUpdateGiftDaily || data.hasUpdateGiftDaily || !isAfterRenewalHour()) return;
    if (activity?.isOnline()) this.choosePack(data, activity);
    Object.assign(data, { hasUpdateGiftDaily: true, hasBuyGift: false, canUpdateGiftDaily: false });
    PlayerManager.sync();
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
  }

  private choosePack(data: LimitGiftData, { id }: Activity): void {
    Object.assign(data, { activityId: String(id), payTagId: payTag() });
    this.setGiftModel();
  }

  private setGiftModel(): void {
    const tag = PayTagModel.getModelById(this.limitGiftData?.payTagId || payTag());
    const row = WeekCycleGiftModel.getModelById(tag?.weekCycleGiftId ?? '') ?? WeekCycleGiftModel.modelsArray[0];
    if (row) this.giftModel = row;
  }

  private isOfferDue(): boolean {
    this.onlineTime = TickManager.timestamp - this.loginTime;
    const isLongEnough = this.onlineTime >= (this.giftModel?.popValue ?? 0);
    return !this.isShowed && isLongEnough && this.canShowBtn() && !isMasked();
  }

  /**
   * Counts the purchase when it is delivered. The window may be closed by then, and the game may have been restarted.
   */
  private countOrder({ pointType, pid }: PayOrder): void {
    if (pointType !== EnPayPointType.WEEK_LOOP_GIFT || pid !== this.giftModel?.id) return;
    PlayerManager.instance?.userData.shopData.addGoodsBuyNumberById(pid, this.giftModel.buyCount);
    this.setHasDailyBuy();
  }
}
