import { isMasked } from '#activity/playerLocation';
import { BoardController } from '#board/registry/BoardController';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import type { LoopRun } from '../looporder/LoopRun';
import { LoopWaitCell } from '../looporder/LoopWaitCell';
import type {} from './ChefController';

/** The cell in the kitchen's order bar that shows the countdown to the next round of timed orders. */
@registerClass('ChefLimitedOrderTaskWait')
export class ChefLimitedOrderTaskWait extends LoopWaitCell {
  protected readonly template = 'remote/-activity/-chef/order/prefab/chef_limited_order_task_wait';

  protected get run(): LoopRun | undefined {
    return Entry.getController('ChefController')?.run;
  }

  protected get isInFront(): boolean {
    return BoardController.isInChefBoard() && !isMasked();
  }
}
