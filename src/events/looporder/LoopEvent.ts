import type { Activity } from '#activity/Activity';
import type { TaskType } from '#data/TaskType';
import type { BoardType } from '#framework/BoardType';
import type { LimitedTaskData, RewardItem } from '#schema/pb';
import type { TaskRewardType } from '#tasks/TaskInterface';

/* What a live event and its timed runs tell each other. */

/** What the save remembers of the runs. */
export type LoopRecord = {
  -readonly [Name in Exclude<keyof LimitedTaskData, '$typeName' | '$unknown'>]-?: NonNullable<LimitedTaskData[Name]>;
};

/** As they are before the first one. */
export const NO_RUN: LoopRecord = {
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
  /** So many orders of one run. */
  readonly order: number;
  /** A bundle of the table "propss". */
  readonly reward: string;
}

/** What an event brings to its runs. */
export interface LoopEvent {
  readonly isPlayable: boolean;
  readonly activity: Activity | undefined;
  readonly loopRecord: LoopRecord | undefined;
  /** Where its orders stand. */
  readonly loops: {
    readonly board: BoardType;
    readonly kind: TaskType;
    /** What its pass gets of an order. */
    readonly points: TaskRewardType;
    readonly milestones: () => readonly Milestone[];
    /** The skin of whoever counts with the player; one of the workshop's helpers when nothing is said. */
    readonly host?: string;
    /** How reports call a run that was paid for, or that began by itself or by a tap. */
    readonly opened: Readonly<Record<Opening, string | number>>;
  };
}

export type Opening = 'paid' | 'byItself' | 'byTap';

/** What came of a run: paid already, whoever shows it. */
export interface Settlement {
  /** Orders that were done. */
  readonly orders: number;
  /** Points that they have brought to the pass. */
  readonly score: number;
  /** All that the orders have paid, in the order in which it came first. */
  readonly earned: readonly { readonly type: TaskRewardType; readonly count: number }[];
  readonly milestones: readonly Milestone[];
  readonly reached: readonly Milestone[];
  readonly rewards: readonly RewardItem[];
}
