import { BoardController } from '#board/registry/BoardController';
import type { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { RoomInfoProvider } from '#rooms/config/RoomInfoProvider';

/* Conditions for automatic windows: where the player is, and what covers the screen. */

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

/** True while furniture is being built, a finished room is being celebrated, or the next room opens. */
export const isBuilding = (): boolean => RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ?? false;

export const isInRoomButNotBuild = (): boolean => isInRoom() && !isBuilding();

/** True if a window with a mask is open. A mask blocks touches beside the window. */
export const isMasked = (): boolean => (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 0;

/** True during a download that can show a loading sign. Each download counts for ten seconds at most. */
export const isOpeningView = (): boolean => Entry.getManager(ViewManager)?.hadViewOpening ?? false;

/** True while a transition covers the screen. */
export const isCurtainDown = (): boolean => Entry.getController('AnimationViewController')?.curtainAnimating ?? false;

/** True if no window with a mask is open, no view is being loaded, and `isBuilding()` is false. */
export const isScreenClear = (): boolean => !Entry.getManager(ViewManager)?.isCovered && !isBuilding();
