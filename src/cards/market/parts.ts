import { SpriteAtlas } from '#engine/assets/assets';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { LayerView } from '../album/list/LayerView';
import { showFace } from '../art/face';
import type { CardData } from '../records/CardData';

/** Base class for the parts of a card in the market. All parts of the same kind are in one layer. */
export class BaseMarketComp<Template extends keyof PrefabNodes = never> extends LayerView<CardData, Template> {
  override updateView(): void {
    if (this.item) showFace(this.boundNode, this.item, this.getAssetWithName('card_content', SpriteAtlas));
  }
}
