import { playerLevel } from '#activity/playerLevel';
import { WeightRandom } from '#board/rules/WeightRandom';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftBoxsModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UserAdGiftBoxDataModel } from '#data/parts/UserAdGiftBoxDataModel';
import { make } from '#schema/codec';
import { type AdGiftBoxData, AdGiftBoxDataSchema, type RewardItem } from '#schema/pb';

export enum UnLockType {
  None = 0,
  UserLevel = 1,
}

export enum AdGiftType {
  None = 0,
  Power = 1,
  Diamond = 2,
  Prop = 3,
}

/** What six boxes hold. */
const CONTENTS: readonly (readonly [type: AdGiftType, count: number])[] = [
  [AdGiftType.Power, 3],
  [AdGiftType.Diamond, 2],
  [AdGiftType.Prop, 1],
];

const isUnlocked = ({ unlockType, unlockValue }: GiftBoxsModel): boolean =>
  unlockType !== UnLockType.UserLevel || playerLevel() >= unlockValue;

const closed = (): AdGiftBoxData => make(AdGiftBoxDataSchema, { id: '', state: false });

/** Draws some rows of a kind by their weights, none twice. */
function draw(type: AdGiftType, count: number): readonly string[] {
  const pool = new WeightRandom();
  const rows = GiftBoxsModel.modelsArray.filter((row) => row.type === type && isUnlocked(row));
  for (const { id, weight } of rows) pool.addItem(id, weight);
  return Array.from({ length: Math.min(count, rows.length) }, () => {
    const id = String(pool.next()?.id ?? '');
    pool.removeItem(id);
    return id;
  });
}

/** The six boxes of one offer, as the save keeps them. */
export class AdGiftCycle {
  get data(): UserAdGiftBoxDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('Gift boxes are asked for before there is a save.');
    return save.adGiftBoxData;
  }

  fill(): void {
    this.data.randomRewards = CONTENTS.flatMap(([type, count]) => draw(type, count));
    this.data.boxs = this.data.randomRewards.map(closed);
  }

  /** The rows of all six, opened or not. */
  get rows(): readonly string[] {
    const { randomRewards, boxs } = this.data;
    const opened = boxs.flatMap(({ id }) => (id && !randomRewards.includes(id) ? [id] : []));
    return [...randomRewards, ...opened];
  }

  /** Tables may have changed since the draw. */
  get isKnown(): boolean {
    return this.rows.every((id) => GiftBoxsModel.getModelById(id) !== undefined);
  }

  /** A save may have the rewards without their boxes. */
  refreshBoxs(): void {
    this.data.boxs = this.data.randomRewards.map(closed);
  }

  rewardsOf(id: string): readonly RewardItem[] {
    return convertConfigPropsToPbDatas(GiftBoxsModel.getModelById(id)?.chestItem ?? '');
  }

  /** Takes one of the rewards that are left out of the offer; the first and the last come half as often as the others. */
  take(): { readonly id: string; readonly place: number } | undefined {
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
