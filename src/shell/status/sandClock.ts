import { BoardController } from '#board/registry/BoardController';
import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';

/**
 * Remaining seconds of the sand clock that the player has started. 0 if none is running, or if the player is not on the
 * main board.
 */
export function sandClockSeconds(): number {
  const tabs = Entry.getManager('TabBarManager');
  if (!tabs?.isInMainModule || tabs.currentTabViewController?.currentTabBarStage !== TabStage.Board) return 0;
  // A board with its own window, such as the kitchen's, covers the main board.
  if (BoardController.curNormalBoardViewController) return 0;
  const end = PlayerManager.instance?.userData.playerData.cdTime ?? 0;
  return Math.max(0, end - TickManager.timestamp);
}

/** Formats seconds as minutes and seconds, such as "1:5" for 65 seconds. */
export const clockText = (seconds: number): string => `${Math.floor(seconds / 60)}:${seconds % 60}`;
