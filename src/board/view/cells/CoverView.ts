import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemState } from '#board/items/ItemDefine';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { tween, tweens } from '#engine/Tween';
import { BoardType } from '#framework/constants/BoardType';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';

/**
 * The cover of an item: ice if the item is sealed, or a box if it is hidden. On the chef's board, the box is a dish
 * with a dome.
 */
export class CoverView extends ChildView {
  boardGrid: GameBoardGrid | undefined;
  /** Set this before `bindNode()`, which chooses the pictures for the board. */
  boardType = BoardType.MAIN;

  override onInit(): void {
    this.reset();
    this.updateTexture();
  }

  reload(): void {
    const grid = this.boardGrid;
    const state = !grid || grid.isEmpty || grid.isMachine ? ItemState.Normal : grid.item?.state;
    this.setNodeActive('box', state === ItemState.Invisible);
    this.setNodeActive('vine', state === ItemState.Sealed);
  }

  /** Squeezes the cover for a moment, because the player has touched an item that can't be moved. */
  playLockedAnimation(): void {
    const { boundNode: node } = this;
    tweens.stopAllByTarget(node);
    node.scale = 1;
    tween(node)
      .to(0.07, { scaleX: 1.06, scaleY: 0.93 }, { easing: 'quadOut' })
      .to(0.16, { scale: 1 }, { easing: 'backOut' })
      .start();
    playSound(AudioPath.ITEM_PUT);
  }

  reset(): void {
    this.setNodeActive('box', false);
    this.setNodeActive('vine', false);
  }

  /** Sets the pictures of the box and the ice for this board. */
  updateTexture(): void {
    const [box, vine] = this.pictureNames();
    if (box) this.getComponentWithName('box', Sprite)?.setFrameByName(box);
    this.getComponentWithName('vine', Sprite)?.setFrameByName(vine);
    if (this.boardType !== BoardType.CHEF && this.boardType !== BoardType.AUTUMN) return;
    const widget = this.getComponentWithName('vine', Widget);
    if (widget) widget.bottom = 0;
  }

  private pictureNames(): readonly [box: string | undefined, vine: string] {
    if (this.boardType === BoardType.CHEF) return ['chef_invisible', 'chef_sealed'];
    if (this.boardType === BoardType.AUTUMN) return [undefined, 'autumn_cover'];
    if (this.boardType !== BoardType.CUP) return ['invisible', 'sealed'];
    const cup = PlayerManager.instance?.userData.cupData?.curCupId ?? '';
    return [`cup_invisible_${cup}`, `cup_sealed_${cup}`];
  }
}
