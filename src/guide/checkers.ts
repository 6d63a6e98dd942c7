import { getOrderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/PrefUtils';
import { ResourceType } from '#framework/ResourceDefine';
import { ViewManager } from '#framework/views/ViewManager';
import { RoomInfoProvider } from '#rooms/config/RoomInfoProvider';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { board, hasBegun, isNew, isRoomTop, level, player, pointAt, pointAtCell } from './conditions';
import { GuidePrefKey } from './GuidePrefKey';
import { boardScreen } from './locations';
import { registerGuide } from './registerGuide';

/* The guides of the game's own screens, and when each may start. Those of features come with them. */

export const hasReadyOrder = (on = BoardType.MAIN): boolean =>
  getOrderManager()
    ?.getAllDoingTasks(on)
    .some((order) => order.canTake() && order.checkTaskComplete()) ?? false;

const SAND_CLOCK = '10291';

const between = (from: number, to: number): boolean => level() >= from && level() <= to;

const hasHandedInOrder = (): boolean => (PlayerManager.instance?.userData.taskData.getCompletedTasks().length ?? 0) > 0;

const hasBuilt = (): boolean =>
  level() > 1 || (PlayerManager.instance?.userData.sceneData.allBuiltObjectIds.length ?? 0) > 0;

/** From the first order to the first furniture; who left in the middle of it is led on from there. */
function leadsToFurniture(): boolean | string {
  if (!player()?.noviceGuideOver || !board()) return false;
  if (!hasHandedInOrder()) return hasReadyOrder();
  return !hasBuilt() && SceneHelper.checkMainRoomCanBuild() && '210010';
}

function canMerge(): boolean {
  const [first] = board()?.guides.findGuideGrids() ?? [];
  return Boolean(first?.item?.itemId) && pointAt('210034', `BoardGridAllItems_${first?.item?.itemId}`);
}

function canProduce(): boolean {
  const [grid] = board()?.guides.findGuideProduceGrids() ?? [];
  const energy = PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.Power) ?? 0;
  return energy > 0 && !board()?.isBoardFull && pointAtCell('210035', grid);
}

/** His first furniture stands, and no order waits for him: now there is time for what else a board can do. */
const canLearnMore = (name: string): boolean =>
  isNew(name) && !isNew('FirstBuildRoomChecker') && level() > 1 && !hasReadyOrder();

function hasEnergyToTake(name: string): boolean {
  const grid = board()?.gameBoard.boardGrids.find(
    ({ isItemValid, item }) => isItemValid && !item?.isFrozen && item?.itemConfig?.useRestype === ResourceType.Power,
  );
  return canLearnMore(name) && pointAtCell('210024', grid);
}

/** The level's gift and its twin on the board make the first larger item. It ends when the gift is taken, not before. */
function hasTwinWaiting(): boolean {
  const waiting = PlayerManager.instance?.userData.unclaimedData.unclaimedItemData;
  const view = board();
  if (waiting?.firstItemId !== '10004' || level() !== 2) return false;
  return view !== undefined && !view.isBoardFull && view.hasItemIdInBoard('10004');
}

/** The gift has to be the first thing that waits beside the board; one that was given before may lie on it by now. */
function canTryClock(name: string): boolean | string {
  const view = board();
  if (!isNew(name) || !view) return false;
  const waiting = PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.firstItemId;
  if (!hasBegun(name)) return !waiting;
  return waiting === SAND_CLOCK || (view.hasItemIdInBoard(SAND_CLOCK) && '220142');
}

/** Only the main board has a warehouse. */
function canStore(): boolean {
  if (BoardController.curBoardType !== BoardType.MAIN) return false;
  const view = board();
  const warehouse = Entry.getController('WareHouseViewController');
  return Boolean(view?.isBoardFull && view.guides.anyNormalGridExceptProduceItem() && !warehouse?.isFull());
}

/** Between a finished room and the next one nothing but its celebration has a place. */
function isLeavingRoom(): boolean {
  const room = Entry.getController('RoomViewController');
  return room?.isInRoomBuildProgress === true && room.isRoomObjectAllBuilt;
}

