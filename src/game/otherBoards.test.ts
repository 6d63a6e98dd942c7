/*
 * Puts orders on the main, cup and kitchen boards, moves the player between those boards and
 * checks what is left of the orders, the question about expired ones and the cup. Before each test
 * a fresh stage gets running events, an order manager and one bar per board, which the helpers
 * share through module variables. Most tests first enter a board with goTo; those about single
 * orders then call accept, because it counts items for the board entered last. The helpers wait
 * for stage time after each action, so that delayed loading and listeners finish before the next
 * check.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { OrdersChangedEvent } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import { BoardOrders } from '#board/screen/BoardOrders';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { CardController } from '#cards/CardController';
import { CardTaskKeepViewController } from '#cards/orders/CardTaskKeepViewController';
import '#cards/orders/CardTaskKeepView';
import { moduleChanged } from '#common/tabs/moduleChanged';
import cardCells from '#content/prefabs/remote/-card/task/prefab/cells';
import { TaskState } from '#data/enums/TaskState';
import { TASK_TYPES, TaskType } from '#data/enums/TaskType';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { ChefController } from '#events/chef/ChefController';
import { ChefBoardViewController } from '#events/chef/kitchen/ChefBoardViewController';
import { CupController } from '#events/cups/CupController';
import { CupLimitTaskBottom } from '#events/cups/CupLimitTaskBottom';
import { CallType, RestartTipsViewController } from '#events/cups/RestartTipsViewController';
import { PetPassCardController } from '#events/hungrycat/PetPassCardController';
import { WorkshopController } from '#events/workshop/WorkshopController';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BlankAtlas } from '#hosts/headless/boardStage';
import { TestOrderBoard } from '#hosts/headless/OrderBarStage';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { TabBarManager } from '#shell/tabs/TabBarManager';
import { BoardChangeType, eventBoardSwitch } from '#tasks/bar/BoardChangeView';
import { TaskView } from '#tasks/bar/TaskView';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskManager } from '#tasks/TaskManager';
import './generated/classes';
import './generated/features/cards';
import './generated/features/events/chef';
import './generated/features/events/cups';
import './generated/features/events/hungrycat';
import './generated/features/events/workshop';
import './generated/features/pass';
import './generated/features/pass/mainLine';
import './generated/features/story/errands';

/* Tests orders and the order bar when the player changes to another board and back. */

const { MAIN, CUP, CHEF } = BoardType;
/**
 * In seconds, like the timestamps it is added to. accept sets the limit this far ahead, and the
 * tests of expired orders move the clock by the same amount to reach it.
 */
const HOUR = 3600;
const BAR = 'gameassets/-views/task-3/task_view';

let event: OpenEvent<CardController>;
let orders: TaskManager;
let prompt: CardTaskKeepViewController;
let bars: Map<BoardType, TaskView>;

/**
 * Builds a bar that is bound to its board but stays hidden until goTo activates it. Fails at once
 * if the prefab cannot be loaded, instead of leaving a bar without nodes.
 */
async function makeBar(boardType: BoardType): Promise<TaskView> {
  const template = await event.stage.entry.getManager(AssetsManager)?.loadPrefabAsync(BAR);
  const bar = new TaskView();
  bar.boardType = boardType;
  const node = instantiate(template ?? expect.fail());
  engine.root.addChild(node);
  bar.bindNode(node);
  node.active = false;
  return bar;
}

/**
 * Shows the bar of this board, enters the board and opens the bar, then gives its cells one second
 * to appear. The board must have an entry in bars, or the test fails.
 */
async function goTo(board: BoardType): Promise<TaskView> {
  // The comparison also hides the bar that is being left: for CUP, the cup's node becomes active
  // and those of MAIN and CHEF inactive.
  for (const [type, { boundNode }] of bars) boundNode.active = type === board;
  BoardController.enterBoard(board);
  const bar = bars.get(board) ?? expect.fail();
  bar.onOpen();
  await event.stage.seconds(1);
  return bar;
}

