import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

export enum RaffleResult {
  ToBeSettled = -1,
  None = 0,
  One = 1,
  Two = 2,
  Three = 3,
}

/** The part of the save for the raffle. Tickets are stored on the server. */
export class LoverRaffleData extends savedRecord(pb.RaffleDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  result: RaffleResult.ToBeSettled,
  /** True if the player has received the reward, or has seen that there is none. */
  hasGetTicketReward: false,
  /** Unix time in seconds when the server last sent the state of the raffle. */
  requestTime: 0,
  rate: 0,
}) {}
