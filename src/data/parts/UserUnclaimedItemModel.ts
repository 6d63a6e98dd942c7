import { create } from '@bufbuild/protobuf';
import { WarehouseModel } from '#config/generated/models';
import { Logger } from '#framework/Logger';
import * as pb from '#schema/pb';
import type { GetType } from '../GetType';
import type { ISerializationModel } from '../ISerializationModel';
import { isMainBoardItem } from '../itemTables';
import type { WareItem } from '../SavedItem';
import { storedItemsReplaced, takeItemForOtherBoard } from '../saveMoments';
import type { UserDataModel } from '../UserDataModel';
import { unsentPlay } from '../unsentPlay';
import { UnclaimedData } from './UnclaimedData';
import { WareObject } from './WareObject';

const VIP_UNLOCK_TYPE = 3;

/** The save's part 5: items won on the main board and not yet placed, and the slots of the warehouse. */
export class UserUnclaimedItemModel implements ISerializationModel<pb.UserPropertyData> {
  readonly unclaimedItemData = new UnclaimedData();
  /** Both in the order of the table. */
  wareHouseDatas: WareObject[] = [];
  vipWareHouseDatas: WareObject[] = [];

  constructor(private readonly save: Pick<UserDataModel, 'operationData'>) {}

  /** Brings an item to the list of the board it belongs to. */
  addItem(itemId: string, source: GetType, count = 1): void {
    if (!isMainBoardItem(itemId)) {
      const isTaken = takeItemForOtherBoard.ask(itemId, count);
      if (!isTaken) Logger.error(`${count} of item ${itemId} are lost: the board that it belongs to is not there.`);
      return;
    }
    this.unclaimedItemData.addItem(itemId, count);
    this.save.operationData.appendUnclaimChange(itemId, source, count);
    if (count) unsentPlay.recordAction();
  }

  /** An open slot is remembered by its presence, a VIP slot only while it holds something. */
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

  /** What the server sends is the truth, an empty list and an empty slot included; open slots stay open. */
  override(message: pb.UserPropertyData): void {
    this.unclaimedItemData.initWithDatas(message.unclaimedDatas);
    const gone = this.storedItems;
    for (const slot of [...this.vipWareHouseDatas, ...this.wareHouseDatas]) {
      slot.load(message.warehouseGrids.find((grid) => grid.id === slot.wareId)?.item);
    }
    storedItemsReplaced.emit(gone, this.storedItems);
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
