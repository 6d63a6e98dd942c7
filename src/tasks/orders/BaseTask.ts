import type { TaskState } from '#data/TaskState';
import type { TaskType } from '#data/TaskType';
import type { BoardType } from '#framework/BoardType';
import type { TaskRewardType } from '../TaskInterface';
import { rewardsOfRow } from './orderRewards';

/** What every table of orders has. */
export interface TaskRow {
  readonly id: string;
  readonly taskType: number;
  readonly taskItems: readonly string[];
  readonly rewardMagicnum: number;
  readonly rewardItems: readonly string[];
}

export interface TaskItem {
  readonly goodId: string;
  /** One lies on the board or in the warehouse; the board keeps this up to date. */
  isComplete: boolean;
}

export interface TaskReward {
  readonly type: TaskRewardType;
  /** The item, cup, theme or card. */
  readonly goodId: string | undefined;
  readonly count: number;
}

/** One order: the things it asks for and the rewards it pays. Its handler makes it and keeps its state. */
export class BaseTask<Row extends TaskRow = TaskRow> {
  readonly taskId: string;
  readonly taskType: TaskType;
  /** Unique over all kinds. */
  readonly markStr: string;
  taskState: TaskState | undefined;
  /** It is being handed in. */
  isComplete = false;
  private readonly items: readonly TaskItem[];

  constructor(readonly configModel: Row) {
    this.taskId = configModel.id;
    this.taskType = configModel.taskType;
    this.markStr = `${this.taskType}_${this.taskId}`;
    this.items = configModel.taskItems.map((goodId) => ({ goodId, isComplete: false }));
  }

  /** Asked anew whenever the order is shown or paid: live events may begin meanwhile, and say then what is theirs. */
  get rewardItems(): readonly TaskReward[] {
    return rewardsOfRow(this.configModel, () => this.onCustomParseTaskRewards(this.configModel));
  }

  /** Empty while the order cannot be taken. */
  get taskItems(): readonly TaskItem[] {
    return this.canTake() ? this.items : [];
  }

  getTaskCompletes(): number {
    return this.items.filter((item) => item.isComplete).length;
  }

  /** 0 to 1. */
  getTaskProgress(): number {
    if (this.isComplete) return 1;
    return this.items.length ? this.getTaskCompletes() / this.items.length : 0;
  }

  /** Also true of an order that cannot be taken: ask `canTake` before handing it in. */
  checkTaskComplete(): boolean {
    return this.getTaskCompletes() >= this.taskItems.length;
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

  /** The bar shows high scores first. */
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
