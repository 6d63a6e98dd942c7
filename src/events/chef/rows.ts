/*
 * Connects the contest's controller to shared game moments as soon as the module loads, and
 * registers a side cell that is wanted while waitsForRun holds for its board.
 */
import { newDay } from '#activity/day/newDay';
import { boardEntered, freeProduction } from '#board/boardMoments';
import { isChefBoardItem } from '#board/items/itemRows';
import { itemOfOtherBoard, resourceSpent } from '#data/saveMoments';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { waitsForRun } from '#tasks/bar/timedOrders';
import { orderHandedIn } from '#tasks/orderMoments';
import { ChefLimitedOrderTaskWait } from './ChefLimitedOrderTaskWait';

/* Where the cooking contest takes part in the game. */

const NAME = 'ChefController';

/**
 * Looked up anew on each call, so handlers can be attached before the controller exists; until
 * then, their optional calls do nothing.
 */
const rules = () => Entry.getController(NAME);

boardEntered.attach(NAME, (board) => board === BoardType.CHEF && rules()?.join());
resourceSpent.attach(NAME, (type, amount) => type === ResourceType.Power && rules()?.onPowerConsume(amount));
// Gives false for items of other boards and when there is no controller; otherwise takeItem
// decides the result.
itemOfOtherBoard.attach(NAME, (id, count) => isChefBoardItem(id) && (rules()?.takeItem(id, count) ?? false));
freeProduction.attach(NAME, (itemId) => rules()?.checkFreeProduce(itemId));
orderHandedIn.attach(NAME, (order) => rules()?.onOrderHandedIn(order));
newDay.attach(NAME, () => rules()?.run.beginDay());

registerSideCell({
  cell: ChefLimitedOrderTaskWait,
  boards: [BoardType.CHEF],
  isWanted: () => waitsForRun(BoardType.CHEF),
});
