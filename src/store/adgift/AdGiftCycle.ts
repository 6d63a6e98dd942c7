import { playerLevel } from '#activity/playerLevel';
import { WeightRandom } from '#board/rules/WeightRandom';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftBoxsModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UserAdGiftBoxDataModel } from '#data/parts/UserAdGiftBoxDataModel';
import { make } from '#schema/codec';
import { type AdGiftBoxData, AdGiftBoxDataSchema, type RewardItem } from '#schema/pb';
import { type AdGiftType, REWARD_COUNTS } from './giftKinds';

export enum UnLockType {
  None = 0,
  UserLevel = 1,
}

const isUnlocked = ({ unlockType, unlockValue }: GiftBoxsModel): boolean =>
  unlockType !== UnLockType.UserLevel || playerLevel() >= unlockValue;

const createClosedBox = (): AdGiftBoxData => make(AdGiftBoxDataSchema, { id: '', state: false });

/** Draws up to `count` different rewards of one kind at random, by their weights. */
function drawRewards(type: AdGiftType, count: number): readonly string[] {
  const pool = new WeightRandom();
  const rows = GiftBoxsModel.modelsArray.filter((row) => row.type === type && isUnlocked(row));
  for (const { id, weight } of rows) pool.addItem(id, weight);
  return Array.from({ length: Math.min(count, rows.length) }, () => {
    const id = String(pool.next()?.id ?? '');
    pool.removeItem(id);
    return id;
  });
}

/** The latest six gift boxes. Their contents are stored in the save. */
export class AdGiftCycle {
  get data(): UserAdGiftBoxDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('The gift boxes need a save, but none is loaded.');
    return save.adGiftBoxData;
  }

  fill(): void {
    this.data.randomRewards = REWARD_COUNTS.flatMap(([type, count]) => drawRewards(type, count));
    this.data.boxs = this.data.randomRewards.map(createClosedBox);
  }

  /** Table ids of all six rewards, opened or not. */
  get rows(): readonly string[] {
    const { randomRewards, boxs } = this.data;
    const opened = boxs.flatMap(({ id }) => (id && !randomRewards.includes(id) ? [id] : []));
    return [...randomRewards, ...opened];
  }

  /** True if the table still contains all rewards that were drawn. */
  get isKnown(): boolean {
    return this.rows.every((id) => GiftBoxsModel.getModelById(id) !== undefined);
  }

  /** Creates a closed box for each reward that is left. */
  refreshBoxs(): void {
    this.data.boxs = this.data.randomRewards.map(createClosedBox);
  }

  rewardsOf(id: string): readonly RewardItem[] {
    return convertConfigPropsToPbDatas(GiftBoxsModel.getModelById(id)?.chestItem ?? '');
  }

  /**
   * Removes a random reward from the remaining ones and returns it. Because of `Math.round`, the rewards at both ends
   * of the list are drawn half as often as the others.
   */
  drawReward(): { readonly id: string; readonly place: number } | undefined {
    const { randomRewards } = this.data;
    const place = Math.round(Math.random() * (randomRewards.length - 1));
    const id = randomRewards[place];
    if (id === undefined) return undefined;
    this.data.randomRewards = randomRewards.toSpliced(place, 1);
    return { id, place };
  }

  markOpened(index: number, id: string): void {
    this.data.boxs[index] = make(AdGiftBoxDataSchema, { id, state: true });
  }
}
