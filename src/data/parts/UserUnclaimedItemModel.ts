import { create } from '@bufbuild/protobuf';
import { WarehouseModel } from '#config/generated/models';
import { Logger } from '#framework/host/Logger';
import * as pb from '#schema/pb';
import type { GetType } from '../enums/GetType';
import { isMainBoardItem } from '../itemTables';
import type { ISerializationModel } from '../models/ISerializationModel';
import type { WareItem } from '../SavedItem';
import { storedItemsReplaced, takeItemForOtherBoard } from '../saveMoments';
import { unsentPlay } from '../sync/unsentPlay';
import type { UserDataModel } from '../UserDataModel';
import { UnclaimedData } from './UnclaimedData';
import { WareObject } from './WareObject';

const VIP_UNLOCK_TYPE = 3;

/** Part 5 of the save: received items for the main board, and the slots of the warehouse. */
export class UserUnclaimedItemModel implements ISerializationModel<pb.UserPropertyData> {
  readonly unclaimedItemData = new UnclaimedData();
  /** Normal slots, in the order of the warehouse table. VIP slots are in `vipWareHouseDatas`. */
  wareHouseDatas: WareObject[] = [];
  vipWareHouseDatas: WareObject[] = [];

  constructor(private readonly save: Pick<UserDataModel, 'operationData'>) {}

  /** Adds received items. Items of other boards are passed to `takeItemForOtherBoard`. */
  addItem(itemId: string, source: GetType, count = 1): void {
    if (!isMainBoardItem(itemId)) {
      const isTaken = takeItemForOtherBoard.ask(itemId, count);
      if (!isTaken)
        Logger.error(`${count} of item ${itemId} are lost, because the feature of its board is not loaded.`);
      return;
    }
    this.unclaimedItemData.addItem(itemId, count);
    this.save.operationData.appendUnclaimChange(itemId, source, count);
    if (count) unsentPlay.recordAction();
  }

  /** Returns the slots to save: unlocked normal slots, and VIP slots that contain an item. */
  getPbWareHouseGridDatas(): pb.UserWareHouseGrid[] {
    return [
      ...this.vipWareHouseDatas.filter((slot) => slot.isFilled),
      ...this.wareHouseDatas.filter((slot) => slot.unlocked),
    ].map((slot) => slot.serialization());
  }

  initWareHouseDatas(grids: readonly pb.UserWareHouseGrid[]): void {
    const slots = WarehouseModel.modelsArray.map(
      (row) => new WareObject(row.id, row.unlockType === VIP_UNLOCK_TYPE, row.beginLock === 1),
    );
    this.vipWareHouseDatas = slots.filter((slot) => slot.isVip);
    this.wareHouseDatas = slots.filter((slot) => !slot.isVip);
    for (const grid of grids) {
      const slot = [...this.wareHouseDatas, ...this.vipWareHouseDatas].find(({ wareId }) => wareId === grid.id);
      if (!slot) continue;
      slot.unlocked = true;
      slot.load(grid.item);
    }
  }

  /**
   * Replaces the received items and the contents of all slots with those from the server. Does not lock or unlock
   * slots.
   */
  override(message: pb.UserPropertyData): void {
    this.unclaimedItemData.initWithDatas(message.unclaimedDatas);
    const oldItems = this.storedItems;
    for (const slot of [...this.vipWareHouseDatas, ...this.wareHouseDatas]) {
      slot.load(message.warehouseGrids.find((grid) => grid.id === slot.wareId)?.item);
    }
    storedItemsReplaced.emit(oldItems, this.storedItems);
  }

  leave(): void {
    storedItemsReplaced.emit(this.storedItems, []);
  }

  serialization(): pb.UserPropertyData {
    return create(pb.UserPropertyDataSchema, {
      unclaimedDatas: this.unclaimedItemData.serialization(),
      warehouseGrids: this.getPbWareHouseGridDatas(),
    });
  }

  deserialization(message: pb.UserPropertyData | undefined): this {
    this.unclaimedItemData.initUnclaimedData(message?.unclaimedItems, message?.unclaimedDatas);
    this.initWareHouseDatas(message?.warehouseGrids ?? []);
    return this;
  }

  private get storedItems(): WareItem[] {
    return [...this.vipWareHouseDatas, ...this.wareHouseDatas].flatMap(({ itemData }) => itemData ?? []);
  }
}
