import { buy } from '#common/pay/buy';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { createReward } from '#common/rewards/bundles';
import { GiftModel, PackArrayModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { EnPayPointType, EnRewardType, type RewardItem } from '#schema/pb';
import { energyOf } from '../album/groups/ScrollCardGroupBase';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { type CardGroupData, sum } from '../records/CardGroupData';
import type { MarketView } from './MarketView';
import { Offers } from './offers';

/** Ids of the products for one, two and three cards. */
const PRODUCT_IDS = ['180025', '180026', '180027'] as const;
const PRICE_ROW_IDS = { now: '9990005', before: '9990006', discount: '9990007' } as const;
const DAY_SECONDS = 24 * 3600;
/** Values for the statistics: how close the group of a card is to completion. */
const TRACKED_TAGS = { none: 0, better: 1, best: 2 } as const;
export type Nearness = keyof typeof TRACKED_TAGS;

export interface MarketOpening {
  /** Cards that are selected when the window opens. */
  readonly cardDatas: readonly CardData[];
  /**
   * Reason for opening, for the statistics: 1 for the button beside the albums, 2 for a tap on a missing card, 3 for a
   * group that lacks one card.
   */
  readonly type: number;
}

/** The card market. In the last days of a season, the player can buy up to three missing cards at a time. */
@registerClass('MarketViewController')
export class MarketViewController extends BaseViewController<MarketView> {
  /** True if `MarketOnLine` was dispatched. This happens at most once after each start of the game. */
  isMarketOnline = false;
  private mSelectDatas: readonly CardData[] = [];
  private offers = new Offers(undefined);

  marketIsOpen(): boolean {
    const cards = CardController.instance;
    if (!SDKManager.Pay.hasPay || !cards?.cardActivityValid) return false;
    const left = cards.curMatchEndTime - TickManager.timestamp;
    return (
      left > 0 && left < packNumber('cardMarketDays') * DAY_SECONDS && new Offers(cards.curMatchData).cards.length > 0
    );
  }

  /** Seconds until the season ends. */
  getEndShowTime(): number {
    return CardController.instance?.cardActivity?.intervalToClose() ?? 0;
  }

  /** Updates the offered cards and returns them. */
  getShowCard(): readonly CardData[] {
    this.offers = new Offers(CardController.instance?.curMatchData);
    return this.offers.cards;
  }

  /** Returns the ids of groups that lack at most one card. */
  getBestGroupId(): readonly string[] {
    return this.offers.bestGroups;
  }

  /**
   * Returns the id of the group that lacks the fewest cards, among those that lack two to seven. "" if there is none.
   */
  getBetterId(): string {
    return this.offers.betterGroup;
  }

  nearnessOf({ groupId }: CardData): Nearness {
    if (this.getBestGroupId().includes(groupId)) return 'best';
    return this.getBetterId() === groupId ? 'better' : 'none';
  }

  get selectDatas(): readonly CardData[] {
    return this.mSelectDatas;
  }

  get canSelect(): boolean {
    return this.mSelectDatas.length < PRODUCT_IDS.length;
  }

  /** Selects at most three of the cards, in the order of the offer. Ignores cards that are not offered. */
  upSelectCardDatas(cards: readonly CardData[]): void {
    this.mSelectDatas = this.offers.cards.filter((card) => cards.includes(card)).slice(0, PRODUCT_IDS.length);
  }

  /** Selects or deselects a card. Returns false if the player tries to select a fourth one. */
  toggle(card: CardData): boolean {
    const chosen = this.mSelectDatas;
    if (chosen.includes(card)) this.upSelectCardDatas(chosen.filter((each) => each !== card));
    else if (this.canSelect) this.upSelectCardDatas([...chosen, card]);
    else return false;
    return true;
  }

  /** Returns the product id for the number of selected cards, or "" if none is selected. */
  getPid(): string {
    return PRODUCT_IDS[this.priceIndex] ?? '';
  }

  /** Returns the price of the selected cards in yuan. */
  getPrice(): number {
    return this.getPriceByIndex(this.priceIndex);
  }

  /** Returns the price of `index + 1` cards. */
  getPriceByIndex(index: number): number {
    return Number(textAt(PRICE_ROW_IDS.now, index)) || 0;
  }

  getOrgPrice(): number {
    return Number(textAt(PRICE_ROW_IDS.before, this.priceIndex)) || 0;
  }

  getDiscount(): string {
    return textAt(PRICE_ROW_IDS.discount, this.priceIndex);
  }

  getWillBringGroupIds(): readonly string[] {
    return this.offers.completedBy(this.mSelectDatas);
  }

  /** Returns the energy that the player will get for the groups that the selected cards complete. */
  getWillBringRewards(): number {
    return sum(this.getWillBringGroupIds(), (id) => energyOf(CardController.instance?.getGroupData(id)));
  }

  getFinishGroups(): readonly CardGroupData[] {
    return CardController.instance?.curMatchData?.groupDatas.filter((group) => group.isComplete()) ?? [];
  }

  getBuyReward(): RewardItem[] {
    return this.mSelectDatas.map(({ id }) => createReward(EnRewardType.REWARD_TYPE_CARD, id, 1));
  }

  /** Buys the selected cards. If the purchase fails, the selection stays. */
  async buySelected(): Promise<void> {
    const id = this.getPid();
    if (!id || payments.isBuying(id)) return;
    for (const card of this.mSelectDatas) {
      trackEvent('diycard_buy_click', {
        card_tag: TRACKED_TAGS[this.nearnessOf(card)],
        card_id: card.configData?.showId ?? '',
        card_group_complete: this.getFinishGroups().length,
      });
    }
    const title = GiftModel.getModelById(id)?.giftname;
    const purchase = { point: EnPayPointType.MARKET_CARD, id, price: this.getPrice(), name: '卡牌', title };
    const isPaid = await buy({ ...purchase, count: this.mSelectDatas.length, rewards: this.getBuyReward() });
    if (isPaid) this.hideView();
  }

  // The red dot of the market is visible while the market is open and a group lacks at most one card. If the dot is
  // visible when the market window closes, it disappears for the rest of the season.

  get redDotShow(): boolean {
    const { visitedKey } = this;
    return visitedKey !== undefined && PrefUtils.getBool(visitedKey, true) && this.canShowRedDot();
  }

  set redDotShow(isShown: boolean) {
    if (this.visitedKey) PrefUtils.setBool(this.visitedKey, isShown);
  }

  canShowRedDot(): boolean {
    return this.marketIsOpen() && new Offers(CardController.instance?.curMatchData).bestGroups.length > 0;
  }

  override viewDidDisappear(): void {
    this.mSelectDatas = [];
    if (!this.redDotShow) return;
    this.redDotShow = false;
    refreshRedDots(RedDotType.MarketView);
  }

  private get visitedKey(): string | undefined {
    const season = CardController.instance?.cardActivity;
    return season && `market_view_${season.id}`;
  }

  /** Index into `PRODUCT_IDS` and the price lists: 0 for one selected card, 1 for two. -1 if none is selected. */
  private get priceIndex(): number {
    return this.mSelectDatas.length - 1;
  }
}

const textAt = (row: string, index: number): string => PackArrayModel.getModelById(row)?.unlockprice[index] ?? '';
