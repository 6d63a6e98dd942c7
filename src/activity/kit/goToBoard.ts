import { BoardController } from '#board/registry/BoardController';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type {} from '#shell/tabs/TabBarManager';
import { isInMainModule, isOnTab } from '../popups/where';

/**
 * Where the player earns items for an event: 'atHome' on the main board, 'here' on the board of the current module
 * (main game or cup), 'anywhere' on every board.
 */
export type EarningPlace = 'atHome' | 'here' | 'anywhere';

/** Opens the board on which the player earns items for an event. */
export function goToBoard(earned: EarningPlace = 'atHome'): void {
  const tabs = Entry.getManager('TabBarManager');
  const kitchen = BoardController.curNormalBoardViewController;
  if (kitchen?.isViewVisible) {
    if (earned === 'atHome') kitchen.hideView(() => goToBoard());
    return;
  }
  if (isOnTab(TabStage.Board) && (isInMainModule() || earned !== 'atHome')) return;
  if (earned === 'here') tabs?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Board, true);
  else tabs?.jumpToMainBoard();
}
