import { explainItem } from '#board/items/explainItem';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { Logger } from '#framework/Logger';
import { ChildView } from '#framework/views/ChildView';

/** The picture of one wanted thing; a tap explains how to get it. */
export class TaskItemIcon extends ChildView {
  itemId = '';
  /** 0 for the usual size. */
  customScale = 0;
  private shownId = '';

  override onInit(): void {
    this.addClickEventListener(this.boundNode.parent?.getComponent(Button), this.explain);
  }

  updateView(): void {
    this.setNormalView();
    if (this.shownId === this.itemId) return;
    this.shownId = this.itemId;
    const sprite = this.boundNode.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = undefined;
    void this.load(this.itemId);
  }

  setNormalView(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    this.boundNode.scale = this.customScale || 1;
  }

  /** The thing has arrived: it swells and settles. */
  playCompleteAnim(): void {
    const { boundNode: node } = this;
    this.setNormalView();
    const rest = node.scale;
    node.scale = rest * 1.25;
    tween(node).to(0.3, { scale: rest }, { easing: 'backIn' }).start();
  }

  /** The slot may have been given to another thing meanwhile. */
  private async load(itemId: string): Promise<void> {
    try {
      const frame = await loadItemPicture.ask(itemId);
      const sprite = this.node?.getComponent(Sprite);
      if (sprite && frame && itemId === this.itemId) sprite.spriteFrame = frame;
    } catch (error) {
      this.shownId = '';
      Logger.error(`The picture of item ${itemId} did not come.`, error);
    }
  }

  private explain(): void {
    explainItem(this.itemId);
  }
}
