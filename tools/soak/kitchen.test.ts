/*
 * Runs the kitchen of the chef event on a headless stage, with a bot as the player. Both tests
 * start from the same setup, which seeds the random numbers, opens the event, creates the orders
 * and shows the window. One test lets the bot act for a long time and collects its faults. The
 * other changes the machine's data directly and checks that the open window follows.
 */
import { expect, test, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { GameBoardBubble } from '#board/data/GameBoardBubble';
import { MachineType } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { seededRandom } from '#board/testing/RulesPlay';
import { ChefController } from '#events/chef/ChefController';
import { BaseMachineView } from '#events/chef/kitchen/BaseMachineView';
import { ChefBoardViewController } from '#events/chef/kitchen/ChefBoardViewController';
import { play } from '#events/chef/play';
import { AssetsManager } from '#framework/assets/AssetsManager';
import '#framework/views/ViewAnimators';
import '#game/generated/features/events/chef';
import { UnclaimedItemListViewController } from '#board/received/UnclaimedItemListViewController';
import { BlankAtlas } from '#hosts/headless/boardStage';
import '#tasks/BoardOrderView';
import { BoardOrderViewController } from '#tasks/BoardOrderViewController';
import { TaskManager } from '#tasks/TaskManager';
import { KitchenBot } from './KitchenBot';

const HOURS = Number(process.env.SOAK_HOURS ?? 0.25);
const SEED = Number(process.env.SOAK_SEED ?? 1);

async function openKitchen() {
  const random = seededRandom(SEED);
  // Game and bot draw from one seeded sequence, so a seed can be repeated. This must come before
  // the event opens, or the first draws would not be seeded.
  vi.spyOn(Math, 'random').mockImplementation(random);
  const event = openEvent(ChefController, { startsRules: true });
  const { stage } = event;
  const assets = stage.entry.getManager(AssetsManager);
  // Each requested atlas is answered with a blank one under the same path, so the manager's own
  // loading is skipped.
  if (assets) assets.loadAtlasAsync = async (path) => new BlankAtlas(path);
  const orders = stage.entry.addManager(TaskManager);
  orders.initTasks();
  stage.controller(UnclaimedItemListViewController);
  stage.controller(BoardOrderViewController);
  const kitchen = stage.controller(ChefBoardViewController);
  // Loads the window's code in advance. Otherwise the game time at which the window opens would depend on the speed of
  // the machine.
  await kitchen.vm_load();
  kitchen.showView();
  await stage.seconds(3);
  return { event, stage, kitchen, bot: new KitchenBot(event, kitchen, orders, random) };
}

test('loses and doubles no item during hours in the kitchen, with restarts', { timeout: 900_000 }, async () => {
  const { stage, bot } = await openKitchen();
  // The loop ends only through `bot.seconds`, so `act` must keep advancing it. The default of 0.25
  // hours stands for 900 seconds.
  while (bot.seconds < HOURS * 3600) await bot.act();
  if (process.env.SOAK_HOURS) console.log(bot.done);
  expect(bot.faults).toEqual([]);
  expect(stage.logTexts('error')).toEqual([]);
  // A bot that did nothing would have no faults either, so at least one order must be done.
  expect(bot.done.order).toBeGreaterThan(0);
});

test('updates the open kitchen if a bot cooks without touches', async () => {
  const { event, stage, kitchen, bot } = await openKitchen();
  const board = kitchen.gameBoardView ?? expect.fail('The kitchen is not open.');
  const bubble = new GameBoardBubble(newItem('1620040'));
  board.boardData.addBubble(bubble);
  board.bubbles.show(bubble);
  // The spy sits on the prototype, so it sees calls from machine views that already exist, and it
  // still runs the real method.
  const takeDish = vi.spyOn(BaseMachineView.prototype, 'takeTargetItem');
  const oven = event.rules.userChefData?.boardData.getMachineData(MachineType.OVEN) ?? expect.fail();
  // The ingredients go straight into the machine's data, past the window. The dish can be taken by
  // a view only if the view notices the change.
  for (const id of ['1620074', '1620055']) oven.putItem(newItem(id) ?? expect.fail());
  oven.speedUp();
  await stage.seconds(2);
  expect(takeDish).toHaveReturnedWith(true);
  expect(await play(bot)).toMatchObject({ kitchenOrders: expect.toSatisfy((count: number) => count > 0) });
  // The bubble added by hand above must have left the board's data by the end of the play.
  expect(board.boardData.gameBubbles).not.toContain(bubble);
  expect(stage.logTexts('error')).toEqual([]);
});
