import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PassCardUpgradeView } from './PassCardUpgradeView';

/** Opens a window that announces a new level of a pass. It closes automatically. */
@viewController('PassCardUpgradeViewController')
export class PassCardUpgradeViewController extends BaseViewController<PassCardUpgradeView> {
  /** Announces a new level. Resolves when the window has closed. */
  showViewWithLevel(level: number): Promise<void> {
    return showAndWait(this, level);
  }
}
