import type { ResourceType } from '#framework/ResourceDefine';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { BornActionResult, type BornActivityType, type ExtraBornType } from '../items/ItemDefine';
import type { PlacedItem } from './moves/placeItem';

export interface ResourceInfo {
  readonly type: ResourceType;
  readonly count: number;
  /** Of a live event's resource. */
  readonly fromItemId?: string;
}

/** Extra drops of a production, ready to be placed. */
export interface ExtraItemInfo {
  readonly items: readonly BaseItem[];
  readonly type: ExtraBornType;
}

/** What a live event draws from a production. */
export interface BornActivityData {
  readonly type: BornActivityType;
  readonly count: number;
}

/** What came of a production, or of using an item up: the board's view shows it. */
export class BornResult {
  bornItem: BaseItem | undefined;
  /** Where it was tapped. */
  bornGrid: GameBoardGrid | undefined;
  /** What was tapped; its cell may hold something else when others hear of it. */
  producerId = '';
  /** Why it failed, for the log. */
  description = '';
  /** The tapped item leaves the board. */
  disappear = false;
  /** The tapped box is locked: offer to open it. */
  unlockBox = false;
  resourceInfo: ResourceInfo | undefined;
  /** Takes the place of a producer that is gone. */
  legacyItem: BaseItem | undefined;
  chooseItem: BaseItem | undefined;
  extraItemInfos: readonly ExtraItemInfo[] | undefined;
  cardId: string | undefined;
  cardBoxId: string | undefined;
  activityDatas: readonly BornActivityData[] | undefined;
  audio: string | undefined;
  /** The tapped item has changed in place. */
  updateGrid: boolean | undefined;
  /** Where all of it has gone. */
  placed: readonly PlacedItem[] = [];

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
