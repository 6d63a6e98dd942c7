/*
 * Runs commissions in a headless game, from accepting one through its orders to the letter that
 * follows, across saves and restarts. `startGame` builds a new stage and replaces the shared
 * `stage`, `letters` and `orders`, so a spy made before a restart stays on the old controller.
 * `read` counts how often the dialog window has appeared; it keeps counting across restarts, and
 * `beforeEach` sets it back to 0. Time passes through `stage.seconds`, so a test starts an action,
 * lets time pass, and only then awaits its result.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { popupByName, type ScriptedPopup } from '#activity/popups/Popup';
import '#board/data/UserBoardDataModel';
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardController } from '#board/registry/BoardController';
import { ClientConfigManager } from '#config/ClientConfigManager';
import dialog from '#content/prefabs/remote/-entrust/dialog/entrust_dialog_view';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { ZERO } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { ViewManager } from '#framework/views/ViewManager';
import '#framework/views/ViewAnimators';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { Stage } from '#hosts/headless/Stage';
import { orderBarOpened } from '#tasks/orderMoments';
import { TaskManager } from '#tasks/TaskManager';
import { readConfig } from '#tools/schema/packConfig';
import { EntrustController } from './EntrustController';
import { EntrustDialogViewController } from './EntrustDialogViewController';
import { EntrustRecycleViewController } from './EntrustRecycleViewController';
import './EntrustDialogView';
import './EntrustRecycleView';
import './EntrustTaskHandler';

/**
 * The dialog that is expected when the orders of the commission `FIRST` are done.
 */
const LETTER = '1170002';
const FIRST = '2270001';
const SECOND = '2270002';

let stage: Stage;
let letters: EntrustDialogViewController;
let orders: TaskManager;
let read: number;
/**
 * Both helpers look the object up at each call, so they also work after a restart, and a missing
 * one fails the test.
 */
const entrusts = () => PlayerManager.instance?.userData.entrustData ?? expect.fail();
const errand = () => orders.getTaskHandler(TaskType.EntrustTask) ?? expect.fail();

/**
 * Writes the accepted state straight into the save, without opening the two windows. An unknown id
 * changes only a temporary object.
 */
const accept = (id: string) => Object.assign(entrusts().getEntrust(id) ?? {}, { hadGift: true, isAccepted: true });

/** Starts the game. If `saved` is given, the game continues with the commissions and orders of this save. */
function startGame(saved?: UserDataModel): void {
  stage = new Stage();
  const save = stage.entry.addManager(PlayerManager).userData;
  save.playerData.level = 18;
  save.resData.setResourceByType(ResourceType.Power, 100);
  // Runs for a new game too, then with undefined. The orders in the next line are restored only
  // from a real save, before `initTasks` runs.
  save.entrustData.deserialization(saved?.entrustData.serialization());
  if (saved) save.taskData.deserialization(saved.taskData.serialization());
  orders = stage.entry.addManager(TaskManager);
  orders.initTasks();
  stage.controller(EntrustController).onGameStart();
  letters = stage.controller(EntrustDialogViewController);
  // Set again at each start, because each stage has its own controller.
  letters.viewDidAppear = () => void read++;
  // Does what the order bar does in the game.
  EventManager.instance?.addListener(EventName.ENTRUST_START, () => void errand().findNextTask(), stage);
}

/**
 * The argument is evaluated before `startGame` creates the new stage, so it is still the data of
 * the game that ends.
 */
const restart = () => startGame(PlayerManager.instance?.userData);

/**
 * Opens the order bar and, if the letter is due, plays it to its end. Returns early without a
 * letter, so it can also show that nothing is due.
 */
async function visitBoard(): Promise<void> {
  orderBarOpened.emit(BoardType.MAIN);
  const letter = popupByName('EntrustLetterTask') as ScriptedPopup;
  if (!letter.isDue()) return;
  // Not awaited yet: the window has to be closed from here first, after 2 seconds.
  const turn = letter.run();
  await stage.seconds(2);
  letters.hideView();
  await stage.seconds(1);
  await turn;
}

beforeEach(() => {
  // Has to come before the spy on `curBoardType` below, which it would otherwise remove.
  vi.restoreAllMocks();
  read = 0;
  ClientConfigManager.override(readConfig(['content/tables']));
  vi.spyOn(BoardController, 'curBoardType', 'get').mockReturnValue(BoardType.MAIN);
  startGame();
  accept(FIRST);
});

it('shows the name of each character who speaks, but none in a letter', async () => {
  // Gives the text of the name label, or false if its background is hidden.
  const nameTag = () => {
    const view = letters.getView();
    return view?.getNodeWithName('name_bg')?.activeInHierarchy && view.getComponentWithName('name', i18nLabel)?.string;
  };
  stage.prefab('remote/-entrust/dialog/entrust_dialog_view', dialog);
  const names = [];
  for (const talk of ['1170003', LETTER]) {
    letters.showDialog(talk);
    // One round for each line of the talk: wait, note the name, then click to go on.
    for (const _ of letters.getDialogDatas(talk)) {
      await stage.seconds(1);
      names.push(nameTag());
      letters.getView()?.getNodeWithName('big_btn')?.emit('click');
    }
    await stage.seconds(1);
  }
  // The first talk has three lines with alternating speakers; the last two entries belong to the
  // letter.
  expect(names).toEqual(['npc_2', 'npc_1', 'npc_2', false, false]);
});

