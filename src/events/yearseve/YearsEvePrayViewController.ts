import type { VisitEnd } from '#activity/Activity';
import { EventPageController } from '#activity/kit/EventPageController';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { TipsManager } from '#framework/views/TipsManager';
import type { YearsEveController } from './YearsEveController';
import type { YearsEvePrayView } from './YearsEvePrayView';

/**
 * Opens the page to exchange signs, if the player has completed a chain of firecrackers. It can also be opened after
 * play has ended.
 */
@viewController('YearsEvePrayViewController')
export class YearsEvePrayViewController extends EventPageController<YearsEvePrayView> {
  protected override readonly until: VisitEnd = 'endOfShow';
  protected override readonly music = AudioPath.PRAYMUSIC;

  protected get rules(): YearsEveController | undefined {
    return Entry.getController('YearsEveController');
  }

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    if (!this.rules?.canVisit(this.until) || this.rules.getCanJoinPrayView()) {
      super.showView(arg, callback);
      return;
    }
    TipsManager.instance?.show('no_enough_banger');
    callback?.(this);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    YearsEvePrayViewController: YearsEvePrayViewController;
  }
}
