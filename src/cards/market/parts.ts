import { SpriteAtlas } from '#engine/assets/assets';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { LayerView } from '../album/list/LayerView';
import { showFace } from '../art/face';
import type { CardData } from '../records/CardData';

/** Shows one part of a card, such as its picture or name. */
export class BaseMarketComp<Template extends keyof PrefabNodes = never> extends LayerView<CardData, Template> {
  override updateView(): void {
    if (this.item) showFace(this.boundNode, this.item, this.getAssetWithName('card_content', SpriteAtlas));
  }
}
