/*
 * Paints the price or state of one row of goods on its button and carries out the purchase after a
 * tap. `upModel` stores the row, `contentOf` decides the look and `showContent` applies it. A tap
 * leads to a direct purchase, a video or a payment in money. The video and money paths first take
 * the purchase from the remaining number with `minusBuyNumber` and stop if that is refused. A
 * completed purchase ends in `refresh`, which updates the red dots, this button and the other
 * labels of the cell.
 */
import { buy } from '#common/pay/buy';
import { RedDot } from '#common/redDots/RedDot';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { ButtonColor } from '#framework/constants/style';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { paintButton } from '#framework/widgets/paintButton';
import { QXButton } from '#framework/widgets/QXButton';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { canWatchOrSkip, getVideoManager } from '#platform/ad/rewardedVideos';
import { PlatformManager } from '#platform/PlatformManager';
import { payments } from '#platform/pay/payments';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnPayPointType } from '#schema/pb';
import { givenResource } from './goods';
import { BuyPoint, type GrantDisplay } from './StoreBuyController';
import type { ButtonLabelName, StoreItemBtnLabel } from './StoreItemBtnLabel';

/**
 * Keyed by the resource that the goods give, not by the currency they cost. `spotOf` covers the
 * resources that have no entry here.
 */
const AD_SPOTS: Readonly<Partial<Record<ResourceType, RewardAdSpot>>> = {
  [ResourceType.Coin]: RewardAdSpot.StoreAdBuyCoin,
  [ResourceType.Diamond]: RewardAdSpot.StoreAdBuyDiamond,
  [ResourceType.Power]: RewardAdSpot.StoreAdBuyPower,
  [ResourceType.Video]: RewardAdSpot.StoreAdBuyAd,
};
const UNITS: Readonly<Partial<Record<ShopType, string>>> = {
  [ShopType.Power]: '体力',
  [ShopType.Coin]: '金币',
  [ShopType.Diamond]: '钻石',
};
/** Distance from the buy button up to the point where the animation of the goods starts. */
const PICTURE_DISTANCE = 134;
const ICON_GAP = 8;

/**
 * `upBtnUI` joins these values into one text to detect changes, so keep them primitive. Changes
 * inside a nested object would not show up in that text.
 */
interface ButtonContent {
  readonly color: ButtonColor;
  readonly labelName: ButtonLabelName;
  readonly price?: string;
  readonly icon?: string;
  /** True if the goods are sold out, or the player must wait before the next purchase. */
  readonly isDisabled?: boolean;
}

/** The buy button of one kind of goods. It shows the price and starts the purchase. */
export class StoreItemBtn extends ChildView<'remote/-views/store/parts/store_item_btn'> {
  private model: ShopModel | undefined;
  private shownKey = '';

  constructor(
    parent: BaseView,
    node: Node,
    readonly btnLabel: StoreItemBtnLabel,
    /** Called when the other labels of the cell must be updated. */
    private readonly onBought: () => void,
  ) {
    super(parent);
    this.bindNode(node);
  }

  override onInit(): void {
    const button = this.boundNode.getComponent(QXButton);
    // The label's node lies in another layer than the button, so it is not a child of the button
    // and has to be handed over here.
    if (button) button.subsets = [this.btnLabel.boundNode];
    this.addClickEventListener(button, () => this.tap());
  }

  upModel(row: ShopModel): void {
    this.model = row;
    // Cleared first, because the button can receive another row later and must not keep the dot
    // types of the previous one.
    const dot = this.getComponentWithName('red_dot', RedDot);
    dot?.clear();
    if (this.buyController?.getIsFree(row)) dot?.add(RedDotType.StoreFree);
    else if (row.type === ShopType.EveryDay && row.moneyType === ResourceType.Video)
      dot?.add(RedDotType.storeEnergyReward);
    this.upBtnUI();
  }

  upBtnUI(): void {
    const content = this.model && this.contentOf(this.model);
    const key = Object.values(content ?? {}).join(' ');
    // Skips the painting while nothing visible has changed. During a cooldown, the remaining time
    // is part of the key, so a new time text still gets painted.
    if (!content || key === this.shownKey) return;
    this.shownKey = key;
    this.showContent(content);
  }

  private get buyController() {
    return Entry.getController('StoreBuyController');
  }

  /**
   * The order of the checks matters: sold out comes before the cooldown, and the cooldown before
   * free goods. Free goods that are sold out or cooling down therefore stay disabled.
   */
  private contentOf(row: ShopModel): ButtonContent {
    const store = Entry.getController('StoreViewController');
    if (!this.buyController?.isHasBuyNumber(row))
      return { color: 'grey', labelName: 'sold_out_label', isDisabled: true };
    // With a `CDTime` of 300, a start at 1000 and the time 1120, 300 - 120 = 180 seconds remain
    // and the button is disabled. From 1300 on, the result is 0 or less and the normal price
    // appears.
    const wait = row.CDTime > 0 ? (store?.videoCdCount(row) ?? 0) : 0;
    if (store && wait > 0)
      return { color: 'grey', labelName: 'price_label', price: store.getTimeBySecond(wait), isDisabled: true };
    if (this.buyController.getIsFree(row)) return { color: 'green', labelName: 'free_label' };
    const price = String(row.price);
    switch (row.moneyType) {
      case ResourceType.Video: {
        const isDouyin = PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.BYTEDANCE;
        // Grey is only a colour here. `isDisabled` stays unset, so the button still reacts to
        // taps.
        const color = canWatchOrSkip(spotOf(row)) ? 'green' : 'grey';
        return { color, labelName: 'free_label', icon: isDouyin ? 'icon_video_tt' : 'icon_video' };
      }
      case ResourceType.Money:
        return { color: 'green', labelName: 'price_label', price: `￥${price}` };
      case ResourceType.Coin:
        return { color: 'gold', labelName: 'price_label', price, icon: 'res_3' };
      default:
        return { color: 'blue', labelName: 'price_label', price, icon: `res_${row.moneyType}` };
    }
  }

