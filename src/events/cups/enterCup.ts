import { TabStage } from '#common/tabs/TabStage';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';

/**
 * Takes the player from the main game into a cup. Returns false if this is not possible. The player then stays in the
 * main game.
 */
export async function enterCup(cupId: string, stage = TabStage.Room): Promise<boolean> {
  const rules = Entry.getController('CupController');
  // The player can only enter a cup that was already started, or that can be started now. In other cups, the progress
  // could be lost.
  if (!rules?.userCupData?.getCupData(cupId)?.hadOpen() && !rules?.canOpenCupActivity(cupId)) return false;
  try {
    await Entry.getManager('TabBarManager')?.switchBetween(GameModule.Main, GameModule.Cup, cupId, stage);
  } catch (error) {
    Logger.error(`The cup ${cupId} could not be opened.`, error);
  }
  return rules.userCupData?.curCupId === cupId;
}
