import { orderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { TabStage } from '#common/tabs/TabStage';
import { GuideModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { SceneHelper } from '#rooms/config/SceneHelper';
import type {} from '#shell/energy/PlusPowerViewController';

/** Whether a guide may start; a row's id where it is to go on there. */
export type Checker = (name: string) => boolean | string;

interface Tabs {
  readonly currentTabViewController: { isInTabBarStage(stage: TabStage): boolean } | undefined;
}

const player = () => PlayerManager.instance?.userData.playerData;
const level = (): number => player()?.level ?? 1;
const between = (from: number, to: number): boolean => level() >= from && level() <= to;
const isNew = (name: string): boolean => !player()?.finishGuides.has(name);
const board = (): GameBoardView | undefined =>
  BoardController.isTabBoardViewTop() ? BoardController.getCurBoard() : undefined;

function isRoomTop(): boolean {
  const tabs = Entry.getManagerByName<Tabs>('TabBarManager')?.currentTabViewController;
  const views = Entry.getManager(ViewManager);
  return Boolean(tabs?.isInTabBarStage(TabStage.Room)) && !views?.showingMaskCount && !views?.hadViewOpening;
}

export const hasReadyOrder = (): boolean =>
  orderManager()
    ?.getAllDoingTasks(BoardType.MAIN)
    .some((order) => order.checkTaskComplete()) ?? false;

const hasHandedInOrder = (): boolean => (PlayerManager.instance?.userData.taskData.getCompletedTasks().length ?? 0) > 0;

const hasBuilt = (): boolean =>
  level() > 1 || (PlayerManager.instance?.userData.sceneData.allBuiltObjectIds.length ?? 0) > 0;

/** From the first order to the first furniture; who left in the middle of it is led on from there. */
function leadsToFurniture(): boolean | string {
  if (!player()?.noviceGuideOver || !board()) return false;
  if (!hasHandedInOrder()) return hasReadyOrder();
  return !hasBuilt() && SceneHelper.checkMainRoomCanBuild() && '210010';
}

/** A row may point at whatever the moment offers. */
function pointAt(guide: string, ...locations: readonly string[]): true {
  const row = GuideModel.getModelById(guide);
  if (row) row.locations = [...locations];
  return true;
}

function canMerge(): boolean {
  const [first] = board()?.guides.findGuideGrids() ?? [];
  return Boolean(first?.item?.itemId) && pointAt('210034', `BoardGridAllItems_${first?.item?.itemId}`);
}

function canProduce(): boolean {
  const [grid] = board()?.guides.findGuideProduceGrids() ?? [];
  const energy = PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.Power) ?? 0;
  if (!grid || energy <= 0 || board()?.isBoardFull) return false;
  return pointAt('210035', `BoardGrid_${grid.vector.x}_${grid.vector.y}`);
}

/** His first furniture stands: now there is time for what else a board can do. */
const canLearnMore = (name: string): boolean => isNew(name) && !isNew('FirstBuildRoomChecker') && level() > 1;

function hasEnergyToTake(name: string): boolean {
  const grid = board()?.gameBoard.boardGrids.find(
    ({ isItemValid, item }) => isItemValid && !item?.isFrozen && item?.itemConfig?.useRestype === ResourceType.Power,
  );
  return grid !== undefined && canLearnMore(name) && pointAt('210024', `BoardGrid_${grid.vector.x}_${grid.vector.y}`);
}

/** The level's gift and its twin on the board make the first larger item. It ends when the gift is taken, not before. */
function hasTwinWaiting(): boolean {
  const waiting = PlayerManager.instance?.userData.unclaimedData.unclaimedItemData;
  const view = board();
  if (waiting?.firstItemId !== '10004' || level() !== 2) return false;
  return view !== undefined && !view.isBoardFull && view.hasItemIdInBoard('10004');
}

function canStore(): boolean {
  const view = board();
  const warehouse = Entry.getController('WareHouseViewController');
  return Boolean(view?.isBoardFull && view.guides.anyNormalGridExceptProduceItem() && !warehouse?.isFull());
}

const isFirstRefillFree = (): boolean => Entry.getController('PlusPowerViewController')?.isFirstFree ?? false;

/** When a guide may start. One without a condition waits for its feature. */
export const CHECKERS: Readonly<Record<string, Checker>> = {
  RookieChecker: () => player()?.noviceGuideOver === false && level() === 1,
  FirstCompleteTaskChecker: leadsToFurniture,
  FirstBuildRoomChecker: (name) => isNew(name) && hasBuilt() && board() !== undefined,
  UnclaimedItemChecker: hasTwinWaiting,
  BuyEnergyChecker: (name) => isNew(name) && board() !== undefined && isFirstRefillFree(),
  StoreChecker: (name) =>
    isNew(name) && level() === 5 && Entry.getController<BaseViewController>('StoreViewController') !== undefined,
  EnergyUseChecker: hasEnergyToTake,
  ProduceItemDetailChecker: (name) => canLearnMore(name) && board() !== undefined,
  BubbleChecker: (name) =>
    isNew(name) && board() !== undefined && BoardController.curBoardViewController?.hasFreeBubble === true,
  BuildRoomChecker: (name) =>
    isNew(name) && between(3, 5) && board() !== undefined && SceneHelper.checkMainRoomCanBuild(),
  ProduceItemSpeedUpChecker: (name) => isNew(name) && player()?.noviceGuideOver === true && board() !== undefined,
  // The gift has to be the first thing that waits beside the board.
  SandClockGuideChecker: (name) =>
    isNew(name) &&
    board() !== undefined &&
    !PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.firstItemId,
  ForceWareHouseChecker: (name) =>
    isNew(name) &&
    between(3, 6) &&
    canStore() &&
    !Entry.getController('WareHouseViewController')?.hasAnyItemInWareHouse(),
  BuildRoomPromptChecker: () => board() !== undefined && SceneHelper.checkMainRoomCanBuild(),
  WareHouseChecker: canStore,
  CompleteTaskChecker: () => board() !== undefined && hasReadyOrder(),
  MergeChecker: canMerge,
  BornChecker: canProduce,
  MainRoomToBoardChecker: isRoomTop,
  MainRoomBuildChecker: () => isRoomTop() && SceneHelper.checkMainRoomCanBuild(),
};
