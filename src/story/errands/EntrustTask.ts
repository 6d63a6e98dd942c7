import type { EntrustTaskModel } from '#config/generated/models';
import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType as Kind } from '#tasks/TaskInterface';

/** Row for the base class. It contains no rewards, because `onCustomParseTaskRewards` reads them from `errand`. */
type Row = TaskRow & { readonly errand: EntrustTaskModel };

/** An order that belongs to a commission. */
export class EntrustTask extends BaseTask<Row> {
  constructor(errand: EntrustTaskModel) {
    const { id, taskType, taskItems } = errand;
    super({ id, taskType, taskItems, rewardMagicnum: 0, rewardItems: [], errand });
  }

  get unlockIds(): readonly string[] {
    return this.configModel.errand.unlockId;
  }

  get linkEntrustId(): string {
    return this.configModel.errand.linkEntrust;
  }

  get endTalk(): string {
    return this.configModel.errand.endTalk;
  }

  override getDefaultScore(): number {
    return 100;
  }

  /** Always true, because the cell shows a letter instead. A tap on the letter shows the rewards. */
  override hideRewards(): boolean {
    return true;
  }

  protected override onCustomParseTaskRewards({ errand }: Row): TaskReward[] {
    const { rewardMagicnum, diamond, rewardCard, rewardItems } = errand;
    return [
      ...(rewardMagicnum ? [this.parseRewardData(Kind.RewardStar, rewardMagicnum)] : []),
      ...(diamond ? [this.parseRewardData(Kind.RewardDiamond, diamond)] : []),
      ...(rewardCard ? [this.parseRewardData(Kind.RewardCard, 1, rewardCard)] : []),
      ...rewardItems.map((id) => this.parseRewardData(Kind.RewardGood, 1, id)),
    ];
  }
}
