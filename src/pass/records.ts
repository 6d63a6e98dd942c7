import { PlayerManager } from '#data/PlayerManager';
import { make } from '#schema/codec';
import { type EnActivityType, type PassCardData, PassCardDataSchema } from '#schema/pb';

/* Records of all passes. Don't keep references to them, because the save may be replaced. */

export const recordsOfPasses = (): PassCardData[] => PlayerManager.instance?.userData.passCardData.passCardDatas ?? [];

/** Creates a record of a pass. Its first level is already reached, because it needs no points. */
export const createRecord = (activityId: string, activityType: EnActivityType): PassCardData =>
  make(PassCardDataSchema, { activityId, activityType, levels: 1, exp: 0, buyScore: 0 });

export const pointsOf = ({ exp = 0, buyScore = 0 }: PassCardData): number => exp + buyScore;
