/*
 * Rebuilds the whole window at each opening and reports the cards to the rest of the game only
 * when it closes. The cards are kept in between, because `onClose` gets no argument.
 */
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { CardTag, cardLayers } from './layers';

/**
 * Shows one to three cards that the player has bought. They are drawn in layers: one row with all pictures, one with
 * all names, and so on.
 */
@registerClass('BuyCardView')
export class BuyCardView extends BaseView<'remote/-card/market/buy_card_view'> {
  private cards: readonly CardData[] = [];
  private rows: readonly Node[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('get_btn', () => this.viewController?.hideView());
  }

  override onOpen(cards: readonly CardData[] = []): void {
    this.cards = cards;
    playSound(AudioPath.WILD_CARD_SHOW);
    // Loops over a copy, so that a view can leave `childViews` while it is destroyed. The views
    // and rows of the previous opening must go first, or old cards would remain beside the new
    // ones.
    for (const child of [...this.childViews]) child.vm_destroy();
    this.childViews.length = 0;
    for (const row of this.rows) row.destroy();
    this.rows = cardLayers.flatMap(({ template, view: View }) => {
      const [row, piece] = [this.getPrefabWithName('layout_node'), this.getPrefabWithName(template)];
      // A layer without its prefab is left out, and the other layers still appear.
      if (!row || !piece) return [];
      const node = instantiate(row);
      this.getNodeWithName('cards')?.addChild(node);
      for (const card of cards) {
        const view = new View(this);
        view.bindNode(instantiate(piece));
        node.addChild(view.boundNode);
        view.setData(card);
        if (view instanceof CardTag) view.showNew();
      }
      return [node];
    });
  }

  override onClose(): void {
    for (const { groupId, id: cardId } of this.cards) {
      this.eventManager?.dispatchEvent(EventName.CARD_VIEW_UPDATE, { groupId, cardId });
    }
    // Runs once after all cards are announced, not once for each card.
    CardController.instance?.checkGroupCardAllGet();
  }
}
