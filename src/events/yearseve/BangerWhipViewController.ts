import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { BangerWhipView } from './BangerWhipView';
import type { YearsEveController } from './YearsEveController';

/** Opens the page with the chain of firecrackers. */
@viewController('BangerWhipViewController')
export class BangerWhipViewController extends EventPageController<BangerWhipView> {
  protected get rules(): YearsEveController | undefined {
    return Entry.getController('YearsEveController');
  }

  /** Opens the page automatically. `onShown` is called only if it has opened. */
  popView(onShown: () => void): void {
    if (this.rules?.isPlayable) this.showView(undefined, () => this.view?.isActive() && onShown());
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }
}
