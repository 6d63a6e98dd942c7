import { BaseView } from '#framework/views/BaseView';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { SingleCardView } from './SingleCardView';

export interface CardOpening {
  readonly cardId: string;
  /** Opened from the list of gifts. */
  readonly isFromList?: boolean;
  /** Of the running season, for one of its cards. */
  activityId?: number | string;
}

/** A popup around one card, which its template holds as "single_card_view". */
export abstract class BaseCardView extends BaseView {
  protected singleCardView: SingleCardView | undefined;
  protected cardData: CardData | undefined;
  protected parameter: CardOpening | undefined;

  abstract addEventListeners(): void;

  override onInit(): void {
    const place = this.getNodeWithName('single_card_view');
    if (place) {
      this.singleCardView = this.newCard();
      this.singleCardView.bindNode(place);
    }
    this.addEventListeners();
  }

  override onOpen(parameter?: CardOpening): void {
    this.parameter = parameter;
    const card = parameter && CardController.instance?.getCardData(parameter.cardId);
    if (parameter && card?.isMatchCard()) parameter.activityId = CardController.instance?.cardActivity?.id ?? '';
    this.upLoad();
  }

  override onClose(): void {
    this.parameter = undefined;
  }

  /** Also after a change of the card. */
  upLoad(): void {
    if (!this.parameter) return;
    this.cardData = CardController.instance?.getCardData(this.parameter.cardId);
    this.singleCardView?.setData(this.cardData);
    void this.singleCardView?.updateCardIconBySelf();
  }

  protected newCard(): SingleCardView {
    return new SingleCardView(this);
  }
}
