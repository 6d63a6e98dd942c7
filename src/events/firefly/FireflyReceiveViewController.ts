import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FireflyReceiveView } from './FireflyReceiveView';

export enum FireflyReceiveViewType {
  FailedView = 0,
  WinView = 1,
}

/** What a match has paid, as the server's answer names it: bundles, or "". */
export interface ReceivedPrize {
  readonly viewType: FireflyReceiveViewType;
  readonly groupReward: string;
  readonly rankReward: string;
}

@viewController('FireflyReceiveViewController')
export class FireflyReceiveViewController extends BaseViewController<FireflyReceiveView> {
  override viewWillDisappear(): void {
    this.view?.takeHome();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    FireflyReceiveViewController: FireflyReceiveViewController;
  }
}
