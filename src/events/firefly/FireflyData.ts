import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';
import { FireflyMatchStatus } from './FireflyDefine';

/** What the save remembers of the fireflies. */
export class FireflyData extends savedRecord(pb.FireflyDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** Energy fills it, fireflies empty it; it may fall below 0. */
  scorePool: 0,
  /** The player's own points in the match. */
  matchValue: 0,
  /** When the first points came into the pool, in seconds of the server's clock; 0 before that. */
  lastSendTs: 0,
  /** The firefly that everybody gets has come. */
  hadGift: false,
  /** When the last producer lit up. */
  lastEventTimes: 0,
  hadSendBottle: false,
  /** What the lit producer has given, and how much of that is not reported yet. */
  eventProduceCount: 0,
  matchStatus: FireflyMatchStatus.WAITING,
  /** The place in the own team, from 0. */
  ranking: 0,
  /** All fireflies of this run. */
  catchCount: 0,
  eventCatchCount: 0,
  /** Matches of this run whose prize was claimed. */
  rewardCnt: 0,
}) {}
