import { savedRecord } from '#data/models/savedRecord';
import { ChristmasDataSchema, type ChristmasData as Message } from '#schema/pb';

/** The state of the player's match. WAITING: the player has no match. MATCHING: the match is being played. */
export enum ChristmasMatchStatus {
  WAITING,
  SEARCHING,
  MATCHING,
  /** The player has reached the goal, but has not claimed the reward. */
  OVER,
}

export const START = '1';

/** The saved data of the dice trip. */
export class ChristmasData extends savedRecord(ChristmasDataSchema, {
  activityId: '',
  /** True if the player has closed the invitation. */
  isParticipated: false,
  /** Snow that has not become a die yet. */
  value: 0,
  mapId: '',
  selfGridId: '',
  matchScore: 0,
  /** True if matches are possible. The first die makes them possible. */
  matchUnlocked: false,
  /** Number of the player's latest match. 0 before the first match. */
  rewardCnt: 0,
  hadSettle: false,
  /** Number of coming throws that use two dice. */
  doubleDice: 0,
  /** True if the player has won a throw with a chosen number, and has not used it. */
  luckyDice: false,
  matchStatus: ChristmasMatchStatus.WAITING,
  /** The objects that move on the board. */
  eventDatas: [],
  /**
   * The player's last known place in a match, starting at 1. Before the first match, it is 0 or 4, which has no
   * meaning.
   */
  rankId: 4,
  buyedTimelimitPackageTime: 0,
  /** The latest rewards and points from the board, newest first. */
  records: [],
  /** Number of entries that were added to `records` in this event run. */
  giftNum: 0,
  matchUseDiceNumber: 0,
}) {
  override deserialization(message: Message | undefined): this {
    super.deserialization(message);
    this.rankId = message?.rankId ?? 0;
    return this;
  }

  /** Resets the data for a new match. The moving objects are kept for the next board. */
  onMatchStart(): void {
    Object.assign(this, {
      mapId: '',
      selfGridId: START,
      matchScore: 0,
      luckyDice: false,
      doubleDice: 0,
      matchUseDiceNumber: 0,
    });
  }
}
