import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { RewardItem } from '#schema/pb';
import type { SkyData } from './SkyData';

const isSame = (a: RewardItem, b: RewardItem): boolean => a.type === b.type && a.itemId === b.itemId;

/** A wish on a shooting star: one of its things is free, the others can be bought with it. All of it waits in the save. */
export class Wish {
  constructor(private readonly record: () => SkyData | undefined) {}

  get isOpen(): boolean {
    return (this.record()?.wishPropId ?? '') !== '';
  }

  /** What the stars hold. */
  get stars(): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.record()?.wishPropId ?? '');
  }

  /** The chosen thing, and what was bought. */
  get kept(): readonly RewardItem[] {
    return this.record()?.rewards ?? [];
  }

  /** What can still be bought; each kept thing stands for one star. */
  get left(): readonly RewardItem[] {
    const kept = [...this.kept];
    return this.stars.filter((star) => {
      const i = kept.findIndex((each) => isSame(each, star));
      if (i >= 0) kept.splice(i, 1);
      return i < 0;
    });
  }

  /** False when a star was chosen before. */
  choose(star: number): boolean {
    const record = this.record();
    const reward = this.stars[star];
    if (!record || !reward || record.rewards.length) return false;
    record.rewards = [reward];
    PlayerManager.sync();
    return true;
  }

  /** Bought things have come; without a wish to which they belong they are the player's at once. */
  keep(rewards: readonly RewardItem[]): void {
    const record = this.record();
    if (record?.wishPropId && record.rewards.length === 1) record.rewards = [...record.rewards, ...rewards];
    else FunctionsUtils.takePbRewards(rewards, GetType.SkyWish);
  }

  /** Gives what is kept and ends the wish, in one step. Whoever has not chosen gets the first star. */
  settle(): readonly RewardItem[] {
    const record = this.record();
    if (!record || !this.isOpen) return [];
    const rewards = record.rewards.length ? record.rewards : this.stars.slice(0, 1);
    Object.assign(record, { wishPropId: '', rewards: [] });
    FunctionsUtils.takePbRewards(rewards, GetType.SkyWish);
    PlayerManager.sync();
    return rewards;
  }
}
