import { ItemHelper } from '#board/items/ItemHelper';
import { Sprite } from '#engine/components/Sprite';
import { ItemDisplay } from './ItemDisplay';

/** An item as one picture. */
export class ItemSprite extends ItemDisplay {
  async reload(itemId: string): Promise<void> {
    const wish = ++this.wish;
    const frame = await ItemHelper.loadItemSprite(itemId);
    const sprite = this.node?.getComponent(Sprite);
    if (sprite?.isValid && wish === this.wish) sprite.spriteFrame = frame;
  }

  clear(): void {
    this.wish++;
    const sprite = this.node?.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = undefined;
  }
}
