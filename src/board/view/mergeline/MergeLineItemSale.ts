import { ItemHelper } from '#board/items/ItemHelper';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

export interface Goods {
  readonly id: string;
  readonly items: string;
  readonly limitNum: number;
  readonly price: number;
}

const MIN_SALE_LEVEL = 8;
/** y position of the text while the remaining time is visible below it. */
const TEXT_Y_ABOVE_TIME = 21;
/** Tells reports that goods were bought in the merge line window. */
const MERGE_LINE_SOURCE = 2;

/** An offer of the store in the merge line window: an item of the line that is on sale today. */
export class MergeLineItemSale extends ChildView {
  private goods: Goods | undefined;
  private isBuying = false;

  /** Bought items move to `target`, in world coordinates. */
  constructor(
    page: ChildView['parentView'],
    private readonly target: () => Point,
  ) {
    super(page);
  }

  override onInit(): void {
    this.addClickEventListenerByName('buy_btn', () => void this.buy());
  }

  /** Shows an offer for `goods`. Hides the offer if `goods` is undefined. */
  offer(goods: Goods | undefined): void {
    this.goods = goods;
    this.boundNode.active = goods !== undefined;
    if (!goods) return;
    this.setText('price', goods.price);
    this.showText('UI_sale_today', true);
    this.showPicture(goods);
  }

  updateTime(left: number): void {
    this.setText('sale_time_label', TickManager.formatTime(left));
  }

  private showText(key: string, canBuy: boolean): void {
    this.setText('sale_words', i18nManager.getLabel(key));
    const line = this.getNodeWithName('sale_words');
    if (line) line.y = canBuy ? TEXT_Y_ABOVE_TIME : 0;
    for (const name of ['buy_btn', 'sale_time']) this.setNodeActive(name, canBuy);
  }

  private showPicture(goods: Goods): void {
    const picture = this.getComponentWithName('sale_icon', Sprite);
    if (!picture) return;
    picture.spriteFrame = undefined;
    void showPictureWhenLoaded(picture, () => ItemHelper.loadItemSprite(goods.items));
  }

  private async buy(): Promise<void> {
    const { goods } = this;
    const button = this.getNodeWithName('buy_btn');
    const store = Entry.getController('StoreBuyController');
    if (!goods || !button || !store || this.isBuying) return;
    this.isBuying = true;
    const from = button.worldPosition;
    const animateItem = () => {
      const bar = Entry.getController('StatusBarViewController');
      bar?.showAddProp(new Map([[goods.items, from]]), new Map([[goods.items, this.target()]]), undefined, 0.5);
    };
    const spending = { isShowAmination: true, targetWorldPoint: from, enCall: animateItem };
    try {
      const isBought = await store.buyGoodsById(goods.id, MERGE_LINE_SOURCE, { isShowAmination: false }, spending);
      if (isBought && this.goods === goods) this.showText('UI_sale_bought', false);
    } catch (error) {
      Logger.error(`Goods ${goods.id} could not be bought.`, error);
    } finally {
      this.isBuying = false;
    }
  }
}

/**
 * Returns the store's daily goods that contain one of these items and that the player can still buy, in the order of
 * `itemIds`. Empty below level `MIN_SALE_LEVEL`.
 */
export function findGoodsOnSale(itemIds: readonly string[]): readonly Goods[] {
  const save = PlayerManager.instance?.userData;
  if (!save || save.playerData.level < MIN_SALE_LEVEL) return [];
  const saleGoods = Entry.getController('StoreViewController')?.getShowModelByType(ShopType.TimeDis) ?? [];
  const isLeft = ({ id, limitNum }: Goods) => save.shopData.getGoodsBuyNumberById(id, limitNum) > 0;
  return itemIds.flatMap((itemId) => saleGoods.find((goods) => goods.items === itemId && isLeft(goods)) ?? []);
}