/**
 * Recounts the orders of one board with a short-lived BoardOrders. The cast is needed because only
 * two fields of the view are supplied. It is also the listener of OrdersChangedEvent, so the
 * argument of that event is taken as the board type. The save is read at each call and therefore
 * belongs to the current test.
 */
const count = (boardType: BoardType) =>
  new BoardOrders({
    boardData: { boardType },
    gameBoard: event.save.boardData?.gameBoard,
  } as GameBoardView).refreshTasks();

/**
 * Opens no window, but sends the event that reports a closed one. Whatever waits for a window to
 * close, such as the question about an expired order, gets its chance to appear before the next
 * check.
 */
async function closeWindow(): Promise<void> {
  Entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.HideView, 'SettingView');
  await event.stage.seconds(1);
}

/** Starts an order of this type on the visible board, and adds the items that it needs. */
async function accept(type: TaskType): Promise<BaseTask> {
  const handler = orders.getTaskHandler(type) ?? expect.fail();
  // Prefers an order in progress, then the first one from getCanNotAccept. The state is forced
  // afterwards, so the order does not have to go through the usual acceptance.
  const order = handler.getDoingTasks()[0] ?? handler.getCanNotAccept()[0] ?? expect.fail('There is no such order.');
  handler.setTaskState(order, TaskState.DoTasking);
  // An hour is far more than the eight seconds of stage time that goAwayAndBack takes, so the
  // order does not expire during the visits.
  handler.setTaskLimitedTimeData(order, TickManager.timestamp + HOUR);
  // Holds one item for each entry in taskItems, so an order that needs the same item twice finds
  // it twice.
  const tray = new TestOrderBoard(order.taskItems.map(({ goodId }) => goodId));
  // Each bar gets the same tray, so the items are found whichever bar is visible.
  for (const bar of bars.values()) {
    bar.gameBoardView = tray;
    bar.arrange(false);
  }
  // Uses the board that goTo entered last, and the main board if there is none. An order of the
  // cup or the kitchen therefore needs its goTo before accept.
  count(BoardController.curBoardType ?? MAIN);
  await event.stage.seconds(1);
  return order;
}

beforeEach(async () => {
  // A spy on a class outlives the stage of its test. Without this, the delayed
  // CupLimitTaskBottom.loadPrefab would still slow down the tests after it.
  vi.restoreAllMocks();
  event = openEvent(CardController, { level: 60 });
  const { stage } = event;
  const assets = stage.entry.getManager(AssetsManager);
  // Blank atlases stand in for the pictures, so the cells can be built without image files.
  if (assets) assets.loadAtlasAsync = async (path) => new BlankAtlas(path);
  // The order cells use prefabs that are loaded with the bar.
  await assets?.loadPrefabAsync(BAR);
  for (const [name, draft] of Object.entries(cardCells)) stage.prefab(`remote/-card/task/prefab/${name}`, draft);
  const [kitchen, workshop] = [stage.controller(ChefController), stage.controller(WorkshopController)];
  const playing = [
    event.rules,
    kitchen,
    workshop,
    stage.controller(CupController),
    stage.controller(PetPassCardController),
    stage.controller(classByName('MainPassCardViewController') as NewClass<BasePassCardViewController>),
  ];
  // The run made by openEvent is the pattern for the others: each copy keeps its times and differs
  // in type and activityId. The list has to be replaced before onInit is called, so that the
  // manager starts with the runs of all these events.
  const [run = expect.fail()] = ActivityManager.data ?? [];
  ActivityManager.data = playing.map(({ activityType: type }) => ({ ...run, type, activityId: String(type) }));
  stage.entry.getManager(ActivityManager)?.onInit();
  Entry.getController(CupController)?.startCupActivity('1450001');
  prompt = stage.controller(CardTaskKeepViewController);
  // The order manager comes after the events and the cup have started, so initTasks already finds
  // them running.
  orders = stage.entry.addManager(TaskManager);
  orders.initTasks();
  // These two events are played in rounds. Each is first set to waiting and then started as if the
  // player had tapped, so that their orders have a round to belong to.
  for (const { run: timed } of [kitchen, workshop]) {
    timed.startWaiting();
    timed.startRound('byTap');
  }
  EventManager.instance?.addListener(OrdersChangedEvent, count);
  bars = new Map();
  for (const board of [MAIN, CUP, CHEF]) bars.set(board, await makeBar(board));
});

