import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardController } from '#board/registry/BoardController';
import { loadItemPicture } from '#common/rewards/itemPicture';
import type { MergeItemModel, MergelineModel } from '#config/generated/models';
import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { viewController } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { dayNumber, startOfDay } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MergeLineView } from './MergeLineView';
import * as lines from './mergeLines';

/** The content of the merge line window: the items of a line, and producers that give them. */
export interface MergeLineData {
  readonly lineName: string;
  /** Ordered by level, the lowest first. */
  readonly lineGoodsDatas: readonly MergeItemModel[];
  readonly targetData: MergeItemModel;
  readonly sourceGoodsDatas: readonly MergeItemModel[];
}

const DAY_SECONDS = 86_400;

/** Opens the merge line window, and finds the data of item lines. */
@viewController('MergeLineViewController')
export class MergeLineViewController extends BaseViewController<MergeLineView> {
  /** Used if the window is opened without an item. */
  preferItemId = '10001';
  mergeLineData: MergeLineData | undefined;

  override onInit(): void {
    // Other features use this function to show pictures of items.
    loadItemPicture.attach('MergeLineViewController', async (id) => {
      const frame = await ItemHelper.loadItemSprite(id);
      if (!frame) throw new AssetNotFoundError(`The item ${id} has no picture.`);
      return frame;
    });
  }

  /** Opens the merge line window for an item. If the item has no line, only logs an error. */
  override showView(itemId?: unknown, callback?: (controller: this) => void): void {
    const shownItemId = typeof itemId === 'string' && itemId ? itemId : this.preferItemId;
    if (this.getMergeLineInitDataWithId(shownItemId)) super.showView(shownItemId, callback);
    else Logger.error(`Item ${shownItemId} has no merge line to show.`);
  }

  override viewDidDisappear(): void {
    const { mergeLineData } = this;
    this.mergeLineData = undefined;
    Entry.getManager(EventManager)?.dispatchEvent(EventName.ON_MERGE_LINE_VIEW_CLOSE, mergeLineData);
  }

  getMergeLineInitDataWithId(itemId: string): MergeLineData | undefined {
    const targetData = ItemHelper.itemConfigForId(itemId);
    const line = this.getMergeLineConfigData(itemId);
    if (!targetData || !line) return undefined;
    return {
      lineName: line.title,
      lineGoodsDatas: this.getMergeLineItems(line),
      targetData,
      sourceGoodsDatas: this.getDisplaySourceItems(line),
    };
  }

  getMergeLineConfigData(itemId: string): MergelineModel | undefined {
    return lines.getMergeLineConfigData(itemId);
  }

  getMergeLineIds(lineId: string): string[] {
    return lines.getMergeLineIds(lineId);
  }

  getMergeItems(ids: readonly string[]): MergeItemModel[] {
    return lines.getMergeItems(ids);
  }

  getMergeLineItems(line: MergelineModel): MergeItemModel[] {
    return lines.getMergeLineItems(line);
  }

  getMergeLineSourceDatas(line: MergelineModel): MergeItemModel[] {
    return lines.getMergeLineSourceDatas(line);
  }

  getDisplaySourceItems(line: MergelineModel): MergeItemModel[] {
    return lines.getDisplaySourceItems(line, BoardController.getCurBoardData()?.gameBoard.boardGrids ?? []);
  }

  getSourceItemScore(boardItems: readonly GameBoardGrid[], row: MergeItemModel): number {
    return lines.getSourceItemScore(boardItems, row);
  }

  /** Seconds until midnight in UTC+8, when the store refreshes its daily goods. */
  getClockDownTime(): number {
    return startOfDay(dayNumber(TickManager.timestamp) + 1) - TickManager.timestamp;
  }

  /** The remaining part of the day, from 1 to 0. */
  getClockDownTimeProgress(): number {
    return this.getClockDownTime() / DAY_SECONDS;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.ON_MERGE_LINE_VIEW_CLOSE]: MergeLineData | undefined;
  }
}
