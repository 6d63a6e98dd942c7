/*
 * Builds the five action handlers of a board and holds them for its callers. It decides nothing
 * itself: a caller picks the handler for the action at hand and works with it directly.
 */
import type { GameBoardContext } from '../grid/GameBoardContext';
import { AutoMergeItemHandler } from './handlers/AutoMergeItemHandler';
import { AutoProduceItemHandler } from './handlers/AutoProduceItemHandler';
import { DragItemHandler } from './handlers/DragItemHandler';
import { PutItemHandler } from './handlers/PutItemHandler';
import { TouchItemHandler } from './handlers/TouchItemHandler';

/** The rules of one board, with a handler for each kind of action. */
export class BoardRules {
  readonly drag: DragItemHandler;
  readonly touch: TouchItemHandler;
  readonly put: PutItemHandler;
  readonly autoMerge: AutoMergeItemHandler;
  readonly autoProduce: AutoProduceItemHandler;

  /**
   * All handlers receive the same context object, so they act on one shared board state.
   */
  constructor(context: GameBoardContext) {
    this.drag = new DragItemHandler(context);
    this.touch = new TouchItemHandler(context);
    this.put = new PutItemHandler(context);
    this.autoMerge = new AutoMergeItemHandler(context);
    this.autoProduce = new AutoProduceItemHandler(context);
  }
}
