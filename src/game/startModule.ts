import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ViewManager } from '#framework/views/ViewManager';
import { inCupModule } from './tasks/currentModule';

const CUP_VIEWS = ['CupRoomViewController', 'CupTabViewController', 'CupBoardViewController'] as const;

/**
 * Selects the cup in which the player was when the game ended, or else the main game. If the pages of the cup cannot be
 * loaded, selects the main game instead.
 */
export async function startModule(): Promise<void> {
  const tabBar = Entry.getManager('TabBarManager');
  tabBar?.chooseModule();
  if (!inCupModule()) return;
  const views = Entry.getManager(ViewManager);
  try {
    await Promise.all(CUP_VIEWS.map((name) => views?.preloadViewController(Entry.getController(name))));
  } catch (error) {
    Logger.error('The pages of the cup could not be loaded.', error);
    const cupSave = PlayerManager.instance?.userData.cupData;
    if (cupSave) cupSave.curCupId = '';
    tabBar?.chooseModule();
  }
}
