import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';
import { FireflyMatchStatus } from './FireflyDefine';

/** The saved data of the fireflies event: the fireflies on the board, and the match between two teams. */
export class FireflyData extends savedRecord(pb.FireflyDataSchema, {
  /** Id of the event run that the data belongs to. */
  activityId: '',
  /** Points that make fireflies more likely. Spent energy adds points. */
  scorePool: 0,
  /** The player's score in the match. */
  matchValue: 0,
  /** Unix time in seconds at which `scorePool` got its first points. 0 before that. */
  lastSendTs: 0,
  /** True if the player has got the guaranteed firefly. */
  hadGift: false,
  /** Unix time in seconds at which the last producer lit up. */
  lastEventTimes: 0,
  hadSendBottle: false,
  /** Number of fireflies that the lit producer has given. */
  eventProduceCount: 0,
  matchStatus: FireflyMatchStatus.WAITING,
  /** The player's place in their team, from 0. */
  ranking: 0,
  /** Number of fireflies that producers have given in this event run. */
  catchCount: 0,
  eventCatchCount: 0,
  /** Number of the current match in this event run, from 0. */
  rewardCnt: 0,
}) {}
