import { BoardController } from '#board/registry/BoardController';
import type { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { RoomInfoProvider } from '#rooms/config/RoomInfoProvider';

/* Where the player is: what the conditions of windows that open by themselves are made of. */

const tabBar = () => Entry.getManager('TabBarManager');

const isOnTop = (page: unknown): boolean =>
  page !== undefined &&
  (page as BaseViewController).isViewVisible &&
  tabBar()?.currentTabViewController?.topViewController === page;

export const isInMainModule = (): boolean => tabBar()?.isInMainModule ?? false;

export const isOnTab = (stage: TabStage): boolean =>
  tabBar()?.currentTabViewController?.isInTabBarStage(stage) ?? false;

export const isInBoard = (): boolean => isOnTop(BoardController.curTabBarBoardViewController);

export const isInRoom = (): boolean => isOnTop(RoomInfoProvider.currentRoomViewController);

/** Something is being built: nothing opens by itself now. */
export const isBuilding = (): boolean => RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ?? false;

export const isInRoomButNotBuild = (): boolean => isInRoom() && !isBuilding();

/** A window with a mask is open. */
export const isMasked = (): boolean => (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 0;

/** A window is still being downloaded. */
export const isOpeningView = (): boolean => Entry.getManager(ViewManager)?.hadViewOpening ?? false;

/** The scene is changing behind a curtain. */
export const isCurtainDown = (): boolean => Entry.getController('AnimationViewController')?.curtainAnimating ?? false;

/** No other window is there or on its way: one that opens by itself now covers nothing, and nothing covers it. */
export const isQuiet = (): boolean => !Entry.getManager(ViewManager)?.isCovered && !isBuilding();
