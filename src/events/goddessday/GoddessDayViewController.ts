import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { GoddessDayController } from './GoddessDayController';
import type { GoddessDayView } from './GoddessDayView';

/** Opens the page with the wheel. */
@viewController('GoddessDayViewController')
export class GoddessDayViewController extends EventPageController<GoddessDayView> {
  protected get rules(): GoddessDayController | undefined {
    return Entry.getController('GoddessDayController');
  }

  /**
   * Opens the page if the player knows the wheel or has reached the maximum number of shells. Otherwise shows a
   * message.
   */
  enter(): void {
    if (this.rules?.knowsWheel || this.rules?.isFull) this.showView();
    else TipsManager.instance?.show('join_sea_tips');
  }
}
