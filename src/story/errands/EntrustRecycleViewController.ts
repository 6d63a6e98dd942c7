import type { EntrustData } from '#data/parts/EntrustData';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EntrustRecycleView } from './EntrustRecycleView';

export interface RecycleOffer {
  readonly entrust: EntrustData;
  /** Called when the window has closed, or with false if it could not open. */
  readonly closeFunc?: (hasOpened: boolean) => void;
}

/** Offers a reward in exchange for the player's items of certain item lines. */
@viewController('EntrustRecycleViewController')
export class EntrustRecycleViewController extends BaseViewController<EntrustRecycleView> {
  override showView(data: RecycleOffer, callback?: (controller: this) => void): void {
    Entry.getController('EntrustController')?.trackRecycleShow();
    super.showView(data, (shown) => {
      if (!this.view?.isActive()) data.closeFunc?.(false);
      callback?.(shown);
    });
  }
}
