import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseTabView } from '#shell/tabs/BaseTabView';

/** The tab bar around a cup; in the place of the cups it has the way home. */
@registerClass('CupTabView')
export class CupTabView extends BaseTabView {
  viewPrefabDirectory(): string {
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
      .catch((error: unknown) => Logger.error('The way home did not open.', error));
  }
}
