import type { Point } from '#engine/math';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GiveCardView } from './GiveCardView';

/** Opens the enlarged view of a card. Set `animationPosition` and `isCardUnlock` before calling `showView`. */
@registerClass('GiveCardViewController')
export class GiveCardViewController extends BaseViewController<GiveCardView> {
  /** Position of the card in the album, in world coordinates. The card moves from this position and back to it. */
  animationPosition: Point = { x: 0, y: 0 };
  /** True if the player owns the card. */
  isCardUnlock = true;
  /** Called once when the window has closed or could not open. */
  onViewClose: (() => void) | undefined;

  override viewNeverCame(): void {
    this.viewDidDisappear();
  }

  override viewDidDisappear(): void {
    const callback = this.onViewClose;
    this.onViewClose = undefined;
    callback?.();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GiveCardViewController: GiveCardViewController;
  }
}
