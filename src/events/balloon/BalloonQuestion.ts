/*
 * Adds a check to the hand-in of orders: if an item taken from the board has a naughty balloon,
 * the registered callback returns the promise of the question, otherwise undefined.
 */
import { askBeforeOrder } from '#activity/kit/pages/askBeforeOrder';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { askBeforeHandIn } from '#tasks/handin/confirmHandIn';

const NAME = 'BalloonTaskCompletePromptViewController';

/** Asks the player before an order takes the item with the naughty balloon, because the balloon may escape. */
@controller('BalloonTaskCompletePromptViewController')
export class BalloonQuestion extends BaseController {
  showPrompt(): Promise<void> {
    return askBeforeOrder('balloon_order_tip', 'balloon_order_go');
  }
}

askBeforeHandIn(NAME, (_order, { fromBoard }) => {
  // Reads the item from its cell, so this must run before the order empties the cells.
  const takesIt = fromBoard.some(({ grid }) => grid.item?.payload.balloon?.isLimit);
  return takesIt ? Entry.getController(NAME)?.showPrompt() : undefined;
});

declare module '#framework/classes/Controllers' {
  interface Controllers {
    BalloonTaskCompletePromptViewController: BalloonQuestion;
  }
}
