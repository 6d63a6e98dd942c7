import { EventPageController } from '#activity/kit/EventPageController';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { GoddessDayController } from './GoddessDayController';
import type { GoddessDayView } from './GoddessDayView';

/** Opens the wheel for whoever was shown the way to it. */
@viewController('GoddessDayViewController')
export class GoddessDayViewController extends EventPageController<GoddessDayView> {
  protected get rules(): GoddessDayController | undefined {
    return Entry.getController('GoddessDayController');
  }

  /** Somebody with a full purse need not be shown where shells come from. */
  enter(): void {
    if (this.rules?.isInvited || this.rules?.isFull) this.showView();
    else TipsManager.instance?.show('join_sea_tips');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GoddessDayViewController: GoddessDayViewController;
  }
}
