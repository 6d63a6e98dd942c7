/*
 * Arranges the nodes of the cells with a grid `Layout`, and lists them in the order in which they
 * were added.
 */
import { Layout, LayoutType } from '#engine/components/Layout';
import type { Size } from '#engine/math';
import type { Node } from '#engine/Node';
import { GameBoardLayer } from './GameBoardLayer';

/** Base class of layers that contain views for the cells. */
export abstract class GameBoardGridLayer extends GameBoardLayer {
  readonly grids: Node[] = [];

  resizeCell(cell: Size, columns: number, spacing = 0, padding = 0): void {
    const layout = this.boundNode.getComponent(Layout) ?? this.boundNode.addComponent(Layout);
    layout.type = LayoutType.Grid;
    layout.cellWidth = cell.width;
    layout.cellHeight = cell.height;
    layout.columns = columns;
    layout.spacingX = spacing;
    layout.spacingY = spacing;
    layout.padding = { left: padding, right: padding, top: padding, bottom: padding };
    // Board coordinates start at the lower left corner, so the first row of nodes must be at the
    // bottom.
    layout.bottomToTop = true;
  }

  /**
   * Cells must be added row by row from the bottom, because views are looked up at index x + y *
   * width.
   */
  addGrid(node: Node): void {
    this.boundNode.addChild(node);
    this.grids.push(node);
  }
}
