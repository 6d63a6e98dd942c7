import { EventName } from '#framework/constants/GameEnum';
import { LayerView } from '../album/list/LayerView';
import type { CardData } from '../records/CardData';
import { startPulse, stopPulse } from './pulse';

/** Receives taps on a missing card, and marks it if it is selected. */
export class cardSelect extends LayerView<CardData, 'remote/-card/divination/cardselect/prefab/card_select'> {
  override onInit(): void {
    this.addClickEventListenerByName('btn', () => {
      this.eventManager?.dispatchEvent(EventName.CARD_DIVINATION_SELECT_TARGETCARD, this.item);
    });
  }

  override updateView(): void {}

  /** Shows this card as selected if it is `chosen`. Otherwise shows it as not selected. */
  handleSelectVisual(chosen: CardData | undefined): void {
    const isChosen = chosen !== undefined && chosen.id === this.item?.id;
    const mark = this.getNodeWithName('selectComp');
    this.setNodeActive('selectComp', isChosen);
    if (isChosen) startPulse(mark, { scale: 1.04, time: 0.5 });
    else stopPulse(mark);
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CARD_DIVINATION_SELECT_TARGETCARD]: CardData | undefined;
  }
}
