import { PlayerManager } from '#data/PlayerManager';
import { ShopType } from '#data/ShopType';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { ChildView } from '#framework/views/ChildView';

interface Goods {
  readonly id: string;
  readonly items: string;
  readonly limitNum: number;
  readonly price: number;
}

const SALE_LEVEL = 8;
/** The store is told that the merge line led to the buy. */
const MERGE_LINES = 2;

/** Offers an item of the line that lies on the store's shelf of the day, with the clock of that day. */
export class MergeLineItemSale extends ChildView {
  /** Where bought things fly to, in the world. */
  target: (() => Point) | undefined;
  private goods: Goods | undefined;
  private buying = false;

  override onInit(): void {
    this.addClickEventListenerByName('buy_btn', () => void this.buy());
    this.showOffer(undefined);
  }

  updateItemsSale(itemId: string, dayLeft: number): void {
    this.showOffer(findGoods(itemId));
    this.updateClock(dayLeft);
  }

  updateClock(dayLeft: number): void {
    const bar = this.getComponentWithName('refresh', ProgressBar);
    if (bar) bar.progress = dayLeft;
  }

  private showOffer(goods: Goods | undefined): void {
    this.goods = goods;
    this.setNodeActive('sale', goods !== undefined);
    const price = this.getComponentWithName('price', Label);
    if (price && goods) price.text = String(goods.price);
  }

  private async buy(): Promise<void> {
    const { goods } = this;
    const button = this.getNodeWithName('buy_btn');
    const store = Entry.getController('StoreBuyController');
    if (!goods || !button || !store || this.buying) return;
    this.buying = true;
    const from = button.worldPosition;
    const fly = () => {
      const to = this.target?.();
      const bar = Entry.getController('StatusBarViewController');
      if (to) bar?.showAddProp(new Map([[goods.items, from]]), new Map([[goods.items, to]]), undefined, 0.5);
    };
    const spending = { isShowAmination: true, targetWorldPoint: from, enCall: fly };
    try {
      const bought = await store.buyGoodsById(goods.id, MERGE_LINES, { isShowAmination: false }, spending);
      if (bought && this.goods === goods) this.showOffer(undefined);
    } catch (error) {
      Logger.error(`Goods ${goods.id} could not be bought.`, error);
    } finally {
      this.buying = false;
    }
  }
}

function findGoods(itemId: string): Goods | undefined {
  const save = PlayerManager.instance?.userData;
  if (!save || save.playerData.level < SALE_LEVEL) return undefined;
  const store = Entry.getController('StoreViewController');
  return store
    ?.getShowModelByType(ShopType.TimeDis)
    .find(({ id, items, limitNum }) => items === itemId && save.shopData.getGoodsBuyNumberById(id, limitNum) > 0);
}
