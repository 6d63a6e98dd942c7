import { itemLanded, mergeShown } from '#board/boardMoments';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { MachineType } from '#board/items/ItemDefine';
import { getMaterialItemIds } from '#board/items/recipes';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { guideManager, startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { randomElement } from '#framework/utils/lists';
import { ViewManager } from '#framework/views/ViewManager';
import { DragAction } from '#guide/actions';
import { isNew, pointAt } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { TaskView } from '#tasks/bar/TaskView';
import type { ChefMachineView } from './ChefMachineView';
import type { GameBoardMachineLayer } from './GameBoardMachineLayer';

/* Registers the tutorials on the kitchen's board. */

const [RICE_BIN, FRUIT_BOX, SMALL_FRIDGE, BREAD_BOX] = ['1620001', '1620033', '1620051', '1620082'] as const;
/** Two grains merge into rice. Rice and a tomato make the first dish. */
const [GRAIN, RICE, TOMATO] = ['1620073', '1620074', '1620055'] as const;
const FIRST_DISH = '1620011';
/** Id of the tutorial step that says that cooking takes some time. */
const COOKING_GUIDE = '220078';

/** Names of the tutorials to start after a merge, by the id of the new item. */
const GUIDES_AFTER_MERGE: Readonly<Record<string, string>> = {
  '1620074': 'checkChefRiceBornGuide',
  '1620052': 'checkChefIceBoxBornGuide',
  [BREAD_BOX]: 'checkChefBreadBoxBornGuide',
};
/** Names of the tutorials to start when an item has arrived on the board, by the id of the item. */
const GUIDES_AFTER_ARRIVAL: Readonly<Record<string, string>> = {
  [SMALL_FRIDGE]: 'checkChefIceBoxMergeGuide',
  [FRUIT_BOX]: 'checkChefFruitBoxBornGuide',
};
mergeShown.attach('ChefController', ({ nextItemId = '' }) => {
  const guide = GUIDES_AFTER_MERGE[nextItemId];
  if (guide) startGuide(guide);
});
itemLanded.attach('ChefController', ({ itemId = '' }) => {
  if (itemId === FIRST_DISH) guideManager()?.finishGuideById(COOKING_GUIDE);
  const guide = GUIDES_AFTER_ARRIVAL[itemId];
  // Closes the list of received items, because it could cover the items to which the tutorial points.
  if (guide && startGuide(guide)) receivedItems()?.hideView();
});

const receivedItems = () => Entry.getController('UnclaimedItemListViewController');
const screen = () => Entry.getController('ChefBoardViewController');
const machines = () => screen()?.gameBoardView?.layers.machine as GameBoardMachineLayer | undefined;
const machineOf = (type = ''): ChefMachineView | undefined =>
  machines()?.machineWithType(Number(type) || MachineType.OVEN);

/** Returns the kitchen's board if at most `maxWindows` windows cover it. */
function kitchen(maxWindows = 0): GameBoardView | undefined {
  const views = Entry.getManager(ViewManager);
  const isCovered = (views?.showingMaskCount ?? 0) > maxWindows || views?.hadViewOpening;
  return BoardController.isInChefBoard() && !isCovered ? screen()?.gameBoardView : undefined;
}

const isUsable = ({ isItemValid, item }: GameBoardGrid): boolean => isItemValid && !item?.isFrozen;
/** Returns no cells if a window covers the board, except the list of received items, which closes for a tutorial. */
const cellsWith = (id: string): GameBoardGrid[] =>
  kitchen(receivedItems()?.isViewVisible ? 1 : 0)?.gameBoard.boardGrids.filter(
    (grid) => isUsable(grid) && grid.item?.itemId === id,
  ) ?? [];
const isNewWith =
  (id: string, least = 1) =>
  (name: string) =>
    isNew(name) && cellsWith(id).length >= least;

/** Returns a cell with an item that the machine accepts now, preferably for a dish that an order needs. */
function ingredientFor({ machineData: machine }: ChefMachineView): GameBoardGrid | undefined {
  if (!machine.isFree()) return undefined;
  const partner = machine.getOtherOnlyItemId();
  if (!machine.isEmpty) return partner ? cellsWith(partner)[0] : undefined;
  const grids = kitchen()?.gameBoard.boardGrids.filter(
    (grid) => isUsable(grid) && machine.canItemPutIn(grid.item?.itemId ?? ''),
  );
  const orders = Entry.getManager('TaskManager')?.getAllNeedItemIds(BoardType.CHEF) ?? [];
  const wanted = new Set(orders.flatMap(getMaterialItemIds));
  const best = grids?.filter(({ item }) => wanted.has(item?.itemId ?? '')) ?? [];
  const among = best.length ? best : (grids ?? []);
  return randomElement(among);
}

/**
 * Points the tutorial at an ingredient and at the machine that accepts it. Returns false if no machine accepts an item
 * from the board now.
 */
function pointAtIngredient(): boolean {
  for (const view of machines()?.machineViews ?? []) {
    const grid = ingredientFor(view);
    if (!grid) continue;
    const { x, y } = grid.vector;
    return pointAt('220089', `BoardGrid_${x}_${y}`, `BoardMachine_${view.machineData.machineType}`);
  }
  return false;
}

/** True if the oven is empty and the player has not made the first dish yet. */
const hasNeverCooked = (): boolean =>
  machineOf()?.machineData.isEmpty === true &&
  PlayerManager.instance?.userData.statisticData.isNewMergeItemId(FIRST_DISH) === true;

/** The open order that needs the first dish. */
const firstDishOrder = () =>
  Entry.getManager('TaskManager')
    ?.getAllDoingTasks(BoardType.CHEF)
    .find((order) => order.isTaskNeedItem(FIRST_DISH));

/** Points the tutorial at the order for the first dish. Returns false if the order bar has no such order. */
function pointAtFirstOrder(): boolean {
  const order = firstDishOrder();
  const hasCell = order !== undefined && TaskView.instantiate?.cellOf(order) !== undefined;
  return hasCell && pointAt('220073', `ChefTask_${order.taskId}`);
}

/**
 * Returns where the first tutorial starts: true for the beginning, or the id of a later step if the player already has
 * two grains, or rice. Returns false if the oven is cooking or has a dish.
 */
function nextFirstStep(): boolean | string {
  const oven = machineOf()?.machineData;
  if (oven?.isFree() === false) return false;
  if (oven?.hasItem(RICE)) return cellsWith(TOMATO).length ? '220077' : '220076';
  if (cellsWith(RICE).length) return '220079';
  return cellsWith(GRAIN).length < 2 || '220075';
}

registerGuide(
  'ChefTaskChecker',
  '220073',
  (name) => isNewWith(RICE_BIN)(name) && pointAtFirstOrder() && nextFirstStep(),
  {
    canRestart: true,
  },
);
registerGuide('ChefRiceBornChecker', '220079', (name) => isNew(name) && hasNeverCooked());
registerGuide(
  'ChefTakeFruitBoxChecker',
  '220080',
  (name) =>
    isNew(name) &&
    BoardController.isInChefBoard() &&
    receivedItems()?.getUnclaimedData(BoardType.CHEF)?.firstItemId === FRUIT_BOX,
);
registerGuide('ChefFruitBoxBornChecker', '220081', isNewWith(FRUIT_BOX));
registerGuide('ChefIceBoxMergeChecker', '220082', isNewWith(SMALL_FRIDGE, 2));
registerGuide('ChefBreadBoxBornChecker', '220085', isNewWith(BREAD_BOX));
registerGuide('ChefBubbleChecker', '220086', (name) => isNew(name) && kitchen() !== undefined);
registerGuide('ChefBubbleUnlockChecker', '220087', (name) => isNew(name) && kitchen() !== undefined);
registerGuide('ChefGuideChecker', '220089', () => kitchen() !== undefined && pointAtIngredient());

registerLocation('BoardMachine', ([type]) => machineOf(type)?.boundNode);
registerLocation('ChefTask', ([order = '']) => screen()?.getView()?.getChefTaskViewRect(order), {
  // Scrolls the order bar to the order for the first dish.
  scrollToTarget() {
    const order = firstDishOrder();
    return order && TaskView.instantiate?.showCell(TaskView.instantiate.cellOf(order));
  },
});
registerLocation('ChefAtlasView', () => screen()?.getAtlasBtnRect());

@registerClass('BoardMachinePutItemInAction')
export class BoardMachinePutItemInAction extends DragAction {
  protected drop(start: Point, end: Point): boolean {
    return screen()?.gameBoardView?.drags.endTutorialPutIntoMachine(start, end) ?? false;
  }
}
registerStep('BoardMachineTakeTargetItem', ([type]) => machineOf(type)?.takeTargetItem());
registerStep('BoardMachineTakeFreeItem', ([type]) => machineOf(type)?.takeBack());
