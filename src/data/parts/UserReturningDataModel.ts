import { UserReturningDataSchema } from '#schema/pb';
import { savedRecord } from '../models/savedRecord';

/** Part 21 of the save: rewards for a player who returns after a long time. */
export class UserReturningDataModel extends savedRecord(UserReturningDataSchema, {
  /** Number of rewards that were claimed since the return. */
  signinDays: 0,
  signinTime: 0,
  /** True from the player's return until all rewards were claimed and a new day has begun. */
  initiate: false,
}) {}
