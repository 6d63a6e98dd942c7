import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import type { FansWarController } from './FansWarController';
import type { FansWarMatchView } from './FansWarMatchView';

/** Opens the page of the fan meeting. */
@viewController('FansWarMatchViewController')
export class FansWarMatchViewController extends EventPageController<FansWarMatchView> {
  protected override readonly earningBoard = 'anywhere';

  protected get rules(): FansWarController | undefined {
    return Entry.getController('FansWarController');
  }

  /**
   * Opens the page. If the player can join the event, but has not joined it yet, opens the window for choosing a
   * character instead.
   */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    if (!this.rules?.isPlayable || this.rules.isParticipated) super.showView(arg, callback);
    else Entry.getController('FansWarOpenViewController')?.showView(undefined, () => callback?.(this));
  }
}