/** The shortcut to the furniture stands at the head of the orders, which may have been pushed on. */
const seesWayToBuild = (): boolean => (boardScreen()?.magicViewWorldRect.center.x ?? 0) > 0;

/** The hints of idle hands that point to what can be built. */
const BUILD_HINTS = ['210031', '210037'] as const;
/** So many of them until something is built: who saves his stars knows the way by then. */
const REMINDERS = 3;
let sinceBuilt = { built: -1, hints: 0 };

function savesStars(): boolean {
  const built = RoomInfoProvider.getUnlockedObjectIds(RoomInfoProvider.currentGameModule).length;
  const guides = Entry.getManager('GuideManager');
  const hints = BUILD_HINTS.reduce((sum, row) => sum + (guides?.getIncreaseGuideCount(row) ?? 0), 0);
  if (sinceBuilt.built !== built) sinceBuilt = { built, hints };
  return hints - sinceBuilt.hints >= REMINDERS;
}

const isFirstRefillFree = (): boolean => Entry.getController('PlusPowerViewController')?.isFirstFree ?? false;

registerGuide('RookieChecker', '210001', () => player()?.noviceGuideOver === false && level() === 1);
registerGuide('FirstCompleteTaskChecker', '210009', leadsToFurniture);
registerGuide('FirstBuildRoomChecker', '210011', (name) => isNew(name) && hasBuilt() && board() !== undefined);
registerGuide('UnclaimedItemChecker', '210013', hasTwinWaiting);
registerGuide('BuyEnergyChecker', '210020', (name) => isNew(name) && board() !== undefined && isFirstRefillFree());
registerGuide(
  'StoreChecker',
  '210022',
  (name) =>
    isNew(name) &&
    level() === 5 &&
    !PrefUtils.getBool(GuidePrefKey.StoreOpen) &&
    Entry.getController('StoreViewController') !== undefined &&
    !Entry.getManager(ViewManager)?.isLoadingView &&
    !isLeavingRoom(),
);
registerGuide('EnergyUseChecker', '210024', hasEnergyToTake);
registerGuide('ProduceItemDetailChecker', '210026', (name) => canLearnMore(name) && board() !== undefined);
registerGuide(
  'BubbleChecker',
  '210082',
  (name) => isNew(name) && board() !== undefined && BoardController.curBoardViewController?.hasFreeBubble === true,
);
registerGuide(
  'BuildRoomChecker',
  '210025',
  (name) =>
    isNew(name) && between(3, 5) && board() !== undefined && SceneHelper.checkMainRoomCanBuild() && seesWayToBuild(),
);
registerGuide(
  'ProduceItemSpeedUpChecker',
  '210030',
  (name) => isNew(name) && player()?.noviceGuideOver === true && board() !== undefined,
);
registerGuide('SandClockGuideChecker', '220140', canTryClock);
registerGuide(
  'ForceWareHouseChecker',
  '210090',
  (name) =>
    isNew(name) &&
    between(3, 6) &&
    canStore() &&
    !Entry.getController('WareHouseViewController')?.hasAnyItemInWareHouse(),
);
// Both point at the bar over the board in front, which can be a cup's.
registerGuide(
  'BuildRoomPromptChecker',
  '210031',
  () => board() !== undefined && SceneHelper.checkCurRoomCanBuild() && seesWayToBuild() && !savesStars(),
);
registerGuide('WareHouseChecker', '210032', canStore);
registerGuide(
  'CompleteTaskChecker',
  '210033',
  () => board() !== undefined && hasReadyOrder(BoardController.curBoardType),
);
registerGuide('MergeChecker', '210034', canMerge);
registerGuide('BornChecker', '210035', canProduce);
registerGuide('MainRoomToBoardChecker', '210036', isRoomTop);
// After each thing that was built; who has furnished a room or two needs nobody to say so.
registerGuide(
  'MainRoomBuildChecker',
  '210037',
  () =>
    isRoomTop() &&
    Entry.getManager('GuideManager')?.isGuideLevelSatisfied() === true &&
    SceneHelper.checkMainRoomCanBuild() &&
    !savesStars(),
);
