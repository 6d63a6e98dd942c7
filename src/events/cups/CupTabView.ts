import { TabStage } from '#common/tabs/TabStage';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseTabView } from '#shell/tabs/BaseTabView';

/** The tab bar inside a cup. In place of the tab for cups, it has a button back to the main game. */
@registerClass('CupTabView')
export class CupTabView extends BaseTabView {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  override onTabBarInit(): void {
    const item = this.tabBar?.barItemAtIndex(TabStage.Cup);
    if (item) item.useless = true;
    this.addClickEventListenerByName('back', () => this.leaveCup());
  }

  private leaveCup(): void {
    Entry.getManager('TabBarManager')
      ?.switchBetween(GameModule.Cup, GameModule.Main)
      .catch((error: unknown) => Logger.error('The main game could not be opened.', error));
  }
}
