import type { Activity } from '#activity/Activity';
import type { TaskType } from '#data/enums/TaskType';
import type { BoardType } from '#framework/constants/BoardType';
import type { LimitedTaskData, RewardItem } from '#schema/pb';
import type { TaskRewardType } from '#tasks/TaskInterface';

/*
 * Types shared by a live event and its timed rounds. In a timed round, the player has limited time to complete orders,
 * one after the other. `LoopRun` is the class for these rounds.
 */

/** Saved data of an event's timed rounds. */
export type LoopRecord = {
  -readonly [Name in Exclude<keyof LimitedTaskData, '$typeName' | '$unknown'>]-?: NonNullable<LimitedTaskData[Name]>;
};

/** Initial values of a `LoopRecord`. */
export const INITIAL_LOOP_RECORD: LoopRecord = {
  state: 0,
  taskId: '',
  taskLoadTime: 0,
  taskStartTime: 0,
  taskCompleteTimes: 0,
  dayShareCount: 0,
  dayTaskOpenCount: 0,
  rewardDatas: [],
};

export interface Milestone {
  readonly id: string;
  /** Number of orders that must be completed in one round to get the reward. */
  readonly order: number;
  /** ID of a reward bundle in the table "propss". */
  readonly reward: string;
}

/** What an event must provide for its timed rounds. */
export interface LoopEvent {
  readonly isPlayable: boolean;
  readonly activity: Activity | undefined;
  readonly loopRecord: LoopRecord | undefined;
  /** Settings of the timed rounds. */
  readonly roundSettings: {
    readonly board: BoardType;
    readonly kind: TaskType;
    /** Type of the points that an order gives for the event's pass. */
    readonly points: TaskRewardType;
    readonly milestones: () => readonly Milestone[];
    /** Skin of the figure in the event's windows. If undefined, they show a random helper from the workshop event. */
    readonly helperSkin?: string;
    /** For each way to start a round, the value that is used in reports. */
    readonly reportValues: Readonly<Record<StartReason, string | number>>;
  };
}

export type StartReason = 'paid' | 'byItself' | 'byTap';

/** Result of a round. Its rewards are already granted. */
export interface Settlement {
  /** Number of completed orders. */
  readonly orders: number;
  /** Points for the event's pass that these orders have given in total. */
  readonly score: number;
  /** Total rewards of the orders, by type. */
  readonly orderRewards: readonly { readonly type: TaskRewardType; readonly count: number }[];
  readonly milestones: readonly Milestone[];
  readonly reachedMilestones: readonly Milestone[];
  readonly rewards: readonly RewardItem[];
}
