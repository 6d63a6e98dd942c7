import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { ViewManager } from '#framework/views/ViewManager';
import { inCupModule } from './tasks/neighbours';

const SCREENS = ['CupRoomViewController', 'CupTabViewController', 'CupBoardViewController'] as const;

/** Whoever left the game in a cup comes back to it; if its screens do not come, he starts at home. */
export async function startModule(): Promise<void> {
  const modules = Entry.getManager('TabBarManager');
  modules?.chooseModule();
  if (!inCupModule()) return;
  const views = Entry.getManager(ViewManager);
  try {
    await Promise.all(SCREENS.map((name) => views?.preloadViewController(Entry.getController(name))));
  } catch (error) {
    Logger.error('The cup in which the player was does not open.', error);
    const cups = PlayerManager.instance?.userData.cupData;
    if (cups) cups.curCupId = '';
    modules?.chooseModule();
  }
}
