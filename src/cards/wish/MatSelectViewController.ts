import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { CardData } from '../records/CardData';
import type { MatSelectView } from './MatSelectView';

/** Lets the player select three spare cards for a wish. It does not change the albums. */
@registerClass('MatSelectViewController')
export class MatSelectViewController extends BaseViewController<MatSelectView> {
  private chosen: readonly CardData[] | undefined;

  /**
   * Lets the player select the cards to give for a wish, and resolves with them. Rejects with "Cancel" if the window
   * was closed without a selection.
   */
  async trySelectMatCard(): Promise<readonly CardData[]> {
    this.chosen = undefined;
    await showAndWait(this);
    if (!this.chosen) throw PromiseError.errorWith('Cancel');
    return this.chosen;
  }

  confirm(cards: readonly CardData[]): void {
    this.chosen = cards;
    this.hideView();
  }

  /** Returns the spare cards that the window lists. */
  getInventoryCards(): readonly CardData[] {
    return this.view?.cardDatas ?? [];
  }
}
