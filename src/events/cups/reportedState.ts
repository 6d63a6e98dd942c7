/*
 * Builds the parameters that describe a given cup in tracking events, from its configured name,
 * its pass points and the player's stars.
 */
import { BoardController } from '#board/registry/BoardController';
import { LevelChallengePassModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import type { EventParameters } from '#framework/hooks/trackEvent';

/**
 * An empty name is replaced too, whereas the counts fall back only on null or undefined.
 */
export const reportedState = (cupId: string): EventParameters => ({
  activity_name: LevelChallengePassModel.getModelById(cupId)?.name || 'levelChallenge_01',
  current_item_num: Entry.getController('SummerPasscardViewController')?.getPasscardDataByCupId(cupId).exp ?? 0,
  current_star_num: PlayerManager.instance?.userResData.getResourceByType(BoardController.currentStarResourceType) ?? 0,
});
