import type { TaskState } from '#data/enums/TaskState';
import type { TaskType } from '#data/enums/TaskType';
import type { BoardType } from '#framework/constants/BoardType';
import type { TaskRewardType } from '../TaskInterface';
import { rewardsOfRow } from './orderRewards';

/** Data from which an order is created. */
export interface TaskRow {
  readonly id: string;
  readonly taskType: number;
  readonly taskItems: readonly string[];
  readonly rewardMagicnum: number;
  readonly rewardItems: readonly string[];
}

export interface TaskItem {
  readonly goodId: string;
  /** True if the item is available. The board updates this. */
  isComplete: boolean;
}

export interface TaskReward {
  readonly type: TaskRewardType;
  /** Id of the item, cup, theme or card, if the reward has one. */
  readonly goodId: string | undefined;
  readonly count: number;
}

/**
 * An order: the items that it needs and the rewards that it gives. A `TaskHandler` creates it and updates its state.
 */
export class BaseTask<Row extends TaskRow = TaskRow> {
  readonly taskId: string;
  readonly taskType: TaskType;
  /** Unique among the orders of all kinds, such as "1_10001". */
  readonly markStr: string;
  taskState: TaskState | undefined;
  /** If true, the progress counts as 1, even if items are missing. */
  isComplete = false;
  private readonly items: readonly TaskItem[];

  constructor(readonly configModel: Row) {
    this.taskId = configModel.id;
    this.taskType = configModel.taskType;
    this.markStr = `${this.taskType}_${this.taskId}`;
    this.items = configModel.taskItems.map((goodId) => ({ goodId, isComplete: false }));
  }

  /** Calculated at each call, because live events can change the rewards. */
  get rewardItems(): readonly TaskReward[] {
    return rewardsOfRow(this.configModel, () => this.onCustomParseTaskRewards(this.configModel));
  }

  /** Empty if `canTake()` is false. */
  get taskItems(): readonly TaskItem[] {
    return this.canTake() ? this.items : [];
  }

  getTaskCompletes(): number {
    return this.items.filter((item) => item.isComplete).length;
  }

  /** From 0 to 1. */
  getTaskProgress(): number {
    if (this.isComplete) return 1;
    return this.items.length ? this.getTaskCompletes() / this.items.length : 0;
  }

  /** True if no needed item is missing. Also true if `canTake()` is false. */
  checkTaskComplete(): boolean {
    return this.getTaskCompletes() >= this.taskItems.length;
  }

  /** True if the player can hand in the order now. */
  get isReady(): boolean {
    return this.canTake() && this.checkTaskComplete();
  }

  isTaskNeedItem(itemId: string): boolean {
    return this.taskItems.some((item) => item.goodId === itemId);
  }

  parseRewardData(type: TaskRewardType, count: number, goodId?: string): TaskReward {
    return { type, goodId, count };
  }

  getDisplayRewardDatas(): TaskReward[] {
    return this.hideRewards() ? [] : [...this.rewardItems];
  }

  /** The order bar shows the orders with the highest score first. */
  getScore(): number {
    return this.getDefaultScore() + 100 * this.getTaskProgress();
  }

  getDefaultScore(): number {
    return 0;
  }

  canTake(): boolean {
    return true;
  }

  isUnlocked(_boardType: BoardType): boolean {
    return true;
  }

  hideRewards(): boolean {
    return false;
  }

  protected onCustomParseTaskRewards(_row: Row): TaskReward[] {
    return [];
  }
}
