/*
 * Draws the item of one warehouse slot and animates the answer to a tap on it. The slot list
 * assigns `itemData` and then calls `updateView()`, which reloads the picture if the item id has
 * changed. Both animations act on the inner node `content`, so they don't disturb the position
 * that the list gives to the bound node.
 */
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import type { BaseItem } from '../../items/BaseItem';
import { ItemSprite } from '../../view/items/ItemSprite';

const SWING_WIDTH = 10;
const STEP_SECONDS = 0.07;

/** The item in a slot of the warehouse window. */
export class WareItem extends ChildView {
  itemData: BaseItem | undefined;
  private readonly picture = new ItemSprite(this);
  private shownId: string | undefined;
  private rocking = false;

  override onInit(): void {
    const content = this.getNodeWithName('content');
    if (content) this.picture.bindNode(content);
  }

  updateView(): void {
    const itemId = this.itemData?.itemId;
    if (itemId === this.shownId) return;
    this.shownId = itemId;
    this.picture.clear();
    if (itemId) this.picture.reload(itemId);
  }

  /** Shrinks the item until it disappears, because the player has chosen it. */
  async playPickAnimation(): Promise<void> {
    const content = this.getNodeWithName('content');
    if (!content) return;
    playSound(AudioPath.CHOOSE);
    await tween(content)
      .to(0.06, { scale: 1.15 }, { easing: 'quadOut' })
      .to(0.1, { scale: 0 }, { easing: 'quadIn' })
      .finished();
    // The node is reused for the next item of this slot, which would stay invisible at scale 0.
    content.scale = 1;
  }

  /** Shakes the item, because the board has no space for it. */
  playRockAnim(): void {
    const content = this.getNodeWithName('content');
    // A second shake started in mid-swing would read a shifted `x` and leave the item off centre
    // for good.
    if (!content || this.rocking) return;
    this.rocking = true;
    const { x } = content;
    tween(content)
      .to(STEP_SECONDS, { x: x + SWING_WIDTH })
      .to(STEP_SECONDS, { x: x - SWING_WIDTH })
      .repeat(3)
      .to(STEP_SECONDS, { x })
      .call(() => {
        this.rocking = false;
      })
      .start();
  }
}
