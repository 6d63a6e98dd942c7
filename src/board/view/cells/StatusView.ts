/*
 * Controls two coloured areas behind an item: one for producers that aren't frozen, one for items
 * with `taskNeed`. Assigning `boardGrid` only updates the picture of the second; which areas are
 * visible changes in `reload()` and `reset()`.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { CustomBGType } from './CustomBGType';

export const CustomStatueSpriteFrame: { readonly [type in CustomBGType]?: string } = {
  [CustomBGType.NORMAL]: 'task_bg',
  [CustomBGType.CHRISTMAS]: 'christmas_task_bg',
};

/** The coloured area behind an item. It marks producers, and items that an order needs. */
export class StatusView extends ChildView {
  /** The look of the cell. A change is visible after the next `refresh()`. */
  curCustomType = CustomBGType.NORMAL;
  private grid: GameBoardGrid | undefined;

  override onInit(): void {
    this.reset();
  }

  get boardGrid(): GameBoardGrid | undefined {
    return this.grid;
  }

  set boardGrid(grid: GameBoardGrid | undefined) {
    this.grid = grid;
    this.refresh();
  }

  refresh(): void {
    const sprite = this.getComponentWithName('task_status', Sprite);
    // Looks without an entry use the `NORMAL` picture: `SKY` gives `task_bg`, while `CHRISTMAS`
    // gives `christmas_task_bg`.
    const name = CustomStatueSpriteFrame[this.curCustomType] ?? CustomStatueSpriteFrame[CustomBGType.NORMAL];
    const frame = name && (sprite?.atlas?.getSpriteFrame(name) ?? this.getSpriteFrameWithName(name));
    if (sprite && frame) sprite.spriteFrame = frame;
  }

  reload(): void {
    const item = this.grid?.isItemValid ? this.grid.item : undefined;
    // Applies a look that was changed since the last refresh, before the area is shown.
    if (item) this.refresh();
    this.setNodeActive('produce_status', !!item && !item.isFrozen && !!this.grid?.isItemProduce);
    // Unlike the producer mark, this one doesn't depend on whether the item is frozen.
    this.setNodeActive('task_status', !!item?.taskNeed);
  }

  reset(): void {
    this.setNodeActive('produce_status', false);
    this.setNodeActive('task_status', false);
  }
}
