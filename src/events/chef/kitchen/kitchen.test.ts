/*
 * Plays the kitchen through its board view. Before each test, the event is opened and the page is
 * shown; a test then lays items on cells, drags or taps, lets stage time pass, and compares the
 * state of the game with what it expects. The helpers look up the board and its data at each call,
 * because beforeEach replaces `event` and `kitchen`, and a test may reload the page or the saved
 * record.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import '#board/rules/allRules';
import { GameBoardBubble } from '#board/data/GameBoardBubble';
import { MachineState, MachineType } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import '#board/received/UnclaimedItemListView';
import { UnclaimedItemListViewController } from '#board/received/UnclaimedItemListViewController';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { GuideModel } from '#config/generated/models';
import type { Point } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { retryNow } from '#framework/assets/retryUntilLoaded';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TipsManager } from '#framework/views/TipsManager';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import { guideByName } from '#guide/registerGuide';
import { BlankAtlas } from '#hosts/headless/boardStage';
import { TaskView } from '#tasks/bar/TaskView';
import { TaskManager } from '#tasks/TaskManager';
import { ChefController } from '../ChefController';
import { ChefBoardViewController } from './ChefBoardViewController';
import './ChefBoardView';
import './guides';
import { BaseMachineView } from './BaseMachineView';
import type { GameBoardMachineLayer } from './GameBoardMachineLayer';
import './GameBoardMachineLayer';
import './GameMachineInfoView';

const { OVEN, JUICER } = MachineType;
const [RICE, TOMATO, EGG, ORANGE, RISOTTO] = ['1620074', '1620055', '1620056', '1620037', '1620011'] as const;
const FRUIT_BOX = '1620033';
/**
 * A point on the oven, used for drops as well as taps.
 */
const OVEN_DOOR = { x: 111, y: 782 };

let event: OpenEvent<ChefController>;
let kitchen: ChefBoardViewController;
/**
 * Keys of the tips of the current test, in the order in which they were requested.
 */
let tips: string[];

const board = (): GameBoardView => kitchen.gameBoardView ?? expect.fail('The kitchen does not show.');
const data = () => event.rules.userChefData?.boardData ?? expect.fail();
const machine = (type = OVEN) => data().getMachineData(type);
const at = (x: number, y: number) => data().gameBoard.gridAt({ x, y }) ?? expect.fail();
/**
 * Writes to the data directly and replaces what the cell held. The view learns of the change only
 * through the refresh.
 */
const lay = (x: number, y: number, id: string) => {
  at(x, y).item = newItem(id);
  board().refresh();
};
/**
 * Sends the events of one complete drag, then lets half a second pass, so that callers see the
 * state after the drop has been handled.
 */
const drag = async (from: Point, to: Point) => {
  board().onDragStart(from);
  board().onDragMove(from, to);
  board().onDragEnd(from, to);
  await event.stage.seconds(0.5);
};
const put = (x: number, y: number, to: Point = OVEN_DOOR) => drag(at(x, y).center, to);
/** Ids of all items on the board and in the machines. */
const ownedIds = () => [
  ...data().gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []),
  ...data().machineDatas.flatMap(({ items }) => items.flatMap(({ itemId }) => itemId ?? [])),
];
/**
 * An ingredient that has moved into a machine still counts, so this number changes only if an item
 * is really used up or created.
 */
const count = (id: string) => ownedIds().filter((each) => each === id).length;

beforeEach(async () => {
  tips = [];
  // Records the key in place of showing the tip, so tests can compare the exact list of messages.
  vi.spyOn(TipsManager.prototype, 'show').mockImplementation((key) => void tips.push(String(key)));
  event = openEvent(ChefController, { startsRules: true });
  const assets = event.stage.entry.getManager(AssetsManager);
  // Blank atlases stand in for the pictures, so the tests do not depend on image files.
  if (assets) assets.loadAtlasAsync = async (path) => new BlankAtlas(path);
  kitchen = event.stage.controller(ChefBoardViewController);
  kitchen.showView();
  // Gives the page time to appear. Before that, `board()` would fail the test.
  await event.stage.seconds(2);
});

