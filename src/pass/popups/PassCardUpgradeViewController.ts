import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PassCardUpgradeView } from './PassCardUpgradeView';

/** Announces a new level of a pass, and goes by itself. */
@viewController('PassCardUpgradeViewController')
export class PassCardUpgradeViewController extends BaseViewController<PassCardUpgradeView> {
  /** Resolves when it has gone. */
  showViewWithLevel(level: number): Promise<void> {
    return showAndWait(this, level);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PassCardUpgradeViewController: PassCardUpgradeViewController;
  }
}
