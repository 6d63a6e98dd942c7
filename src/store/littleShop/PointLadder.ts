import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { UnlimitedGiftPointModel } from '#config/generated/models';
import type { RewardItem } from '#schema/pb';

const MAX_POINT_LEVEL = 10_000;
const DEFAULT_STEP = 100;

export interface LadderProgress {
  readonly low: number;
  readonly high: number;
  /** The player's points, but not more than `high`. */
  readonly current: number;
}

/**
 * The steps on the way to the rewards for points. Each step ends with a reward, and the last step repeats.
 * `level` is the index of a step, not the player level.
 */
export class PointLadder {
  private readonly rows = UnlimitedGiftPointModel.modelsArray;
  /** From `loopStart` points on, the last step repeats. Each repetition needs `step` points. */
  private readonly loopStart: number;
  private readonly step: number;

  constructor() {
    const repeating = this.rows.find(({ pointLoop }) => pointLoop === 1);
    const others = this.rows.filter(({ pointLoop }) => pointLoop !== 1).map(({ bpPoint }) => bpPoint);
    this.loopStart = repeating?.bpPoint ?? Number.POSITIVE_INFINITY;
    const step = this.loopStart - Math.max(0, ...others);
    this.step = step > 0 ? step : DEFAULT_STEP;
  }

  levelAt(points: number): number {
    if (points < this.loopStart) return this.rows.findIndex(({ bpPoint }) => bpPoint > points);
    const turns = Math.floor((points - this.loopStart) / this.step) + 1;
    return this.rows.length - 1 + Math.min(turns, MAX_POINT_LEVEL - 1);
  }

  progressAt(level: number, points: number): LadderProgress {
    const low = this.endOf(level - 1);
    const high = this.endOf(level);
    return { low, high, current: Math.min(points, high) };
  }

  rewardsOf(level: number): readonly RewardItem[] {
    return convertConfigPropsToPbDatas(this.rows[Math.min(level, this.rows.length - 1)]?.propsId ?? '');
  }

  private endOf(level: number): number {
    if (level < 0) return 0;
    return this.rows[level]?.bpPoint ?? this.loopStart + (level - this.rows.length + 1) * this.step;
  }
}
