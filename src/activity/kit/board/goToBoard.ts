import { isInMainModule, isOnTab } from '#activity/playerLocation';
import { BoardController } from '#board/registry/BoardController';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type {} from '#shell/tabs/TabBarManager';

/**
 * Where the player earns items for an event: 'atHome' on the main board, 'here' on the board of the current module
 * (main game or cup), 'anywhere' on every board.
 */
export type EarningBoard = 'atHome' | 'here' | 'anywhere';

/** Opens the board on which the player earns items for an event. */
export function goToBoard(earningBoard: EarningBoard = 'atHome'): void {
  const tabs = Entry.getManager('TabBarManager');
  const openBoard = BoardController.curNormalBoardViewController;
  if (openBoard?.isViewVisible) {
    if (earningBoard === 'atHome') openBoard.hideView(() => goToBoard());
    return;
  }
  if (isOnTab(TabStage.Board) && (isInMainModule() || earningBoard !== 'atHome')) return;
  if (earningBoard === 'here') tabs?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Board, true);
  else tabs?.jumpToMainBoard();
}
