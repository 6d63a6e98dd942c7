import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import type { TaskItem } from '../orders/BaseTask';

const MIN_SALE_LEVEL = 8;

/**
 * The slot of one needed item. It has a check mark if the player has the item. Otherwise it can have a label that says
 * that the item is on sale.
 */
export class TaskItembg extends ChildView {
  setItemComplete(isAvailable: boolean): void {
    this.boundNode.getComponent(Sprite)?.setFrameByName(isAvailable ? 'want-ok' : 'want');
    this.showPart('done', isAvailable);
  }

  setItemSaleStatus(item: TaskItem): void {
    this.showPart('sale', !item.isComplete && isOnSale(item.goodId));
  }

  private showPart(name: string, shown: boolean): void {
    const part = this.boundNode.child(name);
    if (part) part.active = shown;
  }
}

function isOnSale(itemId: string): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || save.playerData.level < MIN_SALE_LEVEL || save.unclaimedData.unclaimedItemData.has(itemId)) return false;
  const store = Entry.getController('StoreViewController');
  return (store?.getShowModelByType(ShopType.TimeDis) ?? []).some(
    ({ id, items, limitNum }) => items === itemId && save.shopData.getGoodsBuyNumberById(id, limitNum) > 0,
  );
}
