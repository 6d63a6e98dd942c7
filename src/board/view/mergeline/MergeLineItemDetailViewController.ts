/*
 * Finds the items that a producer gives, for the window that shows them.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import type { MergeItemModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MergeLineItemDetailView } from './MergeLineItemDetailView';
import { getProductionIds } from './mergeLines';

/** Opens the window with the products of a producer. */
@viewController('MergeLineItemDetailViewController')
export class MergeLineItemDetailViewController extends BaseViewController<MergeLineItemDetailView> {
  getProductionIds(itemId: string): string[] {
    return getProductionIds(itemId);
  }

  /**
   * The ids are the parts of the `createData` entries before the first underscore. Ids without an
   * item row are dropped, repeated ids stay, and an unknown producer gives an empty list.
   */
  getCanProductItemDatas(itemId: string): MergeItemModel[] {
    return this.getProductionIds(itemId).flatMap((id) => ItemHelper.itemConfigForId(id) ?? []);
  }
}
