/*
 * Shows an item's picture at its normal scale and briefly enlarges it on request. `updateView`
 * applies `itemId` and `customScale`, so both have to be set before it is called.
 */
import { explainItem } from '#board/items/explainItem';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

/** The picture of one needed item. A tap explains how to get the item. */
export class TaskItemIcon extends ChildView {
  itemId = '';
  /** 0 for the default size. */
  customScale = 0;
  private shownId = '';

  override onInit(): void {
    this.addClickEventListener(this.boundNode.parent?.getComponent(Button), this.explain);
  }

  updateView(): void {
    const { itemId } = this;
    // Comes before the check for the same item, so a new `customScale` takes effect even if the
    // picture stays.
    this.setNormalView();
    if (this.shownId === itemId) return;
    this.shownId = itemId;
    const sprite = this.boundNode.getComponent(Sprite);
    if (!sprite) return;
    clearPicture(sprite);
    void showPictureWhenLoaded(sprite, async () => loadItemPicture.ask(itemId));
  }

  setNormalView(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    this.boundNode.scale = this.customScale || 1;
  }

  /** Enlarges the picture for a moment. */
  playCompleteAnim(): void {
    const { boundNode: node } = this;
    this.setNormalView();
    // Read after the reset, so that quick repeats do not add up. With a `customScale` of 0.8 the
    // picture jumps to 1 and returns to 0.8, however often this is called.
    const normalScale = node.scale;
    node.scale = normalScale * 1.25;
    tween(node).to(0.3, { scale: normalScale }, { easing: 'backIn' }).start();
  }

  private explain(): void {
    explainItem(this.itemId);
  }
}