describe('cooking', () => {
  it('takes two ingredients, and moves the finished dish to the board', async () => {
    lay(2, 7, RICE);
    lay(3, 7, TOMATO);
    // The board may have tomatoes of its own, so the test compares with this number and not with
    // 1.
    const tomatoes = count(TOMATO);
    await put(2, 7);
    expect([machine().items.length, at(2, 7).isEmpty]).toEqual([1, true]);
    await put(3, 7);
    // The tomato is in the oven but not used up yet, so the count is unchanged. It drops by one
    // when the dish is finished.
    expect([machine().state, count(TOMATO)]).toEqual([MachineState.WORK, tomatoes]);
    // 25 frames of 1.01 seconds make 25.25 seconds, which is enough for this dish.
    await event.stage.frames(25, 1.01);
    expect([machine().state, count(RISOTTO), count(TOMATO)]).toEqual([MachineState.NORMAL, 1, tomatoes - 1]);
    expect(tips).toEqual(['UI_new_menu']);
  });

  it.each([
    ['an item that cannot be cooked', '1620001', 'UI_cannot_cook'],
    ['an item for another machine', ORANGE, 'UI_cannot_use_machine'],
    ['an item that makes no dish with the first ingredient', EGG, 'dinner_not_success'],
  ])('leaves %s on its cell', async (_what, id, tip) => {
    lay(2, 7, RICE);
    lay(3, 7, id);
    await put(2, 7);
    // Taken with the rice already in the oven, so the comparison also shows that a refused item
    // does not push the first ingredient out.
    const before = ownedIds();
    await put(3, 7);
    expect([at(3, 7).item?.itemId, tips]).toEqual([id, [tip]]);
    expect(ownedIds()).toEqual(before);
  });
});

it('ends a tutorial when it is no longer needed: after an ingredient was put in, and after the dish is ready', async () => {
  const ended: string[] = [];
  @registerClass('GuideManager')
  class Guides extends BaseManager {
    /**
     * Only records the id, so the test can see which tutorial steps were ended and when.
     */
    finishGuideById = (id: string) => ended.push(id);
  }
  event.stage.entry.addManager(Guides);
  lay(2, 7, RICE);
  lay(3, 7, TOMATO);
  await put(2, 7);
  expect(ended).toContain('220089');
  await put(3, 7);
  // Starting to cook is not enough: this step ends when the first dish lands on the board.
  expect(ended).not.toContain('220078');
  await event.stage.frames(25, 1.01);
  expect(ended).toContain('220078');
});

it('the first tutorial points at the order for the first dish, and continues at the step where the player has left it', async () => {
  // The checker requires a usable cell with this item before it looks at the order.
  lay(2, 7, '1620001');
  // The tutorials find cells only while the player is on the chef board. The exit at the end keeps
  // this state out of the following tests.
  BoardController.enterBoard(BoardType.CHEF);
  const orders = event.stage.entry.addManager(TaskManager);
  const wants = (taskId: string, dish: string) => ({
    taskId,
    taskItems: [],
    isTaskNeedItem: (id: string) => id === dish,
    checkTaskComplete: () => false,
  });
  // The other order comes first, so the checker has to find the right one by its dish.
  vi.spyOn(orders, 'getAllDoingTasks').mockReturnValue([wants('cards', EGG), wants('guest', RISOTTO)] as never);
  // Pretends that the order has a cell in the order bar.
  vi.spyOn(TaskView.instantiate ?? expect.fail(), 'cellOf').mockReturnValue({} as never);
  // With fewer than two grains and no rice, the tutorial starts at its beginning, which the
  // checker reports as true and not as an id.
  expect(guideByName('ChefTaskChecker')?.check('ChefTaskChecker')).toBe(true);
  expect(GuideModel.getModelById('220073')?.locations).toEqual(['ChefTask_guest']);
  const goesOn = () => guideByName('ChefTaskChecker')?.check('ChefTaskChecker');
  // Two grains are ready to merge, so the tutorial skips ahead to '220075'.
  for (const x of [3, 4]) lay(x, 7, '1620073');
  const seen = [goesOn()];
  // Replaces one of the grains. The checker looks for rice before it counts grains, so the single
  // grain that is left does not send the player back.
  lay(3, 7, RICE);
  seen.push(goesOn());
  // The rice is now in the oven and the board has no tomato, which gives '220076'. The tomato laid
  // next changes that to '220077'.
  await put(3, 7);
  seen.push(goesOn());
  lay(3, 7, TOMATO);
  seen.push(goesOn());
  // With both ingredients the oven is no longer free, so the tutorial must not start at all.
  await put(3, 7);
  seen.push(goesOn());
  expect(seen).toEqual(['220075', '220079', '220076', '220077', false]);
  BoardController.exitBoard(BoardType.CHEF);
});

