import { BoardController } from '#board/registry/BoardController';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type {} from '#shell/tabs/TabBarManager';
import { isInMainModule, isOnTab } from '../popups/where';

/**
 * Where more of it is earned: only on the main board; on the board that belongs to where the player is, so that nobody
 * is taken out of his cup; or on every board, so that whoever stands before one stays.
 */
export type EarningPlace = 'atHome' | 'here' | 'anywhere';

/** To the board where the things of a live event are earned. */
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
