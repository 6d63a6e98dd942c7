import { loadItemPicture } from '#common/rewards/itemPicture';
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { cancelPictureLoad, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { givenResource, isForBoard } from './goods';
import { StorePart } from './StorePart';

/* The parts of a goods cell, except its buy button. */

const HEAP_PICTURES: Readonly<Partial<Record<ResourceType, { readonly name: string; readonly count: number }>>> = {
  [ResourceType.Diamond]: { name: 'icon_diamond_0', count: 6 },
  [ResourceType.Coin]: { name: 'icon_coins_0', count: 3 },
  [ResourceType.Power]: { name: 'icon_tili_0', count: 6 },
};
const HEAP_SIZE = { width: 158, height: 142 } as const;
const ITEM_SIZE = { width: 120, height: 120 } as const;

/** Background of the cell. If the goods are an item for the board, a button opens its item line. */
export class StoreItemBg extends StorePart<'store_item_bg'> {
  override onInit(): void {
    this.addClickEventListenerByName('det_btn', () => {
      if (this.model) Entry.getController('MergeLineViewController')?.showView(this.model.items);
    });
  }

  protected resetShow(): void {
    this.setNodeActive('det_btn', this.model !== undefined && isForBoard(this.model));
  }
}

/** Picture of the item or resource that the goods contain. */
export class StoreItemImg extends StorePart<'store_item_img'> {
  /**
   * 0 for the first goods on the shelf that give this resource, 1 for the second, and so on. A higher number shows a
   * larger heap of coins, diamonds or energy.
   */
  index = 0;

  protected resetShow(): void {
    const icon = this.getComponentWithName('icon', Sprite);
    const { model: row } = this;
    if (!icon || !row) return;
    const given = givenResource(row);
    icon.node.size = given !== undefined && HEAP_PICTURES[given] ? HEAP_SIZE : ITEM_SIZE;
    if (given !== undefined) {
      cancelPictureLoad(icon);
      icon.spriteFrame = this.pictureOf(given) ?? icon.atlas?.getSpriteFrame(`res_${given}`);
      return;
    }
    void showPictureWhenLoaded(icon, async () => loadItemPicture.ask(row.items));
  }

  private pictureOf(given: ResourceType) {
    const heap = HEAP_PICTURES[given];
    const atlas = this.parentView?.getAssetWithName('goods', SpriteAtlas);
    return heap && atlas?.getSpriteFrame(`${heap.name}${Math.min(this.index + 1, heap.count)}`);
  }
}

/** Shows the amount, and how often the goods can still be bought. */
export class StoreItemLabel extends StorePart<'store_item_label'> {
  /**
   * Updates the labels. Sold-out goods show the time until their next refresh, but only if the goods of this shop are
   * refreshed at different hours.
   */
  resetShow(): void {
    const store = Entry.getController('StoreViewController');
    const { model: row } = this;
    if (!row || !store) return;
    const isHeap = Number.parseInt(row.itemsnum, 10) > 1;
    this.setNodeActive('number', isHeap);
    if (isHeap) this.setText('number', `×${row.itemsnum}`);
    this.setNodeActive('count_label', row.limitNum >= 0);
    if (row.limitNum < 0) return;
    const left = Entry.getController('StoreBuyController')?.getBuyNumber(row) ?? 0;
    const hour = row.RefreshType ? store.getRefreshTimeByModel(row) : -1;
    const hasOwnClock = left < 1 && hour > 0 && !store.getIsWholeRefresh(store.getAllModelArrBuyType(row.type));
    const words = hasOwnClock ? store.getResetTimeToString(hour) : i18nManager.getLabel('TC_TILI_SY', [String(left)]);
    this.setText('count_label', words);
  }
}
