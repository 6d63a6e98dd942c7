import { packNumber } from '#config/packNumber';

/**
 * Decides how many candies a merge or a production gives. In each block of a few such actions, one gives a candy. After
 * several of these candies, the next amount is larger.
 */
export class CandyLuck {
  /** The results of `drawAward()` in the current block. */
  private block: boolean[] = [];
  /** Number of times that candies were given since the last larger amount. */
  private awardsSinceStrike = 0;

  /** Counts one action, and returns true if it gives candies. Exactly one action in each block does. */
  drawAward(): boolean {
    const { block } = this;
    const isLast = block.length >= packNumber('candyBlock') - 1;
    const givesCandies = !block.includes(true) && (isLast || Math.random() > 0.5);
    this.block = isLast ? [] : [...block, givesCandies];
    return givesCandies;
  }

  /** Returns the number of candies for an action that gives some. */
  nextAmount(): number {
    const isStrike = this.awardsSinceStrike >= packNumber('candyStrikeAfter');
    this.awardsSinceStrike = isStrike ? 0 : this.awardsSinceStrike + 1;
    return isStrike ? packNumber('candyStrike') : 1;
  }
}
