import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardData } from '../records/CardData';
import type { GiveCardView } from './GiveCardView';

/** Controls the enlarged view of a card. Open it with `showCard`. */
@registerClass('GiveCardViewController')
export class GiveCardViewController extends BaseViewController<GiveCardView> {
  /** Position of the card in the album, in world coordinates. The card moves from this position and back to it. */
  animationPosition: Point = { x: 0, y: 0 };
  /** True if the player owns the card. */
  isCardUnlock = true;
  onViewClose: (() => void) | undefined;

  /**
   * Enlarges a card that the album shows at `from`. Calls `onClose` once, when the window has closed or could not open.
   */
  showCard(card: CardData, from: Point, onClose: () => void): void {
    this.animationPosition = from;
    this.isCardUnlock = !card.isLocked();
    this.showView({ cardId: card.id, isFromList: false });
    // Set only after `showView`, because `showView` can still call the callback of the previous card.
    this.onViewClose = onClose;
  }

  override viewDidNotAppear(): void {
    this.viewDidDisappear();
  }

  override viewDidDisappear(): void {
    const callback = this.onViewClose;
    this.onViewClose = undefined;
    callback?.();
  }
}
