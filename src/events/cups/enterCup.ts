import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';

/** Takes the player from home into a cup. False when its screens did not come: then he is at home, as before. */
export async function enterCup(cupId: string, stage = TabStage.Room): Promise<boolean> {
  const rules = Entry.getController('CupController');
  // What is done in a cup that never began would be lost.
  if (!rules?.userCupData?.getCupData(cupId)?.hadOpen() && !rules?.canOpenCupActivity(cupId)) return false;
  try {
    await Entry.getManager('TabBarManager')?.switchBetween(GameModule.Main, GameModule.Cup, cupId, stage);
  } catch (error) {
    Logger.error(`The cup ${cupId} did not open.`, error);
  }
  return rules.userCupData?.curCupId === cupId;
}
