/*
 * Ties names of tutorial targets to functions that find the target's area on the screen. The names
 * are registered when the module loads, but controllers and views are looked up only when a step
 * asks for its shape, so a view that is missing then means no target. Arguments arrive as strings,
 * hence the conversions to numbers. Some functions also store an item or index in a controller, so
 * asking for a shape can have side effects.
 */
import { ItemType } from '#board/items/ItemDefine';
import { itemConfigForId } from '#board/items/itemRows';
import { BoardController } from '#board/registry/BoardController';
import type { BaseBoardView } from '#board/screen/BaseBoardView';
import type { GameBoardView } from '#board/screen/GameBoardView';
import type { Point } from '#engine/math';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { TaskView } from '#tasks/bar/TaskView';
import { BaseGuideLocation } from './BaseGuideLocation';
import { registerLocation } from './registerLocation';
import { rectAround, type Shape } from './TutorialParams';

export const boardView = (): GameBoardView | undefined => BoardController.getCurBoard();

/**
 * Follows the controller of the current board, while `mainBoardScreen` asks for one fixed
 * controller.
 */
export const boardScreen = (): BaseBoardView | undefined =>
  (BoardController.curBoardViewController as BaseViewController<BaseBoardView> | undefined)?.getView();

export const mainBoardScreen = (): BaseBoardView | undefined => Entry.getController('BoardViewController')?.getView();

/** Selects the item that the window of item lines shows when it opens. */
function showLineOf(itemId: string | undefined): void {
  const lines = Entry.getController('MergeLineViewController');
  // Without an ID, the earlier choice stays in place.
  if (lines && itemId) lines.preferItemId = itemId;
}

registerLocation('TabBar', ([index = '0']) => {
  const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
  // The y coordinate is the lower edge, so reducing the height cuts from the top: a tab 100 wide
  // and 130 high loses its upper 30.
  const tab = tabs?.getTabBarItemWorldRect(Number(index));
  // The area of a tab includes space at the top that only the picture of the selected tab uses. For the other tabs,
  // this space is left out.
  return tab && new Rect(tab.x, tab.y, tab.width, Math.min(tab.width, tab.height));
});

registerLocation('BoardGrid', ([x = '0', y = '0']) => boardView()?.gridRectAt({ x: Number(x), y: Number(y) }));
registerLocation('BoardGridItem', ([id = '']) => boardView()?.guides.gridRectsForItemId(id)[0]);
// The step has no main target here. The cells are passed as further targets, so every match is
// included, not just the first one as above.
registerLocation('BoardGridAllItems', () => undefined, {
  getOtherTargets: ([id = '']) => boardView()?.guides.gridRectsForItemId(id) ?? [],
});
/** An item on the board that is no producer. The choice stays the same during the step. */
@registerClass('BoardGridAnyItemLocation')
export class BoardGridAnyItemLocation extends BaseGuideLocation {
  private chosen: Point | undefined;

  shape(): Shape | undefined {
    // Keeps the first cell found and searches again only while there is none. The cell's position
    // is stored instead of its rectangle, which is computed on each call.
    this.chosen ??= boardView()?.guides.anyNormalGridExceptProduceItem()?.vector;
    return this.chosen && boardView()?.gridRectAt(this.chosen);
  }
}

