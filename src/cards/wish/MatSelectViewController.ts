import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { CardData } from '../records/CardData';
import type { MatSelectView } from './MatSelectView';

/** Lets the player choose three spare cards for a wish. It never changes the albums. */
@registerClass('MatSelectViewController')
export class MatSelectViewController extends BaseViewController<MatSelectView> {
  private chosen: readonly CardData[] | undefined;

  /** Fails with "Cancel" when the panel is closed without a choice. */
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

  /** The cards that the panel lists. */
  getInventoryCards(): readonly CardData[] {
    return this.view?.cardDatas ?? [];
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    MatSelectViewController: MatSelectViewController;
  }
}