it('the tutorial for the fruit box can start while the list of received items is open, but under no other window', async () => {
  lay(2, 7, FRUIT_BOX);
  BoardController.enterBoard(BoardType.CHEF);
  const list = event.stage.controller(UnclaimedItemListViewController);
  const canStart = () => guideByName('ChefFruitBoxBornChecker')?.check('ChefFruitBoxBornChecker');
  const windows = event.stage.entry.getManager(ViewManager);
  list.showView({ x: 375, y: 600 });
  await event.stage.seconds(1);
  // The one mask belongs to the list itself. While the list is visible, the tutorials tolerate one
  // covering window.
  expect([windows?.showingMaskCount, canStart()]).toEqual([1, true]);
  list.hideView();
  // The count is 1 again, but the list is closed, so the tolerated number is 0 and the same check
  // fails.
  vi.spyOn(ViewManager.prototype, 'showingMaskCount', 'get').mockReturnValue(1);
  expect(canStart()).toBe(false);
  BoardController.exitBoard(BoardType.CHEF);
});

/** Puts rice and a tomato into the oven, which then starts to cook. */
async function startCooking(): Promise<void> {
  lay(2, 7, RICE);
  lay(3, 7, TOMATO);
  await put(2, 7);
  await put(3, 7);
  // Stops the test here if cooking did not begin, so that a later expectation does not fail for a
  // misleading reason.
  expect(machine().state).toBe(MachineState.WORK);
}

const fillBoard = () => {
  // Only empty cells are filled, so items laid earlier stay. The oven does not accept this item.
  for (const grid of data().gameBoard.boardGrids) if (grid.isEmpty) grid.item = newItem(ORANGE);
  board().refresh();
};
const tap = async (point: Point) => {
  board().onTouch(point);
  await event.stage.seconds(0.2);
};

describe('a full board', () => {
  it('keeps the dish in its machine until a cell is empty', async () => {
    await startCooking();
    // Filled only after the ingredients have left their cells. Otherwise those two cells would be
    // free for the dish.
    fillBoard();
    await event.stage.frames(25, 1.01);
    // The waiting dish causes no message by itself; the tip about the full board comes from the
    // tap that follows.
    expect([machine().state, tips]).toEqual([MachineState.DONE, []]);
    await tap(OVEN_DOOR);
    expect([machine().state, tips]).toEqual([MachineState.DONE, ['tishi_qpfull']]);
    // Empties one cell. The dish must then move there without another tap.
    board().saleItemWithProvider(at(4, 7));
    await event.stage.seconds(1);
    expect([machine().state, count(RISOTTO)]).toEqual([MachineState.NORMAL, 1]);
  });

  it('gets the finished dish if the player merges two items to a producer', async () => {
    await startCooking();
    // Laid before the board is filled, so the pair that can merge keeps its two cells.
    for (const x of [3, 4]) lay(x, 7, '1620051');
    fillBoard();
    // Finishes the dish while no cell is empty, so it has to wait until the merge frees one.
    machine().speedUp();
    // The new producer is nearer to the oven than the other empty cell.
    await put(4, 7, at(3, 7).center);
    expect([at(3, 7).item?.itemId, count(RISOTTO)]).toEqual(['1620052', 1]);
  });

  it('keeps an ingredient in its machine', async () => {
    lay(2, 7, RICE);
    await put(2, 7);
    // Also takes the cell from which the rice came, so the rice has no way back.
    fillBoard();
    const before = ownedIds();
    expect(board().layers.machine?.returnIngredient(machine())).toBe(false);
    expect(ownedIds()).toEqual(before);
    board().saleItemWithProvider(at(4, 7));
    expect([board().layers.machine?.returnIngredient(machine()), machine().isEmpty]).toEqual([true, true]);
    // The rice goes to the cell that is empty now, not to the one it came from.
    expect(at(4, 7).item?.itemId).toBe(RICE);
  });
});

it('a tap selects the bubble first, then the machine, then the cell', async () => {
  const chosen = vi.spyOn(board().boardPage ?? expect.fail(), 'onSelectDataProvider');
  lay(2, 7, RICE);
  const bubble = new GameBoardBubble(newItem(EGG) ?? expect.fail());
  // The same point as the oven, so a single tap could mean either of them.
  bubble.position = OVEN_DOOR;
  data().addBubble(bubble);
  board().bubbles.show(bubble);
  await tap(OVEN_DOOR);
  expect(chosen).toHaveBeenLastCalledWith(bubble);
  // An unlocked bubble no longer takes the tap, so the same point now selects the oven.
  bubble.unlock();
  await tap(OVEN_DOOR);
  expect(chosen).toHaveBeenLastCalledWith(expect.objectContaining({ machineData: machine() }));
  await tap(at(2, 7).center);
  expect(chosen).toHaveBeenLastCalledWith(expect.objectContaining({ boardGrid: at(2, 7) }));
});

