import { playerLevel } from '#activity/playerLevel';
import { buy } from '#common/pay/buy';
import {
  StoreCard,
  type StoreCardOpening,
  StoreCardView,
  type WEEKLY_PASS_BUTTON,
  type WEEKLY_PASS_TRIGGER_SCENE,
} from '#common/pay/storeCards';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { HotsellModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { hasVipRights, isWeeklyPassValid, storeCardsChanged } from '#data/saveMoments';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/hooks/EventManager';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import type { StoreCardRecord } from '#net/SingleRoomState';
import { EnStoreCardType as Card, type NsStoreCardData, type StoreCardData } from '#schema/pb';
import { AdCardOffer } from './AdCardOffer';
import { CardRecords } from './CardRecords';
import { CardReminder } from './CardReminder';
import { createCardPurchase } from './createCardPurchase';
import { VipRewards } from './VipRewards';
import { type VipDay, vipDays } from './vipDays';
import { WeeklyPass } from './WeeklyPass';

const NAME = 'StoreHotSaleController';
const ROWS = { try: '170001', week: '170002', month: '170003', year: '170004', ad: '170005', pass: '170020' } as const;
const VIP_ROWS = { [StoreCard.Week]: ROWS.week, [StoreCard.Month]: ROWS.month, [StoreCard.Year]: ROWS.year } as const;
const VIP_TITLES = {
  [StoreCard.Week]: 'vip_card_week',
  [StoreCard.Month]: 'vip_card_month',
  [StoreCard.Year]: 'vip_card_year',
} as const;
/** Added to the weight of a card that the player does not have, so that the store shows it before the others. */
const MISSING_CARD_WEIGHT = 100;

interface PurchaseResult {
  readonly isSuccess: boolean;
}

/**
 * Tells all features which special cards the player owns and which advantages they give. The server stores the cards
 * and grants each daily reward of a VIP card once.
 */
@registerClass(NAME)
export class StoreHotSaleController extends BaseController {
  private readonly cards = new CardRecords();
  private readonly rewards = new VipRewards(this.cards, (card) => this.updateStoreCards([card], false));
  private readonly pass = new WeeklyPass(this.cards);
  private readonly adOffer = new AdCardOffer();
  private readonly reminders = { try: new CardReminder('try'), vip: new CardReminder('vip') };
  private isWatchingTryCard = false;

  override onInit(): void {
    this.updateStoreCards(PlayerManager.userDataState?.player?.storeCardList ?? [], true);
    storeCardsChanged.attach(NAME, (cards) => this.updateStoreCards(cards, false));
    isWeeklyPassValid.attach(NAME, () => this.isWeeklyPassValid());
    hasVipRights.attach(NAME, () => this.hasRights());
  }

  override onGameStart(): void {
    if (this.cards.secondsLeftOf(Card.STORE_CARD_WEEK) > 0) PlayerManager.instance?.userResData.setCountTime();
    const refresh = () => refreshRedDots(RedDotType.WeeklyPass);
    const events = Entry.getManager(EventManager);
    for (const event of [EventName.HOT_SALE_UPDATE, EventName.ACTIVITY_ONLINE_STATUS_CHANGE, EventName.UP_LEVEL])
      events?.addListener(event, refresh, this);
  }

  override onDestroy(): void {
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.watchTryCard, this);
  }

  // Rows of the table "hotsells".

  get tryCardHotsellModel(): HotsellModel | undefined {
    return HotsellModel.getModelById(ROWS.try);
  }

  get weekCardHotsellModel(): HotsellModel | undefined {
    return HotsellModel.getModelById(ROWS.week);
  }

  get monthCardHotsellModel(): HotsellModel | undefined {
    return HotsellModel.getModelById(ROWS.month);
  }

  get yearCardHotsellModel(): HotsellModel | undefined {
    return HotsellModel.getModelById(ROWS.year);
  }

  get skipCardHotsellModel(): HotsellModel | undefined {
    return HotsellModel.getModelById(ROWS.ad);
  }

  get weeklyPassHotsellModel(): HotsellModel | undefined {
    return HotsellModel.getModelById(ROWS.pass);
  }

  hotsellModelForStoreCard(card: StoreCard): HotsellModel | undefined {
    return HotsellModel.getModelById(VIP_ROWS[card] ?? '');
  }

  updateStoreCardDatas({ list }: NsStoreCardData): void {
    this.updateStoreCards(list, false);
  }

  updateStoreCards(list: readonly StoreCardRecord[], isLogin: boolean): void {
    for (const record of list) {
      // Days whose claim was not confirmed are shown as unclaimed, so that the player can repeat the claim.
      const claimDates = record.claimDates.filter((date) => !this.rewards.pending.has(date));
      this.cards.store({ ...record, claimDates });
      if (record.cardType !== Card.STORE_CARD_VIP || isLogin) continue;
      for (const reminder of Object.values(this.reminders)) reminder.clear();
    }
    this.beginToWatchTryCard();
    dispatch(EventName.HOT_SALE_UPDATE);
  }

  getCardDataByType(type: Card): StoreCardData | undefined {
    return this.cards.get(type);
  }

  vipCardInfo(): StoreCardData | undefined {
    return this.cards.get(Card.STORE_CARD_VIP);
  }

  isTryCardBuied(): boolean {
    return this.cards.isBought(Card.STORE_CARD_TRY);
  }

  isTryCardValid(): boolean {
    return this.cards.secondsLeftOf(Card.STORE_CARD_TRY) > 0;
  }

  getTryCardEndTime(): number {
    return this.cards.get(Card.STORE_CARD_TRY)?.endTime ?? 0;
  }

  /** True if the player has bought the ad-free card, which never expires. */
  isSkipAdCardValid(): boolean {
    return this.cards.isBought(Card.STORE_CARD_AD);
  }

  /** True if the player gets the rewards of videos without watching them. */
  canSkipAd(): boolean {
    return this.cards.canSkipAd;
  }

  isVipValid(): boolean {
    return this.cards.isVipValid;
  }

  hasRights(): boolean {
    return this.isVipValid() || this.isTryCardValid();
  }

  daysToOverdue(): number {
    return this.cards.daysToOverdue;
  }

  // Starts the purchase of a card. `isSuccess` is true if the player has paid. The server grants the card.

  buyTryCard(): Promise<PurchaseResult> {
    return this.buyCard(ROWS.try, '体验卡');
  }

  buySkipCard(): Promise<PurchaseResult> {
    return this.buyCard(ROWS.ad, '免广告卡', 'skip_card');
  }

  buyVip(card: StoreCard): Promise<PurchaseResult> {
    return this.buyCard(VIP_ROWS[card], 'vip卡', VIP_TITLES[card]);
  }

  async weelyPassBuy(button: WEEKLY_PASS_BUTTON, scene: WEEKLY_PASS_TRIGGER_SCENE): Promise<PurchaseResult> {
    return { isSuccess: await this.pass.buy(button, scene) };
  }

  private async buyCard(id: string, name: string, title?: string): Promise<PurchaseResult> {
    const purchase = createCardPurchase(id, name, title);
    return { isSuccess: purchase !== undefined && (await buy(purchase)) };
  }

  // True if the VIP card's reward for the day of `time` was claimed, and the server has confirmed the claim.

  isVipDailyRewardClaimedIn(time: number): boolean {
    return this.rewards.isClaimedIn(time);
  }

  isVipDailyRewardClaimedToday(): boolean {
    return this.isVipDailyRewardClaimedIn(TickManager.timestamp);
  }

  /** True if the player has claimed the reward for this day, but the server has not confirmed the claim yet. */
  isVipDailyRewardPending(time: number): boolean {
    return this.rewards.pending.has(time);
  }

  vipDailyInfos(): readonly VipDay[] {
    return vipDays(this.vipCardInfo(), TickManager.timestamp);
  }

  /** Claims the reward for the day of `claimDate`. Returns true if the reward was claimed now or before. */
  requestGetStoreCardReward(cardType: Card, claimDate = TickManager.timestamp): Promise<boolean> {
    return this.rewards.request(cardType, claimDate);
  }

  /** True if the trial card has expired, no VIP card is valid, and a reminder is allowed today. */
  shouldRemindUserBuyVip(): boolean {
    const { wasToday, count } = this.reminders.try;
    return this.isTryCardBuied() && !this.isTryCardValid() && !this.isVipValid() && !wasToday && count < 3;
  }

  remindUserBuyVip(): void {
    this.reminders.try.recordReminder();
  }

  /** True if the VIP card has expired or expires within three days, and a reminder is allowed today. */
  shouldRemindUserRenewalVip(): boolean {
    const { wasToday, count } = this.reminders.vip;
    const wasVip = (this.vipCardInfo()?.endTime ?? 0) > 0;
    return wasVip && this.daysToOverdue() <= 3 && !wasToday && count <= 6;
  }

  remindUserRenewalVip(): void {
    this.reminders.vip.recordReminder();
  }

  /** Offers the ad-free card before a video, if an offer is due. Resolves when the offer is closed. */
  async checkHotSaleViewAdTask(): Promise<void> {
    if (!this.canSkipAd()) await this.adOffer.show();
  }

  townViewHotSaleButtonVisible(): boolean {
    const hasAll = this.isVipValid() && this.isSkipAdCardValid();
    return playerLevel() >= packNumber('storeLevel') && !hasAll;
  }

  /** Returns the weight of a card in the store. The card with the highest weight comes first. */
  weightForView(view: StoreCardView): number {
    switch (view) {
      case StoreCardView.Try:
        return weightOf(this.tryCardHotsellModel, this.isTryCardBuied() ? 0 : MISSING_CARD_WEIGHT);
      case StoreCardView.Vip:
        return weightOf(this.weekCardHotsellModel, this.isVipValid() ? 10 : MISSING_CARD_WEIGHT);
      case StoreCardView.Ad:
        return weightOf(this.skipCardHotsellModel, this.isSkipAdCardValid() ? 0 : MISSING_CARD_WEIGHT);
      case StoreCardView.WeelyPass:
        return weightOf(this.weeklyPassHotsellModel, this.isWeeklyPassValid() ? 0 : MISSING_CARD_WEIGHT);
      default:
        return 0;
    }
  }

  // True if the window opens because the weekly pass has expired.

  get weeklyViewIsRenew(): boolean {
    return this.pass.isRenewal;
  }

  set weeklyViewIsRenew(isRenewal: boolean) {
    this.pass.isRenewal = isRenewal;
  }

  isWeeklyPassValid(): boolean {
    return this.pass.isValid;
  }

  getweeklyPassData(): StoreCardData | undefined {
    return this.cards.get(Card.STORE_CARD_WEEK);
  }

  isWeeklyPassAutoShow(): boolean {
    return this.pass.isReminderDue;
  }

  getWeeklyPassViewOpenData(): StoreCardOpening | undefined {
    return this.pass.remind();
  }

  isWeeklyPassRed(): boolean {
    return this.pass.isRedDotDue;
  }

  /** Records that the player has seen the weekly pass today. Returns true for the first time on a day. */
  recordWeeklyPassSeen(): boolean {
    return this.pass.recordSeen();
  }

  getRemainingTime(): string {
    return this.pass.remaining;
  }

  /** Checks every second whether the trial card has expired, and then informs the other features once. */
  private beginToWatchTryCard(): void {
    if (this.isWatchingTryCard || !this.isTryCardValid()) return;
    this.isWatchingTryCard = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.watchTryCard, this);
  }

  private watchTryCard(): void {
    if (this.isTryCardValid()) return;
    this.isWatchingTryCard = false;
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.watchTryCard, this);
    dispatch(EventName.TRY_CARD_OVERDUE);
  }
}

const weightOf = (row: HotsellModel | undefined, more: number): number => (row?.Weight ?? 0) + more;
