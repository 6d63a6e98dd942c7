import { loadItemSprite } from '#board/items/itemPictures';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

const HINT_OPACITY = 120;
const FULL_OPACITY = 255;

/** A slot for one ingredient of a machine. */
export class MachineItemView extends ChildView {
  /** Id of the ingredient in this slot. undefined if the slot is empty or shows a hint. */
  itemId: string | undefined;
  private shownItemId: string | undefined;
  private growing: Tween<Node> | undefined;

  /** Shows an ingredient that was just put in, with an animation. */
  addItem(itemId: string): void {
    if (this.itemId === itemId) return;
    this.setItem(itemId);
    const item = this.getNodeWithName('item');
    if (!item) return;
    item.scale = 0;
    this.growing = tween(item).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
  }

  setItem(itemId: string): void {
    this.itemId = itemId;
    this.showItem(itemId, FULL_OPACITY);
  }

  /** Shows the missing second ingredient as a hint. */
  setVirtualItem(itemId: string): void {
    this.itemId = undefined;
    this.showItem(itemId, HINT_OPACITY);
  }

  clearItem(): void {
    this.itemId = undefined;
    this.showItem(undefined, FULL_OPACITY);
  }

  private showItem(itemId: string | undefined, opacity: number): void {
    this.growing?.stop();
    const item = this.getNodeWithName('item');
    if (item) item.scale = 1;
    this.setNodeActive('item', itemId !== undefined);
    this.setNodeActive('icon_plus', itemId === undefined);
    this.setNodeActive('icon_remove', this.itemId !== undefined);
    const veil = item?.getComponent(Opacity);
    if (veil) veil.opacity = opacity;
    const sprite = item?.getComponent(Sprite);
    if (sprite && itemId && itemId !== this.shownItemId)
      void showPictureWhenLoaded(sprite, () => loadItemSprite(itemId));
    this.shownItemId = itemId;
  }
}