it('diamonds finish the cooking, but are not spent on a finished dish', async () => {
  await startCooking();
  const purse = event.save.resData;
  purse.setResourceByType(ResourceType.Diamond, 10);
  const bar = kitchen.bottomView?.gameItemInfoView ?? expect.fail();
  const [first] = data().gameBoard.boardGrids.filter(({ isMachine }) => isMachine);
  const item = first?.item ?? expect.fail();
  bar.showItemInfoView({ isBubble: false, isMachine: true, item, machineData: machine() });
  bar.onMachineSpeedUpButtonHandle(1);
  // The second call finds a finished dish and must cost nothing: 10 - 1 = 9 diamonds remain.
  bar.onMachineSpeedUpButtonHandle(1);
  expect([machine().state, purse.getResourceByType(ResourceType.Diamond)]).toEqual([MachineState.DONE, 9]);
  // The dish is still in the oven right after the payment and needs this time to reach the board.
  await event.stage.seconds(2);
  expect(count(RISOTTO)).toBe(1);
});

it.each([
  [
    'with one ingredient in the oven',
    async () => {
      lay(2, 7, RICE);
      await put(2, 7);
    },
  ],
  ['while a dish is cooking', startCooking],
  [
    'with a finished dish',
    async () => {
      await startCooking();
      // Without an empty cell the finished dish stays in the oven, which is the state that this
      // case needs.
      fillBoard();
      machine().speedUp();
    },
  ],
])('a restart %s loses nothing', async (_when, prepare) => {
  await prepare();
  const before = [machine().state, ownedIds()];
  event.save.updateUserData();
  const record = event.rules.userChefData ?? expect.fail();
  // The record is written out, left and read back, so anything missing from the stored form would
  // show up as a difference.
  const stored = record.serialization();
  record.leave();
  record.deserialization(stored);
  event.stage.entry.getManager(EventManager)?.dispatchEvent(EventName.USER_DATA_UPDATE);
  expect([machine().state, ownedIds()]).toEqual(before);
  await event.stage.frames(25, 1.01);
  // The machines are looked up again after the reload: the views must show the machines that the
  // data holds now.
  expect(board().layers.machine).toMatchObject({
    machineViews: [{ machineData: machine() }, { machineData: machine(JUICER) }],
  });
});

it('loads a machine again if its download has failed, and the player can leave the kitchen', async () => {
  // beforeEach has already loaded the oven, so the page is destroyed before the download is made
  // to fail.
  kitchen.destroyView();
  await event.stage.seconds(1);
  const bring = event.stage.makeUnavailable('remote/-activity/-chef/board/prefab/oven');
  kitchen.showView();
  await event.stage.seconds(2);
  const layer = () => board().layers.machine as GameBoardMachineLayer;
  expect(layer().machineWithType(OVEN)).toBeUndefined();
  // One failed download must not keep the other machine from appearing.
  expect(layer().machineWithType(JUICER)).toBeDefined();
  bring();
  // Asks for the failed download again at once, so the test does not have to wait for the next
  // attempt.
  retryNow();
  await event.stage.seconds(1);
  expect(layer().machineWithType(OVEN)).toBeDefined();
  kitchen.toMainBoard();
  await event.stage.seconds(2);
  expect(kitchen.isViewVisible).toBe(false);
});

it('ends the transition if the event has closed the kitchen while the player was leaving', async () => {
  const falling: (() => void)[] = [];
  const risen = vi.fn();
  @registerClass('AnimationViewController')
  class Curtain extends BaseController {
    /**
     * Keeps the callback and does not call it, so the test decides when the curtain is down.
     */
    playCloseCurtainAnimation = (down: () => void) => falling.push(down);
    playOpenCurtainAnimation(up: () => void): void {
      risen();
      up();
    }
  }
  event.stage.controller(Curtain);
  kitchen.gameStart();
  await event.at(49);
  kitchen.toMainBoard();
  // Runs the callbacks late, when the kitchen has already been closed.
  for (const down of falling) down();
  await event.stage.seconds(2);
  // Both transitions lowered the curtain, so it must rise twice even though the page is gone.
  // Otherwise the screen would stay covered.
  expect([falling.length, risen.mock.calls.length, kitchen.getView() === undefined]).toEqual([2, 2, true]);
});

it('stops listening to the machines when the page is destroyed', async () => {
  await startCooking();
  const heard = vi.spyOn(BaseMachineView.prototype as unknown as { onWorkInterval(): void }, 'onWorkInterval');
  kitchen.destroyView();
  // Each frame is longer than a second, so a listener left on the cooking oven would have been
  // called.
  await event.stage.frames(3, 1.01);
  expect(heard).not.toHaveBeenCalled();
});
