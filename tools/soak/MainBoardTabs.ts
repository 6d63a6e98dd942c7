import { BoardViewController } from '#board/screen/BoardViewController';
import { TabStage } from '#common/tabs/TabStage';
import { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';

/** Replaces `TabBarManager`. The main board is always the current tab. */
@registerClass('TabBarManager')
export class MainBoardTabs extends BaseManager {
  readonly currentGameModule = GameModule.Main;
  readonly isInMainModule = true;
  readonly currentTabViewController = {
    isInTabBarStage: (stage: TabStage) => stage === TabStage.Board,
    get topViewController() {
      return Entry.getController(BoardViewController);
    },
  };
}
