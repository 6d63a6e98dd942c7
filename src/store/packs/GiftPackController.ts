import { ActivityType } from '#activity/ActivityType';
import { registerEntrance } from '#activity/entrances/Entrance';
import { playerLevel } from '#activity/playerLevel';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GiftBoxTriggerType as Trigger } from '#data/enums/GiftBoxTriggerType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserShopDataModel } from '#data/parts/UserShopDataModel';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { ClientButtonType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { EnPayPointType, type PayOrder } from '#schema/pb';
import { goodsSeen, isCountedByEvent, orderDelivered } from '../delivery/paidMoments';
import { GiftQuotaType, getIsResetByType, getNextResetTime, secondToTime, startOfDay } from './quotas';

const NAME = 'GiftPackController';
/** Id of the pack for players who have never paid. */
const FIRST_PACK_ID = '180001';

const byWeight = (a: GiftModel, b: GiftModel): number => b.weight - a.weight;
const isAlwaysOffered = ({ Triggertype }: GiftModel): boolean => Triggertype.includes(Trigger.None);

/**
 * Decides which packs of the main game are offered. Some appear only for a limited time, at a new player level or when
 * the energy is used up.
 */
@registerClass(NAME)
export class GiftPackController extends BaseController {
  /** Start of the current pause between automatic offers, as Unix time in seconds. */
  static lastTriggerTime = 0;

  readonly allPowerGiftType: readonly Trigger[] = [
    Trigger.AllPowerEmpty,
    Trigger.DayPowerEmpty,
    Trigger.WeekPowerEmpty,
  ];
  /** The packs that were offered at the last update, sorted by their weight. */
  giftBoxs: readonly GiftModel[] = [];
  /**
   * Set at the start of the game and when a new pack is offered, until the player opens the store page with the gift
   * packs.
   */
  showGiftBoxRedDot = false;

  static giftPackViewTaskPredicate(): boolean {
    const isLongOnline = TickManager.onlineTime >= packNumber('packsAfterOnline');
    return isLongOnline && TickManager.timestamp - GiftPackController.lastTriggerTime > packNumber('packsPause');
  }

  static checkGiftPackViewTask(): void {
    if (!GiftPackController.giftPackViewTaskPredicate()) return;
    GiftPackController.lastTriggerTime = TickManager.timestamp;
    Entry.getStatic('ViewAutoPopupFlow')?.executeGiftViewProcess();
  }

