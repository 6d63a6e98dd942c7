/*
 * Draws one cell's background by choosing a picture and a colour from its look and its
 * coordinates, so that neighbouring cells alternate like a chessboard. Assigning `boardGrid` draws
 * at once, while a new look or new `gridColors` waits for the next `refresh()`.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { Sprite } from '#engine/components/Sprite';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { CustomBGType, customBGArray } from './CustomBGType';

const WHITE = 0xffffff;

/** The background of one cell. */
export class GridView extends ChildView {
  /** The look of the cell. A change is visible after the next `refresh()`. */
  curCustomType = CustomBGType.NORMAL;
  private grid: GameBoardGrid | undefined;

  constructor(
    parentView: BaseView,
    /** The two colours of the board's cells, as six hexadecimal digits. */
    public gridColors: readonly string[] = [],
  ) {
    super(parentView);
  }

  get boardGrid(): GameBoardGrid | undefined {
    return this.grid;
  }

  set boardGrid(grid: GameBoardGrid | undefined) {
    this.grid = grid;
    this.refresh();
  }

  refresh(): void {
    const sprite = this.node?.getComponent(Sprite);
    const look = customBGArray.find(({ TYPE }) => TYPE === this.curCustomType);
    if (!sprite || !look || !this.grid) return;
    const { x, y } = this.grid.vector;
    const odd = (x + y) % 2;
    const name = odd ? look.NAME2 : look.NAME1;
    const frame = sprite.atlas?.getSpriteFrame(name) ?? this.getSpriteFrameWithName(name);
    if (frame) sprite.spriteFrame = frame;
    // `tints` holds the even colour first, but the board's own colours are read the other way
    // round: cell (2, 3) has the sum 5, so `odd` is 1 and it takes `tints[1]` or else
    // `gridColors[0]`.
    sprite.color = look.tints?.[odd] ?? this.ownColor(1 - odd);
  }

  private ownColor(index: number): number {
    const color = this.curCustomType === CustomBGType.NORMAL ? this.gridColors[index] : undefined;
    return color ? Number.parseInt(color, 16) : WHITE;
  }
}
