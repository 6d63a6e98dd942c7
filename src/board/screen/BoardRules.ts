/*
 * Creates the five handlers that hold the rules of one board: dragging, touching, putting,
 * automatic merging and automatic producing. All five get the same context, so they judge the same
 * board. Other classes reach them through the read-only fields, as `BoardSelection` does with
 * `touch`.
 */
import type { GameBoardContext } from '../grid/GameBoardContext';
import { AutoMergeItemHandler } from '../rules/handlers/AutoMergeItemHandler';
import { AutoProduceItemHandler } from '../rules/handlers/AutoProduceItemHandler';
import { DragItemHandler } from '../rules/handlers/DragItemHandler';
import { PutItemHandler } from '../rules/handlers/PutItemHandler';
import { TouchItemHandler } from '../rules/handlers/TouchItemHandler';

/** The rules of one board, a gesture each. */
export class BoardRules {
  readonly drag: DragItemHandler;
  readonly touch: TouchItemHandler;
  readonly put: PutItemHandler;
  readonly autoMerge: AutoMergeItemHandler;
  readonly autoProduce: AutoProduceItemHandler;

  constructor(context: GameBoardContext) {
    this.drag = new DragItemHandler(context);
    this.touch = new TouchItemHandler(context);
    this.put = new PutItemHandler(context);
    this.autoMerge = new AutoMergeItemHandler(context);
    this.autoProduce = new AutoProduceItemHandler(context);
  }
}
