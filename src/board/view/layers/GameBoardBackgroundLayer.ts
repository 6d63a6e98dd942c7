import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { backdropColors, CustomBGType } from '../cells/CustomBGType';
import type { GridView } from '../cells/GridView';
import { GameBoardGridLayer } from './GameBoardGridLayer';

const WHITE = 0xffffff;

/** The background of the whole board (the tray), and the backgrounds of its cells. */
export class GameBoardBackgroundLayer extends GameBoardGridLayer {
  private readonly gridViews: GridView[] = [];

  override onInit(): void {
    this.setBoardBGColor(CustomBGType.NORMAL);
  }

  addGridView(gridView: GridView): void {
    this.gridViews.push(gridView);
    this.addGrid(gridView.boundNode);
  }

  gridAt(vector: Point): GridView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.gridAtIndex(index) ?? null);
  }

  gridAtIndex(index: number): GridView | undefined {
    return this.gridViews[index];
  }

  refreshGridAt(vector: Point): void {
    this.gridAt(vector)?.refresh();
  }

  /** Sets the look of the cells. The change is visible after their next refresh. */
  setGridType(type: CustomBGType): void {
    for (const view of this.gridViews) view.curCustomType = type;
  }

  setBoardBGColor(type: CustomBGType): void {
    const tray = this.boundNode.getComponent(Sprite);
    if (!tray) return;
    const { boardData } = this.boardView;
    tray.color = backdropColors[type] ?? Number.parseInt(boardData.getBoardBgColor(), 16);
    // White keeps the colours of the wooden tray's picture. Other colours need the plain picture.
    const frame = tray.atlas?.getSpriteFrame(tray.color === WHITE ? 'tray' : 'tray_plain');
    if (frame) tray.spriteFrame = frame;
    tray.enabled = boardData.getBoardBgEnable();
  }
}
