import { create } from '@bufbuild/protobuf';
import type { AchieveTaskModel } from '#config/generated/models';
import * as pb from '#schema/pb';

export enum CupAchieveTaskType {
  NONE = 0,
  /** Energy that the player has spent. */
  CONSUME_POWER = 1,
  MERGE_COUNT = 2,
  COMPLETE_TASK = 3,
}

/** An achievement of the event's cup, with the player's progress. */
export class CupAchieveData {
  value = 0;
  private rewarded = false;

  constructor(private readonly config: AchieveTaskModel) {}

  get id(): string {
    return this.config.id;
  }

  get type(): CupAchieveTaskType {
    return this.config.taskType;
  }

  get limit(): number {
    return this.config.taskTarget;
  }

  get name(): string {
    return this.config.taskName;
  }

  /** Number of cup stars that the achievement gives. */
  get bonus(): number {
    return this.config.taskBonus;
  }

  addValue(amount: number): void {
    this.value += amount;
  }

  isCompleted(): boolean {
    return this.value >= this.limit;
  }

  canReward(): boolean {
    return this.isCompleted() && !this.rewarded;
  }

  isRewarded(): boolean {
    return this.rewarded;
  }

  setReward(): void {
    this.rewarded = true;
  }

  /** Returns the progress as a share of the goal. Above 1 if the player has done more than needed. */
  getProgress(): number {
    return this.value / this.limit;
  }

  clear(): void {
    this.value = 0;
    this.rewarded = false;
  }

  /** Returns the sort key of the achievement. Achievements that can be claimed come first, and claimed ones last. */
  getSortWeight(): number {
    if (this.rewarded) return this.type + 5;
    return this.canReward() ? this.type - 5 : this.type;
  }

  serialization(): pb.CupAchieveData {
    return create(pb.CupAchieveDataSchema, { id: this.id, value: this.value, reward: this.rewarded });
  }

  deserialization(record: pb.CupAchieveData | undefined): this {
    this.value = record?.value ?? 0;
    this.rewarded = record?.reward === true;
    return this;
  }
}
