import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** Whether the player is searching for a match, playing it, or has finished it. */
export enum CandyMatchState {
  /** In no match, and not searching for one. */
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** The player has reached the last building, but has not claimed the reward yet. */
  END = 3,
}

/** Number of the last building. The match ends there. */
export const LAST_BUILDING = 7;

/** The saved data of the candy town. */
export class CandyMatchData extends savedRecord(pb.CandyMatchDataSchema, {
  /** Id of the event run to which this data belongs. */
  activityId: '',
  matchState: CandyMatchState.WAITING,
  /** Number of the building that the player has reached. 0 before the first one. */
  currentBuild: 0,
  /** The player's candies. An event run starts with 40. */
  candyNum: 40,
  /** Number of finished matches in this event run whose rewards were claimed. */
  rewardCnt: 0,
  /** Numbers of the buildings that the player has reached in this match. Their free rewards are already in the save. */
  receivedFreeId: [],
  /** The player's places in finished matches, oldest first. */
  rankidList: [],
  /** The player's last known place in a match. */
  rankId: 4,
}) {
  get hasReachedEnd(): boolean {
    return this.currentBuild >= LAST_BUILDING;
  }

  /** Resets the reached building and the list of free rewards. */
  resetStartClearData(): void {
    Object.assign(this, { currentBuild: 0, receivedFreeId: [] });
  }
}
