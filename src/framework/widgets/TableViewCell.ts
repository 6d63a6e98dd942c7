import { Node } from '#engine/Node';

/** One row's piece in one layer of a table; recycled when it leaves the screen. */
export class TableViewCell {
  /** The row it shows; -1 while it shows none. */
  repsentedIndex = -1;
  readonly content = new Node('cell');

  addContent(node: Node): void {
    this.content.addChild(node);
  }

  isInvalid(): boolean {
    return this.repsentedIndex === -1;
  }

  /** It has left the screen. */
  recycle(): void {
    this.onRecycle();
  }

  /** It has just been placed for a row that it did not show before. */
  resue(): void {
    this.prepareForReuse();
  }

  /** Ends a cell that its table will not use again. */
  release(): void {
    this.content.destroy();
  }

  protected onRecycle(): void {}

  protected prepareForReuse(): void {}
}
