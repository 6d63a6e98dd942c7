import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GetType } from '#data/GetType';
import type { RewardItem } from '#schema/pb';

interface Ladder<Rung> {
  readonly rungs: () => readonly Rung[];
  readonly points: (rung: Rung) => number;
  /** A bundle of the table "propss", or the goods themselves. */
  readonly reward: (rung: Rung) => string | readonly RewardItem[];
  readonly isPaid?: (rung: Rung) => boolean;
  /** Writes into the save that the rung is paid; or takes its points off. */
  readonly markPaid?: (rung: Rung) => void;
  /** What comes after the last rung, for ladders without an end. */
  readonly beyond?: (last: Rung, before: Rung | undefined) => Rung;
}

/** How far the way from one rung to the next is. */
export interface RungProgress {
  readonly done: number;
  readonly whole: number;
  /** From 0 to 1. */
  readonly share: number;
}

/**
 * The rewards along a way of points: what is reached, what is still to be paid, and what comes next.
 *
 *     readonly path = new Milestones({
 *       rungs: () => DreamModel.modelsArray,
 *       points: ({ score }) => score,
 *       reward: ({ propID }) => propID,
 *       isPaid: ({ id }) => this.record.rewardedNodes.includes(id),
 *       markPaid: ({ id }) => this.record.rewardedNodes.push(id),
 *     });
 *     const won = path.pay(path.due(this.record.value), GetType.DreamActivity);
 */
export class Milestones<Rung> {
  constructor(private readonly ladder: Ladder<Rung>) {}

  reached(points: number): Rung[] {
    return this.upTo(points, 0).filter((rung) => this.ladder.points(rung) <= points);
  }

  /** Reached and not paid, also what nobody has seen being reached. */
  due(points: number): Rung[] {
    return this.reached(points).filter((rung) => !this.ladder.isPaid?.(rung));
  }

  /** The next ones above; fewer where the ladder ends. */
  nextRungs(points: number, count = 1): Rung[] {
    return this.upTo(points, count)
      .filter((rung) => this.ladder.points(rung) > points)
      .slice(0, count);
  }

  /** To a rung from the one below it. */
  progressTo(rung: Rung, points: number): RungProgress {
    const goal = this.ladder.points(rung);
    const below = this.upTo(goal, 0)
      .map(this.ladder.points)
      .filter((each) => each < goal);
    const start = below.at(-1) ?? 0;
    const [done, whole] = [points - start, goal - start];
    return { done, whole, share: whole > 0 ? Math.min(1, Math.max(0, done / whole)) : 1 };
  }

  /** What lies on a rung, for whoever shows the way. */
  rewardsOf(rung: Rung): readonly RewardItem[] {
    const goods = this.ladder.reward(rung);
    return typeof goods === 'string' ? FunctionsUtils.convertConfigPropsToPbDatas(goods) : goods;
  }

  /** Marks them and pays for all, in one step; what the player sees of it may end at any time. */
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

  /** All rungs of the table, and beyond it until so many lie above the points. */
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
      // A ladder that does not rise would never end.
      if (!next || pointsOf(next) <= pointsOf(last)) break;
      all.push(next);
    }
    return all;
  }
}
