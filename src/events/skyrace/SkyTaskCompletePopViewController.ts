import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { DoneTasks, SkyTaskCompletePopView } from './SkyTaskCompletePopView';

@viewController('SkyTaskCompletePopViewController')
export class SkyTaskCompletePopViewController extends BaseViewController<SkyTaskCompletePopView> {
  private gone: (() => void) | undefined;

  /** Ends when the player has seen them, or they could not be shown. */
  tell(done: DoneTasks): Promise<void> {
    this.end();
    return new Promise((resolve) => {
      this.gone = resolve;
      this.showView(done, () => this.isViewVisible || this.end());
    });
  }

  override viewDidDisappear(): void {
    this.end();
  }

  private end(): void {
    this.gone?.();
    this.gone = undefined;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SkyTaskCompletePopViewController: SkyTaskCompletePopViewController;
  }
}
