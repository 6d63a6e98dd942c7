import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { BornActionResult, type BornActivityType, type ExtraBornType } from '../items/ItemDefine';
import type { PlacedItem } from './moves/placeItem';

export interface ResourceInfo {
  readonly type: ResourceType;
  readonly count: number;
  /** Id of the item that gave the resource. Only set for an `ActivityResourceItem`. */
  readonly fromItemId?: string;
}

/** Items that a production gives in addition to its normal item. */
export interface ExtraItemInfo {
  readonly items: readonly BaseItem[];
  readonly type: ExtraBornType;
}

/** What a production gives to a live event, such as fireflies. */
export interface BornActivityData {
  readonly type: BornActivityType;
  readonly count: number;
}

/** Result of a production, or of using up an item. The view animates it. */
export class BornResult {
  bornItem: BaseItem | undefined;
  /** The cell of the producer or the used item. */
  bornGrid: GameBoardGrid | undefined;
  /** Id of the producer or the used item. Stored here, because `bornGrid` can contain another item later. */
  producerId = '';
  /** Reason of a failure, for the log. */
  description = '';
  /** True if the producer or the used item leaves the board. */
  disappear = false;
  /** True if the tap should unlock the box. */
  unlockBox = false;
  resourceInfo: ResourceInfo | undefined;
  /** The item that replaces a producer when it disappears. */
  legacyItem: BaseItem | undefined;
  chooseItem: BaseItem | undefined;
  extraItemInfos: readonly ExtraItemInfo[] | undefined;
  cardId: string | undefined;
  cardBoxId: string | undefined;
  activityDatas: readonly BornActivityData[] | undefined;
  audio: string | undefined;
  /** True if the tapped item may have turned into another one. */
  updateGrid: boolean | undefined;
  /** Where the new items were put. Set by `applyProduction()`. */
  placedItems: readonly PlacedItem[] = [];

  constructor(public actionResult = BornActionResult.Success) {}

  static get success(): BornResult {
    return new BornResult();
  }

  static failure(code = BornActionResult.Failure): BornResult {
    return new BornResult(code);
  }

  get isSuccess(): boolean {
    return this.actionResult === BornActionResult.Success;
  }

  setBornItem(item: BaseItem | undefined): this {
    this.bornItem = item;
    return this;
  }

  setBornGrid(grid: GameBoardGrid | undefined): this {
    this.bornGrid = grid;
    this.producerId = grid?.item?.itemId ?? '';
    return this;
  }

  setDescription(description: string): this {
    this.description = description;
    return this;
  }

  setDisappear(disappear: unknown): this {
    this.disappear = disappear === true;
    return this;
  }

  setUnlockBox(unlockBox: unknown): this {
    this.unlockBox = unlockBox === true;
    return this;
  }

  setResourceInfo(info: ResourceInfo | undefined): this {
    this.resourceInfo = info;
    return this;
  }

  setLegacyItem(item: BaseItem | undefined): this {
    this.legacyItem = item;
    return this;
  }

  setChooseItem(item: BaseItem | undefined): this {
    this.chooseItem = item;
    return this;
  }

  setCardId(id: string | undefined): this {
    this.cardId = id;
    return this;
  }

  setCardBoxId(id: string | undefined): this {
    this.cardBoxId = id;
    return this;
  }

  setAudio(audio: string | undefined): this {
    this.audio = audio;
    return this;
  }

  setExtraItemInfos(infos: readonly ExtraItemInfo[] = []): this {
    this.extraItemInfos = infos;
    return this;
  }

  setActivityDatas(datas: readonly BornActivityData[] = []): this {
    this.activityDatas = datas;
    return this;
  }

  setUpdateGrid(updateGrid = false): this {
    this.updateGrid = updateGrid;
    return this;
  }
}