  get shopData(): UserShopDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('Gift packs need a save, but none is loaded.');
    return save.shopData;
  }

  override onInit(): void {
    Entry.getManager(EventManager)?.addListener(EventName.CONFIG_DATA_UPDATE, () => this.resetGiftBoxs(), this);
    orderDelivered.attach(NAME, (order) => this.countOrder(order));
    goodsSeen.attach(NAME, ({ pointType }) => {
      if (pointType === EnPayPointType.POINT_GIFT) this.resetGiftBoxs();
    });
    RedDotManager.setCondition(RedDotType.GiftBoxs, () => this.showGiftBoxRedDot && SDKManager.Pay.hasPay);
    this.addEntrance(ClientButtonType.LEVEL_GIFT, () => this.offeredFor(Trigger.Level));
    this.addEntrance(ClientButtonType.POWER_GIFT, () => this.offeredFor(...this.allPowerGiftType));
    registerPopup('GiftPackViewTask', {
      isDue: () => this.offeredFor(Trigger.Level) !== undefined,
      run: async () => {
        const pack = this.offeredFor(Trigger.Level);
        const bought = await Entry.getController('GiftPackViewController')?.offer(pack?.id ?? '');
        return !bought;
      },
    });
  }

  /** The purchase limits of the main game's packs are reset only when the game starts, not while it is running. */
  override onGameStart(): void {
    this.showGiftBoxRedDot = true;
    this.resetGiftBoxs();
    this.checkResetAllGiftBox();
  }

  /** Returns the first offered pack that has one of these triggers. */
  offeredFor(...triggers: readonly Trigger[]): GiftModel | undefined {
    return this.giftBoxs.find(({ Triggertype }) => Triggertype.some((each) => triggers.includes(each)));
  }

  /**
   * Tries to offer the packs with this trigger whose threshold is reached. Returns true if the last attempt succeeded.
   */
  triggerGiftBox(type: Trigger, value?: number): boolean {
    let isOffered = false;
    for (const row of GiftModel.modelsArray) {
      const place = row.Triggertype.indexOf(type);
      if (place < 0 || isAlwaysOffered(row)) continue;
      const threshold = Number.parseInt(row.TriggeNum[place] ?? '', 10);
      const isReached = value === undefined ? this.countFor(type) >= threshold : value === threshold;
      if (isReached) isOffered = this.pushGiftModel(row.id);
    }
    return isOffered;
  }

  getcontByType(type: Trigger): number {
    if (type === Trigger.Level) return playerLevel();
    return this.allPowerGiftType.includes(type) ? PrefUtils.getInt(Trigger[type]) : 0;
  }

  /**
   * Offers a pack. `triggerTime` is the Unix time at which the offer began, by default now.
   * Returns false if the pack can't be offered, for example because another pack with the same trigger is offered.
   */
  pushGiftModel(id: string, triggerTime = -1): boolean {
    const row = GiftModel.getModelById(id);
    const { shopData } = this;
    if (!SDKManager.Pay.hasPay || !row || row.actType !== ActivityType.Common) return false;
    if (shopData.showGiftBoxs.some((offer) => offer.id === id)) return false;
    if (!isAlwaysOffered(row) && this.offeredFor(...row.Triggertype)) return false;
    if (shopData.getHasTriggeredGifs(id) || !this.getGitfIsValidById(id)) return false;
    shopData.addGiftBoxById(id, triggerTime < 0 ? TickManager.timestamp : triggerTime);
    this.showGiftBoxRedDot = true;
    this.giftBoxs = [...this.giftBoxs.filter((each) => each !== row), row].sort(byWeight);
    if (isAlwaysOffered(row)) return true;
    updateButtons();
    trackEvent('GiftTrigger', { gift_id: id });
    return true;
  }

  /**
   * True if the pack can be offered. This depends on its dates, its time limit and the player's earlier purchases.
   * A sold-out pack stays valid only if it is always offered and its type is not `Forever`.
   */
  getGitfIsValidById(id: string): boolean {
    const row = GiftModel.getModelById(id);
    if (!row || (id === FIRST_PACK_ID && this.shopData.isPaid)) return false;
    const now = TickManager.timestamp;
    if (row.starday && now < startOfDay(row.starday)) return false;
    if (row.endday && now >= startOfDay(row.endday)) return false;
    if (row.countdown > 0 && now - this.triggerTimeOf(id, now) > row.countdown * 60) return false;
    const sellsOut = row.type === GiftQuotaType.Forever || !isAlwaysOffered(row);
    return !sellsOut || row.limitNum <= 0 || this.leftOf(row) >= 1;
  }

  /** How often the player can still buy this pack. Also 0 if the pack has no limit. */
  leftOf({ id, limitNum }: GiftModel): number {
    return this.shopData.getGoodsBuyNumberById(id, Math.max(limitNum, 0));
  }

  /**
   * Updates the list of offered packs. Removes packs that are no longer valid, and marks them. Marked packs are not
   * offered again until their limit is reset.
   */
  resetGiftBoxs(): void {
    const { shopData } = this;
    for (const row of GiftModel.modelsArray) {
      if (this.getGitfIsValidById(row.id)) {
        if (isAlwaysOffered(row)) this.pushGiftModel(row.id);
        continue;
      }
      const time = this.triggerTimeOf(row.id, 0);
      shopData.removeGiftBoxById(row.id);
      const isComing = row.starday !== '' && startOfDay(row.starday) > TickManager.timestamp;
      if (!isComing) shopData.addTriggeredGifts(row.id, time);
    }
    this.giftBoxs = shopData.showGiftBoxs
      .flatMap(({ id }) => GiftModel.getModelById(id) ?? [])
      .filter(({ actType }) => actType === ActivityType.Common)
      .sort(byWeight);
    updateButtons();
  }

  /** Resets the purchase limits of packs whose day, week or month is over. */
  checkResetAllGiftBox(rows: readonly GiftModel[] = GiftModel.modelsArray): void {
    const { shopData } = this;
    for (const row of rows) {
      if (!this.getGiftIsResetById(row.id)) continue;
      if (row.limitNum > 0) shopData.setGoodsBuyNumberById(row.id, row.limitNum);
      shopData.removeTriggeredGifts(row.id);
      shopData.removeGiftBoxById(row.id);
      if (row.Triggertype.some((each) => this.allPowerGiftType.includes(each))) {
        this.giftBoxs = this.giftBoxs.filter((each) => each !== row);
      }
    }
    updateButtons();
  }

  getGiftIsResetById(id: string): boolean {
    const { showGiftBoxs, triggeredGifts } = this.shopData;
    const offer = [...showGiftBoxs, ...triggeredGifts].find((each) => each.id === id);
    const row = GiftModel.getModelById(id);
    return offer !== undefined && row !== undefined && getIsResetByType(row.type, offer.triggerTime);
  }

  /** Seconds until the offer of a pack with a time limit ends. 0 if it is not offered. */
  countGiftTime(id: string): number {
    const countdown = GiftModel.getModelById(id)?.countdown ?? 0;
    const offer = this.shopData.showGiftBoxs.find((each) => each.id === id);
    return offer ? Math.max(countdown * 60 - (TickManager.timestamp - offer.triggerTime), 0) : 0;
  }

  /** Like `countGiftTime`, as a text. "No" if no time is left. */
  conuntGiftTime(id: string): string {
    const seconds = this.countGiftTime(id);
    return seconds > 0 ? secondToTime(seconds) : 'No';
  }

  getGiftPackResetTimeById(type: GiftQuotaType): string {
    return secondToTime(getNextResetTime(type));
  }

  private triggerTimeOf(id: string, otherwise: number): number {
    return this.shopData.showGiftBoxs.find((each) => each.id === id)?.triggerTime ?? otherwise;
  }

  /**
   * Returns the number that is compared with the threshold of a pack, such as the player level.
   * For energy packs, the number is 1 higher if the player has paid before. So these players see the packs earlier.
   */
  private countFor(type: Trigger): number {
    const isEarlier = this.shopData.isPaid && this.allPowerGiftType.includes(type);
    return this.getcontByType(type) + (isEarlier ? 1 : 0);
  }

  private countOrder({ pointType, pid }: PayOrder): void {
    const isSurprise = pointType === EnPayPointType.RANDOM_GIFT && !isCountedByEvent.ask(pid);
    const row = pointType === EnPayPointType.POINT_GIFT || isSurprise ? GiftModel.getModelById(pid) : undefined;
    if (!row || row.limitNum <= 0) return;
    this.shopData.minusGoodsBuyNumberById(row.id, row.limitNum);
    // Packs of live events are not in `showGiftBoxs`. Stores the time of this purchase, so that their purchase limits
    // can be reset later.
    if (row.actType !== ActivityType.Common) this.shopData.addTriggeredGifts(row.id, TickManager.timestamp);
  }

  private addEntrance(type: ClientButtonType, pack: () => GiftModel | undefined): void {
    registerEntrance(type, {
      canShow: () => SDKManager.Pay.hasPay && pack() !== undefined,
      onClick: () => Entry.getController('GiftPackViewController')?.showGiftPack(pack()?.id ?? ''),
      countDown: () => this.countGiftTime(pack()?.id ?? ''),
    });
  }
}

const updateButtons = (): void => {
  Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
};

declare module '#framework/classes/Statics' {
  interface Statics {
    GiftPackController: typeof GiftPackController;
  }
}
