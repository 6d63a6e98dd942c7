import type { Node } from '#engine/Node';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import type { BasePassCardItems } from './BasePassCardItems';

/* Cells of the list of levels. One row has additional space below its content, for a large button. */

export abstract class RowCell extends TableViewCell {
  /** Moves the content to the top of the row. Called when the height may have changed. */
  abstract place(): void;
}

export class LevelCell extends RowCell {
  constructor(
    readonly level: BasePassCardItems,
    private readonly shownLevels: () => number,
  ) {
    super();
    this.addContent(level.boundNode);
  }

  place(): void {
    this.level.boundNode.y = this.content.height / 2;
  }

  protected override prepareForReuse(): void {
    this.place();
    // Draws each row in front of the previous one, whose progress bar reaches into this row.
    this.content.priority = this.repsentedIndex;
    this.level.showLevel(this.repsentedIndex, this.shownLevels());
  }
}

/**
 * Background of a row. Two pictures alternate from row to row. In a list that goes down, the last row is higher, and
 * shows the other picture below its own.
 */
export class StripeCell extends RowCell {
  constructor(
    private readonly shades: readonly Node[],
    private readonly height: number,
    private readonly extendsLastRow: boolean,
  ) {
    super();
    for (const shade of shades) this.addContent(shade);
  }

  place(): void {
    const { content, height, shades } = this;
    const isLast = this.extendsLastRow && content.height > height;
    shades.forEach((shade, parity) => {
      const isOwn = parity === this.repsentedIndex % 2;
      shade.active = isOwn || isLast;
      shade.y = content.height / 2 - height * (isOwn ? 0.5 : 1.5);
    });
  }

  protected override prepareForReuse(): void {
    this.place();
  }
}
