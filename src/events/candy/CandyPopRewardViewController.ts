import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { CandyPopRewardView } from './CandyPopRewardView';

/** Shows what a house of the town has to give. */
@viewController('CandyPopRewardViewController')
export class CandyPopRewardViewController extends BaseViewController<CandyPopRewardView> {
  /** The player has exchanged the big gift of the house that shows. */
  hasExchanged = false;

  /** True when the player went away with the big gift; at once when the town has no such house. */
  async popRewardPanelByRoomId(roomId: number): Promise<boolean> {
    if (!Entry.getController('CandyController')?.town.building(roomId)) return false;
    this.hasExchanged = false;
    await showAndWait(this, roomId);
    return this.hasExchanged;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CandyPopRewardViewController: CandyPopRewardViewController;
  }
}
