import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { CandyPopRewardView } from './CandyPopRewardView';

/** Opens the window with the rewards of a house. */
@viewController('CandyPopRewardViewController')
export class CandyPopRewardViewController extends BaseViewController<CandyPopRewardView> {
  /** True if the player has exchanged candies for the big reward since the window was opened. */
  hasExchanged = false;

  /**
   * Opens the window of a house. When it closes, resolves to true if the player has just exchanged candies for the big
   * reward. Resolves to false at once if the house is unknown.
   */
  async popRewardPanelByRoomId(roomId: number): Promise<boolean> {
    if (!Entry.getController('CandyController')?.town.building(roomId)) return false;
    this.hasExchanged = false;
    await showAndWait(this, roomId);
    return this.hasExchanged;
  }
}
