import { startGuide } from '#common/guides';
import { hideDuringTransition } from '#common/runDuringTransition';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MyCupsView } from './MyCupsView';

/**
 * Opens the cabinet with the player's trophies. If a new trophy is being moved there, the argument of `showView()` has
 * the `cupId` of this trophy.
 */
@registerClass('MyCupsViewController')
export class MyCupsViewController extends BaseViewController<MyCupsView> {
  /** Returns the world position of the new trophy in the cabinet. */
  getAnimationPoint(): Point | undefined {
    return this.view?.animationPoint;
  }

  leave(): void {
    void hideDuringTransition(this, (hidden) => this.hideView(hidden));
  }

  override viewDidDisappear(): void {
    startGuide('checkCupUnlockGuide');
  }
}
