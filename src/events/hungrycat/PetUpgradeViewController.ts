import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PetUpgradeView } from './PetUpgradeView';

/** Shows the new level of the cat's pass, then closes automatically. */
@viewController('PetUpgradeViewController')
export class PetUpgradeViewController extends BaseViewController<PetUpgradeView> {
  /** Opens the window. Resolves when it has closed. */
  showViewWithLevel(level: number): Promise<void> {
    return showAndWait(this, { level });
  }
}
