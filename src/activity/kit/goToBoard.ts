import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type {} from '#shell/tabs/TabBarManager';
import { isInMainModule, isOnTab } from '../popups/where';

/** To the main board, where the things of live events are earned. */
export function goToBoard(): void {
  if (!isInMainModule() || !isOnTab(TabStage.Board)) Entry.getManager('TabBarManager')?.jumpToMainBoard();
}