  private showContent({ color, labelName, price, icon: picture, isDisabled = false }: ButtonContent): void {
    const button = this.boundNode.getComponent(QXButton);
    if (button) button.interactable = !isDisabled;
    paintButton(this.boundNode, color);
    const icon = this.getComponentWithName('price_icon', Sprite);
    if (picture) icon?.setFrameByName(picture);
    this.setNodeActive('price_icon', picture !== undefined);
    const width = this.btnLabel.showLabel(labelName, color, price);
    const side = picture && icon ? icon.node.width + ICON_GAP : 0;
    // Centres icon and label as one group. With an icon 40 wide and a label 60 wide, `side` is 48
    // and the group 108. The icon's centre goes to (40 - 48 - 60) / 2 = -34 and the label moves to
    // 24, which leaves the gap of 8 between them.
    if (icon) icon.node.x = (icon.node.width - side - width) / 2;
    this.btnLabel.moveTo(side / 2);
  }

  private tap(): void {
    const { model: row } = this;
    // Ignores further taps while a payment for the same goods is running.
    if (!row || payments.isBuying(row.id)) return;
    if (this.buyController?.getIsFree(row)) this.buyWithoutPayment(row);
    else if (row.moneyType === ResourceType.Video) this.watchVideo(row);
    else if (row.moneyType === ResourceType.Money) void this.pay(row);
    else this.buyWithoutPayment(row);
  }

  private buyWithoutPayment({ id }: ShopModel): void {
    const to = this.isValid() ? this.boundNode.worldPosition : undefined;
    const spendDisplay = { isShowAmination: true, ...(to && { targetWorldPoint: to }) };
    this.buyController?.buyGoodsById(id, BuyPoint.ShopButton, this.grantDisplay, spendDisplay);
    this.refresh();
  }

  /** Grants the goods after a video. Players who can skip videos get them without watching. */
  private watchVideo(row: ShopModel): void {
    // This only checks the number. `grant` takes the purchase after the video, so a video that is
    // not watched to the end uses up nothing.
    if (!this.buyController?.isHasBuyNumber(row)) return;
    if (Entry.getController('StoreHotSaleController')?.canSkipAd()) {
      this.grant(row);
      return;
    }
    trackEvent('StoreVideoBtnClick', { item_id: row.id });
    getVideoManager()?.showRewardAd(spotOf(row), (watched) => {
      if (watched) this.grant(row);
      trackEvent('StoreVideoBtnEnd', { item_id: row.id, is_reward: watched ? 1 : 0, ecpm_level: '' });
    });
  }

  private grant(row: ShopModel): void {
    if (!this.buyController?.minusBuyNumber(row)) return;
    this.buyController.addProps(row, this.grantDisplay);
    this.buyController.trackStoreBuy(row, BuyPoint.ShopButton);
    this.refresh();
  }

  /** Starts the payment. `DeliveryController` delivers the goods. */
  private async pay(row: ShopModel): Promise<void> {
    // The purchase is taken before the payment starts, so the button already shows the reduced
    // number meanwhile. It is given back below if `buy` reports that nothing was paid.
    if (!this.buyController?.minusBuyNumber(row)) return;
    this.refresh();
    const unit = UNITS[row.type as ShopType];
    // An `itemsnum` of 100 in the coin shop gives "100金币". Shops without a unit use the general
    // name.
    const name = unit ? `${row.itemsnum}${unit}` : '商店商品';
    const isPaid = await buy({ point: EnPayPointType.POINT_SHOP, id: row.id, price: row.price, name });
    if (!isPaid) this.buyController?.giveBackBuyNumber(row);
    this.refresh();
  }

  private get grantDisplay(): GrantDisplay {
    // The view can be gone by the time a video ends. The goods are still granted then, but without
    // positions for an animation.
    if (!this.isValid()) return {};
    const { x, y } = this.boundNode.worldPosition;
    const targetWorldPoint = Entry.getController('StoreViewController')?.getAddPropTragePoint();
    return {
      isShowAmination: true,
      startWorldPoint: { x, y: y + PICTURE_DISTANCE },
      ...(targetWorldPoint && { targetWorldPoint }),
    };
  }

  private refresh(): void {
    // Comes before the validity check, because the red dots must also be updated when this button
    // no longer exists.
    refreshRedDots(RedDotType.StoreFree, RedDotType.storeEnergyReward, RedDotType.StoreBtn);
    if (!this.isValid()) return;
    this.upBtnUI();
    this.onBought();
  }
}

function spotOf(row: ShopModel): RewardAdSpot {
  const given = givenResource(row);
  return (given !== undefined && AD_SPOTS[given]) || RewardAdSpot.StoreAdBuyBox;
}
