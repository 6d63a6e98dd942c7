import { packNumber } from '#config/packNumber';

/**
 * Decides whether a merge or production gives candies: exactly one in each block of `candyBlock` actions does. It gives
 * one candy, or `candyStrike` candies after `candyStrikeAfter` single ones.
 */
export class CandyDraw {
  /** The results of `drawAward()` in the current block. */
  private block: boolean[] = [];
  /** Number of times that a single candy was given since the last larger amount. */
  private awardsSinceStrike = 0;

  /** Counts a merge or production. Returns true if it gives candies, as exactly one in each block does. */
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
