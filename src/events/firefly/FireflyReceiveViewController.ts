import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FireflyReceiveView } from './FireflyReceiveView';

export enum FireflyReceiveViewType {
  FailedView = 0,
  WinView = 1,
}

/**
 * The reward of a match. `groupReward` is for the result of the team, `rankReward` for the place of the player in the
 * team. Both are ids of reward bundles, or "" if there is none.
 */
export interface ReceivedReward {
  readonly viewType: FireflyReceiveViewType;
  readonly groupReward: string;
  readonly rankReward: string;
}

@viewController('FireflyReceiveViewController')
export class FireflyReceiveViewController extends BaseViewController<FireflyReceiveView> {
  override viewWillDisappear(): void {
    this.view?.animateRewards();
  }
}
