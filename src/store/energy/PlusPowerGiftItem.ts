/*
 * Shows one offer and sells it. A setter stores the row and fills in the fixed parts, then
 * `refresh` updates what depends on time and on earlier purchases. A tap runs `buyCard`, which
 * takes packs through the common purchase flow and cards through their entry in `CARDS`, and then
 * reports the result to `payCallBack`. Pages can be reused for other offers, so each setter
 * replaces everything that the previous one left.
 */
import { buy } from '#common/pay/buy';
import { StoreCard, WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { GiftModel, HotsellModel } from '#config/generated/models';
import { Component } from '#engine/Component';
import { Label } from '#engine/components/Label';
import type { RichText } from '#engine/components/RichText';
import { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import type { QXButton } from '#framework/widgets/QXButton';
import { payments } from '#platform/pay/payments';
import { RewardManager } from '#shell/rewards/RewardManager';
import { sellWeeklyPass } from '../cards/sellWeeklyPass';
import { createPackPurchase } from '../packs/createPackPurchase';

const WEEKLY_PASS = '170020';
/** Matches a number of days, such as "3". */
const DAYS_PATTERN = /^\d{1,4}$/;

const cards = () => Entry.getController('StoreHotSaleController');
const packs = () => Entry.getController('GiftPackController');

/** `title` and `words` are text keys. */
interface CardOffer {
  readonly picture: string;
  readonly title: string;
  /**
   * Empty for the weekly pass, because `passWords` builds its text from the remaining time.
   */
  readonly aboutTextKey: string;
  /**
   * Returns `undefined` if the controller is missing, which `buyCard` treats as not paid.
   */
  readonly buy: () => Promise<{ readonly isSuccess: boolean }> | undefined;
}

/** Special cards, by their id in the table "hotsells". */
const CARDS: Readonly<Record<string, CardOffer>> = {
  '170003': {
    picture: 'pic_month',
    title: 'vip_card_month',
    aboutTextKey: 'vip_card_about',
    buy: () => cards()?.buyVip(StoreCard.Month),
  },
  '170005': {
    picture: 'pic_ad',
    title: 'skip_card',
    aboutTextKey: 'skip_card_about',
    buy: () => cards()?.buySkipCard(),
  },
  [WEEKLY_PASS]: {
    picture: 'pic_week',
    title: 'weekly_card',
    aboutTextKey: '',
    buy: () => sellWeeklyPass(WEEKLY_PASS_TRIGGER_SCENE.plusEnergy),
  },
};

/** One offer below the energy window: a gift pack or a special card. */
@component('PlusPowerGiftItem', { single: true })
export class PlusPowerGiftItem extends Component {
  @stored oriprice: Label | undefined = undefined;
  @stored price: Label | undefined = undefined;
  @stored bg: Sprite | undefined = undefined;
  @stored plusGiftNode: Node | undefined = undefined;
  @stored waitBtn: Node | undefined = undefined;
  @stored buyBtn: QXButton | undefined = undefined;
  @stored costValue: Label | undefined = undefined;
  @stored weeklyPassDes: RichText | undefined = undefined;
  @stored renew: Node | undefined = undefined;
  @stored title: Label | undefined = undefined;

  /**
   * The setters keep at most one of these two models set. `goodsId` and `refresh` rely on that to
   * tell packs from cards.
   */
  giftModel: GiftModel | undefined;
  hotSellModel: HotsellModel | undefined;
  /** Called after a purchase attempt, with true if the player has paid. */
  payCallBack: ((success: boolean) => void) | undefined;

  override onLoad(): void {
    if (this.buyBtn) this.buyBtn.onTouchEnd = () => void this.buyCard();
  }

  /**
   * The row of offers polls this, so that it doesn't scroll away during a payment.
   */
  get isPaying(): boolean {
    return payments.isBuying(this.goodsId);
  }

  setGiftModel(row: GiftModel): void {
    this.giftModel = row;
    this.hotSellModel = undefined;
    this.showOffer('pic_tili', row.giftname, row.price, row.Oriprice);
    this.showRewards(row);
    this.refresh();
  }

  /**
   * A card without an entry in `CARDS` gets an empty picture name and title key, and `buyCard`
   * reports false for it.
   */
  setHotSellModel(row: HotsellModel): void {
    this.hotSellModel = row;
    this.giftModel = undefined;
    const cardOffer = CARDS[row.id];
    // 0 makes `showOffer` hide the label of the old price.
    const oldPrice = row.id === WEEKLY_PASS ? 0 : row.originalprice;
    this.showOffer(cardOffer?.picture ?? '', i18nManager.getLabel(cardOffer?.title ?? ''), row.price, oldPrice);
    this.refresh();
  }

  /** Updates everything that changes over time. Called every second. */
  refresh(): void {
    const { giftModel, hotSellModel } = this;
    // Cards count as one purchase left, so their buy button stays visible.
    const left = giftModel ? this.leftOf(giftModel) : 1;
    const isLimited = giftModel !== undefined && giftModel.limitNum > 0;
    // A pack with a limit of 3 and one purchase made shows "2/3". Without a limit the label is
    // hidden.
    write(this.costValue, isLimited ? `${left}/${giftModel.limitNum}` : '');
    show(this.buyBtn?.node, left > 0);
    show(this.waitBtn, left <= 0);
    show(this.plusGiftNode, giftModel !== undefined);
    const isPass = hotSellModel?.id === WEEKLY_PASS;
    // Stays empty unless the player has a valid weekly pass. Any other value shows the renewal
    // mark and selects the detailed text.
    const time = isPass && cards()?.isWeeklyPassValid() ? (cards()?.getRemainingTime() ?? '') : '';
    show(this.renew, time !== '');
    if (this.weeklyPassDes)
      this.weeklyPassDes.text = isPass
        ? passWords(time)
        : i18nManager.getLabel(CARDS[hotSellModel?.id ?? '']?.aboutTextKey ?? '');
  }

  /**
   * Ignores the tap if a payment for this offer is running, no offer is set or the pack is sold
   * out. The model and id are read before the wait, so the purchase stays with the tapped offer
   * even if the page gets another one.
   */
  async buyCard(): Promise<void> {
    const { giftModel, goodsId: id } = this;
    if (this.isPaying || !id || (giftModel && this.leftOf(giftModel) <= 0)) return;
    trackEvent('GiftClickBtn', { gift_id: id });
    const isPaid = giftModel
      ? await buy(createPackPurchase(giftModel))
      : ((await CARDS[id]?.buy())?.isSuccess ?? false);
    // Called even if this item was destroyed during the payment, so that a successful purchase is
    // still reported. Only the refresh needs a living item.
    this.payCallBack?.(isPaid);
    if (this.isValid) this.refresh();
  }

  private get goodsId(): string {
    return (this.giftModel ?? this.hotSellModel)?.id ?? '';
  }

  /** Number of purchases that are left. Always 1 for packs without a limit. */
  private leftOf(row: GiftModel): number {
    // A limited pack counts as sold out while its controller is missing.
    return row.limitNum > 0 ? (packs()?.leftOf(row) ?? 0) : 1;
  }

  private showOffer(picture: string, title: string, price: number, oldPrice: number): void {
    this.bg?.setFrameByName(picture);
    write(this.title, title);
    write(this.price, `￥${price}`);
    write(this.oriprice, oldPrice > 0 ? `￥${oldPrice}` : '');
  }

  /**
   * Fills the cells in the order of the rewards. With two rewards and three cells, the third cell
   * is hidden.
   */
  private showRewards({ props }: GiftModel): void {
    const rewards = convertConfigPropsToPbDatas(props);
    this.plusGiftNode?.children.forEach((cell, index) => {
      const reward = rewards[index];
      cell.active = reward !== undefined;
      RewardManager.showReward(cell.child('icon')?.getComponent(Sprite), reward);
      write(cell.child('value')?.getComponent(Label), reward ? `×${reward.amount}` : '');
    });
  }
}

/**
 * An empty time gives the general introduction. A plain number such as "3" is worded as days
 * first, and other text, such as a clock time, is inserted unchanged.
 */
function passWords(time: string): string {
  if (!time) return i18nManager.getLabel('weekly_card_introduction');
  return i18nManager.getLabel('weekly_card_detail', [
    DAYS_PATTERN.test(time) ? i18nManager.getLabel('weekly_card_days', [time]) : time,
  ]);
}

/**
 * Also hides the node if there are no words. Callers pass an empty string to remove a label, and
 * the next text shows it again.
 */
function write(label: Label | undefined, words: string): void {
  if (!label) return;
  label.text = words;
  label.node.active = words !== '';
}

function show(node: Node | undefined, isShown: boolean): void {
  if (node) node.active = isShown;
}
