import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GetType } from '#data/GetType';
import type { RewardItem } from '#schema/pb';

interface Ladder<Rung> {
  readonly rungs: () => readonly Rung[];
  readonly points: (rung: Rung) => number;
  /** Rewards of the rung, or the ID of their bundle in the table "propss". */
  readonly reward: (rung: Rung) => string | readonly RewardItem[];
  readonly isPaid?: (rung: Rung) => boolean;
  /** Records in the save that the reward of a rung was granted. */
  readonly markPaid?: (rung: Rung) => void;
  /** Returns the rung that follows `last`. Set this for a ladder without an end. */
  readonly beyond?: (last: Rung, before: Rung | undefined) => Rung;
}

/** Progress from one rung to the next, in points. */
export interface RungProgress {
  readonly done: number;
  readonly whole: number;
  /** `done / whole`, from 0 to 1. */
  readonly share: number;
}

/**
 * A ladder of rewards. Each rung (step) has a reward and the number of points that the player needs for it. Finds the
 * rungs that are reached, those whose reward is still due, and those that come next.
 *
 *     readonly path = new Milestones({
 *       rungs: () => DreamModel.modelsArray,
 *       points: ({ score }) => score,
 *       reward: ({ propID }) => propID,
 *       isPaid: ({ id }) => this.record.rewardedNodes.includes(id),
 *       markPaid: ({ id }) => this.record.rewardedNodes.push(id),
 *     });
 *     const rewards = path.claimRungs(path.due(this.record.value), GetType.DreamActivity);
 */
export class Milestones<Rung> {
  constructor(private readonly ladder: Ladder<Rung>) {}

  reached(points: number): Rung[] {
    return this.upTo(points, 0).filter((rung) => this.ladder.points(rung) <= points);
  }

  /** Reached rungs, except those for which `isPaid` returns true. */
  due(points: number): Rung[] {
    return this.reached(points).filter((rung) => !this.ladder.isPaid?.(rung));
  }

  /** Returns the next `count` rungs above `points`, or fewer at the end of the ladder. */
  nextRungs(points: number, count = 1): Rung[] {
    return this.upTo(points, count)
      .filter((rung) => this.ladder.points(rung) > points)
      .slice(0, count);
  }

  progressTo(rung: Rung, points: number): RungProgress {
    const goal = this.ladder.points(rung);
    const below = this.upTo(goal, 0)
      .map(this.ladder.points)
      .filter((each) => each < goal);
    const start = below.at(-1) ?? 0;
    const [done, whole] = [points - start, goal - start];
    return { done, whole, share: whole > 0 ? Math.min(1, Math.max(0, done / whole)) : 1 };
  }

  rewardsOf(rung: Rung): readonly RewardItem[] {
    const goods = this.ladder.reward(rung);
    return typeof goods === 'string' ? FunctionsUtils.convertConfigPropsToPbDatas(goods) : goods;
  }

  /** Grants the rewards of these rungs, except those for which `isPaid` returns true. Returns the granted rewards. */
  claimRungs(rungs: readonly Rung[], source: GetType): RewardItem[] {
    const { isPaid, markPaid } = this.ladder;
    const rewards = rungs.flatMap((rung) => {
      if (isPaid?.(rung)) return [];
      markPaid?.(rung);
      return this.rewardsOf(rung);
    });
    FunctionsUtils.takePbRewards(rewards, source);
    return rewards;
  }

  /**
   * All rungs, ordered by points. A ladder without an end is extended until `count` rungs (at least one) lie above
   * `points`.
   */
  private upTo(points: number, count: number): readonly Rung[] {
    const { rungs, points: pointsOf, beyond } = this.ladder;
    const all = [...rungs()].sort((a, b) => pointsOf(a) - pointsOf(b));
    const isEnough = () => {
      const first = all[all.length - Math.max(1, count)];
      return first !== undefined && pointsOf(first) > points;
    };
    while (beyond && !isEnough()) {
      const last = all.at(-1);
      const next = last && beyond(last, all.at(-2));
      // Prevents an endless loop if `beyond` returns no higher rung.
      if (!next || pointsOf(next) <= pointsOf(last)) break;
      all.push(next);
    }
    return all;
  }
}
