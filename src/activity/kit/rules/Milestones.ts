import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GetType } from '#data/enums/GetType';
import { clamp } from '#engine/math';
import type { RewardItem } from '#schema/pb';

interface MilestoneRules<Milestone> {
  readonly milestones: () => readonly Milestone[];
  readonly pointsOf: (milestone: Milestone) => number;
  /** Rewards of the rung, or the ID of their bundle in the table "propss". */
  readonly rewardOf: (milestone: Milestone) => string | readonly RewardItem[];
  readonly isClaimed?: (milestone: Milestone) => boolean;
  /** Records in the save that the reward of a rung was granted. */
  readonly markClaimed?: (milestone: Milestone) => void;
  /** Returns the rung that follows `last`. Set this for a ladder without an end. */
  readonly createNext?: (last: Milestone, previous: Milestone | undefined) => Milestone;
}

/** Progress from one rung to the next, in points. */
export interface MilestoneProgress {
  readonly done: number;
  readonly total: number;
  /** `done / total`, from 0 to 1. */
  readonly share: number;
}

/**
 * A ladder of rewards. Each rung (step) has a reward and the number of points that the player needs for it. Finds the
 * rungs that are reached, those whose reward is still due, and those that come next.
 *
 *     readonly heights = new Milestones({
 *       milestones: () => StagerewardModel.modelsArray,
 *       pointsOf: ({ order }) => order,
 *       rewardOf: ({ reward }) => reward,
 *       isClaimed: ({ id }) => this.record?.claimed.includes(id) ?? false,
 *       markClaimed: ({ id }) => this.record?.claimed.push(id),
 *     });
 *     ...
 *     const rewards = this.heights.claimRewards(this.heights.due(this.record?.points ?? 0), GetType.Bingo);
 */
export class Milestones<Milestone> {
  constructor(private readonly rules: MilestoneRules<Milestone>) {}

  reached(points: number): Milestone[] {
    return this.upTo(points, 0).filter((milestone) => this.rules.pointsOf(milestone) <= points);
  }

  /** Reached rungs, except those for which `isClaimed` returns true. */
  due(points: number): Milestone[] {
    return this.reached(points).filter((milestone) => !this.rules.isClaimed?.(milestone));
  }

  /** Returns the next `count` rungs above `points`, or fewer at the end of the ladder. */
  nextMilestones(points: number, count = 1): Milestone[] {
    return this.upTo(points, count)
      .filter((milestone) => this.rules.pointsOf(milestone) > points)
      .slice(0, count);
  }

  progressTo(milestone: Milestone, points: number): MilestoneProgress {
    const goal = this.rules.pointsOf(milestone);
    const lowerGoals = this.upTo(goal, 0)
      .map(this.rules.pointsOf)
      .filter((each) => each < goal);
    const start = lowerGoals.at(-1) ?? 0;
    const [done, total] = [points - start, goal - start];
    return { done, total, share: total > 0 ? clamp(done / total, 0, 1) : 1 };
  }

  rewardsOf(milestone: Milestone): readonly RewardItem[] {
    const reward = this.rules.rewardOf(milestone);
    return typeof reward === 'string' ? FunctionsUtils.convertConfigPropsToPbDatas(reward) : reward;
  }

  /**
   * Grants the rewards of these rungs, except those for which `isClaimed` returns true. Returns the granted rewards.
   */
  claimRewards(reached: readonly Milestone[], source: GetType): RewardItem[] {
    const { isClaimed, markClaimed } = this.rules;
    const rewards = reached.flatMap((milestone) => {
      if (isClaimed?.(milestone)) return [];
      markClaimed?.(milestone);
      return this.rewardsOf(milestone);
    });
    FunctionsUtils.takePbRewards(rewards, source);
    return rewards;
  }

  /**
   * All rungs, ordered by points. A ladder without an end is extended until `count` rungs (at least one) lie above
   * `points`.
   */
  private upTo(points: number, count: number): readonly Milestone[] {
    const { milestones, pointsOf, createNext } = this.rules;
    const all = [...milestones()].sort((a, b) => pointsOf(a) - pointsOf(b));
    const isEnough = () => {
      const first = all[all.length - Math.max(1, count)];
      return first !== undefined && pointsOf(first) > points;
    };
    while (createNext && !isEnough()) {
      const last = all.at(-1);
      const next = last && createNext(last, all.at(-2));
      // Prevents an endless loop if `createNext` returns no higher rung.
      if (!next || pointsOf(next) <= pointsOf(last)) break;
      all.push(next);
    }
    return all;
  }
}
