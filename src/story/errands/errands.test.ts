/*
 * Runs commissions on a headless stage with the config tables from the content folder, covering
 * the offer, the gift, the orders, the closing letter and the exchange of items. beforeEach builds
 * a new stage and new managers, which the helpers reach through shared variables. Spies on the
 * calls that pay rewards count how often they run, because several cases ask whether something
 * happens exactly once. Windows and animations move on while stage.seconds passes.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { popupByName, type ScriptedPopup } from '#activity/popups/Popup';
import '#board/data/UserBoardDataModel';
import { ItemFactory } from '#board/items/ItemFactory';
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardController } from '#board/registry/BoardController';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { ZERO } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { ViewManager } from '#framework/views/ViewManager';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import { orderBarOpened } from '#tasks/orderMoments';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskManager } from '#tasks/TaskManager';
import { readConfig } from '#tools/schema/packConfig';
import { EntrustController } from './EntrustController';
import { EntrustEntrance } from './EntrustEntrance';
import { EntrustGiftViewController } from './EntrustGiftViewController';
import './EntrustGiftView';
import './EntrustRecycleView';
import { EntrustRecycleViewController } from './EntrustRecycleViewController';
import './EntrustTaskHandler';

/**
 * Takes the registered name of the talk window's controller and resolves at once, so talks need no
 * window here. Tests put their own showDialogPromise on the instance to note a letter or react to
 * it.
 */
@registerClass('EntrustDialogViewController')
class Letters extends BaseController {
  async showDialogPromise(_talk: string): Promise<void> {}
}

let stage: Stage;
let errands: EntrustController;
let orders: TaskManager;
/**
 * A function, because beforeEach creates a new manager for each test and the save must be read
 * from the current one.
 */
const save = () => PlayerManager.instance?.userData;
const doing = () => orders.getTaskHandler(TaskType.EntrustTask)?.getDoingTasks() ?? [];
const comeToBoard = (level: number, energy: number) => {
  const saved = save();
  if (saved) saved.playerData.level = level;
  saved?.resData.setResourceByType(ResourceType.Power, energy);
  // Sent after level and energy are set, so that listeners see the new values.
  orderBarOpened.emit(BoardType.MAIN);
  return errands.canUnlockEntrusts.map(({ id }) => id);
};

beforeEach(() => {
  // Comes first, because spies on shared objects such as FunctionsUtils would otherwise carry over
  // from the previous test.
  vi.restoreAllMocks();
  stage = new Stage();
  ClientConfigManager.override(readConfig(['content/tables']));
  stage.entry.addManager(PlayerManager).userData.entrustData.deserialization(undefined);
  errands = stage.controller(EntrustController);
  errands.onGameStart();
  orders = stage.entry.addManager(TaskManager);
  orders.initTasks();
  vi.spyOn(BoardController, 'curBoardType', 'get').mockReturnValue(BoardType.MAIN);
});

it('offers commissions if the player has enough levels and energy', () => {
  // Level 14 fails even with 99 energy, level 15 fails with 50 energy, and level 15 with 51 is
  // enough. Both limits are thus tested at their edge.
  expect([comeToBoard(14, 99), comeToBoard(15, 50), comeToBoard(15, 51)]).toEqual([[], [], ['2270001']]);
});

it('gives the gift once, even if its window cannot be opened', async () => {
  stage.makeUnavailable('remote/-entrust/gift/entrust_gift_view');
  const gifts = stage.controller(EntrustGiftViewController);
  const give = vi.spyOn(FunctionsUtils, 'takePbRewards');
  const entrust = errands.getEntrust('2270001');
  if (!entrust) expect.fail('nobody asks');
  // Both rounds run into the missing window, and showViewPromise still calls take. The first round
  // sets hadGift, so the second gets an empty list and pays nothing.
  for (let i = 0; i < 2; i++) {
    void gifts.showViewPromise(entrust);
    await stage.seconds(1);
  }
  expect([give.mock.calls.length, entrust.hadGift]).toEqual([1, true]);
});

it.each(['talk', 'gift'])('gives the gift once if the save is replaced during the %s', async (moment) => {
  comeToBoard(18, 100);
  const [offered = expect.fail('nobody asks')] = errands.canUnlockEntrusts;
  const give = vi.spyOn(FunctionsUtils, 'takePbRewards');
  const replaceSave = () => {
    const { version = 0, userDataModel: data } = save() ?? {};
    save()?.override({ version: version + 1, data }, true);
  };
  const gifts = stage.controller(EntrustGiftViewController);
  // The save is replaced either while the talk is shown or in place of the first attempt to show
  // the gift. Later attempts run the real showView.
  if (moment === 'talk') stage.controller(Letters).showDialogPromise = async () => replaceSave();
  else vi.spyOn(gifts, 'showView').mockImplementationOnce(replaceSave);
  stage.makeUnavailable('remote/-entrust/gift/entrust_gift_view');
  for (let visit = 0; visit < 2; visit++) {
    // Looks the commission up again by its id, because the object in offered can be out of date
    // once the save was replaced.
    const started = errands.tryStartEntrust(errands.getEntrust(offered.id) ?? offered);
    await stage.seconds(1);
    await started;
  }
  expect([give.mock.calls.length, errands.isEntrustDoing(offered.id)]).toEqual([1, true]);
});

