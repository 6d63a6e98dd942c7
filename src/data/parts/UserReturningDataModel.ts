import { UserReturningDataSchema } from '#schema/pb';
import { savedRecord } from '../savedRecord';

/** The save's part 21: the welcome-back round of a returning player. */
export class UserReturningDataModel extends savedRecord(UserReturningDataSchema, {
  /** Rewards taken in this round. */
  signinDays: 0,
  signinTime: 0,
  /** A round is running. */
  initiate: false,
}) {}
