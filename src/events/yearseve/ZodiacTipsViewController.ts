import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { ZodiacTipsView } from './ZodiacTipsView';

/** Asks before the sign of the year goes for the common gift. */
@viewController('ZodiacTipsViewController')
export class ZodiacTipsViewController extends BaseViewController<ZodiacTipsView> {
  private isSure = false;

  /** However the window closes, only its "yes" is one. */
  async confirm(): Promise<boolean> {
    this.isSure = false;
    await showAndWait(this);
    return this.isSure;
  }

  answer(isSure: boolean): void {
    this.isSure = isSure;
    this.hideView();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ZodiacTipsViewController: ZodiacTipsViewController;
  }
}
