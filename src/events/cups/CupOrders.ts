import type { ChallengeFinalTaskModel, SummerSmartTaskModel, SummerTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { ROSE_ID } from '#pass/orders/RosePassTask';
import { BaseGroupTask } from '#tasks/orders/BaseGroupTask';
import { BaseSmartTask } from '#tasks/orders/BaseSmartTask';
import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType as Type } from '#tasks/TaskInterface';

/** Returns the rewards of an order on a cup's board. Each star is also a point of the cup's pass. */
function cupRewards({ rewardMagicnum: stars, rewardItems }: TaskRow): TaskReward[] {
  const reward = (type: Type, count: number, goodId?: string): TaskReward => ({ type, goodId, count });
  const snow = Math.floor(stars / packNumber('cupStarsPerSnow'));
  return [
    ...(stars ? [reward(Type.RewardStar, stars), reward(Type.ChristmasValue, snow)] : []),
    reward(Type.CupPassValue, stars),
    // Without effect, because this reward is only granted on the main board.
    reward(Type.RosePassItem, 1, ROSE_ID),
    ...rewardItems.map((id) => reward(Type.RewardGood, 1, id)),
  ];
}

export class CupTask extends BaseGroupTask<SummerTaskModel> {
  protected override onCustomParseTaskRewards(row: SummerTaskModel): TaskReward[] {
    return cupRewards(row);
  }
}

export class CupSmartTask extends BaseSmartTask<SummerSmartTaskModel> {
  protected override onCustomParseTaskRewards(row: SummerSmartTaskModel): TaskReward[] {
    return cupRewards(row);
  }
}

type FinalRow = ChallengeFinalTaskModel & TaskRow;

/** The last order of a cup, which gives the trophy. It can be handed in only during the cup's time limit. */
export class CupLimitTask extends BaseTask<FinalRow> {
  constructor(row: ChallengeFinalTaskModel) {
    super(Object.assign(row, { rewardMagicnum: 0, rewardItems: [] }));
  }

  get cupId(): string {
    return this.configModel.taskCup;
  }

  get inCupActivity(): boolean {
    return PlayerManager.instance?.userData.cupData?.getCupData(this.cupId)?.isChallenging() ?? false;
  }

  override canTake(): boolean {
    return this.inCupActivity;
  }

  /** Puts this order at the beginning of the order bar. */
  override getScore(): number {
    return 500;
  }

  protected override onCustomParseTaskRewards({ taskCup, taskTheme }: FinalRow): TaskReward[] {
    return [
      ...(taskCup ? [this.parseRewardData(Type.Cup, 1, taskCup)] : []),
      ...(taskTheme ? [this.parseRewardData(Type.Theme, 1, taskTheme)] : []),
    ];
  }
}
