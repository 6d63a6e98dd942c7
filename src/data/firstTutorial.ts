import { hasRookieGuide, isInRookieChecker, rookieGuideEnded } from './saveMoments';
import type { UserDataModel } from './UserDataModel';

const ROOKIE_CHECKER = 'RookieGuideChecker';

/** Resets the save of a player who has not finished the first tutorial. */
export function resetUnlessTutorialFinished(save: UserDataModel): void {
  const { playerData } = save;
  if (playerData.isNew) playerData.checkNovice = true;
  if (!hasRookieGuide.ask()) playerData.noviceGuideOver = true;
  if (!playerData.checkNovice) return;
  if (playerData.noviceGuideOver) playerData.finishGuides.add(ROOKIE_CHECKER);
  else save.resetCauseNotFinishNoviceGuide();
}

/** Call this when a tutorial has ended. Returns true if it was the first one, which then counts as finished. */
export function finishFirstTutorial(save: UserDataModel): boolean {
  if (!isInRookieChecker.ask()) return false;
  rookieGuideEnded.emit();
  save.playerData.noviceGuideOver = true;
  return true;
}
