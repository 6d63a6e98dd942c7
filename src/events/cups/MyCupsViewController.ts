import { startGuide } from '#common/guides';
import { hideDuringTransition } from '#common/runDuringTransition';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MyCupsView } from './MyCupsView';

/** The cabinet with the player's trophies; opened with the cup whose trophy is on its way, or with "". */
@registerClass('MyCupsViewController')
export class MyCupsViewController extends BaseViewController<MyCupsView> {
  /** Where a new trophy will stand, in the world. */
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

declare module '#framework/Controllers' {
  interface Controllers {
    MyCupsViewController: MyCupsViewController;
  }
}
