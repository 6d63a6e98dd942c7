import type { Point } from '#engine/math';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GiveCardView } from './GiveCardView';

/** A card of the album close up, from where it can be given to a friend. Whoever opens it sets the fields before. */
@registerClass('GiveCardViewController')
export class GiveCardViewController extends BaseViewController<GiveCardView> {
  /** In the world: the card flies from here and back. */
  animationPosition: Point = { x: 0, y: 0 };
  /** The player has the card. */
  isCardUnlock = true;
  /** Told once, when the view has gone. */
  onViewClose: (() => void) | undefined;

  override viewNeverCame(): void {
    this.viewDidDisappear();
  }

  override viewDidDisappear(): void {
    const told = this.onViewClose;
    this.onViewClose = undefined;
    told?.();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GiveCardViewController: GiveCardViewController;
  }
}
