import { SpriteAtlas } from '#engine/assets/assets';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { LayerView } from '../album/list/LayerView';
import { showFace } from '../art/face';
import type { CardData } from '../records/CardData';

/** One piece of a card's face. All pieces of a kind lie in a layer of their own, so that they line up. */
export class BaseMarketComp<Template extends keyof PrefabNodes = never> extends LayerView<CardData, Template> {
  override updateView(): void {
    if (this.item) showFace(this.boundNode, this.item, this.getAssetWithName('card_content', SpriteAtlas));
  }
}
