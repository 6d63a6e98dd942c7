import { BoardController } from '#board/registry/BoardController';
import { viewController } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { ViewManager } from '#framework/views/ViewManager';
import { DoubleBetViewController } from '#shell/doublebet/DoubleBetViewController';

/**
 * Lets the player spend double power in the kitchen. The window can open automatically when timed orders are unlocked.
 */
@viewController('ChefDoubleBetViewController')
export class ChefDoubleBetViewController extends DoubleBetViewController {
  override readonly powerType = ResourceType.ChefPower;

  override onGameStart(): void {
    super.onGameStart();
    Entry.getManager(EventManager)?.addListener(EventName.CHEF_LIMITED_TASK_UNLOCK, () => this.tryPopup(), this);
  }

  override isBoardViewTop(): boolean {
    const views = Entry.getManager(ViewManager);
    return BoardController.isInChefBoard() && !views?.showingMaskCount && !views?.hadViewOpening;
  }
}
