import { ItemType } from '#board/items/ItemDefine';
import { itemConfigForId } from '#board/items/itemRows';
import type {} from '#board/received/UnclaimedItemListViewController';
import { BoardController } from '#board/registry/BoardController';
import type { BaseBoardView } from '#board/screen/BaseBoardView';
import type { GameBoardView } from '#board/screen/GameBoardView';
import type {} from '#board/view/mergeline/MergeLineViewController';
import type { Circle, Point } from '#engine/math';
import { Rect } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { nameOf, registerClass } from '#framework/registry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { BaseGuideLocation } from './BaseGuideLocation';
import type { Shape } from './TutorialParams';

type Args = readonly string[];

/** Registers a thing that rows point at by its stem. */
function location(
  stem: string,
  shape: (args: Args) => Shape | undefined,
  before: (args: Args) => readonly Shape[] = () => [],
): void {
  registerClass(`${stem}Location`)(
    class extends BaseGuideLocation {
      private args: Args = [];

      override onInit(...args: Args): void {
        this.args = args;
      }

      shape(): Shape | undefined {
        return shape(this.args);
      }

      override subLocations(): readonly Shape[] {
        return before(this.args);
      }
    },
  );
}

/** The view that owns the thing has registered itself under the name of its class. */
function lent(stem: string): void {
  registerClass(`${stem}Location`)(
    class extends BaseGuideLocation {
      shape(): Shape | undefined {
        const name = nameOf(this) ?? '';
        return this.guideManager.getGuideDataSource(name)?.shape(name);
      }
    },
  );
}

export const around = ({ x, y }: Point, width: number, height = width): Rect =>
  new Rect(x - width / 2, y - height / 2, width, height);

export const boardView = (): GameBoardView | undefined => BoardController.getCurBoard() as GameBoardView | undefined;

export const boardScreen = (): BaseBoardView | undefined =>
  (BoardController.curBoardViewController as BaseViewController<BaseBoardView> | undefined)?.getView();

/** The view of merge lines opens on this item, however the player comes there. */
function showLineOf(itemId: string | undefined): void {
  const lines = Entry.getController('MergeLineViewController');
  if (lines && itemId) lines.preferItemId = itemId;
}

interface Tabs {
  readonly currentTabViewController: { getTabBarItemWorldRect(stage: number): Rect | undefined } | undefined;
}

location('TabBar', ([index = '0']) =>
  Entry.getManagerByName<Tabs>('TabBarManager')?.currentTabViewController?.getTabBarItemWorldRect(Number(index)),
);

location('BoardGrid', ([x = '0', y = '0']) => boardView()?.gridRectAt({ x: Number(x), y: Number(y) }));
location('BoardGridItem', ([id = '']) => boardView()?.guides.gridRectsForItemId(id)[0]);
location(
  'BoardGridAllItems',
  () => undefined,
  ([id = '']) => boardView()?.guides.gridRectsForItemId(id) ?? [],
);
location('BoardGridAnyItem', () => {
  const grid = boardView()?.guides.anyNormalGridExceptProduceItem();
  return grid && boardView()?.gridRectAt(grid.vector);
});
location('BoardGridClosestToWareItem', () => {
  const grid = boardView()?.guides.closestToWareNormalGridExceptProduceItem();
  return grid && boardView()?.gridRectAt(grid.vector);
});
location('BoardItemInfo', () => boardScreen()?.bottomView?.gameItemInfoView.getFirstOperateBtnWorldRect());
location('BoardItemDetail', ([id]) => {
  const at = boardScreen()?.bottomView?.gameItemInfoView.getItemDetailButtonWorldPosition();
  if (at) showLineOf(id);
  return at && around(at, 80);
});
location('BoardReceive', () => {
  const at = boardScreen()?.receiveWorldPositionForAnimation();
  return at && around(at, 130);
});
location('BoardReceiveItem', () => {
  const list = Entry.getController('UnclaimedItemListViewController');
  const waiting = list?.getUnclaimedGridDatas(BoardType.MAIN).slice(0, 5) ?? [];
  if (!list || waiting.length === 0) return undefined;
  const isBox = ({ itemId }: { itemId: string }) => itemConfigForId(itemId)?.isCreator === ItemType.BoxProduce;
  list.guideItemIndex = Math.max(0, waiting.findIndex(isBox));
  const at = list.getUnclaimedItemWorldPos(list.guideItemIndex);
  return at && around(at, 100);
});
location('WareHouse', () => {
  const warehouse = Entry.getController('WareHouseViewController');
  return warehouse && around(warehouse.entryWorldPosition, 135);
});

location('TaskComplete', () => boardScreen()?.firstTaskWorldRect);
location('TaskItem', ([index = '0']) => {
  const slot = boardScreen()?.getFirstTaskTargetItemInfo(Number(index));
  showLineOf(slot?.itemId);
  return slot && around(slot.position, 80);
});
location('TaskMagic', () => {
  const rect = boardScreen()?.magicViewWorldRect;
  return rect && around(rect.center, rect.width + 50, rect.height + 50);
});

location('StatusBarEntry', ([index = '0']) =>
  Entry.getController<{ guideEntryRect(index: number): Rect }>('StatusBarViewController')?.guideEntryRect(
    Number(index),
  ),
);
location('MainBuildButton', () => {
  const at = Entry.getController<{ buildEntryWorldPosition(): Point }>('MainViewController')?.buildEntryWorldPosition();
  return at && around(at, 160, 170);
});
location('BuildRoomObject', () =>
  Entry.getController<{ buildButtonShape(): Rect | Circle }>('BuildRoomViewController')?.buildButtonShape(),
);

for (const stem of [
  'RecordBtn',
  'DrawerBtn',
  'BoardBubble',
  'WareHouseClose',
  'WareHouseGrid',
  'BuyEnergy',
  'SettingSwitch',
]) {
  lent(stem);
}
