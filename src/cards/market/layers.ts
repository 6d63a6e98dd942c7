/*
 * Builds the stack of views that draw one market card, plus a click layer in front of them for the
 * market's own list. Each layer gets its card as `item` and redraws itself in `updateView`. The
 * light depends on the card alone, but the tag layer also asks the market controller about
 * selection and nearness, so it has to be updated again when either changes.
 */
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { energyOf } from '../album/groups/ScrollCardGroupBase';
import type { Layer } from '../album/list/LayeredList';
import { LayerView } from '../album/list/LayerView';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { startPulse, stopPulse } from '../wish/pulse';
import { BaseMarketComp } from './parts';

/** Light that turns behind golden cards. */
export class CardLight extends BaseMarketComp<'remote/-card/market/card_light'> {
  override updateView(): void {
    const light = this.getNodeWithName('guang');
    if (!light) return;
    light.active = this.item?.isGoldCard() ?? false;
    // `updateView` can run many times on the same node. Without this stop, each run on a golden
    // card would add another endless turn, and a light hidden for a plain card would keep turning.
    engine.tweens.stopAllByTarget(light);
    // One full turn in 5 seconds is 72 degrees a second. A whole turn ends at the angle where it
    // began, so the repeats join without a jump.
    if (light.active) tween(light).by(5, { angle: -360 }).repeatForever().start();
  }
}

/** Shows whether a card is selected, and whether its group is nearly complete. */
export class CardTag extends BaseMarketComp<'remote/-card/market/card_tag'> {
  override updateView(): void {
    const { item: card } = this;
    const market = Entry.getController('MarketViewController');
    if (!card || !market) return;
    const nearness = market.nearnessOf(card);
    const isChosen = market.selectDatas.includes(card);
    this.setNodeActive('label_best', nearness === 'best');
    this.setNodeActive('label_better', nearness === 'better');
    this.setNodeActive('tag_layer', !isChosen);
    this.setNodeActive('select', isChosen);
    const selectionMark = this.getNodeWithName('select');
    if (isChosen) startPulse(selectionMark, { scale: 1.05, time: 0.47 });
    else stopPulse(selectionMark);
    this.setText('reward_label', energyOf(CardController.instance?.getGroupData(card.groupId)));
  }

  /** Marks the card as just bought. */
  showNew(): void {
    // These are nodes that `updateView` switches on, so a later `updateView` can bring them back.
    // Call this after the last update.
    for (const name of ['tag_layer', 'select', 'reward'] as const) this.setNodeActive(name, false);
    this.setNodeActive('new_tag', true);
  }
}

export class CardClick extends LayerView<CardData> {
  clickCall: ((card: CardData) => void) | undefined;

  override onInit(): void {
    // The card is looked up at the time of the click, so a view that has been given another `item`
    // reports the current one.
    this.addClickEventListener(this.boundNode, () => {
      if (this.item) this.clickCall?.(this.item);
    });
  }

  override updateView(): void {}
}

/** Layers of a card in the market, from back to front. */
export const cardLayers: readonly Layer<CardData>[] = [
  { template: 'card_light', view: CardLight },
  { template: 'card_content', view: BaseMarketComp },
  { template: 'card_icon', view: BaseMarketComp },
  { template: 'card_index', view: BaseMarketComp },
  { template: 'card_name', view: BaseMarketComp },
  { template: 'card_tag', view: CardTag },
];
/**
 * Index of `card_tag`: 6 layers give 5. It holds for `marketLayers` too, because the click layer
 * is appended behind it. A new layer after `card_tag` would break it.
 */
export const TAG_LAYER = cardLayers.length - 1;
export const marketLayers: readonly Layer<CardData>[] = [...cardLayers, { template: 'card_click', view: CardClick }];
