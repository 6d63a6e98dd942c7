import type { EventPlay } from '#activity/testing/EventPlayContext';
import { BoardController } from '#board/registry/BoardController';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { eventTracked } from '#framework/hooks/trackEvent';
import { countRounds } from '../looporder/countRounds';
import { RunState } from '../looporder/LoopRun';
import type { ChefController } from './ChefController';
import { KitchenBot } from './testing/KitchenBot';

const VISIT_SECONDS = 8 * 60;
/**
 * Number of finished orders in the kitchen. Counted for each controller, because a test can start the game several
 * times.
 */
const kitchenOrders = new WeakMap<ChefController, number>();

eventTracked.attach('play of the chef', (name) => {
  const rules = Entry.getController('ChefController');
  if (rules && name === 'activity_task_finish') kitchenOrders.set(rules, (kitchenOrders.get(rules) ?? 0) + 1);
});

/** Enters the kitchen and cooks until there is nothing more to do, or the time of the visit is over. */
export const play: EventPlay = async (run) => {
  const rules = Entry.getController('ChefController');
  const record = rules?.userChefData;
  const orders = Entry.getManager('TaskManager');
  // Does nothing if the event can't be played yet. In a test of the whole game, the player's level may still be too
  // low.
  if (!rules?.isPlayable || !record || !orders) return {};
  const roundCounts = countRounds(rules.run);
  BoardController.enterBoard(BoardType.CHEF);
  if (rules.run.state === RunState.Prepare && rules.run.hasTimeForRound) rules.run.startRound('byItself');
  const kitchen = { data: record.boardData, received: record.unclaimedItemData };
  await new KitchenBot(kitchen, orders, run).visit(VISIT_SECONDS);
  BoardController.exitBoard(BoardType.CHEF);
  return { ...roundCounts, kitchenOrders: kitchenOrders.get(rules) ?? 0, power: rules.chefPowerCount };
};
