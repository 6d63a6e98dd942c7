/*
 * Guards the way to the page on which signs are exchanged. If a visit is possible but the player
 * may not join yet, a tip appears in place of the page.
 */
import type { VisitEnd } from '#activity/Activity';
import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { TipsManager } from '#framework/views/TipsManager';
import type { YearsEveController } from './YearsEveController';
import type { YearsEvePrayView } from './YearsEvePrayView';

/**
 * Opens the page on which zodiac signs are exchanged, also after play has ended. The player must have completed a chain
 * of firecrackers.
 */
@viewController('YearsEvePrayViewController')
export class YearsEvePrayViewController extends EventPageController<YearsEvePrayView> {
  protected override readonly until: VisitEnd = 'endOfShow';
  protected override readonly music = AudioPath.PRAYMUSIC;

  protected get rules(): YearsEveController | undefined {
    return Entry.getController('YearsEveController');
  }

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    // The tip is only for a player who could visit otherwise. If the rules are missing or rule out
    // a visit, the base class handles the call.
    if (!this.rules?.canVisit(this.until) || this.rules.getCanJoinPrayView()) {
      super.showView(arg, callback);
      return;
    }
    TipsManager.instance?.show('no_enough_banger');
    // Called although no page opens, so that a caller waiting for it can continue.
    callback?.(this);
  }
}
