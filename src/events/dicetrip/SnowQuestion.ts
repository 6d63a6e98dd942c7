import { askBeforeOrder } from '#activity/kit/pages/askBeforeOrder';
import { BoardController } from '#board/registry/BoardController';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TIMED_KINDS } from '#tasks/bar/timedOrders';
import { askBeforeHandIn } from '#tasks/handin/confirmHandIn';

const BOARDS: readonly BoardType[] = [BoardType.MAIN, BoardType.CUP];

const NAME = 'ChristmasTaskCompletePromptViewController';

/**
 * If the new snow of an order would be lost, asks the player before the order is handed in. Asks only once until the
 * game is restarted.
 */
@controller('ChristmasTaskCompletePromptViewController')
export class SnowQuestion extends BaseController {
  private isAsked = false;

  get isCanShow(): boolean {
    const rules = Entry.getController('ChristmasController');
    const isFull = (rules?.isPlayable && rules.hadIceDiceCountLimit()) ?? false;
    const { curBoardType: board } = BoardController;
    return !this.isAsked && isFull && board !== undefined && BOARDS.includes(board);
  }

  showPrompt(): Promise<void> {
    this.isAsked = true;
    return askBeforeOrder('snow_order_tip', 'snow_order_go');
  }
}

askBeforeHandIn(NAME, ({ taskType }) => {
  const question = Entry.getController(NAME);
  // Timed orders are handed in without this question.
  return !TIMED_KINDS.includes(taskType) && question?.isCanShow ? question.showPrompt() : undefined;
});

declare module '#framework/classes/Controllers' {
  interface Controllers {
    ChristmasTaskCompletePromptViewController: SnowQuestion;
  }
}
