import { PrefUtils } from '#framework/PrefUtils';
import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import type { CardSelectView } from './CardSelectView';

const KEY = 'local_wish_card';

/** Lets the player choose the card to wish for, and remembers it. */
@registerClass('CardSelectViewController')
export class CardSelectViewController extends BaseViewController<CardSelectView> {
  private chosen: CardData | undefined;

  /** The id of the card that is wished for, or "". One that has come, or whose season is over, is forgotten. */
  get localWishCard(): string {
    const id = PrefUtils.getString(KEY);
    if (id && !this.canWishFor(CardController.instance?.getCardData(id))) this.localWishCard = '';
    return PrefUtils.getString(KEY);
  }

  set localWishCard(id: string) {
    PrefUtils.setString(KEY, id);
  }

  get wishedCard(): CardData | undefined {
    return CardController.instance?.getCardData(this.localWishCard);
  }

  /** Fails with "Cancel" when the panel is closed without a choice. */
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

declare module '#framework/Controllers' {
  interface Controllers {
    CardSelectViewController: CardSelectViewController;
  }
}
