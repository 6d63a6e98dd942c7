import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

export enum RaffleResult {
  ToBeSettled = -1,
  None = 0,
  One = 1,
  Two = 2,
  Three = 3,
}

/** What the save remembers of a raffle. Its tickets are a resource, which the server alone changes. */
export class LoverRaffleData extends savedRecord(pb.RaffleDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  result: RaffleResult.ToBeSettled,
  /** The player is done with it: he has his prize, or knows that there is none. */
  hasGetTicketReward: false,
  /** When the server was asked last. */
  requestTime: 0,
  rate: 0,
}) {}
