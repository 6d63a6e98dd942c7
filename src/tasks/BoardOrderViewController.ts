import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BoardOrderView } from './BoardOrderView';

/** An item in the warehouse that an order needs. */
export interface WarePick {
  readonly Itemid: string;
  readonly wareId: string;
}

/** Asks the player whether an order may take items out of the warehouse. */
@viewController('BoardOrderViewController')
export class BoardOrderViewController extends BaseViewController<BoardOrderView> {
  /** The items that the window shows. */
  idsArray: readonly WarePick[] = [];
  private resolveAnswer: ((goOn: boolean) => void) | undefined;

  /** Asks whether the order may take these items. Resolves with true only if the player agrees. */
  tryTakeItemFromWareHouse(picks: readonly WarePick[]): Promise<boolean> {
    this.finishPrompt(false);
    this.idsArray = picks;
    return new Promise((resolve) => {
      this.resolveAnswer = resolve;
      this.showView(undefined, () => {
        if (!this.getView()?.isValid()) this.finishPrompt(false);
      });
    });
  }

  onGoOnHandle(): void {
    this.finishPrompt(true);
    this.hideView();
  }

  onCancelHandle(): void {
    this.finishPrompt(false);
    this.hideView();
  }

  override viewDidDisappear(): void {
    this.finishPrompt(false);
  }

  takeItemsFromWareHouse(picks: readonly WarePick[]): void {
    const warehouse = Entry.getController('WareHouseViewController');
    for (const { Itemid } of picks) warehouse?.deleteItem(Itemid);
  }

  private finishPrompt(goOn: boolean): void {
    const { resolveAnswer } = this;
    this.resolveAnswer = undefined;
    resolveAnswer?.(goOn);
  }
}