/**
 * Boards of the order types that do not belong to the main board. A type that is missing here is
 * tested on MAIN.
 */
const HOMES: Readonly<Partial<Record<TaskType, BoardType>>> = {
  [TaskType.CupLimitTask]: CUP,
  [TaskType.CupTask]: CUP,
  [TaskType.CupSmartTask]: CUP,
  [TaskType.ChefTask]: CHEF,
  [TaskType.ChefSmartTask]: CHEF,
  [TaskType.ChefLimitedTask]: CHEF,
};

/**
 * Visits both other boards and returns home after each one. From CUP the path is MAIN, CUP, CHEF,
 * CUP, so the caller ends on the board where it began. The question must stay hidden on the other
 * boards; what is visible at home is left for the caller to check.
 */
const goAwayAndBack = async (home: BoardType) => {
  for (const away of [MAIN, CUP, CHEF].filter((board) => board !== home)) {
    await goTo(away);
    await closeWindow();
    expect(prompt.isViewVisible).toBe(false);
    await goTo(home);
    await closeWindow();
  }
};

// TaskType[type] turns the number back into its name, which becomes the title of the test.
test.each(TASK_TYPES.map((type) => [TaskType[type], type] as const))(
  '%s: a complete order can be handed in after a visit to any other board',
  async (_, type) => {
    const home = HOMES[type] ?? MAIN;
    const bar = await goTo(home);
    // Only the id is kept. The order is looked up again after the visits, so the test does not
    // depend on an object from before them.
    const { taskId } = await accept(type);
    await goAwayAndBack(home);
    const order = orders.getTaskById(taskId, type) ?? expect.fail();
    const cell = bar.cellOf(order);
    // The cell has to hold the very object that the manager returns, not an equal copy. Comparing
    // the three values together shows all of them when one is wrong.
    expect([cell?.task === order, cell?.completeBtn?.boundNode.active, prompt.isViewVisible]).toEqual([
      true,
      true,
      false,
    ]);
    // Comes last because handing in the order ends it, after which the cell could no longer be
    // checked.
    expect(bar.completeTask(order)).toBe(true);
  },
);

test('a cup restarts as soon as its last order has a cell', async () => {
  // Kept before the spy replaces it; otherwise the mock would call itself.
  const load = CupLimitTaskBottom.loadPrefab;
  // The cell arrives two seconds late. goTo waits one second, so at the first check the cup has no
  // cell and must not restart. Two more seconds make three, and by then the cell is there.
  vi.spyOn(CupLimitTaskBottom, 'loadPrefab').mockImplementation(() => delayPromise(2).then(load));
  vi.spyOn(event.stage.entry.addManager(TabBarManager), 'isInCupModule', 'get').mockReturnValue(true);
  const cups = event.save.cupData ?? expect.fail();
  const cup = cups.getCupData('1450001') ?? expect.fail();
  // The cup ended one second ago and still has something to collect, which is the state that the
  // restart has to clear.
  Object.assign(cup, { endTime: TickManager.timestamp - 1, needCollect: true });
  cups.curCupId = cup.cupId;
  moduleChanged.emit(GameModule.Cup);
  const bar = await goTo(CUP);
  bar.checkCollectItems();
  expect(cup.isChallenging()).toBe(false);
  await event.stage.seconds(2);
  expect([cup.isChallenging(), cup.needCollect]).toEqual([true, false]);
});

