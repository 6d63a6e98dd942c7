import { EventName } from '#framework/GameEnum';
import { BaseMarketComp } from '../market/CardPart';
import type { CardData } from '../records/CardData';
import { breathe, holdBreath } from './breathing';

/** Takes the taps on a missing card, and shows that it is the chosen one. */
export class cardSelect extends BaseMarketComp<'remote/-card/divination/cardselect/prefab/card_select'> {
  private card: CardData | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('btn', () => {
      this.eventManager?.dispatchEvent(EventName.CARD_DIVINATION_SELECT_TARGETCARD, this.card);
    });
  }

  override setCardData(card: CardData): void {
    this.card = card;
  }

  /** Only the chosen card is marked. */
  handleSelectVisual(chosen: CardData | undefined): void {
    const isChosen = chosen !== undefined && chosen.id === this.card?.id;
    const mark = this.getNodeWithName('selectComp');
    this.setNodeActive('selectComp', isChosen);
    if (isChosen) breathe(mark, { scale: 1.04, time: 0.5 });
    else holdBreath(mark);
  }
}
