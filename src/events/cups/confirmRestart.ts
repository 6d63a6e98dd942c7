import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { CallType, ShowType } from './RestartTipsViewController';

/**
 * Asks the player whether to start a cup again. If the player agrees, sets `needCollect`, so that the order bar starts
 * the cup, and returns true.
 */
export async function confirmRestart(cupId: string): Promise<boolean> {
  const answer = await Entry.getController('RestartTipsViewController')?.ask(ShowType.Restart, cupId);
  // Reads the cup only now, because the save can have been replaced while the question was open.
  const cup = PlayerManager.instance?.userData.cupData?.getCupData(cupId);
  if (answer !== CallType.Restart || !cup?.canRestart()) return false;
  cup.needCollect = true;
  return true;
}
