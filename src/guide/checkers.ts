import { getOrderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ViewManager } from '#framework/views/ViewManager';
import { RoomInfoProvider } from '#rooms/config/RoomInfoProvider';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { board, hasBegun, isNew, isRoomTop, level, player, pointAt, pointAtCell } from './conditions';
import { GuidePrefKey } from './GuidePrefKey';
import { boardScreen } from './locations';
import { registerGuide } from './registerGuide';

/*
 * This file registers the tutorials of the main game, with the conditions under which they start. Features register
 * their own tutorials.
 */

export const hasReadyOrder = (on = BoardType.MAIN): boolean =>
  getOrderManager()
    ?.getAllDoingTasks(on)
    .some((order) => order.isReady) ?? false;

const SAND_CLOCK = '10291';

const isLevelBetween = (from: number, to: number): boolean => level() >= from && level() <= to;

const hasHandedInOrder = (): boolean => (PlayerManager.instance?.userData.taskData.getCompletedTasks().length ?? 0) > 0;

const hasBuilt = (): boolean =>
  level() > 1 || (PlayerManager.instance?.userData.sceneData.allBuiltObjectIds.length ?? 0) > 0;

/**
 * Condition for the tutorial that leads from the first order to the first piece of furniture. If the player has handed
 * in an order, but left before building, the result can be the ID of the step that continues the tutorial.
 */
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

/** Condition that two later tutorials share. False while an order is ready. */
const canLearnMore = (name: string): boolean =>
  isNew(name) && !isNew('FirstBuildRoomChecker') && level() > 1 && !hasReadyOrder();

function hasEnergyToTake(name: string): boolean {
  const grid = board()?.gameBoard.boardGrids.find(
    ({ isItemValid, item }) => isItemValid && !item?.isFrozen && item?.itemConfig?.useRestype === ResourceType.Power,
  );
  return canLearnMore(name) && pointAtCell('210024', grid);
}

/**
 * True on level 2 if the player can put the first received item on the board and merge it there. The tutorial can start
 * again until the player takes the received item.
 */
function canMergeLevelGift(): boolean {
  const receivedItems = PlayerManager.instance?.userData.unclaimedData.unclaimedItemData;
  const view = board();
  if (receivedItems?.firstItemId !== '10004' || level() !== 2) return false;
  return view !== undefined && !view.isBoardFull && view.hasItemIdInBoard('10004');
}

/**
 * Condition for the tutorial that grants a sand clock. If the tutorial was started before and its sand clock is already
 * on the board, returns the id of the step that continues the tutorial.
 */
function canTryClock(name: string): boolean | string {
  const view = board();
  if (!isNew(name) || !view) return false;
  const firstReceivedId = PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.firstItemId;
  if (!hasBegun(name)) return !firstReceivedId;
  return firstReceivedId === SAND_CLOCK || (view.hasItemIdInBoard(SAND_CLOCK) && '220142');
}

/** True if the main board is open and full, the warehouse has space, and the board has a suitable item for it. */
function canStore(): boolean {
  if (BoardController.curBoardType !== BoardType.MAIN) return false;
  const view = board();
  const warehouse = Entry.getController('WareHouseViewController');
  return Boolean(view?.isBoardFull && view.guides.anyNormalGridExceptProduceItem() && !warehouse?.isFull());
}

/**
 * True if all furniture of the room is built, and the room is still busy, for example with the change to the next room.
 */
function isLeavingRoom(): boolean {
  const room = Entry.getController('RoomViewController');
  return room?.isInRoomBuildProgress === true && room.isRoomObjectAllBuilt;
}

/** True if the shortcut to the furniture is visible on the order bar. */
const isBuildShortcutVisible = (): boolean => (boardScreen()?.magicViewWorldRect.center.x ?? 0) > 0;

/** Hints that point at the buttons for building. */
const BUILD_HINTS = ['210031', '210037'] as const;
/** After this many hints about building, no more appear until the player builds something or restarts the game. */
const MAX_BUILD_HINTS = 3;
let lastBuild = { built: -1, hints: 0 };

function hasIgnoredBuildHints(): boolean {
  const built = RoomInfoProvider.getUnlockedObjectIds(RoomInfoProvider.currentGameModule).length;
  const guides = Entry.getManager('GuideManager');
  const hints = BUILD_HINTS.reduce((sum, row) => sum + (guides?.getIncreaseGuideCount(row) ?? 0), 0);
  if (lastBuild.built !== built) lastBuild = { built, hints };
  return hints - lastBuild.hints >= MAX_BUILD_HINTS;
}

const isFirstRefillFree = (): boolean => Entry.getController('PlusPowerViewController')?.isFirstFree ?? false;

registerGuide('RookieChecker', '210001', () => player()?.noviceGuideOver === false && level() === 1);
registerGuide('FirstCompleteTaskChecker', '210009', leadsToFurniture);
registerGuide('FirstBuildRoomChecker', '210011', (name) => isNew(name) && hasBuilt() && board() !== undefined);
registerGuide('UnclaimedItemChecker', '210013', canMergeLevelGift);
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
    isNew(name) &&
    isLevelBetween(3, 5) &&
    board() !== undefined &&
    SceneHelper.checkMainRoomCanBuild() &&
    isBuildShortcutVisible(),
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
    isLevelBetween(3, 6) &&
    canStore() &&
    !Entry.getController('WareHouseViewController')?.hasAnyItemInWareHouse(),
);
// Some of the following hints also appear on the board of a cup.
registerGuide(
  'BuildRoomPromptChecker',
  '210031',
  () =>
    board() !== undefined && SceneHelper.checkCurRoomCanBuild() && isBuildShortcutVisible() && !hasIgnoredBuildHints(),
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
// Appears only in the room, and only while the player's level is low.
registerGuide(
  'MainRoomBuildChecker',
  '210037',
  () =>
    isRoomTop() &&
    Entry.getManager('GuideManager')?.isGuideLevelSatisfied() === true &&
    SceneHelper.checkMainRoomCanBuild() &&
    !hasIgnoredBuildHints(),
);
