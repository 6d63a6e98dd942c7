/*
 * Connects the scratch event's pack window to the controller with its rules, and leaves the rest
 * to the base class.
 */
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { ActivityGiftpackController } from './ActivityGiftpackController';
import type { EventPackController } from './EventPackController';
import { EventPackViewController } from './EventPackViewController';

@registerClass('ActivityGiftpackViewController')
export class ActivityGiftpackViewController extends EventPackViewController {
  /** The cards lie under the offer. */
  protected override readonly ownMasks = 1;

  /**
   * Looked up at each read instead of being stored, so callers must handle undefined.
   */
  get rules(): EventPackController | undefined {
    return Entry.getController(ActivityGiftpackController);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ActivityGiftpackViewController: ActivityGiftpackViewController;
  }
}