const goHome = () => stage.entry.getManager(ViewManager)?.windowRequests.cancelAll();

// `late` is the loading time of the window in seconds, where 0 means that loading fails at once.
// `after` is when the player leaves. With 5 and 4, the player leaves one second before loading
// ends, and the 5 seconds that follow are enough to notice a letter that opens too late.
it.each([
  { what: 'loads slowly while the player leaves the board', late: 5, leaves: goHome, after: 4 },
  { what: 'loads slowly while the game is closed', late: 5, leaves: restart, after: 4 },
  { what: 'cannot be loaded', late: 0, leaves: () => {}, after: 4 },
  { what: 'would open after the player has left the board', late: 0, leaves: goHome, after: 1 },
])('a letter that $what is shown once, at the next visit, and does not delay the next commission', async (visit) => {
  const { late, leaves, after } = visit;
  const wait = vi.spyOn(letters, 'vm_load');
  wait.mockImplementation(() => (late ? delayPromise(late) : Promise.reject(new Error('lost'))));
  // Completes three orders in a row. The rewards are taken before the order is marked as complete
  // and shown afterwards. If there are fewer orders, the default value fails the test.
  for (let left = 3; left > 0; left--) {
    const [order = expect.fail('he wants nothing more')] = errand().findNextTask();
    const payout = orders.takeTaskCompleteRewards(order, ZERO, BoardType.MAIN, false);
    orders.setTaskComplete(order.taskId, order.taskType);
    payout.show(ZERO);
  }
  // The next commission begins while the letter of the first is still pending.
  accept(SECOND);
  await stage.seconds(after);
  leaves();
  await stage.seconds(5);
  // The commission counts as completed although nobody has seen its letter.
  expect([read, entrusts().getEntrust(FIRST)?.isCompleted]).toEqual([0, true]);
  expect(errand().getDoingTasks()).toMatchObject([{ linkEntrustId: SECOND }]);
  wait.mockRestore();
  restart();
  // Watches only the controller of this restart. The visit after the next restart is covered by
  // `read`.
  const talks = vi.spyOn(letters, 'getDialogDatas');
  // The second visit must not show the letter again, nor must the visit after another restart,
  // which depends on what was saved.
  for (let day = 0; day < 2; day++) await visitBoard();
  restart();
  await visitBoard();
  expect([read, talks.mock.calls]).toEqual([1, [[LETTER]]]);
});

it('shows the letter once if the last two orders are completed quickly', async () => {
  // Counts the requests to open the window, while `read` counts its appearances. A second request
  // therefore fails the test even if it shows nothing.
  const opens = vi.spyOn(letters, 'showView');
  for (let left = 3; left > 0; left--) {
    const [order = expect.fail('he wants nothing more')] = errand().findNextTask();
    const payout = orders.takeTaskCompleteRewards(order, ZERO, BoardType.MAIN, false);
    orders.setTaskComplete(order.taskId, order.taskType);
    payout.show(ZERO);
    await stage.seconds(0.9);
  }
  await stage.seconds(4);
  expect([read, opens.mock.calls.length]).toEqual([1, 1]);
});

// `hadGift` is the value expected after the failed attempt. The dialog comes first: if it cannot
// open, nothing has changed; if only the exchange fails, the gift has already been given, but the
// commission is not accepted.
it.each([
  { window: 'dialog/entrust_dialog_view', hadGift: false },
  { window: 'recycle/entrust_recycle_view', hadGift: true },
])('begins a commission only when $window could be opened', async ({ window, hadGift }) => {
  const offered = entrusts().getEntrust(SECOND) ?? expect.fail();
  const exchange = stage.controller(EntrustRecycleViewController);
  const [item = ''] = ItemHelper.getRecycleIdsFromLineIds(offered.recycleLines);
  // Gives the player an item from the lines that this commission recycles.
  PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.addItem(item);
  // Tries to start the commission and closes both windows in the order in which they appear. The
  // start is awaited last, because it needs them closed.
  const begin = async () => {
    const started = Entry.getController(EntrustController)?.tryStartEntrust(offered);
    for (const each of [letters, exchange]) {
      await stage.seconds(1);
      each.hideView();
    }
    await stage.seconds(1);
    await started;
    return [offered.hadGift, offered.isAccepted];
  };
  const restore = stage.makeUnavailable(`remote/-entrust/${window}`);
  expect(await begin()).toEqual([hadGift, false]);
  restore();
  // The same commission must still be available after the failure, and both steps must now
  // succeed.
  expect(await begin()).toEqual([true, true]);
});
