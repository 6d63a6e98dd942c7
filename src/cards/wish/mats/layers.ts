/*
 * Defines the layers from which a card in the list of spare cards is built. The background, top
 * and count layers change their look when a card has more than one spare copy. The selection layer
 * passes taps to the parent `MatSelectView` and reads from its `choice` how often the card is
 * selected.
 */
import { Sprite } from '#engine/components/Sprite';
import type { Layer } from '../../album/list/LayeredList';
import { LayerView } from '../../album/list/LayerView';
import { BaseMarketComp } from '../../market/parts';
import type { CardData } from '../../records/CardData';
import type { MatSelectView } from '../MatSelectView';
import { startPulse, stopPulse } from '../pulse';
import { countSpares } from './spareCards';

/**
 * A card with `count` 3 has two spares and passes; `count` 2 leaves one spare and does not.
 */
const hasSeveralSpares = (card: CardData | undefined): boolean => card !== undefined && countSpares(card) > 1;

/** Background of a card. If there are several spare copies, a second card is visible behind it. */
class CardMatContentView extends BaseMarketComp {
  override updateView(): void {
    super.updateView();
    this.setNodeActive('inclined_bg', hasSeveralSpares(this.item));
    const behind = this.getComponentWithName('inclined_bg', Sprite);
    // Copies the frame that `bg` has at this moment, so this must stay after anything that changes
    // `bg`.
    if (behind) behind.spriteFrame = this.getComponentWithName('bg', Sprite)?.spriteFrame;
  }
}

class CardMatTopView extends BaseMarketComp {
  override updateView(): void {
    super.updateView();
    this.setNodeActive('tag_count', hasSeveralSpares(this.item));
  }
}

class CardMatCountView extends BaseMarketComp {
  override updateView(): void {
    this.setNodeActive('count', hasSeveralSpares(this.item));
    if (this.item) this.setText('count', countSpares(this.item));
  }
}

/** Receives taps on a card, and shows how many copies are selected. */
export class CardMatSelectView extends LayerView<CardData> {
  override onInit(): void {
    this.addClickEventListenerByName('btn', () => {
      if (this.item) this.panel.choose(this.item);
    });
  }

  override updateView(): void {
    // A layer without a card counts as selected 0 times, which hides the mark and stops its pulse.
    const times = this.item ? this.panel.choice.timesChosen(this.item) : 0;
    this.setNodeActive('matSelectComp', times > 0);
    this.setText('selected_num', `×${times}`);
    const mark = this.getNodeWithName('selectSp');
    if (times > 0) startPulse(mark, { scale: 1.04, time: 0.5 });
    else stopPulse(mark);
  }

  private get panel(): MatSelectView {
    // The cast is not checked at run time, so this layer works only below a parent that has
    // `choose` and `choice`.
    return this.parentView as MatSelectView;
  }
}

/** Layers of a card, from back to front. */
export const matLayers: readonly Layer<CardData>[] = [
  { template: 'card_content', view: CardMatContentView, scale: 0.65 },
  { template: 'card_icon', view: BaseMarketComp, scale: 0.65 },
  { template: 'card_name', view: BaseMarketComp, scale: 0.65 },
  { template: 'card_index', view: BaseMarketComp, scale: 0.65 },
  { template: 'card_top02', view: CardMatTopView, scale: 0.65 },
  { template: 'card_count', view: CardMatCountView, scale: 0.65 },
  { template: 'card_select', view: CardMatSelectView, scale: 0.8 },
];
/**
 * Index of `card_select`, which is 6 with these seven layers. That entry must stay last.
 */
export const SELECTION_LAYER = matLayers.length - 1;
