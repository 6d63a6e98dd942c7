import { savedRecord } from '#data/savedRecord';
import { ChristmasDataSchema, type ChristmasData as Message } from '#schema/pb';

/** The player's match, as the save stores it. */
export enum ChristmasMatchStatus {
  WAITING,
  SEARCHING,
  MATCHING,
  /** The goal is reached, and its gift waits. */
  OVER,
}

export const START = '1';

/** What the save remembers of the journey by dice. */
export class ChristmasData extends savedRecord(ChristmasDataSchema, {
  activityId: '',
  /** The player has closed the invitation. */
  isParticipated: false,
  /** Snow that is no die yet. */
  value: 0,
  mapId: '',
  selfGridId: '',
  matchScore: 0,
  /** The first dice are there, and with them the matches. */
  matchUnlocked: false,
  /** The number of the last match, as the server counts; 0 before the first one. */
  rewardCnt: 0,
  hadSettle: false,
  /** So many throws with two dice are still to come. */
  doubleDice: 0,
  /** A throw with a chosen face was won, and waits. */
  luckyDice: false,
  matchStatus: ChristmasMatchStatus.WAITING,
  /** What wanders over the board. */
  eventDatas: [],
  /** From 1; 0 is no place. */
  rankId: 4,
  buyedTimelimitPackageTime: 0,
  /** The newest first. */
  records: [],
  /** Prizes of the whole run, also those that the records have forgotten. */
  giftNum: 0,
  matchUseDiceNumber: 0,
}) {
  override deserialization(message: Message | undefined): this {
    super.deserialization(message);
    this.rankId = message?.rankId ?? 0;
    return this;
  }

  /** What wanders about stays: it comes along to the next board. */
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
