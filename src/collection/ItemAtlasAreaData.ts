import { getMergeLineIds } from '#board/view/mergeline/mergeLines';
import { PlayerManager } from '#data/PlayerManager';
import type { UserStatisticDataModel } from '#data/parts/UserStatisticDataModel';
import type { AtlasAreaData } from '#schema/pb';
import { AtlasState, type AtlasType } from './AtlasDefine';

/** The columns that the collection book reads from the tables of item lines. */
export interface LineRow {
  readonly id: string;
  readonly title: string;
  readonly Maxlv: number;
  readonly collectionShow: number;
}

/** An item line in the collection book: its items, which of them are discovered, and which rewards are claimed. */
export class ItemAtlasAreaData {
  readonly id: string;
  readonly name: string;
  readonly maxLev: number;
  readonly allItemIds: readonly string[];

  constructor(
    { id, title, Maxlv }: LineRow,
    readonly type: AtlasType,
  ) {
    this.id = id;
    this.name = title;
    this.maxLev = Maxlv;
    this.allItemIds = getMergeLineIds(id);
  }

  get itemCount(): number {
    return this.allItemIds.length;
  }

  get unlockItemIds(): readonly string[] {
    return this.allItemIds.filter((id) => this.isItemUnlock(id));
  }

  get rewardedIds(): readonly string[] {
    return this.record?.ids ?? [];
  }

  /** True if the player can claim a reward for a discovered item. */
  get hadReward(): boolean {
    return this.unlockItemIds.some((id) => !this.rewardedIds.includes(id));
  }

  get isComplete(): boolean {
    return this.allItemIds.every((id) => this.rewardedIds.includes(id));
  }

  isItemUnlock(id: string): boolean {
    return this.statistic?.mergeItemIdSet?.has(id) ?? false;
  }

  getItemState(id: string): AtlasState {
    if (this.rewardedIds.includes(id)) return AtlasState.REWARD;
    return this.isItemUnlock(id) ? AtlasState.UNLOCK : AtlasState.INIT;
  }

  setIdReward(id: string): void {
    this.record?.ids.push(id);
  }

  private get statistic(): UserStatisticDataModel | undefined {
    return PlayerManager.instance?.userData.statisticData;
  }

  private get record(): AtlasAreaData | undefined {
    return this.statistic?.getAtlasAreaData(this.type, this.id);
  }
}
