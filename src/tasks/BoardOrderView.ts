/*
 * Fills up to three cells with the items that the controller lists, and passes the player's answer
 * back to it. Each opening hides the cells first, and a cell returns only when its own picture is
 * ready.
 */
import { loadItemPicture } from '#common/rewards/itemPicture';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { BoardOrderViewController } from './BoardOrderViewController';

const CELL_NUMBERS = [1, 2, 3] as const;

/** Shows the items that an order would take out of the warehouse. */
@registerClass('BoardOrderView')
export class BoardOrderView extends BaseView<'gameassets/-views/order/board_order_view'> {
  /** Number of times that the window was opened. A picture that was requested before the last opening is ignored. */
  private openCount = 0;

  override onInit(): void {
    this.addClickEventListenerByName('go_btn', () => this.orders?.onGoOnHandle());
    // Both buttons count as a refusal.
    for (const name of ['wait_btn', 'close_btn'] as const) {
      this.addClickEventListenerByName(name, () => this.orders?.onCancelHandle());
    }
  }

  override onOpen(): void {
    this.openCount += 1;
    for (const cellNumber of CELL_NUMBERS) {
      // Without this, a shorter list would leave cells of the previous order visible.
      this.setNodeActive(`order_cell0${cellNumber}`, false);
      // Cell 1 reads index 0. With two items, cell 3 reads index 2, finds nothing and stays
      // hidden.
      const itemId = this.orders?.idsArray[cellNumber - 1]?.Itemid;
      // Not awaited, so a slow picture does not delay the other cells.
      if (itemId) void this.showItem(cellNumber, itemId, this.openCount);
    }
  }

  private get orders(): BoardOrderViewController | undefined {
    return this.viewController as BoardOrderViewController | undefined;
  }

  private async showItem(cellNumber: (typeof CELL_NUMBERS)[number], itemId: string, opening: number): Promise<void> {
    const sprite = this.getComponentWithName(`order_item0${cellNumber}`, Sprite);
    const isShown = sprite && (await showPictureWhenLoaded(sprite, async () => loadItemPicture.ask(itemId)));
    // A request from opening 1 that ends during opening 2 compares 1 with 2 and leaves the cell
    // alone.
    if (isShown && opening === this.openCount) this.setNodeActive(`order_cell0${cellNumber}`, true);
  }
}
