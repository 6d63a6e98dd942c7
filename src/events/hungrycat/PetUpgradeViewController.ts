import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PetUpgradeView } from './PetUpgradeView';

/** The cat has eaten its way to a new level; goes by itself. */
@viewController('PetUpgradeViewController')
export class PetUpgradeViewController extends BaseViewController<PetUpgradeView> {
  /** Resolves when it has gone. */
  showViewWithLevel(level: number): Promise<void> {
    return showAndWait(this, { level });
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PetUpgradeViewController: PetUpgradeViewController;
  }
}
