/*
 * Gathers the item functions of several modules in one class, so that callers need a single
 * import. The static fields are references taken once, when the class is evaluated, and the logic
 * stays in the modules. `checkFreeProduce()` differs: it asks `isProductionFree` at the time of
 * the call.
 */
import type { MergeItemModel, MergelineModel } from '#config/generated/models';
import { isProductionFree } from '../boardMoments';
import * as lines from './itemLines';
import * as pictures from './itemPictures';
import * as rows from './itemRows';
import * as stores from './producerStock';
import * as menus from './recipes';

/** A row of the item table of any board. */
export type ItemRow = MergeItemModel;
/**
 * Only a type, like `ItemRow`: it lets other files name a row without importing the generated
 * models.
 */
export type LineRow = MergelineModel;

/** Functions about items, such as finding an item's table row, line, recipe or picture. */
export class ItemHelper {
  /**
   * Because the reference is taken while this module loads, the export must have its value by
   * then; an import cycle can break that. A later reassignment in the module would not show here.
   */
  static readonly itemConfigForId = rows.itemConfigForId;
  static readonly allItemConfigs = rows.allItemConfigs;
  static readonly itemLineConfigForId = rows.itemLineConfigForId;
  static readonly itemConfigsWithLineId = rows.itemConfigsWithLineId;
  static readonly isItemFromLine = rows.isItemFromLine;
  static readonly isMainBoardItem = rows.isMainBoardItem;
  static readonly isCupBoardItem = rows.isCupBoardItem;
  static readonly isChefBoardItem = rows.isChefBoardItem;
  static readonly isMidAutumnItem = rows.isMidAutumnItem;
  static readonly isYuanXiaoItem = rows.isYuanXiaoItem;
  static readonly isInitBoardItem = rows.isInitBoardItem;
  static readonly curBoardBubbleBreakItemId = rows.curBoardBubbleBreakItemId;

  static readonly isProduceItemType = lines.isProduceItemType;
  static readonly isItemProduceLine = lines.isItemProduceLine;
  static readonly isItemLineAllSameType = lines.isItemLineAllSameType;
  static readonly isItemOrSameLineHigherItemUnlocked = lines.isItemOrSameLineHigherItemUnlocked;
  static readonly isItemHighestLevel = lines.isItemHighestLevel;
  static readonly isTheHighestLevel = lines.isTheHighestLevel;
  static readonly hasMutipleItemInBoard = lines.hasMutipleItemInBoard;
  static readonly mainResItemLineListWithSameResType = lines.mainResItemLineListWithSameResType;
  static readonly getAllTaskItemIds = lines.getAllTaskItemIds;
  static readonly getRecycleIdsFromLineIds = lines.getRecycleIdsFromLineIds;

  /**
   * `menus` is the local name of `./recipes`, so changes to these belong in that module.
   */
  static readonly isItemOnMenu = menus.isItemOnMenu;
  static readonly getModelOnMenuById = menus.getModelOnMenuById;
  static readonly menuConfig = menus.menuConfig;
  static readonly getMenuOtherItemId = menus.getMenuOtherItemId;
  static readonly getMaterialItemIds = menus.getMaterialItemIds;

  static readonly itemIconNameFor = pictures.itemIconNameFor;
  static readonly loadItemSprite = pictures.loadItemSprite;
  static readonly loadCustomBoxSprite = pictures.loadCustomBoxSprite;

  /**
   * `stores` is the local name of `./producerStock`.
   */
  static readonly parseProduceConfigString = stores.parseProduceConfigString;
  static readonly handleMergeItemInitialState = stores.handleMergeItemInitialState;
  static readonly handleItemInitialState = stores.handleItemInitialState;
  static readonly calculateProduceCount = stores.calculateProduceCount;

  /** True if the producer can give items now without using up its stock. */
  static checkFreeProduce(id: string): boolean {
    // Nothing is cached here, so the answer can differ between two calls with the same id.
    return isProductionFree.ask(id);
  }
}
