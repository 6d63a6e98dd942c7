import { PlayerManager } from '#data/PlayerManager';
import { SaveNotes } from '#data/parts/SaveNotes';
import { make } from '#schema/codec';
import { type PassCardData, PassCardDataSchema } from '#schema/pb';

/* Records of all passes. Don't keep references to them, because the save may be replaced. */

export const notesOfPasses = (): Pick<SaveNotes, 'passTypes' | 'trackOrders' | 'rankedCups'> =>
  PlayerManager.instance?.userResData.notes ?? new SaveNotes();

export const recordsOfPasses = (): PassCardData[] => PlayerManager.instance?.userData.passCardData.passCardDatas ?? [];

/** Creates a record of a pass. Its first level is already reached, because it needs no points. */
export const createRecord = (activityId: string): PassCardData =>
  make(PassCardDataSchema, { activityId, levels: 1, exp: 0, buyScore: 0 });

export const pointsOf = ({ exp = 0, buyScore = 0 }: PassCardData): number => exp + buyScore;
