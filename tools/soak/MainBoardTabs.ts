/*
 * Gives fixed answers about tabs, so code that asks for the current tab finds the main board
 * without any tab bar being built.
 */
import { BoardViewController } from '#board/screen/BoardViewController';
import { TabStage } from '#common/tabs/TabStage';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/** Replaces `TabBarManager`. The main board is always the current tab. */
@registerClass('TabBarManager')
export class MainBoardTabs extends BaseManager {
  readonly currentGameModule = GameModule.Main;
  readonly isInMainModule = true;
  readonly currentTabViewController = {
    isInTabBarStage: (stage: TabStage) => stage === TabStage.Board,
    // A getter looks up the controller at each access, so this manager can be created before the
    // board's controller exists.
    get topViewController() {
      return Entry.getController(BoardViewController);
    },
  };
}
