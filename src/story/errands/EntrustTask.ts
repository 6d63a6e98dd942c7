import type { EntrustTaskModel } from '#config/generated/models';
import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType as Kind } from '#tasks/TaskInterface';

/** Row for the base class. It contains no rewards, because `onCustomParseTaskRewards` reads them from `entrustRow`. */
type Row = TaskRow & { readonly entrustRow: EntrustTaskModel };

/** An order that belongs to a commission. */
export class EntrustTask extends BaseTask<Row> {
  constructor(entrustRow: EntrustTaskModel) {
    const { id, taskType, taskItems } = entrustRow;
    super({ id, taskType, taskItems, rewardMagicnum: 0, rewardItems: [], entrustRow });
  }

  get unlockIds(): readonly string[] {
    return this.configModel.entrustRow.unlockId;
  }

  get linkEntrustId(): string {
    return this.configModel.entrustRow.linkEntrust;
  }

  get endTalk(): string {
    return this.configModel.entrustRow.endTalk;
  }

  override getDefaultScore(): number {
    return 100;
  }

  /** Always true, because the cell shows a letter instead. A tap on the letter shows the rewards. */
  override hideRewards(): boolean {
    return true;
  }

  protected override onCustomParseTaskRewards({ entrustRow }: Row): TaskReward[] {
    const { rewardMagicnum, diamond, rewardCard, rewardItems } = entrustRow;
    return [
      ...(rewardMagicnum ? [this.parseRewardData(Kind.RewardStar, rewardMagicnum)] : []),
      ...(diamond ? [this.parseRewardData(Kind.RewardDiamond, diamond)] : []),
      ...(rewardCard ? [this.parseRewardData(Kind.RewardCard, 1, rewardCard)] : []),
      ...rewardItems.map((id) => this.parseRewardData(Kind.RewardGood, 1, id)),
    ];
  }
}
