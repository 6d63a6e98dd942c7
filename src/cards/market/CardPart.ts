import { SpriteAtlas } from '#engine/assets/assets';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { ChildView } from '#framework/views/ChildView';
import { showFace } from '../art/face';
import type { CardData } from '../records/CardData';

/** One piece of a card. Its host stacks all pieces of a kind in a layout of their own, so that they line up. */
export class BaseMarketComp<Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  setCardData(card: CardData): void {
    showFace(this.boundNode, card, this.getAssetWithName('card_content', SpriteAtlas));
  }
}
