import { PlayerManager } from '#data/PlayerManager';
import { make } from '#schema/codec';
import { type EnActivityType, type PassCardData, PassCardDataSchema } from '#schema/pb';
import { PassReward } from './PassReward';

/* What the save remembers of the runs of passes. A corrected save brings new records: look them up each time. */

export const recordsOfPasses = (): PassCardData[] => PlayerManager.instance?.userData.passCardData.passCardDatas ?? [];

/** The first level is reached from the start. */
export const newRecord = (activityId: string, activityType: EnActivityType): PassCardData =>
  make(PassCardDataSchema, { activityId, activityType, levels: 1, exp: 0, buyScore: 0 });

export const pointsOf = ({ exp = 0, buyScore = 0 }: PassCardData): number => exp + buyScore;

/** The free track belongs to everybody. */
export function isOwned({ middlePaied = false, heightPaied = false }: PassCardData, track: PassReward): boolean {
  if (track === PassReward.Middle) return middlePaied;
  return track === PassReward.High ? heightPaied : track === PassReward.Normal;
}

/** The live list of what was claimed on a track. */
export function claimedOn(record: PassCardData, track: PassReward): string[] {
  if (track === PassReward.Middle) return record.middleClaimedIds;
  if (track === PassReward.High) return record.highClaimedIds;
  return track === PassReward.Normal ? record.normalClaimedIds : [];
}
