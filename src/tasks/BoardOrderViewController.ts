import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BoardOrderView } from './BoardOrderView';

declare module '#framework/Controllers' {
  interface Controllers {
    BoardOrderViewController: BoardOrderViewController;
  }
}

/** A thing in the warehouse that an order is to take. */
export interface WarePick {
  readonly Itemid: string;
  readonly wareId: string;
}

/** Asks whether an order may take things out of the warehouse, and takes them. */
@viewController('BoardOrderViewController')
export class BoardOrderViewController extends BaseViewController<BoardOrderView> {
  /** What the window shows. */
  idsArray: readonly WarePick[] = [];
  private answer: ((goOn: boolean) => void) | undefined;

  /** False when the player cancels, and whenever the window goes without an answer. */
  tryTakeItemFromWareHouse(picks: readonly WarePick[]): Promise<boolean> {
    this.settle(false);
    this.idsArray = picks;
    return new Promise((resolve) => {
      this.answer = resolve;
      this.showView(undefined, () => {
        if (!this.getView()?.isValid()) this.settle(false);
      });
    });
  }

  onGoOnHandle(): void {
    this.settle(true);
    this.hideView();
  }

  onCancelHandle(): void {
    this.settle(false);
    this.hideView();
  }

  override viewDidDisappear(): void {
    this.settle(false);
  }

  /** At once: each pick empties one slot that holds such an item. */
  takeItemsFromWareHouse(picks: readonly WarePick[]): void {
    const warehouse = Entry.getController('WareHouseViewController');
    for (const { Itemid } of picks) warehouse?.deleteItem(Itemid);
  }

  private settle(goOn: boolean): void {
    const { answer } = this;
    this.answer = undefined;
    answer?.(goOn);
  }
}