registerLocation('BoardGridClosestToWareItem', () => {
  const grid = boardView()?.guides.closestToWareNormalGridExceptProduceItem();
  return grid && boardView()?.gridRectAt(grid.vector);
});
registerLocation('BoardItemInfo', () => boardScreen()?.bottomView?.gameItemInfoView.getFirstOperateBtnWorldRect());
registerLocation('BoardItemDetail', ([id]) => {
  const at = boardScreen()?.bottomView?.gameItemInfoView.getItemDetailButtonWorldPosition();
  // Must happen before the player taps the button, because the window reads the choice when it
  // opens.
  if (at) showLineOf(id);
  return at && rectAround(at, 80);
});
registerLocation('BoardBubble', () => boardView()?.layers.bubble.guideShape());
registerLocation(
  'BoardReceive',
  () => {
    const button = boardScreen()?.taskView?.unclaimedBtn?.node;
    // `registerLocation` checks the visibility of nodes but not of rectangles, so a hidden button
    // has to be excluded here.
    return button?.activeInHierarchy ? rectAround(button.worldPosition, 130) : undefined;
  },
  { scrollToTarget: () => TaskView.instantiate?.showCell(TaskView.instantiate.unclaimedBtn) },
);
registerLocation('BoardReceiveItem', () => {
  const list = Entry.getController('UnclaimedItemListViewController');
  const receivedItems = list?.getUnclaimedGridDatas(BoardType.MAIN).slice(0, 5) ?? [];
  if (!list || receivedItems.length === 0) return undefined;
  const isBox = ({ itemId }: { itemId: string }) => itemConfigForId(itemId)?.isCreator === ItemType.BoxProduce;
  // Without a box among the first five items, `findIndex` returns -1 and the first item is used. A
  // box at index 2 gives 2, one at index 6 gives 0.
  list.guideItemIndex = Math.max(0, receivedItems.findIndex(isBox));
  const at = list.getUnclaimedItemWorldPos(list.guideItemIndex);
  return at && rectAround(at, 100);
});
/** Step 1 points at the selected board cell, step 4 at the information about the selected item. */
registerLocation('SandClock', ([step]) => {
  if (step === '1') {
    const selected = boardView()?.rules.touch.currentSelectedBoardGrid;
    return selected && boardView()?.gridRectAt(selected.vector);
  }
  // Returning the node itself makes `registerLocation` use its visible bounds. Steps other than 1
  // and 4 have no target.
  return step === '4' ? mainBoardScreen()?.bottomView?.gameItemInfoView.node : undefined;
});
registerLocation('WareHouse', () => {
  const door = boardScreen()?.bottomView?.getNodeWithName('ware_house_entry');
  return door?.activeInHierarchy ? rectAround(door.worldPosition, 135) : undefined;
});

// The hand points at the button at the bottom of the order.
registerLocation('TaskComplete', () => boardScreen()?.firstTaskWorldRect, { delta: { x: 8, y: -28 } });
registerLocation('TaskItem', ([index = '0']) => {
  const slot = boardScreen()?.getFirstTaskTargetItemInfo(Number(index));
  showLineOf(slot?.itemId);
  return slot && rectAround(slot.position, 80);
});
registerLocation(
  'TaskMagic',
  () => {
    const rect = boardScreen()?.magicViewWorldRect;
    // Leaves a margin of 6 on each side.
    return rect && rectAround(rect.center, rect.width + 12, rect.height + 12);
  },
  { scrollToTarget: () => TaskView.instantiate?.showCell(TaskView.instantiate.magicView) },
);

registerLocation('StatusBarEntry', ([index = '0']) =>
  Entry.getController('StatusBarViewController')?.guideEntryRect(Number(index)),
);
registerLocation('MainBuildButton', () => {
  const at = Entry.getController('MainViewController')?.buildEntryWorldPosition();
  return at && rectAround(at, 160, 170);
});
registerLocation('BuildRoomObject', () => Entry.getController('BuildRoomViewController')?.buildButtonShape());

registerLocation('SettingSwitch', ([index = '']) => {
  const at = Entry.getController('SettingViewController')?.switchWorldLocationAt(Number.parseInt(index, 10));
  // A position of exactly (0, 0) counts as no position. The area's middle is 50 to the left of the
  // switch: for x = 200, it reaches from 0 to 300.
  return at && (at.x || at.y) ? rectAround({ x: at.x - 50, y: at.y }, 300, 90) : undefined;
});

// These areas come from the views, which are looked up by the full name, such as
// "RecordBtnLocation". Until a view is registered under it, the step has no target.
for (const stem of ['RecordBtn', 'DrawerBtn', 'WareHouseClose', 'WareHouseGrid', 'BuyEnergy']) {
  registerLocation(stem);
}
