import { BoardController } from '#board/registry/BoardController';
import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';

/** Seconds for which things are made without waiting, as far as the player looks at the main board; else 0. */
export function sandClockSeconds(): number {
  const tabs = Entry.getManager('TabBarManager');
  if (!tabs?.isInMainModule || tabs.currentTabViewController?.currentTabBarStage !== TabStage.Board) return 0;
  // A kitchen opens over that page, and nothing in it is made without waiting.
  if (BoardController.curNormalBoardViewController) return 0;
  const end = PlayerManager.instance?.userData.playerData.cdTime ?? 0;
  return Math.max(0, end - TickManager.timestamp);
}

/** "1:5" for 65 seconds. */
export const clockText = (seconds: number): string => `${Math.floor(seconds / 60)}:${seconds % 60}`;
