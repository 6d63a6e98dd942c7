import { expect, test, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { numbers } from '#board/testing/RulesPlay';
import { ChefController } from '#events/chef/ChefController';
import { ChefBoardViewController } from '#events/chef/kitchen/ChefBoardViewController';
import { AssetsManager } from '#framework/assets/AssetsManager';
import '#framework/views/ViewAnimators';
import '#game/generated/features/events/chef';
import { UnclaimedItemListViewController } from '#board/received/UnclaimedItemListViewController';
import { AnyAtlas } from '#hosts/headless/boardStage';
import '#tasks/BoardOrderView';
import { BoardOrderViewController } from '#tasks/BoardOrderViewController';
import { TaskManager } from '#tasks/TaskManager';
import { KitchenHands } from './KitchenHands';

const HOURS = Number(process.env.SOAK_HOURS ?? 0.25);
const SEED = Number(process.env.SOAK_SEED ?? 1);

test('hours in the kitchen, with restarts and ways home, lose and double nothing', { timeout: 900_000 }, async () => {
  const random = numbers(SEED);
  vi.spyOn(Math, 'random').mockImplementation(random);
  const event = openEvent(ChefController, { started: true });
  const { stage } = event;
  const assets = stage.entry.getManager(AssetsManager);
  if (assets) assets.loadAtlasAsync = async (path) => new AnyAtlas(path);
  const orders = stage.entry.addManager(TaskManager);
  orders.initTasks();
  stage.controller(UnclaimedItemListViewController);
  stage.controller(BoardOrderViewController);
  const kitchen = stage.controller(ChefBoardViewController);
  // Its code comes from outside, where no time of this stage passes.
  await kitchen.vm_load();
  kitchen.showView();
  await stage.seconds(3);
  const hands = new KitchenHands(event, kitchen, orders, random);
  while (hands.seconds < HOURS * 3600) await hands.act();
  if (process.env.SOAK_HOURS) console.log(hands.done);
  expect(hands.faults).toEqual([]);
  expect(stage.logged('error')).toEqual([]);
  expect(hands.done.order).toBeGreaterThan(0);
});
