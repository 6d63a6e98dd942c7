import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GoddessDayBigRewardsModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import type { RewardItem } from '#schema/pb';
import { SpecialType, type Treasure } from './GoddessDayArg';
import type { GoddessDayData } from './GoddessDayData';

const COUNTERS = { [SpecialType.Conch]: 'conch', [SpecialType.Coral]: 'coral' } as const;

/** Counts conches and corals. A certain number of one kind is exchanged for a large prize. */
export class Treasures {
  constructor(private readonly record: () => GoddessDayData | undefined) {}

  count(kind: Treasure): number {
    return this.record()?.[COUNTERS[kind]] ?? 0;
  }

  add(kind: Treasure): void {
    const record = this.record();
    if (record) record[COUNTERS[kind]]++;
  }

  largeReward(kind: Treasure): GoddessDayBigRewardsModel | undefined {
    return GoddessDayBigRewardsModel.modelsArray.find(({ special }) => special === kind);
  }

  /**
   * Grants one large prize for corals or, if there are not enough corals, for conches. Returns undefined if the player
   * has not collected enough for any prize. The caller must upload the save.
   */
  exchange(): readonly RewardItem[] | undefined {
    const record = this.record();
    for (const kind of [SpecialType.Coral, SpecialType.Conch] as const) {
      const { traget = 0, reward = '' } = this.largeReward(kind) ?? {};
      if (!record || !traget || this.count(kind) < traget) continue;
      record[COUNTERS[kind]] -= traget;
      const rewards = FunctionsUtils.convertConfigPropsToPbDatas(reward);
      FunctionsUtils.takePbRewards(rewards, GetType.GoddessDay);
      return rewards;
    }
    return undefined;
  }
}
