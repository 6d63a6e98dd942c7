import { Node } from '#engine/Node';

/**
 * The content of one row in one layer of a table. When the row is no longer visible, the cell can be used for another
 * row.
 */
export class TableViewCell {
  /** Index of the row, or -1 if the cell is unused. */
  repsentedIndex = -1;
  readonly content = new Node('cell');

  addContent(node: Node): void {
    this.content.addChild(node);
  }

  isInvalid(): boolean {
    return this.repsentedIndex === -1;
  }

  /** Called when the cell no longer shows a row. */
  recycle(): void {
    this.onRecycle();
  }

  /** Called when the cell starts to show a row. */
  resue(): void {
    this.prepareForReuse();
  }

  /** Destroys the nodes of the cell. */
  release(): void {
    this.content.destroy();
  }

  protected onRecycle(): void {}

  protected prepareForReuse(): void {}
}
