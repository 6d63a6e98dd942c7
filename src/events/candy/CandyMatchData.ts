import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** The player and the match through the town. */
export enum CandyMatchState {
  /** In none: before the first one, or since the last one was paid. */
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** He is at the last building, and has not fetched what he has won. */
  END = 3,
}

/** What the save remembers of the candy town. */
export class CandyMatchData extends savedRecord(pb.CandyMatchDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  matchState: CandyMatchState.WAITING,
  /** The building at which the car stands, from 1; 0 before the first one. */
  currentBuild: 0,
  /** A run begins with some candies. */
  candyNum: 40,
  /** Matches of this run that were paid: the number of the present one. */
  rewardCnt: 0,
  /** Buildings of this match whose free gift was taken. */
  receivedFreeId: [],
  /** The place of each finished match. */
  rankidList: [],
  /** The last known place in the present match. */
  rankId: 4,
}) {
  /** To where a match begins. */
  resetStartClearData(): void {
    Object.assign(this, { currentBuild: 0, receivedFreeId: [] });
  }
}