/** Hands in an order of the commission. Returns the payout, which can show the rewards. */
const handIn = (order: BaseTask) => {
  const payout = orders.takeTaskCompleteRewards(order, ZERO, BoardType.MAIN, false);
  orders.setTaskComplete(order.taskId, order.taskType);
  return payout;
};

it('runs from the first talk to the last order, then offers the next commissions', async () => {
  comeToBoard(18, 100);
  const [first] = errands.canUnlockEntrusts;
  if (!first) expect.fail('nobody waits');
  await errands.tryStartEntrust(first);
  expect([first.hadGift, first.isAccepted]).toEqual([true, true]);
  // Handing in an order makes way for the next, so the ids come in this sequence, and the
  // commission stays incomplete until the last one is handed in.
  for (const id of ['22700010', '22700011', '22700012']) {
    orders.getNextTasks(TaskType.EntrustTask);
    const [order] = doing();
    expect([order?.taskId, first.isCompleted]).toEqual([id, false]);
    if (!order) continue;
    handIn(order).show(ZERO);
    await stage.seconds(3);
  }
  expect(first.isCompleted).toBe(true);
  expect(comeToBoard(18, 100)).toEqual(['2270002', '2270003']);
  const entrance = new EntrustEntrance();
  const template = await entrance.loadPrefab();
  if (!template) expect.fail('nobody can be seen');
  entrance.bindNode(instantiate(template));
  entrance.onCreateRefresh();
  const start = vi.spyOn(errands, 'tryStartEntrust');
  for (let tap = 0; tap < 2; tap++) {
    entrance.getNodeWithName('click')?.emit('click');
    await stage.seconds(1);
  }
  // One entrance serves both taps: after 2270002 has been started, it moves on to 2270003.
  expect(start.mock.calls.map(([{ id }]) => id)).toEqual(['2270002', '2270003']);
});

it.each([
  { when: 'after the rewards were shown' },
  { when: 'at the next visit if the player has closed the game before', leaves: true },
  { when: 'at the next visit to the board if the player has left it before', goesHome: true },
])('shows the letter once, $when', async ({ leaves = false, goesHome = false }) => {
  const [first = expect.fail('nobody asks')] = errands.getAllEntrusts();
  // Skips the talk and the gift, so that the orders can start right away.
  Object.assign(first, { hadGift: true, isAccepted: true });
  const letters: unknown[] = [];
  stage.controller(Letters).showDialogPromise = async (talk) => void letters.push(talk);
  const errand = orders.getTaskHandler(TaskType.EntrustTask);
  for (let left = 3; left > 0; left--) {
    const [order = expect.fail('he wants nothing more')] = errand?.findNextTask() ?? [];
    const payout = handIn(order);
    // left counts 3, 2, 1. In the leaves case the first two payouts are shown and the last one is
    // not, as if the game was closed before its rewards appeared.
    if (!leaves || left > 1) payout.show(ZERO);
    await stage.seconds(1);
    // Cancels the waiting windows in the gap between the last hand-in and the letter.
    if (goesHome && left === 1) stage.entry.getManager(ViewManager)?.windowRequests.cancelAll();
    // No letter may have appeared one second after a hand-in. In the plain case it comes within
    // the two seconds that follow the last one.
    expect(letters).toEqual([]);
    await stage.seconds(2);
  }
  expect(letters).toEqual(leaves || goesHome ? [] : ['1170002']);
  const letter = popupByName('EntrustLetterTask') as ScriptedPopup;
  // Two visits, because a letter that is still owed must come on the first and must not come again
  // on the second.
  for (let visit = 0; visit < 2; visit++) {
    comeToBoard(18, 100);
    if (letter.isDue()) await letter.run();
  }
  expect(letters).toEqual(['1170002']);
});

it('exchanges items for a reward once', async () => {
  const window = stage.controller(EntrustRecycleViewController);
  const entrust = errands.getAllEntrusts().find(({ recycleLines }) => recycleLines.length) ?? expect.fail();
  const [line = ''] = entrust.recycleLines;
  const [thing = ''] = ItemHelper.getRecycleIdsFromLineIds([line]);
  const board = save()?.boardData?.gameBoard;
  board?.initBoardGrids({ width: 1, height: 1 });
  const [grid] = board?.boardGrids ?? [];
  if (!grid) expect.fail('there is no board');
  const received = save()?.unclaimedData.unclaimedItemData;
  received?.addItem(thing);
  // An item counts whether it is still unclaimed or already on the board: the result is true,
  // turns false when the item is taken away, and is true again once it lies on the grid.
  expect(errands.canRecycle([line])).toBe(true);
  received?.takeItemWithId(thing);
  expect(errands.canRecycle([line])).toBe(false);
  grid.item = ItemFactory.createItem(thing);
  expect(errands.canRecycle([line])).toBe(true);
  const pay = vi.spyOn(FunctionsUtils, 'takeAndSyncPbRewards');
  const closed = vi.fn();
  window.showView({ entrust, closeFunc: closed });
  await stage.seconds(1);
  const button = window.getView()?.getNodeWithName('recycle_btn');
  button?.emit('click');
  // The second tap must neither pay again nor call closeFunc again.
  button?.emit('click');
  await stage.seconds(1);
  expect([errands.canRecycle([line]), pay.mock.calls.length, closed.mock.calls.length]).toEqual([false, 1, 1]);
});