test('a cup restarts from its last order if the save is replaced while the player is asked', async () => {
  vi.spyOn(event.stage.entry.addManager(TabBarManager), 'isInCupModule', 'get').mockReturnValue(true);
  // Answers the question with Restart, but first loads the same data again under a higher version.
  // Objects that were read from the save before the question may then no longer belong to it.
  vi.spyOn(event.stage.controller(RestartTipsViewController), 'ask').mockImplementation(async () => {
    event.save.override({ version: event.save.version + 1, data: event.save.userDataModel }, true);
    return CallType.Restart;
  });
  const cups = event.save.cupData ?? expect.fail();
  cups.curCupId = '1450001';
  Object.assign(cups.currentCupData ?? {}, { endTime: TickManager.timestamp - 1 });
  moduleChanged.emit(GameModule.Cup);
  const bar = await goTo(CUP);
  bar.strip.find('restart_btn')?.emit('click');
  await event.stage.seconds(1);
  // Reads the cup from the save again, because the variable cups was filled before the
  // replacement.
  expect(event.save.cupData?.currentCupData?.isChallenging()).toBe(true);
});

test('the first cell of the order bar opens the cup from the main board, and the main board from the kitchen', () => {
  const { stage } = event;
  const home = vi.spyOn(stage.controller(ChefBoardViewController), 'toMainBoard').mockReturnValue();
  const over = vi.spyOn(stage.entry.addManager(TabBarManager), 'switchBetween').mockResolvedValue();
  // Takes the way that the bar offers and returns its type, the number of calls to toMainBoard so
  // far and the third argument of the last switchBetween call. The count runs on through the test,
  // so a second 1 means that no further call was made.
  const goOver = () => {
    const way = eventBoardSwitch.ask();
    way?.go();
    return [way?.type, home.mock.calls.length, over.mock.calls.at(-1)?.[2]];
  };
  expect(goOver()).toEqual([BoardChangeType.CHEF, 1, undefined]);
  const runs = ActivityManager.data ?? [];
  // The runs now name a cup in activityParam. After another onInit the offered way leads to that
  // cup, and its id reaches switchBetween.
  ActivityManager.data = runs.map((run) => ({ ...run, activityParam: '1450001' }));
  stage.entry.getManager(ActivityManager)?.onInit();
  expect(goOver()).toEqual([BoardChangeType.CUP, 1, '1450001']);
});

describe('a timed order for season cards', () => {
  const type = TaskType.MatchCardTask;
  const running = () => orders.getTaskHandler(type)?.getDoingTasks() ?? [];

  // Leaves each test in the kitchen with an order that was accepted on the main board and has
  // expired since. The question is still to be asked.
  beforeEach(async () => {
    await goTo(MAIN);
    await accept(type);
    await goTo(CHEF);
    // Moves the clock to the limit in one step; the seconds that follow let the timers notice it.
    TickManager.syncTimestamp(TickManager.timestamp + HOUR);
    await event.stage.seconds(2);
    await closeWindow();
  });

  test('asks again at the next visit if the player closes the question about an expired order', async () => {
    await goTo(MAIN);
    // Closes the question without pressing a button, so the order is neither dropped nor extended
    // and still counts as running.
    prompt.hideView();
    await event.stage.seconds(1);
    await closeWindow();
    // Another closed window must not bring the question back during the same visit. Only entering
    // the main board again does.
    expect([prompt.isViewVisible, prompt.canShow(), running().length]).toEqual([false, false, 1]);
    await goTo(MAIN);
    expect(prompt.isViewVisible).toBe(true);
  });

  // Each row holds the button, the orders left and the price in diamonds. Cancelling drops the
  // order for nothing; confirming keeps it and leaves 20 - 8 = 12 diamonds.
  test.each([
    ['cancel_btn', 0, 0],
    ['ensure_btn', 1, 8],
  ] as const)(
    'asks once on the main board if the order has expired elsewhere, and applies the answer: %s',
    async (button, left, price) => {
      expect(prompt.isViewVisible).toBe(false);
      const { resData } = event.save;
      resData.setResourceByType(ResourceType.Diamond, 20);
      await goTo(MAIN);
      expect(prompt.isViewVisible).toBe(true);
      prompt.getView()?.getNodeWithName(button)?.emit('click');
      await event.stage.seconds(1);
      // A question that has been answered must not return, neither on the other boards nor at
      // home.
      await goAwayAndBack(MAIN);
      expect([prompt.isViewVisible, running().length, resData.getResourceByType(ResourceType.Diamond)]).toEqual([
        false,
        left,
        20 - price,
      ]);
    },
  );
});
