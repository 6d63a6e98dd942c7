import { BaseView } from '#framework/views/BaseView';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { SingleCardView } from './SingleCardView';

export interface CardOpening {
  readonly cardId: string;
  readonly isFromList?: boolean;
  /** Id of the current event run, if the card belongs to a season. */
  activityId?: number | string;
}

/** Base class of windows that show one card, in their node "single_card_view". */
export abstract class BaseCardView extends BaseView {
  protected singleCardView: SingleCardView | undefined;
  protected cardData: CardData | undefined;
  protected parameter: CardOpening | undefined;

  abstract addEventListeners(): void;

  override onInit(): void {
    const node = this.getNodeWithName('single_card_view');
    if (node) {
      this.singleCardView = this.createCard();
      this.singleCardView.bindNode(node);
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

  /** Reads the card from the save again and shows it. */
  upLoad(): void {
    if (!this.parameter) return;
    this.cardData = CardController.instance?.getCardData(this.parameter.cardId);
    this.singleCardView?.setData(this.cardData);
    void this.singleCardView?.updateCardIconBySelf();
  }

  protected createCard(): SingleCardView {
    return new SingleCardView(this);
  }
}
