import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import type { CardSelectView } from './CardSelectView';

const WISHED_CARD_KEY = 'local_wish_card';

/** Lets the player select the card to wish for, and stores the selection on the device. */
@registerClass('CardSelectViewController')
export class CardSelectViewController extends BaseViewController<CardSelectView> {
  private chosen: CardData | undefined;

  /** Id of the card to wish for, or "". Cleared if the player has got the card or its season is over. */
  get localWishCard(): string {
    const id = PrefUtils.getString(WISHED_CARD_KEY);
    if (id && !this.canWishFor(CardController.instance?.getCardData(id))) this.localWishCard = '';
    return PrefUtils.getString(WISHED_CARD_KEY);
  }

  set localWishCard(id: string) {
    PrefUtils.setString(WISHED_CARD_KEY, id);
  }

  get wishedCard(): CardData | undefined {
    return CardController.instance?.getCardData(this.localWishCard);
  }

  /**
   * Lets the player select a card to wish for, and resolves with it. Rejects with "Cancel" if the window was closed
   * without a selection.
   */
  async trySelectTargetCard(): Promise<CardData> {
    this.chosen = undefined;
    if (this.view?.isOutdated) this.destroyView();
    await showAndWait(this);
    if (!this.chosen) throw PromiseError.errorWith('Cancel');
    return this.chosen;
  }

  confirm(card: CardData): void {
    this.localWishCard = card.id;
    this.chosen = card;
    this.hideView();
  }

  private canWishFor(card: CardData | undefined): boolean {
    return card?.isLocked() === true && (card.isMainCard() || card.matchId === CardController.instance?.curMatchId);
  }
}
