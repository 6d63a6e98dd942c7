import { packNumber } from '#config/packNumber';

/** How many candies something on the board brings: one of each few such things pays, and now and then it pays more. */
export class CandyLuck {
  /** Whether the things of the present block have paid. */
  private block: boolean[] = [];
  /** Awards since the last large one. */
  private awardsSinceStrike = 0;

  /** Each block pays exactly once. */
  drawAward(): boolean {
    const { block } = this;
    const isLast = block.length >= packNumber('candyBlock') - 1;
    const pays = !block.includes(true) && (isLast || Math.random() > 0.5);
    this.block = isLast ? [] : [...block, pays];
    return pays;
  }

  /** The candies of the next award. */
  nextAmount(): number {
    const isStrike = this.awardsSinceStrike >= packNumber('candyStrikeAfter');
    this.awardsSinceStrike = isStrike ? 0 : this.awardsSinceStrike + 1;
    return isStrike ? packNumber('candyStrike') : 1;
  }
}
